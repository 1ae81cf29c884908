/*
 * Shows the dialog that creates or edits one availability rule, and holds the two conversions at
 * its edges. ruleFields turns a stored rule, or null for a new one, into values the inputs can
 * hold, and change edits those values. On submit, send is handed ruleBody, which turns the blocked
 * days from text back into a list. A finished write runs onSave and then onClose; with another
 * outcome neither runs.
 */
import { TimeSlotPicker, Toggle } from '@/messaging/calendar/TimeSlotPicker'
import { type AvailabilityRule, weekdays } from '@/messaging/model/appointments'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Alert } from '@/ui/Alert'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'
import { WholeNumberInput } from '@/ui/WholeNumberInput'

/**
 * Starting figures of a new rule, and the fallback for a figure that a stored rule lacks. Its keys
 * also define Figure and drive figuresOf, so a key added here joins the form and the request body,
 * but gets an input only once FIGURES lists it too.
 */
const USUAL = {
  duracion_bloque_minutos: 30,
  max_citas_por_dia: 10,
  max_citas_por_bloque: 1,
  dias_anticipacion_min: 0,
  dias_anticipacion_max: 30,
}
type Figure = keyof typeof USUAL

/**
 * Fifteen half-hour starts from 09:00 to 17:30, with 12:30, 13:00 and 13:30 left out. They fill in
 * a new rule and are not applied to a stored one.
 */
const WORKING_HOURS =
  '09:00 09:30 10:00 10:30 11:00 11:30 12:00 14:00 14:30 15:00 15:30 16:00 16:30 17:00 17:30'.split(' ')

/**
 * Each inner array is one row of inputs on screen. The first name in a row serves as that row's
 * React key, so a row must not be empty and no two rows may start with the same figure.
 */
const FIGURES: [name: Figure, label: string, min: number][][] = [
  [
    ['duracion_bloque_minutos', 'Duración bloque (min)', 5],
    ['max_citas_por_dia', 'Máx citas/día', 1],
    ['max_citas_por_bloque', 'Máx citas/bloque', 1],
  ],
  [
    ['dias_anticipacion_min', 'Anticipación mín (días)', 0],
    ['dias_anticipacion_max', 'Anticipación máx (días)', 1],
  ],
]

/**
 * The || replaces zero as well as null and undefined: a stored max_citas_por_dia of 0 comes back
 * as 10. A stored dias_anticipacion_min of 0 survives only because its usual value is 0 too; with
 * a usual value of 2 it would open as 2.
 */
const figuresOf = (rule: Partial<AvailabilityRule>) =>
  Object.fromEntries(
    Object.entries(USUAL).map(([name, usual]) => [name, rule[name as Figure] || usual]),
  ) as Record<Figure, number>

/**
 * A new rule starts with the first five weekdays and the working hours. A stored rule whose lists
 * are null starts with empty lists instead, so editing it doesn't slip in days or hours that
 * nobody chose.
 */
export const ruleFields = (rule: AvailabilityRule | null) => ({
  nombre: rule?.nombre ?? '',
  dias_semana: rule ? (rule.dias_semana ?? []) : weekdays.slice(0, 5).map(({ value }): string => value),
  horarios_disponibles: rule ? (rule.horarios_disponibles ?? []) : WORKING_HOURS,
  ...figuresOf(rule ?? {}),
  fechas_bloqueadas: (rule?.fechas_bloqueadas ?? []).join(', '),
  activo: rule?.activo ?? true,
})

/** Days are typed with commas between them, and sent as a list. */
export const ruleBody = ({ fechas_bloqueadas, ...fields }: ReturnType<typeof ruleFields>) => ({
  ...fields,
  fechas_bloqueadas: fechas_bloqueadas
    .split(',')
    .map(day => day.trim())
    .filter(Boolean),
})

/** The button that was pressed stands far below. */
const showIt = (box: HTMLElement | null) => box?.scrollIntoView({ block: 'nearest' })

type AvailabilityRuleDialogProps = {
  open: boolean
  onClose: () => void
  /**
   * Null opens the form for a new rule. A rule object without an id fills in the fields, yet is
   * still sent as a new one.
   */
  disponibilidad: AvailabilityRule | null
  onSave?: () => void
}

export function AvailabilityRuleDialog(props: AvailabilityRuleDialogProps) {
  const { open, onClose, disponibilidad, onSave } = props
  // The word 'nueva' stands where a rule without an id has none to give.
  const form = useDialogForm(open, () => ruleFields(disponibilidad), {
    of: disponibilidad?.id ?? 'nueva',
    isEdit: Boolean(disponibilidad?.id),
  })
  const { fields, errors, change, send, busy } = form
  // Several fields may carry the same message. Repeats are dropped because the text is also the
  // React key of its list item.
  const complaints = [...new Set(Object.values(errors).filter(Boolean))]
  const submit = async () => {
    const options = { preserveScroll: true, data: ruleBody }
    const outcome = disponibilidad?.id
      ? await send('PUT', route('whatsapp.calendario.disponibilidad.update', disponibilidad.id), options)
      : await send('POST', route('whatsapp.calendario.disponibilidad.store'), options)
    if (!isDone(outcome)) return
    onSave?.()
    onClose()
  }
  // Works from the fields that change passes in, not from those of the last render. A day switched
  // on goes to the end of the list, so the list keeps the order of pressing, not that of the week.
  const toggle = (day: string) =>
    change(({ dias_semana: days }) => ({
      dias_semana: days.includes(day) ? days.filter(other => other !== day) : [...days, day],
    }))
  // The error box is keyed by its joined messages, so a different set of them mounts a new box and
  // showIt scrolls it into view. React also calls that ref with null on unmounting, which the
  // optional chaining in showIt absorbs.
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={disponibilidad ? 'Editar Disponibilidad' : 'Nueva Regla de Disponibilidad'}
      submitText="Guardar"
      busyText="Guardando..."
      busy={busy}
      onSubmit={() => void submit()}
      className="phone:max-w-xl"
    >
      {complaints.length > 0 && (
        <div key={complaints.join()} ref={showIt}>
          <Alert tone="error">
            Corrige los siguientes errores:
            <ul className="list-disc pl-4">
              {complaints.map(text => (
                <li key={text}>{text}</li>
              ))}
            </ul>
          </Alert>
        </div>
      )}
      <Field label="Nombre de la regla" required error={errors.nombre}>
        <Input
          required
          value={fields.nombre}
          placeholder="Ej: Horario laboral estándar"
          onChange={event => change({ nombre: event.target.value })}
        />
      </Field>
      <fieldset className="flex flex-col gap-2">
        <legend className="mb-2 font-medium text-muted-foreground text-sm">Días habilitados</legend>
        <div className="flex flex-wrap gap-1.5">
          {weekdays.map(({ value, label }) => (
            <Toggle key={value} pressed={fields.dias_semana.includes(value)} onClick={() => toggle(value)}>
              {label}
            </Toggle>
          ))}
        </div>
      </fieldset>
      <hr className="border-border" />
      <TimeSlotPicker
        label="Horarios disponibles"
        horariosSeleccionados={fields.horarios_disponibles}
        onChange={horarios_disponibles => change({ horarios_disponibles })}
      />
      <hr className="border-border" />
      {FIGURES.map(row => (
        <div key={row[0]![0]} className="flex items-end gap-3 *:flex-1">
          {row.map(([name, label, min]) => (
            <Field key={name} label={label}>
              <WholeNumberInput
                required
                min={min}
                value={fields[name]}
                usual={USUAL[name]}
                onChange={value => change({ [name]: value })}
              />
            </Field>
          ))}
        </div>
      ))}
      <Field label="Fechas bloqueadas (YYYY-MM-DD separadas por coma)">
        <Input
          value={fields.fechas_bloqueadas}
          placeholder="Ej: 2025-12-25, 2025-01-01"
          onChange={event => change({ fechas_bloqueadas: event.target.value })}
        />
      </Field>
      <SwitchField
        label="Regla activa"
        checked={fields.activo}
        onCheckedChange={activo => change({ activo })}
      />
    </FormDialog>
  )
}
