/*
 * Edits the list of further taxes on an invoice and sends it back whole, so a line taken out here
 * is missing from what is posted. `typed` turns the stored taxes into text for the fields, `set`
 * changes one line and keeps its total in step, and `save` turns the text back into numbers.
 * Nothing reaches the server before the form is submitted, and the dialog closes when that is
 * done.
 */
import { Plus, Trash2 } from 'lucide-react'
import type { Invoice, Tributo } from '@/finance/model/invoices'
import { taxTotal } from '@/finance/model/invoiceTotals'
import { formatMonto } from '@/finance/model/money'
import { sentAmount } from '@/finance/sentAmount'
import { enteredAmount, sum } from '@/lib/amounts'
import { useLineKeys } from '@/lib/useLineKeys'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { lineErrors } from '@/shell/forms/lineErrors'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Facts } from '@/ui/Facts'
import { Field, Input, NativeSelect } from '@/ui/Field'

type ModalTributosProps = {
  show: boolean
  onClose: () => void
  facturacion: Pick<Invoice, 'id' | 'numero_factura' | 'total' | 'moneda' | 'tributos'>
  /**
   * Names by code. Left out or empty, KINDS is used; otherwise it replaces KINDS entirely and is
   * not merged with it.
   */
  tiposTributo?: Record<string, string>
}

/**
 * The keys are the codes that `save` sends as numbers in `tipo`, so a name can be reworded freely
 * but a key can't.
 */
const KINDS: Record<string, string> = {
  1: 'Impuestos Nacionales',
  2: 'Impuestos Provinciales',
  3: 'Impuestos Municipales',
  4: 'Impuestos Internos',
  5: 'IIBB',
  6: 'Percepción IIBB',
  7: 'Percepción IVA',
  8: 'Percepción Ganancias',
  9: 'Otras Percepciones',
  99: 'Otros Tributos',
}
/**
 * Reaching it takes the button for adding away. The dialog's description says the number in words
 * of its own, so the two have to change together.
 */
const MOST = 7

/**
 * The fields work with text, so the numbers become strings here. Called without a tax it makes a
 * new line, of type 6 and regime 1 with zero amounts; the same defaults fill what a stored tax
 * lacks.
 */
const typed = (tax?: Tributo) => ({
  tipo: String(tax?.tipo ?? 6),
  regimen: String(tax?.regimen ?? 1),
  base_imponible: String(tax?.base_imponible ?? 0),
  alicuota: String(tax?.alicuota ?? 0),
  total: String(tax?.total ?? 0),
  descripcion: tax?.descripcion ?? '',
})
type TypedTax = ReturnType<typeof typed>

/**
 * What can't be read counts as 0, so half-typed text doesn't break the totals.
 */
const numberOf = (text: string) => enteredAmount(text) ?? 0

/** The further taxes of an Argentine invoice. */
export function ModalTributos(props: ModalTributosProps) {
  // Another invoice begins anew; a fresh copy of the same one doesn't take what was typed.
  return props.show ? <Taxes key={props.facturacion.id} {...props} /> : null
}

/**
 * Mounted only while the dialog is shown, so the form is set up again at each opening. That is
 * also why the hooks may sit here without a check of `show`.
 */
function Taxes({ onClose, facturacion, tiposTributo = {} }: ModalTributosProps) {
  const { id, numero_factura, total, moneda, tributos } = facturacion
  const form = useWriteForm(() => ({ tributos: (tributos ?? []).map(typed) }), { of: id, isEdit: true })
  const { fields, errors, change, send, busy } = form
  const taxes = fields.tributos
  const keys = useLineKeys(taxes)
  // Sorts by number: as text, 10 would come before 9.
  const kinds = Object.entries(Object.keys(tiposTributo).length > 0 ? tiposTributo : KINDS).sort(
    ([a], [b]) => Number(a) - Number(b),
  )
  // Changes one line and hands back the others untouched. It works on the form's current lines, so
  // two changes in a row both hold.
  const set = (index: number, changes: Partial<TypedTax>) =>
    change(now => ({
      tributos: now.tributos.map((tax, at) => {
        if (at !== index) return tax
        const next = { ...tax, ...changes }
        // Looks at which fields were changed, not at their values. A new base or rate works the
        // total out again: base 1000 at 3.5 puts "35" there. A total typed by hand stays as typed
        // until base or rate changes, and is then overwritten.
        const follows = 'base_imponible' in changes || 'alicuota' in changes
        return follows
          ? {
              ...next,
              total: String(taxTotal(numberOf(next.base_imponible), numberOf(next.alicuota))),
            }
          : next
      }),
    }))
  const save = async () => {
    // `regimen` must be a whole number other than zero: "2.7" is sent as 2, while "0", an empty
    // field or text that can't be read becomes 1. Amounts that come back empty go out as 0, and an
    // empty description as null.
    const data = {
      tributos: taxes.map(tax => ({
        tipo: Number(tax.tipo),
        regimen: Math.trunc(numberOf(tax.regimen)) || 1,
        base_imponible: sentAmount(tax.base_imponible) ?? 0,
        alicuota: sentAmount(tax.alicuota) ?? 0,
        total: sentAmount(tax.total) ?? 0,
        descripcion: tax.descripcion || null,
      })),
    }
    const url = route('finanzas.facturaciones.actualizar-tributos', id)
    // Otherwise the dialog stays, and the errors find their lines by index.
    if (isDone(await send('POST', url, { data, preserveScroll: true }))) onClose()
  }
  return (
    <FormDialog
      open
      form={form}
      onClose={onClose}
      title="Percepciones / Tributos AFIP"
      description="Gestionar percepciones IIBB, IVA, Ganancias y otros tributos. Máximo 7 por comprobante."
      submitText="Guardar Percepciones"
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void save()}
    >
      <Facts
        facts={[
          ['Factura:', numero_factura],
          ['Total:', formatMonto(total, moneda)],
        ]}
      />
      {taxes.length === 0 ? (
        <div className="py-4 text-center text-muted-foreground">
          <p>No hay percepciones/tributos configurados.</p>
          <p>Agregue una percepción para incluirla en el comprobante electrónico.</p>
        </div>
      ) : (
        <ol className="flex flex-col gap-3">
          {taxes.map((tax, index) => {
            // A line without errors gets an empty object, so the fields below can look up their
            // names without a check.
            const wrong = lineErrors(errors, 'tributos', index) ?? {}
            // One name picks the value, the error and the field to change, so the four amounts
            // can't get mixed up. A change goes through `set`, which is what makes the total
            // follow.
            const amount = (name: 'regimen' | 'base_imponible' | 'alicuota' | 'total', label: string) => (
              <Field label={label} error={wrong[name]}>
                <AmountInput value={tax[name]} onValueChange={amount => set(index, { [name]: amount })} />
              </Field>
            )
            // The key belongs to the line and not to its place; by index, taking out a middle line
            // would pass its inputs on to the next one. Removal makes a new array with toSpliced
            // and leaves the form's own untouched, and the numbers in the headings close up
            // afterwards. The sum at the foot adds up the `total` fields as they stand, including
            // those typed by hand.
            return (
              <li
                key={keys[index]}
                className="grid gap-3 rounded-md border border-border p-3 phone:grid-cols-2"
              >
                <p className="col-span-full flex items-center justify-between font-medium">
                  Percepción #{index + 1}
                  <Button
                    variant="ghost"
                    size="icon"
                    aria-label={`Quitar la percepción ${index + 1}`}
                    onClick={() => change({ tributos: taxes.toSpliced(index, 1) })}
                  >
                    <Trash2 />
                  </Button>
                </p>
                <Field label="Tipo de percepción" error={wrong.tipo}>
                  <NativeSelect
                    value={tax.tipo}
                    options={kinds.map(([value, label]) => ({ value, label }))}
                    onChange={event => set(index, { tipo: event.target.value })}
                  />
                </Field>
                {amount('regimen', 'Régimen')}
                {amount('base_imponible', 'Base Imponible')}
                {amount('alicuota', 'Alícuota (%)')}
                {amount('total', 'Total')}
                <Field label="Descripción (opcional)" error={wrong.descripcion}>
                  <Input
                    value={tax.descripcion}
                    placeholder="Ej: Percepción IIBB Buenos Aires"
                    onChange={event => set(index, { descripcion: event.target.value })}
                  />
                </Field>
              </li>
            )
          })}
        </ol>
      )}
      {taxes.length < MOST && (
        <Button
          variant="outline"
          className="self-start"
          onClick={() => change(now => ({ tributos: [...now.tributos, typed()] }))}
        >
          <Plus /> Agregar Percepción ({taxes.length}/{MOST})
        </Button>
      )}
      {taxes.length > 0 && (
        <p className="flex justify-between rounded-md bg-muted p-3 font-semibold tabular-nums">
          Total Percepciones: <span>{formatMonto(sum(taxes.map(tax => numberOf(tax.total))), moneda)}</span>
        </p>
      )}
    </FormDialog>
  )
}
