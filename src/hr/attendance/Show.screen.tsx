/*
 * Shows one person's attendance day to human resources, with each mark's time, place and photo
 * beside a summary of the day. Marks that count and marks set aside are separate lists drawn by
 * the same card; the second list adds either the reason for discarding or the controls for a mark
 * still waiting. Header actions approve, justify or reject the whole day through a shared hook, or
 * open the dialog that writes down a mark. On the viewer's own day the header actions vanish and
 * waiting marks are locked.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { CalendarCheck, Check, ClockPlus, MapPin, MapPinOff, MessageSquareText, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { AttendanceStateBadge } from '@/hr/attendance/AttendanceStateBadge'
import { MarkIcon } from '@/hr/attendance/MarkIcon'
import { NoteMarkDialog } from '@/hr/attendance/NoteMarkDialog'
import { useDayDecision } from '@/hr/attendance/useDayDecision'
import { WaitingMark } from '@/hr/attendance/WaitingMark'
import {
  type AttendanceDayRecord,
  type AttendanceMarkKind,
  formatLongDate,
  formatMarkTimeSeconds,
  MARKS,
  type MarkTone,
} from '@/hr/model/attendance'
import { formatDateTime } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { Gallery } from '@/shell/files/Gallery'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { Facts } from '@/ui/Facts'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * Serves both lists. The optional fields depend on where the mark came from: a photo and a place
 * for one made by the person, an author and a reason for one written down later.
 */
type ShownMark = {
  tipo: AttendanceMarkKind
  momento: string
  /**
   * When it reached the server, as opposed to momento, when it was made. It is displayed just for
   * late marks, but also helps to tell apart marks that were set aside.
   */
  recibida: string
  llego_tarde: boolean
  foto?: string | null
  /**
   * Expected together with longitud: the card checks this one and then uses both for the map link.
   */
  latitud?: number | null
  longitud?: number | null
  /**
   * In metres, rounded for display: 12.6 reads "±13 m". Null and zero show nothing.
   */
  precision?: number | null
  punto?: string | null
  /** Who of human resources wrote it down, and why. */
  anotada_por?: string | null
  motivo?: string | null
  /** Why it doesn't count. */
  descarte?: string | null
}
type AttendanceDayShowProps = {
  /**
   * The record's own marcas_aparte is taken out first so that the fuller ShownMark can replace it;
   * the cards need its place, photo and arrival time.
   */
  asistencia: Omit<AttendanceDayRecord, 'marcas_aparte'> & {
    colaborador: string
    revisado_por?: string | null
    marcas: ShownMark[]
    marcas_aparte?: ShownMark[]
    es_propia?: boolean
  }
}

/**
 * The coloured left edge of a card, by tone. Record makes the type checker ask for a class
 * whenever a tone is added, and the names are whole so that Tailwind can find them.
 */
const EDGES: Record<MarkTone, string> = {
  success: 'border-l-success',
  warning: 'border-l-warning',
  info: 'border-l-info',
  error: 'border-l-error',
}

export default function AttendanceDayShow({ asistencia }: AttendanceDayShowProps) {
  const { colaborador, fecha, marcas, estado, aprobacion, motivo, revisado_por, horario } = asistencia
  // Renamed to aside, with an empty list when absent, so the section and its heading vanish when
  // there is nothing in it. No such default exists for marcas, which must always be a list.
  const { marcas_aparte: aside = [], es_propia } = asistencia
  // The hook gets the day at the moment of the click, through approve or askWhy. Its dialog is
  // rendered at the end of the page and has to stay there for the question to appear.
  const { approve, askWhy, dialog } = useDayDecision()
  const [isNoting, setNoting] = useState(false)
  // Counting marks are keyed by kind alone, so a day may hold one of each. Those set aside can
  // repeat a kind, even at the same moment, hence the longer key with the time of arrival. The
  // summary column moves above the marks on narrower screens, because the header there may not
  // show the date.
  return (
    <AppLayout
      header={
        <PageHeader
          title={colaborador}
          subtitle={formatLongDate(fecha)}
          icon={<CalendarCheck />}
          backHref={route('rrhh.asistencia.index')}
          actions={
            es_propia
              ? []
              : [
                  {
                    label: 'Anotar marca',
                    icon: <ClockPlus />,
                    variant: 'outline',
                    // NoteMarkDialog stays mounted and is merely told to open. It receives the
                    // whole day but looks at marcas, so a mark that was set aside doesn't set off
                    // its hint about replacing a time.
                    onClick: () => setNoting(true),
                  },
                  {
                    label: 'Justificar',
                    icon: <MessageSquareText />,
                    variant: 'outline',
                    // Justifying and rejecting share askWhy and differ in the verb passed along,
                    // whereas approving goes through approve, which is given the day and no verb.
                    onClick: () => askWhy(asistencia, 'justificar'),
                  },
                  {
                    label: 'Rechazar',
                    icon: <X />,
                    variant: 'outline',
                    onClick: () => askWhy(asistencia, 'rechazar'),
                  },
                  { label: 'Aprobar', icon: <Check />, onClick: () => approve(asistencia) },
                ]
          }
        />
      }
    >
      <Head title={`${colaborador} - Asistencia`} />
      {es_propia && (
        <Alert tone="info">Es tu propia jornada: la decide otra persona de Recursos Humanos.</Alert>
      )}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_20rem]">
        <div className="flex min-w-0 flex-col gap-4">
          {marcas.length === 0 ? (
            <div className="card">
              <EmptyState icon={CalendarCheck} title="Sin marcas ese día" />
            </div>
          ) : (
            <ul className="flex flex-col gap-3" aria-label="Marcas">
              {marcas.map(mark => (
                <MarkCard key={mark.tipo} mark={mark} />
              ))}
            </ul>
          )}
          {aside.length > 0 && (
            <section className="flex flex-col gap-3">
              <h3 className="font-semibold">Marcas que no cuentan</h3>
              <ul className="flex flex-col gap-3" aria-label="Marcas que no cuentan">
                {aside.map(mark => (
                  <MarkCard key={`${mark.tipo}${mark.momento}${mark.recibida}`} mark={mark}>
                    {mark.descarte ? (
                      <p className="text-muted-foreground text-sm">No cuenta: {mark.descarte}</p>
                    ) : (
                      <WaitingMark day={asistencia} mark={mark} isLocked={es_propia} />
                    )}
                  </MarkCard>
                ))}
              </ul>
            </section>
          )}
        </div>
        {/* Phones have no room for the date in the header. */}
        <div className="max-lg:order-first">
          <Card title="Jornada">
            <Facts
              facts={[
                ['Fecha', formatLongDate(fecha)],
                ['Horario', horario],
                ['Estado', <AttendanceStateBadge key="estado" value={estado} on="day" />],
                ['Aprobación', <AttendanceStateBadge key="aprobacion" value={aprobacion} on="day" />],
                ['Motivo', motivo || false],
                ['Revisó', revisado_por || false],
                ['Horas', asistencia.horas_trabajadas],
                ['Horas extra', asistencia.horas_extra || false],
                ['Atraso', asistencia.minutos_atraso ? `${asistencia.minutos_atraso} min` : false],
              ]}
            />
          </Card>
        </div>
      </div>
      {dialog}
      <NoteMarkDialog day={asistencia} open={isNoting} onClose={() => setNoting(false)} />
    </AppLayout>
  )
}

/**
 * The children go below the mark's own details, which lets the list of marks set aside add its
 * reason or controls without a second kind of card.
 */
function MarkCard({ mark, children }: { mark: ShownMark; children?: ReactNode }) {
  const { tipo, momento, recibida, llego_tarde, foto, latitud, longitud, precision, punto, anotada_por } =
    mark
  // Label and tone both come from the kind, so the edge, the icon and the name of the photo agree
  // for the same mark.
  const { label, tone } = MARKS[tipo]
  // Compared with null and undefined instead of tested for truth, because 0 is a real latitude: a
  // mark on the equator still has a place.
  const hasPlace = latitud !== null && latitud !== undefined
  // A reason means the mark was written down by someone, so the card names the author, or
  // "Recursos Humanos" when there is none, in place of the location line. Without a reason it
  // shows the map link, or says that there is no location. The late badge is independent of both
  // and gives the time of arrival, while the large figure stays the moment of the mark itself.
  return (
    <li className={clsx('card flex flex-wrap gap-4 border-l-4 p-4', EDGES[tone])}>
      <div className="flex min-w-48 flex-1 flex-col gap-1.5">
        <p className="flex items-center gap-2">
          <MarkIcon kind={tipo} className="size-4" /> {label}
        </p>
        <p className="font-semibold text-2xl tabular-nums">{formatMarkTimeSeconds(momento)}</p>
        {mark.motivo ? (
          <p className="text-muted-foreground text-sm">
            La anotó {anotada_por ?? 'Recursos Humanos'}: {mark.motivo}
          </p>
        ) : (
          <p className="flex items-center gap-1.5 text-muted-foreground text-sm">
            {hasPlace ? (
              <>
                <MapPin className="size-4" aria-hidden />
                <OutsideLink
                  address={`https://www.openstreetmap.org/?mlat=${latitud}&mlon=${longitud}#map=18/${latitud}/${longitud}`}
                >
                  Ver ubicación
                </OutsideLink>
                {precision ? `±${Math.round(precision)} m` : ''}
              </>
            ) : (
              <>
                <MapPinOff className="size-4" aria-hidden /> Sin ubicación
              </>
            )}
          </p>
        )}
        {punto && <p className="text-muted-foreground text-sm">Punto: {punto}</p>}
        {llego_tarde && (
          <Badge tone="warning" className="self-start">
            Llegó el {formatDateTime(recibida)}
          </Badge>
        )}
        {children}
      </div>
      {foto && (
        <div className="w-28">
          <Gallery photos={[foto]} name={`Foto de ${label}`} />
        </div>
      )}
    </li>
  )
}
