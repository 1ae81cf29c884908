/*
 * Edits a node that has the AI read a date and times out of free text. Three keys let the user
 * rename the variables for the date, the start and the end, and the outputs box shows those names
 * as they stand in the configuration. The other three outputs have fixed names.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Outputs } from '@/messaging/flowBuilder/panels/parts/boxes'
import { Group, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

export default function CalendarioExtraerFechaIAConfig(props: ConfiguratorProps) {
  const { config } = props
  // Gives the name typed under `key`, or `usual` while there is none: with `guardar_fecha` set to
  // `dia` the row shows `dia`, and with it empty `fecha_extraida`. Each default is written again
  // as the `usual` of its field, so both places must change together.
  const name = (key: string, usual: string) => textOf(config[key]) || usual
  // The right side of each output row is a fixed sample or a list of possible values, not a
  // result. Renaming the date variable leaves `fecha_extraida_exito` as it is, because that name
  // is not built from `guardar_fecha`.
  return (
    <Panel
      of={props}
      title="🧠 Extraer Fecha con IA"
      help={{
        title: '🧠 Extracción con IA',
        text: 'Usa inteligencia artificial para interpretar texto libre del cliente y extraer fecha y horario.',
        lines: [['Ejemplo:', '"el martes después de las 3 de la tarde" → fecha: 2025-01-21, hora: 15:00']],
        notes: ['Requiere Tovix/Gemini configurado en **Admin → Configuraciones**.'],
      }}
    >
      <TextKey
        name="mensaje_usuario"
        label="Mensaje a analizar (opcional)"
        placeholder="dejar vacío para usar el último mensaje"
        hint="Vacío = usa el último mensaje del usuario. También puedes usar {{variable}}."
      />
      <Group title="📦 Nombres de variables de salida">
        <TextKey
          name="guardar_fecha"
          label="Variable de fecha"
          usual="fecha_extraida"
          placeholder="fecha_extraida"
        />
        <TextKey
          name="guardar_hora_inicio"
          label="Variable hora inicio"
          usual="hora_inicio_extraida"
          placeholder="hora_inicio_extraida"
        />
        <TextKey
          name="guardar_hora_fin"
          label="Variable hora fin"
          usual="hora_fin_extraida"
          placeholder="hora_fin_extraida"
        />
      </Group>
      <Outputs
        rows={[
          [name('guardar_fecha', 'fecha_extraida'), '2025-01-15'],
          [name('guardar_hora_inicio', 'hora_inicio_extraida'), '09:00'],
          [name('guardar_hora_fin', 'hora_fin_extraida'), '18:00'],
          ['fecha_extraida_exito', 'true / false'],
          ['fecha_tipo_agendamiento', 'fecha_fija / rango_dias'],
          ['fecha_dias_semana', '["lunes", "martes", ...]'],
        ]}
      />
    </Panel>
  )
}

registerConfigurator('calendario_extraer_fecha_ia', CalendarioExtraerFechaIAConfig)
