/*
 * Holds the fields of a stage for both its creation and its editing, with the conversions around
 * them. fieldsOf turns a stage, or nothing, into form values; StageFields shows them and reports
 * each edit as a partial change; sentFields makes the values to send. While typing, whole keeps
 * the number texts whole: '12.7' becomes '12', an emptied field stays '', and '0' in the order
 * field becomes '1'.
 */
import type { PipelineStage } from '@/crm/model/deals'
import { ColorField } from '@/ui/ColorField'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * Stands in where a stage has no colour or an empty one, and is also given to the colour field as
 * its usual value.
 */
const USUAL_COLOR = '#3b82f6'

/** Numbers stay texts: a field that is being emptied isn't a zero yet. */
export const fieldsOf = (stage?: PipelineStage) => ({
  nombre: stage?.nombre ?? '',
  color: stage?.color || USUAL_COLOR,
  probabilidad_default: String(stage?.probabilidad_default ?? 10),
  orden: String(stage?.orden || 1),
  es_cierre: stage?.es_cierre ?? false,
  es_ganado: stage?.es_ganado ?? false,
  habilitado: stage?.habilitado ?? true,
})

/**
 * Derived from fieldsOf, so a field added there also becomes a key of the errors and the changes,
 * and travels through the spread in sentFields.
 */
type StageFormFields = ReturnType<typeof fieldsOf>

/**
 * An emptied probability is sent as 0, since Number('') is 0. An emptied order gives 0 too, but
 * falls through to 1, because positions start at 1 while a probability of 0 is valid.
 */
export const sentFields = (fields: StageFormFields) => ({
  ...fields,
  probabilidad_default: Number(fields.probabilidad_default),
  orden: Number(fields.orden) || 1,
})

/** Whole numbers only. What is typed as zero becomes the least one. */
const whole = (typed: string, least: number) => typed && String(Math.trunc(Number(typed)) || least)

type StageFieldsProps = {
  fields: StageFormFields
  errors: Partial<Record<keyof StageFormFields, string>>
  /**
   * Reaches the switches only. The other inputs depend on the disabled fieldset that SettingForm
   * puts around them.
   */
  disabled: boolean
  onChange: (changes: Partial<StageFormFields>) => void
}

/**
 * Switching the closing flag off also sets es_ganado to false, because its own switch disappears
 * then and a win would stay set out of sight. Switching it on changes es_cierre alone. The bounds
 * of the number fields are left to their min and max attributes.
 */
export function StageFields({ fields, errors, disabled, onChange }: StageFieldsProps) {
  return (
    <>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field label="Nombre" required error={errors.nombre}>
          <Input
            placeholder="Ej: Prospecto"
            value={fields.nombre}
            onChange={event => onChange({ nombre: event.target.value })}
          />
        </Field>
        <ColorField
          label="Color"
          usual={USUAL_COLOR}
          value={fields.color}
          error={errors.color}
          onChange={color => onChange({ color })}
        />
        <Field label="Probabilidad por defecto (%)" error={errors.probabilidad_default}>
          <Input
            type="number"
            min={0}
            max={100}
            value={fields.probabilidad_default}
            onChange={event => onChange({ probabilidad_default: whole(event.target.value, 0) })}
          />
        </Field>
        <Field label="Orden en el pipeline" error={errors.orden}>
          <Input
            type="number"
            min={1}
            value={fields.orden}
            onChange={event => onChange({ orden: whole(event.target.value, 1) })}
          />
        </Field>
      </div>
      <div className="flex flex-col gap-4 border-border border-t pt-4">
        <SwitchField
          label="Es etapa de cierre"
          description="Marcar si esta es una etapa final (ganado o perdido)"
          disabled={disabled}
          checked={fields.es_cierre}
          onCheckedChange={es_cierre => onChange({ es_cierre, ...(!es_cierre && { es_ganado: false }) })}
        />
        {fields.es_cierre && (
          <div className="pl-6">
            <SwitchField
              label="Es etapa ganada"
              description="¿Es un cierre exitoso (ganado)?"
              disabled={disabled}
              checked={fields.es_ganado}
              onCheckedChange={es_ganado => onChange({ es_ganado })}
            />
          </div>
        )}
        <SwitchField
          label="Habilitada"
          description="La etapa estará disponible para usar"
          disabled={disabled}
          checked={fields.habilitado}
          onCheckedChange={habilitado => onChange({ habilitado })}
        />
      </div>
    </>
  )
}
