/*
 * Holds the inputs that the create and edit screens of currencies share, and the start values for
 * both. The component keeps no state: it shows the fields it is given and reports each change to
 * its owner, whose form holds them.
 */
import type { Currency } from '@/crm/model/deals'
import { capitals } from '@/ui/capitals'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * An empty symbol falls back to "$" because of the ||, while the ?? on the switches lets a saved
 * false stand. With ||, a disabled currency would open as enabled.
 */
export const fieldsOf = (currency?: Currency) => ({
  codigo: currency?.codigo ?? '',
  nombre: currency?.nombre ?? '',
  simbolo: currency?.simbolo || '$',
  es_default: currency?.es_default ?? false,
  habilitado: currency?.habilitado ?? true,
})

/**
 * Derived from the start values, so a field added there also reaches the errors and the changes.
 */
type CurrencyFormFields = ReturnType<typeof fieldsOf>
type CurrencyFieldsProps = {
  fields: CurrencyFormFields
  errors: Partial<Record<keyof CurrencyFormFields, string>>
  /**
   * Goes to the two switches; the text inputs don't take it.
   */
  disabled: boolean
  /**
   * Each control sends only its own field, so the owner has to merge the change into the rest.
   */
  onChange: (changes: Partial<CurrencyFormFields>) => void
}

/**
 * The code passes through capitals before it reaches the form; symbol and name go on as typed.
 */
export function CurrencyFields({ fields, errors, disabled, onChange }: CurrencyFieldsProps) {
  return (
    <>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field
          label="Código"
          required
          error={errors.codigo}
          hint="Código ISO de la moneda (ej: CLP, USD, EUR)"
        >
          <Input
            maxLength={10}
            placeholder="Ej: CLP, USD, EUR"
            value={fields.codigo}
            onChange={event => onChange({ codigo: capitals(event) })}
          />
        </Field>
        <Field label="Símbolo" error={errors.simbolo}>
          <Input
            maxLength={10}
            placeholder="Ej: $, €, £"
            value={fields.simbolo}
            onChange={event => onChange({ simbolo: event.target.value })}
          />
        </Field>
        <Field label="Nombre" required error={errors.nombre} className="phone:col-span-2">
          <Input
            placeholder="Ej: Peso Chileno, Dólar Estadounidense"
            value={fields.nombre}
            onChange={event => onChange({ nombre: event.target.value })}
          />
        </Field>
      </div>
      <div className="flex flex-col gap-4 border-border border-t pt-4">
        <SwitchField
          label="Moneda por defecto"
          description="Se usará esta moneda al crear nuevos negocios"
          disabled={disabled}
          checked={fields.es_default}
          onCheckedChange={es_default => onChange({ es_default })}
        />
        <SwitchField
          label="Habilitada"
          description="La moneda estará disponible para usar"
          disabled={disabled}
          checked={fields.habilitado}
          onCheckedChange={habilitado => onChange({ habilitado })}
        />
      </div>
    </>
  )
}
