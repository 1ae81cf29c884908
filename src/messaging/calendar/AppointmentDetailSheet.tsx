import { CalendarDays, Pencil } from 'lucide-react'
import { formatDay } from '@/lib/format'
import {
  type Appointment,
  type AppointmentState,
  appointmentStates,
  clientOf,
  colorOfProfessional,
  nextStates,
  shortTime,
  stateOf,
} from '@/messaging/model/appointments'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { Button, type ButtonVariant } from '@/ui/Button'
import { Facts } from '@/ui/Facts'
import { Settling } from '@/ui/Settling'
import { Sheet } from '@/ui/Sheet'
import { StatusBadge } from '@/ui/StatusBadge'

const ACTIONS: Partial<Record<AppointmentState, [label: string, variant: ButtonVariant]>> = {
  confirmada: ['Confirmar', 'success'],
  completada: ['Completar', 'default'],
  no_asistio: ['No asistió', 'outline'],
  cancelada: ['Cancelar', 'destructive'],
}

type AppointmentDetailSheetProps = {
  open: boolean
  onClose: () => void
  cita: Appointment | null
  /** Gets the appointment as it is after a change of its state. */
  onSave: (cita: Appointment) => void
  /** Missing for those who only look. */
  onEdit?: () => void
}

export function AppointmentDetailSheet({ open, onClose, cita, onSave, onEdit }: AppointmentDetailSheetProps) {
  const { busy, run } = useBusy<void>()
  if (!cita) return null
  const state = stateOf(cita)
  const client = clientOf(cita)
  const { profesional } = cita
  const name = cita.profesional_nombre || profesional?.nombre_completo || profesional?.nombre

  const lead = async (estado: AppointmentState) => {
    const isEnd = estado === 'cancelada'
    const words = {
      title: '¿Cancelar la cita?',
      description: `La cita de ${client.nombre || 'este cliente'} quedará cancelada y no se podrá reactivar.`,
      confirmText: 'Cancelar la cita',
      cancelText: 'Volver',
      variant: 'destructive',
    } as const
    if (isEnd && !(await ask(words))) return
    await run(async () => {
      const url = route('whatsapp.calendario.citas.update', cita.id)
      const outcome = await writeJson<{ cita: Appointment }>(
        'PUT',
        url,
        { estado },
        { failed: 'No se pudo cambiar el estado' },
      )
      // A refusal means that the appointment isn't what it was on this screen.
      if (outcome.kind === 'recorded') onSave(outcome.data.cita)
      else if (outcome.kind === 'refused') onSave(cita)
    })
  }
  return (
    <Sheet
      side="right"
      open={open}
      onOpenChange={isOpen => isOpen || onClose()}
      title={
        <span className="flex items-center gap-2">
          <CalendarDays className="size-5 shrink-0" aria-hidden />
          Detalle de Cita
          <StatusBadge of={appointmentStates} value={state} className="ml-auto" />
        </span>
      }
      description={`${formatDay(cita.fecha)} • ${shortTime(cita.hora_inicio)} - ${shortTime(cita.hora_fin)}`}
      footer={
        <>
          <Button variant="outline" onClick={onClose}>
            Cerrar
          </Button>
          {onEdit && (
            <Button onClick={onEdit}>
              <Pencil /> Editar
            </Button>
          )}
        </>
      }
    >
      <div className="flex flex-col gap-5">
        {name && (
          <section className="flex items-center gap-3 rounded-md border border-border p-3">
            <Portrait name={profesional?.nombre || name} photo={profesional?.foto_url} of={profesional} />
            <div className="min-w-0">
              <h3 className="text-muted-foreground text-xs">Profesional</h3>
              <p className="font-medium">{name}</p>
              {profesional?.especialidad && (
                <p className="text-muted-foreground text-xs">{profesional.especialidad}</p>
              )}
            </div>
          </section>
        )}
        <section className="flex flex-col gap-2">
          <h3 className="font-semibold">Cliente</h3>
          <Facts
            facts={[
              ['Nombre', client.nombre || '—'],
              ['Teléfono', client.telefono || false],
              ['Email', client.email || false],
            ]}
          />
        </section>
        {cita.notas && (
          <section className="flex flex-col gap-1">
            <h3 className="font-semibold">Notas</h3>
            <p className="wrap-anywhere whitespace-pre-line">{cita.notas}</p>
          </section>
        )}
        {onEdit && state !== 'cancelada' && state !== 'completada' && (
          <section className="flex flex-col gap-2">
            <h3 className="font-semibold">Cambiar estado</h3>
            <Settling key={state}>
              <div className="grid grid-cols-2 gap-2">
                {nextStates[state].map(next => {
                  const [label, variant] = ACTIONS[next]!
                  return (
                    <Button key={next} variant={variant} disabled={busy} onClick={() => void lead(next)}>
                      {label}
                    </Button>
                  )
                })}
              </div>
            </Settling>
          </section>
        )}
      </div>
    </Sheet>
  )
}

type PortraitProps = { name: string; photo?: string | null; of?: { color?: string | null } | null }

/** A professional's photo, or the first letter on their colour. */
export const Portrait = ({ name, photo, of }: PortraitProps) =>
  photo ? (
    <img src={photo} alt="" className="size-10 shrink-0 rounded-full object-cover" />
  ) : (
    <span
      className="flex size-10 shrink-0 items-center justify-center rounded-full font-semibold text-white"
      style={{ background: colorOfProfessional(of) }}
      aria-hidden
    >
      {name.charAt(0).toUpperCase() || '?'}
    </span>
  )
