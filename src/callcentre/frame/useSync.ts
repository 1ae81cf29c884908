import { router } from '@inertiajs/react'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

const FAILED = 'No se pudo completar la operación'

/** Asks the call centre to do something. Only its own `success` says that it was done. */
export async function act(url: string): Promise<boolean> {
  const outcome = await writeJson<{ success?: boolean }>('POST', url, undefined, { failed: FAILED })
  if (outcome.kind !== 'recorded') return false
  const isDone = outcome.data?.success === true
  if (!isDone) appToast.error(FAILED)
  return isDone
}

/** "Sincronizar": the server asks the call centre for what is new, and the page gets its list again. */
export function useSync(url: string, prop: string) {
  const { busy, run } = useBusy<void>()
  const sync = () =>
    run(async () => {
      if (await act(url)) router.reload({ only: [prop] })
    })
  return { busy, sync: () => void sync() }
}
