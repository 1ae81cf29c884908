/*
 * Draws the settings of a new flow's trigger and keeps no state: kind picks the fields, config
 * fills them, and a change goes out through onChange as a whole new config. The parent has to hand
 * that config back as a prop before the fields show it. Kinds with nothing to set at this point
 * get a notice. FIRST_MESSAGE is shared with TriggerZone, so that creating and editing offer the
 * same condition.
 */
import { Hand, Tag } from 'lucide-react'
import { TextRows } from '@/messaging/flowBuilder/triggers/TextRows'
import type { TriggerConfig, TriggerKind } from '@/messaging/model/flows'
import { Alert } from '@/ui/Alert'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, NativeSelect } from '@/ui/Field'

type TriggerSettingsProps = {
  kind: TriggerKind
  config: TriggerConfig
  onChange: (config: TriggerConfig) => void
  error?: string
}

export const FIRST_MESSAGE = {
  value: 'primer_mensaje',
  label: 'Primer mensaje del cliente (conversación nueva)',
}

/** What a new flow has to know of its trigger; the editor has the rest. */
export function NewTriggerSettings({ kind, config, onChange, error }: TriggerSettingsProps) {
  // Merges over the config instead of replacing it: ticking match_exact on { palabras: ['hola'] }
  // gives { palabras: ['hola'], match_exact: true }.
  const set = (changes: TriggerConfig) => onChange({ ...config, ...changes })
  // A setting that is still missing counts as unticked, which also keeps the checkbox controlled
  // from the first render.
  const box = (name: 'match_exact' | 'case_sensitive' | 'cualquier_template', label: string) => (
    <CheckboxField
      label={label}
      checked={config[name] ?? false}
      onCheckedChange={checked => set({ [name]: checked })}
    />
  )
  switch (kind) {
    case 'palabra_clave':
      return (
        <div className="flex flex-col gap-3 rounded-md border border-border p-3">
          <TextRows
            title="Palabras clave"
            texts={config.palabras ?? ['']}
            onChange={palabras => set({ palabras })}
            placeholder="Palabra o frase (ej: hola, soporte técnico)"
            error={error}
          />
          {box('match_exact', 'Coincidencia exacta')}
          {box('case_sensitive', 'Case sensitive')}
        </div>
      )
    // Ticking the box hides the list but leaves template_names in the config, so unticking it
    // shows the same names again.
    case 'respuesta_template':
      return (
        <div className="flex flex-col gap-3 rounded-md border border-border p-3">
          <h4 className="font-medium text-sm">Respuesta a Templates de WhatsApp</h4>
          {box('cualquier_template', 'Cualquier respuesta a template')}
          {!config.cualquier_template && (
            <TextRows
              title="Templates específicos"
              texts={config.template_names ?? ['']}
              onChange={template_names => set({ template_names })}
              placeholder="Nombre exacto del template (ej: bienvenida_v1)"
              error={error}
            />
          )}
          <p className="text-muted-foreground text-xs">
            📩 Este flujo se activará cuando un cliente responda a un mensaje template enviado previamente.
          </p>
        </div>
      )
    case 'estado_conversacion':
      return (
        <Field label="Condición">
          <NativeSelect
            value={config.condicion ?? FIRST_MESSAGE.value}
            options={[FIRST_MESSAGE]}
            onChange={event => set({ condicion: event.target.value })}
          />
        </Field>
      )
    case 'manual':
      return (
        <Alert>
          <Hand className="mr-1 inline size-4" aria-hidden /> Este flujo se ejecutará manualmente desde el
          chat por un agente.
        </Alert>
      )
    case 'tag':
      return (
        <Alert>
          <Tag className="mr-1 inline size-4" aria-hidden /> Configura el tag específico después de crear el
          flujo, en el editor visual.
        </Alert>
      )
    // A webhook ends here and draws nothing; CREATE_TRIGGER_KINDS has no entry for it either.
    default:
      return null
  }
}
