/*
 * Draws the card of one coming day, with its name, its date, the number of its tasks and the first
 * of them. Nearness to today decides the colours and whether the title is a word or a date.
 * Changes of state pass straight up through `onChange`, and the rest of the tasks are left to the
 * dialog that `onOpen` opens.
 */
import clsx from 'clsx'
import type { AgendaTask, TaskState } from '@/crm/agenda/agenda'
import { TaskEntry } from '@/crm/agenda/TaskEntry'
import { dateAs } from '@/lib/dates'
import { counted, toDate } from '@/lib/format'
import { Button } from '@/ui/Button'

/**
 * How many tasks a card lists. With five tasks it shows two and a button that offers all five;
 * with two it needs no button.
 */
const IN_SIGHT = 2

/**
 * The index is the distance in days, 0 for today and 1 for tomorrow, so the order matters. From 2
 * on there is no entry and `LATER` applies.
 */
const LOOKS = [
  { title: 'Hoy', border: 'border-l-info', pill: 'bg-info-soft text-info-ink' },
  { title: 'Mañana', border: 'border-l-success', pill: 'bg-success-soft text-success-ink' },
]
const LATER = { title: undefined, border: 'border-l-input', pill: 'bg-muted text-muted-foreground' }

/** `Lunes, 21 Dic` */
const titleOf = (day: Date) =>
  dateAs('lunes, 5 may', day).replace(/\p{L}+/gu, word => word[0]!.toUpperCase() + word.slice(1))

type DayCardProps = {
  /**
   * Has to be a day that `toDate` can read, as its result is used without a check for null.
   */
  day: string
  /** How many days from today. */
  distance: number
  /**
   * All tasks of the day and not just the ones in sight, since the count comes from here.
   */
  tasks: AgendaTask[]
  disabled: boolean
  onChange: (task: AgendaTask, state: TaskState) => void
  onOpen: () => void
}

/** One of the coming days with its first tasks. A press beside them opens the whole day. */
export function DayCard({ day, distance, tasks, disabled, onChange, onOpen }: DayCardProps) {
  const date = toDate(day)!
  const look = LOOKS[distance] ?? LATER
  const title = look.title ?? titleOf(date)
  const count = counted(tasks.length, 'tarea')
  // The `after` of the button in the heading stretches over the whole card, with the `relative`
  // article as its frame. The entries and the button at the bottom are `relative` and come later,
  // so they lie above it and get their own presses; without that, each press would open the day. A
  // day without tasks has a plain title and cannot be pressed.
  return (
    <article
      className={clsx(
        'card relative border-l-4 p-3.5 max-xl:w-68 max-xl:shrink-0 max-xl:snap-start max-phone:w-[82vw] max-phone:snap-center',
        look.border,
      )}
      aria-label={title}
    >
      <header className="flex items-start justify-between gap-2">
        <div className="min-w-0">
          <h3 className="font-semibold">
            {tasks.length > 0 ? (
              <button type="button" onClick={onOpen} className="text-left after:absolute after:inset-0">
                {title}
              </button>
            ) : (
              title
            )}
          </h3>
          <p className="text-muted-foreground text-xs">{dateAs('5 de mayo de 2025', date)}</p>
        </div>
        <span
          className={clsx('shrink-0 rounded-full px-2 py-0.5 font-medium text-xs tabular-nums', look.pill)}
        >
          {count}
        </span>
      </header>
      {tasks.length === 0 ? (
        <p className="mt-2 text-muted-foreground">
          <span aria-hidden>🗓️</span> Sin tareas programadas
          <span className="block text-xs">¡Perfecto para descansar!</span>
        </p>
      ) : (
        <ul className="mt-3 flex flex-col gap-3">
          {tasks.slice(0, IN_SIGHT).map(task => (
            <TaskEntry key={task.id} task={task} disabled={disabled} onChange={onChange} />
          ))}
        </ul>
      )}
      {tasks.length > IN_SIGHT && (
        <Button variant="ghost" size="small" className="relative mt-2 w-full" onClick={onOpen}>
          📅 Ver todas las {tasks.length} tareas del día
        </Button>
      )}
    </article>
  )
}
