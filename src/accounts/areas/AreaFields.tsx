/*
 * Supplies the starting values and the inputs shared by creating and editing an area. The inputs
 * are controlled: they show `fields` and hand each change to `onChange` as a partial object,
 * leaving it to the owner to merge it.
 */
import type { Area } from '@/accounts/model/positions'
import { Field, Input, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

type AreaFormFields = { nombre_area: string; descripcion_area: string; estado: boolean }

/**
 * `??` matters for `estado`: a switched-off area keeps its false, where `||` would turn it on. A
 * missing description becomes '', since a controlled textarea cannot take null.
 */
export function fieldsOf(area?: Area): AreaFormFields {
  return {
    nombre_area: area?.nombre_area ?? '',
    descripcion_area: area?.descripcion_area ?? '',
    estado: area?.estado ?? true,
  }
}

type AreaFieldsProps = {
  fields: AreaFormFields
  /**
   * Keyed by field name, so an error is shown beside the input it belongs to; a field without one
   * has no entry.
   */
  errors: Partial<Record<keyof AreaFormFields, string>>
  onChange: (changes: Partial<AreaFormFields>) => void
}

export function AreaFields({ fields, errors, onChange }: AreaFieldsProps) {
  return (
    <>
      <Field label="Nombre" required error={errors.nombre_area}>
        <Input
          value={fields.nombre_area}
          onChange={event => onChange({ nombre_area: event.target.value })}
          placeholder="Ej: Ventas, Recursos Humanos, Marketing"
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion_area}>
        <Textarea
          value={fields.descripcion_area}
          onChange={event => onChange({ descripcion_area: event.target.value })}
          placeholder="Describe brevemente las funciones de esta área..."
        />
      </Field>
      <SwitchField
        label="Área activa"
        checked={fields.estado}
        onCheckedChange={estado => onChange({ estado })}
        error={errors.estado}
      />
    </>
  )
}
