/*
 * Draws the shared switch in the success colour while it is checked. It keeps no state: a turn
 * calls `onTurn`, and `on` must come back changed.
 */
import { Switch } from '@/ui/Switch'

type GreenSwitchProps = { id?: string; name: string; on: boolean; disabled?: boolean; onTurn: () => void }

/** Green says that the company has the module. */
export function GreenSwitch({ id, name, on, disabled, onTurn }: GreenSwitchProps) {
  return (
    <span className="flex shrink-0 [&_[role=switch][data-checked]]:bg-success">
      <Switch id={id} aria-label={name} checked={on} disabled={disabled} onCheckedChange={onTurn} />
    </span>
  )
}
