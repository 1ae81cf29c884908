/*
 * Adds files to an incident and removes them again. The content goes to private storage and a
 * record in `attachments` keeps its path, so the two must be created and deleted together. Both
 * routes need the permission to edit incidents, and both finish by writing an activity and
 * touching the incident.
 */
import { collection, type Stored } from '../../../core/records'
import { notFound } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { del, post } from '../../../core/routes'
import { removePrivate, storePrivate } from '../../../core/storage'
import { file, max, required, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { recordActivity } from '../activities'
import { incidents, touch } from '../records'

type Attachment = Stored & { qpl_incidente_id: number; nombre: string; path: string; tamano: number }

export const attachments = collection<Attachment>('qpl_adjuntos')

const BASE = '/qpl/incidentes/{incidente}/adjuntos'
const MAX_KB = 10_240

export default [
  post(
    'qpl.incidentes.adjuntos.upload',
    { path: BASE, permission: MAY.editIncidents },
    async ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const { archivo } = validate({ archivo: [required, file, max(MAX_KB)] })
      // Storing comes first because the record needs the path it returns. If storing fails, no
      // record is left pointing to nothing.
      const path = await storePrivate(archivo, 'incidentes')
      attachments.create({ qpl_incidente_id: incident.id, nombre: archivo.name, path, tamano: archivo.size })
      recordActivity(incident, user, 'adjunto', `Archivo agregado: ${archivo.name}`)
      touch(incident)
      return back().with({ success: 'Archivo agregado' })
    },
  ),

  del(
    'qpl.incidentes.adjuntos.delete',
    { path: `${BASE}/{adjunto}`, permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const { id, nombre, path, qpl_incidente_id } = attachments.findOrFail(params.adjunto)
      // The attachment's id comes from the URL and could belong to another incident. Such a pair
      // is answered as not found.
      if (qpl_incidente_id !== incident.id) throw notFound()
      // The name and path were read out beforehand, since the steps after the removal still need
      // them.
      attachments.remove(id)
      removePrivate(path)
      recordActivity(incident, user, 'adjunto', `Archivo eliminado: ${nombre}`)
      touch(incident)
      return back().with({ success: 'Archivo eliminado' })
    },
  ),
]
