/*
 * Shows a call as a modal dialog, drawn from the view it is given. The estado picks the colours
 * from LOOKS, the caption from STATUS or the error, and the buttons: closing for a call that is
 * over, hanging up for one that isn't, and hiding as well for an incoming one that still rings.
 * Hanging up goes to onColgar and putting away to onCerrar; the dialog goes when its parent stops
 * rendering it or the view turns idle.
 */
import { AlertDialog } from '@base-ui/react/alert-dialog'
import clsx from 'clsx'
import { PhoneOff, UserRound } from 'lucide-react'
import { useRef, useState } from 'react'
import { type CallState, type CallView, isOver, partyOf, type ShownCall } from '@/messaging/calls/callView'
import { Button } from '@/ui/Button'

type OverlayProps = Omit<CallView, 'duracion'> & {
  /**
   * Compared with 00:00 below to leave out a zero duration after the call, so that literal must
   * match the format of the text passed in.
   */
  duracionFormateada: string
  onColgar: () => void
  onCerrar: () => void
}

/** The agent's call, in front of everything else. The sound is on his phone. */
export function WhatsAppCallOverlay({
  estado,
  llamadaActiva,
  duracionFormateada,
  error,
  onColgar,
  onCerrar,
}: OverlayProps) {
  const surface = useRef<HTMLDivElement>(null)
  // Beyond this line estado can't be idle, which the types of Picture and Status demand. The ref
  // stands above it because hooks must run on every render.
  if (estado === 'idle' || !llamadaActiva) return null
  // For a caller without a name, partyOf gives the number as the name and leaves number empty, so
  // it isn't shown twice.
  const { name, number, initials } = partyOf(llamadaActiva)
  const hasEnded = isOver({ estado })
  // It rings for all agents: whoever can't take it puts it aside on his screen alone.
  const isForAll = estado === 'ringing' && llamadaActiva.direction === 'inbound'
  // The dialog is held open, and a request to close it, as by Escape, comes in as isOpen false.
  // Only a call that rings for all passes it on to onCerrar; for the others !isForAll is true and
  // stops the chain, so the agent's own call can't vanish by a stray key.
  return (
    <AlertDialog.Root open onOpenChange={isOpen => isOpen || !isForAll || onCerrar()}>
      <AlertDialog.Portal>
        <AlertDialog.Backdrop className="backdrop z-60 bg-black/70!" />
        <AlertDialog.Popup
          ref={surface}
          // Whoever is typing as a customer calls must not end the call with the next space.
          initialFocus={surface}
          className="floating fixed top-1/2 left-1/2 z-60 flex w-92 max-w-[calc(100vw-1.5rem)] -translate-1/2 flex-col items-center gap-1 rounded-lg px-4 py-7 text-center"
        >
          <p className="font-medium text-muted-foreground">WhatsApp Voice</p>
          <Picture estado={estado} src={llamadaActiva.contactAvatar} initials={initials} />
          <AlertDialog.Title className="wrap-anywhere font-semibold text-lg">{name}</AlertDialog.Title>
          {number && <p className="text-muted-foreground tabular-nums">+{number}</p>}
          <Status estado={estado} direction={llamadaActiva.direction} error={error} />
          {estado === 'connected' && duracionFormateada && (
            <p role="timer" className="mt-1 font-semibold text-4xl tabular-nums">
              {duracionFormateada}
            </p>
          )}
          {estado === 'ended' && duracionFormateada && duracionFormateada !== '00:00' && (
            <p className="text-muted-foreground tabular-nums">Duración: {duracionFormateada}</p>
          )}
          {hasEnded ? (
            <Button variant="outline" className="mt-5" onClick={onCerrar}>
              Cerrar
            </Button>
          ) : (
            <>
              <AlertDialog.Description className="mt-3 text-muted-foreground text-xs">
                El audio se transmite por WhatsApp Business.
                <br />
                Usa la app WhatsApp en tu dispositivo para hablar.
              </AlertDialog.Description>
              <Button
                variant="destructive"
                className="mt-5 size-14! rounded-full! p-0! [&>svg]:size-6"
                aria-label="Finalizar llamada"
                title="Finalizar llamada"
                onClick={onColgar}
              >
                <PhoneOff />
              </Button>
              {isForAll && (
                <Button variant="ghost" className="mt-3" onClick={onCerrar}>
                  Ocultar en esta pantalla
                </Button>
              )}
            </>
          )}
        </AlertDialog.Popup>
      </AlertDialog.Portal>
    </AlertDialog.Root>
  )
}

/**
 * There is no entry for idle, as nothing is drawn then. The Record type makes a new call state
 * without a look a type error.
 */
const LOOKS: Record<Exclude<CallState, 'idle'>, string> = {
  // The same in both themes: white letters stand on them.
  calling: 'bg-[hsl(158_75%_32%)] text-white',
  ringing: 'bg-[hsl(158_75%_32%)] text-white',
  connected: 'bg-[hsl(158_80%_24%)] text-white',
  ended: 'bg-muted text-muted-foreground',
  failed: 'bg-[hsl(0_65%_45%)] text-white',
}

/**
 * The states before an answer share the rings round the picture and the jumping dots in the status
 * line.
 */
const isWaiting = (estado: CallState) => estado === 'calling' || estado === 'ringing'

type PictureProps = { estado: Exclude<CallState, 'idle'>; src: string | null; initials: string }

function Picture({ estado, src, initials }: PictureProps) {
  // After a load error the initials, or the icon where there are none, stand in for as long as the
  // picture is mounted.
  const [isBroken, setBroken] = useState(false)
  // The rings come first in the markup and the disc after them. The disc needs its relative
  // position: the rings are absolutely placed and would otherwise be painted over it. The second
  // ring starts 600ms into the two seconds of the first, so that they follow each other.
  return (
    <div className="relative my-8 size-24">
      {isWaiting(estado) &&
        ['', '[animation-delay:600ms]'].map(delay => (
          <span
            key={delay}
            aria-hidden
            className={clsx(
              'absolute inset-0 rounded-full bg-success/40 motion-safe:animate-[ping_2s_ease-out_infinite]',
              delay,
            )}
          />
        ))}
      {estado === 'connected' && (
        <span
          aria-hidden
          className="absolute -inset-2 rounded-full bg-success/40 motion-safe:animate-pulse"
        />
      )}
      <span
        className={clsx(
          'relative flex size-full items-center justify-center overflow-hidden rounded-full font-semibold text-3xl transition-colors [&>svg]:size-10',
          LOOKS[estado],
        )}
      >
        {src && !isBroken ? (
          <img src={src} alt="" className="size-full object-cover" onError={() => setBroken(true)} />
        ) : (
          initials || <UserRound aria-hidden />
        )}
      </span>
    </div>
  )
}

/**
 * A failed call has no caption here, since it shows its error. The one for ringing is worded for
 * an outgoing call.
 */
const STATUS: Record<Exclude<CallState, 'idle' | 'failed'>, string> = {
  calling: 'Iniciando llamada...',
  ringing: 'Llamando...',
  connected: 'En llamada',
  ended: 'Llamada finalizada',
}

type StatusProps = {
  estado: Exclude<CallState, 'idle'>
  /**
   * Matters only while it rings, to tell an incoming call from one that the agent placed.
   */
  direction: ShownCall['direction']
  error: string | null
}

function Status({ estado, direction, error }: StatusProps) {
  const isIncoming = estado === 'ringing' && direction === 'inbound'
  // Failure is settled first, which leaves STATUS only states that it has. Ringing gives "Llamada
  // entrante..." for inbound and "Llamando..." for outbound; failed with a null error gives
  // "Llamada fallida".
  const text =
    estado === 'failed' ? error || 'Llamada fallida' : isIncoming ? 'Llamada entrante...' : STATUS[estado]
  // The status role makes screen readers announce each new caption; the dots are decoration and
  // hidden from them.
  return (
    <p
      role="status"
      className={clsx(
        'flex items-center justify-center gap-2 font-medium',
        estado === 'failed'
          ? 'text-error-ink'
          : estado === 'ended'
            ? 'text-muted-foreground'
            : 'text-success-ink',
      )}
    >
      {isWaiting(estado) ? (
        <span className="flex gap-0.5" aria-hidden>
          {['0ms', '150ms', '300ms'].map(delay => (
            <span
              key={delay}
              className="size-1.5 rounded-full bg-success motion-safe:animate-bounce"
              style={{ animationDelay: delay }}
            />
          ))}
        </span>
      ) : (
        estado !== 'ended' && (
          <span
            aria-hidden
            className={clsx('size-2 rounded-full', estado === 'failed' ? 'bg-error' : 'bg-success')}
          />
        )
      )}
      {text}
    </p>
  )
}
