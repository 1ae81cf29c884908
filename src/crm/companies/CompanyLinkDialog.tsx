/*
 * Collects how a customer should receive a data request, has the server create the link, and hands
 * the address to the caller. Each run goes through `submit`: it stops early without a connection,
 * sends the form, and looks for the address in the flashed answer. Only when that is found does
 * the caller get the link, after which the dialog closes and the form returns to its starting
 * values.
 */
import { flashOf } from '@/crm/companies/flashOf'
import type { CrmCompany } from '@/crm/model/companies'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, Input, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

/**
 * A destination is kept while its switch is off, since switching only hides the input. Turning it
 * on again brings back what was typed.
 */
type CompanyDataFormRequest = {
  enviar_email: boolean
  enviar_whatsapp: boolean
  email_destino: string
  telefono_destino: string
  mensaje_personalizado: string
}

/**
 * Both channels start off, so the plain case is a link without a message sent. A missing e-mail or
 * phone becomes an empty string, which keeps the inputs controlled.
 */
const startFor = ({ email, telefono }: CrmCompany): CompanyDataFormRequest => ({
  enviar_email: false,
  enviar_whatsapp: false,
  email_destino: email || '',
  telefono_destino: telefono || '',
  mensaje_personalizado: 'Por favor complete los datos de su empresa accediendo al siguiente enlace:',
})

type CompanyLinkDialogProps = {
  company: CrmCompany
  open: boolean
  onClose: () => void
  /**
   * Receives the address of the new link, before `onClose` is called.
   */
  onCreated: (address: string) => void
}

/** Makes the link by which a customer completes its own data, and sends it if asked to. */
export function CompanyLinkDialog({ company, open, onClose, onCreated }: CompanyLinkDialogProps) {
  const form = useDialogForm(open, () => startFor(company))
  const { fields, errors, change } = form

  // Every early return leaves the dialog open and the fields untouched, so the user can try again
  // without retyping.
  const submit = async () => {
    // A request that waits would bring its link when nobody looks.
    if (!navigator.onLine)
      return appToast.error(
        'Sin conexión',
        'El enlace solo se puede crear con conexión. Lo escrito queda aquí.',
      )
    const url = route('crm.empresas.generar-formulario', company.id)
    // `failed` is the text given for a request that goes wrong; the outcome is still examined
    // below.
    const outcome = await form.send('POST', url, {
      preserveScroll: true,
      failed: 'Error al generar el formulario',
    })
    const { success, formulario_url } = flashOf(outcome)
    // Both signs are needed: a reported success and an address that really is a string. The
    // `typeof` test also narrows the type for `onCreated`.
    if (!success || typeof formulario_url !== 'string') return
    onCreated(formulario_url)
    onClose()
    // Comes last and only after success. It restores the company's own e-mail and phone, so a
    // destination typed for this link is not carried over to the next.
    form.reset(startFor(company))
  }

  // Each destination input exists only while its switch is on, so `required` applies to the chosen
  // channels alone and an empty phone does not matter for a link sent by e-mail.
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Pedir datos al cliente"
      description="Crea un enlace con el que el cliente completa los datos de su empresa. Sirve una vez, durante 7 días."
      submitText={fields.enviar_email || fields.enviar_whatsapp ? 'Crear y enviar' : 'Crear enlace'}
      busyText="Creando..."
      busy={form.busy}
      onSubmit={submit}
    >
      <SwitchField
        label="Enviar por correo"
        checked={fields.enviar_email}
        onCheckedChange={enviar_email => change({ enviar_email })}
      />
      {fields.enviar_email && (
        <Field label="Correo de destino" required error={errors.email_destino}>
          <Input
            type="email"
            required
            value={fields.email_destino}
            onChange={event => change({ email_destino: event.target.value })}
          />
        </Field>
      )}
      <SwitchField
        label="Enviar por WhatsApp"
        checked={fields.enviar_whatsapp}
        onCheckedChange={enviar_whatsapp => change({ enviar_whatsapp })}
      />
      {fields.enviar_whatsapp && (
        <Field label="Teléfono de destino" required error={errors.telefono_destino}>
          <Input
            type="tel"
            required
            value={fields.telefono_destino}
            onChange={event => change({ telefono_destino: event.target.value })}
          />
        </Field>
      )}
      <Field label="Mensaje" error={errors.mensaje_personalizado}>
        <Textarea
          maxLength={1000}
          value={fields.mensaje_personalizado}
          onChange={event => change({ mensaje_personalizado: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
