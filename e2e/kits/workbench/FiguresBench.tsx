/*
 * Shows metric cards and track bars with fixed figures, for looking at layout and edge cases.
 * Nothing is calculated here except the formatting of a few numbers.
 */
import { CircleCheck, Truck } from 'lucide-react'
import { formatNumber, formatPesos } from '@/lib/format'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'
import { TrackBar, TrackList } from '@/ui/TrackBar'

/**
 * Includes a label long enough to wrap and a row of 0, which still has to be listed.
 */
const REASONS = [
  { label: 'Comercio cerrado', value: 41 },
  { label: 'El contacto no autoriza el retiro del terminal', value: 17 },
  { label: 'Sin acceso', value: 6 },
  { label: 'Otro', value: 0 },
]

/**
 * The figures beside the bars are written by hand and must agree with `value` and `of`: 42 of 60
 * is 70.0% and 18 of 60 is 30.0%. "Coordinadas" is 0 of 0, a share that can't be divided out, and
 * tries `least` as well.
 */
export const FiguresBench = () => (
  <div className="flex flex-col gap-4">
    <div className="grid grid-cols-4 gap-4 max-lg:grid-cols-2 max-phone:gap-2">
      <MetricCard
        title="Visitas atendidas"
        value={formatNumber(1284)}
        icon={<Truck />}
        description="En el periodo seleccionado"
        explanation="Visitas con un resultado, exitosas o no."
      />
      <MetricCard title="Efectividad" value="87,2%" icon={<CircleCheck />} tone="success">
        <TrackBar value={87.2} of={100} tone="success" />
      </MetricCard>
      <MetricCard title="Valorización total" value={formatPesos(1_284_500_000)} color="#7c3aed" />
      <MetricCard title="Sin agente" value={0} />
    </div>
    <div className="grid gap-4 md:grid-cols-2">
      <Card title="Resultado" className="flex flex-col gap-3">
        <TrackBar label="Exitosas" value={42} of={60} figure="42 (70,0%)" tone="success" />
        <TrackBar label="Sin éxito" value={18} of={60} figure="18 (30,0%)" color="#f43f5e" />
        <TrackBar label="Coordinadas" value={0} of={0} figure="0 (0,0%)" tone="warning" least={0.5} />
      </Card>
      <Card title="Motivos">
        <TrackList tone="error" rows={REASONS.map(reason => ({ ...reason, figure: reason.value }))} />
      </Card>
    </div>
  </div>
)
