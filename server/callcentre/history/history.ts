/*
 * Serves the page of past calls, streams the sound of one call, and brings newly ended calls into
 * the history. A call waits in endedCalls until the sync route copies it into calls, which is
 * where the page and the streaming route look. All three routes ask for the same permission.
 */
import { filtered, linked, sentFilters } from '../../core/lists'
import { notFound } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { privateFile } from '../../core/uploads'
import { answered, demandConnection, noteSync } from '../centre/connection'
import { MAY } from '../permissions'
import { type Call, calls, endedCalls } from '../records'

const permission = MAY.seeHistory

export default [
  get('admin.central.cdr.index', { permission }, () => {
    const found = filtered(calls.all(), {
      sort: '-calldate',
      search: ['src', 'dst', 'agente_nombre'],
      filters: ['disposition'],
      days: { calldate: ['fecha_inicio', 'fecha_fin'] },
    })
    const { data, ...place } = linked(found)
    return page('callcentre/history/CentralCdrPage', {
      llamadas: { ...place, data: data.map(shown) },
      filters: sentFilters(),
    })
  }),
  get(
    'admin.central.cdr.streaming',
    { path: '/admin/central/cdr/{llamadaId}/streaming', permission },
    ({ params }) => {
      const { id, audio } = calls.findOrFail(params.llamadaId)
      demandConnection()
      if (!audio) throw notFound('Esta llamada no tiene grabación.')
      return privateFile(audio, `llamada-${id}.wav`)
    },
  ),
  post(
    'admin.central.cdr.sync',
    { permission },
    answered(() => {
      // Works on a copy of the list, so that removing rows in the loop can't disturb it and its
      // length still counts them at the end.
      const fresh = [...endedCalls.all()]
      for (const { id, created_at: _, updated_at: __, ...call } of fresh) {
        calls.create(call)
        endedCalls.remove(id)
      }
      noteSync()
      return { nuevas: fresh.length }
    }),
  ),
]

/**
 * Picks the fields by name, so the place of the sound in audio stays on the server.
 */
const shown = ({
  id,
  calldate,
  src,
  dst,
  agente_nombre,
  disposition,
  duration,
  billsec,
  uniqueid,
}: Call) => ({
  ...{ id, calldate, src, dst, agente_nombre, disposition, duration, billsec, uniqueid },
  recording_url: null,
})
