/*
 * Edits a node that creates a reservation from a date and a time span. The `usar_qpl` switch
 * divides the panel: on, it asks for the incident, the kind of scheduling and a slot; off, only
 * for the customer's name. The same flag adds the technician's ID to the listed outputs, and the
 * first output follows the name typed in `guardar_en`.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Outputs } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, Group, SwitchKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * The panel passes `fecha_fija` as the usual kind, so that value must remain in the list.
 */
const KINDS = [
  { value: 'fecha_fija', label: '📌 Fecha Fija' },
  { value: 'rango_dias', label: '📅 Rango Días' },
]
/**
 * The index starts at 0 and the slots at 1, hence `at + 1`: `segunda` has index 1 and becomes
 * value 2 with the label "Slot 2 (segunda opción)". The values are numbers, as is the `usual={1}`
 * given with them.
 */
const SLOTS = ['primera', 'segunda', 'tercera', 'cuarta'].map((place, at) => ({
  value: at + 1,
  label: `Slot ${at + 1} (${place} opción)`,
}))

export default function CalendarioCrearReservaConfig(props: ConfiguratorProps) {
  const { config } = props
  // An unset key counts as off, so a new node opens with the customer's group.
  const isPickup = Boolean(config.usar_qpl)
  // The spread adds either one row or none, giving four outputs with the switch on and three with
  // it off. An array literal on its own is inferred as `string[]`, so the cast keeps the added row
  // typed as a pair.
  return (
    <Panel
      of={props}
      title="📝 Crear Reserva / Cita"
      help={{
        title: '📝 Crear Reserva',
        text: 'Crea una reserva o cita en el calendario con la fecha y horario indicados.',
        notes: [
          '**Modo genérico:** crea una cita simple.',
          '**Modo QPL:** crea retiro con auto-asignación de técnico por zona.',
        ],
      }}
    >
      <TextKey name="fecha" label="Fecha" placeholder="{{fecha_extraida}} o 2025-01-15" />
      <TextKey name="hora_inicio" label="Hora inicio" placeholder="{{hora_inicio_extraida}}" />
      <TextKey
        name="hora_fin"
        label="Hora fin"
        placeholder="{{hora_fin_extraida}}"
        hint="Si vacío, +2h desde inicio"
      />
      <SwitchKey
        name="usar_qpl"
        label="Modo QPL (Retiro)"
        description="Crea retiro QPL con técnico auto-asignado"
      />
      {isPickup ? (
        <Group title="🏭 Configuración QPL">
          <TextKey name="incidente_id" label="ID Incidente" placeholder="{{incidente_id}}" />
          <ChoiceKey name="tipo_agendamiento" usual="fecha_fija" label="Tipo agendamiento" options={KINDS} />
          <ChoiceKey name="slot_numero" usual={1} label="Slot número" options={SLOTS} />
        </Group>
      ) : (
        <Group title="👤 Datos del cliente">
          <TextKey name="nombre_cliente" label="Nombre del cliente" placeholder="{{nombre}} (opcional)" />
        </Group>
      )}
      <TextKey
        name="guardar_en"
        label="Guardar ID de reserva en"
        usual="reserva_id"
        placeholder="reserva_id"
      />
      <Outputs
        rows={[
          [textOf(config.guardar_en) || 'reserva_id', 'ID de la reserva'],
          ['reserva_creada', 'true'],
          ['reserva_fecha', 'fecha agendada'],
          ...(isPickup ? [['tecnico_asignado_id', 'ID del técnico'] as [string, string]] : []),
        ]}
      />
    </Panel>
  )
}

registerConfigurator('calendario_crear_reserva', CalendarioCrearReservaConfig)
