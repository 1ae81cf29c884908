import type { ReactNode } from 'react'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { sendAgain } from '@/offline/queue/replay'
import { remove } from '@/offline/queue/requestQueue'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'

/** The closing of a visit that waits on this device because the server said no. */
export const refusedClosing = (closing: QueuedRequest | undefined) =>
  closing?.failure?.refused ? closing : undefined

const whyRefused = ({ failure }: QueuedRequest) => Object.values(failure?.errors ?? {}).join(' ')

/** Asks before a refused closing goes, with its photos and signatures. */
async function discard(closing: QueuedRequest): Promise<void> {
  const isMeant = await ask({
    title: closing.hasLeft
      ? 'No sabemos si el cierre de esta visita está registrado'
      : 'El cierre de esta visita no está registrado',
    description: `${whyRefused(closing)} Si sigues, se pierde con sus fotos y firmas.`.trim(),
    confirmText: 'Descartar',
    cancelText: 'Conservarlo',
    variant: 'destructive',
  })
  if (isMeant) await remove(closing.id)
}

type RefusedClosingProps = {
  closing: QueuedRequest
  /** The way to correct it. */
  children?: ReactNode
}

/** Says that a visit isn't recorded, or may not be, why, and what can be done about it, in whatever state its record is by now. */
export const RefusedClosing = ({ closing, children }: RefusedClosingProps) => (
  <Alert tone="error">
    <p className="font-medium">
      {closing.hasLeft
        ? 'No sabemos si el servidor recibió el cierre de esta visita.'
        : 'El servidor no aceptó el cierre: esta visita no está registrada.'}
    </p>
    <p>{whyRefused(closing)}</p>
    <div className="mt-2 flex flex-wrap gap-2">
      {closing.hasLeft && (
        <Button variant="outline" onClick={() => void sendAgain(closing.id)}>
          Enviar de nuevo
        </Button>
      )}
      {children}
      <Button variant="ghost" onClick={() => void discard(closing)}>
        Descartar
      </Button>
    </div>
  </Alert>
)
