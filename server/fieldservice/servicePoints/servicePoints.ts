/*
 * Serves the pages and writes for a company's service points, together with their contacts, notes,
 * opening hours and portal accounts. Each handler calls ownCompany first and, where the address
 * names a site, fetches it through asked before it validates or writes anything. Contacts, tickets
 * and portal people are records of their own that point at the site by punto_servicio_id, while
 * notes and hours are arrays inside the site's record and are written back whole. Creating and
 * updating run in a transaction, because both may touch other records: clientOf may add a client,
 * and on an update its answer decides which tickets bringTickets moves and whether closeAccounts
 * shuts portal accounts.
 */
import { addressOf } from '@/fieldservice/model/place'
import { siteAddress } from '@/fieldservice/model/sites'
import { isFinished } from '@/fieldservice/model/tickets'
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import { communes, regionsOf } from '../../accounts/geography/records'
import { shownMoment } from '../../core/days'
import { filtered, linked, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { type FieldErrors, invalid, notFound, refused } from '../../core/refusals'
import { back, backToList, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { fold } from '../../core/text'
import { transaction } from '../../core/transaction'
import {
  flag,
  idOf,
  integer,
  list,
  max,
  min,
  optional,
  type Rule,
  required,
  type Valid,
  validate,
} from '../../core/validation'
import { position } from '../clients/clients'
import { ownCompany } from '../ownCompany'
import { mayRead } from '../ownWork'
import { MAY } from '../permissions'
import { fieldPortalPeople, portalRoles } from '../portal/customers'
import {
  changeFieldTicket,
  choicesOf,
  clients,
  type FieldTicket,
  fieldTickets,
  type StoredServicePoint,
  servicePointContacts,
  servicePoints,
  shownTicket,
  stockLocations,
} from '../records'
import { filledData, keepContact } from './contacts'
import { siteFromMerchant, siteWithCode } from './fromMerchant'
import { createPortalUser, shownPortalUser, updatePortalUser } from './portalUsers'
import { shownSite } from './shown'

const BASE = '/fieldservice/{empresa}/puntos-servicio'
const ONE = `${BASE}/{puntosServicio}`
const permission = MAY.seeSites
/**
 * Routes built with this share one permission, for reading and writing alike; the three for portal
 * users spell out path and permission themselves.
 */
const at = (path: string) => ({ path, permission })

/** By it people tell two sites of one name apart, and find a merchant's own. */
const ownCode: Rule = {
  // A falsy answer lets the value pass, a text refuses it and is the message shown.
  check: (value, { record }) => {
    // Two that share one from before can be corrected in all else.
    if (record && servicePoints.find(record.id)?.codigo_referencia === value) return false
    const other = siteWithCode(String(value))
    // On creation there is no record, so whoever holds the code counts as another site. On an
    // update the id keeps a site from colliding with itself.
    return other && other.id !== record?.id && `Ya es el código de ${other.nombre}.`
  },
}

/**
 * Store spreads these beside its contact fields, update beside usuarios_que_siguen, and clientOf
 * takes its parameter type from them, so a change here reaches all three.
 */
const RULES = {
  cliente_id: [optional, idOf(clients)],
  nombre: [required, max(200)],
  documento: [optional, max(50)],
  codigo_referencia: [optional, max(50), ownCode],
  direccion: [optional, max(255)],
  numero_direccion: [optional, max(30)],
  comuna_id: [optional, idOf(communes)],
  ...position,
  activo: [flag],
} as const
const LABELS = { direccion: 'dirección', comuna_id: 'comuna', cliente_id: 'cliente' }
const CHILE = 1

/** Retired clients are offered no more; a site keeps its own. */
const formProps = (own?: number) => ({
  regiones: regionsOf(CHILE).map(({ id, nombre }) => ({
    id,
    nombre,
    comunas: choicesOf(communes.where({ region_id: id })),
  })),
  clientes: choicesOf(clients.where(({ id, activo }) => activo !== false || id === own)),
})

/** A site without a client gets one of its own name and address: else no ticket could name it. */
function clientOf({ cliente_id, nombre, comuna_id, ...street }: Valid<typeof RULES>): number {
  // A chosen client wins outright; a missing or null one falls through to the search by name and
  // address.
  if (cliente_id) return cliente_id
  // An address with nothing in it becomes null, the form in which it is also stored below, because
  // the comparison of addresses is strict.
  const direccion = addressOf({ ...street, comuna: communes.find(comuna_id) }) || null
  // Two of one name and address look alike wherever a client is chosen.
  const known = clients.first(
    client =>
      client.activo !== false && fold(client.nombre) === fold(nombre) && client.direccion === direccion,
  )
  // Names are compared folded, addresses to the letter, and retired clients are passed over, so a
  // new client can arise beside a retired namesake. Both callers run this inside their
  // transaction, which ties the new client to the success of the site's own write.
  return known?.id ?? clients.create({ nombre, direccion, activo: true }).id
}

/** Open work goes to the site's new client; what is done stays with whom it was done for. */
function bringTickets(author: StaffUser, site: number, cliente_id: number) {
  // Tickets already with the right client are skipped, so saving a site leaves no needless entry
  // on them. When a site goes from client 1 to client 2, an open ticket of client 1 moves to 2 and
  // a finished one stays with 1. The change goes through changeFieldTicket, which is given the
  // author and the entry that explains it.
  for (const ticket of fieldTickets.where({ punto_servicio_id: site }))
    if (ticket.cliente_id !== cliente_id && !isFinished(ticket))
      changeFieldTicket(
        author,
        ticket,
        { cliente_id },
        {
          accion: 'ticket_editado',
          descripcion: 'Cambió: cliente, junto con su punto de servicio',
        },
      )
}

/** People of the former client read nothing of the new one, unless somebody says that they work for it now. */
function closeAccounts(site: number, staying: unknown[] = []) {
  // With no list given, every active account of the site leaves. The ids are compared strictly, so
  // one that arrives as text does not keep the account with that number.
  const leaving = fieldPortalPeople
    .where({ punto_servicio_id: site, activo: true })
    .filter(({ id }) => !staying.includes(id))
  // Accounts are switched off, not removed, so they can be opened again; the names go back to the
  // caller for its message.
  for (const { id } of leaving) fieldPortalPeople.update(id, { activo: false })
  return leaving.map(fullName)
}

/** What the site's page lists of a ticket. */
function listedTicket(ticket: Saved<FieldTicket>) {
  // Fields are picked by name, so one added to shownTicket stays off this page until it is listed
  // here too.
  const { id, numero_ticket, titulo, estado, prioridad, servicio, tipo_ticket, tecnico } = shownTicket(ticket)
  const created_at = shownMoment(ticket.created_at)
  return { id, numero_ticket, titulo, estado, prioridad, servicio, tipo_ticket, tecnico, created_at }
}

/**
 * An id without a site ends the request here, so handlers can use the result without checking it.
 */
const asked = (id: string | undefined) => servicePoints.findOrFail(id)

/** Somebody of this site, not of another one. */
function person(site: number, id: string | undefined) {
  const found = fieldPortalPeople.findOrFail(id)
  // An account of another site gets the same answer as one that does not exist.
  if (found.punto_servicio_id !== site) throw notFound()
  return found
}

/**
 * Takes 24-hour times with two digits on each side, 00:00 to 23:59. '9:00', '24:00' and '09:00:00'
 * fail, and so do null and undefined.
 */
const isTime = (value: string | null | undefined) => /^([01]\d|2[0-3]):[0-5]\d$/.test(value ?? '')

/**
 * The address of create also fits the pattern of ONE, so keep that route ahead of show.
 */
export default [
  get('fieldservice.puntos-servicio.index', at(BASE), visit => {
    ownCompany(visit)
    // A stored site has only the id of its commune, so the address is searched through shownSite,
    // which looks the names up first.
    const rows = filtered(servicePoints.all(), {
      search: ['nombre', 'codigo_referencia', point => siteAddress(shownSite(point))],
      filters: ['cliente_id'],
      sort: 'nombre',
    })
    // Filtering covers all sites, but only the 20 rows of the current page are prepared for
    // display; place is whatever linked returns beside them.
    const { data, ...place } = linked(rows, { size: 20 })
    // The filter lists retired clients too, unlike the form, so their sites can still be picked
    // out.
    return page('fieldservice/servicePoints/PuntosServicioIndex', {
      puntos: { data: data.map(shownSite), ...place },
      clientes: choicesOf(clients.all()),
      filters: sentFilters(),
    })
  }),

  get('fieldservice.puntos-servicio.create', at(`${BASE}/create`), visit => {
    ownCompany(visit)
    return page('fieldservice/servicePoints/PuntoServicioCreate', {
      ...formProps(),
      from_comercio: visit.query.from_comercio ?? null,
    })
  }),

  post('fieldservice.api.puntos-servicio.importar-comercio', at(`${BASE}/importar-comercio`), visit => {
    ownCompany(visit)
    const { codigo_comercio } = validate({ codigo_comercio: [required, max(50)] })
    return siteFromMerchant(codigo_comercio)
  }),

  post('fieldservice.puntos-servicio.store', at(BASE), visit => {
    ownCompany(visit)
    // Contacts are split off because they become records of their own; what remains in sent goes
    // into the site's record.
    const { contactos, ...sent } = validate(
      {
        ...RULES,
        'contactos.*.nombre_completo': [required, max(150)],
        'contactos.*.cargo': [optional, max(100)],
        'contactos.*.es_principal': [flag],
        'contactos.*.datos.*.tipo': [required, max(20)],
        'contactos.*.datos.*.valor': [optional, max(150)],
        'contactos.*.datos.*.etiqueta': [optional, max(60)],
        'contactos.*.datos.*.es_principal': [flag],
      },
      { labels: { ...LABELS, 'contactos.*.nombre_completo': 'nombre', 'contactos.*.datos.*.valor': 'dato' } },
    )
    // Client, site and contacts belong together: a failure halfway must not leave a site without
    // its people or a client without its site.
    const point = transaction(() => {
      // The keys after the spread win over what was sent: the client is settled by clientOf, and a
      // site is active unless the request says otherwise.
      const made = servicePoints.create({
        ...(sent as Partial<StoredServicePoint>),
        cliente_id: clientOf(sent),
        activo: sent.activo ?? true,
        horarios: [],
        notas: [],
      } as never)
      // At most one contact becomes the main one, the first that is flagged. Flags of no, yes, yes
      // give 1, so only the second contact is stored as main; with no flag findIndex gives -1,
      // which matches no index.
      const main = contactos?.findIndex(({ es_principal }) => es_principal)
      for (const [index, contact] of (contactos ?? []).entries())
        servicePointContacts.create({
          ...contact,
          datos: filledData(contact.datos),
          es_principal: index === main,
          punto_servicio_id: made.id,
          activo: true,
        } as never)
      return made
    })
    return redirect('fieldservice.puntos-servicio.show', {
      empresa: visit.params.empresa!,
      puntosServicio: point.id,
    }).with({ success: 'Punto de servicio creado exitosamente.' })
  }),

  get('fieldservice.puntos-servicio.show', at(ONE), visit => {
    ownCompany(visit)
    const point = asked(visit.params.puntosServicio)
    // Without this permission the site can still be read; the page just gets empty lists in place
    // of accounts and roles.
    const managesPortal = permissionsOf(visit.user).includes(MAY.seePortalUsers)
    // The notes are added back by hand because shownSite leaves them out. Tickets are narrowed to
    // those this visitor may read, then listed in reverse of their stored order.
    return page('fieldservice/servicePoints/PuntoServicioShow', {
      punto: {
        ...shownSite(point),
        notas: point.notas ?? [],
        tickets: fieldTickets
          .where(ticket => ticket.punto_servicio_id === point.id && mayRead(visit.user, ticket))
          .toReversed()
          .map(listedTicket),
      },
      usuariosPortal: managesPortal
        ? fieldPortalPeople.where({ punto_servicio_id: point.id }).map(shownPortalUser)
        : [],
      rolesPortal: managesPortal ? portalRoles() : [],
      canManagePortal: managesPortal,
    })
  }),

  get('fieldservice.puntos-servicio.edit', at(`${ONE}/edit`), visit => {
    ownCompany(visit)
    const point = asked(visit.params.puntosServicio)
    // Passing the site's own client keeps it on offer even when retired. Only active accounts are
    // listed, the same ones closeAccounts looks at when the client changes.
    return page('fieldservice/servicePoints/PuntoServicioEdit', {
      ...formProps(point.cliente_id),
      punto: shownSite(point),
      usuariosPortal: permissionsOf(visit.user).includes(MAY.seePortalUsers)
        ? fieldPortalPeople
            .where({ punto_servicio_id: point.id, activo: true })
            .map(person => ({ id: person.id, nombre: fullName(person), email: person.email }))
        : [],
    })
  }),

  put('fieldservice.puntos-servicio.update', at(ONE), visit => {
    ownCompany(visit)
    const point = asked(visit.params.puntosServicio)
    // The record lets ownCode recognise the site being edited. The list of people who stay is
    // split off, since it is no field of the site.
    const { usuarios_que_siguen, ...sent } = validate(
      { ...RULES, usuarios_que_siguen: [optional, list] },
      { labels: LABELS, record: point },
    )
    const maySay = permissionsOf(visit.user).includes(MAY.seePortalUsers)
    const closed = transaction(() => {
      // Leaving the client out keeps the present one; sending it empty asks clientOf to find or
      // create one, from the name and address in this same request.
      const cliente_id = sent.cliente_id === undefined ? point.cliente_id : clientOf(sent)
      servicePoints.update(point.id, { ...sent, cliente_id } as never)
      bringTickets(visit.user, point.id, cliente_id)
      // Relies on point still holding the client it was read with, although the record has been
      // updated by now. A site that had no client before is not sold, so getting its first one
      // closes no accounts.
      const isSold = point.cliente_id && cliente_id !== point.cliente_id
      // Whoever may not see portal users cannot say who stays: their list is ignored and all
      // active accounts close.
      return isSold ? closeAccounts(point.id, maySay ? (usuarios_que_siguen ?? []) : []) : []
    })
    // When nobody was closed, the 0 spreads to nothing and the page gets no info message at all.
    return redirect('fieldservice.puntos-servicio.show', {
      empresa: visit.params.empresa!,
      puntosServicio: point.id,
    }).with({
      success: 'Punto de servicio actualizado exitosamente.',
      ...(closed.length && { info: `Ya no entran al portal de este local: ${closed.join(', ')}.` }),
    })
  }),

  del('fieldservice.puntos-servicio.destroy', at(ONE), visit => {
    ownCompany(visit)
    const point = asked(visit.params.puntosServicio)
    // Finished tickets count as well, so a site with any past work is kept.
    const tickets = fieldTickets.count({ punto_servicio_id: point.id })
    if (tickets) throw refused(`${point.nombre} tiene ${counted(tickets, 'ticket')} y se queda.`)
    // Accounts that are switched off hold the site back too, as activo is not asked for.
    if (fieldPortalPeople.first({ punto_servicio_id: point.id }))
      throw refused(`${point.nombre} tiene usuarios del portal: asígnalos a otro local primero.`)
    // Contacts go with their site, while stock locations stay and merely let go of it. The site
    // itself is removed last, when neither points at it any more.
    for (const { id } of servicePointContacts.where({ punto_servicio_id: point.id }))
      servicePointContacts.remove(id)
    for (const { id } of stockLocations.where({ punto_servicio_id: point.id }))
      stockLocations.update(id, { punto_servicio_id: null })
    servicePoints.remove(point.id)
    return backToList('fieldservice.puntos-servicio.index', { empresa: visit.params.empresa! }).with({
      success: 'Punto de servicio eliminado exitosamente.',
    })
  }),

  post('fieldservice.puntos-servicio.contactos.store', at(`${ONE}/contactos`), visit => {
    ownCompany(visit)
    // Only ids are handed over, as keepContact takes the sent fields itself; without a contact id
    // it adds one, with an id it changes that one.
    keepContact(asked(visit.params.puntosServicio).id)
    return back().with({ success: 'Contacto agregado' })
  }),
  put('fieldservice.puntos-servicio.contactos.update', at(`${ONE}/contactos/{contacto}`), visit => {
    ownCompany(visit)
    const point = asked(visit.params.puntosServicio)
    const contact = servicePointContacts.findOrFail(visit.params.contacto)
    // The contact's id alone would be enough to find it, so its site is compared with the one in
    // the address.
    if (contact.punto_servicio_id !== point.id) throw notFound()
    keepContact(point.id, contact.id)
    return back().with({ success: 'Contacto actualizado' })
  }),
  del('fieldservice.puntos-servicio.contactos.destroy', at(`${ONE}/contactos/{contacto}`), visit => {
    ownCompany(visit)
    const point = asked(visit.params.puntosServicio)
    const contact = servicePointContacts.findOrFail(visit.params.contacto)
    if (contact.punto_servicio_id !== point.id) throw notFound()
    servicePointContacts.remove(contact.id)
    return back().with({ success: 'Contacto eliminado' })
  }),

  post('fieldservice.puntos-servicio.notas.store', at(`${ONE}/notas`), visit => {
    ownCompany(visit)
    const point = asked(visit.params.puntosServicio)
    const { nota, contacto_id } = validate({
      nota: [required, max(2000)],
      contacto_id: [optional, idOf(servicePointContacts)],
    })
    // The rule idOf only proves that the contact exists; it must also belong to this site.
    if (contacto_id && servicePointContacts.find(contacto_id)?.punto_servicio_id !== point.id)
      throw invalid({ contacto_id: 'Este contacto es de otro local.' })
    const notes = point.notas ?? []
    // One more than the highest id in use: ids 4 and 2 give 5, and no notes give 1, because the 0
    // stands in when the list is empty. Removing the newest note frees its number for the next.
    const id = Math.max(0, ...notes.map(note => note.id)) + 1
    // New notes go to the front, so the stored order is newest first.
    servicePoints.update(point.id, { notas: [{ id, nota, contacto_id: contacto_id ?? null }, ...notes] })
    return back().with({ success: 'Nota agregada' })
  }),
  del('fieldservice.puntos-servicio.notas.destroy', at(`${ONE}/notas/{nota}`), visit => {
    ownCompany(visit)
    const point = asked(visit.params.puntosServicio)
    // An id that matches no note, or a text that is no number, leaves the list unchanged.
    const left = (point.notas ?? []).filter(({ id }) => id !== Number(visit.params.nota))
    servicePoints.update(point.id, { notas: left })
    return back().with({ success: 'Nota eliminada' })
  }),

  post('fieldservice.puntos-servicio.horarios.store', at(`${ONE}/horarios`), visit => {
    ownCompany(visit)
    const point = asked(visit.params.puntosServicio)
    const { horarios } = validate(
      {
        'horarios.*.dia_semana': [required, integer, min(1), max(7)],
        'horarios.*.hora_apertura': [optional, max(8)],
        'horarios.*.hora_cierre': [optional, max(8)],
        'horarios.*.cerrado': [flag],
        'horarios.*.notas': [optional, max(255)],
      },
      { record: point },
    )
    // Errors are gathered by row before throwing, so the form can mark every wrong day at once.
    const errors: FieldErrors = {}
    for (const [index, { cerrado, hora_apertura, hora_cierre }] of (horarios ?? []).entries()) {
      // A closed day needs no times, and any that were sent are not looked at.
      if (cerrado) continue
      // Both times must pass here before the next branch may compare them as text, which works
      // only for two-digit hours. 09:00 to 18:00 passes; 18:00 to 18:00 is refused, and so is
      // 20:00 to 02:00, since closing past midnight reads as earlier.
      if (!isTime(hora_apertura) || !isTime(hora_cierre))
        errors[`horarios.${index}.hora_apertura`] = 'Escribe a qué hora abre y cierra.'
      else if (hora_cierre! <= hora_apertura!)
        errors[`horarios.${index}.hora_cierre`] = 'Cierra antes de abrir.'
    }
    if (Object.keys(errors).length > 0) throw invalid(errors)
    // Replaces the whole week: days that were not sent are gone, and sending none empties the
    // timetable.
    servicePoints.update(point.id, {
      horarios: (horarios ?? []).map(row => ({ ...row, cerrado: row.cerrado ?? false })),
    })
    return back().with({ success: 'Horarios guardados' })
  }),

  post(
    'fieldservice.puntos-servicio.usuarios.store',
    { path: `${ONE}/usuarios`, permission: MAY.seePortalUsers },
    visit => {
      ownCompany(visit)
      const point = asked(visit.params.puntosServicio)
      // The result is flashed as it stands, which is how the temporary password reaches the page.
      return back().with(createPortalUser({ punto_servicio_id: point.id }))
    },
  ),
  put(
    'fieldservice.puntos-servicio.usuarios.update',
    { path: `${ONE}/usuarios/{usuario}`, permission: MAY.seePortalUsers },
    visit => {
      ownCompany(visit)
      const point = asked(visit.params.puntosServicio)
      updatePortalUser(person(point.id, visit.params.usuario), { punto_servicio_id: point.id })
      return back().with({ success: 'Usuario actualizado' })
    },
  ),
  del(
    'fieldservice.puntos-servicio.usuarios.destroy',
    { path: `${ONE}/usuarios/{usuario}`, permission: MAY.seePortalUsers },
    visit => {
      ownCompany(visit)
      // Removes the account for good, unlike closeAccounts, and only after person has confirmed
      // that it belongs to this site.
      fieldPortalPeople.remove(person(asked(visit.params.puntosServicio).id, visit.params.usuario).id)
      return back().with({ success: 'Usuario eliminado' })
    },
  ),
]
