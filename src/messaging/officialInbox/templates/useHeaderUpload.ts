/*
 * Uploads a header file and puts its address into the filling, then asks the server to keep it
 * with the template. The two steps differ in weight: a failed upload gives a complaint, a failed
 * keeping merely leaves the file without `isSaved`. Both report through the `change` of the choice
 * for which the file was picked, which ignores them once another template is chosen.
 */
import { useState } from 'react'
import { call, HttpError, request, serverMessage } from '@/lib/http'
import type { ChangeFilling, Filling } from '@/messaging/officialInbox/templates/useFilling'
import { type MediaHeader, mediaHeader } from '@/shell/templates/templates'

const KINDS: Record<MediaHeader, string> = { IMAGE: 'image', VIDEO: 'video', DOCUMENT: 'document' }

/** Uploads the file above a template's text. It belongs to the template for which it was picked. */
export function useHeaderUpload({ choice, template }: Filling, change: ChangeFilling) {
  const [complaint, setComplaint] = useState<{ choice: symbol; text: string }>()

  const upload = async (file: File) => {
    // Without a template, or with one whose header takes no media, nothing is uploaded.
    const type = template && mediaHeader(template)
    if (!type) return
    const body = new FormData()
    body.set('file', file)
    body.set('tipo', KINDS[type])
    setComplaint(undefined)
    change({ isUploading: true })
    try {
      const { url } = await call<{ url: string }>('POST', route('whatsapp.flujos.upload-media'), { body })
      // File and flag change together, so there is no moment in which the upload is over and the
      // file still missing.
      change({ file: { url, name: file.name }, isUploading: false })
      // Not awaited: the file can be used from here on, whatever becomes of the keeping.
      void save(type, url, file.name)
    } catch (error) {
      const reason = error instanceof HttpError ? serverMessage(error.data) : undefined
      setComplaint({ choice, text: reason ?? 'Error al subir el archivo' })
      change({ isUploading: false })
    }
  }
  /** For the next time; the message goes out without it too. */
  const save = async (media_type: MediaHeader, media_url: string, filename: string) => {
    const url = route('whatsapp.chat-oficial.template-header-media.store')
    const body = { template_name: template?.name, media_type, media_url, filename }
    // A refusal and a failed connection both come out as `false`, so `save` doesn't reject for
    // either.
    const isSaved = await request('POST', url, { body }).then(
      ({ ok }) => ok,
      () => false,
    )
    // Another file may have been uploaded meanwhile. Only if the address is still the same does
    // the mark belong to the file that stands there.
    if (isSaved) change(now => (now.file?.url === media_url ? { file: { ...now.file, isSaved } } : {}))
  }
  // A complaint is shown only beside the choice it arose from; choosing another template hides it
  // without clearing the state.
  return { upload, complaint: complaint?.choice === choice ? complaint.text : undefined }
}
