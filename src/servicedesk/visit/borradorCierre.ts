import { session } from '@/lib/storage'
import { currentUser } from '@/offline/queue/currentUser'
import type { UploadedPhotoEntry } from '@/servicedesk/visit/photos/photoShelf'
import type { UploadedClosing } from '@/servicedesk/visit/uploadedClosing'

export type Borrador = {
  form: UploadedClosing
  /** Of the closing itself: sent again after a lost answer it is the same one. */
  key: string
  photos: readonly UploadedPhotoEntry[]
}

type Stored = Borrador & { usuario: string | null }

const isQuota = (failure: unknown) => {
  const { name, code } = (failure ?? {}) as Partial<DOMException>
  return name === 'QuotaExceededError' || code === 22
}

/** What was entered to close a record, for as long as its tab lives. Nobody else at this phone gets to see it. */
export const borradorCierre = {
  read(place: string): Borrador | undefined {
    try {
      const stored = JSON.parse(session().getItem(place) ?? 'null') as Stored | null
      if (!stored?.form) return undefined
      if (stored.usuario === currentUser().user) return stored
      session().removeItem(place)
    } catch {
      // Blocked storage and broken drafts count as none.
    }
    return undefined
  },

  save(place: string, { form, key, photos }: Borrador): true | 'quota' | false {
    const stored: Stored = {
      usuario: currentUser().user,
      form,
      key,
      photos: photos.map(({ file: _, ...photo }) => photo),
    }
    try {
      session().setItem(place, JSON.stringify(stored))
      return true
    } catch (failure) {
      return isQuota(failure) && 'quota'
    }
  },

  clear(place: string): void {
    try {
      session().removeItem(place)
    } catch {
      // Nothing was stored where storage is blocked.
    }
  },
}
