/*
 * Shows the buttons for a call, or in their place a small form that asks where to transfer it.
 * Mute and hold are the caller's state: a press only reports upwards, and icon, label and colour
 * change when the new props arrive. The only state kept here is whether the form is open and what
 * was typed in it. Submitting hands the target up and brings the buttons back.
 */
import { Mic, MicOff, Pause, PhoneForwarded, PhoneOff, Play } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button, type ButtonVariant } from '@/ui/Button'
import { Tooltip } from '@/ui/Tooltip'

type SoftphoneCallControlsProps = {
  onHangup: () => void
  onToggleMute: () => void
  onToggleHold: () => void
  onTransfer: (target: string) => void
  isMuted: boolean
  isHeld: boolean
  /**
   * Disables only the button that opens the form. Mute, hold and hang-up stay usable during a
   * transfer.
   */
  isBeingTransferred?: boolean
}

export function SoftphoneCallControls({
  onHangup,
  onToggleMute,
  onToggleHold,
  onTransfer,
  isMuted,
  isHeld,
  isBeingTransferred,
}: SoftphoneCallControlsProps) {
  const [isTransferring, setTransferring] = useState(false)
  // Held here and not in TransferForm, which is unmounted on cancel. So a cancelled '203' is there
  // again when the form is reopened, and only a submit clears it.
  const [target, setTarget] = useState('')

  if (isTransferring) {
    // Passes ' 203 ' on as '203'. Nothing is awaited: the form closes at once, and progress comes
    // back through isBeingTransferred.
    const transfer = () => {
      onTransfer(target.trim())
      setTransferring(false)
      setTarget('')
    }
    return (
      <TransferForm
        target={target}
        onChange={setTarget}
        onTransfer={transfer}
        onCancel={() => setTransferring(false)}
      />
    )
  }
  return (
    <div className="flex justify-center gap-3">
      <Control
        text={isMuted ? 'Desmutear' : 'Mutear'}
        variant={isMuted ? 'destructive' : 'outline'}
        onPress={onToggleMute}
      >
        {isMuted ? <MicOff /> : <Mic />}
      </Control>
      <Control
        text={isHeld ? 'Retomar' : 'Pausar'}
        variant={isHeld ? 'secondary' : 'outline'}
        onPress={onToggleHold}
      >
        {isHeld ? <Play /> : <Pause />}
      </Control>
      <Control
        text="Transferir"
        variant="outline"
        disabled={isBeingTransferred}
        onPress={() => setTransferring(true)}
      >
        <PhoneForwarded />
      </Control>
      <Control text="Colgar" variant="destructive" onPress={onHangup}>
        <PhoneOff />
      </Control>
    </div>
  )
}

type ControlProps = {
  text: string
  variant: ButtonVariant
  disabled?: boolean
  onPress: () => void
  children: ReactNode
}

/**
 * The buttons hold only an icon, so the same text serves as the tooltip and as the name that
 * screen readers and tests find.
 */
const Control = ({ text, variant, disabled, onPress, children }: ControlProps) => (
  <Tooltip text={text} side="top">
    <Button
      size="icon"
      variant={variant}
      disabled={disabled}
      aria-label={text}
      onClick={onPress}
      className="size-11 rounded-full"
    >
      {children}
    </Button>
  </Tooltip>
)

type TransferFormProps = {
  target: string
  onChange: (target: string) => void
  onTransfer: () => void
  onCancel: () => void
}

const TransferForm = ({ target, onChange, onTransfer, onCancel }: TransferFormProps) => (
  <form
    className="space-y-2"
    onSubmit={event => {
      // Without this the browser would submit the form itself and load a page, which would throw
      // away the running script.
      event.preventDefault()
      onTransfer()
    }}
  >
    <input
      // biome-ignore lint/a11y/noAutofocus: the form opens because somebody wants to type here
      autoFocus
      type="tel"
      value={target}
      onChange={event => onChange(event.target.value)}
      placeholder="Transferir a..."
      aria-label="Transferir a"
      autoComplete="off"
      className="control"
    />
    <div className="grid grid-cols-2 gap-2">
      <Button variant="outline" onClick={onCancel}>
        Cancelar
      </Button>
      <Button type="submit" disabled={!target.trim()}>
        Transferir
      </Button>
    </div>
  </form>
)
