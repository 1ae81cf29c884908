/*
 * Shows three kinds of alert about deals and tasks, one tab at a time, under a row of figures.
 * KINDS ties the parts together: its keys name the tabs, the row lists and the looks, and its
 * count names the figure in resumen. The rows are built from the lists in the props, and the
 * chosen tab is the only state. The figures come from resumen and aren't counted from the lists.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { BellRing, CircleX, Clock, type LucideIcon, TriangleAlert } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { counted, formatNumber } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { EmptyState } from '@/ui/EmptyState'
import { MetricCard } from '@/ui/MetricCard'
import { TabList } from '@/ui/Tabs'

/**
 * Both null and a missing value mean there is nothing to show.
 */
type Text = string | null

/**
 * Serves two lists, the stalled deals and those without activity. Only the first shows
 * ultima_actividad.
 */
type DealInAlert = {
  id: number
  titulo: string
  empresa?: Text
  vendedor?: Text
  etapa?: Text
  valor?: number | null
  moneda?: Text
  dias_sin_actividad: number
  ultima_actividad?: Text
}
type OverdueTask = {
  id: number
  titulo: string
  tipo?: Text
  deal?: Text
  empresa_crm?: Text
  asignadoA?: Text
  /**
   * Printed as it arrives, without any formatting here.
   */
  fecha_inicio?: Text
}

/**
 * Each part may be left out: a missing list counts as empty and a missing figure as 0. The
 * defaults replace undefined only, so a list must not be null.
 */
type AlertasProps = {
  dealsEstancados?: DealInAlert[]
  tareasVencidas?: OverdueTask[]
  dealsSinActividad?: DealInAlert[]
  resumen?: Partial<
    Record<'total_alertas' | 'deals_estancados' | 'tareas_vencidas' | 'deals_sin_actividad', number>
  >
}

/**
 * To add a kind, give it an entry here and a list in rows. The assertion keeps each count a
 * literal, which lets resumen[count] pass the type check, and satisfies demands an icon without
 * widening the rest. Class names are written out in full because Tailwind finds them by scanning
 * the source, so one put together from pieces would get no style.
 */
const KINDS = {
  estancados: {
    label: 'Deals Estancados',
    count: 'deals_estancados',
    icon: Clock,
    color: '#f97316',
    tint: 'bg-orange-500/12 text-orange-700 dark:text-orange-300',
    ink: 'text-orange-600',
    border: 'border-l-orange-500',
    empty: 'No hay deals estancados. ¡Todo va en movimiento!',
  },
  vencidas: {
    label: 'Tareas Vencidas',
    count: 'tareas_vencidas',
    icon: CircleX,
    color: 'var(--color-error)',
    tint: 'bg-red-500/12 text-red-700 dark:text-red-300',
    ink: 'text-red-600',
    border: 'border-l-red-500',
    empty: 'No hay tareas vencidas. ¡El equipo está al día!',
  },
  sin_actividad: {
    label: 'Sin Actividad',
    count: 'deals_sin_actividad',
    icon: BellRing,
    color: '#ca8a04',
    tint: 'bg-yellow-500/15 text-yellow-800 dark:text-yellow-300',
    ink: 'text-yellow-600',
    border: 'border-l-yellow-500',
    empty: 'Todos los deals tienen actividad reciente. ¡Buen trabajo!',
  },
} as const satisfies Record<string, { icon: LucideIcon } & Record<string, unknown>>
type Kind = keyof typeof KINDS
/**
 * Follows the order in which KINDS is written, so moving an entry there moves both its metric card
 * and its tab. Object.keys returns plain strings, hence the assertion.
 */
const ALL = Object.keys(KINDS) as Kind[]

export default function Alertas(props: AlertasProps) {
  const { dealsEstancados = [], tareasVencidas = [], dealsSinActividad = [], resumen = {} } = props
  // The values of the tabs come from ALL, which is why the handler may treat the string it
  // receives as a Kind.
  const [tab, setTab] = useState<Kind>('estancados')
  // The rows of all three kinds are made on each render, though one list is shown. The Record type
  // makes a kind without rows an error. Ids serve as keys, so they must be unique within a list.
  const rows: Record<Kind, ReactNode[]> = {
    estancados: dealsEstancados.map(deal => (
      <AlertRow
        key={deal.id}
        kind="estancados"
        title={deal.titulo}
        details={dealDetails(deal, `• ${deal.etapa ?? ''}`)}
        pill={counted(deal.dias_sin_actividad, 'día')}
        below={`Última: ${deal.ultima_actividad || 'Sin actividad'}`}
      />
    )),
    vencidas: tareasVencidas.map(task => (
      <AlertRow
        key={task.id}
        kind="vencidas"
        title={task.titulo}
        details={[
          capital(task.tipo ?? ''),
          task.deal && `• Deal: ${task.deal}`,
          task.empresa_crm && `• ${task.empresa_crm}`,
          task.asignadoA && `• Asignada a: ${task.asignadoA}`,
        ]}
        pill="Vencida"
        below={task.fecha_inicio}
      />
    )),
    sin_actividad: dealsSinActividad.map(deal => (
      <AlertRow
        key={deal.id}
        kind="sin_actividad"
        title={deal.titulo}
        details={dealDetails(deal, deal.etapa && `• ${deal.etapa}`)}
        pill={counted(deal.dias_sin_actividad, 'día')}
      />
    )),
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Alertas Inteligentes"
          subtitle="Identificación proactiva de oportunidades en riesgo"
          icon={<BellRing />}
        />
      }
    >
      <Head title="Alertas - CRM" />
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard
          icon={<TriangleAlert />}
          tone="primary"
          title="Total Alertas"
          value={formatNumber(resumen.total_alertas ?? 0)}
        />
        {ALL.map(kind => {
          // Renamed with a capital because JSX takes a lower-case name for an HTML tag.
          const { icon: Icon, color, label, count } = KINDS[kind]
          return (
            <MetricCard
              key={kind}
              icon={<Icon />}
              color={color}
              title={label}
              value={formatNumber(resumen[count] ?? 0)}
            />
          )
        })}
      </div>
      <TabList
        className="overflow-x-auto border-border border-b [&_[role=tab]]:shrink-0"
        value={tab}
        onChange={value => setTab(value as Kind)}
        items={ALL.map(kind => {
          const { icon: Icon, ink, label, count } = KINDS[kind]
          // The active tab drops the ink of its kind for the primary colour, so it stands out from
          // the two others.
          const isActive = kind === tab
          return {
            value: kind,
            icon: <Icon className={isActive ? 'text-primary-ink' : ink} />,
            label: (
              <>
                {label}{' '}
                <Badge icon={null} tone={isActive ? 'primary' : 'neutral'}>
                  {resumen[count] ?? 0}
                </Badge>
              </>
            ),
          }
        })}
      />
      {rows[tab].length ? (
        <ul className="flex flex-col gap-2.5" aria-label={KINDS[tab].label}>
          {rows[tab]}
        </ul>
      ) : (
        <div className="card">
          <EmptyState icon={TriangleAlert} title={KINDS[tab].empty} />
        </div>
      )}
    </AppLayout>
  )
}

/**
 * Raises the first letter and leaves the rest alone: 'llamada' becomes 'Llamada'. An empty text
 * stays empty, since charAt(0) gives '' there, and is then dropped from the details.
 */
const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

/**
 * Lets a detail be written as a condition followed by its text. AlertRow filters out whatever is
 * falsy.
 */
type Detail = string | false | null | undefined

/**
 * The caller passes the stage as finished text because the two lists write it differently. The
 * amount appears only above zero: null becomes 0 and undefined becomes NaN, and neither passes the
 * comparison. With a seller and a valor of 0, the result holds the company, the seller and the
 * stage, and a false that is dropped later.
 */
const dealDetails = ({ empresa, vendedor, valor, moneda }: DealInAlert, stage: Detail): Detail[] => [
  empresa,
  vendedor && `• ${vendedor}`,
  stage,
  Number(valor) > 0 && `• ${moneda ?? ''} $${formatNumber(valor)}`,
]

type AlertRowProps = { kind: Kind; title: string; details: Detail[]; pill: string; below?: Text }

/**
 * Joins the remaining details with single spaces. The bullets are part of the texts, so a dropped
 * detail takes its bullet with it.
 */
function AlertRow({ kind, title, details, pill, below }: AlertRowProps) {
  const { icon: Icon, tint, border } = KINDS[kind]
  return (
    <li className={clsx('card flex items-center justify-between gap-3 border-l-4 px-4 py-3', border)}>
      <div className="min-w-0">
        <p className="font-medium phone:truncate">{title}</p>
        <p className="text-muted-foreground text-xs">{details.filter(Boolean).join(' ')}</p>
      </div>
      <div className="flex shrink-0 flex-col items-end gap-1">
        <Badge look={tint} icon={<Icon aria-hidden />}>
          {pill}
        </Badge>
        {below && <span className="text-muted-foreground text-xs">{below}</span>}
      </div>
    </li>
  )
}
