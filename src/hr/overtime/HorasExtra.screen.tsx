/*
 * Lists overtime requests and lets people ask for, cancel, approve or reject them, as far as the
 * permission props allow. The rows are drawn straight from the solicitudes prop, without a local
 * copy, and the filters work through useServerList. Approving and cancelling go from a row's
 * button directly to act, while rejecting first puts the row in rejected, which opens the reason
 * dialog, and reaches act only with the written comment. New requests are made in RequestDialog,
 * which holds its own form and its own busy flag, so asking and deciding don't block each other.
 */
import { Head } from '@inertiajs/react'
import { Ban, CalendarDays, Check, Clock, Plus, Timer, X } from 'lucide-react'
import { useState } from 'react'
import { useHelp } from '@/hr/attendance/HelpSheet'
import { formatClockText, type OvertimeRequest, overtimeStates } from '@/hr/model/overtime'
import { dateAs } from '@/lib/dates'
import { formatNumber, toDate, today } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { ReasonDialog } from '@/shell/forms/ReasonDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge, type Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'
import { Settling } from '@/ui/Settling'

/**
 * What the list needs on top of the model's request. Both flags at the end are optional, and an
 * absent one counts as false: the row is then treated as somebody else's and as not yet paid,
 * which leaves the decision buttons available to whoever has puedeDecidir.
 */
type Row = OvertimeRequest & {
  colaborador: string
  /**
   * Shown as it arrives; it is not worked out here from hora_inicio and hora_fin.
   */
  horas: number
  /**
   * When null or absent, the comment on the row is signed "Recursos Humanos" instead.
   */
  revisado_por?: string | null
  /** Somebody else decides about it. */
  es_propia?: boolean
  /** It was approved, and the pay of that month is over. */
  pagada?: boolean
}
type HorasExtraProps = {
  solicitudes: PaginatedData<Row>
  filters: Filters
  /**
   * Brings the approve and reject buttons, except on a row marked es_propia, and changes the
   * subtitle from one's own requests to the team's.
   */
  puedeDecidir?: boolean
  /**
   * Needed for the button that opens RequestDialog and also for cancelling: one's own pending
   * request shows no Cancelar without it.
   */
  puedePedir?: boolean
}

/**
 * Cuts a timestamp down to its date before parsing, so "2025-05-05T00:00:00" is read as
 * "2025-05-05". The text handed to dateAs is a sample of the wanted look, not a fixed date. A day
 * that toDate can't turn into a date shows as "-".
 */
const formatShortDate = (day: string | null | undefined) => {
  const date = toDate(day?.slice(0, 10))
  return date ? dateAs('05 may 2025', date) : '-'
}

/**
 * Classes by tone: the first of each pair colours the badge's border and text, the second fills
 * the stripe at the left edge of the card. Only four tones are listed, hence the Partial.
 */
const LOOKS: Partial<Record<Tone, [outline: string, mark: string]>> = {
  warning: ['border-warning text-warning-ink', 'bg-warning'],
  success: ['border-success text-success-ink', 'bg-success'],
  error: ['border-error text-error-ink', 'bg-error'],
  neutral: ['border-border text-muted-foreground', 'bg-muted-foreground'],
}
/**
 * The assertion holds only while the tones in overtimeStates stay within the four of LOOKS. A
 * state with another tone would give undefined here, and reading [0] or [1] from it would throw
 * while rendering, so a new tone needs its pair in LOOKS first.
 */
const lookOf = (estado: string) => LOOKS[overtimeStates.term(estado).tone]!

const OvertimeStatusBadge = ({ estado }: { estado: string }) => (
  <Badge look={`border ${lookOf(estado)[0]}`}>{overtimeStates.label(estado)}</Badge>
)

const HELP = [
  ['Pedir', 'Indica el día, las horas y el motivo. Recursos Humanos recibe tu solicitud.'],
  ['Cancelar', 'Puedes cancelar mientras nadie la haya revisado.'],
  ['Respuesta', 'Al rechazar se escribe un comentario, que se lee aquí mismo.'],
] as const

export default function HorasExtra(props: HorasExtraProps) {
  // Permissions default to false, so a prop that doesn't arrive hides the buttons rather than
  // showing them.
  const { solicitudes, filters, puedeDecidir = false, puedePedir = false } = props
  const user = useUser()
  // The names under only have to match the props of this page: the rows and the filters change
  // with a search, the two permissions don't.
  const list = useServerList(route('rrhh.horas-extra.index'), filters, { only: ['solicitudes', 'filters'] })
  const help = useHelp('Horas extra', HELP)
  const [isAsking, setAsking] = useState(false)
  // The whole row is kept, not just its id, because the dialog needs colaborador and estado for
  // its wording and act needs estado for the request. Undefined means that the dialog is closed.
  const [rejected, setRejected] = useState<Row>()
  // One flag for the whole list: while a decision is under way, the buttons of the other rows and
  // the reason dialog are busy too.
  const { busy, run } = useBusy<WriteOutcome>()
  // Sends one decision. The action is both the end of the route name and part of the queued title,
  // so "aprobar" on a row of Ana posts to rrhh.horas-extra.aprobar under "Horas extra de Ana:
  // aprobar". The state the user had on screen goes along as visto. The outcome is returned
  // because the reason dialog has to know whether the rejection was done; the plain buttons ignore
  // it.
  const act = (
    { id, colaborador, estado }: Row,
    action: 'aprobar' | 'rechazar' | 'cancelar',
    comentario = '',
  ) =>
    run(() =>
      write(
        'POST',
        route(`rrhh.horas-extra.${action}`, id),
        { comentario, visto: estado },
        { queuedAs: { title: `Horas extra de ${colaborador}: ${action}` } },
      ),
    )
  return (
    <AppLayout
      header={
        <PageHeader
          title="Horas Extra"
          subtitle={puedeDecidir ? 'Solicitudes del equipo' : 'Tus solicitudes'}
          icon={<Timer />}
          actions={[
            help.action,
            ...(puedePedir
              ? [{ label: 'Pedir horas extra', icon: <Plus />, onClick: () => setAsking(true) }]
              : []),
          ]}
        />
      }
    >
      <Head title="Horas Extra" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre o motivo..." />
        <SelectFilter list={list} name="estado" all="Todos los estados" options={overtimeStates.options} />
      </ListFilters>
      {solicitudes.data.length === 0 ? (
        <div className="card">
          <EmptyList
            icon={Timer}
            isFiltered={list.isFiltered}
            notFound="Ninguna solicitud coincide"
            none="No hay solicitudes de horas extra"
            purpose="Quien trabaja más de su horario lo pide aquí, y su jefatura decide."
          />
        </div>
      ) : (
        <ul className="flex flex-col gap-3" aria-label="Solicitudes">
          {solicitudes.data.map((request, index) => {
            const { id, colaborador, fecha, hora_inicio, hora_fin, horas, motivo, estado } = request
            // A pending row offers cancelling, rejecting and approving, each under its own
            // condition. An approved one can only be rejected, and only while it isn't paid; other
            // states show no buttons.
            const isPending = estado === 'pendiente'
            return (
              <li key={id} className="card relative flex flex-wrap items-center gap-x-6 gap-y-3 p-4 pl-5">
                <span
                  className={`absolute inset-y-3 left-0 w-1 rounded-r-full ${lookOf(estado)[1]}`}
                  aria-hidden
                />
                <div className="min-w-0 flex-1 basis-72">
                  <p className="flex flex-wrap items-center gap-2 font-medium">
                    {colaborador} <OvertimeStatusBadge estado={estado} />
                  </p>
                  <p className="mt-1 flex flex-wrap gap-x-4 gap-y-1 text-muted-foreground">
                    <span className="flex items-center gap-1.5">
                      <CalendarDays className="size-4" aria-hidden /> {formatShortDate(fecha)}
                    </span>
                    <span className="flex items-center gap-1.5">
                      <Clock className="size-4" aria-hidden /> {formatClockText(hora_inicio)} -{' '}
                      {formatClockText(hora_fin)} ({formatNumber(horas)} h)
                    </span>
                  </p>
                  <p className="wrap-anywhere mt-1">{motivo}</p>
                  {request.comentario && (
                    <p className="wrap-anywhere mt-1 text-muted-foreground text-sm">
                      {request.revisado_por ?? 'Recursos Humanos'}: {request.comentario}
                    </p>
                  )}
                </div>
                {estado === 'aprobada' && !request.pagada && puedeDecidir && !request.es_propia && (
                  <Button variant="ghost" disabled={busy} onClick={() => setRejected(request)}>
                    <X /> Rechazar
                  </Button>
                )}
                {isPending && (
                  <span className="flex flex-wrap gap-2">
                    {/* Where one was decided, the next one comes up under the same finger. */}
                    <Settling key={index}>
                      {request.user_id === user?.id && puedePedir && (
                        <Button
                          variant="outline"
                          disabled={busy}
                          onClick={() => void act(request, 'cancelar')}
                        >
                          <Ban /> Cancelar
                        </Button>
                      )}
                      {puedeDecidir && !request.es_propia && (
                        <>
                          <Button variant="outline" disabled={busy} onClick={() => setRejected(request)}>
                            <X /> Rechazar
                          </Button>
                          <Button
                            variant="success"
                            disabled={busy}
                            onClick={() => void act(request, 'aprobar')}
                          >
                            <Check /> Aprobar
                          </Button>
                        </>
                      )}
                    </Settling>
                  </span>
                )}
              </li>
            )
          })}
        </ul>
      )}
      <Pagination data={solicitudes} />
      <RequestDialog open={isAsking} onClose={() => setAsking(false)} />
      <ReasonDialog
        open={rejected !== undefined}
        onClose={() => setRejected(undefined)}
        title="¿Rechazar la solicitud?"
        description={`${rejected?.estado === 'aprobada' ? 'Estaba aprobada: sus horas ya no se pagarán. ' : ''}${rejected?.colaborador ?? ''} leerá tu comentario.`}
        label="Comentario"
        of={rejected?.id}
        missing="Escribe un comentario"
        submitText="Rechazar"
        busyText="Rechazando..."
        busy={busy}
        onSubmit={async comentario =>
          rejected !== undefined && isDone(await act(rejected, 'rechazar', comentario))
        }
      />
      {help.sheet}
    </AppLayout>
  )
}

/**
 * A function rather than a constant, so that today() is worked out when the form asks for its
 * blank values and not once when the module loads. A tab left open overnight would otherwise keep
 * offering yesterday.
 */
const EMPTY = () => ({ fecha: today(), hora_inicio: '', hora_fin: '', motivo: '' })

function RequestDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { fields, errors, change, send, busy, reset } = useWriteForm(EMPTY, { isShown: open })
  // Anything but a done outcome leaves the dialog open with what was typed, so errors can appear
  // at their fields. Only after success is the form emptied and then closed, which keeps the next
  // request from starting with the old values.
  const submit = async () => {
    const outcome = await send('POST', route('rrhh.horas-extra.store'), {
      queuedAs: { title: 'Solicitud de horas extra' },
    })
    if (!isDone(outcome)) return
    reset()
    onClose()
  }
  // The three inputs differ only in name, label and type. The name ties them together: it picks
  // the value, the error and the key that change writes, so it has to match a key of EMPTY. Motivo
  // stands apart because it uses a Textarea.
  const input = (name: 'fecha' | 'hora_inicio' | 'hora_fin', label: string, type: string) => (
    <Field label={label} required error={errors[name]}>
      <Input type={type} value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
    </Field>
  )
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Pedir horas extra"
      submitText="Enviar solicitud"
      busyText="Enviando..."
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      {input('fecha', 'Día', 'date')}
      <div className="grid grid-cols-2 gap-4">
        {input('hora_inicio', 'Desde las', 'time')}
        {input('hora_fin', 'Hasta las', 'time')}
      </div>
      <Field label="Motivo" required error={errors.motivo}>
        <Textarea value={fields.motivo} onChange={event => change({ motivo: event.target.value })} />
      </Field>
    </FormDialog>
  )
}
