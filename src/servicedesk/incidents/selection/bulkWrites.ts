/*
 * Deletes incidents, one or many, and sets or takes back the rendido mark on many. Deleting checks
 * the connection, asks the user, checks again and only then writes; marking writes without a
 * question. The bulk functions return undefined when nothing was sent and otherwise the outcome of
 * the write, while the single delete boils it down to a boolean.
 */
import { counted } from '@/lib/format'
import { isDone, judgedWrite, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { tellOutcome, write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { appToast } from '@/ui/toast'

/**
 * Tells the user as well, so callers can leave without a message of their own. When
 * navigator.onLine is true, that still doesn't prove the server can be reached.
 */
const isOffline = () => {
  if (navigator.onLine) return false
  appToast.error('No se puede eliminar en modo offline.')
  return true
}

/** Asks before. Nothing where they are meant to stay. */
export async function deleteIncidents(incidente_ids: number[]): Promise<WriteOutcome | undefined> {
  if (isOffline()) return undefined
  const isSure = await ask({
    title: '⚠️ Eliminar incidentes',
    description: `¿Está seguro que desea ELIMINAR PERMANENTEMENTE ${counted(incidente_ids.length, 'incidente')}? Esta acción no se puede deshacer.`,
    variant: 'destructive',
    confirmText: 'Eliminar',
  })
  // The connection may have gone while the question stood there.
  if (!isSure || isOffline()) return undefined
  return write('POST', route('qpl.incidentes.bulk.eliminar'), { incidente_ids }, { preserveScroll: true })
}

/**
 * False covers a missing connection, a declined question and a write that isDone doesn't accept
 * alike.
 */
export async function deleteIncident({ id, incidente }: { id: number; incidente: string }): Promise<boolean> {
  if (isOffline()) return false
  const isSure = await ask({
    title: `¿Eliminar el incidente ${incidente}?`,
    variant: 'destructive',
    confirmText: 'Eliminar',
  })
  if (!isSure || isOffline()) return false
  return isDone(await write('DELETE', route('qpl.incidentes.destroy', id), {}, { preserveScroll: true }))
}

/** Accounted for with the acquirer, or not. */
export async function markRendido(
  incidente_ids: number[],
  rendido: boolean,
): Promise<WriteOutcome | undefined> {
  // Stops before the loading message appears, and no request goes out.
  if (!incidente_ids.length) {
    appToast.warning('Selección vacía', 'Por favor selecciona al menos un incidente')
    return undefined
  }
  const state = rendido ? 'rendidos' : 'no rendidos'
  const outcome = await tellOutcome(
    { loading: `Marcando ${counted(incidente_ids.length, 'incidente')} como ${state}...` },
    () =>
      judgedWrite(
        'POST',
        route('qpl.incidentes.bulk.marcar-rendido'),
        { incidente_ids, rendido },
        { preserveScroll: true, silent: true },
      ),
    // Told below, all at once.
    () => true,
  )
  // A refusal already told elsewhere is not repeated; otherwise its messages are joined by commas
  // into one toast.
  if (outcome.kind === 'refused' && !outcome.isTold) {
    appToast.error('Error al marcar rendidos', Object.values(outcome.errors).join(', '))
  }
  return outcome
}
