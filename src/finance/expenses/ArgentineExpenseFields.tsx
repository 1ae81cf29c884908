/*
 * Edits the tax part of an expense: discount, taxed net, VAT by rate, provincial perceptions and
 * the voucher total. The caller owns the fields and the VAT bases; each edit goes out through
 * onChange as a partial set of changes that already includes the figures depending on it.
 * withAmount works out those figures for a new amount or discount and is exported, so a change of
 * the amount can follow the same rules elsewhere. VAT is edited either as a single rate or as one
 * row per rate, and both ways write to the same fields.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import {
  type ExpenseFields,
  type PerceptionRow,
  perceptionsOf,
  type VoucherAmount,
} from '@/finance/expenses/expenseFields'
import {
  discountOf,
  netOf,
  PROVINCES,
  percentageOf,
  SUPPLIER_CONDITIONS,
  taxedNet,
  VAT_RATES,
  type VatField,
  type VatRate,
  vatOn,
  voucherTotal,
} from '@/finance/model/voucher'
import { round, sum } from '@/lib/amounts'
import { formatMoney, formatNumber } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { FoldingSection } from '@/ui/FoldingSection'

type Choice = { value: string; label: string }
/**
 * Controlled props: what is typed goes to onChange or onBases and shows up once the caller passes
 * it back. Local state holds only choices of display, such as the chosen rate or the kind of
 * discount.
 */
type ArgentineExpenseFieldsProps = {
  fields: ExpenseFields
  errors: Partial<Record<string, string>>
  onChange: (changes: Partial<ExpenseFields>) => void
  tiposComprobanteAfip: Choice[]
  tiposDocumentoAfip: Choice[]
  /** A new expense takes several rates at once; a stored one shows them if it has several. */
  isNew: boolean
  /**
   * Kept beside the fields because a base is no field of the expense: only the VAT worked out from
   * it is stored there.
   */
  bases: VatBases
  onBases: (bases: VatBases) => void
}

/**
 * Turns a figure into field text, with zero as an empty field: 189 gives '189' and 0 gives ''.
 */
const shown = (amount: number) => (amount ? String(amount) : '')
/**
 * A rate counts as used when its VAT amount is above zero, so both '' and '0' leave it out. The
 * result keeps the order of VAT_RATES.
 */
const ratesIn = (fields: ExpenseFields) => VAT_RATES.filter(({ field }) => Number(fields[field]) > 0)

/** What of the net each rate counts by, where that isn't all of it. */
export type VatBases = Partial<Record<VatField, string>>

/**
 * The figures that withAmount accepts as typed. Which keys are present matters, since an empty
 * text still counts as a change and undefined doesn't.
 */
type Amounts = Pick<Partial<ExpenseFields>, 'monto' | 'descuento_porcentaje' | 'descuento_monto'>

/** A new amount, or a new discount on it, for the fields that hang on them: the net and the VAT of these rates. */
export function withAmount(
  fields: ExpenseFields,
  changes: Amounts,
  rates: readonly VatRate[],
  bases: VatBases = {},
): Partial<ExpenseFields> {
  // Old fields with the new entries on top, while fields itself stays as it was so that the kind
  // of discount can be judged by the earlier figures.
  const next = { ...fields, ...changes }
  // A discount typed as an amount stays that amount.
  const isAmount =
    changes.descuento_monto !== undefined ||
    (changes.descuento_porcentaje === undefined && Number(fields.descuento_monto) > 0 && isByAmount(fields))
  // With no amount, neither stored nor typed now, there is nothing to take a discount from. The
  // net then stands as typed, VAT is left alone, and only the other form of the discount is worked
  // out.
  if (changes.monto === undefined && !Number(fields.monto))
    return { ...changes, ...besideNet(next, isAmount) }

  // One form of the discount leads and the other is derived from it below. Deriving the leading
  // one again from its rounded counterpart would shift what somebody typed.
  const discount = isAmount ? Number(next.descuento_monto) : discountOf(next.monto, next.descuento_porcentaje)
  // The net has to come before the VAT, because it is both the default base and the upper limit of
  // a manual one.
  const net = netOf(next.monto, discount)
  const vat = rates.map(rate => {
    // An empty base falls back to the whole net, and a manual one never exceeds it: a base of 600
    // holds under a net of 1000, but counts as 500 once the net drops to 500.
    const amount = shown(vatOn(Math.min(Number(bases[rate.field]) || net, net), rate))
    // Whoever empties the amount to type another one goes on with the same rate.
    return [rate.field, amount || (changes.monto === undefined ? '' : fields[rate.field])]
  })
  // The typed entries go first and the derived ones after them. Only the opposite form of the
  // discount is written, so the leading one keeps the exact text that was typed. Rates that
  // weren't passed in are missing from the result and therefore keep their stored VAT.
  return {
    ...changes,
    ...(isAmount
      ? { descuento_porcentaje: shown(percentageOf(next.monto, discount)) }
      : { descuento_monto: shown(discount) }),
    subtotal_gravado: shown(net),
    ...Object.fromEntries(vat),
  }
}

/** The net itself was typed: the discount only tells what stood before it. */
function besideNet(
  { subtotal_gravado, descuento_porcentaje, descuento_monto }: ExpenseFields,
  isAmount: boolean,
): Partial<ExpenseFields> {
  // Text that is empty or no number counts as a net of 0.
  const net = Number(subtotal_gravado) || 0
  if (isAmount) {
    // The net is what was left after the discount, so the two together give the amount before it:
    // 900 and 100 make 1000, and the percentage is taken of 1000.
    const whole = sum([net, descuento_monto])
    return { descuento_porcentaje: shown(percentageOf(whole, descuento_monto)) }
  }
  // Stays below 100 because the next line divides by 100 minus the share.
  const share = Math.min(Number(descuento_porcentaje) || 0, 99.99)
  // Works back from the net to the discount: a net of 900 after 10 percent gives 900 × 10 / 90 =
  // 100.
  return { descuento_monto: shown(round((net * share) / (100 - share), 2)) }
}

/** The percentage, being rounded, doesn't give the amount back. */
const isByAmount = ({ monto, descuento_porcentaje, descuento_monto }: ExpenseFields) =>
  discountOf(monto, descuento_porcentaje) !== Number(descuento_monto)

/** The supplier's voucher, as companies in Argentina book it. */
export function ArgentineExpenseFields(props: ArgentineExpenseFieldsProps) {
  const { fields, errors, onChange, tiposComprobanteAfip, tiposDocumentoAfip, isNew, bases, onBases } = props
  // Derived from the fields on each render, so a rate whose amount is emptied drops out. This is
  // why withAmount keeps the old VAT while the amount is being retyped.
  const stored = ratesIn(fields)
  // What was typed earlier may come a moment after the page.
  const [isSplit, setSplit] = useState(isNew)
  // Setting state while rendering makes React render again at once with the rows. The check of
  // isSplit ends that after one round, and nothing sets it back, so removing rates later doesn't
  // return to the single picker.
  if (!isSplit && stored.length > 1) setSplit(true)
  // Undefined until somebody picks a rate; up to then the stored VAT decides. Afterwards the
  // choice holds even while its amount is empty.
  const [chosen, setChosen] = useState<VatRate>()
  const rate = chosen ?? stored.at(-1) ?? VAT_RATES[0]
  // Undefined as long as nobody has picked or typed a kind of discount, which leaves the decision
  // to the figures.
  const [mode, setMode] = useState<string>()
  const [isOpen, setOpen] = useState(false)
  // Any of these entries shows that the voucher is in use. The VAT amounts count through the
  // number of stored rates, where 0 reads as unused.
  const isUsed = Boolean(
    fields.condicion_iva_proveedor ||
      fields.tipo_comprobante_fiscal ||
      fields.subtotal_gravado ||
      stored.length,
  )
  // Goes one way only: clearing the fields again doesn't reset it, so emptying the last entry
  // can't fold the section by this flag.
  if (isUsed && !isOpen) setOpen(true)
  const isByMoney = (mode ?? (isByAmount(fields) ? 'monto' : 'porcentaje')) === 'monto'
  // The one net that the display, the VAT and the voucher total below all work with.
  const net = taxedNet(fields)
  // Several stored amounts are as the voucher says; only what somebody changes is worked out anew.
  const followed = isSplit ? (isNew ? stored : []) : [rate]
  /** The first figure of a voucher makes the amount its taxed part. */
  const begin = () => (fields.subtotal_gravado || !fields.monto ? {} : { subtotal_gravado: shown(net) })

  // Builds the field for one amount of the voucher. The typed value comes after begin(), so it
  // wins if both name the same field.
  const amount = (name: VoucherAmount, label: string) => (
    <Field label={label} error={errors[name]}>
      <AmountInput value={fields[name]} onValueChange={value => onChange({ ...begin(), [name]: value })} />
    </Field>
  )
  // Builds a plain text field. Point of sale and number don't touch the amounts, so begin() isn't
  // called here.
  const text = (name: 'punto_venta' | 'numero_comprobante', label: string, placeholder: string) => (
    <Field label={label} error={errors[name]}>
      <Input
        value={fields[name]}
        placeholder={placeholder}
        onChange={event => onChange({ [name]: event.target.value })}
      />
    </Field>
  )
  // The net can be typed only while the expense has no amount; with one, the field is read-only
  // and shows the derived net. A typed net recalculates the VAT of the followed rates directly,
  // without going through withAmount.
  return (
    <FoldingSection
      title="Comprobante fiscal (Argentina)"
      defaultOpen={isOpen}
      className="flex flex-col gap-5"
    >
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Condición IVA del proveedor" error={errors.condicion_iva_proveedor}>
          <NativeSelect
            value={fields.condicion_iva_proveedor}
            placeholder="Elegir"
            options={SUPPLIER_CONDITIONS}
            onChange={event => onChange({ condicion_iva_proveedor: event.target.value })}
          />
        </Field>
        <Field label="Tipo de comprobante" error={errors.tipo_comprobante_fiscal}>
          <NativeSelect
            value={fields.tipo_comprobante_fiscal}
            placeholder="Elegir"
            options={[...tiposComprobanteAfip, ...tiposDocumentoAfip]}
            onChange={event => onChange({ tipo_comprobante_fiscal: event.target.value })}
          />
        </Field>
        {text('punto_venta', 'Punto de venta', '0001')}
        {text('numero_comprobante', 'Número', '00000123')}
        <Field label="Descuento como">
          <NativeSelect
            value={isByMoney ? 'monto' : 'porcentaje'}
            options={[
              { value: 'porcentaje', label: 'Porcentaje' },
              { value: 'monto', label: 'Monto' },
            ]}
            onChange={event => setMode(event.target.value)}
          />
        </Field>
        {isByMoney ? (
          <Field label="Descuento" error={errors.descuento_monto}>
            <AmountInput
              value={fields.descuento_monto}
              onValueChange={descuento_monto => {
                // Pins the kind of discount before the figures change. Otherwise isByAmount could
                // judge the new pair differently and swap this input for the percentage one in the
                // middle of typing.
                setMode('monto')
                // For a stored expense with several rates, followed is empty, so the discount
                // changes the net but leaves the VAT as it was booked.
                onChange(withAmount(fields, { descuento_monto }, followed, bases))
              }}
            />
          </Field>
        ) : (
          <Field label="Descuento %" error={errors.descuento_porcentaje}>
            <AmountInput
              value={fields.descuento_porcentaje}
              onValueChange={descuento_porcentaje => {
                // Pinned for the same reason as with the discount by amount.
                setMode('porcentaje')
                onChange(withAmount(fields, { descuento_porcentaje }, followed, bases))
              }}
            />
          </Field>
        )}
        <Field
          label="Neto Gravado"
          hint={fields.monto ? 'El monto menos el descuento' : undefined}
          error={errors.subtotal_gravado}
        >
          <AmountInput
            value={fields.monto ? shown(net) : fields.subtotal_gravado}
            readOnly={fields.monto !== ''}
            onValueChange={value =>
              onChange({
                subtotal_gravado: value,
                ...Object.fromEntries(followed.map(rate => [rate.field, shown(vatOn(value, rate))])),
              })
            }
          />
        </Field>
        {amount('subtotal_no_gravado', 'No Gravado')}
        {amount('subtotal_exento', 'Exento')}
      </div>
      {isSplit ? (
        <VatRows {...{ fields, errors, onChange, net, bases, onBases }} />
      ) : (
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Alícuota de IVA">
            <NativeSelect
              value={rate.value}
              options={VAT_RATES.map(({ value, label }) => ({ value, label }))}
              onChange={event => {
                // The options are built from VAT_RATES, so the search finds a match. This rate
                // hides the outer one, which is still the previous choice.
                const rate = VAT_RATES.find(({ value }) => value === event.target.value)!
                setChosen(rate)
                // Empties the VAT of each rate, so that the amount under the previous one doesn't
                // stay in the fields unseen.
                const none = Object.fromEntries(VAT_RATES.map(({ field }) => [field, '']))
                // Order matters: the chosen rate must follow none, or its new amount would be
                // blanked with the rest.
                onChange({ ...begin(), ...none, [rate.field]: shown(vatOn(net, rate)) })
              }}
            />
          </Field>
          {amount(rate.field, `IVA ${rate.label}`)}
        </div>
      )}
      <Perceptions rows={fields.percepciones_iibb_detalle} onChange={onChange} />
      <div className="grid gap-4 phone:grid-cols-2">
        {amount('percepciones_iva', 'Percepciones de IVA')}
        {amount('percepcion_ganancias', 'Percepción de Ganancias')}
        {amount('percepcion_suss', 'Percepción SUSS')}
        {amount('imp_internos', 'Impuestos internos')}
      </div>
      <p className="flex justify-between border-border border-t pt-3 font-semibold">
        Total del comprobante
        <span className="tabular-nums">{formatMoney(voucherTotal(net, fields), fields.moneda)}</span>
      </p>
    </FoldingSection>
  )
}

type VatRowsProps = Pick<
  ArgentineExpenseFieldsProps,
  'fields' | 'errors' | 'onChange' | 'bases' | 'onBases'
> & { net: number }

/** Several rates on one voucher, each on its part of the net. */
function VatRows({ fields, errors, onChange, net, bases, onBases }: VatRowsProps) {
  // Rates added by button. A new rate has no VAT text while the net is 0, and without this list
  // its row would vanish as soon as it was added.
  const [opened, setOpened] = useState<VatField[]>([])
  const isShown = ({ field }: VatRate) => fields[field] !== '' || opened.includes(field)
  const plain = (amount: number) => `$${formatNumber(amount, '0,00', [2, 2])}`
  return (
    <div className="flex flex-col gap-3">
      {VAT_RATES.filter(isShown).map(rate => {
        // For display: an empty base, or one of 0, reads as the whole net.
        const base = Number(bases[rate.field]) || net
        return (
          <fieldset
            key={rate.value}
            className="grid gap-4 rounded-md border border-border p-3 phone:grid-cols-3"
          >
            <legend className="flex items-center gap-2 px-1 font-medium">
              IVA {rate.label}
              <Button
                variant="ghost"
                size="small"
                onClick={() => {
                  // Three places hold a rate, and all are cleared together: this list and the VAT
                  // text would each keep the row visible, and a leftover base would apply again if
                  // the rate came back.
                  setOpened(opened.filter(field => field !== rate.field))
                  onBases({ ...bases, [rate.field]: '' })
                  onChange({ [rate.field]: '' })
                }}
              >
                <X /> Quitar
              </Button>
            </legend>
            <Field label="Base manual (opcional)" hint="Dejar vacío para usar el Neto Gravado">
              <AmountInput
                value={bases[rate.field] ?? ''}
                placeholder={`Máx: ${formatNumber(net, '0')}`}
                onValueChange={typed => {
                  // Limits the base to between 0 and the net: with a net of 1000, 1500 becomes
                  // 1000 and text that is no number becomes 0.
                  const base = Math.min(Math.max(Number(typed) || 0, 0), net)
                  // Stores the limited figure, but an emptied field stays '' and a typed 0 stays
                  // '0' instead of disappearing under the cursor.
                  onBases({ ...bases, [rate.field]: typed && String(base || typed) })
                  // Uses the base just worked out, because the bases prop still holds the previous
                  // one. With 0 or nothing typed, VAT is taken on the whole net.
                  onChange({ [rate.field]: shown(vatOn(base || net, rate)) })
                }}
              />
            </Field>
            <Field label="IVA calculado" hint="Auto-calculado, editable" error={errors[rate.field]}>
              <AmountInput
                value={fields[rate.field]}
                placeholder="0.00"
                onValueChange={value => onChange({ [rate.field]: value })}
              />
            </Field>
            <p className="self-center text-muted-foreground text-sm tabular-nums">
              Base: {plain(base)}
              <br />× {rate.label} = {plain(Number(fields[rate.field]))}
            </p>
          </fieldset>
        )
      })}
      <span className="flex flex-wrap gap-2">
        {VAT_RATES.filter(rate => !isShown(rate)).map(rate => (
          <Button
            key={rate.value}
            variant="outline"
            size="small"
            onClick={() => {
              setOpened([...opened, rate.field])
              // Writes the net along with the VAT, so that the voucher has its taxed part from the
              // first rate on. The new row starts on the whole net.
              onChange({ subtotal_gravado: shown(net), [rate.field]: shown(vatOn(net, rate)) })
            }}
          >
            <Plus /> IVA {rate.label}
          </Button>
        ))}
      </span>
    </div>
  )
}

type PerceptionsProps = { rows: PerceptionRow[]; onChange: ArgentineExpenseFieldsProps['onChange'] }

/** Gross-income tax that provinces take in advance. */
function Perceptions({ rows, onChange }: PerceptionsProps) {
  // Rows carry no id, and their index would pass to the next row after a removal, so the keys come
  // from this hook.
  const keys = useLineKeys(rows)
  // Every edit of the rows passes through here, so the detail and the total taken from it go out
  // in one change and stay in step.
  const keep = (next: PerceptionRow[]) =>
    onChange({ percepciones_iibb_detalle: next, percepciones_iibb: perceptionsOf(next) })
  // Replaces one row by a copy and passes the others on untouched; the rows in the props are never
  // altered.
  const set = (index: number, changes: Partial<PerceptionRow>) =>
    keep(rows.map((row, at) => (at === index ? { ...row, ...changes } : row)))
  // Removal uses toSpliced, which returns a new array, where splice would alter the caller's rows.
  return (
    <section aria-label="Percepciones de Ingresos Brutos" className="flex flex-col gap-3">
      <p className="font-medium text-muted-foreground text-sm">Percepciones de Ingresos Brutos</p>
      {rows.map((row, index) => (
        <div key={keys[index]} className="flex items-end gap-3 max-phone:flex-wrap">
          <Field label="Provincia" className="flex-1">
            <NativeSelect
              value={row.provincia}
              placeholder="Elegir"
              options={PROVINCES.map(([name]) => ({ value: name, label: name }))}
              onChange={event => {
                const province = PROVINCES.find(([name]) => name === event.target.value)
                // Province and code go in a single call. Two calls would both start from the same
                // rows, and the second would undo the first. Without a matching province the code
                // is emptied.
                set(index, { provincia: event.target.value, jurisdiccion_codigo: province?.[1] ?? '' })
              }}
            />
          </Field>
          <Field label="Jurisdicción" className="w-28">
            <Input
              value={row.jurisdiccion_codigo}
              onChange={event => set(index, { jurisdiccion_codigo: event.target.value })}
            />
          </Field>
          <Field label="Monto" className="w-36">
            <AmountInput value={row.monto} onValueChange={monto => set(index, { monto })} />
          </Field>
          <Button
            variant="ghost"
            size="icon"
            aria-label={`Quitar la percepción ${index + 1}`}
            onClick={() => keep(rows.toSpliced(index, 1))}
          >
            <X />
          </Button>
        </div>
      ))}
      <Button
        variant="outline"
        size="small"
        className="self-start"
        onClick={() => keep([...rows, { provincia: '', jurisdiccion_codigo: '', monto: '' }])}
      >
        <Plus /> Agregar percepción
      </Button>
    </section>
  )
}
