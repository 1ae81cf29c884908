/*
 * Picks one conversation out of many and asks the server to forward a message to it. Candidates
 * are the conversations already in the inbox store plus those the server finds for the search
 * text; `targetsFor` narrows both, and a virtual list draws the rows in sight. The choice is kept
 * as a key and looked up again at each render, so the button, the warning and the request share
 * one `target`. Once the forward is recorded, the returned message is filed in the store and the
 * dialog closes.
 */
import { useVirtualizer } from '@tanstack/react-virtual'
import clsx from 'clsx'
import { useRef, useState } from 'react'
import { formatDateTime, formatShortDate } from '@/lib/format'
import { useLookup } from '@/lib/useLookup'
import { conversationStates } from '@/messaging/model/conversationStates'
import { kindOf } from '@/messaging/model/messageKinds'
import {
  chatKey,
  type InboxConversation,
  type InboxMessage,
  windowIsOpen,
} from '@/messaging/model/officialInbox'
import type { MessageProps } from '@/messaging/officialInbox/bubbles/MessageBubble'
import { summaryOf } from '@/messaging/officialInbox/composer/forward/messageSummary'
import { targetName, targetsFor } from '@/messaging/officialInbox/composer/forward/targets'
import { useInboxState, useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'
import { Field, Input } from '@/ui/Field'
import { toast } from '@/ui/toast'

/** Sends a copy of one message to another conversation of the list. */
export function ReenviarModal({ message, conversation, onClose }: MessageProps & { onClose: () => void }) {
  const store = useInboxStore()
  const listed = useInboxState(state => state.conversaciones)
  const [search, setSearch] = useState('')
  // Page 1 is the only one asked for, so a match further down needs a narrower search. The text is
  // encoded here: `+56 9` travels as `%2B56+9`.
  const query = new URLSearchParams({ canal: 'whatsapp', buscar: search.trim(), page: '1' })
  // The list on screen is only its first pages.
  const found = useLookup<{ conversaciones: { data: InboxConversation[] } }>(
    search.trim() ? `${route('whatsapp.chat-oficial.conversaciones')}?${query}` : null,
    { wait: 250, keepsLast: true },
  )
  // Keeps a conversation that is both listed and found from being offered twice. With A and B
  // listed and B and C found, the result is A, B, C, and B is the object from the store.
  const known = new Set(listed.map(chatKey))
  // A blank search gives the empty list, whatever answer `found` still holds.
  const further = (search.trim() && found.data?.conversaciones.data) || []
  const conversations = [...listed, ...further.filter(one => !known.has(chatKey(one)))]
  // A key rather than the object: the store or a new lookup may bring another object for the same
  // conversation, and the choice still finds it.
  const [chosenKey, setChosenKey] = useState('')
  const { busy, run } = useBusy<void>()
  // What the server found passes the local filter too, so an answer to an earlier search shows
  // only the rows that match the present text. The message's own conversation and temporary ones
  // drop out here.
  const targets = targetsFor(conversations, conversation, search)
  // Whom the search hides isn't chosen any more.
  const target = targets.find(one => chatKey(one) === chosenKey)

  const submit = () => {
    // Also settles `target` for the function below: it is a constant of this render, so a search
    // typed while the request runs can't redirect the message or change the name in the toast.
    if (!target) return void toast.error('Selecciona una conversación de destino')
    void run(async () => {
      const outcome = await writeJson<{ mensaje?: InboxMessage }>(
        'POST',
        route('whatsapp.chat-oficial.reenviar-mensaje'),
        { mensaje_id: message.id, conversacion_destino_id: target.id },
        { success: `Mensaje reenviado a ${targetName(target)}`, failed: 'Error reenviando mensaje' },
      )
      // Any other outcome leaves the dialog open with its search and choice, ready to be submitted
      // again.
      if (outcome.kind !== 'recorded') return
      // The answer may lack the message; then nothing is filed and the dialog closes all the same.
      // The copy belongs to `target`, not to the conversation it was taken from.
      if (outcome.data.mensaje) store.fileMessage(outcome.data.mensaje, target)
      onClose()
    })
  }
  const { icon: Icon, text } = summaryOf(message)
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Reenviar Mensaje"
      submitText="Reenviar Mensaje"
      busyText="Reenviando..."
      busy={busy}
      disabled={!target}
      onSubmit={submit}
    >
      <div className="rounded-md bg-muted px-3 py-2.5">
        <p className="text-muted-foreground text-xs">Mensaje a reenviar:</p>
        <p className="wrap-anywhere my-0.5 flex items-start gap-2 font-medium">
          <Icon className="mt-0.5 size-4 shrink-0 text-muted-foreground" aria-hidden />
          {text}
        </p>
        <p className="text-muted-foreground text-xs">
          Tipo: {kindOf(message.tipo).label ?? message.tipo} • {formatDateTime(message.created_at)}
        </p>
      </div>
      <Field label="Buscar conversación">
        <Input
          data-first-focus
          type="search"
          placeholder="Buscar por teléfono, nombre o mensaje..."
          value={search}
          onChange={event => setSearch(event.target.value)}
        />
      </Field>
      <div>
        <p className="mb-1.5 font-medium text-muted-foreground text-sm">
          Seleccionar conversación destino ({targets.length} disponibles)
        </p>
        {targets.length > 0 ? (
          <TargetList targets={targets} chosen={target} onChoose={key => busy || setChosenKey(key)} />
        ) : (
          <p className="flex h-72 items-center justify-center text-muted-foreground">
            {found.loading
              ? 'Buscando...'
              : search.trim()
                ? (found.error ?? 'No se encontraron conversaciones')
                : 'No hay conversaciones disponibles'}
          </p>
        )}
      </div>
      {target && !windowIsOpen(target) && (
        <Alert tone="warning">
          <p className="font-medium">La ventana de 24 horas ha expirado en esta conversación</p>
          <p>Solo podrás reenviar si usas una plantilla aprobada.</p>
        </Alert>
      )}
    </FormDialog>
  )
}

/**
 * `chosen` has to be one of the objects in `targets`, because the rows compare by identity.
 * `onChoose` gets a `chatKey`.
 */
type TargetListProps = {
  targets: InboxConversation[]
  chosen: InboxConversation | undefined
  onChoose: (key: string) => void
}

/** Thousands may be listed: only the rows in sight exist. */
function TargetList({ targets, chosen, onChoose }: TargetListProps) {
  const scroller = useRef<HTMLDivElement>(null)
  const list = useVirtualizer({
    count: targets.length,
    // A function, since the ref is still null during the first render.
    getScrollElement: () => scroller.current,
    // Measured heights are remembered by this key, so they follow a conversation when a search
    // moves it to another place. The same key comes back with each virtual row and is what
    // `onChoose` receives.
    getItemKey: place => chatKey(targets[place]!),
    // A first guess in pixels: 1000 unmeasured rows make the inner box about 66,000 pixels tall,
    // which gives the scrollbar its size. `measureElement` then puts the real height in its place
    // and finds the row by `data-index`.
    estimateSize: () => 66,
    overscan: 5,
  })
  return (
    <div
      ref={scroller}
      role="radiogroup"
      aria-label="Conversación destino"
      className="h-72 overflow-y-auto rounded-md border border-border"
    >
      <div className="relative" style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ index, key, start }) => (
          <div
            key={key}
            ref={list.measureElement}
            data-index={index}
            className="absolute inset-x-0 top-0"
            style={{ transform: `translateY(${start}px)` }}
          >
            <Target
              conversation={targets[index]!}
              isChosen={targets[index] === chosen}
              onChoose={() => onChoose(String(key))}
            />
          </div>
        ))}
      </div>
    </div>
  )
}

type TargetProps = { conversation: InboxConversation; isChosen: boolean; onChoose: () => void }

/**
 * The label makes the whole row clickable. Whether the radio is checked depends on the key held in
 * the modal, so a choice outlives its row being scrolled out of the DOM, and a click while busy
 * changes nothing.
 */
function Target({ conversation, isChosen, onChoose }: TargetProps) {
  const { nombre_contacto, ultimo_mensaje, ultimo_mensaje_at, estado } = conversation
  // The phone if there is one, and then the contact's name follows in brackets: `+569… (Ana)`.
  // Without a phone the contact's name is the name itself and isn't repeated.
  const name = targetName(conversation)
  return (
    <label
      className={clsx(
        'flex items-start gap-3 border-border border-b px-3 py-2',
        isChosen ? 'bg-primary-soft' : 'hover:bg-muted',
      )}
    >
      <input
        type="radio"
        name="destino"
        checked={isChosen}
        onChange={onChoose}
        className="mt-1 accent-primary"
      />
      <span className="min-w-0 flex-1">
        <span className="block truncate">
          <span className="font-medium tabular-nums">{name}</span>
          {nombre_contacto && nombre_contacto !== name && ` (${nombre_contacto})`}
        </span>
        <span className="block truncate text-muted-foreground">{ultimo_mensaje}</span>
        <span className="block text-muted-foreground text-xs">
          Estado: {conversationStates.label(estado)} · {formatShortDate(ultimo_mensaje_at)}
          {!windowIsOpen(conversation) && <span className="text-warning-ink"> · ⚠️ Ventana expirada</span>}
        </span>
      </span>
    </label>
  )
}
