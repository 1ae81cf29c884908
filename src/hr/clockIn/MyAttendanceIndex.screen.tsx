/*
 * Shows the day's attendance marks, the buttons for those that may follow, and the dialog that
 * completes a mark. What is shown is worked out afresh on each render from three sources: the
 * stored marks of the props, the marks still queued on the device, and the current time. The
 * resulting list decides both the buttons and the panels below them. A press on a button takes the
 * photo first and only then creates the draft, whose presence opens the dialog. The draft's key
 * ties it to its queued copy, so that a mark under way isn't also counted as waiting.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import { CalendarClock, CalendarDays, Clock, History, MapPin, Timer } from 'lucide-react'
import { useState } from 'react'
import { MARK_PANELS, MarkIcon } from '@/hr/attendance/MarkIcon'
import { MarkDialog } from '@/hr/clockIn/MarkDialog'
import type { MarkDraft } from '@/hr/clockIn/sendMark'
import { useCamera } from '@/hr/clockIn/useCamera'
import { useWaitingMarks } from '@/hr/clockIn/useWaitingMarks'
import {
  type AttendanceMarkKind,
  beginOfDay,
  formatLongDate,
  formatMarkTime,
  MARK_KINDS,
  MARKS,
  nextMarks,
  sinceLastExit,
} from '@/hr/model/attendance'
import { comprimirImagen } from '@/lib/device/comprimirImagen'
import { useGeolocation } from '@/lib/device/useGeolocation'
import { useMinute } from '@/lib/useMinute'
import { newKey } from '@/offline/connection/writeKeys'
import { sendAgain } from '@/offline/queue/replay'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { useFreshProps } from '@/shell/useFreshProps'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Settling } from '@/ui/Settling'

/**
 * Marks from the props and marks from the device's queue share this shape. Queued ones never carry
 * por_decidir, so the note about Recursos Humanos appears only under a stored mark.
 */
type Mark = {
  tipo: AttendanceMarkKind
  momento: string
  /** Human resources had decided the day already, or it is long past. */
  por_decidir?: boolean
}
/**
 * hasta must be readable by Date.parse, because the end of the day is judged by it. Without punto
 * a mark can still be made: its codigo merely goes along to the dialog, and its nombre is shown on
 * the card.
 */
type MyAttendanceIndexProps = {
  /** The day that somebody works on, with the moment at which the next one begins. */
  jornada: { fecha: string; desde?: string; hasta: string; marcas: Mark[] }
  /** What is to be worked that day; `libre` where nothing is. */
  horario?: { nombre: string; entrada: string; salida: string; libre?: boolean } | null
  punto?: { nombre: string; codigo: string } | null
  /**
   * Only shows a warning; the buttons stay usable.
   */
  punto_vencido?: boolean
}

/**
 * Holds no list of marks in its own state: a mark made here shows up through the queue or through
 * fresh props.
 */
export default function MyAttendanceIndex(props: MyAttendanceIndexProps) {
  const { jornada, horario, punto, punto_vencido } = props
  // A mark that had waited may have gone out from another page.
  useFreshProps('jornada', 'horario')
  const now = useMinute()
  const { isOnline } = useOnlineStatus()
  const { takePicture } = useCamera()
  const { getCurrentPosition } = useGeolocation()
  // While this is set the dialog is open. Closing the dialog sets it to null, and from then on a
  // mark that is still queued counts as waiting.
  const [draft, setDraft] = useState<MarkDraft | null>(null)
  // True while the camera or chooser is open; it disables the buttons, so a second press can't
  // start another photo.
  const [opening, setOpening] = useState(false)

  // A page that stood open over night, or came from the device, still shows the day before.
  const isOver = now >= Date.parse(jornada.hasta)
  // At the very moment of hasta the day counts as over. Its marks are then left out, so that an
  // entry of yesterday doesn't pass for one of today.
  const stored = isOver ? [] : jornada.marcas
  // sendMark puts the mark in the queue before any answer comes. Without the draft's key here,
  // that copy would already count as a mark of the day while its dialog is still open.
  const queued = useWaitingMarks(draft?.key)
  // A queued mark is dropped when the props already hold one of its kind, so no kind is counted
  // from both sources. It must also be less than 16 hours old: at 08:00 one made at 16:01 the day
  // before still counts, one made at 16:00 no longer does.
  const waiting = sinceLastExit(queued, beginOfDay(jornada, now)).filter(
    ({ tipo, momento }) =>
      !stored.some(mark => mark.tipo === tipo) && Date.parse(momento) > now - 16 * 3_600_000,
  )
  // No kind occurs in both parts, since waiting leaves out the kinds that are stored.
  const marks: Mark[] = [...stored, ...waiting]
  // Queued marks count here like stored ones, so without a connection the buttons still move on
  // after a mark.
  const next = nextMarks(marks.map(({ tipo }) => tipo))

  // Serves both the first photo and a retake. A photo that is given up yields null and leaves the
  // present draft as it was, so a cancelled retake keeps the earlier photo.
  const begin = async (tipo: AttendanceMarkKind) => {
    // Reset right after the photo, with or without one: takePicture answers a failure with null
    // instead of throwing, so the buttons don't stay disabled.
    setOpening(true)
    const photo = await takePicture()
    setOpening(false)
    if (photo) {
      // Not awaited, so the dialog opens at once. If the compression fails the original photo
      // takes its place, and sendMark can await this without an error.
      const small = comprimirImagen(photo).catch(() => photo)
      // Each photo gets a new key, and with it a newly mounted dialog that keeps no state of the
      // one before. The position is asked for now and awaited only in sendMark.
      setDraft({ tipo, photo, small, key: newKey(), place: getCurrentPosition() })
    }
  }

  // The buttons sit under a key made of the kinds on offer, so that part is mounted anew when the
  // offer changes. The first kind gets the prominent button; with none left, the closing message
  // stands there instead.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mi Asistencia"
          subtitle="Marca tu jornada"
          icon={<CalendarClock />}
          actions={[
            {
              label: 'Historial',
              icon: <History />,
              href: route('mi-panel.mi-asistencia.historial'),
              variant: 'outline',
            },
            {
              label: 'Calendario',
              icon: <CalendarDays />,
              href: route('mi-panel.mi-asistencia.calendario'),
              variant: 'outline',
            },
            {
              label: 'Horas Extra',
              icon: <Timer />,
              href: route('rrhh.horas-extra.index'),
              variant: 'outline',
            },
          ]}
        />
      }
    >
      <Head title="Mi Asistencia" />
      <div className="flex w-full max-w-3xl flex-col gap-4">
        {!isOnline && (
          <Alert tone="warning">
            Sin conexión: puedes marcar igual. La marca conserva su hora y se envía después.
          </Alert>
        )}
        {punto_vencido && (
          <Alert tone="warning">Este enlace ya no sirve: pide uno nuevo. Puedes marcar sin él.</Alert>
        )}
        <section className="card flex flex-col items-center gap-1 p-6 text-center" aria-label="Marcar">
          <p className="text-muted-foreground first-letter:uppercase">
            {formatLongDate(isOver ? now : jornada.fecha)}
          </p>
          <p className="font-semibold text-5xl tabular-nums">{formatMarkTime(now)}</p>
          <p className="flex items-center gap-1.5 text-muted-foreground">
            <Clock className="size-4" aria-hidden />
            {horario?.libre
              ? `${horario.nombre}: hoy es tu día libre`
              : horario
                ? `${horario.nombre}: ${horario.entrada} a ${horario.salida}`
                : 'Sin horario asignado'}
          </p>
          {punto && (
            <p className="flex items-center gap-1.5 font-medium text-primary-ink">
              <MapPin className="size-4" aria-hidden /> {punto.nombre}
            </p>
          )}
          <Settling key={next.join()}>
            <div className="mt-4 flex w-full max-w-sm flex-col gap-2">
              {next.map((tipo, index) => (
                <Button
                  key={tipo}
                  variant={index === 0 ? 'default' : 'outline'}
                  className="min-h-12 text-base"
                  disabled={opening}
                  onClick={() => void begin(tipo)}
                >
                  Marcar {MARKS[tipo].label}
                </Button>
              ))}
              {next.length === 0 && (
                <p className="font-medium text-success-ink">Tu jornada está completa. ¡Hasta mañana!</p>
              )}
            </div>
          </Settling>
        </section>
        <ul className="grid grid-cols-2 gap-3 phone:grid-cols-4" aria-label="Marcas de la jornada">
          {MARK_KINDS.map(kind => {
            // Every kind has its panel, so this is undefined for one not yet made, and the panel
            // is then dimmed.
            const mark = marks.find(({ tipo }) => tipo === kind)
            // When this is found it is the same entry as mark, because a waiting kind is never a
            // stored one. It is looked up again for its id and isUnsure, which stored marks lack.
            const unsent = waiting.find(({ tipo }) => tipo === kind)
            // Sending again is offered only for an unsure mark; one that merely waits for the
            // connection shows a note and no button.
            return (
              <li
                key={kind}
                className={clsx(
                  'rounded-md border p-3',
                  MARK_PANELS[MARKS[kind].tone],
                  !mark && 'opacity-70',
                )}
              >
                <p className="flex items-center gap-1.5 text-sm">
                  <MarkIcon kind={kind} className="size-4" /> {MARKS[kind].label}
                </p>
                <p className="font-semibold text-2xl tabular-nums">{formatMarkTime(mark?.momento)}</p>
                {unsent && (
                  <p className="text-muted-foreground text-xs">
                    {unsent.isUnsure ? 'No sabemos si llegó' : 'Espera la conexión'}
                  </p>
                )}
                {unsent?.isUnsure && (
                  <Button
                    variant="outline"
                    size="small"
                    className="mt-2"
                    aria-label={`Enviar otra vez: ${MARKS[kind].label}`}
                    onClick={() => void sendAgain(unsent.id)}
                  >
                    Enviar otra vez
                  </Button>
                )}
                {mark?.por_decidir && (
                  <p className="text-muted-foreground text-xs">Espera a Recursos Humanos</p>
                )}
              </li>
            )
          })}
        </ul>
      </div>
      {draft && (
        <MarkDialog
          key={draft.key}
          draft={draft}
          punto={punto?.codigo}
          onClose={() => setDraft(null)}
          onRetake={() => void begin(draft.tipo)}
        />
      )}
    </AppLayout>
  )
}
