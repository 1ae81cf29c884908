import { useEffect } from 'react'
import { sendAgain } from '@/offline/queue/replay'
import { remove } from '@/offline/queue/requestQueue'
import { useBusy } from '@/shell/forms/useBusy'
import type { QueuedStep } from '@/shell/visits/queuedVisit'
import type { Step } from '@/shell/visits/visitedRecord'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

const NAMES: Record<Step, string> = { take: 'tu salida', arrive: 'tu llegada', close: 'el cierre' }

type RefusedStepProps = QueuedStep & {
  /** The server's own record says that it has come so far: then it did arrive. */
  isThere: boolean
}

/** Of a step before the closing: that the server refused it, or that nobody knows whether it arrived, and the way on. */
export function RefusedStep({ step, request, isThere }: RefusedStepProps) {
  const { id, failure, hasLeft = false } = request
  const { busy, run } = useBusy()
  const isSettled = hasLeft && isThere
  useEffect(() => {
    if (isSettled) void remove(id)
  }, [isSettled, id])
  if (isSettled) return null
  return (
    <Alert tone={hasLeft ? 'warning' : 'error'}>
      <p className="font-medium">
        {hasLeft
          ? `No sabemos si el servidor recibió ${NAMES[step]}.`
          : `El servidor no aceptó un paso: ${NAMES[step]}.`}
      </p>
      <p>
        {hasLeft
          ? 'La respuesta no llegó a este teléfono. Puedes enviarla otra vez.'
          : Object.values(failure?.errors ?? {}).join(' ')}
      </p>
      {hasLeft && (
        <Button
          variant="outline"
          className="mt-2"
          disabled={busy}
          onClick={() => void run(() => sendAgain(id))}
        >
          Enviar de nuevo
        </Button>
      )}
    </Alert>
  )
}
