import { useForm } from '@inertiajs/react'
import { TriangleAlert } from 'lucide-react'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Field, Input } from '@/ui/Field'

export function CloseOthersDialog({ count, onClose }: { count: number; onClose: () => void }) {
  const form = useForm({ password: '' })
  const closeOthers = () =>
    form.delete(route('users.sessions.destroy-others'), { preserveScroll: true, onSuccess: onClose })
  return (
    <Dialog
      open
      onOpenChange={onClose}
      title={
        <span className="flex items-center gap-2">
          <TriangleAlert className="size-5 shrink-0 text-warning-ink" aria-hidden />
          ¿Cerrar todas las otras sesiones?
        </span>
      }
      description={`Se cerrarán ${count} sesión(es) en otros dispositivos. Deberás iniciar sesión nuevamente en esos dispositivos.`}
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <Button
            variant="destructive"
            disabled={form.processing || !form.data.password}
            onClick={closeOthers}
          >
            {form.processing ? 'Cerrando...' : 'Cerrar todas'}
          </Button>
        </>
      }
    >
      <form
        noValidate
        onSubmit={event => {
          event.preventDefault()
          closeOthers()
        }}
      >
        <Field label="Confirma tu contraseña" error={form.errors.password}>
          <Input
            type="password"
            autoComplete="current-password"
            placeholder="Tu contraseña actual"
            value={form.data.password}
            onChange={event => form.setData('password', event.target.value)}
          />
        </Field>
      </form>
    </Dialog>
  )
}
