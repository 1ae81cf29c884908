import { useMemo, useState } from 'react'
import { readBody } from '@/offline/queue/requestQueue'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import type { DeviceRow } from '@/servicedesk/closing/closingForm'
import { uploadedClosingOf } from '@/servicedesk/visit/uploadedCloseForm'
import { emptyUploadedClosing, photosIn, type UploadedClosing } from '@/servicedesk/visit/uploadedClosing'
import type { PhotoWays, UploadedPhotoEntry } from '@/shell/files/shelf/photoShelf'
import { usePhotoShelf } from '@/shell/files/shelf/usePhotoShelf'
import { type Fate, isSettled, type PastVisit, tryOf, useGoesWith } from '@/shell/visits/closing/settled'
import { dropDraft } from '@/shell/visits/keptDraft'
import { newStepKey } from '@/shell/visits/sendStep'
import { useKeptDraft } from '@/shell/visits/useKeptDraft'

type Borrador = Fate & {
  form: UploadedClosing
  /** Of the closing itself: sent again after a lost answer it is the same one. */
  key: string
  photos: readonly UploadedPhotoEntry[]
}

/** The key goes with the form: a closing whose answer was lost is the same one after the page was closed. */
const newClosing = (): Omit<Borrador, 'photos'> => ({ form: emptyUploadedClosing(), key: newStepKey() })

const isDevice = (place: string) => place.startsWith('equipo-')

type Options = {
  /** Those that this person has made to the record. */
  visits: readonly PastVisit[]
  /** Something was left from before. */
  onRestored?: () => void
}

/**
 * What the technician enters to close a visit, with photos that are uploaded on the way, kept on the device until it is
 * sent or dropped. `place` is a `draftKey` that names the record alone.
 */
export function useUploadedClosing(place: string, ways: PhotoWays, { visits, onRestored }: Options) {
  const [closing, setClosing] = useState(newClosing)
  const { form, key } = closing
  const [isEdited, setIsEdited] = useState(false)
  const { shelf, photos } = usePhotoShelf(ways)
  const touched = isEdited || photos.length > 0
  useUnsavedInput(touched)

  const restore = (draft: Borrador) => {
    setClosing(draft)
    setIsEdited(true)
    shelf.restore(draft.photos)
  }

  // The files of photos that wait lie beside it.
  const draft = useMemo(
    () => ({ ...closing, photos: photos.map(({ file: _, ...photo }) => photo) }),
    [closing, photos],
  )
  useKeptDraft<Borrador>(place, draft, touched, async found => {
    if (await isSettled(found, visits)) return dropDraft(place)
    restore(found)
    onRestored?.()
  })

  /** The visit is recorded, or waits in the queue. */
  const finish = () => {
    setClosing(newClosing)
    setIsEdited(false)
    dropDraft(place)
    const isSent = (place: string) => form.equipos.some(({ key }) => key === place)
    shelf.finish(place =>
      isDevice(place) ? form.resultado === 'exitoso' && isSent(place) : place === form.resultado,
    )
  }
  useGoesWith(closing.corrects, finish)

  return {
    form,
    photos,
    shelf,
    touched,
    corrects: closing.corrects,
    /** Stays the same over all tries to send this closing. */
    stepKey: key,
    change: (edit: (form: UploadedClosing) => UploadedClosing) => {
      setClosing(now => ({ ...now, form: edit(now.form) }))
      setIsEdited(true)
    },
    /** It goes out now. */
    noteTry: () => setClosing(now => ({ ...now, tried: tryOf(visits, now.form.resultado) })),
    photoOf: (device: DeviceRow) => photosIn(photos, device.key).at(-1),
    /** Puts the fields and photos of a refused closing back, to be corrected. */
    correct: async (request: string) => {
      const body = await readBody(request)
      if (body instanceof FormData)
        restore({ ...uploadedClosingOf(body), key: newStepKey(), corrects: request })
    },
    finish,
  }
}
