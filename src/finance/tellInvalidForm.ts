import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { firstComplaint } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

const LATER_MS = 500

/** A long form says in a message what it lacks: the field itself may lie far from the button. */
export function tellInvalidForm(outcome: WriteOutcome): void {
  if (outcome.kind !== 'refused' || outcome.isTold) return
  const count = Object.keys(outcome.errors).length
  appToast.error('Error de validación', firstComplaint(outcome.errors))
  if (count > 1) setTimeout(() => appToast.warning(`Hay ${count} errores en el formulario`), LATER_MS)
}
