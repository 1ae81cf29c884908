/*
 * Edits a node that offers the user a numbered list of free times and stores both the list and the
 * answer. It sets how many options to show, which rules apply and the two variable names. The
 * sample message is constant, so it does not change with the chosen maximum.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, Group, NumberKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * `general` is also the usual value passed to the choice, so it must stay in this list.
 */
const RULES = [
  { value: 'general', label: '🌐 General', note: 'Reglas generales' },
  { value: 'qpl', label: '🏭 QPL', note: 'Reglas específicas QPL' },
]

/**
 * The line breaks are part of the string, and `whitespace-pre-line` on the paragraph makes them
 * visible; without that class the browser would run the message together on one line.
 */
const MESSAGE = `📅 Horarios disponibles:
1. Lunes 20/01 - 09:00 a 10:00
2. Lunes 20/01 - 10:00 a 11:00
3. Martes 21/01 - 09:00 a 10:00
Responde con el número de tu preferencia.`

export default function CalendarioObtenerSlotsConfig(props: ConfiguratorProps) {
  // `read` turns the typed text into a whole number and falls back to 10 when the result is NaN or
  // 0: "15" gives 15, while an empty text and "0" both give 10. That 10 matches `usual`, and the
  // limits go to the field separately as `min` and `max`.
  return (
    <Panel
      of={props}
      title="📅 Obtener Slots Disponibles"
      help={{
        title: '📅 Obtener Slots',
        text: 'Busca los próximos horarios disponibles según las reglas de disponibilidad configuradas y los muestra como lista numerada al usuario.',
        notes: ['Las reglas de disponibilidad se configuran en **WhatsApp → Calendario**.'],
      }}
    >
      <NumberKey
        name="max_opciones"
        label="Cantidad máxima de opciones"
        hint="Cuántos horarios mostrar al usuario (1-20)"
        min={1}
        max={20}
        usual={10}
        read={text => Number.parseInt(text, 10) || 10}
      />
      <ChoiceKey name="tipo_disponibilidad" usual="general" label="Tipo de disponibilidad" options={RULES} />
      <Group title="📦 Variables">
        <TextKey
          name="guardar_en"
          label="Guardar slots en"
          usual="slots_disponibles"
          placeholder="slots_disponibles"
        />
        <TextKey
          name="guardar_seleccion"
          label="Recopilar selección del usuario en"
          usual="slot_seleccionado"
          placeholder="slot_seleccionado"
        />
      </Group>
      <Preview title="Ejemplo de mensaje al usuario">
        <p className="whitespace-pre-line">{MESSAGE}</p>
      </Preview>
    </Panel>
  )
}

registerConfigurator('calendario_obtener_slots', CalendarioObtenerSlotsConfig)
// A second node type opens the same panel and so shares its keys and defaults.
registerConfigurator('accion_generar_calendario', CalendarioObtenerSlotsConfig)
