import { useEffect } from 'react'
import { writeDraft } from '@/lib/storage'

/** Keeps what is being typed under a key, some time after the last change. Nothing is written while there is nothing to keep. */
export function useDraft(key: string, draft: object | null, pause: number): void {
  useEffect(() => {
    if (!draft) return
    const timer = setTimeout(() => writeDraft(key, draft), pause)
    return () => clearTimeout(timer)
  }, [key, draft, pause])
}
