/*
 * Lets somebody pick a published Flow, adjust the sentence that goes with it and send both into
 * the conversation. The list comes from a lookup and is narrowed by the search in the browser.
 * Choice and sentence form one draft that belongs to the conversation, while the search text is
 * plain state of the dialog. The chosen Flow is looked up in the narrowed list on each render, and
 * both the submit button and the field for the sentence depend on it.
 */
import clsx from 'clsx'
import { CircleAlert, CircleCheck, FileText, LoaderCircle, RefreshCw } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { counted } from '@/lib/format'
import { useLookup } from '@/lib/useLookup'
import { chatKey } from '@/messaging/model/officialInbox'
import type { WhatsAppFlowRecord } from '@/messaging/model/whatsappFlows'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { useSending } from '@/messaging/officialInbox/composer/useSending'
import { useTyped } from '@/offline/typed/useTyped'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'
import { StatusBadge } from '@/ui/StatusBadge'
import { toast } from '@/ui/toast'
import { defineVocabulary } from '@/ui/vocabulary'

/** This address speaks of states in words of its own. */
const states = defineVocabulary({
  published: { label: 'Publicado', tone: 'success' },
  draft: { label: 'Borrador', tone: 'neutral' },
  deprecated: { label: 'Obsoleto', tone: 'neutral' },
})

/**
 * The draft before anything is chosen, and what it goes back to when `useSending` closes the
 * dialog.
 */
const NOTHING: { chosenId?: number; intro: string } = { intro: '' }

/** Sends a form into the conversation. */
export function FlowsModal(props: ToolProps) {
  // The address already asks for published Flows, so the code below filters by text alone.
  const flows = useLookup<{ flows?: WhatsAppFlowRecord[] }>('/whatsapp/flows-meta/api/flows?status=published')
  const [search, setSearch] = useState('')
  const [{ chosenId, intro }, setDraft, filling] = useTyped(
    'formulario',
    NOTHING,
    chatKey(props.conversation),
  )
  // The own `onClose` has to come after the spread, or the one from `props` would win and the
  // draft would stay. Closing the dialog by hand calls `props.onClose` directly and so leaves the
  // draft as it is.
  const { send, busy } = useSending({
    ...props,
    onClose: () => {
      setDraft(NOTHING)
      props.onClose()
    },
  })

  const wanted = search.toLowerCase()
  // Looks in name and description without regard to case. An empty search is part of every text,
  // so it finds each Flow that has a name. A missing description just doesn't match.
  const found = (flows.data?.flows ?? []).filter(({ name, description }) =>
    [name, description].some(text => text?.toLowerCase().includes(wanted)),
  )
  // What the search hides isn't chosen any more.
  const chosen = found.find(({ id }) => id === chosenId)
  // A new choice replaces the sentence, also one that was edited by hand. During sending the
  // choice is fixed.
  const choose = ({ id, name }: WhatsAppFlowRecord) => {
    if (busy) return
    setDraft({ chosenId: id, intro: `Por favor, completa el formulario "${name}".` })
  }
  const submit = () => {
    // Also narrows the type: below this line `chosen` is certain to be there.
    if (!chosen) return void toast.error('Selecciona un flow primero')
    // The names cross over here: `flow_id` in the body is the record's `id`, while the record's
    // own `flow_id` goes out as `flow_meta_id`. An emptied sentence falls back to a standard one
    // with the Flow's name.
    void send('/whatsapp/flows-meta/enviar', {
      body: {
        conversacion_id: props.conversation.id,
        flow_id: chosen.id,
        flow_meta_id: chosen.flow_id,
        mensaje_intro: intro || `Por favor, completa el siguiente formulario: ${chosen.name}`,
      },
      success: 'Flow enviado correctamente',
      failed: 'Error al enviar flow',
      filling,
    })
  }
  // The order of the cases matters: a failed lookup may leave the list empty as well, so the error
  // is asked for before the length, or it would read as having no Flows. The field for the
  // sentence passes `chosenId` along, because choice and text are set together.
  return (
    <FormDialog
      open
      onClose={props.onClose}
      title="Enviar WhatsApp Flow"
      description="Selecciona un formulario para enviarlo al cliente"
      submitText="Enviar Flow"
      busyText="Enviando..."
      busy={busy}
      disabled={!chosen}
      onSubmit={submit}
      className="phone:max-w-150"
    >
      <div className="flex gap-2">
        <Input
          type="search"
          value={search}
          onChange={event => setSearch(event.target.value)}
          placeholder="Buscar flows..."
          aria-label="Buscar flows"
        />
        <Button
          variant="outline"
          size="icon"
          aria-label="Recargar flows"
          title="Recargar flows"
          disabled={flows.loading}
          onClick={flows.reload}
        >
          <RefreshCw className={clsx(flows.loading && 'animate-spin')} />
        </Button>
      </div>
      <div className="flex h-62.5 flex-col gap-2 overflow-y-auto p-0.5" aria-live="polite">
        {flows.loading ? (
          <Note icon={<LoaderCircle className="animate-spin" />}>Cargando flows...</Note>
        ) : flows.error ? (
          <Note icon={<CircleAlert />}>
            No se pudieron cargar los flows. Verifica la configuración.
            <Button variant="outline" size="small" onClick={flows.reload}>
              Reintentar
            </Button>
          </Note>
        ) : found.length === 0 ? (
          <Note icon={<FileText />}>
            {search ? 'No se encontraron flows' : 'No hay flows publicados'}
            <span className="text-xs">Crea y publica flows desde WhatsApp &gt; Flows</span>
          </Note>
        ) : (
          found.map(flow => (
            <FlowChoice key={flow.id} flow={flow} isChosen={flow === chosen} onChoose={() => choose(flow)} />
          ))
        )}
      </div>
      {chosen && (
        <Field label="Mensaje de introducción" hint="Este mensaje acompañará al botón del formulario">
          <Textarea
            rows={2}
            maxLength={1024}
            className="resize-none"
            value={intro}
            placeholder="Mensaje que verá el cliente antes del formulario..."
            onChange={event => setDraft({ chosenId, intro: event.target.value })}
          />
        </Field>
      )}
    </FormDialog>
  )
}

/**
 * Fills the height of the list box with a centred message. Only an icon that is a direct child
 * gets the larger size.
 */
const Note = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <div className="flex h-full flex-col items-center justify-center gap-2 px-4 text-center text-muted-foreground [&>svg]:size-6">
    {icon}
    {children}
  </div>
)

type FlowChoiceProps = { flow: WhatsAppFlowRecord; isChosen: boolean; onChoose: () => void }

/**
 * The radio button is hidden from sight but still there, so the label reacts to a press and the
 * keyboard works. Its `onChange` doesn't fire for the one already chosen, so pressing that again
 * keeps an edited sentence. A status that `states` doesn't know is shown as the plain word.
 */
const FlowChoice = ({ flow, isChosen, onChoose }: FlowChoiceProps) => (
  <label
    className={clsx(
      'flex items-start gap-3 rounded-md border p-3 has-focus-visible:outline-2 has-focus-visible:outline-primary',
      isChosen ? 'border-primary bg-primary-soft ring-1 ring-primary' : 'border-border hover:bg-muted',
    )}
  >
    <input type="radio" name="flow" checked={isChosen} onChange={onChoose} className="sr-only" />
    <span className="flex size-9 shrink-0 items-center justify-center rounded-md bg-primary-soft text-primary-ink">
      <FileText className="size-5" aria-hidden />
    </span>
    <span className="min-w-0 flex-1">
      <span className="flex items-center gap-2">
        <span className="truncate font-medium">{flow.name}</span>
        {isChosen && <CircleCheck className="ml-auto size-4 shrink-0 text-primary-ink" aria-hidden />}
      </span>
      {flow.description && <span className="block truncate text-muted-foreground">{flow.description}</span>}
      <span className="mt-1 flex items-center gap-2 text-muted-foreground text-xs">
        {states.has(flow.status) ? (
          <StatusBadge of={states} value={flow.status} />
        ) : (
          <Badge>{flow.status}</Badge>
        )}
        {counted(flow.completions_count ?? 0, 'completado')}
      </span>
    </span>
  </label>
)
