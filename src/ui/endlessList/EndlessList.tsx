import { measureElement, useVirtualizer, type Virtualizer } from '@tanstack/react-virtual'
import clsx from 'clsx'
import { ArrowDown } from 'lucide-react'
import { type ReactNode, type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { Button } from '@/ui/Button'
import type { Id, Movable } from '@/ui/board/useMoves'

export type EndlessListProps<Item extends Movable> = {
  /** Names the list for screen readers. */
  label: string
  /** Oldest first. */
  items: readonly Item[]
  /** One row of any height. */
  children: (item: Item, index: number) => ReactNode
  /** Asked for as the oldest rows come near; after a failure, when people scroll on. Leave it out when there are none. */
  onOlder?: () => unknown
  /** The same at the other end, for a list that was opened in the middle. */
  onNewer?: () => unknown
  /** A row to bring into sight, whenever it changes: a message that was found or quoted. */
  target?: Id | null
  /** Brings every new row at the end into sight. Without it only those who read at the end follow. */
  followsAll?: boolean
  /** Above the oldest row: how to get older ones, or that they are on their way. */
  head?: ReactNode
  /** Shown in place of the rows when there are none. */
  empty?: ReactNode
  /** Gives the list its height. */
  className?: string
}

export function EndlessList<Item extends Movable>(props: EndlessListProps<Item>) {
  const { items, empty, className } = props
  if (items.length === 0) return <div className={className}>{empty}</div>
  return <Rows {...props} keyOf={index => items[index]!.id} />
}

/** So many rows before either end, more are asked for. */
const NEAR = 12
/** As good as at the end, in pixels. */
const SLACK = 80
/** Kept free above the oldest row where there is a head, whatever it shows: rows don't move when it goes. */
const HEAD = 48

/** As rows were measured before: a conversation that was open already stands in its place at once. */
const heights = new WeakMap<object, number>()
const heightOf = (item: object) => heights.get(item) ?? 70
/** Of the list that was there last; the next one is likely to have the same room. */
let usualRoom = 600

type RowsProps<Item extends Movable> = EndlessListProps<Item> & { keyOf: (index: number) => Id }

function Rows<Item extends Movable>(props: RowsProps<Item>) {
  const { label, items, keyOf, children, onOlder, onNewer, target, followsAll, head, className } = props
  const scroller = useRef<HTMLDivElement>(null)
  const [hasHead] = useState(Boolean(head))
  const list = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    getItemKey: keyOf,
    estimateSize: index => heightOf(items[index]!),
    measureElement: (element, entry, list) => {
      const height = measureElement(element, entry, list)
      const item = items[list.indexFromElement(element)]
      if (item) heights.set(item, height)
      return height
    },
    initialRect: { width: 0, height: usualRoom },
    initialOffset: () => {
      const height = items.reduce((sum, item) => sum + heightOf(item), hasHead ? HEAD : 0)
      return Math.max(0, height - usualRoom)
    },
    anchorTo: 'end',
    followOnAppend: true,
    scrollEndThreshold: SLACK,
    overscan: 6,
    paddingStart: hasHead ? HEAD : 0,
  })
  useKeptFoot(scroller)
  useFollowing(list, items.at(-1)!.id, followsAll)
  const seen = list.getVirtualItems()
  const first = seen[0]
  // More rows on the way to the target would lead past it.
  const isThere = useTarget(list, items, target)
  useMore(isThere && first !== undefined && first.index < NEAR, items[0]!.id, onOlder)
  useMore(isThere && (seen.at(-1)?.index ?? 0) >= items.length - NEAR, items.at(-1)!.id, onNewer)

  return (
    <div className={clsx('relative', className)}>
      <div
        ref={scroller}
        role="log"
        aria-label={label}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
        tabIndex={0}
        className="h-full overflow-y-auto [overflow-anchor:none]"
      >
        <div className="relative" style={{ height: list.getTotalSize() }}>
          {hasHead && <div className="flex h-12 items-center justify-center">{head}</div>}
          <div
            className="absolute inset-x-0 top-0"
            style={{ transform: `translateY(${first?.start ?? 0}px)` }}
          >
            {seen.map(({ index, key }) => (
              <Row
                key={key}
                index={index}
                item={items[index]!}
                measure={list.measureElement}
                draw={children}
              />
            ))}
          </div>
        </div>
      </div>
      <ToEnd last={items.at(-1)!.id} away={!list.isAtEnd(SLACK)} onPress={() => list.scrollToEnd()} />
    </div>
  )
}

type RowProps<Item> = {
  index: number
  item: Item
  measure: (element: Element | null) => void
  draw: (item: Item, index: number) => ReactNode
}

function Row<Item>({ index, item, measure, draw }: RowProps<Item>) {
  return (
    <div ref={measure} data-index={index} className="flow-root">
      {draw(item, index)}
    </div>
  )
}

/** When the list gets less room, as below it an answer grows line by line, its last row in sight stays there. */
function useKeptFoot(scroller: RefObject<HTMLElement | null>) {
  useLayoutEffect(() => {
    const element = scroller.current
    if (!element) return
    let height = element.clientHeight
    // With less room than usual, as on a phone, it would open above its end.
    if (height < usualRoom) element.scrollTop = element.scrollHeight
    usualRoom = height
    let top = element.scrollTop
    const follow = () => {
      // While the room changes, the browser moves a list that stands at its end.
      if (element.clientHeight === height) top = element.scrollTop
    }
    const observer = new ResizeObserver(() => {
      element.scrollTop = top + height - element.clientHeight
      height = element.clientHeight
      top = element.scrollTop
    })
    element.addEventListener('scroll', follow)
    observer.observe(element)
    return () => {
      observer.disconnect()
      element.removeEventListener('scroll', follow)
    }
  }, [scroller])
}

function useFollowing(list: Virtualizer<HTMLDivElement, Element>, last: Id, followsAll = false) {
  const known = useRef(last)
  useEffect(() => {
    if (known.current === last) return
    known.current = last
    if (followsAll) list.scrollToEnd({ behavior: 'smooth' })
  })
}

/** Asks once for what lies beyond an edge, and again when the edge has moved or the question failed. */
function useMore(near: boolean, edge: Id, load: (() => unknown) | undefined) {
  const asked = useRef<Id | null>(null)
  useEffect(() => {
    if (!near || !load || asked.current === edge) return
    asked.current = edge
    Promise.resolve(load()).catch(() => {
      asked.current = null
    })
  })
}

/** Scrolls to the target. Answers whether it has arrived. */
function useTarget(
  list: Virtualizer<HTMLDivElement, Element>,
  items: readonly Movable[],
  target: Id | null | undefined,
): boolean {
  const [reached, setReached] = useState<Id | null>(null)
  const index = target == null ? -1 : items.findIndex(({ id }) => id === target)
  const isHere = index >= 0
  useEffect(() => {
    if (isHere) list.scrollToIndex(index, { align: 'center', onSettled: () => setReached(target ?? null) })
  }, [target, isHere])
  return !isHere || reached === target
}

/** The way back to the newest row. It says when one has come meanwhile. */
function ToEnd({ last, away, onPress }: { last: Id; away: boolean; onPress: () => void }) {
  const [read, setRead] = useState(last)
  if (!away && read !== last) setRead(last)
  if (!away) return null
  return (
    <Button
      variant="outline"
      onClick={onPress}
      className="absolute! right-4 bottom-3 shadow-float"
      aria-label="Ir al final"
    >
      {read !== last && 'Mensajes nuevos'}
      <ArrowDown />
    </Button>
  )
}
