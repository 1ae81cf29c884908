/*
 * Lets the user pick contacts of an incident's or a merchant's record, write a text or take a
 * template, and send it after a confirmation. Opening the dialog starts the lookup of contacts and
 * templates; the choices live in the form's fields, which `submit` checks and `send` posts. Only a
 * recorded answer is announced, passed to `onSuccess` and followed by closing and emptying the
 * form.
 */
import { useEffect, useEffectEvent } from 'react'
import { counted } from '@/lib/format'
import { chatNumber } from '@/lib/phones'
import { useLookup } from '@/lib/useLookup'
import { type SendReply, tellSendReply } from '@/servicedesk/incidents/whatsapp/tellSendReply'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { templateText, variableNames, type WhatsAppTemplate } from '@/shell/templates/templates'
import { ask } from '@/ui/ask'
import { Checkbox } from '@/ui/Checkbox'
import { Field, NativeSelect, Textarea } from '@/ui/Field'
import { PlaceholderRows } from '@/ui/PlaceholderRows'
import { appToast } from '@/ui/toast'

/**
 * `tipo` decides which id must be there; the `undefined` on the other side keeps a caller from
 * giving both.
 */
type WhatsAppEnvioModalProps = {
  isOpen: boolean
  onClose: () => void
  onSuccess?: (reply: SendReply) => void
} & (
  | { tipo: 'incidente'; incidenteId: number; comercioId?: undefined }
  | { tipo: 'comercio'; comercioId: number; incidenteId?: undefined }
)

type Data = { templates?: WhatsAppTemplate[]; contactos?: MerchantContactRecord[] }

/**
 * A null `template_id` means a text of one's own. The same object starts the form and empties it
 * after sending.
 */
const EMPTY = { contactos: [] as number[], mensaje: '', template_id: null as number | null }

/** Writes to people at a merchant's by WhatsApp: a text of one's own, or a stored one. */
export function WhatsAppEnvioModal(props: WhatsAppEnvioModalProps) {
  const { isOpen, onClose, onSuccess } = props
  const record =
    props.tipo === 'incidente' ? `incidentes/${props.incidenteId}` : `comercios/${props.comercioId}`
  // Base of both calls: `/datos` reads the contacts and templates, `/enviar` sends. For incident
  // 12 it is `/qpl/incidentes/12/whatsapp`.
  const url = `/qpl/${record}/whatsapp`
  const form = useDialogForm(isOpen, () => EMPTY)
  const { contactos, mensaje, template_id } = form.fields
  // A closed dialog passes null instead of an address, so the data is asked for only when somebody
  // opens it.
  const { data, loading, error } = useLookup<Data>(isOpen ? `${url}/datos` : null)
  useNews(isOpen && !loading, data, error, onClose)

  // The select gives its value as text, hence the comparison by `String`. The template's text
  // replaces whatever was typed and becomes read-only; going back to the placeholder finds no
  // template and empties the message.
  const choose = (id: string) => {
    const template = data?.templates?.find(one => String(one.id) === id)
    form.change({ template_id: template?.id ?? null, mensaje: template ? templateText(template) : '' })
  }
  // Works on the current fields rather than those of this render, so quick ticks in a row do not
  // undo each other. With 3 and 5 chosen, ticking 8 gives 3, 5, 8; unticking 3 then leaves 5, 8.
  const toggle = (id: number, isOn: boolean) =>
    form.change(now => ({
      contactos: isOn ? [...now.contactos, id] : now.contactos.filter(other => other !== id),
    }))
  // The checks come before the question, so nobody confirms a sending that cannot start. A text of
  // blanks counts as empty.
  const submit = async () => {
    if (!contactos.length) return void appToast.warning('Seleccione al menos un contacto')
    if (!mensaje.trim()) return void appToast.warning('Escriba un mensaje')
    const isMeant = await ask({
      title: '¿Enviar mensajes?',
      description: `¿Está seguro de enviar ${counted(contactos.length, 'mensaje')} por WhatsApp?`,
    })
    if (isMeant) await send()
  }
  const send = async () => {
    const outcome = await form.sendJson<SendReply>('POST', `${url}/enviar`, {
      failed: 'Error al enviar mensajes.',
    })
    // With any other outcome the dialog stays open and the fields are kept, so the user can try
    // again without choosing anew.
    if (outcome.kind !== 'recorded') return
    tellSendReply(outcome.data)
    onSuccess?.(outcome.data)
    onClose()
    form.reset(EMPTY)
  }

  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title="Enviar WhatsApp"
      description="Sin template el mensaje sale por TextMeBot; con template, por el número oficial."
      submitText="Enviar"
      busyText="Enviando..."
      busy={form.busy}
      disabled={!data?.contactos?.length}
      onSubmit={() => void submit()}
    >
      {!data ? (
        <PlaceholderRows rows={4} />
      ) : (
        <>
          <fieldset className="flex flex-col">
            <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Contactos</legend>
            {data.contactos?.map(({ id, contacto, telefono, cargo }) => (
              <label
                key={id}
                htmlFor={`whatsapp-${id}`}
                className="flex min-h-9 items-center gap-2.5 has-disabled:opacity-60 max-phone:min-h-11"
              >
                <Checkbox
                  id={`whatsapp-${id}`}
                  checked={contactos.includes(id)}
                  disabled={!chatNumber(telefono ?? '')}
                  onCheckedChange={isOn => toggle(id, isOn)}
                />
                <span className="min-w-0">
                  {contacto}
                  <span className="text-muted-foreground">
                    {' · '}
                    {telefono || 'Sin teléfono'}
                    {cargo && ` · ${cargo}`}
                  </span>
                </span>
              </label>
            ))}
          </fieldset>
          <Field label="Template">
            <NativeSelect
              placeholder="Sin template"
              options={(data.templates ?? []).map(template => ({
                value: template.id,
                label: variableNames(template).length ? `${template.name} (pide datos)` : template.name,
                disabled: variableNames(template).length > 0,
              }))}
              value={template_id ?? ''}
              onChange={event => choose(event.target.value)}
            />
          </Field>
          <Field label="Mensaje" required>
            <Textarea
              rows={5}
              maxLength={4096}
              readOnly={template_id !== null}
              value={mensaje}
              onChange={event => form.change({ mensaje: event.target.value })}
            />
          </Field>
        </>
      )}
    </FormDialog>
  )
}

/** Once the answer is there: says that there is nobody to write to, or that it failed. */
function useNews(isThere: boolean, data: Data | undefined, error: string | undefined, onClose: () => void) {
  // An effect event sees the latest data, error and `onClose` without being a dependency of the
  // effect. Otherwise a new `onClose` function from the parent's render would repeat the message.
  const tell = useEffectEvent(() => {
    if (error) {
      appToast.error('Error al cargar los datos. Intente nuevamente.')
      // A failed lookup closes the dialog, as there is nothing to choose from. An empty contact
      // list only warns: the dialog stays, with its submit button disabled.
      onClose()
    } else if (data && !data.contactos?.length) {
      appToast.warning('Este comercio no tiene contactos registrados.')
    }
  })
  useEffect(() => {
    if (isThere) tell()
  }, [isThere])
}
