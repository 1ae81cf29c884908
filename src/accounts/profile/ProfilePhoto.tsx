import { useForm } from '@inertiajs/react'
import { Camera } from 'lucide-react'
import { useState } from 'react'
import { complaintAbout } from '@/accounts/profile/photoRules'
import { toDataUrl } from '@/lib/device/image'
import { isQueued } from '@/offline/queue/queuedPage'
import { FileZone } from '@/shell/files/FileZone'
import { Avatar } from '@/ui/Avatar'
import { SubmitButton } from '@/ui/Button'
import { toast } from '@/ui/toast'

/** The profile's photo. A new one shows at once and is stored when its owner says so. */
export function ProfilePhoto({ name, photo }: { name: string; photo?: string | null }) {
  const [preview, setPreview] = useState<string | null>(null)
  const form = useForm<{ foto_perfil: File | null }>({ foto_perfil: null })

  const choose = async (file: File) => {
    const complaint = complaintAbout(file)
    if (complaint) {
      toast.error(complaint.title, { description: complaint.description, duration: 5000 })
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
