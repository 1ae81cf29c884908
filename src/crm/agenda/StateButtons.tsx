/*
 * Offers one small button for each state that `NEXT_STATES` allows after the current one. It
 * changes nothing itself but reports the task and the chosen state.
 */
import clsx from 'clsx'
import { type AgendaTask, NEXT_STATES, stateOf, type TaskState } from '@/crm/agenda/agenda'
import { Button } from '@/ui/Button'
import { Settling } from '@/ui/Settling'

type StateButtonsProps = {
  task: AgendaTask
  disabled: boolean
  onChange: (task: AgendaTask, state: TaskState) => void
  className?: string
}

/** What can be done next with a task; nothing once it is done. */
export function StateButtons({ task, disabled, onChange, className }: StateButtonsProps) {
  // Returning null when nothing can follow also spares the parent an empty box with its margin.
  const next = NEXT_STATES[stateOf(task)]
  if (next.length === 0) return null
  // The key changes with the state, so React mounts `Settling` and its buttons anew after a change
  // instead of reusing them for other actions.
  return (
    <div className={clsx('flex flex-wrap gap-1.5', className)}>
      <Settling key={stateOf(task)}>
        {next.map(({ to, label }) => (
          <Button
            key={to}
            size="small"
            variant={to === 'completada' ? 'success' : 'outline'}
            className="max-phone:h-9 max-phone:px-3"
            disabled={disabled}
            onClick={() => onChange(task, to)}
          >
            {label}
          </Button>
        ))}
      </Settling>
    </div>
  )
}
