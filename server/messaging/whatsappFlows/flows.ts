/*
 * Takes WhatsApp forms from draft to answers: staff write and publish them, agents send them in a
 * conversation, and clients' answers are then listed or exported as CSV. The status decides what
 * is possible: only a DRAFT can be edited or published, and only a PUBLISHED form can be sent.
 * Answers arrive by webhook or, for the one trial contact, from a delayed call, and both ways end
 * in receiveAnswer. That function keeps the answers and, once a form is complete, also puts a
 * message in the client's conversation.
 */
import { type Cell, csvText, quoted } from '@/lib/csv'
import { samePhone } from '@/lib/phones'
import { FLOW_COMPONENT_TYPES, hasOptions, type WhatsAppFlowRecord } from '@/messaging/model/whatsappFlows'
import { nowIso } from '../../core/clock'
import { asTenant } from '../../core/context'
import { shownMoment, today } from '../../core/days'
import { requireRead } from '../../core/headers/edits'
import { later } from '../../core/later'
import { filtered, linked, sentFilters } from '../../core/lists'
import { invalid, refused } from '../../core/refusals'
import { backToList, download, page } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, post } from '../../core/routes'
import {
  flag,
  integer,
  list,
  matches,
  max,
  oneOf,
  optional,
  record,
  required,
  validate,
} from '../../core/validation'
import { webhook } from '../../core/webhooks'
import { ANSWERS, conversationWith, receiveMessage } from '../officialInbox/messages'
import { inboxConversations } from '../officialInbox/records'
import { sendRoute } from '../officialInbox/writable'
import { MAY } from '../permissions'
import { publishOnPlatform } from './platform'
import { flowResponses, flows, type StoredFlow } from './records'

/**
 * Covers the forms themselves, publishing, answers and the export. Listing forms for a chat asks
 * for the inbox permission instead.
 */
const writes = { permission: MAY.writeFlows }
const ONE = '/whatsapp/flows-meta/{flow}'

/**
 * Counted at each reading and not kept on the form. The first figure includes the completed
 * answers: 5 begun, 3 of them finished, gives 5 and 3.
 */
const countsOf = ({ id }: { id: number }) => ({
  respuestas_count: flowResponses.count({ whatsapp_flow_id: id }),
  completions_count: flowResponses.count({ whatsapp_flow_id: id, completado: true }),
})
const shown = (flow: StoredFlow) => ({ ...flow, ...countsOf(flow) })

type Answer = { telefono: string; pantalla?: string | null; completado: boolean; datos: object }

/** A client's form comes in screen by screen: it is one answer until it is complete. */
function receiveAnswer(
  flow: { id: number; name: string },
  { telefono, pantalla, completado, datos }: Answer,
) {
  // Only digits are kept, so "+569…" and "569…" continue the same answer, and the search by phone
  // can compare digits with digits.
  const from_phone = telefono.replace(/\D/g, '')
  // Only an unfinished answer is continued. After a completed one, the same phone starts a new
  // row.
  const begun = flowResponses.first({ whatsapp_flow_id: flow.id, from_phone, completado: false })
  // New values win field by field over earlier ones: {a: 1} followed by {a: 2, b: 3} leaves {a: 2,
  // b: 3}. Without the merge, each screen would wipe the ones before it. The last known screen
  // also stays when none is sent.
  const answer = {
    current_screen: pantalla ?? begun?.current_screen ?? null,
    response_data: { ...(begun?.response_data as object), ...datos },
    completado,
    completed_at: completado ? nowIso() : null,
  }
  if (begun) flowResponses.update(begun.id, answer)
  else flowResponses.create({ ...answer, whatsapp_flow_id: flow.id, from_phone })
  // Screens on the way are stored without a word. Only completion shows up in the conversation.
  if (completado)
    receiveMessage(conversationWith({ telefono: from_phone }), {
      tipo: 'text',
      contenido: `✅ Completó el formulario «${flow.name}»`,
    })
}

/**
 * Checks what the field rules can't see, as it takes several values at once. It throws at the
 * first problem and returns nothing.
 */
function checkScreens(screens: WhatsAppFlowRecord['pantallas'] = []) {
  // Names are gathered over all screens, because an answer is one flat object: the same key on
  // screens 1 and 3 would leave a single value for both.
  const names = screens.flatMap(({ campos = [] }) => campos.map(({ nombre }) => nombre))
  if (new Set(names).size < names.length) throw refused('Dos campos del Flow tienen la misma clave.')
  // The error carries the field's position, such as pantallas.1.campos.0.opciones for the first
  // field of the second screen.
  screens.forEach(({ campos = [] }, screen) => {
    campos.forEach(({ tipo, opciones }, field) => {
      if (hasOptions(tipo) && !opciones?.length)
        throw invalid({ [`pantallas.${screen}.campos.${field}.opciones`]: 'Escribe al menos una opción.' })
    })
  })
}

export default [
  ...resource<StoredFlow>('whatsapp.flows-meta', {
    records: flows,
    ...writes,
    path: '/whatsapp/flows-meta',
    param: 'flow',
    also: ['show'],
    only: ['index', 'create', 'store', 'show', 'edit', 'update'],
    showsStored: true,
    showsEdited: true,
    screens: {
      index: 'messaging/whatsappFlows/WhatsAppFlows',
      create: 'messaging/whatsappFlows/FlowCreate',
      edit: 'messaging/whatsappFlows/FlowEdit',
      show: 'messaging/whatsappFlows/FlowShow',
    },
    props: { list: 'flows', record: 'flow' },
    shape: linked,
    show: shown,
    search: ['name', 'description'],
    filters: ['status'],
    sort: '-created_at',
    // These totals are over all forms, whatever the list is filtered by. A DEPRECATED form counts
    // in the total alone.
    listProps: () => ({
      estadisticas: {
        total: flows.count(),
        publicados: flows.count({ status: 'PUBLISHED' }),
        draft: flows.count({ status: 'DRAFT' }),
        respuestas_total: flowResponses.count(),
      },
      filtros: sentFilters(),
    }),
    rules: {
      name: [required, max(200)],
      description: [optional, max(1000)],
      pantallas: [optional, list, max(8)],
      'pantallas.*.titulo': [required, max(30)],
      'pantallas.*.campos': [optional, list, max(20)],
      'pantallas.*.campos.*.nombre': [required, matches(/^[a-z][a-z0-9_]{0,39}$/)],
      'pantallas.*.campos.*.tipo': [required, oneOf(...FLOW_COMPONENT_TYPES.map(({ value }) => value))],
      'pantallas.*.campos.*.etiqueta': [required, max(80)],
      'pantallas.*.campos.*.requerido': [flag],
      'pantallas.*.campos.*.opciones': [optional, list, max(20)],
      'pantallas.*.campos.*.opciones.*': [max(30)],
    },
    labels: {
      name: 'nombre',
      description: 'descripción',
      'pantallas.*.titulo': 'título',
      'pantallas.*.campos.*.opciones.*': 'opción',
    },
    texts: { stored: 'Flow creado como borrador.', updated: 'Flow actualizado.' },
    // On creation there is no form yet, so the state is only checked for edits. Missing lists
    // become empty ones here, which lets the later code go through screens and fields without
    // asking.
    saving: (values, flow) => {
      if (flow && flow.status !== 'DRAFT') throw refused('Este Flow ya se publicó y no se puede editar.')
      const pantallas = (values.pantallas ?? []).map(screen => ({ ...screen, campos: screen.campos ?? [] }))
      checkScreens(pantallas)
      return { ...values, pantallas }
    },
    // The number is derived from the id, so it can only be set once the record exists: id 5 gives
    // 7410000039595. One that is already there is kept, since incoming answers find their form by
    // it.
    saved: ({ id, flow_id }) => {
      if (!flow_id) flows.update(id, { flow_id: String(7_410_000_000_000 + id * 7919) })
    },
  }),

  post('whatsapp.flows-meta.publicar', { path: `${ONE}/publicar`, ...writes }, ({ params }) => {
    const flow = flows.findOrFail(params.flow)
    const { id, status, name, pantallas } = flow
    if (status !== 'DRAFT') throw refused(`«${name}» ya no es un borrador.`)
    requireRead(flow)
    // This throws when a screen has no fields, so it has to come before the update: a refused form
    // stays a draft.
    publishOnPlatform(pantallas)
    flows.update(id, { status: 'PUBLISHED' })
    return backToList('whatsapp.flows-meta.index').with({ success: `«${name}» ya se puede enviar.` })
  }),

  get('whatsapp.flows-meta.respuestas', { path: `${ONE}/respuestas`, ...writes }, ({ params, query }) => {
    const { id, name } = flows.findOrFail(params.flow)
    // An empty search, or one without digits, becomes an empty text, which every number contains:
    // all answers are listed.
    const phone = String(query.search ?? '').replace(/\D/g, '')
    const rows = filtered(
      flowResponses.where(one => one.whatsapp_flow_id === id && one.from_phone.includes(phone)),
      { filters: ['completado'], sort: '-created_at' },
    )
    return page('messaging/whatsappFlows/Respuestas', {
      flow: { id, name },
      respuestas: linked(rows),
      filtros: sentFilters(),
    })
  }),

  get('whatsapp.flows-meta.respuestas.exportar', { path: `${ONE}/respuestas/exportar`, ...writes }, visit => {
    const { id, name, pantallas } = flows.findOrFail(visit.params.flow)
    // One column for each field, in the order of the screens. Answers are looked up by key, so one
    // that was never given leaves its cell without a value.
    const fields = pantallas.flatMap(({ campos }) => campos)
    const rows = flowResponses.where({ whatsapp_flow_id: id }).map((one): Cell[] => {
      // An answer may hold no data at all. It still gets its row, with phone, state and dates.
      const data = (one.response_data ?? {}) as Record<string, unknown>
      // Several chosen options share one cell: ['Sí', 'No'] is written as "Sí, No".
      const written = (value: unknown): Cell => (Array.isArray(value) ? value.join(', ') : (value as Cell))
      return [
        one.from_phone,
        one.completado ? 'Completado' : 'En progreso',
        one.current_screen,
        shownMoment(one.created_at),
        one.completed_at && shownMoment(one.completed_at),
        ...fields.map(({ nombre }) => written(data[nombre])),
      ]
    })
    // These five go in the same order as the first five cells of each row. The fields follow in
    // both.
    const heading = ['Teléfono', 'Estado', 'Pantalla', 'Inicio', 'Completado']
    // People wrote the labels.
    const text = csvText([...heading, ...fields.map(({ etiqueta }) => quoted(etiqueta))], rows)
    return download(text, `respuestas_${name}_${today()}.csv`, 'text/csv;charset=utf-8')
  }),

  // Agents choose among them in a chat. States are in lower case here, in the question too.
  get('whatsapp.flows-meta.api.flows', { permission: MAY.readInbox }, ({ query }) => ({
    success: true,
    flows: flows
      .where(({ status }) => !query.status || status.toLowerCase() === query.status)
      .map(flow => ({ ...shown(flow), pantallas: undefined, status: flow.status.toLowerCase() })),
  })),

  sendRoute('whatsapp.flows-meta.enviar', ({ input }) => {
    const { flow_id, mensaje_intro } = validate({
      flow_id: [required, integer],
      mensaje_intro: [required, max(1024)],
    })
    const flow = flows.findOrFail(flow_id)
    // Checked again at sending, as the agent's list may be older than the form's present state.
    if (flow.status !== 'PUBLISHED') throw refused('Este formulario ya no está publicado.')
    // An unknown conversation gives no phone, and then nothing answers by itself.
    const telefono = inboxConversations.find(Number(input.conversacion_id))?.telefono
    if (telefono && samePhone(telefono, ANSWERS)) answersByItself(flow, telefono)
    return {
      tipo: 'text',
      contenido: mensaje_intro,
      webhook_payload: { flow_id: flow.flow_id, quick_replies: [{ title: 'Completar formulario' }] },
    }
  }),

  // What clients fill in.
  webhook('whatsapp.flows-meta.webhook', () => {
    // The company and the form's number are taken out, and what remains is just what receiveAnswer
    // expects.
    const { empresa_id, flow_id, ...answer } = validate({
      empresa_id: [required, integer],
      flow_id: [required, max(60)],
      telefono: [required, matches(/^\+?\d{6,20}$/)],
      pantalla: [optional, max(60)],
      completado: [required, flag],
      datos: [required, record],
    })
    // The webhook names its company in the body. Both the search for the form and the writing of
    // the answer have to run inside that company's context.
    return asTenant(empresa_id, () => {
      const flow = flows.first({ flow_id })
      if (!flow) throw refused('Este formulario no existe.')
      receiveAnswer(flow, answer)
      return { success: true }
    })
  }),
]

/** The contact with whom a conversation can be tried alone fills in forms too. */
function answersByItself(flow: StoredFlow, telefono: string) {
  const fields = (flow.pantallas ?? []).flatMap(({ campos }) => campos)
  // Each kind gets a value that fits it: the first option, true for a consent, today for a date,
  // and a fixed sentence for the rest. Saving makes sure that a field with options has at least
  // one.
  const datos = Object.fromEntries(
    fields.map(({ nombre, tipo, opciones }) => [
      nombre,
      hasOptions(tipo)
        ? opciones[0]
        : tipo === 'OptIn'
          ? true
          : tipo === 'DatePicker'
            ? today()
            : 'Todo en orden, gracias',
    ]),
  )
  // The delay lets the agent's message go first. The answer then comes complete in one step, by
  // the same way as a client's.
  later(6000, () => receiveAnswer(flow, { telefono, completado: true, datos }))
}
