import { router } from '@inertiajs/react'
import { useRef, useState } from 'react'
import { useHaptics } from '@/lib/device/useHaptics'
import { knowsRepeatedWrites } from '@/offline/queue/currentUser'
import { firstComplaint } from '@/shell/forms/write'
import { positionWithin } from '@/shell/visits/positionWithin'
import { newStepKey, sendOnceGathered } from '@/shell/visits/sendStep'
import type { VisitedRecord } from '@/shell/visits/visitedRecord'
import { appToast } from '@/ui/toast'

type Step = 'take' | 'arrive'

const WORDS: Record<Step, { title: string; failed: string }> = {
  take: { title: 'en ruta', failed: 'Error al tomar el ticket: ' },
  arrive: { title: 'llegada', failed: 'Error al marcar en sitio: ' },
}

/** Some phones show bars where nothing gets through. */
const PATIENCE_MS = 15_000

const SOON_MS = 60_000
/** When each record was taken on this device, by the clock that nobody can set. */
const taken = new Map<string, number>()

const precisely = () => positionWithin(5000)

/** Taking a record and arriving at its merchant. Both send the position if the device knows it in time. */
export function useVisitSteps(record: VisitedRecord, locate = precisely) {
  const [underWay, setUnderWay] = useState<'locating' | 'sending' | null>(null)
  const haptics = useHaptics()
  const keys = useRef({ take: newStepKey(), arrive: newStepKey() })

  const make = async (step: Step) => {
    if (underWay) return
    setUnderWay('locating')
    void haptics.buttonPress()
    const { title, failed } = WORDS[step]
    try {
      const outcome = await sendOnceGathered(record, {
        step,
        title,
        key: keys.current[step],
        patience: PATIENCE_MS,
        gather: async () => {
          const position = await locate()
          setUnderWay('sending')
          return { ...position }
        },
      })
      if (!outcome) {
        keys.current[step] = newStepKey()
        setUnderWay(null)
        return router.reload()
      }
      // Only a step of which nobody knows is tried again as the same one.
      if (outcome.kind !== 'unanswered') keys.current[step] = newStepKey()
      if (step === 'take' && (outcome.kind === 'recorded' || outcome.kind === 'queued')) {
        taken.set(record.page, performance.now())
      }
      if (outcome.kind === 'queued' && navigator.onLine && knowsRepeatedWrites()) {
        appToast.info('Guardado en este teléfono', 'Se enviará en cuanto el servidor responda.')
      }
      // Most answers lead there already: drawn once more, the page would take back the next press.
      if (outcome.kind === 'recorded' && !isAt(record.page, outcome.page?.url)) {
        router.visit(record.page, { preserveScroll: false, preserveState: false })
      }
      if (outcome.kind === 'refused' && !outcome.isTold) {
        appToast.error(firstComplaint(outcome.errors) ?? 'El servidor no aceptó este paso.')
      }
      if (outcome.kind === 'unanswered' && !outcome.isTold) appToast.error(failed + outcome.cause)
    } catch (failure) {
      appToast.error(failed + (failure instanceof Error ? failure.message : String(failure)))
    }
    setUnderWay(null)
  }

  const arrive = () => {
    const since = performance.now() - (taken.get(record.page) ?? Number.NEGATIVE_INFINITY)
    const question = `Acabas de salir hacia ${record.name}. ¿Ya llegaste?`
    if (since > SOON_MS || confirm(question)) void make('arrive')
  }

  return { underWay, take: () => void make('take'), arrive }
}

const isAt = (page: string, url: string | undefined): boolean =>
  url !== undefined && new URL(url, location.href).pathname === new URL(page, location.href).pathname
