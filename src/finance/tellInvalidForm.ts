import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { firstComplaint } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

const LATER_MS = 500

/** A long form says in a message what it lacks: the field itself may lie far from the button. */
export function tellInvalidForm(outcome: WriteOutcome, fields: object): void {
  if (outcome.kind !== 'refused' || outcome.isTold) return
  const names = Object.keys(outcome.errors)
  // What no field shows was said already.
  const isAtField = names.every(name => name.split('.')[0]! in fields)
  if (isAtField) appToast.error('Error de validación', firstComplaint(outcome.errors))
  if (names.length > 1)
    setTimeout(() => appToast.warning(`Hay ${names.length} errores en el formulario`), LATER_MS)
}
