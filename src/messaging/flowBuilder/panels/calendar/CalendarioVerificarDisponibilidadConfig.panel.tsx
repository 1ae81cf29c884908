/*
 * Edits a node that checks whether a date and time span still has room. The QPL switch adds the
 * region and comuna fields, which stay out of the panel while it is off. The result goes to a
 * variable the user may rename, and the outputs box shows that name beside two fixed ones.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Outputs } from '@/messaging/flowBuilder/panels/parts/boxes'
import { Group, SwitchKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

export default function CalendarioVerificarDisponibilidadConfig(props: ConfiguratorProps) {
  const { config } = props
  // The usual hours are written as zero-padded 24-hour text, the form an HTML time input takes, so
  // 9 in the morning must be "09:00". `Boolean` turns the switch's value into plain true or false
  // before `&&`, since React would otherwise draw a value such as 0 as text. The `disponibilidad`
  // fallback in the outputs repeats the field's `usual` and has to change with it.
  return (
    <Panel
      of={props}
      title="✅ Verificar Disponibilidad"
      help={{
        title: '✅ Verificar Disponibilidad',
        text: 'Verifica si hay capacidad disponible en la fecha y horario indicados.',
        notes: [
          'Resultado: {{disponibilidad}} = true o false',
          'En modo QPL, también verifica capacidad por zona geográfica.',
        ],
      }}
    >
      <TextKey
        name="fecha"
        label="Fecha a verificar"
        placeholder="{{fecha_extraida}} o 2025-01-15"
        hint="Usa {{variable}} para fechas dinámicas"
      />
      <div className="grid grid-cols-2 gap-3">
        <TextKey name="hora_inicio" label="Hora inicio" type="time" usual="09:00" />
        <TextKey name="hora_fin" label="Hora fin" type="time" usual="18:00" />
      </div>
      <SwitchKey
        name="usar_qpl"
        label="Modo QPL (por zona)"
        description="Verifica capacidad por región/comuna"
      />
      {Boolean(config.usar_qpl) && (
        <Group title="🏭 Configuración QPL">
          <TextKey name="region_id" label="ID Región" placeholder="{{region_validada_id}}" />
          <TextKey name="comuna_id" label="ID Comuna" placeholder="{{comuna_validada_id}}" />
        </Group>
      )}
      <TextKey
        name="guardar_en"
        label="Guardar resultado en"
        usual="disponibilidad"
        placeholder="disponibilidad"
      />
      <Outputs
        rows={[
          [textOf(config.guardar_en) || 'disponibilidad', 'true / false'],
          ['fecha_verificada', 'fecha consultada'],
          ['disponibilidad_detalle', 'detalles completos'],
        ]}
      />
    </Panel>
  )
}

// The type must match the node's exactly, as the registry does a plain map lookup.
registerConfigurator('calendario_verificar_disponibilidad', CalendarioVerificarDisponibilidadConfig)
