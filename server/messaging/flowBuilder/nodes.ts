/*
 * Creates, changes and deletes the steps of a flow. What is sent is validated, then checkQuery
 * limits the tables and fields that query steps may name, and soundConfig repairs links and
 * headers just before storing. The start node is kept apart throughout: it can't be created,
 * deleted or turned into another type here. Answers carry nodes through shownNode, so secrets in a
 * configuration aren't sent back.
 */
import { OTHER_NAMES, TIPOS_NODO } from '@/messaging/model/flowCatalogue'
import { rowsOf, withoutNode } from '@/messaging/model/flowLinks'
import { type FlowNode, START } from '@/messaging/model/flows'
import type { Fields } from '../../core/fields'
import { refused } from '../../core/refusals'
import { del, post, put } from '../../core/routes'
import { transaction } from '../../core/transaction'
import { max, number, type Rule, record, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { TABLES } from './editorLists'
import { askedNode, flowNodes, flows, nodesOf, shownNode, soundConfig } from './records'

const NODES = '/whatsapp/flujos/{flujo}/nodos'
const manages = { permission: MAY.writeBots }

const KNOWN = new Set([...Object.keys(TIPOS_NODO), ...OTHER_NAMES, START])
/** A step that is stored under a type of which nobody knows anything stays as it is. */
const kind: Rule = {
  // A rule's check gives the complaint, or false when the value is fine. The second condition
  // needs the stored node as record; a new node has none, so its type has to be in KNOWN.
  check: (value, { record }) =>
    !KNOWN.has(String(value)) &&
    value !== (record as Partial<FlowNode> | undefined)?.tipo &&
    'Este tipo de nodo no existe.',
}
const MOST_BYTES = 256 * 1024
const small: Rule = {
  // Counts the bytes of the JSON text, not its characters: an ñ takes 2 of the 262,144 allowed.
  check: value =>
    Buffer.byteLength(JSON.stringify(value)) > MOST_BYTES && 'La configuración del nodo es demasiado larga.',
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

/** Queries read the tables that the editor offers, and find rows by their fields alone. */
function checkQuery({ tipo, configuracion: { tabla, filtros } }: Pick<FlowNode, 'tipo' | 'configuracion'>) {
  if (!['accion_consulta_bd', 'consulta_bd_generica'].includes(tipo)) return
  // Rows without a campo are skipped, so a filter that is still being filled in can be saved.
  const fields = rowsOf(filtros).flatMap(({ campo }) => (campo ? String(campo) : []))
  const known = TABLES.find(table => table.tabla === tabla)?.campos ?? []
  // Without a table, known is empty: a step with neither table nor filter fields passes, but one
  // that names a field is refused. A table that isn't in TABLES is refused even without filters.
  if ((tabla && !known.length) || !fields.every(name => known.includes(name)))
    throw refused('Un nodo no puede consultar esta tabla o uno de estos campos.')
}

export default [
  post('whatsapp.flujos.nodos.store', { path: NODES, ...manages }, ({ params }) => {
    const flujo_id = flows.findOrFail(params.flujo).id
    const sent = validate(RULES)
    if (sent.tipo === START) throw refused('El flujo ya tiene su nodo de inicio.')
    checkQuery(sent)
    // There is no id yet, and configuracion is the one just sent, so soundConfig has no earlier
    // header values to fall back on.
    const node = { ...sent, flujo_id }
    return {
      success: true,
      nodo: shownNode(flowNodes.create({ ...node, configuracion: soundConfig(sent.configuracion, node) })),
    }
  }),

  put('whatsapp.flujos.nodos.update', { path: `${NODES}/{nodo}`, ...manages }, ({ params, input }) => {
    const node = askedNode(params)
    const changes: Partial<FlowNode> = validate(asSent(input), { record: node })
    // Closes both directions, a start becoming something else and a step becoming a start. Sending
    // the type it already has is fine, so the start can still be moved or renamed.
    if ((changes.tipo ?? node.tipo) !== node.tipo && [changes.tipo, node.tipo].includes(START))
      throw refused('El nodo de inicio no cambia de tipo.')
    // Checked as merged: a change of tipo alone is held against the stored configuration, and a
    // new configuration against the stored tipo.
    checkQuery({ ...node, ...changes })
    // Gets the node as stored, because a header sent without a value takes its old one from there.
    if (changes.configuracion) changes.configuracion = soundConfig(changes.configuracion, node)
    return { success: true, nodo: shownNode(flowNodes.update(node.id, changes)) }
  }),

  // Its links go with it, those that lead to it too.
  del('whatsapp.flujos.nodos.destroy', { path: `${NODES}/{nodo}`, ...manages }, ({ params }) => {
    const gone = askedNode(params)
    // Read before the removal, which can make the flow mute and switch it off. Comparing with its
    // state afterwards gives detenido, so the editor can tell that this deletion stopped the bot.
    const wasActive = flows.find(gone.flujo_id)?.activo
    if (gone.tipo === START) throw refused('El nodo de inicio se queda.')
    // In one transaction, so that no link is left pointing to a node that is gone.
    transaction(() => {
      flowNodes.remove(gone.id)
      for (const { id, configuracion } of nodesOf(gone.flujo_id)) {
        const rest = withoutNode(configuracion, gone.id)
        // Compared by identity: a configuration that withoutNode hands back as the same object
        // isn't written again.
        if (rest !== configuracion) flowNodes.update(id, { configuracion: rest })
      }
    })
    return { success: true, detenido: wasActive && !flows.find(gone.flujo_id)?.activo }
  }),
]
