/*
 * Keeps a new profile photo in two places in turn: in the write form while it is chosen, then in
 * `waiting` while its upload is queued. The avatar shows whichever of the two exists, and
 * otherwise the stored photo. A file must pass complaintAbout and be readable before the form
 * takes it, and submitting the form is what sends it.
 */
import { Camera } from 'lucide-react'
import { useState } from 'react'
import { complaintAbout } from '@/accounts/profile/photoRules'
import { toDataUrl } from '@/lib/device/image'
import { useObjectUrl } from '@/lib/useObjectUrl'
import { FileZone } from '@/shell/files/FileZone'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Avatar } from '@/ui/Avatar'
import { SubmitButton } from '@/ui/Button'
import { toast } from '@/ui/toast'

/**
 * Kept outside the component, so each render hands useWriteForm the same object.
 */
const NO_PHOTO: { foto_perfil: File | null } = { foto_perfil: null }

/** The profile's photo. A new one shows at once and is stored when its owner says so. */
export function ProfilePhoto({ name, photo }: { name: string; photo?: string | null }) {
  const { fields, errors, change, send, busy, reset } = useWriteForm(NO_PHOTO)
  const chosen = fields.foto_perfil
  /** Until the server has it, it is the only picture to show. */
  const [waiting, setWaiting] = useState<File | null>(null)
  // A newly chosen file goes before a queued one, so picking B while A still waits shows B.
  const preview = useObjectUrl(chosen ?? waiting)

  const choose = async (file: File) => {
    const complaint = complaintAbout(file)
    if (complaint) {
      toast.error(complaint.title, { description: complaint.description, duration: 5000 })
      return
    }
    try {
      // The data URL itself is not used. Awaiting it sends an unreadable file to the catch before
      // the form changes, so an earlier choice stays as it was.
      await toDataUrl(file)
      change({ foto_perfil: file })
      const description = 'Presiona "Guardar Foto" para confirmar el cambio'
      toast.success('Foto cargada', { description, duration: 3000 })
    } catch {
      toast.error('Error al leer el archivo', {
        description: 'Intenta nuevamente con otra imagen',
        duration: 5000,
      })
    }
  }
  const save = async () => {
    const outcome = await send('POST', route('users.update-photo'), { preserveScroll: true })
    // On any outcome that isn't done, the chosen file and its button stay, so the same picture can
    // be sent again.
    if (!isDone(outcome)) return
    // `chosen` is the file of the render in which save was called, so it can still be handed over
    // here. An outcome that isn't queued clears `waiting`, and the avatar goes back to the `photo`
    // prop.
    setWaiting(outcome.kind === 'queued' ? chosen : null)
    reset()
  }

  return (
    <form
      className="flex flex-col items-center gap-2"
      onSubmit={event => {
        event.preventDefault()
        void save()
      }}
    >
      <FileZone
        accept="image/*"
        className="group rounded-full"
        onChoose={([file]) => file && void choose(file)}
      >
        <Avatar name={name} src={preview ?? photo} className="size-20 text-xl!" />
        <span className="absolute right-0 bottom-0 flex size-7 items-center justify-center rounded-full border border-border bg-card text-muted-foreground group-hover:text-foreground">
          <Camera className="size-4" aria-hidden />
        </span>
        <span className="sr-only">Cambiar foto</span>
      </FileZone>
      {chosen && (
        <SubmitButton busy={busy} className="button-small">
          Guardar Foto
        </SubmitButton>
      )}
      {errors.foto_perfil && (
        <p role="alert" className="text-error-ink text-xs">
          {errors.foto_perfil}
        </p>
      )}
    </form>
  )
}
