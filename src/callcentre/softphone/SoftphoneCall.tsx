/*
 * Draws the current call from the state and actions that useSoftphone returned, and keeps no call
 * state of its own. An incoming call that still rings offers answer and reject; in other states
 * SoftphoneCallControls takes that place. The timer and the tone keys are there only while the
 * call is active. A transfer under way adds a status line and is passed on to the controls.
 */
import { Grid3x3, LoaderCircle, Phone, PhoneOff } from 'lucide-react'
import { useState } from 'react'
import { SoftphoneCallControls } from '@/callcentre/softphone/SoftphoneCallControls'
import { SoftphoneKeys } from '@/callcentre/softphone/SoftphoneKeys'
import { partyOf } from '@/callcentre/softphone/softphoneState'
import type { useSoftphone } from '@/callcentre/softphone/useSoftphone'
import { Button } from '@/ui/Button'

/** Who is on the line, for how long, and what can be done about it. */
export function SoftphoneCall({ phone }: { phone: ReturnType<typeof useSoftphone> }) {
  const { callStatus, callInfo, callDuration, transferringTo, answer, hangup } = phone
  // The direction counts as well as the status: an outgoing call that rings has nothing to answer,
  // so it gets the ordinary controls with their hang-up button.
  const isAsked = callStatus === 'ringing' && callInfo?.direction === 'incoming'
  return (
    <div className="space-y-4 pt-1 text-center">
      <div>
        <p className="truncate font-semibold text-base">{partyOf(callInfo)}</p>
        <p className="text-muted-foreground text-xs capitalize">{callStatus}</p>
        {callStatus === 'active' && (
          <p role="timer" className="pt-2 font-mono text-2xl tabular-nums">
            {clock(callDuration)}
          </p>
        )}
        {transferringTo && (
          <p role="status" className="flex items-center justify-center gap-1.5 pt-2 text-sm">
            <LoaderCircle className="size-4 animate-spin" aria-hidden />
            Transfiriendo a {transferringTo}…
          </p>
        )}
      </div>
      {isAsked ? (
        <div className="grid grid-cols-2 gap-2">
          <Button variant="success" onClick={() => void answer()}>
            <Phone />
            Contestar
          </Button>
          <Button variant="destructive" onClick={hangup}>
            <PhoneOff />
            Rechazar
          </Button>
        </div>
      ) : (
        <>
          <SoftphoneCallControls
            onHangup={hangup}
            onToggleMute={phone.toggleMute}
            onToggleHold={phone.toggleHold}
            onTransfer={phone.transfer}
            isMuted={phone.isMuted}
            isHeld={phone.isHeld}
            isBeingTransferred={transferringTo !== null}
          />
          {callStatus === 'active' && <Tones onPress={phone.sendDTMF} />}
        </>
      )}
    </div>
  )
}

/** For the menus of machines that answer. */
function Tones({ onPress }: { onPress: (key: string) => void }) {
  // Tones is mounted only while the call is active, so the keypad starts folded again each time
  // the status comes back to active.
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="space-y-3">
      <Button variant="ghost" size="small" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        <Grid3x3 />
        Teclado
      </Button>
      {isOpen && <SoftphoneKeys onPress={onPress} />}
    </div>
  )
}

const twoDigits = (value: number) => String(value).padStart(2, '0')
/**
 * Expects whole seconds, zero or more. Minutes are not carried into hours: 75 gives 01:15, 3675
 * gives 61:15, and 6000 gives 100:00, as padStart leaves longer numbers whole.
 */
const clock = (seconds: number) => `${twoDigits(Math.floor(seconds / 60))}:${twoDigits(seconds % 60)}`
