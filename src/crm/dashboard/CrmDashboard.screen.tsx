/*
 * Shows the CRM's start page: five figures, shortcuts to its sections, today's tasks and the deals
 * that close this week. All data arrives through the props, and the page only formats it. What can
 * be opened depends on the user: a shortcut needs its permission and a known route, and a task
 * title becomes a link only for those who may see the agenda.
 */
import { Head, Link } from '@inertiajs/react'
import {
  Briefcase,
  Building2,
  CalendarDays,
  ChartNoAxesColumn,
  FileText,
  TrendingUp,
  TriangleAlert,
  Trophy,
  Users,
} from 'lucide-react'
import { type AgendaTask, hoursOf, PRIORITY_EMOJIS } from '@/crm/agenda/agenda'
import { DashboardEmptyState, DashboardQuickLink, DashboardStatTile } from '@/crm/dashboard/parts'
import { RecordLink } from '@/crm/model/RecordLink'
import { formatDay, formatMoney } from '@/lib/format'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'

/**
 * A slim row for the closing list, with the company as a plain name instead of a record.
 */
type ClosingDeal = {
  id: number
  titulo: string
  valor_estimado?: number | null
  /**
   * Each deal is formatted in its own currency, which may differ from that of the open value
   * above.
   */
  moneda: string
  fecha_cierre_estimada: string
  /**
   * Null leaves the line under the title empty.
   */
  empresa: string | null
}

/**
 * The figures come as finished counts and sums; nothing here is added up from the two lists.
 */
type CrmDashboardProps = {
  cifras: {
    empresas: number
    contactos: number
    deals_abiertos: number
    /** Of the open deals in this currency. */
    valor_abierto: number
    /**
     * Names the currency in the tile's label and formats its amount, so the two can't disagree.
     */
    moneda: string
    ganados_mes: number
  }
  /**
   * An empty list shows a message in place of the list, and so does cierresSemana.
   */
  tareasHoy: AgendaTask[]
  cierresSemana: ClosingDeal[]
}

/**
 * Each entry holds, in this order, the permission, route name, label, icon, icon colour and
 * background. The order matters because the page unpacks them by position. With "as const" each
 * position keeps its own type; otherwise the unpacked icon would be typed as either text or
 * component and couldn't be rendered. The order of entries is the order on screen.
 */
const LINKS = [
  ['ver crm empresas', 'crm.empresas.index', 'Empresas', Building2, 'text-blue-600', 'bg-blue-500/10'],
  ['ver crm contactos', 'crm.contactos.index', 'Contactos', Users, 'text-purple-600', 'bg-purple-500/10'],
  ['ver crm negocios', 'crm.deals.index', 'Negocios', Briefcase, 'text-success', 'bg-success-soft'],
  ['ver crm propuestas', 'crm.propuestas.index', 'Propuestas', FileText, 'text-cyan-600', 'bg-cyan-500/10'],
  ['ver crm agenda', 'crm.agenda.index', 'Agenda', CalendarDays, 'text-orange-600', 'bg-orange-500/10'],
  [
    'ver crm alertas',
    'crm.herramientas.alertas.index',
    'Alertas',
    TriangleAlert,
    'text-red-600',
    'bg-red-500/10',
  ],
  [
    'ver crm métricas',
    'crm.herramientas.metricas.index',
    'Métricas',
    ChartNoAxesColumn,
    'text-primary',
    'bg-primary-soft',
  ],
] as const

export default function CrmDashboard({ cifras, tareasHoy, cierresSemana }: CrmDashboardProps) {
  const user = useUser()
  return (
    <AppLayout header={<PageHeader title="CRM" subtitle="Cómo va el mes" />}>
      <Head title="Dashboard - CRM" />
      <div className="grid grid-cols-2 gap-3 *:last:col-span-2 lg:grid-cols-5 lg:*:last:col-span-1">
        <DashboardStatTile
          icon={<Building2 />}
          color="text-blue-600"
          label="Empresas"
          value={cifras.empresas}
        />
        <DashboardStatTile
          icon={<Users />}
          color="text-purple-600"
          label="Contactos"
          value={cifras.contactos}
        />
        <DashboardStatTile
          icon={<Briefcase />}
          color="text-success"
          label="Negocios abiertos"
          value={cifras.deals_abiertos}
        />
        <DashboardStatTile
          icon={<TrendingUp />}
          color="text-primary"
          label={`Valor abierto en ${cifras.moneda}`}
          value={formatMoney(cifras.valor_abierto, cifras.moneda)}
          isText
        />
        <DashboardStatTile
          icon={<Trophy />}
          color="text-warning"
          label="Ganados este mes"
          value={cifras.ganados_mes}
        />
      </div>
      <nav
        aria-label="Accesos del CRM"
        className="grid grid-cols-[repeat(auto-fit,minmax(6.5rem,1fr))] gap-3"
      >
        {LINKS.map(([permission, name, label, Icon, color, bg]) => {
          // The permission is checked first, and the route is looked up only for users who have
          // it. Either one missing leaves href undefined.
          const href = can(user, permission) ? routeIfKnown(name) : undefined
          // An undefined href renders nothing, and the grid closes the gap by itself. The route
          // name serves as key, so it has to stay unique in LINKS.
          return href && <DashboardQuickLink key={name} icon={<Icon />} {...{ href, label, color, bg }} />
        })}
      </nav>
      <div className="grid items-start gap-4 *:min-w-0 lg:grid-cols-2">
        <Card title="Tareas de hoy">
          {tareasHoy.length === 0 ? (
            <DashboardEmptyState icon="check" message="No hay tareas pendientes para hoy." />
          ) : (
            <ul className="divide-y divide-border">
              {tareasHoy.map(task => (
                <li key={task.id} className="flex items-center gap-3 py-2">
                  <span aria-hidden>{PRIORITY_EMOJIS[task.prioridad]}</span>
                  <TaskTitle task={task} isOpen={can(user, 'ver crm agenda')} />
                  <span className="shrink-0 text-muted-foreground text-xs tabular-nums">{hoursOf(task)}</span>
                </li>
              ))}
            </ul>
          )}
        </Card>
        <Card title="Negocios que cierran esta semana">
          {cierresSemana.length === 0 ? (
            <DashboardEmptyState message="Ningún negocio cierra esta semana." />
          ) : (
            <ul className="divide-y divide-border">
              {cierresSemana.map(deal => (
                <li key={deal.id} className="flex items-center gap-3 py-2">
                  <div className="mr-auto min-w-0">
                    <RecordLink
                      to="deal"
                      id={deal.id}
                      className="block truncate font-medium hover:text-primary-ink"
                    >
                      {deal.titulo}
                    </RecordLink>
                    <p className="truncate text-muted-foreground text-xs">{deal.empresa}</p>
                  </div>
                  <div className="shrink-0 text-right tabular-nums">
                    <p>{formatMoney(deal.valor_estimado, deal.moneda)}</p>
                    <p className="text-muted-foreground text-xs">{formatDay(deal.fecha_cierre_estimada)}</p>
                  </div>
                </li>
              ))}
            </ul>
          )}
        </Card>
      </div>
    </AppLayout>
  )
}

/**
 * Builds the words once and puts them in a link or a plain block, so a task reads the same with or
 * without permission to open it.
 */
function TaskTitle({ task, isOpen }: { task: AgendaTask; isOpen: boolean }) {
  // The contact's name comes before the company's. A task with both shows only the contact; with
  // neither, the second line is left out.
  const about = task.contacto?.nombre ?? task.crm_empresa?.nombre_empresa
  const words = (
    <>
      <span className="block font-medium phone:truncate">{task.titulo}</span>
      {about && <span className="block truncate text-muted-foreground text-xs">{about}</span>}
    </>
  )
  // Keeps the same layout classes as the link, so the hours stay at the right edge.
  if (!isOpen) return <div className="mr-auto min-w-0">{words}</div>
  return (
    <Link href={route('crm.agenda.show', task.id)} className="mr-auto min-w-0 hover:text-primary-ink">
      {words}
    </Link>
  )
}
