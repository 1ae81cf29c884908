/*
 * Lays out the coordinator's dashboard: six counters on top, then the unassigned tickets, the
 * critical ones and the technicians' workload. The counters arrive with the page and the three
 * lists later, so each list goes through useLastKnown and has a loading card in its place until it
 * first arrives. An empty ticket list then removes its card, while the technicians' card stays and
 * says that there is nobody to show.
 */
import { Head } from '@inertiajs/react'
import { CircleAlert, TriangleAlert, Users } from 'lucide-react'
import { useState } from 'react'
import { DashboardLoadingCard } from '@/fieldservice/tickets/DashboardLoadingCard'
import { RendimientoTecnicosCard, type TecnicoResumen } from '@/fieldservice/tickets/RendimientoTecnicosCard'
import { type TicketCritico, TicketsCriticosCard } from '@/fieldservice/tickets/TicketsCriticosCard'
import { type TicketSinAsignar, TicketsSinAsignarCard } from '@/fieldservice/tickets/TicketsSinAsignarCard'
import { formatNumber } from '@/lib/format'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { ButtonLink } from '@/ui/Button'
import { MetricCard } from '@/ui/MetricCard'

/**
 * Each row holds the title, the key within metricas, the caption and the tone. The constant
 * assertion keeps the keys as literal types, from which the props below are derived.
 */
const COUNTERS = [
  ['Tickets Abiertos', 'tickets_abiertos', 'Total en progreso', undefined],
  ['Sin Asignar', 'tickets_pendientes_asignacion', 'Requieren asignación', 'warning'],
  ['En Proceso', 'tickets_en_proceso', 'Técnicos trabajando', 'info'],
  ['SLA Vencido', 'tickets_vencidos_sla', 'Requieren atención urgente', 'error'],
  ['Resueltos Hoy', 'tickets_resueltos_hoy', 'Pendientes de cierre', 'success'],
  ['Cerrados Hoy', 'tickets_cerrados_hoy', 'Completados', undefined],
] as const

type CoordinadorDashboardProps = {
  /**
   * The keys come from the second column of COUNTERS, so a new row there widens this type too. A
   * counter that is missing shows as 0.
   */
  metricas?: { [Counter in (typeof COUNTERS)[number][1]]?: number }
  /** These three come after the page itself. */
  ticketsSinAsignar?: TicketSinAsignar[]
  ticketsCriticos?: TicketCritico[]
  tecnicos?: TecnicoResumen[]
}

/** What waits for somebody, what burns, and how much each technician has to do. */
export default function CoordinadorDashboard({ metricas = {}, ...later }: CoordinadorDashboardProps) {
  // Undefined means not here yet and an empty array means nothing to show; the markup below relies
  // on that difference.
  const ticketsSinAsignar = useLastKnown(later.ticketsSinAsignar)
  const ticketsCriticos = useLastKnown(later.ticketsCriticos)
  const tecnicos = useLastKnown(later.tecnicos)
  const empresa = useTenantId()
  // One address serves both ticket cards and the link at the foot of the page.
  const list = route('fieldservice.coordinador.tickets', { empresa })
  useTenantEntityRealtime('FieldServiceTicket', empresa)
  return (
    <AppLayout
      header={
        <PageHeader title="Dashboard Coordinador" subtitle="Gestión y supervisión de tickets Field Service" />
      }
    >
      <Head title="Dashboard Coordinador" />
      <div className="grid grid-cols-2 gap-3 phone:gap-4 xl:grid-cols-3">
        {COUNTERS.map(([title, counter, caption, tone]) => (
          <MetricCard
            key={counter}
            title={title}
            value={formatNumber(metricas[counter], '0')}
            description={caption}
            tone={tone}
          />
        ))}
      </div>
      {!ticketsSinAsignar ? (
        <DashboardLoadingCard
          title="Tickets Sin Asignar"
          icon={<TriangleAlert className="text-warning-ink" />}
        />
      ) : (
        ticketsSinAsignar.length > 0 && <TicketsSinAsignarCard tickets={ticketsSinAsignar} href={list} />
      )}
      {!ticketsCriticos ? (
        <DashboardLoadingCard title="Tickets Críticos" icon={<CircleAlert className="text-error-ink" />} />
      ) : (
        ticketsCriticos.length > 0 && <TicketsCriticosCard tickets={ticketsCriticos} href={list} />
      )}
      {tecnicos ? (
        <RendimientoTecnicosCard tecnicos={tecnicos} />
      ) : (
        <DashboardLoadingCard title="Rendimiento de Técnicos" icon={<Users />} />
      )}
      <ButtonLink href={list} className="self-start">
        Ver Todos los Tickets
      </ButtonLink>
    </AppLayout>
  )
}

/** Whenever the page is brought up to date, what comes later is missing for a moment. */
function useLastKnown<Value>(value: Value | undefined): Value | undefined {
  // Starts with whatever the first render brings, which may be undefined; the loading card stands
  // for as long as that lasts.
  const [known, setKnown] = useState(value)
  // Setting state while rendering makes React render again at once, and the comparison stops that
  // from repeating: after the update both values are the same. An effect would store the value
  // only after the render had been shown.
  if (value !== undefined && value !== known) setKnown(value)
  // With list A, then undefined, then list B, the card shows A, A and B, so it never falls back to
  // the loading card in between.
  return value ?? known
}
