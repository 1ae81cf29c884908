import { useEffect, useRef, useState } from 'react'
import { call } from '@/lib/http'
import { useSelection } from '@/lib/useSelection'
import { useBusy } from '@/shell/forms/useBusy'
import type { Filters } from '@/shell/lists/useServerList'
import { appToast } from '@/ui/toast'

const ORDER = ['sort', 'direction', 'per_page']

/**
 * Chosen merchants, of this page or of all that match. They belong to the filters that the list was asked with: new
 * ones empty the selection and call a running question off, so that nothing is done to merchants nobody saw.
 */
export function useMatchSelection(filters: Filters) {
  const selection = useSelection()
  const narrowing = Object.fromEntries(Object.entries(filters).filter(([name]) => !ORDER.includes(name)))
  const question = JSON.stringify(narrowing)
  const [askedWith, setAskedWith] = useState(question)
  if (question !== askedWith) {
    setAskedWith(question)
    selection.clear()
  }

  const asking = useRef<AbortController>(undefined)
  useEffect(() => () => asking.current?.abort(), [question])
  const { busy, run } = useBusy<void>()
  const chooseAll = () =>
    run(async () => {
      const controller = new AbortController()
      asking.current = controller
      try {
        const ids = await call<number[]>('GET', route('qpl.comercios.ids'), {
          query: narrowing,
          signal: controller.signal,
        })
        if (!controller.signal.aborted) selection.setAll(ids, true)
      } catch {
        if (!controller.signal.aborted) appToast.error('No se pudieron seleccionar todos los comercios')
      }
    })
  return { selection, chooseAll, choosing: busy }
}
