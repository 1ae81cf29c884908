/*
 * Turns a country into the values of its form and draws the inputs for them. The inputs hold no
 * state: they show `fields`, and an edit goes up through `onChange` to come back as new values.
 */
import type { Country } from '@/shell/places/geography'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

type CountryFormFields = {
  nombre_pais: string
  /**
   * Optional, and held to three characters by the input.
   */
  abreviatura: string
  /**
   * Kept as text, since a number would lose the leading plus of `+56`.
   */
  codigo_telefonico: string
  estado: boolean
}

/**
 * Without a country the texts are empty and `estado` is true; `??` keeps a stored `false`, so a
 * retired country opens as retired.
 */
export function fieldsOf(country?: Country): CountryFormFields {
  return {
    nombre_pais: country?.nombre_pais ?? '',
    abreviatura: country?.abreviatura ?? '',
    codigo_telefonico: country?.codigo_telefonico ?? '',
    estado: country?.estado ?? true,
  }
}

type CountryFieldsProps = {
  fields: CountryFormFields
  errors: Partial<Record<keyof CountryFormFields, string>>
  /**
   * Receives the one field that changed, which the owner of the values has to merge into the
   * others.
   */
  onChange: (changes: Partial<CountryFormFields>) => void
}

export function CountryFields({ fields, errors, onChange }: CountryFieldsProps) {
  return (
    <>
      <Field label="Nombre del País" required error={errors.nombre_pais}>
        <Input
          value={fields.nombre_pais}
          onChange={event => onChange({ nombre_pais: event.target.value })}
          placeholder="Ingrese el nombre del país"
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Abreviatura" error={errors.abreviatura}>
          <Input
            value={fields.abreviatura}
            onChange={event => onChange({ abreviatura: event.target.value })}
            placeholder="Ej: CL, CO, EC"
            maxLength={3}
          />
        </Field>
        <Field label="Código Telefónico" error={errors.codigo_telefonico}>
          <Input
            type="tel"
            value={fields.codigo_telefonico}
            onChange={event => onChange({ codigo_telefonico: event.target.value })}
            placeholder="Ej: +593, +56, +57"
          />
        </Field>
      </div>
      <SwitchField
        label="País activo"
        checked={fields.estado}
        onCheckedChange={estado => onChange({ estado })}
        error={errors.estado}
      />
    </>
  )
}
