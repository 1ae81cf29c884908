import { type FormEvent, useId } from 'react'
import { ContactFields, PhoneFields } from '@/servicedesk/merchants/ContactFields'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { appToast } from '@/ui/toast'

const START = { contacto: '', cargo: '', telefono: '', email: '', whatsapp: '' }

type ContactDialogProps = { open: boolean; onClose: () => void; codigo_comercio: string }

/** Adds somebody at the merchant's. */
export function ContactDialog({ open, onClose, codigo_comercio }: ContactDialogProps) {
  const id = useId()
  const form = useDialogForm(open, () => START)

  const submit = async (event: FormEvent) => {
    event.preventDefault()
    const { contacto } = form.fields
    if (!contacto.trim()) return appToast.error('El nombre del contacto es requerido')
    const outcome = await form.send('POST', route('qpl.contactos.store'), {
      data: { codigo_comercio, ...form.fields },
      preserveScroll: true,
      failed: 'Error al agregar contacto',
      queuedAs: { title: `Agregar contacto ${contacto.trim()}` },
    })
    if (!isDone(outcome)) return
    if (outcome.kind === 'recorded') appToast.success('Contacto agregado correctamente')
    form.reset()
    onClose()
  }

  const shared = { fields: form.fields, errors: form.errors, onChange: form.change }
  return (
    <Dialog
      open={open}
      onOpenChange={open => open || onClose()}
      title="Agregar contacto"
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <SubmitButton form={id} busy={form.busy}>
            Agregar contacto
          </SubmitButton>
        </>
      }
    >
      <form id={id} noValidate className="flex flex-col gap-4" onSubmit={submit}>
        <ContactFields {...shared} />
        <PhoneFields {...shared} />
      </form>
    </Dialog>
  )
}
