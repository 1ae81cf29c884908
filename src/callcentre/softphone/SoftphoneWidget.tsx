/*
 * Shows the softphone as a round button or as a panel with the connection state, any error and a
 * body that fits the moment. SoftphoneWidget calls useSoftphone once and passes the result down as
 * phone, so both views read the same state and call its actions directly. Opening and closing
 * swaps only the view, while the hook stays mounted. The body prefers a call over the dial pad,
 * and the dial pad over the prompt to connect.
 */
import clsx from 'clsx'
import { LoaderCircle, Phone, Power, PowerOff, Wifi, WifiOff, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { SoftphoneCall } from '@/callcentre/softphone/SoftphoneCall'
import { SoftphoneDialPad } from '@/callcentre/softphone/SoftphoneDialPad'
import { partyOf, type RegistrationStatus } from '@/callcentre/softphone/softphoneState'
import { useSoftphone } from '@/callcentre/softphone/useSoftphone'
import type { SoftphoneAgentConfig } from '@/lib/page'
import { Floating } from '@/shell/frame/Floating'
import { Badge, type Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Tooltip } from '@/ui/Tooltip'

/**
 * Taken from the hook's return type, so a change to the hook is checked in each component that
 * receives phone.
 */
type Softphone = ReturnType<typeof useSoftphone>

/** The agent's telephone: a button in the corner that opens a small panel. Calls go on while it is closed. */
export function SoftphoneWidget({ agentConfig }: { agentConfig?: SoftphoneAgentConfig | null }) {
  const phone = useSoftphone(agentConfig)
  // Closing unmounts the panel and what was typed in it, such as a half-entered number. The phone
  // state survives, as it belongs to the hook above.
  const [isOpen, setOpen] = useState(false)
  // Feeds a hidden status line that is rendered whether the panel is open or not, so a screen
  // reader can announce the caller even while only the button shows. It is empty the rest of the
  // time.
  const isAsked = phone.callStatus === 'ringing' && phone.callInfo?.direction === 'incoming'
  return (
    <Floating docked={!isOpen} className={isOpen ? OPEN : '-order-1'}>
      <p role="status" className="sr-only">
        {isAsked && `Llamada entrante de ${partyOf(phone.callInfo)}`}
      </p>
      {isOpen ? (
        <Panel phone={phone} onClose={() => setOpen(false)} />
      ) : (
        <OpenButton phone={phone} onOpen={() => setOpen(true)} />
      )}
    </Floating>
  )
}

// Beside the dock, and out of the way of the chats that open in this corner. Above a phone's keyboard it needs all the room.
const OPEN =
  '[@media(height<32rem)]:bottom-2! fixed z-31 right-2 bottom-[calc(var(--foot)+max(var(--band),var(--lift)+var(--end))+0.25rem)] phone:right-(--dock) phone:bottom-6 phone:[#app:has([aria-label="Mensajes_sin_leer"])_&]:right-[28rem]'

function OpenButton({ phone, onOpen }: { phone: Softphone; onOpen: () => void }) {
  // A call takes precedence over the connection for the colours, and the three class conditions
  // exclude one another. The icon follows status separately, so a connection attempt turns the
  // telephone into a spinner.
  const { status, isConnected, isInCall } = phone
  return (
    <Tooltip text="Softphone xCALLY" side="left">
      <button
        type="button"
        aria-label="Softphone xCALLY"
        onClick={onOpen}
        className={clsx(
          'relative flex size-11 items-center justify-center rounded-full shadow-float [&>svg]:size-5',
          isInCall && 'animate-pulse bg-success-fill text-white',
          !isInCall && isConnected && 'bg-primary-fill text-primary-foreground',
          !isInCall && !isConnected && 'border border-border bg-card text-muted-foreground',
        )}
      >
        {status === 'connecting' ? (
          <LoaderCircle className="animate-spin" aria-hidden />
        ) : (
          <Phone aria-hidden />
        )}
        {isInCall && (
          <span className="absolute top-0 right-0 flex size-3.5">
            <span className="absolute size-full animate-ping rounded-full bg-success" />
            <span className="size-full rounded-full bg-success ring-2 ring-background" />
          </span>
        )}
      </button>
    </Tooltip>
  )
}

/**
 * Record demands an entry for each RegistrationStatus, so a status added to the type will not
 * compile until it has a text and a tone here.
 */
const STATUS: Record<RegistrationStatus, { text: string; tone: Tone }> = {
  disconnected: { text: 'Desconectado', tone: 'neutral' },
  connecting: { text: 'Conectando...', tone: 'info' },
  registered: { text: 'Conectado', tone: 'primary' },
  error: { text: 'Error', tone: 'error' },
}

function Panel({ phone, onClose }: { phone: Softphone; onClose: () => void }) {
  // The header button goes by isConnected, not by the badge's status: whenever it is false, after
  // an error too, a press calls connect.
  const { status, isConnected, error, connect, disconnect } = phone
  const { text, tone } = STATUS[status]
  return (
    <section aria-label="Softphone" className="floating flex max-h-[calc(100dvh-1rem)] w-72 flex-col">
      <header className="flex items-center gap-2 border-border border-b py-1 pr-1 pl-3">
        <Badge
          tone={tone}
          icon={isConnected ? <Wifi className="text-success" aria-hidden /> : <WifiOff aria-hidden />}
          className="mr-auto"
        >
          {text}
        </Badge>
        <HeaderButton
          text={isConnected ? 'Desconectar' : 'Conectar'}
          onPress={() => void (isConnected ? disconnect() : connect())}
        >
          {isConnected ? <PowerOff /> : <Power />}
        </HeaderButton>
        <HeaderButton text="Cerrar" onPress={onClose}>
          <X />
        </HeaderButton>
      </header>
      <div className="min-h-0 space-y-3 overflow-y-auto p-3">
        {error && (
          <p role="alert" className="rounded-sm bg-error-soft px-2.5 py-2 text-error-ink text-xs">
            {error}
          </p>
        )}
        <Body phone={phone} />
      </div>
    </section>
  )
}

type HeaderButtonProps = { text: string; onPress: () => void; children: ReactNode }

/**
 * With only an icon inside, the text has to serve as the accessible name and as the hover title.
 */
const HeaderButton = ({ text, onPress, children }: HeaderButtonProps) => (
  <Button variant="ghost" size="icon" aria-label={text} title={text} onClick={onPress}>
    {children}
  </Button>
)

function Body({ phone }: { phone: Softphone }) {
  const { isInCall, isConnected, status, call, sendDTMF, connect } = phone
  // Checked before the connection, so a running call keeps its hang-up button even if isConnected
  // turns false meanwhile.
  if (isInCall) return <SoftphoneCall phone={phone} />
  // The dial pad is mounted only between calls. An incoming call replaces it, and a number half
  // typed at that moment is gone afterwards.
  if (isConnected) return <SoftphoneDialPad onDial={call} onDTMF={sendDTMF} disabled={!isConnected} />
  // Every state without call or connection ends up here, including 'error'. Only 'connecting'
  // disables the button, so a failed attempt can be repeated.
  const isConnecting = status === 'connecting'
  return (
    <div className="flex flex-col items-center gap-3 py-4 text-muted-foreground">
      <Phone className="size-9 opacity-40" aria-hidden />
      Softphone desconectado
      <Button disabled={isConnecting} onClick={() => void connect()}>
        {isConnecting ? <LoaderCircle className="animate-spin" /> : <Wifi />}
        Conectar
      </Button>
    </div>
  )
}
