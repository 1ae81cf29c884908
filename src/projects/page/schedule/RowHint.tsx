/*
 * Draws the floating hint for one schedule row: kind, state, name, dates and progress. It holds no
 * state of its own; the caller gives the row, its state and the pointer position, and the position
 * is clamped so that the box keeps inside the window. The row type decides which parts appear: a
 * project has no state badge, and a milestone has one date, no progress bar and no drag advice.
 */
import { formatDate } from '@/lib/format'
import { type ScheduleRow, stateLook } from '@/projects/model/schedule'

type RowHintProps = { row: ScheduleRow; state?: string; x: number; y: number }

const KINDS = { project: '📌 Proyecto', milestone: '🏁 Hito', task: '📋 Tarea' }
/**
 * An undefined entry leaves the advice line out altogether.
 */
const HINTS = {
  project: 'Proyecto principal - arrastra tareas para modificar fechas',
  milestone: undefined,
  task: 'Arrastra los extremos para ajustar fechas • Arrastra el progress para cambiar avance',
}

/**
 * Used both for the box and for the clamp on its left edge, so the two stay in step. In a window
 * 1000 wide with the pointer at 900, min(912, 704) puts the box at 704; the outer max keeps it at
 * 8 or more.
 */
const WIDTH = 288

/** What a row is, beside the pointer. */
export function RowHint({ row, state, x, y }: RowHintProps) {
  const { type, name, start, end, progress } = row
  const { label, colours } = stateLook(type, state)
  return (
    <div
      role="tooltip"
      className="floating pointer-events-none fixed z-30 flex flex-col gap-1.5 p-3"
      style={{
        width: WIDTH,
        left: Math.max(8, Math.min(x + 12, window.innerWidth - WIDTH - 8)),
        top: Math.min(y + 16, window.innerHeight - 190),
      }}
    >
      <span className="flex flex-wrap gap-1.5">
        <span className="badge bg-muted">{KINDS[type]}</span>
        {type !== 'project' && (
          <span className="badge text-white" style={{ background: colours.backgroundColor }}>
            {label}
          </span>
        )}
      </span>
      <span className="wrap-anywhere font-semibold">{name.trim()}</span>
      <span className="text-muted-foreground">
        {type === 'milestone' ? `Fecha: ${formatDate(start)}` : `${formatDate(start)} → ${formatDate(end)}`}
      </span>
      {type !== 'milestone' && (
        <span className="flex items-center gap-2">
          <span className="h-1.5 flex-1 overflow-hidden rounded-full bg-muted">
            <span
              className="block h-full"
              style={{ width: `${progress}%`, background: colours.progressColor }}
            />
          </span>
          <span className="tabular-nums">{Math.round(progress)}%</span>
        </span>
      )}
      {HINTS[type] && <span className="text-muted-foreground text-xs">{HINTS[type]}</span>}
    </div>
  )
}
