import { useId } from 'react'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Field, Input } from '@/ui/Field'

type AgregarContactoDialogProps = { open: boolean; onClose: () => void; incidente: number }

/** Somebody whom the technician met at the merchant's, and who is confirmed thereby. */
export function AgregarContactoDialog({ open, onClose, incidente }: AgregarContactoDialogProps) {
  const id = useId()
  const form = useWriteForm(
    { contacto: '', telefono: '', email: '', cargo: '' },
    { of: incidente, isShown: open },
  )
  const { errors } = form
  const input = (name: keyof typeof form.fields) => ({
    value: form.fields[name],
    onChange: (event: { target: { value: string } }) => form.change({ [name]: event.target.value }),
  })

  const add = async () => {
    const outcome = await form.send('POST', route('qpl.mi-panel.agregar-contacto', incidente), {
      success: 'Contacto agregado y validado correctamente',
      queuedAs: { title: `Contacto: ${form.fields.contacto}` },
    })
    if (!isDone(outcome)) return
    form.reset()
    onClose()
  }

  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => !isOpen && onClose()}
      title="Agregar Contacto"
      description="El contacto se agregará como validado automáticamente"
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <SubmitButton form={id} busy={form.busy} busyText="Agregando...">
            Agregar Contacto
          </SubmitButton>
        </>
      }
    >
      <form
        id={id}
        className="flex flex-col gap-4"
        onSubmit={event => {
          event.preventDefault()
          void add()
        }}
      >
        <Field label="Nombre" required error={errors.contacto}>
          <Input required placeholder="Nombre del contacto" {...input('contacto')} />
        </Field>
        <Field label="Teléfono" error={errors.telefono}>
          <Input type="tel" placeholder="+56 9 1234 5678" {...input('telefono')} />
        </Field>
        <Field label="Email" error={errors.email}>
          <Input type="email" {...input('email')} />
        </Field>
        <Field label="Cargo" error={errors.cargo}>
          <Input placeholder="Encargado, Dueño, etc." {...input('cargo')} />
        </Field>
      </form>
    </Dialog>
  )
}
