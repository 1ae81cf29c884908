/*
 * Holds the dialogs for creating a flow and for editing the basic settings of a stored one. Both
 * keep their values in a write form and share `FlowFields`, which has no state of its own: it
 * shows `fields` and `errors` and reports edits through `change`. Creating also chooses what
 * triggers the flow and tidies those settings on sending. Editing leaves the trigger out and hands
 * the flow from the server's reply back to the caller. Either dialog closes only after a
 * successful write.
 */
import { ToolChoice } from '@/messaging/flowBuilder/panels/ai/ToolChoice'
import { CREATE_TRIGGER_KINDS } from '@/messaging/flowBuilder/triggers/kinds'
import { NewTriggerSettings } from '@/messaging/flowBuilder/triggers/NewTriggerSettings'
import {
  defaultTriggerConfig,
  type FlowRecord,
  NEW_FLOW_DEFAULTS,
  type TriggerKind,
  tidyTrigger,
} from '@/messaging/model/flows'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

/**
 * The value `agente_ia` is also what makes `FlowFields` show the settings of the agent.
 */
const MODES = [
  { value: 'manual', label: '🧩 Por nodos: sigue el flujo que dibujes' },
  { value: 'agente_ia', label: '🤖 Agente IA: responde según tus instrucciones' },
]

type CreateFlujoDialogProps = { open: boolean; onClose: () => void }

/** A new flow. Its editor opens afterwards. */
export function CreateFlujoDialog({ open, onClose }: CreateFlujoDialogProps) {
  const form = useWriteForm(NEW_FLOW_DEFAULTS, { isShown: open })
  const { fields, errors, change, send, busy } = form
  const create = async () => {
    const { trigger_tipo, trigger_config } = fields
    // Tidied in a copy for sending; the form's own fields aren't changed here.
    const data = { ...fields, trigger_config: tidyTrigger(trigger_tipo, trigger_config).config }
    // Anything but a finished write leaves the dialog open, with the errors beside their fields.
    if (isDone(await send('POST', route('whatsapp.flujos.store'), { data }))) onClose()
  }
  // A name of spaces alone counts as empty and keeps the submit button disabled.
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Nuevo flujo"
      submitText="Crear flujo"
      busyText="Creando..."
      busy={busy}
      disabled={!fields.nombre.trim()}
      onSubmit={() => void create()}
      className="phone:max-w-2xl"
    >
      <FlowFields {...{ fields, errors, change }} />
      <fieldset className="grid grid-cols-1 gap-2 phone:grid-cols-2">
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">¿Cuándo se activa?</legend>
        {Object.entries(CREATE_TRIGGER_KINDS).map(([kind, { icon, label, description }]) => (
          <button
            key={kind}
            type="button"
            aria-pressed={kind === fields.trigger_tipo}
            className={`flex gap-2 rounded-md border px-3 py-2 text-left ${kind === fields.trigger_tipo ? 'border-primary bg-primary-soft' : 'border-border hover:bg-muted'}`}
            onClick={() => {
              // `Object.entries` gives its keys as plain strings, so the kind has to be asserted.
              const trigger_tipo = kind as TriggerKind
              // Kind and settings change in one step, so the settings of one kind never stand
              // beside another. A click on the kind that is already chosen also puts its settings
              // back to the defaults.
              change({ trigger_tipo, trigger_config: defaultTriggerConfig(trigger_tipo) })
            }}
          >
            <span aria-hidden>{icon}</span>
            <span>
              <strong className="block">{label}</strong>
              <span className="text-muted-foreground text-xs">{description}</span>
            </span>
          </button>
        ))}
      </fieldset>
      <NewTriggerSettings
        kind={fields.trigger_tipo}
        config={fields.trigger_config}
        onChange={trigger_config => change({ trigger_config })}
        error={errors.trigger_config}
      />
    </FormDialog>
  )
}

/**
 * The fields that the edit dialog may change, with null or missing values replaced by ones that
 * inputs can show. Only null and undefined are replaced: a stored temperature of 0 stays 0. Other
 * properties of the record, the trigger among them, don't get into the form.
 */
const ownFields = ({ nombre, descripcion, modo, ...ia }: FlowRecord) => ({
  nombre,
  descripcion: descripcion ?? '',
  modo,
  ia_instrucciones: ia.ia_instrucciones ?? '',
  ia_herramientas: ia.ia_herramientas ?? [],
  ia_temperatura: ia.ia_temperatura ?? NEW_FLOW_DEFAULTS.ia_temperatura,
  ia_max_tokens: ia.ia_max_tokens ?? NEW_FLOW_DEFAULTS.ia_max_tokens,
})

type EditFlujoDialogProps = {
  flujo: FlowRecord
  open: boolean
  onClose: () => void
  /**
   * Receives the flow as the server returned it, not as it was typed.
   */
  onSaved: (flujo: FlowRecord) => void
}

/** The same for a stored flow. Its trigger is changed in the editor. */
export function EditFlujoDialog({ flujo, open, onClose, onSaved }: EditFlujoDialogProps) {
  // The form is tied to the id of the flow, so its values belong to that one record.
  const form = useWriteForm(ownFields(flujo), { of: flujo.id, isShown: open, isEdit: true })
  const { fields, errors, change, sendJson, busy } = form
  const save = async () => {
    const outcome = await sendJson<{ flujo: FlowRecord }>('PUT', route('whatsapp.flujos.update', flujo.id), {
      success: 'Flujo actualizado',
    })
    // After a refusal or a failure the dialog stays open and the caller hears nothing.
    if (outcome.kind !== 'recorded') return
    // The caller gets the new record before the dialog closes, so what lies behind it can already
    // show the saved values.
    onSaved(outcome.data.flujo)
    onClose()
  }
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title="Editar flujo"
      submitText="Guardar"
      busy={busy}
      disabled={!fields.nombre.trim()}
      onSubmit={() => void save()}
      className="phone:max-w-xl"
    >
      <FlowFields {...{ fields, errors, change }} />
    </FormDialog>
  )
}

/** An emptied field stays empty: the usual value counts then. */
const numberIn = ({ value, valueAsNumber }: HTMLInputElement) => (value === '' ? '' : valueAsNumber)

/**
 * Taken from what `ownFields` returns, so a field added there can be changed and can carry an
 * error without touching the types below. The create dialog passes its own fields to the same
 * component, so `NEW_FLOW_DEFAULTS` has to fit this type too.
 */
type Fields = ReturnType<typeof ownFields>
type FlowFieldsProps = {
  fields: Fields
  errors: Partial<Record<keyof Fields, string>>
  /**
   * Takes only what changed; the other fields stay as they are.
   */
  change: (changes: Partial<Fields>) => void
}

/**
 * Switching the mode away from `agente_ia` hides the settings of the agent but doesn't clear them:
 * only `modo` changes, and they show again after switching back. The bounds of the number inputs
 * don't stop typing: a temperature of 3 still reaches `change`. Text inputs, by contrast, take no
 * more typed characters than their `maxLength`.
 */
function FlowFields({ fields, errors, change }: FlowFieldsProps) {
  return (
    <>
      <Field label="Nombre" required error={errors.nombre}>
        <Input
          value={fields.nombre}
          maxLength={150}
          placeholder="Ej: Soporte de equipos"
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={2}
          value={fields.descripcion}
          maxLength={1000}
          onChange={event => change({ descripcion: event.target.value })}
        />
      </Field>
      <Field label="Modo" error={errors.modo}>
        <NativeSelect
          value={fields.modo}
          options={MODES}
          onChange={event => change({ modo: event.target.value as Fields['modo'] })}
        />
      </Field>
      {fields.modo === 'agente_ia' && (
        <div className="flex flex-col gap-4 rounded-md border border-border p-3">
          <Field label="Instrucciones del agente" error={errors.ia_instrucciones}>
            <Textarea
              rows={4}
              value={fields.ia_instrucciones}
              maxLength={10_000}
              placeholder="Ej: Atiende consultas sobre equipos y agenda visitas."
              onChange={event => change({ ia_instrucciones: event.target.value })}
            />
          </Field>
          <div className="grid grid-cols-2 gap-3">
            <Field label="Temperatura" hint="0 es preciso; 2, creativo" error={errors.ia_temperatura}>
              <Input
                type="number"
                min={0}
                max={2}
                step={0.1}
                value={fields.ia_temperatura}
                onChange={event => change({ ia_temperatura: numberIn(event.target) })}
              />
            </Field>
            <Field label="Tokens máximos" error={errors.ia_max_tokens}>
              <Input
                type="number"
                min={1}
                max={32_000}
                value={fields.ia_max_tokens}
                onChange={event => change({ ia_max_tokens: numberIn(event.target) })}
              />
            </Field>
          </div>
          <ToolChoice
            chosen={fields.ia_herramientas}
            onChange={ia_herramientas => change({ ia_herramientas })}
          />
        </div>
      )}
    </>
  )
}
