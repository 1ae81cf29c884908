/*
 * Shows the call centre's voicemail in two tabs, one with the mailboxes and one with the messages.
 * useCentral holds both lists in one value, and the figures, the header badge and the tab's count
 * are worked out from it on each render, so a message marked as read changes them together.
 * Marking goes from a row's button through onRead to central.act, which gets the request as well
 * as the matching edit of the lists. The message list draws a first batch and lengthens as the
 * reader scrolls, and a row is redrawn only when its own message object is replaced.
 */
import clsx from 'clsx'
import { CircleCheck, Inbox, Mail, MailWarning, Voicemail } from 'lucide-react'
import { memo, useEffect, useRef, useState } from 'react'
import {
  CENTRAL_CARDS,
  CENTRAL_FIGURES,
  CentralList,
  CentralPage,
  PlaceholderLines,
  refreshAction,
} from '@/callcentre/frame/CentralPage'
import { IconAction } from '@/callcentre/frame/CentralRow'
import { readList } from '@/callcentre/frame/readList'
import { useCentral } from '@/callcentre/frame/useCentral'
import type { CentralMailbox, CentralVoicemailMessage } from '@/callcentre/model/channels'
import { callLength } from '@/callcentre/model/figures'
import { counted, formatDateTime, formatNumber } from '@/lib/format'
import { Badge, CountBadge } from '@/ui/Badge'
import { MetricCard } from '@/ui/MetricCard'
import { TabList } from '@/ui/Tabs'

type Lists = { mailboxes: CentralMailbox[]; messages: CentralVoicemailMessage[] }
/**
 * Stands in while central.data is null or undefined, so the code below can count and map without
 * checks, and the figures read zero.
 */
const NONE: Lists = { mailboxes: [], messages: [] }

export default function CentralVoicemailPage() {
  const [tab, setTab] = useState('mailboxes')
  const central = useCentral<Lists>('buzones', {
    read: async signal => {
      // The two requests run side by side and share one signal, so an abort reaches both. If
      // either fails, the whole read fails and neither list is returned alone.
      const [mailboxes, messages] = await Promise.all([
        readList<CentralMailbox>(route('admin.central.api.voicemail.mailboxes'), signal),
        readList<CentralVoicemailMessage>(route('admin.central.api.voicemail.all-messages'), signal),
      ])
      return { mailboxes, messages }
    },
    failed: 'Error al cargar datos de voicemail',
  })
  const { mailboxes, messages } = central.data ?? NONE
  // A message counts as unread unless read is exactly true, so null or a missing value counts too.
  // Message uses the same test for its "Nuevo" mark; change both together, or the count and the
  // marks will disagree.
  const unread = messages.filter(({ read }) => read !== true).length
  // This is a new function on each render, but Message's comparison ignores onRead, so a row may
  // go on calling an older one. That works because the message comes in as an argument and the
  // lists are handed to edit. Reading messages or tab in here would give such a row outdated
  // values.
  const markRead = (marked: number) =>
    void central.act('PATCH', route('admin.central.api.voicemail.messages.update', { messageId: marked }), {
      body: { read: true },
      failed: 'Error al actualizar mensaje',
      // Only the marked message gets a new object; the others keep theirs. The memo on Message
      // compares by identity, so copying each message here would redraw every row on display.
      edit: lists => ({
        ...lists,
        messages: lists.messages.map(one => (one.id === marked ? { ...one, read: true } : one)),
      }),
    })
  // Unread messages take precedence: with 3 unread out of 10 the badge says "3 sin leer". With
  // none unread it gives the total, and with no messages at all the expression is false, which
  // draws nothing.
  const badge =
    unread > 0 ? (
      <Badge tone="error">{unread} sin leer</Badge>
    ) : (
      messages.length > 0 && <Badge>{counted(messages.length, 'mensaje')}</Badge>
    )
  return (
    <CentralPage
      title="Buzón de Voz"
      subtitle="Gestión de buzones y mensajes de voz"
      icon={<Voicemail />}
      badge={badge}
      actions={[refreshAction(central.reload, { busy: central.loading })]}
      error={central.error}
    >
      <div className={CENTRAL_FIGURES}>
        <MetricCard title="Buzones" value={formatNumber(mailboxes.length)} icon={<Inbox />} tone="neutral" />
        <MetricCard title="Mensajes" value={formatNumber(messages.length)} icon={<Mail />} tone="neutral" />
        <MetricCard title="Sin leer" value={formatNumber(unread)} icon={<MailWarning />} tone="warning" />
      </div>
      <TabList
        value={tab}
        onChange={setTab}
        className="border-border border-b"
        items={[
          { value: 'mailboxes', label: 'Buzones', icon: <Inbox /> },
          {
            value: 'messages',
            icon: <Mail />,
            label: (
              <span className="flex items-center gap-1.5">
                Mensajes <CountBadge count={unread} />
              </span>
            ),
          },
        ]}
      />
      {tab === 'mailboxes' ? (
        <CentralList
          of={central}
          count={mailboxes.length}
          icon={Inbox}
          empty="No hay buzones de voz configurados."
        >
          <ul className={CENTRAL_CARDS}>
            {mailboxes.map(box => (
              <Mailbox key={box.id} {...box} />
            ))}
          </ul>
        </CentralList>
      ) : (
        <CentralList
          of={central}
          count={messages.length}
          icon={Mail}
          empty="No hay mensajes de voz."
          placeholder={<PlaceholderLines />}
        >
          <Messages messages={messages} onRead={markRead} />
        </CentralList>
      )}
    </CentralPage>
  )
}

/**
 * The heading takes the first of name and mailbox that isn't empty, and otherwise the id, as in
 * "Buzón #7". The test is || and not ??, so an empty string is passed over like null. Lines
 * without a value are left out.
 */
const Mailbox = ({ id, name, mailbox, email, context, fullname }: CentralMailbox) => (
  <li className="card flex min-w-0 flex-col gap-1 p-4">
    <div className="flex items-center gap-2">
      <Inbox className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <h3 className="wrap-anywhere min-w-0 font-semibold">{name || mailbox || `Buzón #${id}`}</h3>
    </div>
    {email && <p className="wrap-anywhere text-muted-foreground">Email: {email}</p>}
    {context && <p className="wrap-anywhere text-muted-foreground">Contexto: {context}</p>}
    {fullname && <p className="wrap-anywhere text-muted-foreground">Propietario: {fullname}</p>}
  </li>
)

type MessagesProps = { messages: CentralVoicemailMessage[]; onRead: (id: number) => void }

/** So many at a time. */
const STEP = 40

/** Nobody reads thousands: the next ones come as their reader gets near. */
function Messages({ messages, onRead }: MessagesProps) {
  // How many messages may be drawn, not how many there are. It lives in this component, which is
  // unmounted while the mailboxes tab is open, so coming back starts at 40 again.
  const [count, setCount] = useState(STEP)
  const end = useRef<HTMLLIElement>(null)
  // Runs again after each growth. A new observer reports the marker's position as soon as it
  // starts observing, so if the marker is still within range after 40 more rows, the list grows
  // once more without any scrolling. With 100 messages the count goes 40, 80, 120; at 120 the
  // marker is no longer drawn, the ref is null and the effect stops at its first line.
  useEffect(() => {
    if (!end.current) return
    // The margin counts the marker as visible from 1500 pixels away, so new rows are usually in
    // place before the reader gets to them. The state is set through a function, which adds to the
    // current count and not to the one this effect closed over.
    const watcher = new IntersectionObserver(
      ([entry]) => entry?.isIntersecting && setCount(count => count + STEP),
      { rootMargin: '1500px' },
    )
    watcher.observe(end.current)
    // Drops the old observer before the next one is made and on unmount, so that no two of them
    // add a batch for the same marker.
    return () => watcher.disconnect()
  }, [count])
  return (
    <ul className="flex flex-col gap-2">
      {messages.slice(0, count).map(message => (
        <Message key={message.id} message={message} onRead={onRead} />
      ))}
      {messages.length > count && <li ref={end} aria-hidden className="h-px" />}
    </ul>
  )
}

/** Only the one that changes is drawn anew. */
const Message = memo(
  function Message({
    message,
    onRead,
  }: { message: CentralVoicemailMessage } & Pick<MessagesProps, 'onRead'>) {
    const { id, read, callerid, from, duration, mailboxuser } = message
    // Decides the coloured edge, the bold caller, the "Nuevo" badge and the button together. Once
    // the message is marked they all go, so a read message can't be marked again from here.
    const isNew = read !== true
    return (
      <li
        className={clsx(
          'card flex min-h-16 items-center gap-3 px-4 py-2',
          isNew && 'border-l-4 border-l-primary',
        )}
      >
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
            <span className={clsx('wrap-anywhere min-w-0', isNew ? 'font-bold' : 'font-medium')}>
              {callerid || from || 'Número desconocido'}
            </span>
            <Badge>{callLength(duration)}</Badge>
            {isNew && <Badge tone="primary">Nuevo</Badge>}
          </div>
          <p className="wrap-anywhere text-muted-foreground text-xs">
            {formatDateTime(message.origdate || message.createdAt || message.created_at, '-')}
            {mailboxuser && ` · Buzón: ${mailboxuser}`}
          </p>
        </div>
        {isNew && (
          <IconAction
            label="Marcar como leído"
            icon={<CircleCheck className="text-success-ink" />}
            onClick={() => onRead(id)}
          />
        )}
      </li>
    )
  },
  (before, now) => before.message === now.message,
)
