import { type CollisionDetector, Plugin } from '@dnd-kit/abstract'
import { defaultCollisionDetection } from '@dnd-kit/collision'
import {
  Accessibility,
  AutoScroller,
  Cursor,
  type DragDropManager,
  type DragDropManagerInput,
  type Draggable,
  type Droppable,
  KeyboardSensor,
  PointerActivationConstraints,
  PointerSensor,
  PreventSelection,
  StyleInjector,
} from '@dnd-kit/dom'
import { isSortable, SortableKeyboardPlugin } from '@dnd-kit/dom/sortable'
import { innerOf } from '@/lib/innerOf'

/** What is said about a record while it moves: its name, and its place as "Nuevo, lugar 3". */
export type Spoken = { name: string; place: string }

type Moment = { operation: { source: Draggable | null; target: Droppable | null } }

const spokenOf = (entity: Draggable | Droppable | null) => entity?.data as Partial<Spoken> | undefined

const { Delay, Distance } = PointerActivationConstraints

/** A mouse pulls the whole card. A finger scrolls, unless it starts on the handle or rests a moment. */
const activationConstraints = ({ pointerType, target }: PointerEvent) => {
  const onHandle = (target as Element).closest('[data-handle]') !== null
  if (pointerType !== 'touch' || onHandle) return [new Distance({ value: 4 })]
  return [new Delay({ value: 300, tolerance: 6 })]
}

/** Enter opens, so only Space takes hold. */
const keyboard = KeyboardSensor.configure({
  keyboardCodes: { ...KeyboardSensor.defaults.keyboardCodes, start: ['Space'] },
})

const speech = Accessibility.configure({
  screenReaderInstructions: {
    draggable:
      'Para mover, presione la barra espaciadora, use las flechas y presiónela otra vez para soltar. Escape cancela.',
  },
  announcements: {
    dragstart: ({ operation: { source } }: Moment) => `${spokenOf(source)?.name}: en movimiento.`,
    dragover: ({ operation: { source, target } }: Moment) =>
      target && target.id !== source?.id ? `${spokenOf(target)?.place}.` : undefined,
    dragend: ({ operation: { source }, canceled }: Moment & { canceled: boolean }) => {
      const spoken = spokenOf(source)
      return canceled ? `${spoken?.name} vuelve a su lugar.` : `${spoken?.name} queda en ${spoken?.place}.`
    },
  },
})

/** At the edge of a phone the kit would run through five columns a second. */
const calmScrolling = AutoScroller.configure({ acceleration: 8 })

/**
 * These two set a style on everything there is, which on a full board takes longer than a frame. No text is selected
 * from a card anyway, and the lifted card brings its own cursor.
 */
const isQuick = (plugin: unknown) => plugin !== Cursor && plugin !== PreventSelection

/**
 * The kit adds its own styles when the first card is lifted, and the browser then styles and lays out the whole page
 * anew: on a full board longer than a frame. While the page is being built they cost next to nothing.
 */
class StylesAtOnce extends Plugin<DragDropManager> {
  constructor(manager: DragDropManager) {
    super(manager)
    const styles = manager.registry.plugins.get(StyleInjector)
    const everywhere = new Set([document])
    if (styles) Object.defineProperty(innerOf(styles, 'roots'), 'roots', { value: everywhere })
  }
}

/** For the `DragDropProvider` of cards, which are pulled by their whole surface. */
export const cardDragging: DragDropManagerInput = {
  sensors: [
    PointerSensor.configure({ activationConstraints, activatorElements: source => [source.element] }),
    keyboard,
  ],
  plugins: defaults => [StylesAtOnce, ...defaults.filter(isQuick), calmScrolling, speech],
}

/** For the `DragDropProvider` of rows, which may hold fields and are pulled by their handle. */
export const rowDragging: DragDropManagerInput = {
  sensors: [PointerSensor.configure({ activationConstraints }), keyboard],
  plugins: defaults => [...defaults, speech],
}

/**
 * A pointer that comes to another column is taken by the column first, and then by its cards: the kit measures all that
 * accept a card when it is lifted, which on a full board takes longer than a frame. Keys look for the next place
 * everywhere.
 */
export function acceptsFrom(group: string, source: Draggable): boolean {
  if (source.type !== 'card') return false
  const isByKeys = source.manager?.dragOperation.activatorEvent instanceof KeyboardEvent
  return isByKeys || !isSortable(source) || source.group === group
}

/**
 * Whoever takes a card by its edge still covers the old neighbours with the rest of it when the pointer has come to
 * another column: they let it go.
 */
export const cardCollision: CollisionDetector = input => {
  const card = input.droppable as unknown as Droppable
  const pointer = input.dragOperation.position.current
  const isOver = (column?: Droppable) => column?.shape?.containsPoint(pointer) === true
  const all = card.manager!.registry.droppables
  const isElsewhere =
    isSortable(card) &&
    !isOver(all.get(card.group!)) &&
    [...all].some(other => other.type === 'column' && isOver(other))
  return isElsewhere ? null : defaultCollisionDetection(input)
}

/** The kit would also shift elements behind React's back; here the order is state. */
export const sortablePlugins = [SortableKeyboardPlugin]
