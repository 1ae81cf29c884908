/*
 * Lists the visit slots an incident has filled and, for those who may edit, removes one or adds
 * another through a form inside the card. Slots live in numbered fields of the incident, such as
 * `fecha_agendamiento_2` with `hora_inicio_2` and `hora_fin_2`. The card and the form read them
 * from the same `incidente` prop and never change it, so a write shows here once the prop brings
 * it. The form keeps its own draft, works out the slot, asks before a doubtful write and then
 * sends.
 */
import { X } from 'lucide-react'
import { useState } from 'react'
import { formatDay } from '@/lib/format'
import { CardAction } from '@/servicedesk/incidents/page/CardAction'
import { writeTellingAll } from '@/servicedesk/incidents/page/writeTellingAll'
import { type IncidentRecord, WINDOW_NUMBERS, type WindowNumber } from '@/servicedesk/model/incident'
import {
  formatFechaAgendamiento,
  isPastVisit,
  siguienteFechaAgendamiento,
  windowIsOver,
} from '@/servicedesk/model/incidenteFormatters'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ask } from '@/ui/ask'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'

/**
 * The first of each pair is what the form sends and what the checkbox ids are built from; the
 * second is only shown. They differ in accents as well as capitals: `miercoles` against
 * `Miércoles`.
 */
const WEEK = [
  ['lunes', 'Lunes'],
  ['martes', 'Martes'],
  ['miercoles', 'Miércoles'],
  ['jueves', 'Jueves'],
  ['viernes', 'Viernes'],
  ['sabado', 'Sábado'],
  ['domingo', 'Domingo'],
] as const

/**
 * Cuts each time to hours and minutes and copes with a missing end: `09:00:00` and `18:30:00` give
 * `09:00 – 18:30`, `09:00:00` and null give `09:00`, and two missing times give an empty text.
 */
const hours = (from: string | null | undefined, until: string | null | undefined) =>
  [from, until]
    .filter(Boolean)
    .map(time => time!.slice(0, 5))
    .join(' – ')

/** When the merchant can be visited: four times at most. */
export function VisitWindowsCard({ incidente, canEdit }: { incidente: IncidentRecord; canEdit: boolean }) {
  // While the form is open, both the button that opens it and the text for an empty card stay
  // away. Closing unmounts the form, so its chosen kind starts over next time.
  const [isOpen, setOpen] = useState(false)
  // Keeps the slots' own numbers, gaps included: with dates in 1 and 3 this is [1, 3], and the
  // rows read Fecha 1 and Fecha 3. Removing by position in the list would hit the wrong slot.
  const taken = WINDOW_NUMBERS.filter(number => incidente[`fecha_agendamiento_${number}`])

  const remove = async (number: WindowNumber) => {
    const isMeant = await ask({
      title: '¿Eliminar Fecha de Agendamiento?',
      description: `¿Está seguro de eliminar la Fecha ${number}? Esta acción no se puede deshacer.`,
      variant: 'destructive',
    })
    const url = route('qpl.incidentes.eliminar-fecha', { incidente: incidente.id, numero: number })
    // Without a yes nothing is sent. There is no form field here to show a complaint at, so each
    // one is told as a toast.
    if (isMeant) await writeTellingAll('DELETE', url, {}, { preserveScroll: true })
  }
  return (
    <Card
      title="Fechas de agendamiento"
      action={canEdit && !isOpen && <CardAction onClick={() => setOpen(true)}>Agregar fecha</CardAction>}
      empty={!taken.length && !isOpen && 'Sin fechas acordadas'}
      className="flex flex-col gap-4"
    >
      {taken.length > 0 && (
        <ul className="divide-y divide-border">
          {taken.map(number => (
            <li key={number} className="flex min-h-10 items-center gap-3">
              <span className="text-muted-foreground">Fecha {number}</span>
              <span className="font-medium tabular-nums">
                {formatFechaAgendamiento(incidente[`fecha_agendamiento_${number}`])}
              </span>
              <span className="mr-auto text-muted-foreground tabular-nums">
                {hours(incidente[`hora_inicio_${number}`], incidente[`hora_fin_${number}`])}
              </span>
              {canEdit && (
                <Button
                  variant="ghost"
                  size="icon"
                  aria-label={`Eliminar Fecha ${number}`}
                  onClick={() => void remove(number)}
                >
                  <X />
                </Button>
              )}
            </li>
          ))}
        </ul>
      )}
      {isOpen && <WindowForm incidente={incidente} onClose={() => setOpen(false)} />}
    </Card>
  )
}

const EMPTY = {
  /** Empty for the next free one, which may change while the form is open. */
  numero_fecha: '',
  fecha: '',
  dias_semana: [] as string[],
  hora_inicio: '',
  hora_fin: '',
}

/**
 * What follows the slot's number in the select. A free slot gets nothing; the date is looked at
 * first, so `windowIsOver` is asked only about a slot that holds one.
 */
function standingOf(incidente: IncidentRecord, slot: WindowNumber): string {
  if (!incidente[`fecha_agendamiento_${slot}`]) return ''
  return windowIsOver(incidente, slot) ? ' (pasada)' : ' (ocupada)'
}

function WindowForm({ incidente, onClose }: { incidente: IncidentRecord; onClose: () => void }) {
  // Kept apart from the draft because it isn't sent: which of `fecha` and `dias_semana` is filled
  // tells the two kinds apart.
  const [kind, setKind] = useState<'especifica' | 'semana'>('especifica')
  const form = useWriteForm(EMPTY)
  const { fields, errors, change } = form
  // A slot picked by hand wins. Otherwise the draft stays empty and the slot is worked out on each
  // render, so it follows a renewed incident; that is why `submit` sends this value and not the
  // draft's.
  const number = fields.numero_fecha || siguienteFechaAgendamiento(incidente)
  // One date, or at least one weekday; what was entered under the other kind doesn't count. Hours
  // may stay empty.
  const isReady = kind === 'especifica' ? fields.fecha : fields.dias_semana.length

  // Up to two questions come before the write, and a no to either leaves the draft as it was.
  // Draft and incident are those of the render that submitted, so `reemplaza` names the same value
  // that the question showed.
  const submit = async () => {
    const { fecha, dias_semana, hora_fin } = fields
    // Weekdays have no single date that could have passed, so only a specific one is checked.
    const isPast = kind === 'especifica' && isPastVisit(fecha, hora_fin)
    const question = { title: '¿Agendar una fecha que ya pasó?', description: formatDay(fecha) }
    if (isPast && !(await ask(question))) return
    const slot = Number(number) as WindowNumber
    // An empty text for a free slot. A slot whose time is over is replaced without a question, yet
    // its old value still goes along as `reemplaza`.
    const replaced = incidente[`fecha_agendamiento_${slot}`] ?? ''
    if (replaced && !windowIsOver(incidente, slot)) {
      const isMeant = await ask({
        title: `¿Reemplazar la Fecha ${number}?`,
        description: `Lo agendado para ${formatFechaAgendamiento(replaced)} se pierde.`,
        confirmText: 'Reemplazar',
      })
      if (!isMeant) return
    }
    // The keys after the spread must stay after it, as they override the draft. Whoever picks a
    // date, then switches to weekdays and ticks Monday and Thursday, sends an empty `fecha` and
    // ['lunes', 'jueves'].
    const outcome = await form.send('POST', route('qpl.incidentes.fechas-agendamiento', incidente.id), {
      preserveScroll: true,
      data: {
        ...fields,
        numero_fecha: number,
        reemplaza: replaced,
        fecha: kind === 'especifica' ? fecha : '',
        dias_semana: kind === 'especifica' ? [] : dias_semana,
      },
    })
    // After a write that failed the draft stays, so that it can be corrected and sent again.
    if (!isDone(outcome)) return
    // The page doesn't know yet of one that waits on this device: the next mustn't take its place.
    const numero_fecha = outcome.kind === 'queued' ? siguienteFechaAgendamiento(incidente, number) : ''
    // The form stays open for another date, and `kind` keeps its choice because it isn't part of
    // the draft. An empty `numero_fecha` goes back to following the incident.
    form.reset({ ...EMPTY, numero_fecha })
  }
  // Works from the draft as it is at the time of the change. Days stand in the order they were
  // ticked, not the week's: Thursday and then Monday gives ['jueves', 'lunes'].
  const toggle = (day: string, isOn: boolean) =>
    change(now => ({
      dias_semana: isOn ? [...now.dias_semana, day] : now.dias_semana.filter(other => other !== day),
    }))

  return (
    <form
      className="flex flex-col gap-3"
      onSubmit={event => {
        // Without this the browser would submit the form itself and load a page.
        event.preventDefault()
        void submit()
      }}
    >
      <div className="grid grid-cols-2 gap-3">
        <Field label="Fecha n.º" error={errors.numero_fecha}>
          <NativeSelect
            options={WINDOW_NUMBERS.map(slot => ({
              value: String(slot),
              label: `${slot}${standingOf(incidente, slot)}`,
            }))}
            value={number}
            onChange={event => change({ numero_fecha: event.target.value })}
          />
        </Field>
        <Field label="Tipo">
          <NativeSelect
            options={[
              { value: 'especifica', label: 'Fecha específica' },
              { value: 'semana', label: 'Días de la semana' },
            ]}
            value={kind}
            onChange={event => setKind(event.target.value as typeof kind)}
          />
        </Field>
      </div>
      {kind === 'especifica' ? (
        <Field label="Fecha" required error={errors.fecha}>
          <Input type="date" value={fields.fecha} onChange={event => change({ fecha: event.target.value })} />
        </Field>
      ) : (
        <fieldset className="flex flex-wrap gap-x-4 gap-y-2">
          <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Días</legend>
          {WEEK.map(([day, label]) => (
            <label key={day} htmlFor={`dia-${day}`} className="flex items-center gap-1.5 max-phone:min-h-9">
              <Checkbox
                id={`dia-${day}`}
                checked={fields.dias_semana.includes(day)}
                onCheckedChange={isOn => toggle(day, isOn)}
              />
              {label}
            </label>
          ))}
          {errors.dias_semana && <p className="w-full text-error-ink text-xs">{errors.dias_semana}</p>}
        </fieldset>
      )}
      <div className="grid grid-cols-2 gap-3">
        <Field label="Desde" error={errors.hora_inicio}>
          <Input
            type="time"
            value={fields.hora_inicio}
            onChange={event => change({ hora_inicio: event.target.value })}
          />
        </Field>
        <Field label="Hasta" error={errors.hora_fin}>
          <Input
            type="time"
            value={fields.hora_fin}
            onChange={event => change({ hora_fin: event.target.value })}
          />
        </Field>
      </div>
      <div className="flex justify-end gap-2">
        <Button variant="outline" disabled={form.busy} onClick={onClose}>
          Cerrar
        </Button>
        <SubmitButton busy={form.busy} disabled={!isReady}>
          Agregar fecha
        </SubmitButton>
      </div>
    </form>
  )
}
