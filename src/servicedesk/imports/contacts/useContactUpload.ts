import { useState } from 'react'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'

/** The upload of a workbook of contacts. The file stays chosen until the server, or the queue, has it. */
export function useContactUpload() {
  const form = useWriteForm<{ archivo: File | null }>({ archivo: null })
  const [uploaded, setUploaded] = useState(0)
  return {
    file: form.fields.archivo,
    choose: ([archivo]: File[]) => form.change({ archivo: archivo ?? null }),
    error: form.errors.archivo,
    busy: form.busy,
    uploaded,
    send: async (): Promise<WriteOutcome> => {
      setUploaded(0)
      const outcome = await form.send('POST', route('qpl.contactos-import.store'), {
        preserveScroll: true,
        queuedAs: { title: 'Importar contactos' },
        onProgress: progress => setUploaded(Math.round(progress?.percentage ?? 0)),
      })
      if (isDone(outcome)) form.reset()
      return outcome
    },
  }
}
