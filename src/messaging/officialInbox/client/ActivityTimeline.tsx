/*
 * Lists what happened to a conversation and, with the CRM on, its contact's CRM activities on a
 * second tab. Both lists read their answer from the known clients under the conversation's chatKey
 * and ask for it in an effect; Entries then turns the answer into a failure, placeholders, an
 * empty notice or rows. Only the chosen tab is mounted, so CRM data is not asked for until its tab
 * is opened.
 */
import clsx from 'clsx'
import { BookUser, History, type LucideIcon, RefreshCw } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { formatRelative } from '@/lib/relativeTime'
import type { CrmTimelineEntry, InboxActivity } from '@/messaging/model/clientData'
import { channelOf, chatKey, type InboxConversation } from '@/messaging/model/officialInbox'
import { activityLook, activityText } from '@/messaging/officialInbox/client/activityTexts'
import { type Answer, useKept } from '@/messaging/officialInbox/client/keptAnswers'
import { useKnownClients } from '@/messaging/officialInbox/client/knownClients'
import { Button } from '@/ui/Button'
import { PlaceholderRows } from '@/ui/PlaceholderRows'
import { TabList } from '@/ui/Tabs'

type ActivityTimelineProps = { conversacion: InboxConversation; tieneCRM?: boolean }

/** What happened to a conversation, and what the CRM tells of its contact. Mount it where it is seen. */
export function ActivityTimeline({ conversacion, tieneCRM = false }: ActivityTimelineProps) {
  // A chosen crm tab counts only together with tieneCRM: if that turns false, the history shows
  // again.
  const [tab, setTab] = useState('chat')
  return (
    <>
      {tieneCRM && (
        <TabList
          value={tab}
          onChange={setTab}
          stretch
          className="-mt-2 mb-2 border-border border-b"
          items={[
            { value: 'chat', label: '💬 Conversación' },
            { value: 'crm', label: '📇 CRM' },
          ]}
        />
      )}
      {tieneCRM && tab === 'crm' ? (
        <CrmActivities conversacion={conversacion} />
      ) : (
        <ConversationHistory conversacion={conversacion} />
      )}
    </>
  )
}

function ConversationHistory({ conversacion }: { conversacion: InboxConversation }) {
  const known = useKnownClients()
  const { id } = conversacion
  const canal = channelOf(conversacion)
  const answer = useKept(known.histories, chatKey(conversacion))
  // Tags may be missing and count as none, so that they can be spread into the key below.
  const { estado, asignado_a, tags = [] } = conversacion
  // A change that is seen in the chat's head belongs into its history too.
  const state = [estado, asignado_a, ...tags.map(tag => tag.id)].join()
  // The effect doesn't read state but depends on it, so a change of status, agent or tags loads
  // the history again. It is joined into one string because dependencies are compared by identity:
  // agent 7 with tags 3 and 5 ends in "7,3,5" however often the tags array is rebuilt, and asks
  // nothing new.
  useEffect(() => {
    // A request still under way is aborted when the conversation or its state changes, or the list
    // is left. Reloads by the button carry no signal and are not cut off.
    const asking = new AbortController()
    void known.loadHistory({ id, canal }, asking.signal)
    return () => asking.abort()
  }, [known, id, canal, state])
  return (
    <Entries
      of={answer}
      entries={answer.data}
      onReload={() => void known.loadHistory({ id, canal })}
      failed="Error al cargar historial"
      reload="Actualizar historial"
      empty={['Sin actividad registrada', History]}
    >
      {activity => <ActivityRow key={activity.id} activity={activity} />}
    </Entries>
  )
}

function CrmActivities({ conversacion }: { conversacion: InboxConversation }) {
  const known = useKnownClients()
  const { id } = conversacion
  const canal = channelOf(conversacion)
  const answer = useKept(known.contexts, chatKey(conversacion))
  // Tests for undefined, so a context that came without activities counts as known and isn't asked
  // for again.
  const isKnown = answer.data !== undefined
  // Once for each conversation: going back and forth between the tabs asks nothing.
  useEffect(() => {
    // When the answer arrives, isKnown turns true and the effect runs once more, only to stop
    // here. After a failure it stays false and nothing reruns by itself: the button for another
    // try has to ask.
    if (isKnown) return
    const asking = new AbortController()
    void known.loadContext({ id, canal }, asking.signal)
    return () => asking.abort()
  }, [known, id, canal, isKnown])
  // An unknown context leaves entries undefined, which shows placeholders. A known one without
  // actividades_crm becomes an empty list, which shows the notice.
  return (
    <Entries
      of={answer}
      entries={answer.data && (answer.data.actividades_crm ?? [])}
      onReload={() => void known.loadContext({ id, canal })}
      failed="Error al cargar actividades CRM"
      reload="Actualizar actividades CRM"
      empty={['Sin actividades CRM registradas', BookUser]}
    >
      {entry => <CrmRow key={entry.id} entry={entry} />}
    </Entries>
  )
}

type EntriesProps<Entry> = {
  /**
   * Only its loading and failure flags are read, so the type of its data is left open; the CRM
   * entries are just one part of that data.
   */
  of: Answer<unknown>
  /**
   * Undefined stands for not known yet, an empty list for known to be empty.
   */
  entries: Entry[] | undefined
  onReload: () => void
  failed: string
  reload: string
  empty: [text: string, icon: LucideIcon]
  /**
   * Handed straight to map, so the element it returns must carry its own key.
   */
  children: (entry: Entry) => ReactNode
}

function Entries<Entry>({ of, entries, onReload, failed, reload, empty, children }: EntriesProps<Entry>) {
  const { isLoading, hasFailed } = of
  // A failure goes before everything else, even entries that are already there.
  if (hasFailed)
    return (
      <div className="flex flex-col items-center gap-2 py-3">
        <p className="text-error-ink">{failed}</p>
        <Button variant="outline" size="small" onClick={onReload}>
          Reintentar
        </Button>
      </div>
    )
  // Placeholders also stand in for an empty list that is being loaded, so the empty notice doesn't
  // flash up before an answer. A list with entries stays in view during a reload, with only the
  // button's icon turning.
  if (!entries || (isLoading && entries.length === 0)) return <PlaceholderRows rows={3} />
  if (entries.length === 0) {
    const [text, Icon] = empty
    return (
      <p className="flex flex-col items-center gap-1 py-3 text-muted-foreground">
        <Icon className="size-6" strokeWidth={1.5} aria-hidden /> {text}
      </p>
    )
  }
  return (
    <>
      <Button
        variant="ghost"
        size="icon"
        className="-mt-1 ml-auto flex!"
        aria-label={reload}
        title={reload}
        disabled={isLoading}
        onClick={onReload}
      >
        <RefreshCw className={clsx(isLoading && 'animate-spin')} />
      </Button>
      <ol className="flex flex-col">{entries.map(children)}</ol>
    </>
  )
}

/**
 * The badge is hidden from screen readers, so whatever it means must be said in the children too.
 * The look colours its disc.
 */
type RowProps = { badge: ReactNode; look: string; children: ReactNode }

/** Entries hang on a line from badge to badge. */
const Row = ({ badge, look, children }: RowProps) => (
  <li className="relative flex gap-3 pb-4 last:pb-0 [&:not(:last-child)]:before:absolute [&:not(:last-child)]:before:top-7 [&:not(:last-child)]:before:bottom-0 [&:not(:last-child)]:before:left-3.5 [&:not(:last-child)]:before:w-px [&:not(:last-child)]:before:bg-border">
    <span
      aria-hidden
      className={clsx('flex size-7 shrink-0 items-center justify-center rounded-full [&_svg]:size-3.5', look)}
    >
      {badge}
    </span>
    <div className="wrap-anywhere min-w-0 flex-1 pt-1">{children}</div>
  </li>
)

function ActivityRow({ activity }: { activity: InboxActivity }) {
  const { icon: Icon, look } = activityLook(activity)
  // An activity without a user shows its time alone; the dot between them belongs to the name.
  const { user, created_at } = activity
  return (
    <Row badge={<Icon />} look={look}>
      <p>{activityText(activity)}</p>
      <p className="text-muted-foreground text-xs">
        {user?.nombre && `${user.nombre} · `}
        <time dateTime={created_at} title={formatDateTime(created_at, '')}>
          {formatRelative(created_at, '')}
        </time>
      </p>
    </Row>
  )
}

const YELLOW = 'bg-amber-500/15 text-amber-800 dark:text-amber-300'
/**
 * Keyed by the tipo of an entry. The caption is used only where the entry brings no label, and the
 * look colours both the badge and the label.
 */
const KINDS: Record<string, [emoji: string, caption: string, look: string]> = {
  nota: ['📝', 'Nota', YELLOW],
  nota_chat: ['💬', 'Chat', 'bg-blue-500/15 text-blue-800 dark:text-blue-300'],
  llamada: ['📞', 'Llamada', 'bg-green-500/15 text-green-800 dark:text-green-300'],
  email: ['📧', 'Email', 'bg-purple-500/15 text-purple-800 dark:text-purple-300'],
  reunion: ['📅', 'Reunión', 'bg-orange-500/15 text-orange-800 dark:text-orange-300'],
  tarea: ['✓', 'Tarea', 'bg-teal-500/15 text-teal-800 dark:text-teal-300'],
}
/**
 * Laid out like a value of KINDS, so that a row can take either apart in the same way.
 */
const OTHER = ['📋', 'Otra', 'bg-muted text-muted-foreground'] as const

function CrmRow({ entry }: { entry: CrmTimelineEntry }) {
  const { tipo, label, completada, atrasada, titulo, descripcion, creador, fecha, fecha_iso } = entry
  // A plain lookup would also find inherited members: a tipo of "constructor" would yield a
  // function, which can't be taken apart as a list. Here it falls to OTHER.
  const [emoji, caption, look] = Object.hasOwn(KINDS, tipo) ? KINDS[tipo]! : OTHER
  // A ready-made fecha wins; fecha_iso is put into relative words only when that is missing or
  // empty.
  const time = fecha || formatRelative(fecha_iso, '')
  // The last line drops whichever of creator and time is empty before joining, so no dot is left
  // without a neighbour.
  return (
    <Row badge={emoji} look={look}>
      <p className="flex flex-wrap items-center gap-1.5 text-xs">
        <span className={clsx('rounded-sm px-1.5 py-0.5 font-medium', look)}>{label || caption}</span>
        {completada && <span className="text-success-ink">✓</span>}
        {atrasada && <span className="text-error-ink">⚠ Atrasada</span>}
      </p>
      {titulo && <p className="font-medium">{titulo}</p>}
      {descripcion && <p className="line-clamp-2">{descripcion}</p>}
      <p className="text-muted-foreground text-xs">{[creador, time].filter(Boolean).join(' · ')}</p>
    </Row>
  )
}
