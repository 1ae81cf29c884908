import { type AttendanceMarkKind, MARKS } from '@/hr/model/attendance'
import type { GeoPosition } from '@/lib/device/position'
import { knowsRepeatedWrites } from '@/offline/queue/currentUser'
import { amend, append, remove } from '@/offline/queue/requestQueue'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { write } from '@/shell/forms/write'

export type MarkDraft = {
  tipo: AttendanceMarkKind
  photo: File
  /** Made ready while its person looks at it. */
  small: Promise<File>
  /** The server knows a second try by it. */
  key: string
  /** Asked for while the photo is being looked at. */
  place: Promise<GeoPosition | null>
}

/** What becomes of it if the page closes before the answer comes. */
const UNSURE = {
  hasLeft: true,
  failure: {
    refused: true,
    errors: { error: 'Revisa si quedó registrada antes de enviarla otra vez.' },
  },
}

/** So long without an answer, and the mark waits on the phone instead. */
const PATIENCE_MS = 15_000

/**
 * Sends a mark with its place. From the press on it lies on the device, with its time: the position may take long, and
 * the phone may close the page meanwhile.
 */
export async function sendMark(
  { tipo, small, key, place }: MarkDraft,
  punto: string | undefined,
): Promise<WriteOutcome> {
  const madeAt = new Date().toISOString()
  const headers = { 'X-Made-At': madeAt }
  const url = route('mi-panel.mi-asistencia.marcar')
  const { label } = MARKS[tipo]
  const queuedAs = { title: `Asistencia: ${label}`, href: route('mi-panel.mi-asistencia.index') }
  const foto = await small
  const dataAt = (found: GeoPosition | null) => ({
    tipo,
    foto,
    latitud: found?.latitude ?? '',
    longitud: found?.longitude ?? '',
    precision: found?.accuracy ?? '',
    punto: punto ?? '',
  })
  const keep = (found: GeoPosition | null) =>
    append({
      url,
      method: 'POST',
      data: dataAt(found),
      headers: { 'Idempotency-Key': key, ...headers },
      queuedAs,
      // A device without room can still send it.
    }).catch(() => undefined)

  let kept = await keep(null)
  const found = await place
  if (found) {
    const complete = await keep(found)
    if (kept && complete) await remove(kept)
    kept = complete ?? kept
  }
  // From here it goes out: only a server that knows its key takes a second try as the same one.
  if (kept && !knowsRepeatedWrites()) await amend(kept, UNSURE)
  const outcome = await write('POST', url, dataAt(found), {
    key,
    headers,
    patience: PATIENCE_MS,
    failed: `No se registró la marca "${label}"`,
    waiting: `${label}: guardada en este dispositivo`,
    queuedAs,
  })
  const isAnswered = outcome.kind === 'recorded' || outcome.kind === 'refused'
  // Without a connection, or a session, it was queued once more.
  const isTwice = 'id' in outcome && outcome.id !== undefined && outcome.id !== kept
  if (kept && (isAnswered || isTwice)) await remove(kept)
  return outcome
}
