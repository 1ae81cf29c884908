/*
 * Gives a page the two steps that begin a visit, and the name of the action it is busy with. Both
 * run through one function: it marks the action, waits for a position, sends the step under its
 * key, then either reloads the record's page or shows a toast. The busy state is shared with the
 * page, which can set it for actions of its own.
 */
import { router } from '@inertiajs/react'
import { useRef, useState } from 'react'
import { useHaptics } from '@/lib/device/useHaptics'
import { firstComplaint } from '@/shell/forms/write'
import { positionWithin } from '@/shell/visits/positionWithin'
import { newStepKey, sendStep } from '@/shell/visits/sendStep'
import type { VisitedRecord } from '@/shell/visits/visitedRecord'
import { appToast } from '@/ui/toast'

/** What the page is sending, if anything. */
export type AccionEnCurso = 'tomar_ticket' | 'en_sitio' | 'cierre' | 'regenerar-cue'

const WORDS = {
  take: { action: 'tomar_ticket', failed: 'Error al tomar el ticket: ' },
  arrive: { action: 'en_sitio', failed: 'Error al marcar en sitio: ' },
} as const

/** Taking a record and arriving at its merchant. Both send the position if the device knows it in time. */
export function useVisitSteps(record: VisitedRecord) {
  const [accionEnCurso, setAccionEnCurso] = useState<AccionEnCurso | null>(null)
  const haptics = useHaptics()
  // Each step has a key of its own, kept in a ref so that it outlives renders and changing it
  // causes none.
  const keys = useRef({ take: newStepKey(), arrive: newStepKey() })

  const make = async (step: 'take' | 'arrive') => {
    // While an action is named, a further press does nothing. This covers both steps and whatever
    // the page itself has set.
    if (accionEnCurso) return
    const { action, failed } = WORDS[step]
    setAccionEnCurso(action)
    void haptics.buttonPress()
    try {
      // Waits five seconds at most; without a position the step goes out with empty data.
      const data = (await positionWithin(5000)) ?? {}
      const outcome = await sendStep(record, { step, data, key: keys.current[step] })
      // Only a step of which nobody knows is tried again as the same one.
      if (outcome.kind !== 'unanswered') keys.current[step] = newStepKey()
      if (outcome.kind === 'recorded') {
        router.visit(record.page, { preserveScroll: false, preserveState: false })
      }
      if (outcome.kind === 'refused' && !outcome.isTold) {
        appToast.error(firstComplaint(outcome.errors) ?? 'El servidor no aceptó este paso.')
      }
      if (outcome.kind === 'unanswered' && !outcome.isTold) appToast.error(failed + outcome.cause)
    } catch (failure) {
      appToast.error(failed + (failure instanceof Error ? failure.message : String(failure)))
    }
    // Reached after success and failure alike, because the catch ends in a toast and doesn't throw
    // again.
    setAccionEnCurso(null)
  }

  return {
    accionEnCurso,
    setAccionEnCurso,
    tomarIncidente: () => make('take'),
    registrarLlegada: () => make('arrive'),
  }
}
