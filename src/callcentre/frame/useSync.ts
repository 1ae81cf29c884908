import { router } from '@inertiajs/react'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'

/** "Sincronizar": the server asks the call centre for what is new, and the page gets its list again. */
export function useSync(url: string, prop: string) {
  const { busy, run } = useBusy<void>()
  const sync = () =>
    run(async () => {
      const outcome = await writeJson<{ success?: boolean }>('POST', url, undefined, {
        failed: 'No se pudo completar la operación',
      })
      if (outcome.kind === 'recorded' && outcome.data?.success === true) router.reload({ only: [prop] })
    })
  return { busy, sync: () => void sync() }
}
