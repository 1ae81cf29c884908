import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { firstComplaint } from '@/shell/forms/write'
import { toast } from '@/ui/toast'

/** What the last try lacked says nothing beside the next one's success. */
const ID = 'refused-lines'

/**
 * Why the server refused a form with many lines: "Línea 12: Hay 3 de Rollo." Its text may stand far from the button, or
 * nowhere, so the line comes into sight as well. What concerns no field was said already.
 */
export function tellRefusal(outcome: WriteOutcome, fields: object): void {
  toast.dismiss(ID)
  if (outcome.kind !== 'refused' || outcome.isTold) return
  const name = Object.keys(outcome.errors).find(name => name.split('.')[0]! in fields)
  if (name === undefined) return
  const complaint = firstComplaint(outcome.errors, name)!
  const index = /^items\.(\d+)/.exec(name)?.[1]
  if (index === undefined) return void toast.error(complaint, { id: ID, duration: 5000 })
  const line = Number(index) + 1
  toast.error(`Línea ${line}: ${complaint}`, { id: ID, duration: 5000 })
  document.querySelector(`[data-line="${line}"]`)?.scrollIntoView({ block: 'center' })
}
