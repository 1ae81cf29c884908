/*
 * Shows the call centre's assistants as a list of cards and, beside it, a conversation with the
 * chosen one to try out its answers. The page keeps just the chosen id; useConversations holds the
 * exchanges and the drafts, so they outlast a switch to another assistant. Conversation draws what
 * it is handed and reports typing and sending back up. New assistants come from a dialog that
 * tells the central data when one was saved.
 */
import clsx from 'clsx'
import { Bot, Plus, Send } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useConversations } from '@/callcentre/assistants/useConversations'
import { CentralEntryDialog } from '@/callcentre/frame/CentralEntryDialog'
import { CentralList, CentralPage, refreshAction } from '@/callcentre/frame/CentralPage'
import { NameField } from '@/callcentre/frame/EntryFields'
import { readList } from '@/callcentre/frame/readList'
import { useCentral } from '@/callcentre/frame/useCentral'
import type { CentralAssistant, CentralAssistantMessage } from '@/callcentre/model/catalogues'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'

export default function CentralAssistantsPage() {
  // The list is read from the browser after the page has opened, not delivered with its props. The
  // signal is handed on so that the request can be given up.
  const central = useCentral('asistentes', {
    read: signal => readList<CentralAssistant>(route('admin.central.api.ai.assistants'), signal),
    failed: 'Error al cargar asistentes',
  })
  // Before the first answer there is no data: the count is then 0 and the badge stays away.
  // CentralList gets central as well as the count, since 0 alone doesn't tell an empty list from
  // one still awaited.
  const assistants = central.data ?? []
  const [chosen, setChosen] = useState<number>()
  const [isCreating, setCreating] = useState(false)
  // The hook takes the chosen id to find the draft belonging to it. The exchanges are asked for by
  // id instead, through conversation(id).
  const { conversation, typed, type, send } = useConversations(chosen)
  // Looked up anew on each render, so a reloaded list brings the new name. If the assistant is
  // gone from the list, the hint to choose one takes the conversation's place, though the id stays
  // chosen.
  const partner = assistants.find(({ id }) => id === chosen)
  // The conversation's key is the partner's id: another choice mounts a new one, which scrolls
  // itself into view again. Sending names the partner too, so an answer that arrives after a
  // switch still lands with the assistant that was asked.
  return (
    <CentralPage
      title="Asistentes IA"
      subtitle="Asistentes que atienden por la central"
      icon={<Bot />}
      badge={assistants.length > 0 && <Badge>{counted(assistants.length, 'asistente')}</Badge>}
      actions={[
        { label: 'Nuevo Asistente', icon: <Plus />, onClick: () => setCreating(true) },
        refreshAction(central.reload, { busy: central.loading }),
      ]}
      error={central.error}
    >
      <CentralList
        of={central}
        count={assistants.length}
        icon={Bot}
        empty="No hay asistentes configurados en xCALLY."
      >
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
          <ul className="flex flex-col gap-3">
            {assistants.map(({ id, name, instructions, model }) => (
              <li key={id}>
                <button
                  type="button"
                  aria-pressed={id === chosen}
                  onClick={() => setChosen(id)}
                  className={clsx(
                    'card flex w-full min-w-0 flex-col gap-1.5 p-4 text-left hover:border-primary',
                    id === chosen && 'border-primary ring-1 ring-primary',
                  )}
                >
                  <span className="flex w-full items-center gap-2">
                    <Bot className="size-4 shrink-0 text-muted-foreground" aria-hidden />
                    <span className="wrap-anywhere min-w-0 flex-1 font-semibold">{name}</span>
                    {model && <Badge>{model}</Badge>}
                  </span>
                  {instructions && (
                    <span className="wrap-anywhere line-clamp-3 text-muted-foreground">{instructions}</span>
                  )}
                </button>
              </li>
            ))}
          </ul>
          {partner ? (
            <Conversation
              key={partner.id}
              name={partner.name}
              {...conversation(partner.id)}
              typed={typed}
              onType={type}
              onSend={() => void send(partner.id)}
            />
          ) : (
            <p className="card p-6 text-center text-muted-foreground">
              Elige un asistente para conversar con él.
            </p>
          )}
        </div>
      </CentralList>
      {isCreating && <NewAssistant onClose={() => setCreating(false)} onSaved={central.saved} />}
    </CentralPage>
  )
}

/**
 * The entries and isSending come together from the hook's conversation(id). The text typed is
 * controlled from outside, so this component has nothing to lose when it is unmounted.
 */
type ConversationProps = {
  name: string
  entries: CentralAssistantMessage[]
  typed: string
  isSending: boolean
  onType: (text: string) => void
  onSend: () => void
}

/**
 * Looked up by an entry's role, so a new role needs its look here. Entries of the role "error" are
 * made in the browser when a question fails, and stand on the assistant's side.
 */
const LOOKS = {
  user: 'self-end bg-primary-soft text-primary-ink',
  assistant: 'self-start bg-muted',
  error: 'self-start bg-error-soft text-error-ink',
}

function Conversation({ name, entries, typed, isSending, onType, onSend }: ConversationProps) {
  const list = useRef<HTMLUListElement>(null)
  const card = useRef<HTMLElement>(null)
  // Keeps the newest entry in sight. A first question takes the length from 0 to 1 and its answer
  // from 1 to 2, and each step scrolls to the end. The waiting line appears in the same update as
  // the question, so it is already part of the height measured here.
  useEffect(() => {
    list.current?.scrollTo({ top: list.current.scrollHeight })
  }, [entries.length])
  // On a phone it opens below the list.
  useEffect(() => {
    // Runs once per mount, which the key makes once per chosen assistant. With 'nearest' the
    // window stays still if the card is in view already, as it may be beside the list on a wide
    // screen.
    card.current?.scrollIntoView({ block: 'nearest' })
  }, [])
  // The index will do as a key because entries are added at the end and never moved or removed.
  return (
    // What floats at the foot of the window would cover the way to send.
    <section
      ref={card}
      aria-label={`Conversación con ${name}`}
      className="card flex min-w-0 scroll-mb-32 flex-col"
    >
      <h3 className="border-border border-b px-4 py-3 font-semibold">{name}</h3>
      <ul ref={list} className="flex h-80 flex-col gap-2 overflow-y-auto p-4" aria-live="polite">
        {entries.length === 0 && (
          <li className="m-auto text-muted-foreground">Escribe para probar sus respuestas.</li>
        )}
        {entries.map(({ role, content }, index) => (
          <li
            key={index}
            className={clsx(
              'wrap-anywhere max-w-[85%] whitespace-pre-wrap rounded-md px-3 py-2',
              LOOKS[role],
            )}
          >
            {content}
          </li>
        ))}
        {isSending && <li className="animate-pulse self-start text-muted-foreground">Respondiendo…</li>}
      </ul>
      <form
        className="flex gap-2 border-border border-t p-3"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a page, and the
          // exchanges held in memory would be gone. Empty text needs no check here: send ignores
          // it, as it does a second question while one is unanswered.
          event.preventDefault()
          onSend()
        }}
      >
        <Input
          aria-label="Mensaje"
          placeholder="Escribe un mensaje..."
          value={typed}
          onChange={event => onType(event.target.value)}
        />
        <Button type="submit" disabled={isSending}>
          <Send /> Enviar
        </Button>
      </form>
    </section>
  )
}

/**
 * Mounted just while it is open. The model is filled in beforehand but can be overwritten; the
 * lengths of 5000 and 60 bound what can be typed, and errors from the form stand at their fields.
 */
const NewAssistant = ({ onClose, onSaved }: { onClose: () => void; onSaved: () => void }) => (
  <CentralEntryDialog
    title="Nuevo Asistente"
    of="asistente"
    start={{ name: '', instructions: '', model: 'gpt-4' }}
    url={route('admin.central.api.ai.assistants.store')}
    failed="Error al crear asistente"
    onClose={onClose}
    onSaved={onSaved}
  >
    {form => (
      <>
        <NameField {...form} />
        <Field label="Instrucciones" error={form.errors.instructions}>
          <Textarea
            rows={5}
            maxLength={5000}
            value={form.fields.instructions}
            onChange={event => form.change({ instructions: event.target.value })}
          />
        </Field>
        <Field label="Modelo" error={form.errors.model}>
          <Input
            maxLength={60}
            value={form.fields.model}
            onChange={event => form.change({ model: event.target.value })}
          />
        </Field>
      </>
    )}
  </CentralEntryDialog>
)
