/*
 * Lays out the summary of a project: charts of its tasks by state and priority, its long texts and
 * custom data at the left, and key facts, CRM links and achievements at the right. It keeps no
 * state and computes little; the counts come ready in resumen. Two project objects are in play:
 * the tab's own proyecto gives the id and the dates, while the one inside resumen, called details
 * here, gives the texts, the custom data, the person responsible and the deal.
 */
import { CalendarDays, CircleDollarSign, Clock, Flag, TriangleAlert, UserRound, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatNumber } from '@/lib/format'
import { priorities } from '@/lib/priorities'
import { longDay as formatSummaryDate } from '@/projects/model/dates'
import { formatProjectAmount, type SummaryProps } from '@/projects/model/summary'
import { shownTaskStates } from '@/projects/model/tasks'
import type { TabProps } from '@/projects/page/pageProps'
import { AchievementsCard } from '@/projects/page/summary/AchievementsCard'
import { CrmLinksCard } from '@/projects/page/summary/CrmLinksCard'
import { CustomValue } from '@/shell/customFields/CustomValue'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

/**
 * Pairs of heading and field name, in display order. The const assertion keeps the names as
 * literal types, so details[name] can be checked by the compiler.
 */
const TEXTS = [
  ['Descripción', 'descripcion'],
  ['Objetivos', 'objetivos'],
  ['Alcance', 'alcance'],
] as const

/**
 * CrmLinksCard receives resumen spread out, so its proyecto is the one from the summary, and the
 * id is handed over separately as project.
 */
export function SummaryTab({ proyecto, ...props }: TabProps) {
  // The cast checks nothing at run time, and the next line takes resumen apart at once, so the tab
  // may be rendered only when the summary has arrived.
  const resumen = props.resumen as SummaryProps
  const { cifras, gamificacion, ranking, proyecto: details } = resumen
  // Null and empty texts drop out here; if none is left, the whole card is omitted.
  const texts = TEXTS.filter(([, name]) => details[name])
  // Known states come first, in their fixed order, followed by states that occur only in the
  // figures, so no counted task is missing from the ring. The Set removes the duplicates. With
  // known states a and b and counts of b: 2 and x: 1, the set is a, b, x, and the ring then drops
  // a because it has no count.
  const states = new Set<string>([...shownTaskStates.values, ...Object.keys(cifras.porEstado)])
  // The two charts treat zeros differently: the ring skips states without tasks, while the bars
  // keep each priority and show 0 for a missing count. The bar labels come from priorities.options
  // but values and colours from priorities.values, so both lists must have the same order. The
  // real end date appears once there is one, and the deal amount whenever a deal is linked.
  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
      <div className="flex min-w-0 flex-col gap-4">
        <div className="grid grid-cols-1 gap-4 xl:grid-cols-2">
          <Card title="Tareas por estado">
            <RingChart
              label="Tareas por estado"
              empty="El proyecto todavía no tiene tareas."
              labelled
              legend="figures"
              slices={[...states]
                .filter(state => cifras.porEstado[state])
                .map(state => ({
                  label: shownTaskStates.label(state),
                  value: cifras.porEstado[state]!,
                  tone: shownTaskStates.term(state).tone,
                }))}
            />
          </Card>
          <Card title="Tareas por prioridad">
            <SeriesChart
              kind="bars"
              label="Tareas por prioridad"
              empty="El proyecto todavía no tiene tareas."
              categories={priorities.options.map(({ label }) => label)}
              series={[
                { label: 'Tareas', values: priorities.values.map(value => cifras.porPrioridad[value] ?? 0) },
              ]}
              colors={priorities.values.map(value => ({ tone: priorities.term(value).tone }))}
              height={208}
            />
          </Card>
        </div>
        {texts.length > 0 && (
          <Card className="flex flex-col gap-4">
            {texts.map(([label, name]) => (
              <section key={name}>
                <h3 className="font-semibold">{label}</h3>
                <p className="wrap-anywhere max-w-prose whitespace-pre-line">{details[name]}</p>
              </section>
            ))}
          </Card>
        )}
        {details.datos.length > 0 && (
          <Card title="Datos de la empresa">
            <Facts
              facts={details.datos.map(({ nombre, tipo, valor }) => [
                nombre,
                <CustomValue key={nombre} tipo={tipo} value={valor} />,
              ])}
            />
          </Card>
        )}
      </div>
      <div className="flex min-w-0 flex-col gap-4">
        <Card title="Proyecto" className="flex flex-col gap-3">
          <SummaryInfoRow icon={<UserRound />} label="Responsable" value={details.responsable ?? '—'} />
          <SummaryInfoRow
            icon={<CalendarDays />}
            label="Inicio"
            value={formatSummaryDate(proyecto.fecha_inicio)}
          />
          <SummaryInfoRow
            icon={<CalendarDays />}
            label="Fin estimado"
            value={formatSummaryDate(proyecto.fecha_fin_estimada)}
          />
          {proyecto.fecha_fin_real && (
            <SummaryInfoRow
              icon={<CalendarDays />}
              label="Fin real"
              value={formatSummaryDate(proyecto.fecha_fin_real)}
            />
          )}
          <SummaryInfoRow
            icon={<Flag />}
            label="Hitos"
            value={`${cifras.hitosCompletados} de ${cifras.hitos}`}
          />
          <SummaryInfoRow
            icon={<TriangleAlert />}
            label="Tareas atrasadas"
            value={
              <span className={cifras.atrasadas ? 'text-error-ink' : undefined}>{cifras.atrasadas}</span>
            }
          />
          <SummaryInfoRow icon={<Clock />} label="Horas estimadas" value={formatNumber(cifras.horas)} />
          <SummaryInfoRow icon={<Users />} label="Miembros" value={cifras.miembros} />
          {details.crm_deal && (
            <SummaryInfoRow
              icon={<CircleDollarSign />}
              label="Monto del deal"
              value={formatProjectAmount(details.crm_deal.monto, details.crm_deal.moneda)}
            />
          )}
        </Card>
        <CrmLinksCard project={proyecto.id} {...resumen} />
        <AchievementsCard gamificacion={gamificacion} ranking={ranking} />
      </div>
    </div>
  )
}

/**
 * The icon is passed without a size, since the row sizes any svg directly inside the label. A
 * value wider than 60% of the row is cut off.
 */
type SummaryInfoRowProps = { icon: ReactNode; label: string; value: ReactNode }

/** One figure of the project, its name at the left. */
const SummaryInfoRow = ({ icon, label, value }: SummaryInfoRowProps) => (
  <div className="flex items-center justify-between gap-3">
    <span className="flex min-w-0 items-center gap-2 text-muted-foreground [&>svg]:size-4 [&>svg]:shrink-0">
      {icon}
      {label}
    </span>
    <span className="max-w-[60%] truncate font-medium tabular-nums">{value}</span>
  </div>
)
