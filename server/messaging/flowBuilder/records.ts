/*
 * Stores flows and their nodes and holds the rules that the routes share about them. Changes to
 * either collection are announced to open screens under the same event. askedNode finds a node for
 * a request, soundConfig prepares its configuration for storing, and shownNode strips it for
 * pages.
 */
import { linksOf, redirected } from '@/messaging/model/flowLinks'
import {
  type FlowNode,
  type FlowRecord,
  headersOf,
  type NodeConfig,
  START,
  withoutSecrets,
} from '@/messaging/model/flows'
import { collection, type Saved } from '../../core/records'
import { notFound } from '../../core/refusals'
import { tellOpenScreens } from '../../crm/openScreens'

type StoredNode = FlowNode & { flujo_id: number }

export const flows = collection<FlowRecord>('bot_flujos', {
  defaults: {
    descripcion: null,
    modo: 'manual',
    trigger_config: {},
    ia_herramientas: [],
    ia_temperatura: 0.3,
    ia_max_tokens: 1024,
    activo: false,
  },
})
export const flowNodes = collection<StoredNode>('bot_flujo_nodos', { defaults: { configuracion: {} } })

tellOpenScreens(flows, '.WhatsappFlujoEvent')
tellOpenScreens(flowNodes, '.WhatsappFlujoEvent')

export const nodesOf = (flujo_id: number) => flowNodes.where({ flujo_id })

export function askedNode({ flujo, nodo }: Record<string, string>): Saved<StoredNode> {
  const flow = flows.findOrFail(flujo)
  const node = flowNodes.find(nodo)
  // One test covers both cases: a node that is gone gives undefined, and one of another flow gives
  // a different id. Without it, a node could be changed through the address of a flow it doesn't
  // belong to.
  if (node?.flujo_id !== flow.id) throw notFound('Este nodo ya no existe: alguien lo eliminó.')
  return node
}

/** As pages get it: without the keys of other systems. */
export const shownNode = (node: Saved<StoredNode>): FlowNode => {
  // Fields are named one by one, so a field added to the stored node doesn't reach pages until it
  // is listed here.
  const { id, nombre, tipo, configuracion, posicion_x, posicion_y, updated_at } = node
  return {
    id,
    nombre,
    tipo,
    configuracion: withoutSecrets(configuracion),
    posicion_x,
    posicion_y,
    updated_at,
  }
}

/**
 * What is stored of a configuration: links lead to steps that are there, never to the start or back to the step itself,
 * and a header that came without its value keeps the one it has.
 */
export function soundConfig(config: NodeConfig, node: Omit<StoredNode, 'id'> & { id?: number }): NodeConfig {
  // In a flow with start 1 and steps 2 and 3, saving step 2 leaves {3} as targets: links to 1, 2
  // or a missing 9 become null. A new node has no id, so no step is excluded as itself. Without
  // links the nodes aren't read at all.
  const targets =
    linksOf(config).length > 0
      ? new Set(
          nodesOf(node.flujo_id)
            .filter(({ id, tipo }) => tipo !== START && id !== node.id)
            .map(({ id }) => id),
        )
      : undefined
  const led = targets ? redirected(config, target => (targets.has(target) ? target : null)) : config
  if (!Array.isArray(led.cabeceras)) return led
  // Old values are matched by header name. One that was renamed and sent without a value finds no
  // match and is stored empty.
  const known = headersOf(node.configuracion)
  const cabeceras = headersOf(led).map(({ nombre, valor }) => ({
    nombre,
    valor: valor || (known.find(header => header.nombre === nombre)?.valor ?? ''),
  }))
  return { ...led, cabeceras }
}

/**
 * Has to be called once for a new flow, since the node routes refuse to create a node of this
 * type.
 */
export const addStart = (flujo_id: number) =>
  flowNodes.create({
    flujo_id,
    tipo: START,
    nombre: 'Inicio',
    configuracion: {},
    posicion_x: 200,
    posicion_y: 0,
  })
