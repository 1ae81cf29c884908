/*
 * Adds and removes the photos that a closing form holds for each visit result, and tells callers
 * whether an addition is still being prepared. Both operations go through one edit, which replaces
 * the list of the given result and keeps the others.
 */
import { useState } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { agregarFotosCierre } from '@/servicedesk/closing/agregarFotosCierre'
import type { ClosingForm } from '@/servicedesk/closing/closingForm'
import type { VisitResult } from '@/servicedesk/model/incident'

type Change = (edit: (form: ClosingForm) => ClosingForm) => void

/** The photo lists of a closing. Compressing takes a while, and the visit must not be closed without them. */
export function useClosingPhotos(change: Change) {
  const { isMobile } = useDeviceDetection()
  // A count rather than a flag, because additions can overlap: when the first of two ends, 1 is
  // left and isCompressing stays true.
  const [running, setRunning] = useState(0)
  const edit = (result: VisitResult, list: (photos: File[]) => File[]) =>
    change(form => ({ ...form, fotos: { ...form.fotos, [result]: list(form.fotos[result]) } }))

  return {
    isCompressing: running > 0,
    add: async (result: VisitResult, files: File[]) => {
      setRunning(count => count + 1)
      const photos = await agregarFotosCierre(files, result, isMobile)
      if (photos.length > 0) edit(result, held => [...held, ...photos])
      setRunning(count => count - 1)
    },
    remove: (result: VisitResult, index: number) => edit(result, held => held.toSpliced(index, 1)),
  }
}
