/*
 * Lists, shows, creates, changes and deletes bot flows for staff who may write bots, and switches
 * off a flow that can no longer answer. What is sent for a new or changed flow passes through
 * sentFlow, which validates it and rebuilds the trigger's settings, before anything is stored.
 * missing is the shared test of whether a flow can answer: an update is refused by it, and
 * stopIfMute uses it after something else was removed. That second path runs from the listeners on
 * nodes and inbox tags, registered when the module loads, so deletions made elsewhere reach it
 * too.
 */
import { AI_TOOL_NAMES, type FlowRecord, tidyTrigger } from '@/messaging/model/flows'
import { isPlatformOwner } from '../../accounts/companies/records'
import { wantsJson } from '../../core/context'
import type { Fields } from '../../core/fields'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { invalid, refused } from '../../core/refusals'
import { back, backToList, page, redirect } from '../../core/replies'
import { del, get, post, put, urlOf } from '../../core/routes'
import { staffWith } from '../../core/staff'
import { transaction } from '../../core/transaction'
import {
  flag,
  integer,
  list,
  max,
  min,
  number,
  oneOf,
  optional,
  record,
  required,
  validate,
} from '../../core/validation'
import { notify } from '../../shell/notify'
import { inboxTags } from '../officialInbox/records'
import { MAY } from '../permissions'
import { editorLists } from './editorLists'
import { addStart, flowNodes, flows, nodesOf, shownNode } from './records'

const manages = { permission: MAY.writeBots }

const RULES = {
  nombre: [required, max(150)],
  descripcion: [optional, max(1000)],
  trigger_tipo: [
    required,
    oneOf('palabra_clave', 'respuesta_template', 'tag', 'manual', 'estado_conversacion', 'webhook'),
  ],
  trigger_config: [optional, record],
  modo: [required, oneOf('manual', 'agente_ia')],
  ia_instrucciones: [optional, max(10_000)],
  ia_herramientas: [optional, list],
  ia_temperatura: [optional, number, min(0), max(2)],
  ia_max_tokens: [optional, integer, min(1), max(32_000)],
  activo: [flag],
} as const

const LABELS = {
  ia_instrucciones: 'instrucciones',
  ia_temperatura: 'temperatura',
  ia_max_tokens: 'tokens máximos',
}

/** Any part of a flow. The trigger's settings always go with its kind. */
function sentFlow(input: Fields, flow?: FlowRecord): Partial<FlowRecord> {
  // A change is checked only against the rules of the fields it carries, so { nombre: 'Ventas' }
  // isn't refused for lacking trigger_tipo. A new flow has to meet them all.
  const rules = flow
    ? (Object.fromEntries(Object.entries(RULES).filter(([name]) => name in input)) as typeof RULES)
    : RULES
  const sent = validate(rules, { labels: LABELS, record: flow }) as Partial<FlowRecord>
  // Filtering the known names, not the sent ones, drops unknown tools and duplicates and keeps the
  // order of AI_TOOL_NAMES.
  if (sent.ia_herramientas)
    sent.ia_herramientas = AI_TOOL_NAMES.filter(name => sent.ia_herramientas?.includes(name))
  // A new kind sent without settings starts from empty ones, so those of the old kind don't
  // linger. Settings sent alone are read by the stored kind; flow is there in that case, because a
  // new flow can't pass validation without trigger_tipo.
  if (sent.trigger_tipo || sent.trigger_config) {
    const kind = sent.trigger_tipo ?? flow!.trigger_tipo
    const { config, complaint } = tidyTrigger(kind, readTrigger(sent.trigger_config ?? {}))
    if (complaint) throw invalid({ trigger_config: complaint })
    sent.trigger_config = config
  }
  return sent
}

/**
 * Anything but an array counts as no texts, and entries after the first 100 are dropped.
 */
const texts = (value: unknown) => (Array.isArray(value) ? value.map(String).slice(0, 100) : [])

/** What of the settings is known, each as its kind. */
function readTrigger(sent: Fields): FlowRecord['trigger_config'] {
  // Starts empty and copies known names only, so other keys never reach the stored settings. A
  // name that wasn't sent stays absent instead of getting a default.
  const config: FlowRecord['trigger_config'] = {}
  for (const name of ['palabras', 'template_names'] as const)
    if (name in sent) config[name] = texts(sent[name])
  for (const name of ['match_exact', 'case_sensitive', 'cualquier_template'] as const)
    if (name in sent) config[name] = flag.read!(sent[name]) ?? false
  // The tag must exist now: an id that isn't found becomes null, which missing reports for a flow
  // started by a tag.
  if ('tag_id' in sent) config.tag_id = inboxTags.find(Number(sent.tag_id))?.id ?? null
  // This is the one condition there is, so it is stored whatever value came under the name.
  if ('condicion' in sent) config.condicion = 'primer_mensaje'
  return config
}

/** Why nobody would ever get an answer of this bot. */
function missing({ id, modo, trigger_tipo, trigger_config }: FlowRecord): string | undefined {
  // The start made by addStart counts as a node: a manual flow with 1 node has only its start and
  // leads nowhere, with 2 it passes. Flows in the agente_ia mode need no nodes.
  if (modo === 'manual' && nodesOf(id).length < 2) return 'agrega al menos un nodo después del inicio'
  if (trigger_tipo === 'tag' && !trigger_config.tag_id) return 'elige el tag que lo activa'
}

/** A bot that can answer nobody any more doesn't go on being called active, and those who draw bots hear of it. */
function stopIfMute(flow: FlowRecord | undefined) {
  // Falsy for a flow that is gone, inactive or able to answer, so callers may pass whatever they
  // found. Once activo is false, later removals end here and nobody is notified twice.
  const lack = flow?.activo && missing(flow)
  if (!lack) return
  flows.update(flow.id, { activo: false })
  for (const { id } of staffWith(MAY.writeBots))
    notify({
      usuario_id: id,
      tipo: 'alerta',
      titulo: `El flujo ${flow.nombre} se desactivó`,
      mensaje: `Ya no puede responder: ${lack}.`,
      url: urlOf('whatsapp.flujos.show', { flujo: flow.id }),
    })
}

// Asks about the flow after the node is gone, so that nodesOf no longer counts it.
flowNodes.whenSaved(({ action, record }) => {
  if (action === 'removed') stopIfMute(flows.find(record.flujo_id))
})
inboxTags.whenSaved(({ action, record }) => {
  if (action !== 'removed') return
  // Inactive flows lose the deleted tag as well, otherwise they would keep an id that leads
  // nowhere. stopIfMute gets the updated record, in which tag_id is already null; with the old one
  // it would find nothing lacking.
  for (const { id, trigger_tipo, trigger_config } of flows.all())
    if (trigger_tipo === 'tag' && trigger_config.tag_id === record.id)
      stopIfMute(flows.update(id, { trigger_config: { ...trigger_config, tag_id: null } }))
})

export default [
  get('whatsapp.flujos.index', manages, () =>
    page('messaging/flowBuilder/FlowList', {
      flujos: paginated(filtered(flows.all(), { search: ['nombre'], sort: 'nombre' })),
      filters: sentFilters(),
      puedeCopiar: isPlatformOwner(),
    }),
  ),

  get('whatsapp.flujos.show', manages, ({ params }) => {
    const flujo = flows.findOrFail(params.flujo)
    return page('messaging/flowBuilder/FlowEditor', {
      flujo,
      nodos: nodesOf(flujo.id).map(shownNode),
      ...editorLists(),
    })
  }),

  post('whatsapp.flujos.store', manages, ({ input }) => {
    // Flow and start node are stored together or not at all: the node routes refuse to create a
    // start, so a flow left without one couldn't get it later.
    const flow = transaction(() => {
      // activo comes after the spread and so wins over what was sent. A new manual flow has just
      // its start and couldn't answer yet.
      const flow = flows.create({ ...sentFlow(input), activo: false } as FlowRecord)
      addStart(flow.id)
      return flow
    })
    return redirect('whatsapp.flujos.show', { flujo: flow.id }).with({
      success: 'Flujo creado: agrega sus nodos.',
    })
  }),

  put('whatsapp.flujos.update', manages, visit => {
    const before = flows.findOrFail(visit.params.flujo)
    const changes = sentFlow(visit.input, before)
    // Judges the flow as it would be after saving, with the sent fields laid over the stored ones.
    const lack = missing({ ...before, ...changes })
    // Refuses only a lack that this change brings in or that meets a request to activate. An
    // inactive draft can be saved incomplete, and a flow that was active but already lacking
    // something can still be renamed.
    const isNew = changes.activo || (before.activo && !missing(before))
    if (lack && isNew) throw refused(`El flujo no puede responder todavía: ${lack}.`)
    const flujo = flows.update(before.id, changes)
    if (wantsJson(visit)) return { success: true, flujo }
    return back().with({ success: 'Flujo actualizado.' })
  }),

  del('whatsapp.flujos.destroy', manages, ({ params }) => {
    const { id, nombre } = flows.findOrFail(params.flujo)
    transaction(() => {
      // The flow goes before its nodes: by the time the node listener looks it up it is gone, so
      // stopIfMute does nothing and no one is told that a deleted flow was deactivated.
      flows.remove(id)
      for (const node of nodesOf(id)) flowNodes.remove(node.id)
    })
    return backToList('whatsapp.flujos.index').with({ success: `Se eliminó el flujo ${nombre}.` })
  }),
]
