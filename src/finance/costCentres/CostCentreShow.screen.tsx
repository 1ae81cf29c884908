/*
 * Renders the detail page of one cost centre from its props alone; nothing is fetched or kept in
 * state here. The centre feeds the header, the list of facts and, when they have entries, the
 * cards for sub-centres and recent expenses, while the figures in stats go to the metric cards at
 * the top. Amounts of the centre are formatted with its own currency and each listed expense with
 * the currency of that expense. The edit action is added for users who hold the permission to
 * manage expenses.
 */
import { Head, Link } from '@inertiajs/react'
import { Building, CircleAlert, CircleCheck, Pencil } from 'lucide-react'
import type { CostCentre } from '@/finance/costCentres/CostCentresIndex.screen'
import { formatMontoDocumento } from '@/finance/model/money'
import { formatDate, formatDay, formatNumber, formatPercent } from '@/lib/format'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { MetricCard } from '@/ui/MetricCard'
import { ProgressBar } from '@/ui/ProgressBar'

/**
 * Both lists inside centroCosto may be left out, and their cards then disappear. The figures in
 * stats arrive worked out: the number of expenses shown comes from cantidad_gastos, not from the
 * length of gastos.
 */
type CostCentreShowProps = {
  centroCosto: CostCentre & {
    children?: { id: number; codigo: string; nombre: string; activo: boolean }[]
    gastos?: {
      id: number
      nombre_item?: string | null
      categoria?: { nombre: string } | null
      fecha: string
      monto: number
      moneda?: string | null
    }[]
    created_at: string
  }
  stats: {
    total_gastos_mes: number
    /**
     * Null says that there is no share to show, which is not the same as a share of 0.
     */
    porcentaje_presupuesto: number | null
    sobre_presupuesto: boolean
    cantidad_gastos: number
  }
}

/**
 * Shared by the facts and the sub-centre rows, so that a state reads the same in both places.
 */
const State = ({ activo }: { activo: boolean }) => (
  <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
)

/**
 * The useUser call sits in the header's actions array, before the permission is tested, so it runs
 * on each render. Moving it behind a condition would change the order of hooks between renders,
 * which React doesn't allow.
 */
export default function CostCentreShow({ centroCosto: centre, stats }: CostCentreShowProps) {
  // The empty defaults stand in for undefined lists, so that the length tests below need no
  // further check; they don't replace null. This moneda is the centre's currency, and the callback
  // over gastos hides it with the one of the single expense.
  const { codigo, nombre, descripcion, parent, responsable, moneda, children = [], gastos = [] } = centre
  return (
    <AppLayout
      header={
        <PageHeader
          title={nombre}
          subtitle={`Código: ${codigo}`}
          icon={<Building />}
          actions={[
            backAction(route('finanzas.centros-costos.index'), 'Volver al listado'),
            ...(can(useUser(), 'gestionar gastos')
              ? [
                  {
                    label: 'Editar',
                    icon: <Pencil />,
                    href: route('finanzas.centros-costos.edit', centre.id),
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={`Centro de Costo - ${nombre}`} />
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-3 max-phone:*:last:col-span-2">
        <MetricCard
          title="Gastos del Mes"
          value={formatMontoDocumento(stats.total_gastos_mes || 0, moneda)}
        />
        <BudgetUse {...stats} />
        <MetricCard title="Total de Gastos" value={formatNumber(stats.cantidad_gastos)} />
      </div>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card title="Información General">
          <Facts
            facts={[
              ['Estado', <State key="state" activo={centre.activo} />],
              [
                'Presupuesto Mensual',
                centre.presupuesto_mensual
                  ? formatMontoDocumento(centre.presupuesto_mensual, moneda)
                  : 'No definido',
              ],
              ['Responsable', fullName(responsable) || 'Sin asignar'],
              ['Centro Padre', parent ? `[${parent.codigo}] ${parent.nombre}` : false],
              ['Creado', formatDate(centre.created_at, '-')],
            ]}
          />
        </Card>
        <Card title="Descripción">
          <p className="whitespace-pre-line">{descripcion || 'Sin descripción'}</p>
        </Card>
        {children.length > 0 && (
          <Card title="Sub-Centros de Costo">
            <ul className="flex flex-col gap-2">
              {children.map(child => (
                <li key={child.id}>
                  <Link
                    href={route('finanzas.centros-costos.show', child.id)}
                    className="flex items-center justify-between gap-2 hover:underline"
                  >
                    <span>
                      <span className="font-mono text-muted-foreground text-xs">{child.codigo}</span>{' '}
                      {child.nombre}
                    </span>
                    <State activo={child.activo} />
                  </Link>
                </li>
              ))}
            </ul>
          </Card>
        )}
        {gastos.length > 0 && (
          <Card title="Últimos Gastos">
            <ul className="divide-y divide-border">
              {gastos.map(({ id, nombre_item, categoria, fecha, monto, moneda }) => (
                <li key={id} className="flex items-center justify-between gap-3 py-2.5">
                  <span className="min-w-0">
                    <span className="block truncate">{nombre_item || 'Sin nombre'}</span>
                    <span className="text-muted-foreground text-xs">
                      {categoria?.nombre} • {formatDay(fecha, '-')}
                    </span>
                  </span>
                  <span className="tabular-nums">{formatMontoDocumento(monto || 0, moneda)}</span>
                </li>
              ))}
            </ul>
          </Card>
        )}
      </div>
    </AppLayout>
  )
}

/**
 * Receives the stats object spread as props and picks two fields from it. Colour and icon follow
 * the flag alone, so no limit is compared here.
 */
function BudgetUse({
  porcentaje_presupuesto: share,
  sobre_presupuesto: isOver,
}: CostCentreShowProps['stats']) {
  // The test is for null and not for any falsy value, because 0 is a real share: 0 gets a
  // percentage and a bar, null gets N/A and no bar.
  return (
    <MetricCard
      title="Uso del Presupuesto"
      value={share === null ? 'N/A' : formatPercent(share, [0, 1])}
      tone={isOver ? 'error' : 'success'}
      icon={isOver ? <CircleAlert /> : <CircleCheck />}
    >
      {share !== null && (
        <ProgressBar label="Uso del presupuesto" value={share} tone={isOver ? 'error' : 'success'} />
      )}
    </MetricCard>
  )
}
