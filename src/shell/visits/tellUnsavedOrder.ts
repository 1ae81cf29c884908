import type { FailedWrite } from '@/shell/forms/judgedWrite'
import { whyNot } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

/** For a day's order that goes back to what the server has: a list that moves by itself looks broken. */
export const tellUnsavedOrder = (outcome: FailedWrite) =>
  appToast.error('El orden de tu jornada no se guardó', whyNot(outcome))
