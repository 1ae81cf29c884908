import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { firstComplaint } from '@/shell/forms/write'
import { toast } from '@/ui/toast'

const LATER_MS = 500
const FIRST = 'invalid-form'
const COUNT = 'invalid-form-count'

let later: ReturnType<typeof setTimeout> | undefined

/**
 * A long form says in a message what it lacks: the field itself may lie far from the button. Tell it each outcome, since
 * what the last try lacked says nothing beside the next one's success.
 */
export function tellInvalidForm(outcome: WriteOutcome, fields: object): void {
  clearTimeout(later)
  toast.dismiss(FIRST)
  toast.dismiss(COUNT)
  if (outcome.kind !== 'refused' || outcome.isTold) return
  const names = Object.keys(outcome.errors)
  const shown = names.filter(name => name.split('.')[0]! in fields)
  // What no field shows was said already.
  if (shown.length === names.length)
    toast.error('Error de validación', {
      id: FIRST,
      description: firstComplaint(outcome.errors),
      duration: 5000,
    })
  if (shown.length > 1)
    later = setTimeout(() => {
      toast.warning(`Hay ${shown.length} errores en el formulario`, { id: COUNT, duration: 4000 })
    }, LATER_MS)
}
