/*
 * Lets a technician agree one more visit, on a date or on days of the week, between two times. The
 * user doesn't choose the window: its number is worked out from the incident, and what already
 * stands there decides whether a warning and a question come first. Saving asks about a past date,
 * then about a replacement, and then sends; a "no" to either question leaves the form as it was.
 * The fields are emptied and the dialog closed only once isDone accepts the outcome.
 */
import { formatDay, today } from '@/lib/format'
import { VISIT_DAYS, type VisitDay, type VisitWindows, type WindowNumber } from '@/servicedesk/model/incident'
import {
  isPastVisit,
  siguienteFechaAgendamiento,
  windowIsOver,
} from '@/servicedesk/model/incidenteFormatters'
import { formatVentanaVisita } from '@/servicedesk/technician/visitTexts'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ChoiceBar } from '@/shell/visits/ChoiceBar'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input } from '@/ui/Field'

/**
 * Being a Record over VisitDay, this fails to compile when a day has no label.
 */
const DAY_LABELS: Record<VisitDay, string> = {
  lunes: 'Lunes',
  martes: 'Martes',
  miercoles: 'Miércoles',
  jueves: 'Jueves',
  viernes: 'Viernes',
  sabado: 'Sábado',
  domingo: 'Domingo',
}

/**
 * Holds the values of both kinds side by side, so changing the kind doesn't clear the other's
 * entry; save sends only the one that kind names.
 */
type Fields = {
  kind: 'especifica' | 'dias'
  fecha: string
  dias_semana: VisitDay[]
  hora_inicio: string
  hora_fin: string
}
const EMPTY: Fields = { kind: 'especifica', fecha: '', dias_semana: [], hora_inicio: '', hora_fin: '' }

type AgregarAgendamientoDialogProps = {
  open: boolean
  onClose: () => void
  /** With the windows that wait on this device, so that the next one doesn't take their place. */
  incidente: VisitWindows & { id: number }
}

/** Agrees another visit with the merchant, in the first window that is free. */
export function AgregarAgendamientoDialog({ open, onClose, incidente }: AgregarAgendamientoDialogProps) {
  const form = useWriteForm<Fields>(EMPTY, { of: incidente.id, isShown: open })
  const { fields, errors, change } = form
  // The number becomes part of field names: 2 reads fecha_agendamiento_2, hora_inicio_2 and
  // hora_fin_2. The cast isn't checked at run time, so the helper has to return the number of an
  // existing window. It is worked out on each render and so follows the incident as visits are
  // added.
  const number = Number(siguienteFechaAgendamiento(incidente)) as WindowNumber
  // Empty when the window is free. Otherwise this is the text that the warning and the question
  // show as what will be lost.
  const replaced = formatVentanaVisita(
    incidente[`fecha_agendamiento_${number}`],
    incidente[`hora_inicio_${number}`],
    incidente[`hora_fin_${number}`],
  )

  // A window whose time is over may be filled again without a warning or a question.
  const isOver = windowIsOver(incidente, number)

  const save = async () => {
    const { kind, fecha, dias_semana, hora_inicio, hora_fin } = fields
    const question = { title: '¿Agendar una fecha que ya pasó?', description: formatDay(fecha) }
    // The order of the conditions matters: the question is put only for a specific date that has
    // passed, never for days of the week. The date field's minimum keeps out earlier days but not
    // an end time that has gone by today, which is why hora_fin is passed too.
    if (kind === 'especifica' && isPastVisit(fecha, hora_fin) && !(await ask(question))) return
    // Evaluated from left to right, so the question appears only when the window is taken by a
    // visit that isn't over.
    const isSure =
      !replaced ||
      isOver ||
      (await ask({
        title: `¿Reemplazar la fecha ${number}?`,
        description: `Lo agendado para ${replaced} se pierde.`,
        confirmText: 'Reemplazar',
        variant: 'destructive',
      }))
    if (!isSure) return
    // Sends either dias_semana or fecha, never both. The date that the window held goes along as
    // reemplaza, empty if there was none. While the request waits in the queue, withQueuedData
    // reads these same names back, so renaming one here means renaming it there.
    const outcome = await form.send('POST', route('qpl.mi-panel.agregar-agendamiento', incidente.id), {
      data: {
        numero_fecha: String(number),
        hora_inicio,
        hora_fin,
        ...(kind === 'dias' ? { dias_semana } : { fecha }),
        reemplaza: incidente[`fecha_agendamiento_${number}`] ?? '',
      },
      success: 'Agendamiento agregado correctamente',
      queuedAs: { title: 'Agendamiento de una visita' },
    })
    // Any other outcome keeps the dialog open with its entries, so the technician can try again.
    if (!isDone(outcome)) return
    form.reset()
    onClose()
  }

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Agregar Fecha de Agendamiento"
      description="Programa una visita al comercio"
      submitText="Guardar"
      disabled={fields.kind === 'dias' && fields.dias_semana.length === 0}
      busy={form.busy}
      onSubmit={save}
    >
      {replaced && !isOver && (
        <Alert tone="warning">
          Las cuatro fechas están tomadas. Esta reemplazará la {number}: {replaced}.
        </Alert>
      )}
      <ChoiceBar
        label="Tipo de agendamiento"
        value={fields.kind}
        options={[
          { value: 'especifica', label: 'Fecha específica' },
          { value: 'dias', label: 'Días de la semana' },
        ]}
        onChange={kind => change({ kind })}
      />
      {fields.kind === 'especifica' ? (
        <Field label="Fecha" required error={errors.fecha}>
          <Input
            type="date"
            required
            min={today()}
            value={fields.fecha}
            onChange={event => change({ fecha: event.target.value })}
          />
        </Field>
      ) : (
        <DaysField chosen={fields.dias_semana} onChange={dias_semana => change({ dias_semana })} />
      )}
      <div className="grid grid-cols-2 gap-4">
        <Field label="Hora inicio" required error={errors.hora_inicio}>
          <Input
            type="time"
            required
            value={fields.hora_inicio}
            onChange={event => change({ hora_inicio: event.target.value })}
          />
        </Field>
        <Field label="Hora fin" required error={errors.hora_fin}>
          <Input
            type="time"
            required
            value={fields.hora_fin}
            onChange={event => change({ hora_fin: event.target.value })}
          />
        </Field>
      </div>
    </FormDialog>
  )
}

/**
 * Keeps no state: each tick hands the whole new list to the form. A ticked day goes to the end, so
 * the list follows the order of ticking: viernes and then lunes gives ['viernes', 'lunes']. The
 * asterisk enforces nothing; the dialog's submit button stays disabled while the list is empty.
 */
function DaysField({ chosen, onChange }: { chosen: VisitDay[]; onChange: (days: VisitDay[]) => void }) {
  return (
    <fieldset>
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">
        Días disponibles
        <span className="text-error-ink" aria-hidden>
          {' *'}
        </span>
      </legend>
      <div className="grid grid-cols-2 gap-x-4">
        {VISIT_DAYS.map(day => (
          // biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside
          <label key={day} className="flex min-h-8 items-center gap-2.5 max-phone:min-h-11">
            <Checkbox
              checked={chosen.includes(day)}
              onCheckedChange={isChosen =>
                onChange(isChosen ? [...chosen, day] : chosen.filter(other => other !== day))
              }
            />
            {DAY_LABELS[day]}
          </label>
        ))}
      </div>
    </fieldset>
  )
}
