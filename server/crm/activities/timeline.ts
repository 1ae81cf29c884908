/*
 * Serves the timelines of companies, contacts and deals, and lets staff write, complete and delete
 * activities. For reading, timelineOf gathers the ids of the related records by kind, picks the
 * activities written about them, and toTimeline adds the names to show. Writing routes accept
 * whoever may open some kind of owner, then check the kind at hand. Listeners on the activities
 * collection react to what is created or removed here.
 */
import {
  ACTIVITY_OWNERS,
  type ActivityOwner,
  activityKinds,
  type CrmActivity,
  canBeCompleted,
  OWNER_LINKS,
  type TimelineActivity,
} from '@/crm/model/activities'
import { fullName } from '@/lib/people'
import { forbidden, refused } from '../../core/refusals'
import { del, get, post, put } from '../../core/routes'
import { type StaffUser, users } from '../../core/staff'
import { flag, integer, matches, max, oneOf, optional, required, validate } from '../../core/validation'
import { activities, contacts, deals } from '../records'
import { ANY_OWNER, kindOf, mayOpen, OWNERS, openActivity } from './owners'

/** A company's timeline also tells of its deals and contacts, that of a contact of its deals, that of a deal of its contact. */
function timelineOf(kind: ActivityOwner, id: number, user: StaffUser): TimelineActivity[] {
  const field = OWNER_LINKS[kind].field
  const idsOf = (records: readonly { id: number }[]) => new Set(records.map(record => record.id))
  // For company 3 these are the contacts and deals that name company 3; for a contact, the deals
  // that name it. A contact's timeline leaves out what was written about its company.
  const told: Record<ActivityOwner, Set<number>> = {
    empresa: new Set(),
    contacto: kind === 'empresa' ? idsOf(contacts.where({ crm_empresa_id: id })) : new Set(),
    deal: kind === 'deal' ? new Set() : idsOf(deals.where({ [field]: id })),
  }
  // False or null when there is no contact to add.
  const person = kind === 'deal' && deals.findOrFail(id).crm_contacto_id
  if (person) told.contacto.add(person)
  // Whoever may not open deals sees nothing of them on a company's page either. The record's own
  // id is added afterwards, since the route has already asked for that permission.
  for (const other of Object.keys(told) as ActivityOwner[]) if (!mayOpen(user, other)) told[other].clear()
  told[kind].add(id)
  return activities
    .where(({ actividad_type, actividad_id }) => told[kindOf(actividad_type)].has(actividad_id))
    .sort((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id)
    .map(toTimeline)
}

/**
 * The author's id is taken out and only the name goes along; an author who is no longer found
 * becomes null.
 */
function toTimeline({ creador_id, ...activity }: CrmActivity): TimelineActivity {
  const kind = kindOf(activity.actividad_type)
  const deal = kind === 'deal' ? deals.find(activity.actividad_id) : undefined
  // An activity about a deal shows the deal's contact, one about a company shows none.
  const contact = contacts.find(kind === 'contacto' ? activity.actividad_id : deal?.crm_contacto_id)
  const author = users.find(creador_id)
  return {
    ...activity,
    creador: author ? { nombre: fullName(author) } : null,
    crm_deal: deal ? { titulo: deal.titulo } : null,
    crm_contacto: contact ? { nombre: contact.nombre, apellido: contact.apellido } : null,
  }
}

export default [
  ...(Object.keys(OWNERS) as ActivityOwner[]).map(kind => {
    const { records, permission } = OWNERS[kind]
    const { family } = OWNER_LINKS[kind]
    const path = `/crm/${family}/{registro}/actividades`
    return get(`crm.${family}.actividades`, { path, permission }, ({ params, user }) => ({
      data: timelineOf(kind, records.findOrFail(params.registro).id, user),
    }))
  }),

  post('crm.actividades.store', { permission: ANY_OWNER }, ({ user }) => {
    // The id and the date are set apart because neither is stored just as sent: the id must first
    // lead to a record, and the date is kept only for kinds that can be completed. The link must
    // begin with http or https, as it is meant to be opened.
    const { actividad_id, fecha_programada, ...values } = validate(
      {
        actividad_type: [required, oneOf(...Object.values(ACTIVITY_OWNERS))],
        actividad_id: [required, integer],
        tipo: [required, oneOf(...activityKinds.values)],
        titulo: [optional, max(255)],
        descripcion: [required, max(5000)],
        link_externo: [optional, max(2000), matches(/^https?:\/\/\S+$/i)],
        fecha_programada: [optional, matches(/^\d{4}-\d\d-\d\dT\d\d:\d\d$/)],
      },
      { labels: { descripcion: 'descripción', titulo: 'título', link_externo: 'link externo' } },
    )
    const kind = kindOf(values.actividad_type)
    // Asked before the record is looked up, so that somebody without the permission gets the same
    // refusal whether or not it exists.
    if (!mayOpen(user, kind)) throw forbidden()
    const owner = OWNERS[kind].records.findOrFail(actividad_id)
    const activity = activities.create({
      ...values,
      actividad_id: owner.id,
      fecha_programada: canBeCompleted(values) ? fecha_programada : null,
      completada: false,
      creador_id: user.id,
      archivos: [],
    })
    return { success: true, actividad: toTimeline(activity) }
  }),

  put('crm.actividades.update', { path: '/crm/actividades/{actividad}', permission: ANY_OWNER }, visit => {
    const activity = openActivity(visit.user, visit.params.actividad)
    // The flag works both ways: false opens a completed task or meeting again.
    const { completada } = validate({ completada: [required, flag] })
    if (!canBeCompleted(activity)) throw refused('Solo las tareas y reuniones se pueden completar.')
    return { success: true, actividad: toTimeline(activities.update(activity.id, { completada })) }
  }),

  del('crm.actividades.destroy', { path: '/crm/actividades/{actividad}', permission: ANY_OWNER }, visit => {
    // Removing it also sets back the contact's last contact date, through the listener in
    // talks.ts.
    activities.remove(openActivity(visit.user, visit.params.actividad).id)
    return { success: true }
  }),
]
