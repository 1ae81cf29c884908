/*
 * Draws schedule rows as bars and diamonds over a time axis, with a fixed column of names, and
 * lets tasks be moved by pointer or arrow keys. Positions are day numbers counted from the
 * timeline's first day, times the width of a day. A Handle turns movement into a RowChange; while
 * it moves, the chart keeps a pulled copy of the row that is drawn in place of the real one, and
 * saving hands the change to onDrag and then lets go of the copy. Rows creates only the lines near
 * the visible part, so the state that must outlive a line is kept in the chart.
 */
import { useVirtualizer } from '@tanstack/react-virtual'
import clsx from 'clsx'
import {
  type KeyboardEvent,
  type PointerEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react'
import { formatDate } from '@/lib/format'
import type { ScheduleRow } from '@/projects/model/schedule'
import { RowHint } from '@/projects/page/schedule/RowHint'
import {
  dateOfNumber,
  dayNumber,
  daysIn,
  monthsIn,
  nearestDay,
  type Timeline,
  timelineOf,
} from '@/projects/page/schedule/timeline'

export type RowChange = { start?: Date; end?: Date; progress?: number }

type GanttChartProps = {
  /** Names the chart for screen readers. */
  label: string
  rows: ScheduleRow[]
  /** Pixels for each day. */
  width: number
  /** The state of the task or milestone behind a row. */
  stateOf: (row: ScheduleRow) => string | undefined
  /** Saves what was dragged: one date, or the progress. False puts the bar back. */
  onDrag?: (row: ScheduleRow, change: RowChange) => Promise<boolean>
}

/**
 * Used both as the virtualizer's estimate and as the height of each line. Lines aren't measured,
 * so the two must be the same or they would overlap or leave gaps.
 */
const ROW = 36

/** Rows over time. Their ends and their progress can be dragged, or moved with the arrow keys. */
export function GanttChart(props: GanttChartProps) {
  const { label, rows, width, stateOf, onDrag } = props
  const [hint, setHint] = useState<{ id: string; x: number; y: number }>()
  /** Where rows stand that are being moved, until the server has them. */
  const [pulled, setPulled] = useState<Record<string, ScheduleRow>>({})
  // State and not a ref: setting it renders again once the element exists, which the virtualizer
  // and the first scroll both wait for.
  const [scroller, setScroller] = useState<HTMLElement | null>(null)
  const timeline = timelineOf(rows)
  const shownOf = (row: ScheduleRow) => pulled[row.id] ?? row
  const pull = (row: ScheduleRow) => setPulled(now => ({ ...now, [row.id]: row }))
  // Drops the copy only if it is still this very object. A newer pull for the same row has put
  // another object there, and that one stays. Callers must therefore pass the object they pulled,
  // not an equal one.
  const letGo = (row: ScheduleRow) =>
    setPulled(({ [row.id]: held, ...others }) =>
      held && held !== row ? { ...others, [row.id]: held } : others,
    )
  const save = async (row: ScheduleRow, change: RowChange) => {
    const next = { ...row, ...change }
    // Pulls a fresh object, so that letGo below can tell whether anything has moved the row during
    // the wait.
    pull(next)
    // The answer isn't read here. Once the copy is gone the bar follows rows again: at its new
    // place if they were updated, at the old one if not.
    await onDrag?.(row, change)
    // Somebody may have gone on moving it.
    letGo(next)
  }
  // Counted from the timeline's first day, like the bars. It can be negative or past the end, and
  // then the line for today isn't drawn.
  const today = dayNumber(new Date()) - timeline.first
  const hinted = rows.find(({ id }) => id === hint?.id)
  // What goes on now is in sight, or what stands nearest to it.
  const showNow = useEffectEvent((chart: HTMLElement) => {
    const day = nearestDay(rows, dayNumber(new Date())) - timeline.first
    // Places the day a third of the view to the right of the names, or half if it lies before
    // today. With 20 pixels a day, a view of 900 and day 40, that is 800 - 300 = 500, or 800 - 450
    // = 350 for a past day. Near the beginning the result would be negative and is held at 0.
    chart.scrollLeft = Math.max(0, day * width - chart.clientWidth / (day < today ? 2 : 3))
  })
  // Runs when the element appears and when the width of a day changes. showNow is an effect event,
  // so it reads the latest rows without being run by them: new rows after a save don't make the
  // chart jump.
  useEffect(() => {
    if (scroller) showNow(scroller)
  }, [scroller, width])
  return (
    <section
      ref={setScroller}
      aria-label={label}
      className="card relative h-[calc(100dvh-18rem)] min-h-96 overflow-auto [--names:16rem] max-phone:[--names:9rem]"
      onScroll={() => hint && setHint(undefined)}
      onPointerDown={({ target }) => (target as Element).closest('[data-bar]') || setHint(undefined)}
    >
      <div
        className="min-w-full"
        style={{ width: `calc(var(--names) + ${(timeline.last - timeline.first + 1) * width}px)` }}
      >
        <Heading timeline={timeline} width={width} />
        <div className="relative">
          {today >= 0 && today <= timeline.last - timeline.first && (
            <span
              className="absolute inset-y-0 w-px bg-error"
              style={{ left: `calc(var(--names) + ${today * width}px)` }}
              title="Hoy"
            />
          )}
          <Rows
            rows={rows}
            scroller={scroller}
            draw={row => {
              // The bar, its handles and the save start from the pulled copy, so a second move
              // builds on the first even before rows has it.
              const shown = shownOf(row)
              return (
                <>
                  {/* biome-ignore lint/a11y/useKeyWithClickEvents: the bar says the same to keys */}
                  {/* biome-ignore lint/a11y/noStaticElementInteractions: the same */}
                  <span
                    data-bar
                    className="sticky left-0 z-10 flex w-(--names) shrink-0 items-center border-border border-r bg-card px-3 max-phone:px-2"
                    title={row.name.trim()}
                    onClick={({ clientX: x, clientY: y }) => setHint({ id: row.id, x, y })}
                  >
                    <span
                      className={clsx(
                        'phone:truncate max-phone:line-clamp-2 max-phone:text-xs max-phone:leading-4',
                        row.type === 'project' && 'font-semibold',
                      )}
                    >
                      {row.name}
                    </span>
                  </span>
                  <Bar
                    row={shown}
                    timeline={timeline}
                    width={width}
                    onHint={place => setHint(place && { ...place, id: row.id })}
                    onPull={onDrag && row.type === 'task' && !row.isDisabled ? pull : undefined}
                    onLetGo={letGo}
                    onSave={change => void save(shown, change)}
                  />
                </>
              )
            }}
          />
        </div>
      </div>
      {hinted && hint && <RowHint x={hint.x} y={hint.y} row={shownOf(hinted)} state={stateOf(hinted)} />}
    </section>
  )
}

type RowsProps = {
  rows: ScheduleRow[]
  scroller: HTMLElement | null
  draw: (row: ScheduleRow) => ReactNode
}

/** Only those in sight exist. */
function Rows({ rows, scroller, draw }: RowsProps) {
  const list = useVirtualizer({
    count: rows.length,
    getScrollElement: () => scroller,
    // Lines are known by the row's id and not by their index, so a Handle keeps its grip and its
    // waiting steps when rows are added or reordered above it.
    getItemKey: index => rows[index]!.id,
    estimateSize: () => ROW,
    overscan: 8,
  })
  return (
    <ul style={{ height: list.getTotalSize() }}>
      {list.getVirtualItems().map(({ index, key, start }) => (
        <li
          key={key}
          className="absolute inset-x-0 flex border-border border-b"
          style={{ height: ROW, transform: `translateY(${start}px)` }}
        >
          {draw(rows[index]!)}
        </li>
      ))}
    </ul>
  )
}

function Heading({ timeline, width }: { timeline: Timeline; width: number }) {
  // Draws one line of marks, once for months and once for days. Marks are placed like the bars, by
  // their distance from timeline.first, so both stay in step with the rows below.
  const line = (marks: ReturnType<typeof monthsIn>, className: string) => (
    <div className="relative h-6">
      {marks.map(({ day, days, label }) => (
        <span
          key={day}
          className={clsx(
            'absolute inset-y-0 flex items-center overflow-hidden border-border border-l',
            className,
          )}
          style={{ left: (day - timeline.first) * width, width: days * width }}
        >
          {label}
        </span>
      ))}
    </div>
  )
  return (
    <div className="sticky top-0 z-20 flex border-border border-b bg-card text-muted-foreground text-xs">
      <span className="sticky left-0 z-10 flex w-(--names) shrink-0 items-center border-border border-r bg-card px-3">
        Nombre
      </span>
      <div className="flex-1">
        {line(monthsIn(timeline), 'px-2 font-medium')}
        {line(daysIn(timeline, width), 'justify-center')}
      </div>
    </div>
  )
}

type BarProps = {
  row: ScheduleRow
  timeline: Timeline
  width: number
  onHint: (place: { x: number; y: number } | undefined) => void
  /** Draws it elsewhere while it is moved; missing where nothing can be. */
  onPull?: (row: ScheduleRow) => void
  onLetGo: (row: ScheduleRow) => void
  onSave: (change: RowChange) => void
}

function Bar({ row, timeline, width, onHint, onPull, onLetGo, onSave }: BarProps) {
  const { type, name, start, end, progress, styles } = row
  // With a timeline that begins on day 100 and 20 pixels a day, a start on day 103 stands at 60.
  const left = (dayNumber(start) - timeline.first) * width
  // From start to end without counting the end day: days 103 to 106 give 60 pixels at 20 a day. A
  // row that starts and ends on the same day would have no width, so it gets one day's.
  const length = Math.max(width, (dayNumber(end) - dayNumber(start)) * width)
  const says = `${name.trim()}, ${formatDate(start)} a ${formatDate(end)}`
  // Shared by the diamond and the bar. data-bar marks what may keep a hint open: the chart closes
  // it at a press anywhere outside such an element.
  const hints = {
    'data-bar': true,
    onPointerEnter: ({ clientX, clientY }: PointerEvent) => onHint({ x: clientX, y: clientY }),
    // A finger leaves at once: what it pressed stays to be read.
    onPointerLeave: ({ pointerType }: PointerEvent) => pointerType === 'mouse' && onHint(undefined),
    onBlur: () => onHint(undefined),
    // React's focus event bubbles, so this also runs when a handle inside the bar is focused, and
    // currentTarget is still the bar. The hint goes below its left end, or at the screen's edge if
    // the bar begins further left.
    onFocus: ({ currentTarget }: { currentTarget: Element }) => {
      const { left, bottom } = currentTarget.getBoundingClientRect()
      onHint({ x: Math.max(0, left), y: bottom })
    },
  }
  if (type === 'milestone')
    return (
      <span className="relative flex-1">
        <span
          {...hints}
          role="img"
          aria-label={says}
          className="absolute top-1/2 size-4 -translate-x-1/2 -translate-y-1/2 rotate-45 rounded-[3px]"
          style={{ left, background: styles.backgroundColor }}
        />
      </span>
    )
  // Only called where onPull exists, which the non-null assertion relies on. Progress is measured
  // along the bar: at a length of 200 pixels one percent is 2, and 40% stands at 80.
  const edge = (kind: 'start' | 'end' | 'progress') => (
    <Handle
      kind={kind}
      name={name.trim()}
      row={row}
      perUnit={kind === 'progress' ? length / 100 : width}
      at={kind === 'start' ? 0 : kind === 'end' ? length : (length * progress) / 100}
      onPull={onPull!}
      onLetGo={onLetGo}
      onSave={onSave}
    />
  )
  return (
    <span className="relative flex-1">
      <span
        {...hints}
        className="group absolute inset-y-2 rounded-sm"
        style={{ left, width: length, background: styles.backgroundColor }}
      >
        <span className="sr-only">{says}</span>
        <span
          className="absolute inset-y-0 left-0 rounded-sm"
          style={{ width: `${progress}%`, background: styles.progressColor }}
        />
        {onPull && (
          <>
            {edge('start')}
            {edge('progress')}
            {edge('end')}
          </>
        )}
      </span>
    </span>
  )
}

type HandleProps = Pick<BarProps, 'row' | 'onLetGo' | 'onSave'> & {
  kind: 'start' | 'end' | 'progress'
  name: string
  at: number
  /** Pixels for a day, or for one percent. */
  perUnit: number
  onPull: (row: ScheduleRow) => void
}

const NAMES = { start: 'Inicio', end: 'Fin', progress: 'Avance' }

/** What a row holds once one of its handles was moved by so much: an end never passes the other. */
function moved(row: ScheduleRow, kind: HandleProps['kind'], by: number): RowChange {
  // Rounded to whole percents and held between 0 and 100: from 45, a pull of 31 pixels at 2 a
  // percent gives 60.5, so 61.
  if (kind === 'progress') return { progress: Math.min(100, Math.max(0, Math.round(row.progress + by))) }
  // Start and end stay at least one day apart. With days 100 and 103, moving the start by 5 stops
  // at 102, and moving the end by -5 stops at 101.
  const [start, end] = [dayNumber(row.start), dayNumber(row.end)]
  return kind === 'start'
    ? { start: dateOfNumber(Math.min(end - 1, start + Math.round(by))) }
    : { end: dateOfNumber(Math.max(start + 1, end + Math.round(by))) }
}

/**
 * Number() makes dates comparable by their time, as two Date objects are never equal by
 * themselves. An empty change counts as the same, so a press without a move saves nothing.
 */
const isSame = (row: ScheduleRow, change: RowChange) =>
  Object.entries(change).every(([name, value]) => Number(value) === Number(row[name as keyof RowChange]))

/** After the last key: several steps are one change. */
const PAUSE_MS = 700
/**
 * Only the maximum that an end handle reports as a slider; moved sets no upper limit for an end.
 */
const LAST_DAY = 100_000

function Handle({ kind, name, row, at, perUnit, onPull, onLetGo, onSave }: HandleProps) {
  // row is the one at the press and stays so during the drag, while now is the last copy pulled.
  // Refs, because they must survive the renders that each pull causes.
  const grip = useRef<{ x: number; row: ScheduleRow; now: ScheduleRow; change: RowChange }>(undefined)
  const steps = useRef<{ change: RowChange; timer: ReturnType<typeof setTimeout> }>(undefined)
  const press = (event: PointerEvent<HTMLElement>) => {
    event.preventDefault()
    // Keeps the moves coming to this handle when the pointer leaves its few pixels.
    event.currentTarget.setPointerCapture(event.pointerId)
    grip.current = { x: event.clientX, row, now: row, change: {} }
  }
  const pull = ({ clientX }: PointerEvent) => {
    const held = grip.current
    if (!held) return
    // Measured from the press each time, not from the last move, so rounding doesn't add up. At 20
    // pixels a day, 47 pixels are 2.35 and so 2 days.
    held.change = moved(held.row, kind, (clientX - held.x) / perUnit)
    held.now = { ...held.row, ...held.change }
    onPull(held.now)
  }
  const drop = () => {
    const held = grip.current
    grip.current = undefined
    if (!held) return
    // Back where it began there is nothing to save, but the copy has to go, and letGo wants the
    // object that was pulled last.
    if (isSame(held.row, held.change)) onLetGo(held.now)
    else onSave(held.change)
  }
  const walk = (event: KeyboardEvent) => {
    // Other keys give undefined and are left to the browser, so Tab still moves on.
    const by = { ArrowLeft: -1, ArrowRight: 1 }[event.key]
    if (!by) return
    event.preventDefault()
    // A key moves a date by one day and the progress by ten percent. At a limit the result equals
    // the row, and the next line ends it without a pull or a new timer.
    const change = moved(row, kind, kind === 'progress' ? by * 10 : by)
    if (isSame(row, change)) return
    onPull({ ...row, ...change })
    clearTimeout(steps.current?.timer)
    // Each change holds the full new value and not a step, so the last one can replace those
    // before it: three presses from day 100 leave 103, saved once.
    steps.current = { change, timer: setTimeout(arrive, PAUSE_MS) }
  }
  // Called by the timer or when focus leaves, whichever comes first. Clearing steps before saving
  // makes the other call find nothing, so a change isn't sent twice.
  const arrive = () => {
    const walked = steps.current
    if (!walked) return
    clearTimeout(walked.timer)
    steps.current = undefined
    onSave(walked.change)
  }
  const value = kind === 'progress' ? row.progress : dayNumber(row[kind])
  return (
    <span
      role="slider"
      tabIndex={0}
      aria-label={`${NAMES[kind]} de ${name}`}
      aria-valuenow={value}
      aria-valuemin={kind === 'end' ? dayNumber(row.start) + 1 : 0}
      aria-valuemax={kind === 'progress' ? 100 : kind === 'start' ? dayNumber(row.end) - 1 : LAST_DAY}
      aria-valuetext={kind === 'progress' ? `${value}%` : formatDate(row[kind])}
      onPointerDown={press}
      onPointerMove={pull}
      onPointerUp={drop}
      onPointerCancel={drop}
      onKeyDown={walk}
      onBlur={arrive}
      className={clsx(
        // Fingers need more room than the eye.
        'absolute z-1 touch-none opacity-0 before:absolute focus-visible:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100',
        kind === 'progress'
          ? '-bottom-1.5 size-3 -translate-x-1/2 cursor-ew-resize rounded-full border-2 border-card bg-foreground before:-inset-1 pointer-coarse:before:-inset-2.5'
          : 'inset-y-0 w-2 -translate-x-1/2 cursor-col-resize rounded-sm bg-foreground/60 pointer-coarse:before:-inset-y-2',
        kind === 'start' && 'pointer-coarse:before:right-0 pointer-coarse:before:-left-6',
        kind === 'end' && 'pointer-coarse:before:-right-6 pointer-coarse:before:left-0',
      )}
      style={{ left: at }}
    />
  )
}
