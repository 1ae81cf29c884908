/*
 * Follows a press on an element until release, moves the element along and stores where it ends.
 * Listeners on the window live from press to release, and a ref tells the click that follows
 * whether the press was a drag.
 */
import { type PointerEvent as ReactPointerEvent, type RefObject, useRef, useState } from 'react'
import { readStored, writeStored } from '@/lib/storage'

export type Position = { x: number; y: number }

const KEY = 'chatBubblePosition'
/**
 * Checked with closest, so an icon inside a button counts as the button.
 */
const NOT_A_HANDLE = 'button, input, textarea, a, [data-no-drag]'
/** The size to reckon with while the element has none. */
const USUAL = { width: 384, height: 400 }
/** A hand that clicks shakes a little. */
const STILL_A_CLICK = 4

/** Lets the user put an element anywhere in the window, where it stays for the next visits. */
export function useDragging(element: RefObject<HTMLElement | null>) {
  const [position, setPosition] = useState(storedPosition)
  const [isDragging, setDragging] = useState(false)
  const wasDragged = useRef(false)

  const startDragging = (press: ReactPointerEvent) => {
    const box = element.current
    // Cleared before the checks below, so a press that starts no drag also forgets the last one.
    wasDragged.current = false
    if (!box || press.button !== 0 || (press.target as Element).closest(NOT_A_HANDLE)) return
    press.preventDefault()
    const { left, top } = box.getBoundingClientRect()

    const move = ({ clientX, clientY }: PointerEvent) => {
      const dx = clientX - press.clientX
      const dy = clientY - press.clientY
      // A move of 3 by 2 is about 3.6 pixels and still a click. Once past the limit, coming back
      // near the start remains a drag.
      if (!wasDragged.current && Math.hypot(dx, dy) < STILL_A_CLICK) return
      wasDragged.current = true
      setDragging(true)
      // Reckoned from where the press began: a box at 900, pressed at 920 and pulled to 870, goes
      // to 850.
      setPosition(withinWindow({ x: left + dx, y: top + dy }, box))
    }
    const release = () => {
      window.removeEventListener('pointermove', move)
      window.removeEventListener('pointerup', release)
      window.removeEventListener('pointercancel', release)
      setDragging(false)
      if (!wasDragged.current) return
      const { left: x, top: y } = box.getBoundingClientRect()
      setPosition({ x, y })
      writeStored(KEY, { x, y })
    }
    // The window hears the pointer even when it has left the box.
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', release)
    window.addEventListener('pointercancel', release)
  }

  return {
    position,
    isDragging,
    startDragging,
    /** Whether the click that ends a press was a drag. */
    wasDragged: () => wasDragged.current,
  }
}

function storedPosition(): Position | null {
  // A missing or damaged entry gives null, so the element keeps its usual place.
  const stored = readStored<Partial<Position>>(KEY)
  return Number.isFinite(stored?.x) && Number.isFinite(stored?.y) ? (stored as Position) : null
}

function withinWindow({ x, y }: Position, box: { offsetWidth: number; offsetHeight: number }): Position {
  // In a window 1280 wide, a box of 384 may go as far as 896. Where the box is larger than the
  // window, the outer maximum keeps it at 0.
  const right = window.innerWidth - (box.offsetWidth || USUAL.width)
  const bottom = window.innerHeight - (box.offsetHeight || USUAL.height)
  return { x: Math.max(0, Math.min(x, right)), y: Math.max(0, Math.min(y, bottom)) }
}
