/*
 * Shows the SMS accounts and recent messages of the call centre and opens a dialog to send a new
 * one. One read fetches both lists, and the four figures at the top, the two tabs and the dialog's
 * choice of accounts all draw on it. Sending and refreshing are possible only while the connection
 * is online. After a message is sent, the dialog reports back through `central.saved`.
 */
import clsx from 'clsx'
import { Inbox, MessageCircle, Phone, Send, Smartphone } from 'lucide-react'
import { useState } from 'react'
import { CentralList, CentralPage, PlaceholderLines, refreshAction } from '@/callcentre/frame/CentralPage'
import { CENTRAL_ROWS, CentralRow } from '@/callcentre/frame/CentralRow'
import { OnlineBadge } from '@/callcentre/frame/OnlineBadge'
import { readList } from '@/callcentre/frame/readList'
import { useConnectedCentral } from '@/callcentre/frame/useConnectedCentral'
import type { CentralSmsAccount, CentralSmsMessage } from '@/callcentre/model/channels'
import { formatNumber } from '@/lib/format'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'
import { onDemand } from '@/ui/onDemand'
import { TabList } from '@/ui/Tabs'

/**
 * The dynamic import allows the dialog's code to be split from this screen's. `then` picks the
 * named export, since the module is not read through a default one.
 */
const SmsDialog = onDemand(() => import('@/callcentre/sms/SmsDialog').then(({ SmsDialog }) => SmsDialog))

type Lists = { accounts: CentralSmsAccount[]; messages: CentralSmsMessage[] }
/**
 * Gives the metrics and the dialog empty lists before the first answer, so the figures read 0
 * rather than failing on undefined.
 */
const NONE: Lists = { accounts: [], messages: [] }
/**
 * Limits only the rows drawn. With 120 messages the total still says 120, and the list shows the
 * first 50 in the order received.
 */
const SHOWN = 50

export default function CentralSmsPage() {
  const [tab, setTab] = useState('accounts')
  const [isWriting, setWriting] = useState(false)
  // Used only to stretch the tabs over the full width on narrow screens; the other narrow layout
  // is done in CSS classes.
  const isPhone = useMediaQuery('(width < 48rem)')
  const central = useConnectedCentral<Lists>('sms', {
    read: async signal => {
      // The requests run side by side, and one failure fails the read, so accounts and messages
      // come from the same round.
      const [accounts, messages] = await Promise.all([
        readList<CentralSmsAccount>(route('admin.central.api.sms.accounts'), signal),
        readList<CentralSmsMessage>(route('admin.central.api.sms.interactions'), signal),
      ])
      return { accounts, messages }
    },
    failed: 'Error al cargar datos de SMS',
  })
  const { accounts, messages } = central.data ?? NONE
  const { isOnline } = central
  // Loading counts as busy only when online. While offline the refresh action is disabled, but
  // without the busy state.
  const busy = isOnline && central.loading
  // Compares the exact word, so a message with another direction, or none, is in the total but in
  // neither count: of 10 messages with 6 'outbound' and 3 'inbound', the cards read 10, 6 and 3.
  const going = (wanted: string) => messages.filter(({ direction }) => direction === wanted).length
  // `SmsDialog` stays in the tree and is shown through `open`, so closing it does not by itself
  // unmount it. In the message list the index serves as key only when `id` is null or undefined;
  // an id of 0 is kept. An account shows `phone`, then `number`, then a dash, whichever is first
  // not empty.
  return (
    <CentralPage
      title="SMS"
      subtitle="Gestión de cuentas SMS y mensajes"
      icon={<Smartphone />}
      badge={<OnlineBadge isOnline={isOnline} />}
      actions={[
        { label: 'Enviar SMS', icon: <Send />, disabled: !isOnline, onClick: () => setWriting(true) },
        refreshAction(central.reload, { busy, disabled: busy || !isOnline }),
      ]}
      error={central.error}
    >
      <div className="grid grid-cols-4 gap-3 max-phone:grid-cols-2">
        <MetricCard title="Cuentas" value={formatNumber(accounts.length)} icon={<Phone />} tone="neutral" />
        <MetricCard
          title="Total Msgs"
          value={formatNumber(messages.length)}
          icon={<MessageCircle />}
          tone="neutral"
        />
        <MetricCard title="Enviados" value={formatNumber(going('outbound'))} icon={<Send />} tone="neutral" />
        <MetricCard
          title="Recibidos"
          value={formatNumber(going('inbound'))}
          icon={<Inbox />}
          tone="neutral"
        />
      </div>
      <TabList
        value={tab}
        onChange={setTab}
        stretch={isPhone}
        className="border-border border-b"
        items={[
          { value: 'accounts', label: 'Cuentas' },
          { value: 'messages', label: 'Mensajes' },
        ]}
      />
      {tab === 'accounts' ? (
        <Card
          title={
            <span className="flex items-center gap-2">
              <Phone className="size-4 text-muted-foreground" aria-hidden /> Cuentas SMS
            </span>
          }
        >
          <p className="mb-3 text-muted-foreground">Números y proveedores SMS configurados</p>
          <CentralList
            of={central}
            count={accounts.length}
            icon={Smartphone}
            empty="No hay cuentas SMS configuradas"
            placeholder={<PlaceholderLines />}
            isInCard
          >
            <ul className={CENTRAL_ROWS}>
              {accounts.map(({ id, name, phone, number, active }) => (
                <CentralRow
                  key={id}
                  title={name || 'Cuenta SMS'}
                  badge={
                    <Badge tone={active ? 'success' : 'neutral'}>{active ? 'Activo' : 'Inactivo'}</Badge>
                  }
                >
                  {phone || number || '-'}
                </CentralRow>
              ))}
            </ul>
          </CentralList>
        </Card>
      ) : (
        <Card
          title={
            <span className="flex items-center gap-2">
              <MessageCircle className="size-4 text-muted-foreground" aria-hidden /> Mensajes Recientes
            </span>
          }
        >
          <CentralList
            of={central}
            count={messages.length}
            icon={Smartphone}
            empty="No hay mensajes SMS"
            placeholder={<PlaceholderLines />}
            isInCard
          >
            <ul className="flex flex-col gap-2">
              {messages.slice(0, SHOWN).map((message, index) => (
                <Message key={message.id ?? index} {...message} />
              ))}
            </ul>
          </CentralList>
        </Card>
      )}
      <SmsDialog
        open={isWriting}
        accounts={accounts}
        onClose={() => setWriting(false)}
        onSent={central.saved}
      />
    </CentralPage>
  )
}

function Message({ direction, from, to, body, createdAt, created_at }: CentralSmsMessage) {
  // Everything other than 'inbound' is drawn as sent. This one flag decides the border, the badge
  // and which party is named: the sender for a received message, the recipient for a sent one.
  const isReceived = direction === 'inbound'
  // The body is cut to two lines by CSS alone, so the full text is still in the page. The time may
  // come under either of two spellings and is printed as received, without formatting.
  return (
    <li className={clsx('border-l-4 py-1 pl-3', isReceived ? 'border-l-info' : 'border-l-success')}>
      <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-0.5">
        <span className="wrap-anywhere min-w-0 font-medium">
          {isReceived ? `De: ${from || '-'}` : `A: ${to || '-'}`}
        </span>
        <Badge tone={isReceived ? 'info' : 'neutral'}>{isReceived ? 'Recibido' : 'Enviado'}</Badge>
      </div>
      <p className="wrap-anywhere line-clamp-2">{body}</p>
      <p className="text-muted-foreground text-xs">{createdAt || created_at}</p>
    </li>
  )
}
