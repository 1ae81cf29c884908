/*
 * Draws the settings of the step that closes an incident: which incident, the closing state, a
 * reason where the state asks for one, and an optional contact medium. The state looked up in the
 * table decides whether the reason field is drawn, and the preview sums up what is stored. One
 * component serves two step types.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, SelectKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { IncidentKey } from '@/messaging/flowBuilder/panels/servicedesk/IncidentKey'

/**
 * This ending is both text for the reader and the mark that a state needs a reason, since the
 * panel tests for it with endsWith. Keep it last in the note: words after it would hide the reason
 * field.
 */
const WITH_REASON = ' (requiere motivo)'
const CLOSE_STATES = [
  {
    value: 'equipo_retirado_qpl',
    label: 'Equipo Retirado (QPL)',
    note: `Equipo retirado por Pavrel${WITH_REASON}`,
  },
  {
    value: 'equipo_retirado_call',
    label: 'Equipo Retirado (Call)',
    note: 'Equipo retirado por call center',
  },
  { value: 'irrecuperable', label: 'Irrecuperable', note: `Equipo irrecuperable${WITH_REASON}` },
  { value: 'equipo_perdido_robado', label: 'Perdido/Robado', note: 'Equipo perdido o robado' },
  { value: 'no_recibio_equipo', label: 'No Recibio Equipo', note: 'El comercio no recibio equipo' },
  { value: 'incomunicable', label: 'Incomunicable', note: 'Comercio incomunicable' },
]
const MEDIA = [
  { value: 'llamada', label: 'Llamada' },
  { value: 'whatsapp', label: 'WhatsApp' },
  { value: 'ambas', label: 'Ambas' },
]

export default function CerrarIncidenteConfig(props: ConfiguratorProps) {
  const { config } = props
  // An empty state counts as 'equipo_retirado_qpl', the `usual` of the field. An unknown one finds
  // nothing, and then the reason field stays away and the preview shows the stored text instead of
  // a label.
  const state = CLOSE_STATES.find(({ value }) => value === (config.estado || 'equipo_retirado_qpl'))
  // The preview cuts this after 60 characters: a reason of 61 shows its first 60 and three dots,
  // one of exactly 60 shows whole. The stored text is untouched.
  const reason = textOf(config.motivo_baja)
  const medium = textOf(config.medio_coordinacion)
  return (
    <Panel
      of={props}
      title="Cerrar Incidente"
      help={{
        title: 'Cerrar Incidente',
        text: 'Cierra un incidente con un estado y resultado especifico.',
        lines: [
          ['Estado:', 'Se mapea automaticamente al resultado_cierre correcto'],
          ['Motivo:', 'Obligatorio para equipo_retirado_qpl e irrecuperable'],
          ['Estado final:', "Siempre queda como 'cerrado' con su resultado"],
        ],
        variables: ['incidente_cerrado', 'resultado_cierre'],
      }}
      target="motivo_baja"
    >
      <IncidentKey />
      <ChoiceKey name="estado" usual="equipo_retirado_qpl" label="Estado de cierre" options={CLOSE_STATES} />
      {state?.note.endsWith(WITH_REASON) && (
        <TextKey
          name="motivo_baja"
          label="Motivo de baja"
          required
          rows={2}
          placeholder="Ej: Equipo no fue encontrado en direccion indicada"
          inserts
        />
      )}
      <SelectKey
        name="medio_coordinacion"
        label="Medio de coordinacion (opcional)"
        placeholder="Sin especificar"
        read={text => text || null}
        options={MEDIA}
      />
      <Preview>
        <Line label="Incidente:">{textOf(config.incidente_id) || '{{incidente_id}}'}</Line>
        <Line label="Estado:">{state?.label ?? textOf(config.estado)}</Line>
        {reason && <Line label="Motivo:">{reason.length > 60 ? `${reason.slice(0, 60)}...` : reason}</Line>}
        {medium && <Line label="Medio:">{medium}</Line>}
      </Preview>
    </Panel>
  )
}

// Both type keys open the same panel, so a change to its config keys reaches steps of either type.
registerConfigurator('qpl_cerrar_incidente', CerrarIncidenteConfig)
registerConfigurator('accion_cerrar_incidente', CerrarIncidenteConfig)
