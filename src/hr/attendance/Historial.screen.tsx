/*
 * Lists a person's own attendance days, newest filters applied by the server. Each change of a
 * date or state goes through the shared list helper, which holds the filter values, and the days
 * come back as props. The rows are then handed out gradually, and each becomes a card with its
 * times, remarks and totals.
 */
import { Head } from '@inertiajs/react'
import { Clock, FileText } from 'lucide-react'
import { AttendanceStateBadge } from '@/hr/attendance/AttendanceStateBadge'
import { MarkIcon } from '@/hr/attendance/MarkIcon'
import {
  ATTENDANCE_STATES,
  type AttendanceDayRecord,
  formatMarkTime,
  formatWeekday,
  MARK_KINDS,
  MARKS,
} from '@/hr/model/attendance'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { AppLayout } from '@/shell/AppLayout'
import { DayInput } from '@/shell/lists/DaysFilter'
import { useGrowingRows } from '@/shell/lists/useGrowingRows'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { Field, NativeSelect } from '@/ui/Field'

/**
 * Both may be left out: the page then behaves as an empty, unfiltered list.
 */
type MyAttendanceHistoryProps = { historial?: AttendanceDayRecord[]; filters?: Filters }

export default function MyAttendanceHistory({ historial = [], filters = {} }: MyAttendanceHistoryProps) {
  const { isMobile } = useDeviceDetection()
  // The address is this same page, and the filters the server sent back are the starting values of
  // the inputs. The names desde, hasta and estado are therefore shared with the server and can't
  // be renamed here alone.
  const list = useServerList(route('mi-panel.mi-asistencia.historial'), filters)
  // The list draws shown, while end must be rendered after it, outside the list element. Whether
  // there is anything to show is asked of historial, the full set, not of the part drawn so far.
  const { shown, end } = useGrowingRows(historial)
  // The hint about the last 31 days disappears as soon as the list is filtered, since it describes
  // what comes without dates.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Historial de Asistencia"
          subtitle="Historial completo de tus marcaciones"
          icon={<FileText />}
          backHref={route('mi-panel.mi-asistencia.index')}
        />
      }
    >
      <Head title="Historial - Mi Asistencia" />
      <Card className={isMobile ? 'grid gap-3' : 'grid grid-cols-3 gap-4'}>
        <Field label="Desde" hint={list.isFiltered ? undefined : 'Sin fechas: los últimos 31 días'}>
          <div className="flex">
            <DayInput name="Desde" value={list.value('desde')} onChange={desde => list.choose({ desde })} />
          </div>
        </Field>
        <Field label="Hasta">
          <div className="flex">
            <DayInput name="Hasta" value={list.value('hasta')} onChange={hasta => list.choose({ hasta })} />
          </div>
        </Field>
        <Field label="Estado">
          <NativeSelect
            value={list.value('estado')}
            placeholder="Todos"
            options={ATTENDANCE_STATES}
            onChange={event => list.choose({ estado: event.target.value })}
          />
        </Field>
      </Card>
      {historial.length === 0 ? (
        <div className="card">
          <EmptyState
            icon={Clock}
            title="Sin registros"
            description="No se encontraron registros para el período seleccionado"
          />
        </div>
      ) : (
        <ul className="flex flex-col gap-3" aria-label="Jornadas" aria-busy={list.loading}>
          {shown.map(day => (
            <DayCard key={day.id} day={day} />
          ))}
        </ul>
      )}
      {end}
    </AppLayout>
  )
}

/**
 * One day as its owner reads it. Human resources' reason for the whole day stands apart from the
 * reasons given for single marks.
 */
function DayCard({ day }: { day: AttendanceDayRecord }) {
  // Notes written by human resources are keyed by kind alone, so a day may hold one per kind.
  // Marks set aside are keyed by kind and moment together, as the same kind can turn up twice at
  // different times. Both lists default to empty when absent, but null would break the map calls
  // below.
  const {
    fecha,
    horario,
    estado,
    horas_trabajadas,
    horas_extra,
    minutos_atraso,
    motivo,
    marcas_aparte = [],
    marcas_anotadas = [],
  } = day
  // The four-column grid reads its times by built names: a kind such as "entrada" looks up
  // hora_entrada, so each value of MARK_KINDS needs a matching hora_ field on the record. A mark
  // set aside with a descarte is shown as not counting, with that reason; without one it is still
  // waiting for a decision. Extra hours and lateness are compared as numbers, so "0.0" or a
  // missing value draws nothing, whereas worked hours always appear, as 0.0 if empty.
  return (
    // A year of days is long: what is out of sight isn't laid out.
    <li className="card flex flex-col gap-3 p-4 [contain-intrinsic-size:auto_10rem] [content-visibility:auto]">
      <div className="flex items-start justify-between gap-3">
        <div>
          <h3 className="font-semibold first-letter:uppercase">{formatWeekday(fecha)}</h3>
          {horario && <p className="text-muted-foreground text-sm">Horario: {horario}</p>}
        </div>
        <AttendanceStateBadge value={estado} on="history" />
      </div>
      <dl className="grid grid-cols-2 gap-3 phone:grid-cols-4">
        {MARK_KINDS.map(kind => (
          <div key={kind}>
            <dt className="flex items-center gap-1.5 text-muted-foreground text-sm">
              <MarkIcon kind={kind} className="size-4" /> {MARKS[kind].short}
            </dt>
            <dd className="font-medium tabular-nums">{formatMarkTime(day[`hora_${kind}`])}</dd>
          </div>
        ))}
      </dl>
      {motivo && <p className="text-muted-foreground text-sm">Recursos Humanos: {motivo}</p>}
      {marcas_anotadas.map(({ tipo, momento, motivo }) => (
        <p key={tipo} className="text-muted-foreground text-sm">
          {MARKS[tipo].label} de las {formatMarkTime(momento)}, anotada por Recursos Humanos: {motivo}
        </p>
      ))}
      {marcas_aparte.map(({ tipo, momento, descarte }) => (
        <p key={`${tipo}${momento}`} className="text-muted-foreground text-sm">
          {MARKS[tipo].label} de las {formatMarkTime(momento)}:{' '}
          {descarte ? `no cuenta (${descarte})` : 'espera a Recursos Humanos'}
        </p>
      ))}
      <p className="flex flex-wrap gap-x-3 border-border border-t pt-2 text-sm">
        <span>Horas: {horas_trabajadas || '0.0'}</span>
        {Number(horas_extra) > 0 && <span className="text-info-ink">+{horas_extra}h extra</span>}
        {Number(minutos_atraso) > 0 && (
          <span className="ml-auto text-error-ink">{minutos_atraso} min atraso</span>
        )}
      </p>
    </li>
  )
}
