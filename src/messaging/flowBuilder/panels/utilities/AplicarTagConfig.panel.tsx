/*
 * Lets the user pick the tags that a step puts on a conversation and keeps them as a list of ids
 * in config.tag_ids. The panel has no state of its own: the buttons and the summary below them
 * both read the list that each render takes from config. A click goes through toggle to onChange,
 * and the result shows once new props arrive. Loading the module registers the panel under two
 * types of nodes.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { Alert } from '@/ui/Alert'
import { fillOf } from '@/ui/ink'

const CHIP = 'inline-flex items-center gap-1.5 rounded-full border px-3 py-1 text-sm'
/**
 * Fill of a summary chip whose tag has no color, be it null or empty. The buttons do without it: a
 * chosen tag with no color takes the primary border and text there.
 */
const FILLED = '#6366f1'

export default function AplicarTagConfig(props: ConfiguratorProps) {
  const { config, onChange, tags = [] } = props
  // Anything but an array counts as nothing chosen. The cast checks no element, so the ids have to
  // be numbers like those in tags, or includes finds no match.
  const chosen = Array.isArray(config.tag_ids) ? (config.tag_ids as number[]) : []
  // Takes an id out if it is in the list and appends it if not: from [3, 5], a click on 3 gives
  // [5] and a click on 8 gives [3, 5, 8]. The summary thus follows the order of the clicks.
  const toggle = (id: number) =>
    onChange(now => ({
      ...now,
      tag_ids: chosen.includes(id) ? chosen.filter(one => one !== id) : [...chosen, id],
    }))
  return (
    <Panel
      of={props}
      title="🏷️ Aplicar Tags"
      help={{
        title: '🏷️ Aplicar Tags a Conversación',
        text: 'Agrega etiquetas a la conversación de WhatsApp para clasificarla.',
        lines: [
          ['Origen:', 'Tags definidos en configuración de WhatsApp'],
          ['Acumulativo:', 'Se agregan sin borrar los existentes'],
          ['Filtrado:', 'Luego puedes filtrar conversaciones por tags'],
        ],
      }}
    >
      {tags.length === 0 ? (
        <Alert tone="warning">
          ⚠️ No hay tags configurados. Ve a <strong>WhatsApp → Configuración</strong> para crear tags.
        </Alert>
      ) : (
        <fieldset className="flex flex-wrap gap-2">
          <legend className="mb-1.5 font-medium text-muted-foreground text-sm">
            Seleccionar tags <span className="text-error-ink">*</span>
          </legend>
          {tags.map(({ id, nombre, color }) => {
            const isChosen = chosen.includes(id)
            return (
              <button
                key={id}
                type="button"
                aria-pressed={isChosen}
                onClick={() => toggle(id)}
                className={`${CHIP} ${isChosen ? (color ? 'text-white' : 'border-primary text-primary-ink') : 'border-border'}`}
                style={isChosen && color ? { backgroundColor: fillOf(color), borderColor: color } : undefined}
              >
                {!isChosen && (
                  <span
                    className="size-2 rounded-full bg-muted-foreground"
                    style={{ backgroundColor: color ?? undefined }}
                  />
                )}
                {nombre}
                {isChosen && ' ✓'}
              </button>
            )
          })}
        </fieldset>
      )}
      {chosen.length > 0 && (
        <section className="flex flex-col gap-2 rounded-md bg-muted p-3">
          <h4 className="font-medium text-muted-foreground text-xs">Tags a aplicar ({chosen.length})</h4>
          <p className="flex flex-wrap gap-2">
            {chosen.flatMap(id => {
              // An id without a tag in the list returns [] and so draws no chip, but it stays in
              // tag_ids.
              const tag = tags.find(one => one.id === id)
              if (!tag) return []
              return (
                <span
                  key={id}
                  className={`${CHIP} border-transparent text-white`}
                  style={{ backgroundColor: fillOf(tag.color || FILLED) }}
                >
                  {tag.nombre}
                </span>
              )
            })}
          </p>
        </section>
      )}
    </Panel>
  )
}

registerConfigurator('accion_tag', AplicarTagConfig)
registerConfigurator('aplicar_tag', AplicarTagConfig)
