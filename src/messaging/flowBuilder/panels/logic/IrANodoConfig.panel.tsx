/*
 * Lets a node hand the flow on to another node, chosen by id, with an optional note on the reason.
 * The preview looks that id up among the nodes passed in the props, to show a name in place of a
 * number. A fixed warning about endless loops closes the panel; the choice is not examined for
 * loops here.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TargetKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { START } from '@/messaging/model/flows'
import { Alert } from '@/ui/Alert'

export default function IrANodoConfig(props: ConfiguratorProps) {
  // The list of nodes may be absent from the props; the empty default lets the lookup below run
  // and simply find nothing.
  const { config, nodosDisponibles = [] } = props
  const id = config.nodo_destino_id
  // Start nodes are left out, so an id that points at one is shown like an id that is not in the
  // list: 7 becomes "Nodo #7". A node that is found but has an empty nombre is shown by its tipo.
  // The comparison is strict, so both ids must be of the same type.
  const target = nodosDisponibles.find(node => node.id === id && node.tipo !== START)
  return (
    <Panel
      of={props}
      title="↪️ Configuración Ir a Nodo"
      help={{
        title: '↪️ Ir a Nodo (GOTO)',
        text: 'Salta directamente a otro nodo del flujo sin evaluar condiciones.',
        lines: [
          ['Destino:', 'Selecciona el nodo al que redirigir'],
          ['Nota:', 'Cuidado con loops infinitos'],
        ],
      }}
    >
      <TargetKey
        name="nodo_destino_id"
        label="🎯 Nodo destino"
        empty="— Seleccionar nodo —"
        hint="El flujo saltará directamente a este nodo."
      />
      <TextKey
        name="descripcion"
        label="📝 Motivo del salto (opcional)"
        placeholder="Ej: Volver al menú principal"
      />
      <Preview>
        <p className={id ? 'text-2xl' : 'text-2xl opacity-40'} aria-hidden>
          ↪️
        </p>
        {id ? (
          <>
            <p>Saltar a: {target ? target.nombre || target.tipo : `Nodo #${id}`}</p>
            {textOf(config.descripcion) && (
              <p className="text-muted-foreground">{textOf(config.descripcion)}</p>
            )}
          </>
        ) : (
          <p className="text-muted-foreground">Sin nodo destino seleccionado</p>
        )}
      </Preview>
      <Alert tone="warning">
        ⚠️ <strong>Cuidado:</strong> Asegúrate de no crear loops infinitos al redirigir a un nodo anterior sin
        condición de salida.
      </Alert>
    </Panel>
  )
}

registerConfigurator('ir_a_nodo', IrANodoConfig)
