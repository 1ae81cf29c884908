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
  VAT_RATES,
  type VatField,
  type VatRate,
  vatOn,
  voucherTotal,
} from '@/finance/model/voucher'
import { formatMoney, formatNumber } from '@/lib/format'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { FoldingSection } from '@/ui/FoldingSection'

type Choice = { value: string; label: string }
type ArgentineExpenseFieldsProps = {
  fields: ExpenseFields
  errors: Partial<Record<string, string>>
  onChange: (changes: Partial<ExpenseFields>) => void
  tiposComprobanteAfip: Choice[]
  tiposDocumentoAfip: Choice[]
  /** A new expense takes several rates at once; a stored one shows them if it has several. */
  isNew: boolean
}

const shown = (amount: number) => (amount ? String(amount) : '')
const ratesIn = (fields: ExpenseFields) => VAT_RATES.filter(({ field }) => Number(fields[field]) > 0)

/** What follows when the taxed net changes: the VAT of each rate that counts by it. */
const withNet = (net: number, rates: readonly VatRate[]): Partial<ExpenseFields> => ({
  subtotal_gravado: shown(net),
  ...Object.fromEntries(rates.map(rate => [rate.field, shown(vatOn(net, rate))])),
})

/** A new amount, or a new discount on it, for the fields that hang on them. */
export function withAmount(
  fields: ExpenseFields,
  changes: Pick<Partial<ExpenseFields>, 'monto' | 'descuento_porcentaje' | 'descuento_monto'>,
  rates: readonly VatRate[],
): Partial<ExpenseFields> {
  const next = { ...fields, ...changes }
  // A discount typed as an amount stays that amount.
  const isAmount =
    changes.descuento_monto !== undefined ||
    (changes.descuento_porcentaje === undefined && Number(fields.descuento_monto) > 0 && isByAmount(fields))
  const discount = isAmount ? Number(next.descuento_monto) : discountOf(next.monto, next.descuento_porcentaje)
  return {
    ...changes,
    ...(isAmount
      ? { descuento_porcentaje: shown(percentageOf(next.monto, discount)) }
      : { descuento_monto: shown(discount) }),
    ...withNet(netOf(next.monto, discount), rates),
  }
}

/** The percentage, being rounded, doesn't give the amount back. */
const isByAmount = ({ monto, descuento_porcentaje, descuento_monto }: ExpenseFields) =>
  discountOf(monto, descuento_porcentaje) !== Number(descuento_monto)

/** The supplier's voucher, as companies in Argentina book it. */
export function ArgentineExpenseFields(props: ArgentineExpenseFieldsProps) {
  const { fields, errors, onChange, tiposComprobanteAfip, tiposDocumentoAfip, isNew } = props
  const [rates, setRates] = useState<VatRate[]>(() => {
    const stored = ratesIn(fields)
    return stored.length > 0 ? stored : [VAT_RATES[0]]
  })
  const [hasSeveral] = useState(() => isNew || ratesIn(fields).length > 1)
  const [mode, setMode] = useState(isByAmount(fields) ? 'monto' : 'porcentaje')
  const net = netOf(fields.monto || fields.subtotal_gravado, fields.monto ? fields.descuento_monto : 0)
  // Several stored amounts are as the voucher says; only what somebody changes is worked out anew.
  const followed = hasSeveral && !isNew ? [] : rates

  const amount = (name: VoucherAmount, label: string) => (
    <Field label={label} error={errors[name]}>
      <AmountInput value={fields[name]} onValueChange={value => onChange({ [name]: value })} />
    </Field>
  )
  const text = (name: 'punto_venta' | 'numero_comprobante', label: string, placeholder: string) => (
    <Field label={label} error={errors[name]}>
      <Input
        value={fields[name]}
        placeholder={placeholder}
        onChange={event => onChange({ [name]: event.target.value })}
      />
    </Field>
  )
  const isOpen = Boolean(
    fields.condicion_iva_proveedor ||
      fields.tipo_comprobante_fiscal ||
      fields.subtotal_gravado ||
      fields.iva_21,
  )
  return (
    <FoldingSection title="Comprobante fiscal (Argentina)" defaultOpen={isOpen}>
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
            value={mode}
            options={[
              { value: 'porcentaje', label: 'Porcentaje' },
              { value: 'monto', label: 'Monto' },
            ]}
            onChange={event => setMode(event.target.value)}
          />
        </Field>
        {mode === 'monto' ? (
          <Field label="Descuento" error={errors.descuento_monto}>
            <AmountInput
              value={fields.descuento_monto}
              onValueChange={descuento_monto => onChange(withAmount(fields, { descuento_monto }, followed))}
            />
          </Field>
        ) : (
          <Field label="Descuento %" error={errors.descuento_porcentaje}>
            <AmountInput
              value={fields.descuento_porcentaje}
              onValueChange={descuento_porcentaje =>
                onChange(withAmount(fields, { descuento_porcentaje }, followed))
              }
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
            onValueChange={value => onChange({ subtotal_gravado: value, ...withNet(Number(value), rates) })}
          />
        </Field>
        {amount('subtotal_no_gravado', 'No Gravado')}
        {amount('subtotal_exento', 'Exento')}
      </div>
      {hasSeveral ? (
        <VatRows {...{ fields, errors, onChange, net, rates }} onRates={setRates} />
      ) : (
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Alícuota de IVA">
            <NativeSelect
              value={rates[0]!.value}
              options={VAT_RATES.map(({ value, label }) => ({ value, label }))}
              onChange={event => {
                const rate = VAT_RATES.find(({ value }) => value === event.target.value)!
                setRates([rate])
                const none = Object.fromEntries(VAT_RATES.map(({ field }) => [field, '']))
                onChange({ ...none, [rate.field]: shown(vatOn(net, rate)) })
              }}
            />
          </Field>
          {amount(rates[0]!.field, `IVA ${rates[0]!.label}`)}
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

type VatRowsProps = Pick<ArgentineExpenseFieldsProps, 'fields' | 'errors' | 'onChange'> & {
  net: number
  rates: VatRate[]
  onRates: (rates: VatRate[]) => void
}

/** Several rates on one voucher, each on its part of the net. */
function VatRows({ fields, errors, onChange, net, rates, onRates }: VatRowsProps) {
  const [bases, setBases] = useState<Partial<Record<VatField, string>>>({})
  const others = VAT_RATES.filter(rate => !rates.includes(rate))
  const plain = (amount: number) => `$${formatNumber(amount, '0,00', [2, 2])}`
  return (
    <div className="flex flex-col gap-3">
      {rates.map(rate => {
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
                  onRates(rates.filter(one => one !== rate))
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
                  const base = Math.min(Math.max(Number(typed) || 0, 0), net)
                  setBases({ ...bases, [rate.field]: typed && String(base || typed) })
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
        {others.map(rate => (
          <Button
            key={rate.value}
            variant="outline"
            size="small"
            onClick={() => {
              onRates([...rates, rate])
              onChange({ [rate.field]: shown(vatOn(net, rate)) })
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
  const keep = (next: PerceptionRow[]) =>
    onChange({ percepciones_iibb_detalle: next, percepciones_iibb: perceptionsOf(next) })
  const set = (index: number, changes: Partial<PerceptionRow>) =>
    keep(rows.map((row, at) => (at === index ? { ...row, ...changes } : row)))
  return (
    <section aria-label="Percepciones de Ingresos Brutos" className="flex flex-col gap-3">
      <p className="font-medium text-muted-foreground text-sm">Percepciones de Ingresos Brutos</p>
      {rows.map((row, index) => (
        <div key={index} className="flex items-end gap-3 max-phone:flex-wrap">
          <Field label="Provincia" className="flex-1">
            <NativeSelect
              value={row.provincia}
              placeholder="Elegir"
              options={PROVINCES.map(([name]) => ({ value: name, label: name }))}
              onChange={event => {
                const province = PROVINCES.find(([name]) => name === event.target.value)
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
