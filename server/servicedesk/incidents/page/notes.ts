/*
 * Lists an incident's history and lets notes be added, edited and removed. The list holds
 * activities of whatever kind, whereas editing and removing go through askedNote, which accepts
 * notes alone. The writing itself is left to addNote and changeNote, which receive the incident
 * along with the note.
 */
import { paginated } from '../../../core/lists'
import { notFound } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { del, get, post, put } from '../../../core/routes'
import { max, optional, required, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { activities, addNote, changeNote } from '../activities'
import { incidents } from '../records'

/** The newest first. */
export const historyOf = (incident: { id: number }) =>
  activities
    .where({ qpl_incidente_id: incident.id })
    .sort((one, other) => other.created_at.localeCompare(one.created_at) || other.id - one.id)

/**
 * A new note has no record to pass; an edit hands over the stored note, so that validation can set
 * the text sent against it.
 */
const readNote = (record?: { id: number }) =>
  validate(
    { descripcion: [required, max(5000)], tipo_predefinido: [optional, max(50)] },
    { labels: { descripcion: 'nota' }, record },
  )

function askedNote({ incidente, actividad }: Record<string, string>) {
  const incident = incidents.findOrFail(incidente)
  const note = activities.findOrFail(actividad)
  // Entries of another kind, such as a change of state, are answered as not found, and so is a
  // note reached through a different incident. This keeps the recorded events from being rewritten
  // as if they were notes.
  if (note.qpl_incidente_id !== incident.id || note.tipo !== 'comentario') throw notFound()
  return { incident, note }
}

const BASE = '/qpl/incidentes/{incidente}/actividades'
const ONE = { path: `${BASE}/{actividad}`, permission: MAY.editIncidents }

export default [
  get('qpl.incidentes.actividades.index', { path: BASE, permission: MAY.seeIncidents }, ({ params }) =>
    paginated(historyOf(incidents.findOrFail(params.incidente)), { size: 50 }),
  ),

  post(
    'qpl.incidentes.actividades.store',
    { path: BASE, permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const { descripcion, tipo_predefinido } = readNote()
      addNote(incident, user, descripcion, tipo_predefinido)
      return back().with({ success: 'Nota agregada' })
    },
  ),

  put('qpl.incidentes.actividades.update', ONE, ({ params }) => {
    const { incident, note } = askedNote(params)
    const { descripcion, tipo_predefinido } = readNote(note)
    changeNote(incident, note, descripcion, tipo_predefinido)
    return back().with({ success: 'Nota actualizada' })
  }),

  del('qpl.incidentes.actividades.delete', ONE, ({ params }) => {
    const { incident, note } = askedNote(params)
    // Leaving out the text is what makes this a removal instead of an edit.
    changeNote(incident, note)
    return back().with({ success: 'Nota eliminada' })
  }),
]
