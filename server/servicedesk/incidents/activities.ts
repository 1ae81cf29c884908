import { fullName } from '@/lib/people'
import type { IncidentActivity } from '@/servicedesk/model/incident'
import { inOneParagraph } from '@/servicedesk/model/notes'
import { now } from '../../core/clock'
import { collection } from '../../core/records'
import type { StaffUser } from '../../core/staff'
import { type Incident, incidents } from './records'

type Activity = Omit<IncidentActivity, 'created_at'> & {
  qpl_incidente_id: number
  usuario_id?: number | null
  tipo_predefinido?: string | null
}

/** What was done to incidents, and by whom. */
export const activities = collection<Activity>('qpl_actividades')

type Author = Pick<StaffUser, 'id' | 'nombre' | 'apellido'>

/** `tipo` is "cambio_estado", "cambio_asignacion", "adjunto" or what else there is to tell. */
export const recordActivity = (incident: { id: number }, author: Author, tipo: string, descripcion: string) =>
  activities.create({
    qpl_incidente_id: incident.id,
    usuario_id: author.id,
    usuario: { nombre: fullName(author) },
    tipo,
    descripcion,
  })

const stamp = new Intl.DateTimeFormat('es-CL', {
  timeZone: 'America/Santiago',
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
})

/** `[07/03/2025 14:20 - Felipe Contreras] The merchant opens at ten.` No hyphen may stand in the time. */
export function noteText(author: Author, text: string, at = now()): string {
  const time = stamp.format(at).replace(',', '').replaceAll('-', '/')
  return `[${time} - ${fullName(author)}] ${inOneParagraph(text)}`
}

/** Adds an internal note to an incident: one paragraph of its notes, and an entry of its history. */
export function addNote(incident: Incident, author: Author, text: string, tipo_predefinido?: string | null) {
  const comentarios = [incident.comentarios, noteText(author, text)].filter(Boolean).join('\n\n')
  incidents.update(incident.id, { comentarios })
  const activity = recordActivity(incident, author, 'comentario', text.trim())
  return tipo_predefinido ? activities.update(activity.id, { tipo_predefinido }) : activity
}

/** Writes a note anew, in the history and among the incident's notes; without a text it goes. */
export function changeNote(
  incident: Incident,
  note: Activity,
  text?: string,
  tipo_predefinido?: string | null,
) {
  const author = ` - ${note.usuario?.nombre}] `
  const paragraphs = (incident.comentarios ?? '').split('\n\n')
  const place = paragraphs.findLastIndex(paragraph => {
    const words = paragraph.indexOf(author) + author.length
    return paragraph.includes(author) && paragraph.slice(words) === inOneParagraph(note.descripcion)
  })
  if (place >= 0) {
    const head = paragraphs[place]!.slice(0, paragraphs[place]!.indexOf(author) + author.length)
    paragraphs.splice(place, 1, ...(text === undefined ? [] : [head + inOneParagraph(text)]))
  }
  incidents.update(incident.id, { comentarios: paragraphs.join('\n\n') || null })
  if (text === undefined) activities.remove(note.id)
  else activities.update(note.id, { descripcion: text.trim(), tipo_predefinido })
}
