/*
 * Shows one's own presence as a button and offers the states of presenceStates in a menu. It keeps
 * no state: a choice goes to onChoose, and the button changes once the caller passes a new estado.
 */
import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import { PRESENCE_DOTS } from '@/messaging/conversations/presenceDots'
import { type ChatPresenceState, presenceStates } from '@/messaging/model/presence'
import { Menu, MenuItem } from '@/ui/Menu'

type PresenceMenuProps = {
  estado: ChatPresenceState | null | undefined
  onChoose: (estado: ChatPresenceState) => void
}

/** What colleagues see beside one's name. */
export function PresenceMenu({ estado, onChoose }: PresenceMenuProps) {
  // A null or unknown estado shows the first option, so the list must not be empty. The tick in
  // the menu compares with the raw estado instead: with null the button names the first option,
  // yet no item is ticked.
  const shown = presenceStates.options.find(({ value }) => value === estado) ?? presenceStates.options[0]!
  return (
    <Menu
      align="start"
      trigger={
        <button
          type="button"
          aria-label={`Mi estado: ${shown.label}`}
          className="-mt-1 flex h-6 items-center gap-1.5 self-start rounded-sm px-1 text-muted-foreground text-xs hover:bg-muted hover:text-foreground max-phone:h-9"
        >
          <Dot estado={shown.value} />
          {shown.label}
          <ChevronDown className="size-3" aria-hidden />
        </button>
      }
    >
      {presenceStates.options.map(({ value, label }) => (
        <MenuItem key={value} icon={<Dot estado={value} />} onClick={() => onChoose(value)}>
          {label}
          {value === estado && <span className="ml-auto pl-4">✓</span>}
        </MenuItem>
      ))}
    </Menu>
  )
}

const Dot = ({ estado }: { estado: ChatPresenceState }) => (
  <span aria-hidden className={clsx('size-2.5 shrink-0 rounded-full', PRESENCE_DOTS[estado])} />
)
