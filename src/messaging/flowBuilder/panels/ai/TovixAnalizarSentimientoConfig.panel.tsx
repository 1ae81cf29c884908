/*
 * Edits a node that reads the mood of a message and stores it in a variable. The fields name their
 * configuration keys, while the panel reads `guardar_en` itself to show the variable's name above
 * a legend of the possible values. That legend is drawn from a fixed scale and does not depend on
 * the configuration.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * Ordered from worst to best, which is also the order of the legend. `puntaje` runs from 0 to 1
 * and is multiplied by 100 for the bar, so 0.3 fills 30% of the track. The class names are written
 * out in full because Tailwind generates only those it finds whole in the source.
 */
const ESCALA_SENTIMIENTO = [
  {
    value: 'muy_negativo',
    emoji: '😡',
    text: 'text-red-700 dark:text-red-300',
    bar: 'bg-red-500',
    puntaje: 0.1,
  },
  {
    value: 'negativo',
    emoji: '😠',
    text: 'text-orange-700 dark:text-orange-300',
    bar: 'bg-orange-500',
    puntaje: 0.3,
  },
  {
    value: 'neutral',
    emoji: '😐',
    text: 'text-gray-700 dark:text-gray-300',
    bar: 'bg-gray-500',
    puntaje: 0.5,
  },
  {
    value: 'positivo',
    emoji: '😊',
    text: 'text-green-700 dark:text-green-300',
    bar: 'bg-green-500',
    puntaje: 0.7,
  },
  {
    value: 'muy_positivo',
    emoji: '😄',
    text: 'text-emerald-700 dark:text-emerald-300',
    bar: 'bg-emerald-500',
    puntaje: 0.9,
  },
]

export default function TovixAnalizarSentimientoConfig(props: ConfiguratorProps) {
  // The fallback equals the `usual` of the field below, so the legend has a name while the key is
  // empty; change both together.
  const name = textOf(props.config.guardar_en) || 'sentimiento'
  // In the preview title the outer braces are literal and only `${name}` is replaced, so `animo`
  // gives `Valores de {{animo}}`.
  return (
    <Panel
      of={props}
      title="😊 Analizar Sentimiento"
      help={{
        title: '😊 Analizar Sentimiento',
        text: 'Lee el ánimo de un mensaje y lo guarda en una variable.',
        notes: ['Usa un nodo de condición después, para derivar a quien está molesto.'],
      }}
      target="mensaje_usuario"
    >
      <TextKey
        name="mensaje_usuario"
        label="Mensaje a analizar (opcional)"
        placeholder="dejar vacío para usar el último mensaje"
        inserts
      />
      <TextKey
        name="guardar_en"
        label="💾 Guardar resultado en"
        mono
        usual="sentimiento"
        placeholder="sentimiento"
      />
      <Preview title={`Valores de {{${name}}}`}>
        <ul className="flex flex-col gap-1.5">
          {ESCALA_SENTIMIENTO.map(({ value, emoji, text, bar, puntaje }) => (
            <li key={value} className={`flex items-center gap-2 ${text}`}>
              {emoji} <span className="w-28 font-mono text-xs">{value}</span>
              <span className="h-1.5 flex-1 rounded-full bg-border">
                <span className={`block h-full rounded-full ${bar}`} style={{ width: `${puntaje * 100}%` }} />
              </span>
              <span className="text-xs tabular-nums">{puntaje}</span>
            </li>
          ))}
        </ul>
      </Preview>
    </Panel>
  )
}

registerConfigurator('tovix_analizar_sentimiento', TovixAnalizarSentimientoConfig)
