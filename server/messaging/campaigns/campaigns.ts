/*
 * Handles the requests around message campaigns: writing and copying them, choosing recipients,
 * starting and stopping, lists and figures, and the public page for leaving. The usual path of a
 * change is to load the campaign, check that its state allows the change, write the records and
 * call announce() last. The sending itself is left to begin(), goOn() and lookAgain(). Steps that
 * went out are protected: fixedSteps() finds them, contentErrors() skips them and keepSent()
 * refuses changes to them.
 */
import { isDeepStrictEqual } from 'node:util'
import { fullName } from '@/lib/people'
import { phoneForms } from '@/lib/phones'
import {
  type CampaignAction,
  type CampaignStep,
  CONTACT_KINDS,
  type ContactKind,
  type ContactOption,
  campaignActions,
  campaignStates,
  MOST_RECIPIENTS,
  MOST_STEPS,
  recipientStates,
  sendConditions,
  settledSteps,
} from '@/messaging/model/campaigns'
import { asTenant } from '../../core/context'
import type { Fields } from '../../core/fields'
import { open } from '../../core/guards'
import { requireRead } from '../../core/headers/edits'
import { filtered, linked, sentFilters } from '../../core/lists'
import { type FieldErrors, forbidden, invalid, notFound, refused } from '../../core/refusals'
import { back, backToList, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import {
  date,
  integer,
  list,
  matches,
  max,
  min,
  oneOf,
  optional,
  required,
  validate,
} from '../../core/validation'
import { mayOpen } from '../../crm/activities/owners'
import { companies, contacts } from '../../crm/records'
import { merchantContacts, merchantOf } from '../../servicedesk/merchants/records'
import { MAY } from '../permissions'
import { templateDesigns } from '../templates'
import { addPeople, lastStates, type Owner, toldOf, whoLeft } from './people'
import {
  announce,
  campaigns,
  events,
  recipients,
  type StoredCampaign,
  type StoredRecipient,
  type StoredStep,
  sends,
} from './records'
import { begin, goOn, isAhead, isOnItsWay, lookAgain, unsubscribe } from './sending'
import { stepTemplates, whichLackTemplate } from './stepTemplates'

const NAME = 'crm.herramientas.campanas'
const ONE = '/crm/herramientas/campanas/{campana}'
const reads = { permission: [MAY.seeCampaigns, MAY.writeCampaigns] }
const writes = { permission: MAY.writeCampaigns }

const asked = (id: string | undefined) => campaigns.findOrFail(id)

const templateChoices = () =>
  stepTemplates().map(({ id, name, language }) => ({ id, nombre: name, idioma: language }))

/**
 * Ids of the steps with at least one send. Step ids count within one campaign only, so the
 * campaign has to be part of the question.
 */
const wentOut = ({ id }: { id: number }) =>
  new Set(sends.where({ campana_id: id }).map(({ paso_id }) => paso_id))

/**
 * Part of the recipients has these: the others get the same. Where its template can't be sent any more, a step can have
 * another one for those who still wait.
 */
function fixedSteps(campaign: StoredCampaign): Set<number> {
  const out = wentOut(campaign)
  const lacksTemplate = whichLackTemplate()
  const waiting = recipients.where({ campana_id: campaign.id }).filter(isOnItsWay)
  const isOpen = (step: StoredStep) =>
    lacksTemplate(step) && waiting.some(({ pasos_hechos }) => !pasos_hechos.includes(step.id))
  return new Set(campaign.pasos.filter(step => out.has(step.id) && !isOpen(step)).map(({ id }) => id))
}

/** Two begins are one: whoever comes second reads what the campaign is by now. */
function demand(campaign: StoredCampaign, action: CampaignAction) {
  if (campaignActions(campaign).includes(action)) return
  const state = campaignStates.label(campaign.estado).toLowerCase()
  throw refused(`«${campaign.nombre}» está ${state}: alguien la cambió mientras tanto.`)
}

/**
 * Takes away tags, &nbsp; and white space and looks whether anything is left: '<p>&nbsp;</p>' is
 * empty, '<p>B</p>' isn't. An image counts as content, since it would vanish with the tags. Null
 * and undefined are empty.
 */
const isEmptyHtml = (html: string | null | undefined) =>
  !/<img\b/i.test(html ?? '') && !(html ?? '').replace(/<[^>]*>|&nbsp;|\s/g, '')

/** `fixed`: what went out lacks nothing any more. */
function contentErrors(steps: readonly CampaignStep[], fixed = new Set<number>()): FieldErrors {
  const errors: FieldErrors = {}
  const lacksTemplate = whichLackTemplate()
  steps.forEach((step, place) => {
    // New steps are numbered from 1, so the 0 for a step without an id isn't among the fixed ones.
    if (fixed.has(step.id ?? 0)) return
    const complain = (field: string, text: string) => {
      // The place counts from 0: an empty body in the first step comes under pasos.0.cuerpo_html.
      errors[`pasos.${place}.${field}`] = text
    }
    // A chat step takes its text from the template, so subject and body aren't asked for.
    if (step.canal === 'whatsapp') {
      if (lacksTemplate(step)) complain('whatsapp_template_id', 'Elige una plantilla aprobada.')
      return
    }
    if (!step.asunto) complain('asunto', 'Escribe el asunto del email.')
    if (isEmptyHtml(step.cuerpo_html)) complain('cuerpo_html', 'Escribe el contenido del email.')
  })
  return errors
}

/**
 * Checks a campaign that was sent in: a new one or, with record, a changed one. The rules given to
 * validate() look at single fields; what depends on a step's channel comes after, in
 * contentErrors(). Nothing is written here: it throws or returns the fields to store. The
 * recipients' ids are returned apart, because they aren't part of the campaign's record.
 */
function sentCampaign(record?: StoredCampaign) {
  const { contacto_qpl_ids, ...sent } = validate(
    {
      nombre: [required, max(150)],
      descripcion: [optional, max(1000)],
      tipo: [required, oneOf('email', 'whatsapp', 'mixta')],
      fecha_inicio: [optional, matches(/^\d{4}-\d\d-\d\dT\d\d:\d\d$/), date],
      contacto_qpl_ids: [optional, list, max(MOST_RECIPIENTS)],
      'contacto_qpl_ids.*': [integer],
      pasos: [required, list, max(MOST_STEPS)],
      'pasos.*.id': [optional, integer],
      'pasos.*.canal': [required, oneOf('email', 'whatsapp')],
      'pasos.*.condicion_tipo': [required, oneOf(...sendConditions.map(({ value }) => value))],
      'pasos.*.dias_espera': [required, integer, min(0), max(90)],
      'pasos.*.horas_espera': [required, integer, min(0), max(23)],
      'pasos.*.asunto': [optional, max(250)],
      'pasos.*.cuerpo_html': [optional, max(500_000)],
      'pasos.*.whatsapp_template_id': [optional, integer],
    },
    {
      record,
      labels: {
        fecha_inicio: 'fecha de inicio',
        'pasos.*.dias_espera': 'días de espera',
        'pasos.*.horas_espera': 'horas de espera',
      },
    },
  )
  const before = record?.pasos ?? []
  // The highest id in use, also among steps that are gone. An open step can be taken out although
  // it has sends, and a new step with its id would look as if it had gone out already. With steps
  // 1 and 2 left and a send for 3, the next one gets 4.
  let last = Math.max(0, ...before.map(({ id }) => id), ...(record ? wentOut(record) : []))
  // An id is kept only if the campaign already has a step with it; otherwise the step counts as
  // new and gets the next free one. The 0 in numero_paso is a filler until the steps are settled.
  const named = sent.pasos.map(step => ({
    ...step,
    numero_paso: 0,
    id: before.some(({ id }) => id === step.id) ? step.id! : ++last,
  }))
  // Settled before the checks, which have to see the steps as they will be stored: the first one,
  // for example, loses its condition and its wait.
  const pasos = settledSteps(named, sent.tipo)
  const fixed = record && fixedSteps(record)
  const errors = contentErrors(pasos, fixed)
  if (Object.keys(errors).length) throw invalid(errors)
  // A new campaign has nothing sent to protect. With a record, fixed was worked out above, hence
  // the '!'.
  if (record) keepSent(record, pasos, fixed!)
  return { contacto_qpl_ids: contacto_qpl_ids ?? [], campaign: { ...sent, pasos } }
}

/**
 * Each fixed step has to come back with the same id and the same content, or the whole change is
 * refused before anything is stored.
 */
function keepSent(campaign: StoredCampaign, steps: StoredCampaign['pasos'], fixed: ReadonlySet<number>) {
  // Its number may change, when a step before it that nobody got is taken out.
  const plain = ({ numero_paso: _, ...step }: StoredStep) =>
    Object.fromEntries(Object.entries(step).filter(([, value]) => value !== null && value !== undefined))
  for (const step of campaign.pasos.filter(({ id }) => fixed.has(id))) {
    const next = steps.find(({ id }) => id === step.id)
    // Null and absent fields are equal here, so a form that sends cuerpo_html as null for a chat
    // step hasn't changed it.
    if (!next || !isDeepStrictEqual(plain(step), plain(next)))
      throw refused(
        `El paso ${step.numero_paso} ya se envió a algunos destinatarios: no se puede cambiar ni quitar.`,
      )
  }
}

/**
 * tarea_id is held back from the pages. The two counts aren't stored with the campaign but taken
 * when it is shown.
 */
const shownCampaign = ({ tarea_id: _, ...campaign }: StoredCampaign) => ({
  ...campaign,
  destinatarios_count: recipients.count({ campana_id: campaign.id }),
  envios_count: sends.count({ campana_id: campaign.id }),
})

const formProps = () => ({ whatsappTemplates: templateChoices() })

const LISTS = ['destinatarios', 'envios', 'actividad']
const SECTIONS = [...LISTS, 'pasos', 'cifras']

/** One list at a time: a campaign may have thousands of recipients. */
function shownRows(campaign: StoredCampaign, section: string) {
  const campana_id = campaign.id
  // Falls back to a fixed text when the recipient's record is gone or gives no name.
  const nameOf = ({ destinatario_id }: { destinatario_id: number }) =>
    fullName(recipients.find(destinatario_id)) || 'Destinatario eliminado'
  const withName = <Row extends { destinatario_id: number }>(row: Row) => ({
    ...row,
    destinatario: nameOf(row),
  })
  const paged = <Row>(rows: Row[]) => linked(rows, { size: 25 })
  if (section === 'envios') {
    // The search for a name runs over all the sends, but names are added to the rows only after
    // paging, for 25 at most.
    const { data, ...place } = paged(
      filtered(sends.where({ campana_id }), { search: [nameOf], filters: ['estado'], sort: '-created_at' }),
    )
    return { ...place, data: data.map(withName) }
  }
  if (section === 'actividad') {
    const { data, ...place } = paged(
      filtered(events.where({ campana_id }), { search: [nameOf], sort: '-created_at' }),
    )
    // An event has its channel only through the send it belongs to; without one, canal stays
    // undefined.
    const canalOf = ({ envio_id }: { envio_id?: number | null }) => sends.find(envio_id)?.canal
    return { ...place, data: data.map(event => ({ ...withName(event), canal: canalOf(event) })) }
  }
  const { data, ...place } = paged(
    filtered(recipients.where({ campana_id }), {
      search: [fullName, 'email', ({ telefono }) => phoneForms(telefono).join(' '), 'empresa'],
      filters: ['estado'],
    }),
  )
  // baja and bajas_previas are the keys by which the page for leaving finds a person, so they
  // don't go out with the list.
  return { ...place, data: data.map(({ baja: _, bajas_previas: __, ...recipient }) => recipient) }
}

function figuresOf({ id: campana_id }: StoredCampaign) {
  // Three people pending and one excluded give { pendiente: 3, excluido: 1 }. A value that doesn't
  // occur has no entry, not a 0.
  const count = (rows: readonly { estado?: string; tipo?: string }[], field: 'estado' | 'tipo') => {
    const counts: Record<string, number> = {}
    for (const row of rows) counts[row[field] ?? ''] = (counts[row[field] ?? ''] ?? 0) + 1
    return counts
  }
  // Two clicks of one reader are one reader who clicked.
  const once = new Map(
    events.where({ campana_id }).map(event => [`${event.tipo} ${event.destinatario_id}`, event]),
  )
  // Somebody who opened the mail three times and read the chat has two entries in once, abierto
  // and whatsapp_read. Each counts in personas_por_evento, but lectores takes the person once.
  const readers = [...once.values()].filter(({ tipo }) => ['abierto', 'whatsapp_read'].includes(tipo))
  const people = recipients.where({ campana_id })
  const out = sends.where({ campana_id })
  return {
    destinatarios: people.length,
    envios: out.length,
    por_estado: count(people, 'estado'),
    envios_por_estado: count(out, 'estado'),
    personas_por_evento: count([...once.values()], 'tipo'),
    // By mail or in the chat.
    lectores: new Set(readers.map(({ destinatario_id }) => destinatario_id)).size,
  }
}

/**
 * Builds the route for one action: action is what demand() checks, word the end of the route's
 * name and path. run() makes the change and returns the text for the user; if it throws, nothing
 * is announced.
 */
const change = (action: CampaignAction, word: string, run: (campaign: StoredCampaign) => string) =>
  post(`${NAME}.${word}`, { path: `${ONE}/${word}`, ...writes }, ({ params }) => {
    const campaign = asked(params.campana)
    demand(campaign, action)
    // To stop is right whatever a colleague has changed.
    if (action === 'iniciar') requireRead(campaign)
    const success = run(campaign)
    announce(campaign.id)
    return back().with({ success })
  })

/**
 * Contacts of merchants need no more than the route's own permission; for people and companies of
 * the CRM mayOpen() has a say too.
 */
const mayAdd = (user: StaffUser, kind: ContactKind) => kind === 'comercio' || mayOpen(user, kind)

/**
 * Builds the route that adds one kind of people. field is the name of the list in the request, by
 * the recipient's field that will hold the id, and kind what mayAdd() checks.
 */
const addTo = (word: 'empresa' | 'crm' | 'comercio', field: string, by: Owner, kind: ContactKind) =>
  post(`${NAME}.destinatarios.${word}`, { path: `${ONE}/destinatarios/${word}`, ...writes }, visit => {
    const campaign = asked(visit.params.campana)
    if (!mayAdd(visit.user, kind)) throw forbidden('No tienes acceso a estos registros del CRM.')
    if (['completada', 'cancelada'].includes(campaign.estado))
      throw refused('Esta campaña ya terminó: duplícala para enviarla a más personas.')
    const sent = validate({ [field]: [required, list, max(5000)], [`${field}.*`]: [integer] }) as Record<
      string,
      number[]
    >
    const result = addPeople(campaign, sent[field]!, by)
    // Called once the new recipients are stored, as the campaign may already be under way.
    lookAgain(campaign)
    announce(campaign.id)
    // With nobody added the answer is a warning. One added and one left out is still a success,
    // and the text names both numbers.
    const tone = result.agregados ? 'success' : 'warning'
    return back().with({ [tone]: toldOf(result) })
  })

/**
 * from lists the states that the change may start from. A second press finds the recipient in
 * another state and is refused with that state's name.
 */
const changeRecipient = (
  word: 'quitar' | 'incluir',
  from: string[],
  run: (recipient: StoredRecipient, user: StaffUser) => string,
) =>
  post(
    `${NAME}.destinatarios.${word}`,
    { path: `${ONE}/destinatarios/{destinatario}/${word}`, ...writes },
    ({ params, user }) => {
      const campaign = asked(params.campana)
      // Asked with the campaign too, so the id of a recipient in another campaign isn't found.
      const recipient = recipients.first({ id: Number(params.destinatario), campana_id: campaign.id })
      if (!recipient) throw notFound()
      if (['completada', 'cancelada'].includes(campaign.estado)) throw refused('Esta campaña ya terminó.')
      if (!from.includes(recipient.estado))
        throw refused(
          `${fullName(recipient)} ya está como «${recipientStates.label(recipient.estado).toLowerCase()}».`,
        )
      const success = run(recipient, user)
      lookAgain(campaign)
      announce(campaign.id)
      return back().with({ success })
    },
  )

/**
 * ids holds everyone who matches, in order, and optionOf() builds what is shown for one of them.
 * They are apart so that a page of 20 builds 20 options however many match, and the route for the
 * ids alone builds none.
 */
type Offered = { ids: number[]; optionOf: (id: number) => ContactOption }

/** Whom a campaign can go to, by the kind of record that the query names. */
function offeredPeople({ query, user }: { query: Fields; user: StaffUser }): Offered {
  // A missing or unknown tipo means merchants. It is settled before the check, so that the
  // permission is asked for the kind that will be listed.
  const kind = CONTACT_KINDS.find(one => one === query.tipo) ?? 'comercio'
  if (!mayAdd(user, kind)) throw forbidden('No tienes acceso a estos registros del CRM.')
  return OFFERED[kind]()
}

const searchPhone = ({ telefono }: { telefono?: string | null }) => phoneForms(telefono).join(' ')

const OFFERED: Record<ContactKind, () => Offered> = {
  comercio: offeredMerchants,
  contacto: () => {
    // Serves the search as well as the option, so a company's name finds its people. For a contact
    // without a company it gives undefined.
    const companyOf = ({ crm_empresa_id }: { crm_empresa_id?: number | null }) =>
      companies.find(crm_empresa_id)?.nombre_empresa
    const rows = filtered(contacts.all(), {
      search: [fullName, companyOf, 'email', searchPhone],
      sort: 'nombre',
    })
    return {
      ids: rows.map(({ id }) => id),
      optionOf: id => {
        const contact = contacts.findOrFail(id)
        const { cargo, email, telefono } = contact
        return { id, contacto: fullName(contact), cargo, email, telefono, empresa: companyOf(contact) }
      },
    }
  },
  empresa: () => {
    const rows = filtered(companies.all(), {
      search: ['nombre_empresa', 'rut', 'email', searchPhone],
      sort: 'nombre_empresa',
    })
    return {
      ids: rows.map(({ id }) => id),
      optionOf: id => {
        const { nombre_empresa, email, telefono } = companies.findOrFail(id)
        return { id, contacto: nombre_empresa, email, telefono }
      },
    }
  },
}

function offeredMerchants(): Offered {
  // Worked out once for the request, by the merchant's code, and used both for the filter and for
  // ultimo_estado.
  const states = lastStates()
  const rows = filtered(merchantContacts.all(), {
    search: [
      'contacto',
      contact => merchantOf(contact)?.nombre_fantasia,
      'codigo_comercio',
      'email',
      searchPhone,
    ],
    filters: [{ estado: ({ codigo_comercio }, state) => states.get(codigo_comercio) === state }],
    sort: 'contacto',
  })
  return {
    ids: rows.map(({ id }) => id),
    optionOf: id => {
      const contact = merchantContacts.findOrFail(id)
      const { contacto, cargo, email, telefono, codigo_comercio } = contact
      // A contact may have no merchant: comercio is then undefined, and the rest of the option
      // still stands.
      const merchant = merchantOf(contact)
      return {
        ...{ id, contacto, cargo, email, telefono },
        comercio: merchant && {
          nombre_fantasia: merchant.nombre_fantasia,
          codigo_comercio,
          ultimo_estado: states.get(codigo_comercio) ?? null,
        },
      }
    },
  }
}

export default [
  get(`${NAME}.index`, reads, () =>
    page('messaging/campaigns/list/CampaignList', {
      campanas: linked(
        filtered(campaigns.all(), {
          search: ['nombre', 'descripcion'],
          filters: ['estado', 'tipo'],
          sort: '-created_at',
        }).map(shownCampaign),
      ),
      filtros: sentFilters(),
    }),
  ),

  get(`${NAME}.create`, writes, () => page('messaging/campaigns/form/CampaignCreate', formProps())),

  // Searched and paged here: there are thousands.
  get(`${NAME}.contactos`, writes, visit => {
    const { ids, optionOf } = offeredPeople(visit)
    const { data, ...place } = linked(ids, { size: 20 })
    return { ...place, data: data.map(optionOf) }
  }),

  get(`${NAME}.contactos.ids`, writes, visit => ({ ids: offeredPeople(visit).ids })),

  post(`${NAME}.store`, writes, ({ user }) => {
    const { campaign, contacto_qpl_ids } = sentCampaign()
    // The campaign is stored before anybody is added, as the recipients refer to its id. People
    // who are left out don't undo it; the message tells of them.
    const stored = campaigns.create({ ...campaign, estado: 'borrador', creador_id: user.id })
    const told = contacto_qpl_ids.length
      ? ` ${toldOf(addPeople(stored, contacto_qpl_ids, 'qpl_contacto_id'))}`
      : ''
    return redirect(`${NAME}.show`, { campana: stored.id }).with({ success: `Campaña creada.${told}` })
  }),

  get(`${NAME}.show`, reads, ({ params, query }) => {
    const campaign = asked(params.campana)
    // An unknown section falls back to the recipients. Only the three lists have rows: for steps
    // and figures filas is null.
    const seccion = SECTIONS.find(one => one === query.seccion) ?? 'destinatarios'
    const used = campaign.pasos.map(step => step.whatsapp_template_id)
    return page('messaging/campaigns/detail/CampaignShow', {
      campana: shownCampaign(campaign),
      filas: LISTS.includes(seccion) ? shownRows(campaign, seccion) : null,
      // Also one that nobody may send any more: it went out.
      plantillas: templateDesigns.where(({ id }) => used.includes(id)),
      cifras: figuresOf(campaign),
      filtros: { ...sentFilters(), seccion },
    })
  }),

  get(`${NAME}.edit`, writes, ({ params }) => {
    // Whoever was writing when a colleague began it comes back here with a refusal, and keeps the form.
    const campaign = asked(params.campana)
    // The form gets the ids of the same fixed steps that saving will check against.
    return page('messaging/campaigns/form/CampaignEdit', {
      campana: shownCampaign(campaign),
      pasos_enviados: [...fixedSteps(campaign)],
      ...formProps(),
    })
  }),

  put(`${NAME}.update`, writes, ({ params }) => {
    const record = asked(params.campana)
    demand(record, 'editar')
    // Recipients' ids that were sent along are left aside: an update changes the campaign, not its
    // people.
    const { campaign } = sentCampaign(record)
    const isPlanned = record.estado === 'programada'
    // Without a day to come it would begin with a press on "save".
    if (isPlanned && !isAhead(campaign))
      throw invalid({ fecha_inicio: 'Una campaña programada necesita una fecha por venir.' })
    const saved = campaigns.update(record.id, campaign)
    const { id } = saved
    goOn(saved)
    // begin() is what plans a campaign for its date. It gets a copy marked as a draft, so that it
    // plans anew by the date just saved. The record is read again because goOn() came in between.
    if (isPlanned) begin({ ...asked(String(id)), estado: 'borrador' })
    announce(id)
    return backToList(`${NAME}.show`, { campana: id }).with({ success: 'Campaña actualizada.' })
  }),

  del(`${NAME}.destroy`, writes, ({ params }) => {
    const campaign = asked(params.campana)
    demand(campaign, 'eliminar')
    for (const rows of [events, sends])
      for (const { id } of rows.where({ campana_id: campaign.id } as never)) rows.remove(id)
    // In the mails that people have, the link to leave still works, and whoever left isn't written to again.
    const isForgotten = ({ estado, ultimo_envio_at }: StoredRecipient) =>
      estado !== 'desuscrito' && !ultimo_envio_at
    // A pending person who never got a message is removed. Whoever got one or has left stays,
    // without a campaign, so that leaving() still finds them by their key.
    for (const one of recipients.where({ campana_id: campaign.id }))
      if (isForgotten(one)) recipients.remove(one.id)
    campaigns.remove(campaign.id)
    return backToList(`${NAME}.index`).with({ success: `«${campaign.nombre}» se eliminó.` })
  }),

  change('iniciar', 'iniciar', campaign => {
    // A paused campaign may have nobody pending and still have people waiting for later steps, so
    // it isn't asked for new ones.
    const isNew = campaign.estado !== 'pausada'
    if (isNew && !recipients.count({ campana_id: campaign.id, estado: 'pendiente' }))
      throw refused('Agrega destinatarios antes de iniciar la campaña.')
    // Fixed steps are passed over: after a pause, a finished step whose template was withdrawn
    // doesn't hold up the others. Only the first error is shown.
    const errors = Object.values(contentErrors(campaign.pasos, fixedSteps(campaign)))
    if (errors.length) throw refused(`La campaña no está lista: ${errors[0]}`)
    // The state that comes back tells whether it began now or waits for its start date.
    const { estado } = begin(campaign)
    if (estado === 'programada') return 'La campaña saldrá en su fecha de inicio.'
    return campaign.estado === 'pausada' ? 'La campaña sigue su curso.' : 'La campaña está en marcha.'
  }),
  change('pausar', 'pausar', ({ id }) => {
    // Only the campaign's state changes. The recipients keep theirs and their pasos_hechos, so
    // 'iniciar' can go on where each one stopped.
    campaigns.update(id, { estado: 'pausada' })
    return 'La campaña está en pausa.'
  }),
  change('detener', 'detener', ({ id }) => {
    // Unlike after a pause, adding, removing or restoring recipients is refused from here on.
    campaigns.update(id, { estado: 'cancelada' })
    return 'La campaña se detuvo.'
  }),

  post(`${NAME}.duplicar`, { path: `${ONE}/duplicar`, ...writes }, ({ params, user }) => {
    // The start date, the recipients and the notice of those left out aren't taken over. The steps
    // keep their ids, which is no clash, as sends are looked up together with their campaign.
    const { nombre, descripcion, tipo, pasos } = asked(params.campana)
    // The name is cut to the 150 characters that the form allows: one of 145 would have 153 with
    // its ending.
    const copy = campaigns.create({
      ...{ descripcion, tipo, pasos },
      nombre: `${nombre} (copia)`.slice(0, 150),
      estado: 'borrador',
      creador_id: user.id,
    })
    return redirect(`${NAME}.edit`, { campana: copy.id }).with({
      success: 'Copia creada, sin destinatarios: agrégalos en su página.',
    })
  }),

  addTo('empresa', 'empresa_ids', 'crm_empresa_id', 'empresa'),
  addTo('crm', 'contacto_ids', 'crm_contacto_id', 'contacto'),
  addTo('comercio', 'contacto_qpl_ids', 'qpl_contacto_id', 'comercio'),

  // Somebody added by mistake, and back again.
  changeRecipient('quitar', ['pendiente', 'en_progreso'], (one, user) => {
    // pasos_hechos stays as it is, so 'incluir' can tell later how far the person had got.
    recipients.update(one.id, { estado: 'excluido', motivo: `Lo quitó ${fullName(user)}.` })
    return `${fullName(one)} no recibirá más mensajes de esta campaña.`
  }),
  changeRecipient('incluir', ['excluido'], one => {
    // This looks beyond the campaign at hand: whoever left through the link of another one can't
    // be brought back either.
    if (whoLeft()(one)) throw refused(`${fullName(one)} pidió no recibir más mensajes.`)
    // With one step done they return to en_progreso, with none to pendiente, the state that a new
    // campaign needs at least one of to begin.
    recipients.update(one.id, { estado: one.pasos_hechos.length ? 'en_progreso' : 'pendiente', motivo: null })
    return `${fullName(one)} recibirá los mensajes que faltan.`
  }),

  post(`${NAME}.omitidos.cerrar`, { path: `${ONE}/omitidos/cerrar`, ...writes }, ({ params }) => {
    // Clears the notice only; no recipient is touched.
    const { id } = campaigns.update(asked(params.campana).id, { omitidos: [] })
    announce(id)
    return back()
  }),

  // Mail programs open links by themselves: only a press ends the messages.
  get('campanas.baja', { path: '/campanas/baja/{clave}', guard: open }, ({ params }) =>
    leaving(params.clave, ({ estado }) =>
      estado === 'desuscrito'
        ? GONE
        : '<p>¿Ya no quieres recibir nuestros mensajes?</p><form method="post"><button>Desuscribirme</button></form>',
    ),
  ),
  post(
    'campanas.baja.confirmar',
    { path: '/campanas/baja/{clave}', guard: open, csrf: false },
    ({ params }) =>
      leaving(params.clave, recipient => {
        unsubscribe(recipient)
        return GONE
      }),
  ),
]

/**
 * Declared below the routes, which works because they read it only when a request comes.
 */
const GONE = '<p>Listo: no recibirás más mensajes.</p>'

/**
 * Answers both public routes. Nobody is signed in, so the tenant is read from the key: 2-abc is
 * looked up in tenant 2. The form in the page names no address and so posts to the one it was
 * opened at, where the second route takes it.
 */
function leaving(key = '', answer: (recipient: ReturnType<typeof recipients.findOrFail>) => string) {
  return asTenant(Number(key.split('-')[0]), () => {
    // Earlier keys count as well, so the links in older mails go on working.
    const recipient = recipients.first(one => one.baja === key || Boolean(one.bajas_previas?.includes(key)))
    if (!recipient) throw notFound('Este enlace ya no sirve.')
    // answer() runs here, and for the POST that is what unsubscribes. Its result goes into the
    // page as HTML, just as it is: both callers return fixed text, and anything from the
    // recipient's record would need escaping first.
    const body = `<!doctype html><html lang="es"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>Desuscripción</title><body style="font:1.1rem system-ui;max-width:30rem;margin:20vh auto;padding:1rem;text-align:center">${answer(recipient)}`
    // The policy lets the page load and run nothing. The inline style needs its own exception, and
    // form-action is named because default-src doesn't cover forms.
    return new Response(body, {
      headers: {
        'Content-Type': 'text/html; charset=utf-8',
        'Content-Security-Policy': "default-src 'none'; style-src 'unsafe-inline'; form-action 'self'",
      },
    })
  })
}
