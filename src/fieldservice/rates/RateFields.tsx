/*
 * Draws the inputs that the forms of a rate share, and turns a rate into the strings those inputs
 * edit. The state stays with the caller: rateFields gives the starting values, RateFields shows
 * them and hands each edit back through onChange, and the caller passes the new values in again.
 * Nothing is sent from here, and error texts come in under the name of the field they belong to.
 */
import type { FieldServiceRate } from '@/fieldservice/model/rates'
import { today } from '@/lib/format'
import { AmountInput } from '@/ui/AmountInput'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Choice = { id: number; nombre: string }

/**
 * The inputs hold text, so numbers and nulls become strings: a missing tipo_equipo_id turns into
 * '', the value of the 'Ninguno' option. The fallbacks use ??, so a monto of 0 stays '0'. A date
 * input needs ten characters: '2024-03-01T00:00:00Z' is cut to '2024-03-01'. Without a rate the
 * start is today, while a rate that lacks vigencia_desde shows a blank date and isn't given one it
 * never had.
 */
export const rateFields = (rate?: Partial<FieldServiceRate>) => ({
  tipo_equipo_id: String(rate?.tipo_equipo_id ?? ''),
  nombre: rate?.nombre ?? '',
  tipo: rate?.tipo ?? 'fija',
  monto: String(rate?.monto ?? ''),
  moneda: rate?.moneda ?? 'CLP',
  vigencia_desde: rate ? (rate.vigencia_desde ?? '').slice(0, 10) : today(),
  vigencia_hasta: (rate?.vigencia_hasta ?? '').slice(0, 10),
})
/**
 * Derived from the return value, so a key added to rateFields is at once part of the props and of
 * the changes.
 */
export type RateFieldsOf = ReturnType<typeof rateFields>

type RateFieldsProps = {
  fields: RateFieldsOf
  errors: Partial<Record<string, string>>
  /**
   * Carries just the keys that changed; the caller has to merge them into its fields.
   */
  onChange: (changes: Partial<RateFieldsOf>) => void
  equipment: readonly Choice[]
  isNew: boolean
}

/** What both pages and the dialog of a ticket type ask of a rate. */
export function RateFields({ fields, errors, onChange, equipment, isNew }: RateFieldsProps) {
  return (
    <>
      <Field label="Tipo de Equipo (opcional)" error={errors.tipo_equipo_id}>
        <NativeSelect
          value={fields.tipo_equipo_id}
          options={[
            { value: '', label: 'Ninguno' },
            ...equipment.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
          ]}
          onChange={event => onChange({ tipo_equipo_id: event.target.value })}
        />
      </Field>
      <Field label="Nombre de la Tarifa" required error={errors.nombre}>
        <Input
          required
          value={fields.nombre}
          placeholder={isNew ? 'Ej: Mantenimiento estándar' : undefined}
          onChange={event => onChange({ nombre: event.target.value })}
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Tipo de Tarifa" required error={errors.tipo}>
          <NativeSelect
            value={fields.tipo}
            options={[
              { value: 'fija', label: 'Tarifa Fija' },
              { value: 'por_hora', label: 'Por Hora' },
            ]}
            onChange={event => onChange({ tipo: event.target.value as FieldServiceRate['tipo'] })}
          />
        </Field>
        <Field label="Moneda" required error={errors.moneda}>
          <NativeSelect
            value={fields.moneda}
            options={[
              { value: 'CLP', label: 'CLP (Peso Chileno)' },
              { value: 'USD', label: 'USD (Dólar)' },
            ]}
            onChange={event => onChange({ moneda: event.target.value })}
          />
        </Field>
      </div>
      <Field label="Monto" required error={errors.monto}>
        <AmountInput
          required
          value={fields.monto}
          placeholder={isNew ? '0.00' : undefined}
          onValueChange={monto => onChange({ monto })}
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Vigencia Desde" required error={errors.vigencia_desde}>
          <Input
            type="date"
            required
            value={fields.vigencia_desde}
            onChange={event => onChange({ vigencia_desde: event.target.value })}
          />
        </Field>
        <Field label="Vigencia Hasta (opcional)" error={errors.vigencia_hasta}>
          <Input
            type="date"
            value={fields.vigencia_hasta}
            onChange={event => onChange({ vigencia_hasta: event.target.value })}
          />
        </Field>
      </div>
    </>
  )
}
