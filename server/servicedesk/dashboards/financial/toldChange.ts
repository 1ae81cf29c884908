import { noteChanges } from '../../../core/headers/edits'

/**
 * Changes what holds from today on. That begins a record of its own, but whoever has read the former one is told of the
 * change before they change it too.
 */
export function toldChange(inForce: () => object | undefined, nothing: object, change: () => void): void {
  const before = inForce() ?? nothing
  change()
  const now = inForce()
  if (now && now !== before) noteChanges(before, now)
}
