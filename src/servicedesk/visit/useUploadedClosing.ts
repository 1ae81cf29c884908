import { useEffect, useState } from 'react'
import { readBody } from '@/offline/queue/requestQueue'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import type { DeviceRow } from '@/servicedesk/closing/closingForm'
import type { Borrador } from '@/servicedesk/visit/borradorCierre'
import type { PhotoWays } from '@/servicedesk/visit/photos/photoShelf'
import { usePhotoShelf } from '@/servicedesk/visit/photos/usePhotoShelf'
import { uploadedClosingOf } from '@/servicedesk/visit/uploadedCloseForm'
import { emptyUploadedClosing, photosIn, type UploadedClosing } from '@/servicedesk/visit/uploadedClosing'
import { newStepKey } from '@/shell/visits/sendStep'

/** The key goes with the form: a closing whose answer was lost is the same one after the page was closed. */
const newClosing = () => ({ form: emptyUploadedClosing(), key: newStepKey() })

const isDevice = (place: string) => place.startsWith('equipo-')

/** What the technician enters to close a visit, with photos that are uploaded on the way. Keeping `draft` is the caller's. */
export function useUploadedClosing(ways: PhotoWays, earlier?: Borrador) {
  const [{ form, key }, setClosing] = useState<Pick<Borrador, 'form' | 'key'>>(() => earlier ?? newClosing())
  const [isEdited, setIsEdited] = useState(earlier !== undefined)
  const { shelf, photos } = usePhotoShelf(ways, earlier?.photos)
  const touched = isEdited || photos.length > 0
  useUnsavedInput(touched)

  const devices = form.equipos.map(device => device.key).join()
  useEffect(() => {
    const present = new Set(devices.split(','))
    shelf.removeFrom(place => isDevice(place) && !present.has(place))
  }, [shelf, devices])

  const restore = (draft: Borrador) => {
    setClosing(draft)
    setIsEdited(true)
    shelf.restore(draft.photos)
  }

  return {
    form,
    photos,
    shelf,
    touched,
    /** Stays the same over all tries to send this closing. */
    stepKey: key,
    draft: { form, key, photos },
    restore,
    change: (edit: (form: UploadedClosing) => UploadedClosing) => {
      setClosing(now => ({ ...now, form: edit(now.form) }))
      setIsEdited(true)
    },
    photoOf: (device: DeviceRow) => photosIn(photos, device.key).at(-1),
    /** Puts the fields and photos of a refused closing back, to be corrected. */
    correct: async (request: string) => {
      const body = await readBody(request)
      if (body instanceof FormData) restore({ ...uploadedClosingOf(body), key: newStepKey() })
    },
    /** The visit is recorded, or waits in the queue. */
    finish: () => {
      setClosing(newClosing)
      setIsEdited(false)
      shelf.finish(place => (isDevice(place) ? form.resultado === 'exitoso' : place === form.resultado))
    },
  }
}
