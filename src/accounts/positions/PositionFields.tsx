/*
 * Supplies the form values of a position and the inputs that edit them, for a parent that owns the
 * state. fieldsOf builds a complete set, from a record or from defaults. PositionFields then
 * reports an edit as an object with just the changed field, which the parent has to merge into the
 * rest.
 */
import type { Area, Position } from '@/accounts/model/positions'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

export type AreaChoice = Pick<Area, 'id' | 'nombre_area'>
/**
 * In id_area the empty string means that no area is chosen. The select gives text, so '7' is
 * stored as the number 7, while '' becomes 0 and then '' again; an area's id must therefore not be
 * 0.
 */
type PositionFormFields = {
  id_area: number | ''
  nombre_cargo: string
  descripcion_cargo: string
  estado: boolean
}

/**
 * The ?? falls back for null and undefined alone, so a position with estado false stays inactive,
 * while a new one starts active. With || every inactive position would open as active.
 */
export function fieldsOf(position?: Position): PositionFormFields {
  return {
    id_area: position?.id_area ?? '',
    nombre_cargo: position?.nombre_cargo ?? '',
    descripcion_cargo: position?.descripcion_cargo ?? '',
    estado: position?.estado ?? true,
  }
}

type PositionFieldsProps = {
  areas: AreaChoice[]
  fields: PositionFormFields
  errors: Partial<Record<keyof PositionFormFields, string>>
  onChange: (changes: Partial<PositionFormFields>) => void
}

export function PositionFields({ areas, fields, errors, onChange }: PositionFieldsProps) {
  return (
    <>
      <Field
        label="Área"
        required
        hint={
          areas.length === 0 && (
            <NothingToChoose
              prop="areas"
              permission="ver areas"
              href={route('areas.create')}
              linkText="Crea la primera"
            >
              Todavía no hay áreas.
            </NothingToChoose>
          )
        }
        error={errors.id_area}
      >
        <NativeSelect
          value={fields.id_area}
          onChange={event => onChange({ id_area: Number(event.target.value) || '' })}
          placeholder="Seleccione un área"
          options={areas.map(area => ({ value: area.id, label: area.nombre_area }))}
        />
      </Field>
      <Field label="Nombre del Cargo" required error={errors.nombre_cargo}>
        <Input
          value={fields.nombre_cargo}
          onChange={event => onChange({ nombre_cargo: event.target.value })}
          placeholder="Ej: Gerente, Analista, Coordinador"
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion_cargo}>
        <Textarea
          value={fields.descripcion_cargo}
          onChange={event => onChange({ descripcion_cargo: event.target.value })}
          placeholder="Describe brevemente las responsabilidades de este cargo..."
        />
      </Field>
      <SwitchField
        label="Cargo activo"
        checked={fields.estado}
        onCheckedChange={estado => onChange({ estado })}
        error={errors.estado}
      />
    </>
  )
}
