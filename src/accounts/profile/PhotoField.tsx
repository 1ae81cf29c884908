/*
 * A self-contained photo form: a chosen file passes complaintAbout, goes into Inertia's form data
 * and is read into a data URL that the avatar shows at once. Nothing is sent until the form is
 * submitted, and the submit button exists only while the form holds a file. After a successful
 * post the form is emptied, and whether the preview goes too depends on isQueued.
 */
import { useForm } from '@inertiajs/react'
import { Camera } from 'lucide-react'
import { type ChangeEvent, useState } from 'react'
import { complaintAbout } from '@/accounts/profile/photoRules'
import { toDataUrl } from '@/lib/device/image'
import { isQueued } from '@/offline/queue/queuedPage'
import { Avatar } from '@/ui/Avatar'
import { SubmitButton } from '@/ui/Button'
import { toast } from '@/ui/toast'

/** The profile's photo. A new one shows at once and is stored when its owner says so. */
export function PhotoField({ name, photo }: { name: string; photo?: string | null }) {
  // While this is null the avatar falls back to the stored photo, through `preview ?? photo`.
  const [preview, setPreview] = useState<string | null>(null)
  const form = useForm<{ foto_perfil: File | null }>({ foto_perfil: null })

  const choose = async ({ target: input }: ChangeEvent<HTMLInputElement>) => {
    const file = input.files?.[0]
    if (!file) return
    const complaint = complaintAbout(file)
    if (complaint) {
      toast.error(complaint.title, { description: complaint.description, duration: 5000 })
      // A browser fires no change event when the same file is picked twice in a row, so the input
      // is emptied to let a refused file be tried again.
      input.value = ''
      return
    }
    form.setData('foto_perfil', file)
    try {
      setPreview(await toDataUrl(file))
      const description = 'Presiona "Guardar Foto" para confirmar el cambio'
      toast.success('Foto cargada', { description, duration: 3000 })
    } catch {
      toast.error('Error al leer el archivo', {
        description: 'Intenta nuevamente con otra imagen',
        duration: 5000,
      })
    }
  }
  const save = () =>
    form.post(route('users.update-photo'), {
      preserveScroll: true,
      onSuccess: page => {
        // Puts foto_perfil back to null, which takes the save button away. The preview is separate
        // state and is not touched by this.
        form.reset()
        // Until the server has it, the chosen picture is the only one to show.
        if (!isQueued(page)) setPreview(null)
      },
    })

  return (
    <form
      className="flex flex-col items-center gap-2"
      onSubmit={event => {
        event.preventDefault()
        save()
      }}
    >
      <label className="group relative cursor-pointer rounded-full has-focus-visible:outline-2 has-focus-visible:outline-primary">
        <Avatar name={name} src={preview ?? photo} className="size-20 text-xl!" />
        <span className="absolute right-0 bottom-0 flex size-7 items-center justify-center rounded-full border border-border bg-card text-muted-foreground group-hover:text-foreground">
          <Camera className="size-4" aria-hidden />
        </span>
        <span className="sr-only">Cambiar foto</span>
        <input type="file" accept="image/*" className="sr-only" onChange={event => void choose(event)} />
      </label>
      {form.data.foto_perfil && (
        <SubmitButton busy={form.processing} className="button-small">
          Guardar Foto
        </SubmitButton>
      )}
      {form.errors.foto_perfil && (
        <p role="alert" className="text-error-ink text-xs">
          {form.errors.foto_perfil}
        </p>
      )}
    </form>
  )
}
