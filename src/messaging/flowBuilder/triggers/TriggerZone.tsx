/*
 * Shows what sets a flow off and, on request, a form to change it. The edit lives in a kept input
 * under the flow's id, not in component state, and each render runs it through followedTrigger to
 * take in what has changed in flujo meanwhile. Saving tidies the config, sends it and, once it is
 * recorded, hands the returned flow to onSaved and drops the edit. Any other outcome leaves the
 * form open with what was typed.
 */
import { router } from '@inertiajs/react'
import { Pencil } from 'lucide-react'
import { useState } from 'react'
import type { FlowLists } from '@/messaging/flowBuilder/nodeRegistry'
import {
  beginEditing,
  type EditedTrigger,
  followedTrigger,
  type Trigger,
} from '@/messaging/flowBuilder/triggers/editedTrigger'
import { TRIGGER_TYPES } from '@/messaging/flowBuilder/triggers/kinds'
import { FIRST_MESSAGE } from '@/messaging/flowBuilder/triggers/NewTriggerSettings'
import { TextRows } from '@/messaging/flowBuilder/triggers/TextRows'
import {
  defaultTriggerConfig,
  type FlowRecord,
  type TriggerConfig,
  type TriggerKind,
  tidyTrigger,
} from '@/messaging/model/flows'
import { PAGE_MADE_AT } from '@/offline/queue/queuedRequest'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { pageMadeAt } from '@/shell/forms/edits'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field, NativeSelect } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { SwitchField } from '@/ui/Switch'

type Tags = NonNullable<FlowLists['tags']>
type TriggerZoneProps = { flujo: FlowRecord; tags?: Tags; onSaved: (flujo: FlowRecord) => void }

/** Choosing a step puts that one in its place: what was typed has to stand here again. */
const editedTriggers = keptInput<EditedTrigger | null>('disparador del flujo', null)

/** What sets a flow off, and where that is changed. */
export default function TriggerZone({ flujo, tags = [], onSaved }: TriggerZoneProps) {
  const key = String(flujo.id)
  const kept = useKeptInput(editedTriggers, key)
  // The merge is worked out at render and not stored. It reaches the store with the next change,
  // because the handlers below spread edited, its new base included.
  const edited = kept && followedTrigger(kept, flujo)
  // null ends the editing: the facts and the edit button come back.
  const setEdited = (trigger: EditedTrigger | null) => editedTriggers.change(key, trigger)
  const [error, setError] = useState<string>()
  const { busy, run } = useBusy()
  // A kind that the table lacks still gets a gear, with its raw name as the label.
  const { icon, label, description, tint, tone } = TRIGGER_TYPES[flujo.trigger_tipo] ?? {
    icon: '⚙️',
    label: flujo.trigger_tipo,
  }

  // Gets the merged edit from the form, so words that a colleague added meanwhile are saved along
  // with one's own.
  const save = async ({ trigger_tipo, trigger_config }: EditedTrigger) => {
    const madeAt = pageMadeAt()
    const { config, complaint } = tidyTrigger(trigger_tipo, trigger_config)
    // Runs without a complaint too, which clears the one from an earlier try.
    setError(complaint)
    if (complaint) return
    const outcome = await writeJson<{ flujo: FlowRecord }>(
      'PUT',
      route('whatsapp.flujos.update', flujo.id),
      { trigger_tipo, trigger_config: config },
      {
        failed: 'No se pudo guardar el disparador',
        headers: madeAt ? { [PAGE_MADE_AT]: madeAt } : {},
      },
    )
    // A colleague may have been quicker: the next try knows of it.
    if (outcome.kind === 'refused') router.reload({ only: ['flujo'], preserveErrors: true })
    // The edit stays for another try. After a refusal the reloaded flujo differs from its base, so
    // followedTrigger merges the two before the next save.
    if (outcome.kind !== 'recorded') return
    // The flow goes first, so that the facts which take the form's place can show the saved
    // trigger.
    onSaved(outcome.data.flujo)
    setEdited(null)
  }

  return (
    <section className={`flex flex-col gap-3 rounded-md border p-4 ${tint}`} aria-label="Disparador">
      <header className="flex items-start gap-3">
        <span className="text-2xl" aria-hidden>
          {icon}
        </span>
        <div className="min-w-0 flex-1">
          <Badge tone={tone}>{label}</Badge>
          <p className="mt-1 text-sm">{description}</p>
        </div>
        {!edited && (
          <Button
            size="small"
            variant="outline"
            onClick={() => {
              // Cancelling drops the edit but not the complaint, which would otherwise greet the
              // next edit.
              setError(undefined)
              setEdited(beginEditing(flujo))
            }}
          >
            <Pencil /> Editar
          </Button>
        )}
      </header>
      {!edited && <TriggerFacts flujo={flujo} tags={tags} />}
      {edited && (
        <form
          className="flex flex-col gap-4 rounded-md bg-card p-3"
          onSubmit={event => {
            // Keeps the browser from sending the form itself and leaving the page.
            event.preventDefault()
            void run(() => save(edited))
          }}
        >
          {edited.isDisputed && (
            <Alert tone="warning">
              Otra persona cambió el disparador mientras lo editabas. Si guardas, queda lo tuyo.
            </Alert>
          )}
          <Field label="Tipo de disparador">
            <NativeSelect
              value={edited.trigger_tipo}
              options={Object.entries(TRIGGER_TYPES).map(([value, { icon, label }]) => ({
                value,
                label: `${icon} ${label}`,
              }))}
              onChange={event => {
                // The cast holds because the options are the keys of TRIGGER_TYPES.
                const kind = event.target.value as TriggerKind
                setError(undefined)
                // The new kind starts from its own defaults, so keywords don't linger in the
                // config of a tag. Going back to the former kind gives defaults as well, not the
                // words typed before. The base stays as it was, for the comparison with flujo.
                setEdited({ ...edited, trigger_tipo: kind, trigger_config: defaultTriggerConfig(kind) })
              }}
            />
          </Field>
          <TriggerSettings
            trigger={edited}
            tags={tags}
            error={error}
            onChange={trigger_config => {
              // The complaint was about the config as it stood before this change.
              setError(undefined)
              setEdited({ ...edited, trigger_config })
            }}
          />
          <div className="grid grid-cols-2 gap-2">
            <Button type="submit" disabled={busy}>
              {busy ? 'Guardando...' : 'Guardar'}
            </Button>
            <Button variant="outline" disabled={busy} onClick={() => setEdited(null)}>
              Cancelar
            </Button>
          </div>
        </form>
      )}
    </section>
  )
}

/** The words, templates or tag of a trigger. */
function TriggerFacts({ flujo, tags }: { flujo: FlowRecord; tags: Tags }) {
  const { palabras, template_names, cualquier_template, tag_id } = flujo.trigger_config
  // All three lists are built and the kind picks one. Kinds without an entry, such as manual, give
  // undefined and draw nothing. A tag_id that isn't among the tags shows the same text as none at
  // all.
  const said = {
    palabra_clave: palabras ?? [],
    respuesta_template: cualquier_template ? ['cualquiera'] : (template_names ?? []),
    tag: [tags.find(({ id }) => id === tag_id)?.nombre ?? 'Sin tag: elige uno'],
  }[flujo.trigger_tipo as string]
  if (!said) return null
  return (
    <p className="flex flex-wrap gap-1.5">
      {said.map(text => (
        <Badge key={text}>{text}</Badge>
      ))}
    </p>
  )
}

type TriggerSettingsProps = {
  trigger: Trigger
  tags: Tags
  error?: string
  onChange: (config: TriggerConfig) => void
}

/**
 * The editor's counterpart of NewTriggerSettings. It has the tags at hand, so the tag is chosen
 * here, and it has a text for webhooks. It stores nothing: TriggerZone puts the config it reports
 * into the edit.
 */
function TriggerSettings({ trigger, tags, error, onChange }: TriggerSettingsProps) {
  const { trigger_tipo, trigger_config: config } = trigger
  // The other settings have to come along, since onChange replaces the whole trigger_config of the
  // edit.
  const set = (changes: TriggerConfig) => onChange({ ...config, ...changes })
  const toggle = (name: 'match_exact' | 'case_sensitive' | 'cualquier_template', label: string) => (
    <SwitchField
      label={label}
      checked={config[name] ?? false}
      onCheckedChange={checked => set({ [name]: checked })}
    />
  )
  switch (trigger_tipo) {
    // The length is checked because a saved list can be empty as well as missing; both show one
    // blank row to type in. That row enters the config with the first change.
    case 'palabra_clave':
      return (
        <>
          <TextRows
            title="Palabras o frases"
            texts={config.palabras?.length ? config.palabras : ['']}
            onChange={palabras => set({ palabras })}
            placeholder="Palabra o frase (ej: soporte técnico)"
            error={error}
            addsOnEnter
          />
          {toggle('match_exact', 'Coincidencia exacta')}
          {toggle('case_sensitive', 'Distinguir mayúsculas')}
        </>
      )
    // Switching to any reply hides the names but leaves them in the edit, so switching back shows
    // them again.
    case 'respuesta_template':
      return (
        <>
          {toggle('cualquier_template', 'Cualquier respuesta a template')}
          {!config.cualquier_template && (
            <TextRows
              title="Templates específicos"
              texts={config.template_names?.length ? config.template_names : ['']}
              onChange={template_names => set({ template_names })}
              placeholder="Nombre del template (ej: bienvenida_v1)"
              error={error}
            />
          )}
        </>
      )
    // The picker works with texts and the config with a number: tag 3 goes in as '3' and comes
    // back through parseInt as 3.
    case 'tag':
      return (
        <Field label="Tag que activa el flujo">
          <SearchableSelect
            value={String(config.tag_id ?? '')}
            placeholder="Selecciona un tag..."
            emptyText="No hay tags"
            options={tags.map(({ id, nombre, color }) => ({
              value: String(id),
              label: nombre,
              color: color || '#6b7280',
            }))}
            onValueChange={id => set({ tag_id: Number.parseInt(id, 10) })}
          />
        </Field>
      )
    // With || an empty condicion falls back to the first message too, not just a missing one.
    case 'estado_conversacion':
      return (
        <Field label="Condición">
          <NativeSelect
            value={config.condicion || FIRST_MESSAGE.value}
            options={[FIRST_MESSAGE]}
            onChange={event => set({ condicion: event.target.value })}
          />
        </Field>
      )
    case 'manual':
      return (
        <p className="text-sm">
          ✋ Este flujo solo se ejecutará cuando un agente lo active manualmente desde el chat.
        </p>
      )
    case 'webhook':
      return (
        <p className="text-sm">
          🔗 Configura el endpoint del webhook en la configuración avanzada del flujo.
        </p>
      )
    default:
      return null
  }
}
