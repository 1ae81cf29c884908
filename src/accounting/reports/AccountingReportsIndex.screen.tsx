/*
 * Renders the landing page of the accounting reports. A fixed table of reports becomes a grid of
 * link cards, followed by a separate link to the month's indicators. Below that, the fiscal
 * periods passed in by the server are listed with a badge for their state, and the whole card is
 * left out when there are none. The page holds no state and only navigates.
 */
import { Head, Link } from '@inertiajs/react'
import { BookOpen, ChartNoAxesColumn, Gauge, Scale, TrendingUp } from 'lucide-react'
import type { FiscalPeriodRecord } from '@/accounting/model/periods'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'

/**
 * Each entry becomes one card, so a further report needs just a route name, texts, an icon and
 * colours here. The route name doubles as the React key and must therefore be unique. The classes
 * in look are written out in full because Tailwind finds class names by scanning the source; names
 * put together at run time would get no styles.
 */
const REPORTS = [
  {
    title: 'Balance General',
    text: 'Muestra la situación financiera a una fecha: activos, pasivos y patrimonio.',
    route: 'contabilidad.reportes.balance-general',
    icon: Scale,
    look: 'bg-info-soft text-info-ink',
  },
  {
    title: 'Estado de Resultados',
    text: 'Detalla ingresos, costos y gastos para calcular la utilidad del período.',
    route: 'contabilidad.reportes.estado-resultados',
    icon: TrendingUp,
    look: 'bg-success-soft text-success-ink',
  },
  {
    title: 'Libro Mayor',
    text: 'Movimientos detallados por cuenta contable con saldo acumulado.',
    route: 'contabilidad.reportes.libro-mayor',
    icon: BookOpen,
    look: 'bg-primary-soft text-primary-ink',
  },
] as const

/**
 * The upper limit of periods listed. With 12 periods the first 8 appear, in the order they arrive,
 * and nothing on the page tells of the other 4.
 */
const SHOWN = 8

/**
 * The default covers a prop that is left out, not one that is null.
 */
export default function AccountingReportsIndex({ periodos = [] }: { periodos?: FiscalPeriodRecord[] }) {
  // While mapping the reports, route is renamed to name so that the global route() function isn't
  // shadowed and can still build the address. The icon is renamed to Icon because JSX takes a
  // lowercase tag for an HTML element. In the list of periods only 'abierto' gets the primary
  // tone; any other state is neutral.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Reportes Contables"
          subtitle="Informes financieros y análisis contable"
          icon={<ChartNoAxesColumn />}
        />
      }
    >
      <Head title="Reportes Contables" />
      <div className="grid gap-4 lg:grid-cols-3">
        {REPORTS.map(({ title, text, route: name, icon: Icon, look }) => (
          <Link
            key={name}
            href={route(name)}
            className="card flex gap-3 p-4 transition-shadow hover:shadow-md"
          >
            <span
              className={`flex size-10 shrink-0 items-center justify-center rounded-md ${look}`}
              aria-hidden
            >
              <Icon className="size-5" />
            </span>
            <span>
              <span className="block font-semibold">{title}</span>
              <span className="text-muted-foreground">{text}</span>
            </span>
          </Link>
        ))}
      </div>
      <p>
        <Link
          href={route('contabilidad.reportes.indicadores')}
          className="inline-flex items-center gap-2 text-primary-ink hover:underline"
        >
          <Gauge className="size-4" aria-hidden /> Indicadores del mes
        </Link>
      </p>
      {periodos.length > 0 && (
        <Card title="Períodos Contables">
          <ul className="grid grid-cols-[repeat(auto-fill,minmax(max(15rem,22%),1fr))] gap-3">
            {periodos.slice(0, SHOWN).map(({ id, nombre, estado }) => (
              <li
                key={id}
                className="flex items-center justify-between gap-2 rounded-md border border-border px-3 py-2"
              >
                {nombre}
                <Badge tone={estado === 'abierto' ? 'primary' : 'neutral'}>{estado}</Badge>
              </li>
            ))}
          </ul>
        </Card>
      )}
    </AppLayout>
  )
}
