/*
 * Sends a template to the open conversation and, on a second tab, shows the variables that exist.
 * One filling is shared by everything on the first tab: autocompletion, the header upload and the
 * variable fields change it, while the preview and the sending read it. After sending, the store
 * receives either the conversation from the answer or the message with a provisional window. All
 * this state lives in the dialog itself, so changing tabs doesn't lose it.
 */
import { usePage } from '@inertiajs/react'
import { useState } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { chatKey, contactName, isTemporary, shownName } from '@/messaging/model/officialInbox'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { HeaderFileField, HeaderFileView } from '@/messaging/officialInbox/templates/HeaderFileField'
import { TemplateSource } from '@/messaging/officialInbox/templates/TemplateSource'
import { type Completion, useAutocompletion } from '@/messaging/officialInbox/templates/useAutocompletion'
import { useFilling } from '@/messaging/officialInbox/templates/useFilling'
import { useHeaderUpload } from '@/messaging/officialInbox/templates/useHeaderUpload'
import { useTemplateSending } from '@/messaging/officialInbox/templates/useTemplateSending'
import { VariableCatalogue } from '@/messaging/officialInbox/templates/VariableCatalogue'
import { VariableFields } from '@/messaging/officialInbox/templates/VariableFields'
import { TemplatePreview } from '@/shell/templates/TemplatePreview'
import { mediaHeader } from '@/shell/templates/templates'
import { useTemplateChoice } from '@/shell/templates/useTemplateChoice'
import { Alert } from '@/ui/Alert'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Facts } from '@/ui/Facts'
import { Field, NativeSelect } from '@/ui/Field'
import { TabList } from '@/ui/Tabs'

/**
 * In milliseconds: 24 × 60 × 60 × 1000.
 */
const DAY = 86_400_000

const TABS = [
  { value: 'aprobados', label: 'Templates aprobados' },
  { value: 'variables', label: 'Variables' },
]

/**
 * Pages without bot flows may leave `flujos` out; it then counts as empty and the field for it
 * isn't shown.
 */
type PageProps = SharedPageProps & { flujos?: { id: number; nombre: string }[] }

/** Sends an approved template: the only way to write while the window is shut, and the first message of a conversation. */
export function TemplatesModal({ conversation, onClose }: ToolProps) {
  const store = useInboxStore()
  const { flujos = [] } = usePage<PageProps>().props
  const [tab, setTab] = useState('aprobados')
  // A string, because that is what a select's change event gives; empty means no flow.
  const [flow, setFlow] = useState('')
  // Always true: this dialog has no closed state and exists only while it is shown.
  const choice = useTemplateChoice(true)
  const { number, template } = choice
  // The chat's key ties the filling to this conversation. Its `change` goes to both hooks below,
  // so they write into the same values the user edits.
  const { filling, change, forget } = useFilling(template, chatKey(conversation))
  const { completion, tryAgain } = useAutocompletion(conversation, filling, change)
  const { upload, complaint: uploadComplaint } = useHeaderUpload(filling, change)
  // Falsy both without a template and for a template whose header carries no media; the file field
  // and the file in the preview depend on it.
  const media = template && mediaHeader(template)

  const name = contactName(conversation)
  const { send, busy, complaint } = useTemplateSending({
    to: name,
    filling,
    failed: 'Error al enviar template',
    // Two outcomes are told apart. A conversation in the answer takes precedence and goes to the
    // store whole; otherwise the message is filed under the conversation that was open when it was
    // sent.
    onSent: ({ mensaje, conversacion }) => {
      forget()
      // `void` drops the promise, since the callback has nothing to wait for, and the return keeps
      // the message from being filed as well.
      if (conversacion) return void store.conversacionReal(conversacion)
      // The server says a moment later how the window really stands.
      const ventana_expira = new Date(Date.now() + DAY).toISOString()
      // The window is shown as open for a day from now: a template sent at 10:00 gives an expiry
      // at 10:00 UTC-based time the next day, written as an ISO string. Without a message in the
      // answer nothing is filed and the window stays as it was.
      if (mensaje) store.fileMessage(mensaje, conversation, { ventana_activa: true, ventana_expira })
    },
    onClose,
  })
  // Picks how the receiver is named before handing over to `send`, which does the request.
  const submit = () => {
    const { id, telefono } = conversation
    // A temporary conversation is addressed by phone number and name, any other by its id. A
    // missing phone number is sent as an empty string.
    const receiver = isTemporary(conversation)
      ? { telefono: telefono ?? '', nombre_contacto: name }
      : { conversacion_id: id }
    // The select's text becomes a number: '7' gives 7, while the empty choice gives 0, which `||`
    // turns into undefined so that no flow is named.
    void send(receiver, number, Number(flow) || undefined)
  }

  // The send button exists only on the tab with templates and waits for a chosen template and for
  // a running upload, as the message would otherwise go without its file. A complaint about
  // sending stands below the tabs' content, so it remains visible on both.
  return (
    <Dialog
      open
      onOpenChange={open => !open && onClose()}
      title="Enviar plantilla"
      description={`A ${shownName(conversation)}`}
      className="phone:max-w-4xl"
      footer={
        <>
          <Button variant="outline" disabled={busy} onClick={onClose}>
            Cancelar
          </Button>
          {tab === 'aprobados' && (
            <SubmitButton
              type="button"
              busy={busy}
              busyText="Enviando..."
              disabled={!template || filling.isUploading}
              onClick={submit}
            >
              Enviar template
            </SubmitButton>
          )}
        </>
      }
    >
      <TabList value={tab} onChange={setTab} items={TABS} className="mb-4 border-border border-b" />
      {tab === 'variables' ? (
        <VariableCatalogue />
      ) : (
        <div className="grid gap-5 phone:grid-cols-2">
          <div className="flex min-w-0 flex-col gap-4">
            <TemplateSource
              choice={choice}
              label="Selecciona un template"
              failed="Error al cargar templates"
            />
            {flujos.length > 0 && (
              <Field label="Flujo del bot" hint="Sigue la conversación cuando el cliente responda">
                <NativeSelect
                  value={flow}
                  placeholder="Ninguno"
                  options={flujos.map(({ id, nombre }) => ({ value: id, label: nombre }))}
                  onChange={event => setFlow(event.target.value)}
                />
              </Field>
            )}
          </div>
          {template ? (
            <div className="flex min-w-0 flex-col gap-4">
              {media && (
                <HeaderFileField
                  type={media}
                  file={filling.file}
                  isUploading={filling.isUploading ?? false}
                  complaint={uploadComplaint}
                  onChoose={file => void upload(file)}
                  onRemove={() => change({ file: undefined })}
                />
              )}
              <VariableFields filling={filling} change={change} />
              {completion && <CompletionNote {...completion} onTryAgain={tryAgain} />}
              <TemplatePreview
                template={template}
                values={filling.values}
                media={media && filling.file && <HeaderFileView type={media} file={filling.file} />}
              />
              <Facts
                className="text-xs"
                facts={[
                  ['Nombre:', template.name],
                  ['Idioma:', template.language.toUpperCase()],
                  ['Categoría:', template.category],
                ]}
              />
            </div>
          ) : (
            <p className="self-center py-6 text-center text-muted-foreground max-phone:hidden">
              Selecciona un template para ver la vista previa
            </p>
          )}
        </div>
      )}
      {complaint && (
        <Alert tone="error" className="mt-4">
          {complaint}
        </Alert>
      )}
    </Dialog>
  )
}

/**
 * One text for each status; the Record type makes a new status fail to compile until it has one.
 */
const NOTES: Record<Completion['status'], string> = {
  asking: 'Buscando los datos del cliente...',
  ok: 'Completado con lo que sabemos del cliente',
  sin_datos: 'No hay datos de este cliente: completa las variables a mano',
  error: 'No pudimos buscar los datos del cliente',
}

/**
 * Tells how the search for the customer's data went. A known source is named only for 'ok';
 * without one the general text is used. The retry button is limited to 'error', since 'sin_datos'
 * is an answer and asks the user to fill in the variables by hand.
 */
function CompletionNote({ status, fuente, onTryAgain }: Completion & { onTryAgain: () => void }) {
  return (
    <p aria-live="polite" className="-mt-2 flex items-center gap-2 text-muted-foreground text-xs">
      {status === 'ok' && fuente ? `Completado con datos de ${fuente}` : NOTES[status]}
      {status === 'error' && (
        <Button variant="outline" size="small" onClick={onTryAgain}>
          Reintentar
        </Button>
      )}
    </p>
  )
}
