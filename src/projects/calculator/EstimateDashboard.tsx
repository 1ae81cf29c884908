/*
 * Draws the summary of an open estimate: headline figures, its basic data as editable fields, and
 * charts of how the cost is split and how it grows. The figures and chart data come in computed,
 * so nothing is added up here. Editing a field sends a change up through setEstimacion, and the
 * new estimate comes back down with fresh totals. The currency in the estimate decides how amounts
 * are written, without converting them.
 */
import { ArrowLeft } from 'lucide-react'
import type { OpenEstimate, SetEstimate } from '@/projects/calculator/openEstimate'
import { StepInInput } from '@/projects/calculator/StepInInput'
import {
  ESTIMATE_CURRENCIES,
  type EstimateTotals,
  formatEstimateAmount,
  monthsOf,
  type ProjectionRow,
  type slicesOf,
} from '@/projects/model/estimates'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { MetricCard } from '@/ui/MetricCard'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

type EstimateDashboardProps = {
  estimacion: OpenEstimate
  setEstimacion: SetEstimate
  totales: EstimateTotals
  granTotal: number
  /**
   * Typed after what slicesOf returns, so the chart's input follows that function. The import is
   * for its type alone, and the caller does the computing.
   */
  pieData: ReturnType<typeof slicesOf>
  proyeccionMensual: ProjectionRow[]
  onBack: () => void
}

/**
 * Axis ticks have little room, so they get a compact form with at most one decimal: 1500000
 * becomes "1,5 M". It is built once because creating a formatter costs far more than using it.
 */
const short = new Intl.NumberFormat('es-CL', { notation: 'compact', maximumFractionDigits: 1 })

export function EstimateDashboard(props: EstimateDashboardProps) {
  const { estimacion, setEstimacion, totales, granTotal, pieData, proyeccionMensual, onBack } = props
  const { nombre, descripcion, moneda, meses_proyeccion } = estimacion
  // Writes a full amount in the estimate's present currency. It is made again at each draw, so a
  // change of currency reaches the cards and charts at once.
  const amount = (value: number) => formatEstimateAmount(value, moneda)
  // A short sum is written no larger than the long ones beside it.
  const figure = (value: number) => <span>{amount(value)}</span>
  // Merges the given fields into the estimate that the setter hands in, which leaves the three
  // cost groups and the other fields as they were.
  const change = (changes: Partial<OpenEstimate>) => setEstimacion(now => ({ ...now, ...changes }))
  // The x axis of both series charts. Every series below is mapped from the same projection rows,
  // so value and month share an index and the arrays have equal length.
  const months = proyeccionMensual.map(({ mes }) => mes)
  // What the two series charts have in common. Amounts are written in full where format is used,
  // and briefly on the ticks. short.format can be handed over by itself, since Intl binds that
  // function to its formatter.
  const charts = { empty: 'Agrega costos para ver la proyección.', format: amount, tick: short.format }
  // The months field and the Total card both pass the stored value through monthsOf, so they show
  // the same number even where the stored one is missing or out of shape. The field also reads
  // typed text with it and offers a range of 1 to 120. An emptied name is accepted here; it is the
  // screen's save button that refuses a blank one. A null description is shown as an empty string
  // to keep its input controlled.
  return (
    <div className="flex flex-col gap-4">
      <Button variant="ghost" className="-ml-2 self-start" onClick={onBack}>
        <ArrowLeft /> Todas las estimaciones
      </Button>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard title="RRHH al mes" value={figure(totales.rrhh)} />
        <MetricCard title="Infraestructura al mes" value={figure(totales.infra)} />
        <MetricCard title="Implementación" value={figure(totales.impl)} />
        <MetricCard
          title="Total"
          value={figure(granTotal)}
          tone="primary"
          description={`en ${monthsOf(meses_proyeccion)} meses`}
        />
      </div>
      <Card title="Datos" className="grid grid-cols-1 gap-4 phone:grid-cols-2 lg:grid-cols-4">
        <Field label="Nombre" required>
          <Input value={nombre} onChange={event => change({ nombre: event.target.value })} />
        </Field>
        <Field label="Descripción">
          <Input value={descripcion ?? ''} onChange={event => change({ descripcion: event.target.value })} />
        </Field>
        <Field label="Moneda" hint="Los montos no se convierten.">
          <NativeSelect
            value={moneda}
            options={ESTIMATE_CURRENCIES}
            onChange={event => change({ moneda: event.target.value })}
          />
        </Field>
        <Field label="Meses Proyección">
          <StepInInput
            value={monthsOf(meses_proyeccion)}
            min={1}
            max={120}
            read={monthsOf}
            onValueChange={meses => change({ meses_proyeccion: meses })}
          />
        </Field>
      </Card>
      <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
        <Card title="Distribución del total">
          <RingChart
            label="Distribución del total"
            empty="Agrega costos para ver cómo se reparten."
            labelled
            format={amount}
            legend="figures"
            slices={pieData.map(({ name, value, color }) => ({ label: name, value, color }))}
          />
        </Card>
        <Card title="Costo de cada mes">
          <SeriesChart
            {...charts}
            kind="areas"
            label="Costo de cada mes"
            categories={months}
            series={[
              { label: 'RRHH', color: '#3B82F6', values: proyeccionMensual.map(({ rrhh }) => rrhh) },
              {
                label: 'Infraestructura',
                color: '#8B5CF6',
                values: proyeccionMensual.map(({ infraestructura }) => infraestructura),
              },
              {
                label: 'Implementación',
                color: '#F59E0B',
                values: proyeccionMensual.map(({ implementacion }) => implementacion),
              },
            ]}
          />
        </Card>
      </div>
      <Card title="Acumulado">
        <SeriesChart
          {...charts}
          kind="lines"
          label="Acumulado"
          categories={months}
          series={[{ label: 'Acumulado', values: proyeccionMensual.map(({ acumulado }) => acumulado) }]}
        />
      </Card>
    </div>
  )
}
