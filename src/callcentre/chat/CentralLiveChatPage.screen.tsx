/*
 * Shows the call centre's chat websites, conversations and canned answers, one tab at a time below
 * three counts. All three lists are read together and kept as one record, and the tab merely
 * chooses which of them is drawn. The hook's state steers the rest: it sets the badge, the error,
 * the refresh button and what the shared list frame puts in place of missing rows. Nothing can be
 * changed from here, as the button for a new answer is disabled.
 */
import { FileText, Globe, type LucideIcon, MessageCircle, MessagesSquare, Plus } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import {
  CENTRAL_FIGURES,
  CentralList,
  CentralPage,
  PlaceholderLines,
  refreshAction,
} from '@/callcentre/frame/CentralPage'
import { CENTRAL_ROWS, CentralRow } from '@/callcentre/frame/CentralRow'
import { OnlineBadge } from '@/callcentre/frame/OnlineBadge'
import { readList } from '@/callcentre/frame/readList'
import { useConnectedCentral } from '@/callcentre/frame/useConnectedCentral'
import type {
  CentralCannedAnswer,
  CentralChatInteraction,
  CentralChatWebsite,
} from '@/callcentre/model/channels'
import { formatNumber } from '@/lib/format'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'
import { TabList } from '@/ui/Tabs'

/**
 * One record for the hook, though three requests fill it. `readList` has already dropped null and
 * whatever else is no object, so the rows below are destructured without a check.
 */
type Lists = {
  websites: CentralChatWebsite[]
  interactions: CentralChatInteraction[]
  answers: CentralCannedAnswer[]
}
/**
 * Stands in while there is no data, so the counts and tabs can read `length` and `map` without a
 * check. An empty list therefore doesn't yet mean that there are none: the list frame looks at
 * `isKnown` before it says so.
 */
const NONE: Lists = { websites: [], interactions: [], answers: [] }

export default function CentralLiveChatPage() {
  // Has to be one of the values given to `TabList`: with any other, no card would be drawn.
  const [tab, setTab] = useState('websites')
  const isPhone = useMediaQuery('(width < 48rem)')
  const central = useConnectedCentral<Lists>('chat', {
    read: async signal => {
      // The lists arrive together or not at all. `Promise.all` rejects with the first failure, so
      // if websites and interactions are read but the answers hold something other than a list,
      // `readList` throws and the two good lists are dropped as well. The same signal goes to all
      // three requests.
      const [websites, interactions, answers] = await Promise.all([
        readList<CentralChatWebsite>(route('admin.central.api.chat.websites'), signal),
        readList<CentralChatInteraction>(route('admin.central.api.chat.interactions'), signal),
        readList<CentralCannedAnswer>(route('admin.central.api.chat.canned-answers'), signal),
      ])
      return { websites, interactions, answers }
    },
    failed: 'Error al cargar datos de chat',
  })
  const { websites, interactions, answers } = central.data ?? NONE
  // Loading counts as busy only while online. Offline, the button shows its still icon and is
  // disabled by `!central.isOnline` instead.
  const busy = central.isOnline && central.loading
  // Gives the rows of each tab the same frame. The count is passed apart from the rows, because
  // `CentralList` can't tell from its children whether the `ul` is empty. It draws the placeholder
  // while filling, then the rows if the count is above 0, and the sentence in `empty` only when
  // the answer is known; with count 0 and nothing known it draws nothing.
  const rows = (count: number, empty: string, children: ReactNode) => (
    <CentralList
      of={central}
      count={count}
      icon={MessagesSquare}
      empty={empty}
      placeholder={<PlaceholderLines />}
      isInCard
    >
      <ul className={CENTRAL_ROWS}>{children}</ul>
    </CentralList>
  )
  // The rows fall back with `||`, so an empty string is passed over just like a missing value: a
  // website with domain '' shows its url, and '-' if that is empty too. Keys use `??` and take the
  // position only where a row has no id.
  return (
    <CentralPage
      title="Live Chat"
      subtitle="Gestión de chat en vivo, websites y respuestas predefinidas"
      icon={<MessagesSquare />}
      badge={<OnlineBadge isOnline={central.isOnline} />}
      actions={[refreshAction(central.reload, { busy, disabled: busy || !central.isOnline })]}
      error={central.error}
    >
      <div className={CENTRAL_FIGURES}>
        <MetricCard title="Websites" value={formatNumber(websites.length)} icon={<Globe />} tone="neutral" />
        <MetricCard
          title="Conversaciones"
          value={formatNumber(interactions.length)}
          icon={<MessageCircle />}
          tone="neutral"
        />
        <MetricCard
          title="Respuestas"
          value={formatNumber(answers.length)}
          icon={<FileText />}
          tone="neutral"
        />
      </div>
      <TabList
        value={tab}
        onChange={setTab}
        stretch={isPhone}
        className="border-border border-b max-phone:text-sm max-phone:[&>[role=tablist]]:gap-1"
        items={[
          { value: 'websites', label: 'Websites' },
          { value: 'conversations', label: 'Conversaciones' },
          { value: 'canned', label: 'Respuestas' },
        ]}
      />
      {tab === 'websites' && (
        <Card title={<Title icon={Globe}>Websites de Chat</Title>}>
          <p className="mb-3 text-muted-foreground">Configuración de widgets de chat para sitios web</p>
          {rows(
            websites.length,
            'No hay websites de chat configurados',
            websites.map(({ id, name, domain, url, active }, index) => (
              <CentralRow
                key={id ?? index}
                title={name || 'Website'}
                badge={<Badge tone={active ? 'success' : 'neutral'}>{active ? 'Activo' : 'Inactivo'}</Badge>}
              >
                {domain || url || '-'}
              </CentralRow>
            )),
          )}
        </Card>
      )}
      {tab === 'conversations' && (
        <Card title={<Title icon={MessagesSquare}>Conversaciones Activas</Title>}>
          {rows(
            interactions.length,
            'No hay conversaciones activas',
            interactions.map(({ id, contact, status, lastMessage }, index) => (
              <CentralRow
                key={id ?? index}
                title={contact?.name || 'Visitante'}
                badge={<Badge tone={status === 'open' ? 'success' : 'neutral'}>{status || 'open'}</Badge>}
              >
                <span className="line-clamp-2">{lastMessage?.body || 'Sin mensajes'}</span>
              </CentralRow>
            )),
          )}
        </Card>
      )}
      {tab === 'canned' && (
        <Card
          title={<Title icon={FileText}>Respuestas Predefinidas</Title>}
          action={
            <Button variant="outline" size="small" disabled title="Las respuestas se crean en xCALLY">
              <Plus /> Nueva
            </Button>
          }
        >
          <p className="mb-3 text-muted-foreground">Respuestas rápidas para agentes</p>
          {rows(
            answers.length,
            'No hay respuestas predefinidas',
            answers.map(({ id, key, name, value, content }, index) => (
              <CentralRow key={id ?? index} title={key || name}>
                <span className="line-clamp-2">{value || content}</span>
              </CentralRow>
            )),
          )}
        </Card>
      )}
    </CentralPage>
  )
}

/**
 * The icon comes as a component, not as an element, and is renamed to `Icon` because JSX takes a
 * lower-case tag for an HTML element. Screen readers skip it, since the words beside it name the
 * card.
 */
const Title = ({ icon: Icon, children }: { icon: LucideIcon; children: string }) => (
  <span className="flex items-center gap-2">
    <Icon className="size-4 text-muted-foreground" aria-hidden /> {children}
  </span>
)
