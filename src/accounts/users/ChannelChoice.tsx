/*
 * Offers the two channels as a group of radio buttons drawn as cards. The choice is held by the
 * parent, which passes it as value and hears of a new one through onChange.
 */
import { Mail, MessageCircle } from 'lucide-react'
import { useId } from 'react'

export type Channel = 'email' | 'whatsapp'

/**
 * The constant assertion keeps each value a literal type, so channel.value can be passed to
 * onChange and used as a key of addresses without a cast.
 */
const CHANNELS = [
  { value: 'email', label: 'Correo', icon: Mail },
  { value: 'whatsapp', label: 'WhatsApp', icon: MessageCircle },
] as const

type ChannelChoiceProps = {
  label: string
  /**
   * With null no card is checked. A click can't bring null back, since onChange passes a channel.
   */
  value: Channel | null
  onChange: (channel: Channel) => void
  /** Where each channel leads; a channel without an address can't be chosen. */
  addresses?: Partial<Record<Channel, string | null>>
  /**
   * Disables the whole fieldset, and with it both radio buttons.
   */
  disabled?: boolean
}

/** How someone gets their access: by mail or by WhatsApp. */
export function ChannelChoice({ label, value, onChange, addresses, disabled }: ChannelChoiceProps) {
  // Radio buttons of one form that share a name exclude each other; a name of its own keeps two of
  // these groups apart.
  const name = useId()
  // Without addresses both channels can be chosen and no address line is drawn. With them, a null
  // or empty address disables its channel and reads "Sin dirección".
  return (
    <fieldset disabled={disabled} className="disabled:opacity-50">
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">{label}</legend>
      <div className="grid gap-2 phone:grid-cols-2">
        {CHANNELS.map(channel => (
          <label
            key={channel.value}
            className="flex min-h-control cursor-pointer items-center gap-2.5 rounded-sm border border-input px-3 py-1.5 has-checked:border-primary has-checked:bg-primary-soft has-checked:text-primary-ink has-disabled:cursor-not-allowed has-disabled:opacity-60 has-focus-visible:outline-2 has-focus-visible:outline-primary"
          >
            <input
              type="radio"
              name={name}
              className="sr-only"
              disabled={addresses && !addresses[channel.value]}
              checked={value === channel.value}
              onChange={() => onChange(channel.value)}
            />
            <channel.icon className="size-4 shrink-0" aria-hidden />
            <span className="min-w-0">
              <span className="block font-medium">{channel.label}</span>
              {addresses && (
                <span className="block truncate text-xs">{addresses[channel.value] || 'Sin dirección'}</span>
              )}
            </span>
          </label>
        ))}
      </div>
    </fieldset>
  )
}
