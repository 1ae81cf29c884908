import { router } from '@inertiajs/react'
import { toast } from '@/ui/toast'

/** Sends the signature pad's picture, a data URL. The page begins afresh once it is stored. */
export function saveSignature(picture: string | null, onSaved?: () => void): void {
  if (!picture) return
  const [, encoded] = picture.split(',')
  if (encoded === undefined) throw new Error('Formato de firma inválido')
  const bytes = Uint8Array.from(atob(encoded), character => character.charCodeAt(0))
  const body = new FormData()
  body.append('firma_usuario', new File([bytes], 'signature.png', { type: 'image/png' }))
  router.post(route('users.update-signature'), body, {
    // A refused signature stays on the pad.
    preserveState: 'errors',
    onSuccess: onSaved,
    onError: errors => void toast.error(`Error al guardar firma: ${Object.values(errors).join(', ')}`),
  })
}
