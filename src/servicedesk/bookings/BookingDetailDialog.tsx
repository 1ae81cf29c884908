/*
 * Shows one visit booking and lets the desk change its state or assign a technician. Both changes
 * go through `send`, which stamps the request with the `updated_at` of the booking on screen. A
 * recorded change clears the note, tells the parent and closes the dialog. A refused one keeps it
 * open and reads the booking again, so the next try carries the newer stamp.
 */
import { Building2, CalendarDays, ExternalLink, LoaderCircle } from 'lucide-react'
import { useState } from 'react'
import { PAGE_MADE_AT } from '@/offline/queue/queuedRequest'
import { useTyped } from '@/offline/typed/useTyped'
import type { Technician } from '@/servicedesk/bookings/BookingFilters'
import { byCookie, read } from '@/servicedesk/bookings/bookingCalls'
import { bookingStates, type VisitBooking } from '@/servicedesk/model/booking'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Facts } from '@/ui/Facts'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

type BookingDetailDialogProps = {
  /**
   * Only the starting point: the dialog copies it into state, so a changed prop has no effect on a
   * dialog already mounted.
   */
  reserva: VisitBooking
  open: boolean
  onClose: () => void
  /** Something was changed. */
  onActualizar: () => void
  tecnicos: Technician[]
}

const PANEL = 'rounded-md bg-muted p-3'

/** One booking, its state and its technician. Give it a `key` of its own for each. */
export function BookingDetailDialog(props: BookingDetailDialogProps) {
  const { reserva, open, onClose, onActualizar, tecnicos } = props
  // Held in state because a refusal replaces it with a freshly read booking. This copy, along with
  // the two choices below, is why another booking needs another `key`; without it the old one
  // would stay on screen.
  const [booking, setBooking] = useState(reserva)
  const { id, hora_inicio, hora_fin, id_incidente, texto_original_cliente: original } = booking
  const [estado, setEstado] = useState(booking.estado)
  // Select values are text, so the id is kept as a string. No technician becomes '', which shows
  // the placeholder and keeps the assign button disabled.
  const [technician, setTechnician] = useState(String(booking.id_tecnico ?? ''))
  const [motivo, setMotivo] = useTyped('motivo del cambio', '', id)
  // Shared by both changes, so while one is under way neither button can be pressed.
  const { busy, run } = useBusy<void>()
  // A fixed booking shows its date, other types their weekdays: ['Lun', 'Mié'] becomes 'Lun, Mié'.
  // A missing list gives empty text, which the dialog's description then leaves out.
  const days =
    booking.tipo_agendamiento === 'fecha_fija'
      ? booking.fecha_reserva
      : (booking.dias_semana_rango ?? []).join(', ')

  // Common path of both changes; the caller gives the address, the body and the success text.
  // Outcomes other than recorded and refused change nothing here, so the dialog stays open with
  // its choices and note.
  const send = (url: string, body: object, success: string) =>
    run(async () => {
      // Taken from the state and not from the prop, so after a refusal and a new read the next
      // request carries the new time. A booking without one sends an empty value.
      const headers = { ...byCookie(), [PAGE_MADE_AT]: booking.updated_at ?? '' }
      const outcome = await writeJson('PATCH', url, body, { success, headers })
      if (outcome.kind === 'recorded') {
        // The note is cleared before closing, and only after a recorded change, so a refusal does
        // not cost the user what was typed.
        setMotivo('')
        onActualizar()
        onClose()
      } else if (outcome.kind === 'refused') {
        // A colleague may have decided something else: the next try is made in sight of it.
        const now = await read<{ reserva?: VisitBooking }>(route('qpl.calendario.retiros.show', id)).catch(
          () => undefined,
        )
        // If the new read fails, the booking on screen stays. If it succeeds, the badge and
        // details change, but the selected state and technician are separate values and keep the
        // user's choice.
        if (now?.reserva) setBooking(now.reserva)
      }
    })
  // The label is given separately because the spinner replaces the text while busy, and the button
  // would otherwise lose its name for screen readers.
  const button = (text: string, disabled: boolean, onClick: () => void) => (
    <Button disabled={busy || disabled} aria-label={text} onClick={onClick}>
      {busy ? <LoaderCircle className="animate-spin" /> : text}
    </Button>
  )

  // The description joins just the parts that exist: 'Lun, Mié', '09:00' and '12:00' give 'Lun,
  // Mié de 09:00 a 12:00', and without an end time the last part drops out. Only closing is passed
  // on from `onOpenChange`, as opening is up to the parent.
  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => isOpen || onClose()}
      title={
        <span className="flex flex-wrap items-center gap-2">
          <CalendarDays className="size-4" aria-hidden /> Reserva #{id}
          <Badge tone={bookingStates.term(booking.estado).tone}>{booking.estado}</Badge>
        </span>
      }
      description={[days, hora_inicio && `de ${hora_inicio}`, hora_fin && `a ${hora_fin}`]
        .filter(Boolean)
        .join(' ')}
      className="phone:max-w-xl"
    >
      <div className="flex flex-col gap-4">
        <section className={PANEL}>
          <h4 className="mb-2 flex items-center gap-2 font-medium">
            <Building2 className="size-4" aria-hidden /> Comercio
          </h4>
          <Facts
            facts={[
              ['Código', booking.codigo_comercio],
              ['Nombre', booking.nombre_comercio],
              ['Dirección', booking.direccion_comercio],
              ['Contacto', booking.contacto_nombre],
              ['Teléfono', booking.telefono_contacto],
            ]}
          />
        </section>
        {id_incidente && (
          <section className={`flex items-center justify-between gap-3 ${PANEL}`}>
            <p>
              Incidente Asociado <b>#{id_incidente}</b>
            </p>
            <a
              href={`/qpl/incidentes/${id_incidente}`}
              target="_blank"
              rel="noopener noreferrer"
              className={buttonClass({ variant: 'outline', size: 'small' })}
            >
              <ExternalLink /> Ver Incidente
            </a>
          </section>
        )}
        <div className="flex flex-col gap-4 border-border border-t pt-4">
          <div className="flex items-end gap-2">
            <Field label="Cambiar Estado" className="flex-1">
              <NativeSelect
                value={estado}
                options={bookingStates.options}
                onChange={event => setEstado(event.target.value)}
              />
            </Field>
            {button('Aplicar', estado === booking.estado, () => {
              // Reached only when the selected state differs from the booking's, as the button is
              // disabled otherwise. The note goes along with the new state.
              const url = route('qpl.calendario.retiros.estado', id)
              void send(url, { estado, motivo }, 'Estado de la reserva actualizado')
            })}
          </div>
          <div className="flex items-end gap-2">
            <Field label="Asignar Técnico" className="flex-1">
              <NativeSelect
                value={technician}
                placeholder="Seleccionar técnico..."
                options={tecnicos.map(({ id, name }) => ({ value: id, label: name }))}
                onChange={event => setTechnician(event.target.value)}
              />
            </Field>
            {button('Asignar', technician === '', () => {
              const url = route('qpl.calendario.retiros.tecnico', id)
              // The select holds text, so the id is turned back into a number for the body. The
              // empty choice, which would become 0, cannot get here because the button is disabled
              // for it.
              void send(url, { id_tecnico: Number(technician) }, 'Técnico asignado')
            })}
          </div>
          <Field label="Motivo / Notas">
            <Textarea
              rows={2}
              placeholder="Opcional: motivo del cambio..."
              value={motivo}
              onChange={event => setMotivo(event.target.value)}
            />
          </Field>
        </div>
        {original && (
          <section className={PANEL}>
            <p className="text-muted-foreground text-xs">Solicitud original del cliente:</p>
            <p className="wrap-anywhere italic">"{original}"</p>
          </section>
        )}
      </div>
    </Dialog>
  )
}
