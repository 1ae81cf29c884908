/*
 * Draws the extra controls that a rule's trigger or action needs, chosen by its kind. Nothing is
 * kept here: values come in as config, and each change hands a whole new config to onChange, which
 * the form stores. Small helpers inside each component build the selects, so the cases only name
 * keys, labels and options.
 */
import { fullName } from '@/lib/people'
import {
  AUTOMATION_PRIORITIES,
  AUTOMATION_TASK_STATES,
  NOTIFICATION_RECIPIENTS,
  type ProjectAutomationRule,
} from '@/projects/model/automation'
import type { Participant } from '@/projects/model/projects'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Config = ProjectAutomationRule['trigger_config']
/**
 * The config given to onChange replaces the former one entirely, so a control must spread the
 * current config or the other keys are lost.
 */
type ConfigFieldsProps = { kind: string; config: Config; onChange: (config: Config) => void }
export type ConfigChoices = { members: Participant[]; milestones: { id: number; nombre: string }[] }

/**
 * Controls work with text: 12 becomes '12' and matches its option, while null and undefined become
 * '', which keeps the control controlled and shows the placeholder.
 */
const text = (value: Config[string]) => String(value ?? '')

/** What the chosen trigger wants to know. Each control writes only its own key. */
export function TriggerConfigFields({ kind, config, onChange }: ConfigFieldsProps) {
  // Choosing the placeholder stores null and not an empty text, so that "any state" has one form.
  const state = (name: string, label: string) => (
    <Field label={label}>
      <NativeSelect
        value={text(config[name])}
        placeholder="Cualquiera"
        options={AUTOMATION_TASK_STATES}
        onChange={event => onChange({ ...config, [name]: event.target.value || null })}
      />
    </Field>
  )
  if (kind === 'tarea_estado_cambio')
    return (
      <div className="grid grid-cols-1 gap-3 phone:grid-cols-2">
        {state('estado_origen', 'Estado origen (opcional)')}
        {state('estado_destino', 'Estado destino (opcional)')}
      </div>
    )
  // Only whole days are kept: '2.7' gives 2, while an emptied field or '0.5' gives 0 and is stored
  // as null.
  if (kind === 'fecha_vencimiento_cercana')
    return (
      <Field label="Días antes del vencimiento">
        <Input
          type="number"
          min={1}
          max={30}
          placeholder="Ej: 2"
          value={text(config.dias_antes)}
          onChange={event =>
            onChange({ ...config, dias_antes: Math.trunc(Number(event.target.value)) || null })
          }
        />
      </Field>
    )
  // Other triggers have nothing to set, and neither has the empty kind before one is chosen.
  return null
}

/** What the chosen action wants to know. */
export function ActionConfigFields(props: ConfigFieldsProps & ConfigChoices) {
  const { kind, config, onChange, members, milestones } = props
  type Options = { value: string; label: string }[]
  // With isNumber the option's text is turned back into an id: '12' is stored as 12, and the empty
  // placeholder, which gives 0, as null. This relies on no id being 0.
  const select = (name: string, label: string, placeholder: string, options: Options, isNumber = false) => (
    <Field label={label}>
      <NativeSelect
        value={text(config[name])}
        placeholder={placeholder}
        options={options}
        onChange={event =>
          onChange({ ...config, [name]: isNumber ? Number(event.target.value) || null : event.target.value })
        }
      />
    </Field>
  )
  // Inactive members cannot be newly chosen, but the one already in the rule stays listed, or its
  // select would look empty. The comparison is strict, so usuario_id must be stored as a number,
  // which the last argument sees to. A member without a loaded usuario is kept.
  const member = (label: string) =>
    select(
      'usuario_id',
      label,
      'Seleccionar miembro',
      members
        .filter(({ user_id, usuario }) => usuario?.activo !== false || user_id === config.usuario_id)
        .map(({ user_id, usuario }) => ({ value: String(user_id), label: fullName(usuario) })),
      true,
    )
  switch (kind) {
    case 'cambiar_estado_tarea':
      return select('estado', 'Nuevo estado', 'Seleccionar estado', AUTOMATION_TASK_STATES)
    case 'cambiar_prioridad':
      return select('prioridad', 'Nueva prioridad', 'Seleccionar prioridad', AUTOMATION_PRIORITIES)
    case 'asignar_usuario':
      return member('Usuario a asignar')
    case 'mover_a_hito':
      return select(
        'hito_id',
        'Hito destino',
        'Seleccionar hito',
        milestones.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
        true,
      )
    case 'enviar_notificacion':
      // Choosing another recipient only hides the member's select: usuario_id stays in the config,
      // so returning to 'especifico' shows the same person.
      return (
        <>
          {select('destinatario', 'Destinatario', 'Seleccionar destinatario', NOTIFICATION_RECIPIENTS)}
          {config.destinatario === 'especifico' && member('Usuario específico')}
          <Field label="Mensaje (opcional)">
            <Input
              placeholder="Mensaje de la notificación"
              value={text(config.mensaje)}
              onChange={event => onChange({ ...config, mensaje: event.target.value })}
            />
          </Field>
        </>
      )
    default:
      return null
  }
}
