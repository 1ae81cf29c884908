/*
 * Lays out the month's indicators as a grid of comparison cards. Nothing is calculated here:
 * current value, previous value and variation arrive as props, and the page only picks how each
 * figure is written before handing it to a card.
 */
import { Head } from '@inertiajs/react'
import { Gauge } from 'lucide-react'
import { KpiComparisonCard } from '@/accounting/reports/KpiComparisonCard'
import { formatNumber, formatPesos } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'

/**
 * The nombre doubles as the React key, so two indicators with the same name would clash. A null or
 * absent variacion is passed on as it is, leaving that case to the card.
 */
type Indicator = {
  nombre: string
  valor: number
  anterior: number
  variacion?: number | null
  es_monto: boolean
  menos_es_mejor?: boolean
}

/** How the month goes, beside the one before. */
export default function Reportes({ indicadores, mes }: { indicadores: Indicator[]; mes: string }) {
  return (
    <AppLayout
      header={
        <PageHeader
          title="Indicadores del Mes"
          subtitle={mes}
          icon={<Gauge />}
          actions={[backAction(route('contabilidad.reportes.index'))]}
        />
      }
    >
      <Head title="Indicadores del Mes" />
      <p className="text-muted-foreground">
        Cuenta los asientos publicados y los movimientos de los bancos vinculados.
      </p>
      <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
        {indicadores.map(({ nombre, valor, anterior, variacion, es_monto, menos_es_mejor }) => {
          // One formatter serves both figures of an indicator, so value and prev are written
          // alike.
          const written = es_monto ? formatPesos : formatNumber
          return (
            <KpiComparisonCard
              key={nombre}
              label={nombre}
              value={written(valor)}
              prev={written(anterior)}
              variacion={variacion}
              esValor={es_monto}
              isBetterWithLess={menos_es_mejor}
            />
          )
        })}
      </div>
    </AppLayout>
  )
}
