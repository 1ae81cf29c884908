/*
 * Chooses who gets a conversation: one user, someone with a role, or whoever the system's own
 * assignment picks. config.modo decides which control is drawn, and that control writes agente_id
 * or rol_id; the automatic mode needs neither. The summary at the end reads the same config and
 * turns ids back into names through the lists in props. The panel holds no state, so each choice
 * goes through onChange and returns as props.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Note, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { Choices, idOrNull, SelectKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { Alert } from '@/ui/Alert'

/**
 * The value is what config.modo stores, and the branches of the panel compare with it, so a
 * renamed value needs the same change there. Each label has to start with a symbol and one space:
 * the summary cuts these off with a pattern, so '🎭 Rol' becomes 'Rol'.
 */
const ASSIGN_MODES = [
  { value: 'usuario', label: '👤 Usuario', note: 'Una persona específica' },
  { value: 'rol', label: '🎭 Rol', note: 'Alguien activo con ese rol' },
  { value: 'auto', label: '🤖 Auto', note: 'Según la auto-asignación' },
]

/**
 * A change of mode sets agente_id and rol_id to null in the same update, so that no id of the
 * former mode stays behind. In the summary an id is compared with ===, so it must have the type
 * that the list has. An id that is not in the list, say 7, is shown as 'ID: 7', and an empty one
 * leaves its line out.
 */
export default function AsignarAgenteConfig(props: ConfiguratorProps) {
  // Without users or roles the matching mode shows a warning in place of the select, so a missing
  // list and an empty one look alike.
  const { config, onChange, usuarios = [], roles = [] } = props
  // No mode yet, or an empty one, shows as 'usuario', but this line stores nothing. A mode outside
  // ASSIGN_MODES draws no control, and the summary prints it as it is.
  const mode = String(config.modo || 'usuario')
  return (
    <Panel
      of={props}
      title="👤 Asignar Agente"
      help={{
        title: '👤 Asignar Agente',
        text: 'Asigna la conversación a un agente o equipo.',
        lines: [
          ['👤 Usuario:', 'Elige un usuario específico del equipo'],
          [
            '🎭 Rol:',
            'Busca automáticamente un agente con ese rol disponible (random entre los que cumplen)',
          ],
          [
            '🤖 Auto:',
            'Delega al sistema de auto-asignación configurado (round robin, menos carga, aleatorio)',
          ],
        ],
        notes: ['Si existe un incidente asociado, también se asigna al mismo agente.'],
        variables: ['asignado_agente_id', 'asignado_agente_nombre'],
      }}
    >
      <Choices
        label="Modo de asignación"
        columns={3}
        options={ASSIGN_MODES}
        value={mode}
        onChoose={modo => onChange(now => ({ ...now, modo, agente_id: null, rol_id: null }))}
      />
      {mode === 'usuario' &&
        (usuarios.length > 0 ? (
          <SelectKey
            name="agente_id"
            label="👤 Seleccionar usuario"
            required
            placeholder="Seleccionar usuario..."
            read={idOrNull}
            options={usuarios.map(({ id, nombre_completo, email }) => ({
              value: id,
              label: `${nombre_completo} (${email})`,
            }))}
          />
        ) : (
          <Alert tone="warning">⚠️ No hay usuarios activos disponibles.</Alert>
        ))}
      {mode === 'rol' &&
        (roles.length > 0 ? (
          <SelectKey
            name="rol_id"
            label="🎭 Seleccionar rol"
            required
            placeholder="Seleccionar rol..."
            read={idOrNull}
            options={roles.map(({ id, name }) => ({ value: id, label: name }))}
            hint="Se buscará un agente activo con este rol. Primero intenta la auto-asignación del sistema, si no, elige uno aleatorio."
          />
        ) : (
          <Alert tone="warning">⚠️ No hay roles disponibles.</Alert>
        ))}
      {mode === 'auto' && (
        <Note>
          🤖 Se usará la configuración de auto-asignación del sistema (Configuración → WhatsApp →
          Auto-asignación). Respeta estrategia (round robin, menos carga, aleatorio), filtro por rol, solo
          online y límite de chats.
        </Note>
      )}
      <Preview title="Resumen">
        <Line label="📋 Modo:">
          {`**${ASSIGN_MODES.find(({ value }) => value === mode)?.label.replace(/^\S+ /, '') ?? mode}**`}
        </Line>
        {mode === 'usuario' && Boolean(config.agente_id) && (
          <Line label="👤 Agente:">
            {usuarios.find(({ id }) => id === config.agente_id)?.nombre_completo ?? `ID: ${config.agente_id}`}
          </Line>
        )}
        {mode === 'rol' && Boolean(config.rol_id) && (
          <Line label="🎭 Rol:">
            {roles.find(({ id }) => id === config.rol_id)?.name ?? `ID: ${config.rol_id}`}
          </Line>
        )}
        {mode === 'auto' && <Line>🤖 Estrategia del sistema</Line>}
      </Preview>
    </Panel>
  )
}

registerConfigurator('accion_asignar', AsignarAgenteConfig)
registerConfigurator('asignar_agente', AsignarAgenteConfig)
