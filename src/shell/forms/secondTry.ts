import type { CallOutcome } from '@/shell/forms/judgedCall'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { REGISTERED } from '@/shell/forms/registered'
import { ask } from '@/ui/ask'

type Refused<Result> = Extract<Result, { kind: 'refused' }>

/**
 * Runs one try of a filling-in. Where the server has an earlier one whose answer got lost, and something was changed since,
 * the person decides: `show` leads to what is stored, and the write counts as recorded.
 */
export async function triedOnce<Result extends WriteOutcome | CallOutcome<unknown>>(
  filling: string | undefined,
  attempt: (filling: string | undefined) => Promise<Result>,
  show: (registered: Refused<Result>) => Promise<Result>,
): Promise<Result> {
  const outcome = await attempt(filling)
  if (filling === undefined || outcome.kind !== 'refused' || !(REGISTERED.text in outcome.errors))
    return outcome
  let isAnother = false
  const isToShow = await ask({
    title: 'Ya se registró',
    description:
      'Tu primer envío sí llegó. Lo que cambiaste después no se guardó: puedes corregirlo en el registro.',
    confirmText: 'Ver registro',
    cancelText: 'Volver',
    further: { text: 'Enviar como otro', onPress: () => (isAnother = true) },
  })
  if (isToShow) return show(outcome as Refused<Result>)
  // The same name at each further try: one of those may get lost too.
  return isAnother ? triedOnce(`${filling}+`, attempt, show) : { ...outcome, isTold: true }
}
