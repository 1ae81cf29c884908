/*
 * Renders the call state it is handed as a modal dialog: nothing while idle, a card in the middle
 * while ringing, calling or connecting, and the full screen once connected. `Content` picks the
 * part for the state, and the parts read data and callbacks from the same `webrtc` object. A press
 * only calls one of its methods; what is shown changes when a new state comes down. Streams get to
 * their elements through `attach`, with the voice played by one hidden element and the pictures
 * muted.
 */
import { AlertDialog } from '@base-ui/react/alert-dialog'
import clsx from 'clsx'
import {
  LoaderCircle,
  Mic,
  MicOff,
  Monitor,
  MonitorOff,
  Phone,
  PhoneOff,
  Video,
  VideoOff,
} from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { CallControlButton } from '@/messaging/calls/CallControlButton'
import type { WebRTCCallState } from '@/messaging/calls/callState'
import { clock } from '@/messaging/calls/callView'
import { getInitials } from '@/messaging/thread/chatHelpers'
import { Button } from '@/ui/Button'

type PartProps = { webrtc: WebRTCCallState }

/** The call in front of everything else, from its first ring to its end. */
export function CallOverlay({ webrtc }: PartProps) {
  const surface = useRef<HTMLDivElement>(null)
  const { estado } = webrtc
  // Idle is the only way to close it: `open` is fixed and `onOpenChange` does nothing, so Escape
  // leaves the dialog standing.
  if (estado === 'idle') return null
  // That leaves `connected`, which takes the whole screen.
  const isCard = estado === 'ringing' || estado === 'calling' || estado === 'connecting'
  return (
    <AlertDialog.Root open onOpenChange={() => undefined}>
      <AlertDialog.Portal>
        <AlertDialog.Backdrop className="backdrop z-60 bg-black/70! backdrop-blur-sm" />
        <AlertDialog.Popup
          ref={surface}
          // Whoever is typing as somebody calls must neither answer nor hang up with the next space.
          initialFocus={surface}
          className={clsx(
            'fixed z-60 outline-none',
            isCard
              ? 'floating top-1/2 left-1/2 flex w-88 max-w-[calc(100vw-1.5rem)] -translate-1/2 flex-col items-center gap-1 rounded-lg px-4 py-8 text-center'
              : 'inset-0 flex flex-col bg-black text-white',
          )}
        >
          <Content webrtc={webrtc} />
        </AlertDialog.Popup>
      </AlertDialog.Portal>
    </AlertDialog.Root>
  )
}

/**
 * `connected` falls through to `InCall`; `idle` doesn't get here, because the overlay has returned
 * before.
 */
function Content({ webrtc }: PartProps) {
  if (webrtc.estado === 'ringing') return <Ringing webrtc={webrtc} />
  if (webrtc.estado === 'calling') return <Calling webrtc={webrtc} />
  if (webrtc.estado === 'connecting') return <Connecting webrtc={webrtc} />
  return <InCall webrtc={webrtc} />
}

/**
 * `ChatCall` ignores both answers once the state has left `ringing`, so a double press counts
 * once.
 */
function Ringing({ webrtc }: PartProps) {
  const { llamadaEntrante, tipoLlamada, errorLlamada, aceptarLlamada, rechazarLlamada } = webrtc
  // `||` also replaces an empty name, which `??` would let through as a blank title.
  const name = llamadaEntrante?.caller.nombre || 'Usuario'
  return (
    <>
      <Portrait ring="motion-safe:animate-ping">{getInitials(name)}</Portrait>
      <AlertDialog.Title className="wrap-anywhere font-semibold text-lg">{name}</AlertDialog.Title>
      <AlertDialog.Description className="text-muted-foreground">
        {tipoLlamada === 'video' ? 'Videollamada entrante...' : 'Llamada de audio entrante...'}
      </AlertDialog.Description>
      <Complaint>{errorLlamada}</Complaint>
      <div className="mt-6 flex gap-10">
        <RoundButton variant="destructive" label="Rechazar" icon={<PhoneOff />} onClick={rechazarLlamada} />
        <RoundButton variant="success" label="Contestar" icon={<Phone />} onClick={aceptarLlamada} />
      </div>
    </>
  )
}

/**
 * Names nobody: `ChatCall` fills `llamadaEntrante` only for incoming calls, so here it is null.
 */
function Calling({ webrtc }: PartProps) {
  const { tipoLlamada, errorLlamada, finalizarLlamada } = webrtc
  return (
    <>
      <Portrait ring="motion-safe:animate-[pulse_3s_ease-in-out_infinite]">
        {tipoLlamada === 'video' ? <Video aria-hidden /> : <Phone aria-hidden />}
      </Portrait>
      <AlertDialog.Title className="font-semibold text-lg">Llamando...</AlertDialog.Title>
      <AlertDialog.Description className="text-muted-foreground">Esperando respuesta</AlertDialog.Description>
      <Complaint>{errorLlamada}</Complaint>
      <div className="mt-6">
        <RoundButton variant="destructive" label="Colgar" icon={<PhoneOff />} onClick={finalizarLlamada} />
      </div>
    </>
  )
}

/**
 * Both sides pass through here. Whoever accepted may still be asked for the microphone at this
 * point, while a caller opened it before the server was told of the call.
 */
const Connecting = ({ webrtc }: PartProps) => (
  <>
    <LoaderCircle className="my-4 size-10 animate-spin text-primary" aria-hidden />
    <AlertDialog.Title className="font-semibold text-lg">Conectando...</AlertDialog.Title>
    {/* Not where "Contestar" was: its second tap would end the call. */}
    <Button variant="destructive" size="small" className="mt-4 mb-8" onClick={webrtc.finalizarLlamada}>
      Cancelar
    </Button>
  </>
)

/**
 * `ring` brings only the animation. The layer under the content is there without it, and that is
 * what people who asked for less motion see.
 */
const Portrait = ({ ring, children }: { ring: string; children: ReactNode }) => (
  <span className="relative mb-5 size-24">
    <span aria-hidden className={clsx('absolute inset-0 rounded-full bg-primary/30', ring)} />
    <span className="relative flex size-full items-center justify-center rounded-full bg-primary-soft font-semibold text-3xl text-primary-ink [&>svg]:size-9">
      {children}
    </span>
  </span>
)

/**
 * Null or an empty text renders nothing, so no empty alert is announced.
 */
const Complaint = ({ children }: { children: ReactNode }) =>
  children && (
    <p role="alert" className="text-error-ink">
      {children}
    </p>
  )

type RoundButtonProps = {
  variant: 'destructive' | 'success'
  label: string
  icon: ReactNode
  onClick: () => void
}

/**
 * The icon is its only content, so `label` has to serve as its name and as its tooltip. The
 * important marks win over the size, rounding and padding of the shared button.
 */
const RoundButton = ({ variant, label, icon, onClick }: RoundButtonProps) => (
  <Button
    variant={variant}
    className="size-14! rounded-full! p-0! [&>svg]:size-6"
    aria-label={label}
    title={label}
    onClick={onClick}
  >
    {icon}
  </Button>
)

/**
 * The large place goes to the own screen first, then to the other side's picture, then to a
 * placeholder. If both share their screens in an audio call, the own one is large and the other
 * moves to the upper corner. The placeholder has its own timer and the second one shows in all
 * other cases, so there is exactly one.
 */
function InCall({ webrtc }: PartProps) {
  const { tipoLlamada, localStream, remoteStream, screenStream, duracion } = webrtc
  // Goes by the kind of the call, not by its tracks: a video call without a camera keeps its small
  // own picture and its camera switch.
  const isVideo = tipoLlamada === 'video'
  // A video call has the picture element even before a picture arrives. An audio call gets it once
  // `hayImagenRemota` turns true.
  const showsRemote = isVideo || webrtc.hayImagenRemota
  return (
    <>
      <AlertDialog.Title className="sr-only">
        {isVideo ? 'Videollamada en curso' : 'Llamada de audio en curso'}
      </AlertDialog.Title>
      <Sound stream={remoteStream} />
      <div className="relative min-h-0 flex-1">
        {screenStream ? (
          <Picture label="Tu pantalla" stream={screenStream} className="size-full object-contain" />
        ) : showsRemote ? (
          <Picture
            label="Imagen de la otra persona"
            stream={remoteStream}
            className="size-full object-contain"
          />
        ) : (
          <div className="flex size-full flex-col items-center justify-center gap-1">
            <span className="mb-5 flex size-28 items-center justify-center rounded-full bg-white/10">
              <Phone className="size-11" aria-hidden />
            </span>
            <p className="font-semibold text-xl">Llamada en curso</p>
            <Duration seconds={duracion} />
          </div>
        )}
        {(isVideo || screenStream || showsRemote) && (
          <Duration
            seconds={duracion}
            className="absolute top-[max(1rem,env(safe-area-inset-top))] left-4 rounded-full bg-black/60 px-3 py-1"
          />
        )}
        {screenStream && showsRemote && (
          <Picture
            label="Imagen de la otra persona"
            stream={remoteStream}
            className={`${SMALL} top-[max(1rem,env(safe-area-inset-top))]`}
          />
        )}
        {isVideo && localStream && (
          <Picture label="Tu cámara" stream={localStream} className={`${SMALL} -scale-x-100 bottom-4`} />
        )}
      </div>
      <Controls webrtc={webrtc} />
    </>
  )
}

/**
 * Leaves the vertical place open: the other side's picture adds a `top` and the own one a
 * `bottom`, so they stand at opposite ends of the right edge.
 */
const SMALL =
  'absolute right-4 h-24 w-32 rounded-md border border-white/25 bg-neutral-900 object-cover phone:h-36 phone:w-48'

/**
 * For microphone and camera `active` means that they are on, so a muted one turns white. The
 * sharing switch stays active throughout and tells its state by `blue`, which an inactive button
 * wouldn't show.
 */
function Controls({ webrtc }: PartProps) {
  // `camMuted` is also true when a video call got no camera; `toggleCam` of `ChatCall` then asks
  // for one anew.
  const { tipoLlamada, micMuted, camMuted, screenStream } = webrtc
  return (
    <div className="flex justify-center gap-4 px-4 pt-4 pb-[max(1.5rem,env(safe-area-inset-bottom))]">
      <CallControlButton
        active={!micMuted}
        icon={micMuted ? <MicOff /> : <Mic />}
        label={micMuted ? 'Activar mic' : 'Silenciar'}
        onClick={webrtc.toggleMic}
      />
      {tipoLlamada === 'video' && (
        <CallControlButton
          active={!camMuted}
          icon={camMuted ? <VideoOff /> : <Video />}
          label={camMuted ? 'Activar cámara' : 'Apagar cámara'}
          onClick={webrtc.toggleCam}
        />
      )}
      <CallControlButton
        active
        variant={screenStream ? 'blue' : 'default'}
        icon={screenStream ? <MonitorOff /> : <Monitor />}
        label={screenStream ? 'Dejar de compartir' : 'Compartir pantalla'}
        onClick={webrtc.toggleScreenShare}
      />
      <RoundButton
        variant="destructive"
        label="Colgar"
        icon={<PhoneOff />}
        onClick={webrtc.finalizarLlamada}
      />
    </div>
  )
}

/**
 * Needs whole seconds, since `clock` pads but doesn't round. 75 gives "01:15"; past an hour the
 * minutes simply go on, so 3600 gives "60:00".
 */
const Duration = ({ seconds, className }: { seconds: number; className?: string }) => (
  <p role="timer" className={clsx('tabular-nums', className)}>
    {clock(seconds)}
  </p>
)

/**
 * The refs below are new functions on each render, so React calls them again each time, with null
 * and then with the element. Setting `srcObject` makes an element load anew, even with the same
 * stream; without the comparison sound and picture would break off whenever the timer moves on.
 */
const attach = (element: HTMLMediaElement | null, stream: MediaStream | null) => {
  if (element && element.srcObject !== stream) element.srcObject = stream
}

/**
 * Stands outside the choice of pictures, so the voice goes on while screens and placeholders take
 * each other's place.
 */
const Sound = ({ stream }: { stream: MediaStream | null }) => (
  // biome-ignore lint/a11y/useMediaCaption: nobody writes down what people say to each other
  <audio ref={element => attach(element, stream)} autoPlay className="hidden" />
)

/**
 * A null `stream` leaves the element standing empty. `className` has to bring size and place, as
 * `Picture` adds none.
 */
type PictureProps = { label: string; stream: MediaStream | null; className: string }

/** Without sound: the call's comes from one place. */
const Picture = ({ label, stream, className }: PictureProps) => (
  <video
    ref={element => attach(element, stream)}
    aria-label={label}
    autoPlay
    playsInline
    muted
    className={className}
  />
)
