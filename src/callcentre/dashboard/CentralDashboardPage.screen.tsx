/*
 * Draws the live state of the call centre: four counters above a list of agents and a list of
 * queues, read anew every ten seconds. One snapshot feeds them all, so the parts of the page come
 * from the same reply. The polling hook tells whether data is known and what went wrong; the page
 * adds a flag that sets the first wait apart from later ones. Counters and cards choose between
 * placeholder, content and gap by these two. Links and settings are drawn only for users with the
 * right to them.
 */
import { router } from '@inertiajs/react'
import clsx from 'clsx'
import { CirclePause, Headset, PhoneCall, Settings, Timer, UserCheck } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { CentralPage, refreshAction } from '@/callcentre/frame/CentralPage'
import { isAnswer, useCentral, wordsOf } from '@/callcentre/frame/useCentral'
import { countOf } from '@/callcentre/model/figures'
import { inWords } from '@/callcentre/model/inWords'
import {
  agentStates,
  type CentralRealtimeSnapshot,
  type LiveAgent,
  type LiveQueue,
} from '@/callcentre/model/live'
import { counted, formatNumber } from '@/lib/format'
import { call } from '@/lib/http'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { PlaceholderRows } from '@/ui/PlaceholderRows'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

/**
 * Milliseconds between two polls. One that falls due while an answer is still awaited is left out,
 * so a slow reply doesn't make requests pile up.
 */
const EVERY = 10_000
/**
 * At most this many agents are drawn, in the order of the snapshot: of 12, the first eight. The
 * counter above reads `agents_online` and not the length of this list, so it may well show more.
 */
const AGENTS = 8
const QUEUES = 6

export default function CentralDashboardPage() {
  const central = useCentral('en vivo', {
    read: readSnapshot,
    // A refusal by the call centre is told in its own `message`, or in a fixed sentence if it has
    // none. Whatever is no answer counts as a lost connection, including the error that
    // `readSnapshot` throws for a reply that is no object.
    failed: failure =>
      isAnswer(failure)
        ? (wordsOf(failure, 'message') ?? 'Error al obtener datos')
        : 'Error de conexión con xCALLY',
    every: EVERY,
  })
  // The empty object lets the figures read their fields before there is any data. Whether those
  // fields mean anything is told by `isKnown` alone.
  const { data = {}, isKnown, error } = central
  // Becomes true when the first reading has ended, well or badly, and stays so while the page is
  // mounted. If `loading` were used in its place, the placeholders could come back with later
  // readings.
  const [hasAnswered, setAnswered] = useState(false)
  // Sets state while rendering, which React allows for a component's own state: it renders again
  // at once, before the children are drawn with the old value. The test of `hasAnswered` keeps
  // this from looping.
  if (!central.loading && !hasAnswered) setAnswered(true)
  const user = useUser()
  const mayConfigure = can(user, 'ver central config')
  const configure = () => router.visit(route('admin.central.config.index'))
  // Before the first reading ends this gives a pulsing bar, afterwards the number, or '-' if
  // nothing is known. A first reading that fails sets `hasAnswered` but not `isKnown`, so it shows
  // '-' and not a 0 that would pass for a real count.
  const figure = (value: unknown) =>
    hasAnswered ? (
      isKnown ? (
        formatNumber(countOf(value), '0')
      ) : (
        '-'
      )
    ) : (
      <span className="inline-block h-4 w-6 animate-pulse rounded-sm bg-muted align-middle" />
    )
  // With neither data nor an error there is no badge, as nothing is settled yet. The refresh
  // button turns only during the first wait and is never disabled, so polls don't make it flicker.
  // When nothing is known after that wait, the two cards keep their titles but stay empty, and the
  // alert above gives the reason.
  return (
    <CentralPage
      title="Central Telefónica"
      subtitle="Monitoreo en tiempo real de xCALLY MOTION"
      icon={<Headset />}
      isEntrance
      badge={
        isKnown ? <Badge tone="success">Conectado</Badge> : error && <Badge tone="error">Desconectado</Badge>
      }
      actions={[
        refreshAction(central.reload, { busy: !hasAnswered, disabled: false }),
        ...(mayConfigure
          ? [{ label: 'Configuración', icon: <Settings />, variant: 'outline' as const, onClick: configure }]
          : []),
      ]}
      error={error}
      errorAction={
        mayConfigure && (
          <Button variant="outline" size="small" onClick={configure}>
            <Settings /> Configurar conexión
          </Button>
        )
      }
    >
      <div className="flex flex-wrap gap-3 max-phone:grid max-phone:grid-cols-2">
        <Counter icon={<UserCheck />} label="Agentes Online" look="text-success-ink">
          {figure(data.agents_online)}
        </Counter>
        <Counter icon={<PhoneCall />} label="Llamadas Activas" look="text-info-ink">
          {figure(data.active_calls)}
        </Counter>
        <Counter icon={<Timer />} label="En Cola" look="text-warning-ink">
          {figure(data.waiting_calls)}
        </Counter>
        <Counter icon={<CirclePause />} label="Agentes Pausados" look="text-muted-foreground">
          {figure(data.agents_paused)}
        </Counter>
      </div>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card
          title="Agentes Conectados"
          action={
            can(user, 'ver central agentes') && (
              <ButtonLink variant="ghost" size="small" href={route('admin.central.agentes.index')}>
                Ver todos
              </ButtonLink>
            )
          }
        >
          {hasAnswered ? isKnown && <Agents agents={listOf(data.agents)} /> : <PlaceholderRows rows={3} />}
        </Card>
        <Card
          title="Colas de Voz"
          action={
            can(user, 'ver central colas') && (
              <ButtonLink variant="ghost" size="small" href={route('admin.central.colas.index')}>
                Ver todas
              </ButtonLink>
            )
          }
        >
          {hasAnswered ? isKnown && <Queues queues={listOf(data.queues)} /> : <PlaceholderRows rows={2} />}
        </Card>
      </div>
    </CentralPage>
  )
}

/**
 * An object without `data` passes as an empty snapshot, which leads to the sentences that there
 * are no agents or queues. A reply that is no object is thrown as a failure instead.
 */
async function readSnapshot(signal: AbortSignal): Promise<CentralRealtimeSnapshot> {
  const reply = await call<{ data?: CentralRealtimeSnapshot }>('GET', route('admin.central.api.realtime'), {
    signal,
  })
  // The type given to `call` is checked by nothing at run time. Null needs its own test, because
  // its `typeof` is 'object' too.
  if (typeof reply !== 'object' || reply === null) throw new Error('The answer holds no figures.')
  return reply.data ?? {}
}

/**
 * Gives `Agents` and `Queues` an array in any case. Null rows have to go, since both destructure
 * each row and would throw: [a, null, b] becomes [a, b], and a missing list becomes [].
 */
const listOf = <Row,>(rows: Row[] | undefined): Row[] =>
  Array.isArray(rows) ? rows.filter(row => row !== null) : []

/**
 * `look` is a class for the text colour, shared by icon and figure. The figure comes as children
 * because it may be a pulsing bar in place of a number.
 */
type CounterProps = { icon: ReactNode; label: string; look: string; children: ReactNode }

const Counter = ({ icon, label, look, children }: CounterProps) => (
  <div className="card flex min-w-0 items-center gap-2 px-3.5 py-2.5 max-phone:flex-col max-phone:items-start max-phone:gap-1">
    <span className="flex items-center gap-2 text-muted-foreground">
      <span className={clsx('shrink-0 [&>svg]:size-4', look)} aria-hidden>
        {icon}
      </span>
      {label}
    </span>
    <span className={clsx('font-semibold text-lg tabular-nums', look)}>{children}</span>
  </div>
)

/**
 * Only the dot takes its colour from here; the badge in the same row asks `agentStates`. A status
 * that isn't listed gets the pale grey of `Agents`.
 */
const DOTS: Record<string, string> = { online: 'bg-success', busy: 'bg-error', paused: 'bg-warning' }

/**
 * The index in the key keeps rows apart that share an extension: two agents at 101 in the first
 * places get 1010 and 1011. An agent without an extension shows the status alone, as
 * `filter(Boolean)` removes the gap before the dot is joined in.
 */
function Agents({ agents }: { agents: LiveAgent[] }) {
  if (agents.length === 0) return <p className="text-muted-foreground">No hay agentes conectados.</p>
  return (
    <ul {...scrollsByKeyboard} className="flex max-h-[28rem] flex-col divide-y divide-border overflow-y-auto">
      {agents.slice(0, AGENTS).map(({ name, extension, status }, index) => (
        <li key={`${extension}${index}`} className="flex items-center gap-3 py-2 first:pt-0 last:pb-0">
          <span
            className={clsx('size-2.5 shrink-0 rounded-full', DOTS[status] ?? 'bg-muted-foreground/50')}
            aria-hidden
          />
          <div className="min-w-0 flex-1">
            <p className="truncate font-medium">{name}</p>
            <p className="text-muted-foreground text-xs">
              {[extension, inWords(status)].filter(Boolean).join(' · ')}
            </p>
          </div>
          <Badge tone={agentStates.term(status).tone} className="capitalize">
            {status}
          </Badge>
        </li>
      ))}
    </ul>
  )
}

/**
 * Cut to the first six in the order of the snapshot. The position is part of the key here too, so
 * queues of the same name don't clash.
 */
function Queues({ queues }: { queues: LiveQueue[] }) {
  if (queues.length === 0) return <p className="text-muted-foreground">No hay colas configuradas.</p>
  return (
    <ul className="flex flex-col divide-y divide-border">
      {queues.slice(0, QUEUES).map(({ name, members_count, waiting, active }, index) => (
        <li key={`${name}${index}`} className="flex items-center gap-4 py-2 first:pt-0 last:pb-0">
          <div className="min-w-0 flex-1">
            <p className="truncate font-medium">{name}</p>
            <p className="text-muted-foreground text-xs">{counted(countOf(members_count), 'miembro')}</p>
          </div>
          <Figure label="Espera" value={waiting} look="text-warning-ink" />
          <Figure label="Activas" value={active} look="text-success-ink" />
        </li>
      ))}
    </ul>
  )
}

/**
 * The value is `unknown` because nobody has checked the snapshot's fields; `countOf` makes the
 * figure of it. The fixed width keeps both columns in line from row to row.
 */
const Figure = ({ label, value, look }: { label: string; value: unknown; look: string }) => (
  <div className="w-12 shrink-0 text-center">
    <p className={clsx('font-semibold text-lg tabular-nums leading-6', look)}>{countOf(value)}</p>
    <p className="text-muted-foreground text-xs">{label}</p>
  </div>
)
