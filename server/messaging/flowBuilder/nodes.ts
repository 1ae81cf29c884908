import { OTHER_NAMES, TIPOS_NODO } from '@/messaging/model/flowCatalogue'
import { withoutNode } from '@/messaging/model/flowLinks'
import { type FlowNode, START } from '@/messaging/model/flows'
import type { Fields } from '../../core/fields'
import { refused } from '../../core/refusals'
import { del, post, put } from '../../core/routes'
import { transaction } from '../../core/transaction'
import { max, number, type Rule, record, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { askedNode, flowNodes, flows, nodesOf, shownNode, soundConfig } from './records'

const NODES = '/whatsapp/flujos/{flujo}/nodos'
const manages = { permission: MAY.writeBots }

const KNOWN = new Set([...Object.keys(TIPOS_NODO), ...OTHER_NAMES, START])
const kind: Rule = { check: value => !KNOWN.has(String(value)) && 'Este tipo de nodo no existe.' }
const small: Rule = {
  check: value => JSON.stringify(value).length > 200_000 && 'La configuración del nodo es demasiado larga.',
}

const RULES = {
  tipo: [required, kind],
  nombre: [required, max(255)],
  configuracion: [required, record, small],
  posicion_x: [required, number],
  posicion_y: [required, number],
} as const

/** The rules of what was sent: what wasn't stays as it is. */
const asSent = (input: Fields) =>
  Object.fromEntries(Object.entries(RULES).filter(([name]) => name in input)) as typeof RULES

export default [
  post('whatsapp.flujos.nodos.store', { path: NODES, ...manages }, ({ params }) => {
    const flujo_id = flows.findOrFail(params.flujo).id
    const sent = validate(RULES)
    if (sent.tipo === START) throw refused('El flujo ya tiene su nodo de inicio.')
    const node = { ...sent, flujo_id }
    return {
      success: true,
      nodo: shownNode(flowNodes.create({ ...node, configuracion: soundConfig(sent.configuracion, node) })),
    }
  }),

  put('whatsapp.flujos.nodos.update', { path: `${NODES}/{nodo}`, ...manages }, ({ params, input }) => {
    const node = askedNode(params)
    const changes: Partial<FlowNode> = validate(asSent(input), { record: node })
    if ((changes.tipo ?? node.tipo) !== node.tipo && [changes.tipo, node.tipo].includes(START))
      throw refused('El nodo de inicio no cambia de tipo.')
    if (changes.configuracion) changes.configuracion = soundConfig(changes.configuracion, node)
    return { success: true, nodo: shownNode(flowNodes.update(node.id, changes)) }
  }),

  // Its links go with it, those that lead to it too.
  del('whatsapp.flujos.nodos.destroy', { path: `${NODES}/{nodo}`, ...manages }, ({ params }) => {
    const gone = askedNode(params)
    if (gone.tipo === START) throw refused('El nodo de inicio se queda.')
    transaction(() => {
      flowNodes.remove(gone.id)
      for (const { id, configuracion } of nodesOf(gone.flujo_id)) {
        const rest = withoutNode(configuracion, gone.id)
        if (rest !== configuracion) flowNodes.update(id, { configuracion: rest })
      }
    })
    return { success: true }
  }),
]
