import { useWholeQueue } from '@/offline/queue/useQueuedRequests'
import { Alert } from '@/ui/Alert'

/** For the sign-in page: after a night without a connection nobody should take the work of the day before for lost. */
export function WorkAwaitingSignIn() {
  const waiting = useWholeQueue().filter(({ user, failure }) => user !== null && !failure?.refused).length
  if (waiting === 0) return null
  return (
    <Alert className="mb-6">
      {waiting === 1
        ? 'Una operación sigue guardada en este dispositivo. Saldrá cuando vuelva a entrar quien la hizo.'
        : `${waiting} operaciones siguen guardadas en este dispositivo. Saldrán cuando vuelva a entrar quien las hizo.`}{' '}
      Si le cerraron la cuenta, la oficina puede activarla otra vez para recibir lo que falta.
    </Alert>
  )
}
