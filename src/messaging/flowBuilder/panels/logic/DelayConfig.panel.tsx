/*
 * Sets how long a flow waits, in whole seconds kept under the config key segundos. The number
 * field and the preset buttons write that same key, so a click on a preset also changes what the
 * field holds, and the preview words whichever value is current. Presets sits inside Panel and
 * takes the config and its setter from usePanel instead of props. Importing the module registers
 * the panel for the type delay.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { NumberKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { Button } from '@/ui/Button'

const DELAY_PRESETS: [text: string, seconds: number, hint: string][] = [
  ['1s', 1, 'Mínimo'],
  ['3s', 3, 'Rápido'],
  ['5s', 5, 'Normal'],
  ['10s', 10, 'Moderado'],
  ['30s', 30, 'Largo'],
  ['1 min', 60, '60 segundos'],
  ['5 min', 300, '300 segundos'],
]
/**
 * Stands in wherever segundos is missing, for the field and for Presets alike, so both agree on an
 * untouched node.
 */
const USUAL = 5

const plural = (count: number, word: string) => `${count} ${word}${count === 1 ? '' : 's'}`

/**
 * Below a minute the seconds are spelled out; from there on minutes lead and leftover seconds are
 * added in short form. So 1 gives "1 segundo", 90 gives "1 minuto 30s" and 300 gives "5 minutos".
 * Hours are not formed: 3600 reads "60 minutos".
 */
function delayInWords(seconds: number): string {
  if (seconds < 60) return plural(seconds, 'segundo')
  const rest = seconds % 60
  return plural(Math.floor(seconds / 60), 'minuto') + (rest > 0 ? ` ${rest}s` : '')
}

/**
 * The read function keeps typed text within 1 to 3600: "" and "0" fall back to 1, "-4" is raised
 * to 1, "2.9" is cut to 2 and "5000" is lowered to 3600.
 */
export default function DelayConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="⏳ Configuración de Espera"
      help={{
        title: '⏳ Nodo de Espera',
        text: 'Pausa el flujo durante un tiempo antes de continuar al siguiente nodo.',
        notes: ['Útil para simular pausas naturales en la conversación o esperar procesamiento.'],
      }}
    >
      <NumberKey
        name="segundos"
        label="Segundos de espera"
        min={1}
        max={3600}
        usual={USUAL}
        read={text => Math.min(Math.max(Number.parseInt(text, 10) || 1, 1), 3600)}
      />
      <Presets />
    </Panel>
  )
}

function Presets() {
  const { config, set } = usePanel()
  // Number also takes a value stored as text, so "5" still lights the 5s preset under the strict
  // comparison below.
  const present = Number(config.segundos ?? USUAL)
  return (
    <>
      <fieldset className="flex flex-wrap gap-2">
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Presets rápidos</legend>
        {DELAY_PRESETS.map(([text, seconds, hint]) => (
          <Button
            key={text}
            size="small"
            title={hint}
            variant={seconds === present ? 'default' : 'outline'}
            aria-pressed={seconds === present}
            onClick={() => set('segundos', seconds)}
          >
            {text}
          </Button>
        ))}
      </fieldset>
      <Preview>
        <p className="font-semibold text-base">⏳ {delayInWords(present)}</p>
        <p className="text-muted-foreground">El flujo esperará antes de continuar</p>
      </Preview>
    </>
  )
}

registerConfigurator('delay', DelayConfig)
