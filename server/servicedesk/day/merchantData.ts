/*
 * Lets those who work on an incident correct its address, add a contact to its merchant or agree a
 * time for a visit. Each handler first gets the incident through editedIncident or
 * visitedIncident, which throw if it isn't the user's to touch. What was sent is checked next, and
 * writing comes last, so a refused request leaves the records as they were.
 */
import { samePhone } from '@/lib/phones'
import { VISIT_DAYS } from '@/servicedesk/model/incident'
import { invalid, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { post } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import {
  email,
  integer,
  list,
  matches,
  max,
  oneOf,
  optional,
  required,
  validate,
} from '../../core/validation'
import { agreedIn } from '../incidents/agreedWindows'
import { windowFor } from '../incidents/page/visitWindows'
import { type Incident, incidents } from '../incidents/records'
import { sentAddress } from '../incidents/sentAddress'
import { contactsOf, merchantContacts } from '../merchants/records'
import { MAY } from '../permissions'
import { fieldTasks } from '../tasks/fieldTasks'

/** The incident, for whoever visits its merchant; also a task of it may have sent him there. */
function visitedIncident(user: StaffUser, id: string | undefined): Incident {
  const incident = incidents.findOrFail(id)
  // The state of the task isn't asked: a finished task of this incident still lets its technician
  // in.
  const visits =
    incident.tecnico_qpl_id === user.id ||
    fieldTasks.where({ qpl_incidente_id: incident.id, tecnico_id: user.id }).length > 0
  if (visits) return incident
  throw refused(`El incidente ${incident.incidente} está asignado a otro técnico.`)
}

/**
 * Either of the two editing permissions opens an incident whoever it is assigned to. Without them
 * the user has to be its technician or have a task of it, as for the other two routes.
 */
function editedIncident(user: StaffUser, id: string | undefined): Incident {
  const may = permissionsOf(user)
  return may.includes(MAY.editEquipment) || may.includes(MAY.editIncidents)
    ? incidents.findOrFail(id)
    : visitedIncident(user, id)
}

const text = [optional, max(255)] as const
const needed = [required, max(255)] as const
/**
 * Hours need two digits and seconds may be left out: 09:30 and 09:30:00 pass, 9:30 and 24:00
 * don't. The fixed width is what lets the handler below compare times as plain text.
 */
const time = [required, matches(/^([01]\d|2[0-3]):[0-5]\d(:[0-5]\d)?$/)] as const

export default [
  post(
    'qpl.mi-panel.actualizar-direccion',
    { path: '{incidente}', permission: [MAY.work, MAY.editEquipment, MAY.editIncidents] },
    ({ user, params }) => {
      const incident = editedIncident(user, params.incidente)
      incidents.update(incident.id, sentAddress(incident))
      return back()
    },
  ),

  post('qpl.mi-panel.agregar-contacto', { path: '{incidente}', permission: MAY.work }, ({ user, params }) => {
    const incident = visitedIncident(user, params.incidente)
    const person = validate(
      {
        contacto: needed,
        telefono: [optional, max(30)],
        email: [optional, email, max(255)],
        cargo: text,
      },
      { labels: { contacto: 'nombre', telefono: 'teléfono' } },
    )
    // The search covers the contacts of the incident's merchant and leaves it to samePhone to say
    // which numbers are equal. It has to run before the new contact is created, or that contact
    // would find itself.
    const known = contactsOf(incident).find(({ telefono }) => samePhone(telefono, person.telefono))
    if (known) throw invalid({ telefono: `Este teléfono ya es de ${known.contacto}.` })
    const { codigo_comercio } = incident
    // The contact is stored under the merchant's code and not under the incident. Its phone
    // doubles as the WhatsApp number, and it counts as validated from the start.
    merchantContacts.create({
      ...person,
      codigo_comercio,
      whatsapp: person.telefono,
      validacion: 'validado',
    })
    return back()
  }),

  post(
    'qpl.mi-panel.agregar-agendamiento',
    { path: '{incidente}', permission: MAY.work },
    ({ user, params }) => {
      const incident = visitedIncident(user, params.incidente)
      const { numero_fecha, fecha, dias_semana, hora_inicio, hora_fin, reemplaza } = validate(
        {
          numero_fecha: [required, integer],
          fecha: [optional, matches(/^\d{4}-\d\d-\d\d$/)],
          dias_semana: [optional, list],
          'dias_semana.*': [oneOf(...VISIT_DAYS)],
          hora_inicio: time,
          hora_fin: time,
          reemplaza: [optional],
        },
        { labels: { hora_inicio: 'hora de inicio', hora_fin: 'hora de término' } },
      )
      // A date wins over weekdays. Filtering VISIT_DAYS instead of the sent list gives the names
      // in a fixed order and without repeats: if A stands before B there, a sent B, A, B becomes
      // "A,B". With no date and no days the text is empty and the next line refuses it.
      const day = fecha || VISIT_DAYS.filter(name => dias_semana?.includes(name)).join(',')
      if (!day) throw invalid({ fecha: 'Indica una fecha o los días de la semana.' })
      // Compared as text: 14:00 to 09:30 is refused, and so is 10:00 to 10:00. A window therefore
      // can't run past midnight.
      if (hora_fin <= hora_inicio) {
        throw invalid({ hora_fin: 'La hora de término tiene que ser posterior a la de inicio.' })
      }
      // The number and reemplaza first settle which window is meant; only then can agreedIn work
      // out the fields that the update writes.
      const wanted = windowFor(incident, numero_fecha, reemplaza)
      const { windows } = agreedIn(incident, wanted, { fecha: day, hora_inicio, hora_fin })
      incidents.update(incident.id, windows)
      return back()
    },
  ),
]
