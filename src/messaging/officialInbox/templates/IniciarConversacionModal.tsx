/*
 * Lets the user pick a number and a template, fill in the variables and send the result to a
 * contact by phone number. The choice supplies the template, the filling holds the values for it,
 * and the sending hook gets both the filling and the callbacks for what follows. The preview reads
 * the same values that are sent, so it changes as the user types. After a sent message the
 * conversation in the answer, if there is one, goes to the parent.
 */
import { type InboxConversation, shownPhone } from '@/messaging/model/officialInbox'
import type { NewContact } from '@/messaging/officialInbox/state/inboxState'
import { TemplateSource } from '@/messaging/officialInbox/templates/TemplateSource'
import { useFilling } from '@/messaging/officialInbox/templates/useFilling'
import { useTemplateSending } from '@/messaging/officialInbox/templates/useTemplateSending'
import { VariableFields } from '@/messaging/officialInbox/templates/VariableFields'
import { TemplatePreview } from '@/shell/templates/TemplatePreview'
import { mediaHeader, templateText, type WhatsAppTemplate } from '@/shell/templates/templates'
import { useTemplateChoice } from '@/shell/templates/useTemplateChoice'
import { Alert } from '@/ui/Alert'
import { Avatar } from '@/ui/Avatar'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { toast } from '@/ui/toast'

type IniciarConversacionModalProps = {
  isOpen: boolean
  onClose: () => void
  /** Another contact is another dialog: give it a key. */
  nuevoContacto: NewContact
  /**
   * Called only when the answer to the sent message carries a conversation.
   */
  onConversacionCreada: (conversacion: InboxConversation) => void
}

/**
 * Gives the reason why a template can't be used here, or a falsy value when it can. This dialog
 * has no field for a file, so a template with a media header is held back.
 */
const needsFile = (template: WhatsAppTemplate) =>
  mediaHeader(template) && 'Lleva un archivo: envíalo desde la conversación'

/** The first message to somebody who never wrote, which has to be an approved template. */
export function IniciarConversacionModal(props: IniciarConversacionModalProps) {
  const { isOpen, onClose, nuevoContacto, onConversacionCreada } = props
  const { telefono, nombre } = nuevoContacto
  // Tied to `isOpen`, as the component can be mounted while the dialog is closed.
  const choice = useTemplateChoice(isOpen)
  const { number, numbers, template, loading } = choice
  // The phone number goes in beside the template because the filling belongs to this contact; the
  // dialog for an existing conversation passes the chat's key in that place.
  const { filling, change, forget } = useFilling(template, telefono)
  // `||` also catches an empty name. The fallback isn't just for display: it is sent as the
  // contact's name too.
  const name = nombre || 'Nuevo contacto'

  // `send` is later given a phone number and a name, not a conversation id, since this contact has
  // no conversation yet.
  const { send, busy, complaint } = useTemplateSending({
    to: name,
    filling,
    failed: 'Error al enviar el mensaje',
    // The filling is forgotten only here, after a message was sent; cancelling or failing doesn't
    // call `forget`, so the text isn't dropped by this component.
    onSent: ({ conversacion }) => {
      forget()
      toast.success('Mensaje enviado correctamente')
      // An answer without a conversation still counts as sent: the toast appears, but the parent
      // has nothing to open.
      if (conversacion) onConversacionCreada(conversacion)
    },
    onClose,
  })

  // The loading text stands in only while no numbers are known, so loading again later doesn't
  // take the fields away. Variables appear only if the template has some, and the preview only if
  // it has text. Sending is disabled until a template is chosen.
  return (
    <Dialog
      open={isOpen}
      onOpenChange={open => !open && onClose()}
      title="Iniciar Conversación por WhatsApp"
      description="Envía un template para iniciar la conversación con este contacto"
      className="phone:max-w-lg"
      footer={
        <>
          <Button variant="outline" disabled={busy} onClick={onClose}>
            Cancelar
          </Button>
          <SubmitButton
            type="button"
            busy={busy}
            busyText="Enviando..."
            disabled={!template}
            onClick={() => void send({ telefono, nombre_contacto: name }, number)}
          >
            Enviar Template
          </SubmitButton>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        <div className="flex items-center gap-3">
          <Avatar name={name} />
          <div className="min-w-0">
            <p className="truncate font-medium">{name}</p>
            <p className="text-muted-foreground tabular-nums">{shownPhone(telefono)}</p>
          </div>
        </div>
        {loading && numbers.length === 0 ? (
          <p role="status" className="py-4 text-center text-muted-foreground">
            Cargando configuración...
          </p>
        ) : (
          <TemplateSource
            choice={choice}
            obstacle={needsFile}
            label="Selecciona un Template"
            failed="Error al cargar la configuración de WhatsApp"
          />
        )}
        {Object.keys(filling.values).length > 0 && (
          <fieldset className="flex flex-col gap-3">
            <legend className="mb-2 font-semibold">Variables del Template</legend>
            <VariableFields filling={filling} change={change} />
          </fieldset>
        )}
        {template && templateText(template) && (
          <div>
            <h3 className="mb-2 font-semibold">Vista Previa</h3>
            <TemplatePreview template={template} values={filling.values} />
          </div>
        )}
        {complaint && <Alert tone="error">{complaint}</Alert>}
      </div>
    </Dialog>
  )
}
