import type { RequestPayload } from '@inertiajs/core'
import { useState } from 'react'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

type Removal = {
  /** "la serie PX1001" */
  what: string
  url: string
  body?: RequestPayload
}

/** Deletes one thing after the other, each after a question. `removing` is the name of the present one. */
export function useRemoval() {
  const [removing, setRemoving] = useState<string>()
  const remove = async ({ what, url, body }: Removal) => {
    const isSure = await ask({
      title: `¿Eliminar ${what}?`,
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    if (!isSure) return
    setRemoving(what)
    await write('DELETE', url, body, { preserveScroll: true, queuedAs: { title: `Eliminar ${what}` } })
    setRemoving(undefined)
  }
  return { remove, removing }
}
