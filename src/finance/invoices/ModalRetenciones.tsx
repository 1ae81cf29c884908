/*
 * Records a payment on an invoice together with the amounts withheld from it, or the withheld
 * amounts alone when `soloRetenciones` is set. What is typed stays text in the form; `retentions`
 * turns it into the lines that count, and both the amount shown on top and the data sent are made
 * from those same lines. `submit` picks the fields for the case at hand and posts them to the
 * route the caller named. The dialog closes once the write is done.
 */
import { Plus } from 'lucide-react'
import { type Invoice, paymentMethods } from '@/finance/model/invoices'
import { sentAmount } from '@/finance/sentAmount'
import { enteredAmount, sum } from '@/lib/amounts'
import { formatMoney, formatNumber, today } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Checkbox, CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type ModalRetencionesProps = {
  /**
   * Where `pendiente` is absent, the amount left is worked out from `total` and `tipo_cambio`.
   * `updated_at` goes back to the server with a full payment.
   */
  factura: Pick<Invoice, 'id' | 'total' | 'moneda' | 'tipo_cambio' | 'updated_at'> & {
    pendiente?: number
    moneda_cobro?: string
  }
  /** The name of the route that takes it. */
  ruta: string
  /**
   * Hides the fields of the payment and leaves them out of what is sent.
   */
  soloRetenciones?: boolean
  /**
   * Missing or empty, SYMBOLS stands in, both for the signs and for the currencies on offer.
   */
  monedas?: { codigo: string; simbolo: string }[]
  onClose: () => void
}

const SYMBOLS = { CLP: '$', USD: 'US$', EUR: '€' }
const USUAL = ['Retención IVA', 'Retención Ganancias', 'Retención IIBB', 'Retención de Honorarios']

/**
 * A new line starts switched off, so the usual names can stand in the form without being sent. It
 * takes one parameter, which is why `USUAL.map(line)` is fine: the index that map also passes is
 * ignored.
 */
const line = (nombre = '') => ({ nombre, monto: '', fecha_pago: today(), activa: false })
/**
 * For amounts on the screen: what can't be read counts as 0 here. What is sent goes through
 * sentAmount instead.
 */
const numberOf = (text: string) => enteredAmount(text) ?? 0

/** What is no number goes out as it is, to be refused: without it more would count as paid. */
function keptAmount(typed: string): number | string | null {
  // Zero and less become null and drop out of the list: "0" or "-500" records nothing withheld.
  const amount = sentAmount(typed)
  return typeof amount === 'number' && amount <= 0 ? null : amount
}

/** A payment that came in, with what the customer kept back for the state. */
export function ModalRetenciones({
  factura,
  ruta,
  soloRetenciones,
  monedas,
  onClose,
}: ModalRetencionesProps) {
  // With `||` an empty code falls back to CLP as well as a missing one.
  const local = factura.moneda_cobro || 'CLP'
  // The starting values come from a function, as they hold today's date and fresh lines.
  // `moneda_pago` starts as the local currency, which keeps the field for an amount in another
  // currency hidden.
  const { fields, errors, change, send, busy } = useWriteForm(
    () => ({
      comentario: '',
      fecha_pago: today(),
      tipo_pago: 'total',
      metodo_pago: '',
      monto_pagado: '',
      moneda_pago: local,
      monto_pago: '',
      retenciones: USUAL.map(line),
      es_total: false,
      total_retenido: '',
    }),
    { of: factura.id },
  )
  // The lines have no id, and their names can be edited or repeated, so React's keys come from
  // here.
  const keys = useLineKeys(fields.retenciones)
  const symbols = monedas?.length
    ? Object.fromEntries(monedas.map(({ codigo, simbolo }) => [codigo, simbolo]))
    : SYMBOLS
  // A currency without a sign shows its code and a space, so that "UYU " doesn't run into the
  // number.
  const symbolOf = (code: string) => (symbols as Record<string, string | undefined>)[code] ?? `${code} `

  // Gives the withheld amounts that count. With `es_total` ticked and an amount typed, one line
  // dated today stands for all. Among the single lines, one must be ticked and have an amount; the
  // empty array makes flatMap drop the others. A ticked "5000" and an unticked "300" give one
  // line, of 5000.
  const retentions = () => {
    const whole = keptAmount(fields.total_retenido)
    if (fields.es_total && whole) return [{ nombre: 'Retención Total', monto: whole, fecha_pago: today() }]
    return fields.retenciones.flatMap(({ nombre, monto, fecha_pago, activa }) => {
      const amount = activa && keptAmount(monto)
      return amount ? { nombre, monto: amount, fecha_pago } : []
    })
  }
  // Missing, zero or unreadable becomes 1, so multiplying and dividing by it changes nothing and
  // never divides by zero.
  const rate = Number(factura.tipo_cambio) || 1
  // With `??` a `pendiente` of 0 stays 0. Without one, the total is converted: 100 at a rate of
  // 950 leaves 95000.
  const left = factura.pendiente ?? factura.total * rate
  const isPartial = fields.tipo_pago === 'parcial'
  // A part is what was typed, and the withheld amounts are not taken off it. A full payment is
  // what is left less those amounts: 95000 with 5000 withheld makes 90000. It goes below zero when
  // more is withheld than is left, and is then shown in red.
  const toCollect = isPartial
    ? numberOf(fields.monto_pagado)
    : sum([left, ...retentions().map(({ monto }) => -monto)])
  // Starts from the form's current lines, not those of this render, so changes in quick succession
  // don't undo each other.
  const set = (index: number, changes: object) =>
    change(now => ({
      retenciones: now.retenciones.map((one, at) => (at === index ? { ...one, ...changes } : one)),
    }))

  // A full payment sends null as `monto_pagado`; the amount on the screen is not sent. An empty
  // `monto_pago` goes out as null too. `visto` is left out for a part, whose amount was typed and
  // doesn't depend on what was left.
  const submit = async () => {
    const retenciones = retentions()
    const { comentario, fecha_pago, tipo_pago, metodo_pago, moneda_pago } = fields
    const data = soloRetenciones
      ? { retenciones }
      : {
          comentario,
          fecha_pago,
          tipo_pago,
          metodo_pago,
          monto_pagado: isPartial ? sentAmount(fields.monto_pagado) : null,
          moneda_pago,
          monto_pago: sentAmount(fields.monto_pago) || null,
          retenciones,
          // A total is what this page has shown: a colleague may have recorded a part of it meanwhile.
          ...(!isPartial && { visto: factura.updated_at }),
        }
    // A write that isn't done leaves the dialog open, with the fields as they were and the errors
    // beside them.
    if (isDone(await send('POST', route(ruta, factura.id), { data, preserveScroll: true }))) onClose()
  }

  // The line in the invoice's currency divides by the same rate: 90000 at 950 is about 94.74. The
  // currencies on offer pass through a Set, so the local one comes first and isn't repeated.
  // Typing an amount ticks its line and emptying it unticks it, so no amount is left out for want
  // of a tick; the box can still be changed by hand afterwards.
  return (
    <FormDialog
      open
      onClose={onClose}
      title={soloRetenciones ? 'Registrar Retenciones' : 'Registrar Pago'}
      submitText={soloRetenciones ? 'Guardar Retenciones' : 'Registrar Pago'}
      busyText="Guardando..."
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      {!soloRetenciones && (
        // In sight whatever is filled in below: nobody records an amount unseen.
        <div className="sticky top-0 z-10 rounded-md bg-muted p-3">
          {isPartial ? (
            <Field label="Monto a cobrar" required error={errors.monto_pagado}>
              <span className="flex items-center gap-2">
                {symbolOf(local)}
                <AmountInput
                  aria-label="Monto a cobrar"
                  value={fields.monto_pagado}
                  onValueChange={amount => change({ monto_pagado: amount })}
                />
              </span>
            </Field>
          ) : (
            <>
              <p className="text-muted-foreground">Monto a cobrar</p>
              <p className={`font-semibold text-lg tabular-nums ${toCollect < 0 ? 'text-error-ink' : ''}`}>
                {symbolOf(local)}
                {formatNumber(toCollect, '0', 2)}
              </p>
            </>
          )}
          {Number(factura.tipo_cambio) > 0 && (
            <p className="text-muted-foreground text-xs">
              ≈ {formatMoney(toCollect / rate, factura.moneda)} (en {factura.moneda})
            </p>
          )}
        </div>
      )}
      {!soloRetenciones && (
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Pago" error={errors.tipo_pago}>
            <NativeSelect
              value={fields.tipo_pago}
              onChange={event => change({ tipo_pago: event.target.value })}
              options={[
                { value: 'total', label: 'Total' },
                { value: 'parcial', label: 'Parcial' },
              ]}
            />
          </Field>
          <Field label="Fecha" error={errors.fecha_pago}>
            <Input
              type="date"
              max={today()}
              value={fields.fecha_pago}
              onChange={event => change({ fecha_pago: event.target.value })}
            />
          </Field>
          <Field label="Método" error={errors.metodo_pago}>
            <NativeSelect
              value={fields.metodo_pago}
              onChange={event => change({ metodo_pago: event.target.value })}
              placeholder="Seleccionar método..."
              options={paymentMethods.options}
            />
          </Field>
          <Field label="Moneda del pago" error={errors.moneda_pago}>
            <NativeSelect
              value={fields.moneda_pago}
              onChange={event => change({ moneda_pago: event.target.value })}
              options={[...new Set([local, ...Object.keys(symbols)])].map(code => ({
                value: code,
                label: code,
              }))}
            />
          </Field>
          {fields.moneda_pago !== local && (
            <Field label="Monto en esa moneda" error={errors.monto_pago}>
              <AmountInput
                value={fields.monto_pago}
                onValueChange={amount => change({ monto_pago: amount })}
              />
            </Field>
          )}
        </div>
      )}
      <fieldset className="flex flex-col gap-2">
        <legend className="mb-1 font-medium text-muted-foreground text-sm">Retenciones</legend>
        <CheckboxField
          label="Un solo monto por todas"
          checked={fields.es_total}
          onCheckedChange={es_total => change({ es_total })}
        />
        {fields.es_total ? (
          <AmountInput
            aria-label="Retención total"
            value={fields.total_retenido}
            onValueChange={amount => change({ total_retenido: amount })}
          />
        ) : (
          <>
            {fields.retenciones.map((one, index) => (
              <div
                key={keys[index]}
                className="grid grid-cols-[1.5rem_minmax(0,1fr)_7rem] items-center gap-2"
              >
                <Checkbox
                  aria-label={`Aplicar ${one.nombre || 'la retención'}`}
                  checked={one.activa}
                  onCheckedChange={activa => set(index, { activa })}
                />
                <Input
                  aria-label="Nombre de la retención"
                  value={one.nombre}
                  onChange={event => set(index, { nombre: event.target.value })}
                />
                <AmountInput
                  aria-label={`Monto de ${one.nombre || 'la retención'}`}
                  className="text-right"
                  value={one.monto}
                  onValueChange={amount => set(index, { monto: amount, activa: amount !== '' })}
                />
              </div>
            ))}
            <Button
              variant="ghost"
              size="small"
              className="self-start"
              onClick={() => change(now => ({ retenciones: [...now.retenciones, line()] }))}
            >
              <Plus /> Otra retención
            </Button>
          </>
        )}
        {errors.retenciones && (
          <p role="alert" className="text-error-ink text-xs">
            {errors.retenciones}
          </p>
        )}
      </fieldset>
      {!soloRetenciones && (
        <Field label="Comentario" error={errors.comentario}>
          <Textarea
            rows={2}
            value={fields.comentario}
            onChange={event => change({ comentario: event.target.value })}
          />
        </Field>
      )}
    </FormDialog>
  )
}
