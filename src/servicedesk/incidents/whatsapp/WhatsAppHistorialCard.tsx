/*
 * Lists the WhatsApp messages of an incident or a merchant, with totals per channel and links into
 * the chats. One lookup brings entries and totals; `quickChats` derives the shortcuts from the
 * entries, and `hasInbox` drops those whose chat page has no known route. The lookup is repeated
 * when `changedAt` changes. Everything that differs between the two channels' links is read from
 * `CHANNELS`.
 */
import clsx from 'clsx'
import { MessageCircle, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { counted, formatDateTime } from '@/lib/format'
import { chatNumber } from '@/lib/phones'
import { routeIfKnown } from '@/lib/routes'
import { useLookup } from '@/lib/useLookup'
import { useFollow } from '@/servicedesk/incidents/page/useFollow'
import { TONES } from '@/servicedesk/model/tones'
import { hasFailed, quickChats, type WhatsAppEnvioEntry } from '@/servicedesk/model/whatsappHistory'
import { buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

/**
 * One of the two ids has to be given; if both are, the incident's history is shown.
 */
type WhatsAppHistorialCardProps = {
  incidenteId?: number | null
  comercioId?: number | null
  /** Another value asks again: the record's last change. */
  changedAt?: string
  action?: ReactNode
}

/**
 * Every part may be absent; the card reads a missing list as empty and a missing total as 0.
 */
type Reply = { envios?: WhatsAppEnvioEntry[]; total_oficial?: number; total_textmebot?: number }
type Channel = WhatsAppEnvioEntry['tipo']

/**
 * `chat` is the path the link opens, while `routeName` only serves to find out whether that page
 * exists here. The two must be kept in step. As a `Record` over `Channel`, the table does not
 * compile if a new channel has no row.
 */
const CHANNELS: Record<Channel, { name: string; dot: string; chat: string; routeName: string }> = {
  oficial: {
    name: 'WhatsApp Oficial',
    dot: '🟢',
    chat: '/whatsapp/chat-oficial/',
    routeName: 'whatsapp.chat-oficial.index',
  },
  textmebot: { name: 'TextMeBot', dot: '🔵', chat: '/textmebot/chat', routeName: 'textmebot.chat' },
}

/**
 * Takes anything with a `tipo`, so the same test serves the quick chats and the single entries.
 */
const hasInbox = ({ tipo }: { tipo: Channel }) => routeIfKnown(CHANNELS[tipo].routeName) !== undefined

/** All that was written to and by the merchant's people, on both channels. */
export function WhatsAppHistorialCard({
  incidenteId = null,
  comercioId = null,
  changedAt,
  action,
}: WhatsAppHistorialCardProps) {
  const record = incidenteId ? `incidentes/${incidenteId}` : `comercios/${comercioId}`
  const { data, loading, error, reload } = useLookup<Reply>(`/qpl/${record}/whatsapp/historial`)
  // The address stays the same when a message is added, so it alone would not bring a new answer;
  // the record's last change does.
  useFollow(changedAt, reload)
  // Without data the list is empty, and the card's empty text then shows the lookup's error if
  // there is one, otherwise that nothing was sent. While entries are there, an error does not
  // replace them.
  const { envios = [], total_oficial = 0, total_textmebot = 0 } = data ?? {}
  const chats = quickChats(envios).filter(hasInbox)

  // Placeholders stand in only while there is no answer at all; a repeated lookup that still has
  // its former data leaves the list on screen.
  const isWaiting = loading && !data

  return (
    <Card
      title="Mensajes WhatsApp"
      action={action}
      empty={!isWaiting && envios.length === 0 && (error ?? 'No se han enviado mensajes por WhatsApp')}
      className="flex flex-col gap-4"
    >
      {isWaiting && <PlaceholderRows rows={2} />}
      {envios.length > 0 && (
        <>
          <p className="flex flex-wrap gap-x-4 text-muted-foreground">
            {total_oficial > 0 && <span>🟢 {total_oficial} Oficial</span>}
            {total_textmebot > 0 && <span>🔵 {total_textmebot} TextMeBot</span>}
            <span>Total: {envios.length}</span>
          </p>
          {chats.length > 0 && (
            <section className="flex flex-col gap-2 rounded-md bg-muted/50 p-3">
              <h4 className="font-medium">Acceso rápido a chats:</h4>
              <div className="flex flex-wrap gap-2">
                {chats.map(({ telefono, tipo, mensajes }) => (
                  <ChatLink key={`${telefono}${tipo}`} tipo={tipo} telefono={telefono}>
                    {telefono} ({counted(mensajes, 'msg')}) {CHANNELS[tipo].dot}
                  </ChatLink>
                ))}
              </div>
            </section>
          )}
          <ul className="-my-2 max-h-96 divide-y divide-border overflow-y-auto">
            {envios.map(entry => (
              <Entry key={entry.id} {...entry} />
            ))}
          </ul>
        </>
      )}
    </Card>
  )
}

type ChatLinkProps = { tipo: Channel; telefono: string; children: ReactNode }

/**
 * The link shows the number as stored but passes it through `chatNumber` for the address. The page
 * opens in a new tab, so the incident stays where it was.
 */
function ChatLink({ tipo, telefono, children }: ChatLinkProps) {
  const { name, chat } = CHANNELS[tipo]
  return (
    <a
      href={`${chat}?telefono=${chatNumber(telefono)}`}
      target="_blank"
      rel="noopener"
      title={`Ir al chat de ${name} con ${telefono}`}
      className={buttonClass({ variant: 'outline', size: 'small', className: 'shrink-0' })}
    >
      {children}
    </a>
  )
}

/**
 * Failure outranks channel and direction. Otherwise the four combinations have a tone each: an
 * official message is `success` when sent and `cyan` when received, a TextMeBot one `info` and
 * `warning`.
 */
function toneOf(entry: WhatsAppEnvioEntry) {
  if (hasFailed(entry)) return TONES.error
  const isSent = entry.direccion === 'saliente'
  if (entry.tipo === 'oficial') return isSent ? TONES.success : TONES.cyan
  return isSent ? TONES.info : TONES.warning
}

/**
 * The failure is shown by icon, tone and words together, since the icon is hidden from screen
 * readers. The long text is cut to two lines and kept whole in its `title`. The chat link needs
 * both a number and a known inbox.
 */
function Entry(entry: WhatsAppEnvioEntry) {
  const { tipo, direccion, telefono, template, mensaje, timestamp, usuario, error } = entry
  const failed = hasFailed(entry)
  const Mark = failed ? TriangleAlert : MessageCircle
  return (
    <li className="flex gap-3 py-2.5">
      <span
        className={clsx('flex size-7 shrink-0 items-center justify-center rounded-full', toneOf(entry).badge)}
        aria-hidden
      >
        <Mark className="size-3.5" />
      </span>
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
          <span className="font-medium tabular-nums">{telefono}</span>
          <span>{direccion === 'saliente' ? '📤 Enviado' : '📥 Recibido'}</span>
          <span>{tipo === 'oficial' ? '🟢 Oficial' : '🔵 TextMeBot'}</span>
          {failed && <span className="text-error-ink">❌ Fallido</span>}
        </p>
        {template && <p className="text-muted-foreground">Template: {template.nombre}</p>}
        <p className="wrap-anywhere line-clamp-2" title={mensaje}>
          {mensaje}
        </p>
        <p className="text-muted-foreground text-xs">
          {formatDateTime(timestamp)}
          {usuario && ` · Por: ${usuario}`}
        </p>
        {failed && error && <p className="text-error-ink text-xs">Error: {error}</p>}
      </div>
      {telefono && hasInbox(entry) && (
        <ChatLink tipo={tipo} telefono={telefono}>
          Chat
        </ChatLink>
      )}
    </li>
  )
}
