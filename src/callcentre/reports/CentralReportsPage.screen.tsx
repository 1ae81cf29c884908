/*
 * Shows the call centre's figures for a chosen period, spread over four tabs. The period is held
 * in the address and turned into a first and last date, which form both the key of the read and
 * the query of the request. The answer passes through `readReport` and `complete`, so the tab
 * components receive objects and lists for every field and need no checks for missing ones.
 * `Report` then picks one component by tab, and each draws its charts through `ChartCard` and its
 * raw figures through `ReportRawData`. Changing the tab only changes what is drawn from data
 * already read.
 */
import {
  ChartNoAxesColumn,
  Clock,
  ListOrdered,
  MessageSquareText,
  Phone,
  PhoneMissed,
  PhoneOff,
  Users,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { CentralPage, PlaceholderCards, refreshAction } from '@/callcentre/frame/CentralPage'
import { useCentral } from '@/callcentre/frame/useCentral'
import { CDR_DISPOSITION_OPTIONS } from '@/callcentre/model/calls'
import { type CentralAnalytics, REPORT_CHART_COLORS, REPORT_PERIOD_PRESETS } from '@/callcentre/model/reports'
import { ReportEmptyChart } from '@/callcentre/reports/ReportEmptyChart'
import { ReportRawData } from '@/callcentre/reports/ReportRawData'
import { formatDate, today } from '@/lib/format'
import { call } from '@/lib/http'
import { useInAddress, useTabInAddress } from '@/shell/lists/useInAddress'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'
import { TabList } from '@/ui/Tabs'

/**
 * Taken by position, so the order of `REPORT_CHART_COLORS` decides which colour stands for
 * answered, missed and voice in the charts below. Reordering that list recolours them without any
 * error.
 */
const [GREEN, RED, AMBER] = REPORT_CHART_COLORS

/**
 * The values are the words `Report` compares. 'calls' has no branch of its own there and is
 * reached by the last return.
 */
const TABS = [
  { value: 'calls', label: 'Llamadas', icon: <Phone /> },
  { value: 'queues', label: 'Colas', icon: <ListOrdered /> },
  { value: 'agents', label: 'Agentes', icon: <Users /> },
  { value: 'messages', label: 'Mensajes', icon: <MessageSquareText /> },
]

export default function CentralReportsPage() {
  const [{ dias }, choose] = useInAddress({ dias: '7' })
  const [tab, setTab] = useTabInAddress(TABS)
  // Only the length of a preset is accepted from the address. `dias=abc`, or a number that no
  // preset has, falls back to 7, so no free text reaches the date arithmetic.
  const days = REPORT_PERIOD_PRESETS.find(preset => String(preset.days) === dias)?.days ?? 7
  // Both ends count, hence the minus one: 7 days give an offset of -6, which is six days back plus
  // today. A period of 1 gives an offset of 0, so both dates are today.
  const span = { fecha_inicio: today(-Math.max(0, days - 1)), fecha_fin: today() }
  // The key names both dates, so another period, or the same period on another day, is read under
  // a key of its own.
  const central = useCentral(`reportes ${span.fecha_inicio} ${span.fecha_fin}`, {
    read: signal => readReport(route('admin.central.api.analytics', span), signal),
    failed: 'Error al cargar reportes',
  })
  // Another period's figures never stand under this one's name.
  const isFilling = central.isFilling || (central.loading && !central.isOwn)
  return (
    <CentralPage
      title="Reportes"
      subtitle="Llamadas, colas, agentes y mensajes de xCALLY"
      icon={<ChartNoAxesColumn />}
      actions={[refreshAction(central.reload, { busy: central.loading })]}
      error={central.error}
    >
      <fieldset className="flex flex-wrap items-center gap-2">
        <legend className="sr-only">Período</legend>
        {REPORT_PERIOD_PRESETS.map(preset => (
          <Button
            key={preset.days}
            size="small"
            variant={preset.days === days ? 'default' : 'outline'}
            aria-pressed={preset.days === days}
            onClick={() => choose({ dias: String(preset.days) })}
          >
            {preset.label}
          </Button>
        ))}
        <span className="text-muted-foreground">
          {days > 1
            ? `${formatDate(span.fecha_inicio)} a ${formatDate(span.fecha_fin)}`
            : formatDate(span.fecha_fin)}
        </span>
      </fieldset>
      <TabList
        value={tab}
        onChange={setTab}
        className="border-border border-b max-phone:[&_svg]:hidden"
        items={TABS}
      />
      {isFilling ? <PlaceholderCards /> : central.data && <Report tab={tab} data={central.data} />}
    </CentralPage>
  )
}

/**
 * The type on `call` is only a claim about the answer, so the shape is checked here before
 * anything is drawn.
 */
async function readReport(url: string, signal: AbortSignal): Promise<CentralAnalytics> {
  const reply = await call<{ data?: Partial<CentralAnalytics> }>('GET', url, { signal })
  // A text or null answer rejects the read instead of passing for a period without calls. An
  // object that has no `data` does pass, and becomes an empty report on the next line.
  if (typeof reply !== 'object' || reply === null) throw new Error('The answer holds no report.')
  return complete(reply.data ?? {})
}

/** What the call centre left out was nothing, and so is what stands in the place of a list. */
const complete = (data: Partial<CentralAnalytics>): CentralAnalytics => ({
  resumen: data.resumen ?? {},
  por_dia: rowsIn(data.por_dia),
  por_hora: rowsIn(data.por_hora),
  por_resultado: data.por_resultado ?? {},
  colas: rowsIn(data.colas),
  agentes: rowsIn(data.agentes),
  mensajes: rowsIn(data.mensajes),
  mensajes_resumen: data.mensajes_resumen ?? {},
})

/**
 * Rows that are null or plain values are dropped because the tabs destructure each row, which
 * would throw on null. `[{…}, null, 3]` keeps one row, and an object in place of a list gives an
 * empty one. The comma in `<Row,>` keeps TSX from reading it as a tag.
 */
const rowsIn = <Row,>(list: Row[] | undefined): Row[] =>
  Array.isArray(list) ? list.filter(row => typeof row === 'object' && row !== null) : []

/**
 * An unknown tab lands on the calls, so there is always something to draw.
 */
function Report({ tab, data }: { tab: string; data: CentralAnalytics }) {
  if (tab === 'queues') return <Queues {...data} />
  if (tab === 'agents') return <Agents {...data} />
  if (tab === 'messages') return <Messages {...data} />
  return <Calls {...data} />
}

const PAIR = 'grid grid-cols-1 items-start gap-4 lg:grid-cols-2'
/**
 * One number above zero in any list is enough. Empty lists and lists of zeros give false, so `[0,
 * 0]` and `[0, 3]` together are worth a chart, but two lists of zeros are not.
 */
const hasValues = (...lists: number[][]) => lists.some(values => values.some(value => value > 0))
/** `sms_recibidos` reads "SMS recibidos". */
function headingOf(key: string): string {
  // The underscores must go first: `_` counts as a word character, so `\b` would find no end of
  // word in `sms_recibidos`. The `^` limits the capitals to a leading "sms".
  const words = key.replaceAll('_', ' ').replace(/^sms\b/, 'SMS')
  // Only the first letter is raised, so `mensajes_de_voz` reads "Mensajes de voz".
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/** A chart where there is something to draw. */
const ChartCard = ({
  title,
  isFilled,
  children,
}: {
  title: ReactNode
  /**
   * Decided by the caller, usually with `hasValues`. The children are already built as elements
   * when this is false, so the expressions inside them run either way; they are just not mounted.
   */
  isFilled: boolean
  children: ReactNode
}) => <Card title={title}>{isFilled ? children : <ReportEmptyChart />}</Card>

function Calls({ resumen, por_dia, por_hora, por_resultado }: CentralAnalytics) {
  // These lists run parallel to the categories, matched by index. Sorting or filtering one of them
  // alone would put figures under the wrong day.
  const answered = por_dia.map(({ contestadas }) => contestadas)
  const missed = por_dia.map(({ sin_contestar }) => sin_contestar)
  const hours = por_hora.map(({ llamadas }) => llamadas)
  const outcomes = Object.entries(por_resultado)
  // Icons go by the position of the outcome in the answer, so a fifth outcome has none, while the
  // colours start again from the first through the modulo.
  const icons = [<Phone key="0" />, <PhoneMissed key="1" />, <Clock key="2" />, <PhoneOff key="3" />]
  // Up to 31 rows the days are stacked; from 32 on they are drawn as areas. The count is that of
  // the rows received, not of the period chosen. An outcome missing from `CDR_DISPOSITION_OPTIONS`
  // is labelled with its own key.
  return (
    <>
      <Card title="Resumen">
        <ReportRawData heading={headingOf} data={resumen} />
      </Card>
      <ChartCard title="Llamadas por día" isFilled={hasValues(answered, missed)}>
        <SeriesChart
          kind={por_dia.length > 31 ? 'areas' : 'stacked'}
          label="Llamadas por día"
          empty=""
          categories={por_dia.map(({ dia }) => formatDate(dia).slice(0, 5))}
          series={[
            { label: 'Contestadas', color: GREEN, values: answered },
            { label: 'Sin contestar', color: RED, values: missed },
          ]}
        />
      </ChartCard>
      <div className={PAIR}>
        <ChartCard title="Llamadas por hora" isFilled={hasValues(hours)}>
          <SeriesChart
            kind="bars"
            label="Llamadas por hora"
            empty=""
            categories={por_hora.map(({ hora }) => `${hora} h`)}
            series={[{ label: 'Llamadas', color: GREEN, values: hours }]}
          />
        </ChartCard>
        <ChartCard title="Por resultado" isFilled={hasValues(outcomes.map(([, count]) => count))}>
          <RingChart
            label="Por resultado"
            empty=""
            legend="figures"
            slices={outcomes.map(([outcome, value], index) => ({
              label: CDR_DISPOSITION_OPTIONS.find(option => option.value === outcome)?.label ?? outcome,
              value,
              icon: icons[index],
              color: REPORT_CHART_COLORS[index % REPORT_CHART_COLORS.length]!,
            }))}
          />
        </ChartCard>
      </div>
    </>
  )
}

/**
 * Chart and table read the same rows: the chart takes two figures of each queue, and the table
 * shows the fields as they came.
 */
function Queues({ colas }: CentralAnalytics) {
  const answered = colas.map(({ contestadas }) => contestadas)
  const missed = colas.map(({ sin_contestar }) => sin_contestar)
  return (
    <>
      <ChartCard title="Llamadas por cola" isFilled={hasValues(answered, missed)}>
        <SeriesChart
          kind="stacked"
          lying
          label="Llamadas por cola"
          empty=""
          categories={colas.map(({ cola }) => cola)}
          series={[
            { label: 'Contestadas', color: GREEN, values: answered },
            { label: 'Sin contestar', color: RED, values: missed },
          ]}
        />
      </ChartCard>
      <Card title="Detalle de las colas">
        <ReportRawData heading={headingOf} data={colas} />
      </Card>
    </>
  )
}

function Agents({ agentes }: CentralAnalytics) {
  // Only answered calls are drawn, so with agents who answered none the chart gives way to the
  // empty notice while the table still lists them.
  const calls = agentes.map(({ contestadas }) => contestadas)
  return (
    <>
      <ChartCard title="Llamadas contestadas por agente" isFilled={hasValues(calls)}>
        <SeriesChart
          kind="bars"
          lying
          label="Llamadas contestadas por agente"
          empty=""
          categories={agentes.map(({ agente }) => agente)}
          series={[{ label: 'Contestadas', color: GREEN, values: calls }]}
        />
      </ChartCard>
      <Card title="Detalle de los agentes">
        <ReportRawData heading={headingOf} data={agentes} />
      </Card>
    </>
  )
}

function Messages({ mensajes, mensajes_resumen }: CentralAnalytics) {
  // The three lists share the days of `mensajes`. The summary card comes from `mensajes_resumen`
  // as received and is not added up from these rows.
  const received = mensajes.map(({ sms_recibidos }) => sms_recibidos)
  const sent = mensajes.map(({ sms_enviados }) => sms_enviados)
  const voice = mensajes.map(({ mensajes_de_voz }) => mensajes_de_voz)
  return (
    <>
      <Card title="Resumen">
        <ReportRawData heading={headingOf} data={mensajes_resumen} />
      </Card>
      <ChartCard title="Mensajes por día" isFilled={hasValues(received, sent, voice)}>
        <SeriesChart
          kind="lines"
          label="Mensajes por día"
          empty=""
          categories={mensajes.map(({ dia }) => formatDate(dia).slice(0, 5))}
          series={[
            { label: 'SMS recibidos', color: GREEN, values: received },
            { label: 'SMS enviados', color: RED, values: sent },
            { label: 'Mensajes de voz', color: AMBER, values: voice },
          ]}
        />
      </ChartCard>
    </>
  )
}
