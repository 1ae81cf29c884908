/*
 * Lists the calls that have sound, and downloads or deletes that sound. A recording has no row of
 * its own: it is the audio field of a call, so deleting one clears the field and leaves the call
 * in the history. Download and deletion both start at recordingOf, which refuses a call without
 * audio.
 */
import { filtered } from '../../core/lists'
import { notFound } from '../../core/refusals'
import { page } from '../../core/replies'
import { del, get } from '../../core/routes'
import { removePrivate } from '../../core/storage'
import { privateFile } from '../../core/uploads'
import { answered, demandConnection } from '../centre/connection'
import { MAY } from '../permissions'
import { calls } from '../records'

const permission = MAY.manageRecordings
const MOST = 200

/** A recording is the sound of a call, and has its number. */
function recordingOf(id: string | undefined) {
  const call = calls.findOrFail(id)
  if (!call.audio) throw notFound()
  return { id: call.id, audio: call.audio }
}

export default [
  get('admin.central.recordings.index', { permission }, () =>
    page('callcentre/recordings/CentralRecordingsPage'),
  ),
  get(
    'admin.central.api.recordings',
    { permission },
    answered(({ query }) => {
      const found = filtered(calls.all(), {
        search: ['calleridname', 'src', 'dst', 'agente_nombre', 'uniqueid'],
        sort: '-calldate',
      })
      // A missing, unreadable or zero limit becomes 50; -3 becomes 1 and 1000 becomes 200.
      const limit = Math.min(MOST, Math.max(1, Number(query.limit) || 50))
      // Cuts after filtering, so calls without sound don't use up the limit.
      const recorded = found.filter(({ audio }) => audio !== null).slice(0, limit)
      return recorded.map(({ id, calleridname, uniqueid, billsec, src, dst, calldate }) => ({
        ...{ id, calleridname, uniqueid, src, dst, calldate },
        duration: billsec,
      }))
    }),
  ),
  get(
    'admin.central.recordings.download',
    { path: '/admin/central/recordings/{recording}/download', permission },
    async ({ params }) => {
      const { id, audio } = recordingOf(params.recording)
      demandConnection()
      const response = await privateFile(audio, `grabacion-${id}.wav`)
      // Changes only a leading inline and keeps the rest of the header, so that the browser saves
      // the file instead of playing it.
      const name = response.headers.get('Content-Disposition')?.replace(/^inline/, 'attachment')
      if (name) response.headers.set('Content-Disposition', name)
      return response
    },
  ),
  del(
    'admin.central.api.recordings.destroy',
    { path: '/admin/central/api/recordings/{recordingId}', permission },
    answered(({ params }) => {
      const { id, audio } = recordingOf(params.recordingId)
      calls.update(id, { audio: null })
      // Several calls may point to one file, so it goes only once no call anywhere does. The
      // update has to come first, or this call would still be found.
      if (!calls.everywhere.first({ audio })) removePrivate(audio)
    }),
  ),
]
