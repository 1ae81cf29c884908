/*
 * Creates or edits one SLA rule in a dialog, depending on whether `itemEditar` is given. `startOf`
 * turns the rule into fields, with each time split into hours and minutes as text; the inputs
 * change those fields, and `bodyOf` turns them back into what the server gets, with times in whole
 * minutes. `submit` picks the request and closes the dialog once it is done. Category and priority
 * can be chosen only for a new rule; when editing they are shown in the description and sent back
 * unchanged.
 */
import { router } from '@inertiajs/react'
import { Clock, Pause } from 'lucide-react'
import { priorities } from '@/lib/priorities'
import type { SlaRule } from '@/servicedesk/model/sla'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

export type SlaRuleFormProps = {
  open: boolean
  onClose: () => void
  /**
   * Its absence is what makes this a new rule: title, button text, request and the shown fields
   * all follow from it.
   */
  itemEditar?: SlaRule
  categorias: string[]
  prioridades: string[]
  /** From an incident's state to its name. */
  estadosPausa: Record<string, string>
}

/**
 * Kept as text, as typed, so that an input can be empty for a moment while somebody replaces its
 * number.
 */
type Time = { horas: string; minutos: string }
/**
 * Splits whole minutes for the two inputs: 135 gives "2" and "15", and 30 gives "0" and "30".
 */
const timeOf = (minutes: number): Time => ({
  horas: String(Math.floor(minutes / 60)),
  minutos: String(minutes % 60),
})
/**
 * The way back from `timeOf`: "2" and "15" give 135. An empty or unreadable part counts as 0
 * instead of making the sum NaN. Nothing is capped here, so 1 h 75 min also gives 135 and is shown
 * as 2 h 15 min the next time.
 */
const minutesOf = ({ horas, minutos }: Time) => (Number(horas) || 0) * 60 + (Number(minutos) || 0)

/**
 * The fields a form begins with. `otra_categoria` and `escribe` exist only in the form: the typed
 * category and whether it is used in place of the chosen one. A new rule starts active, at
 * priority "media", with 30 minutes to respond and 0 to resolve.
 */
const startOf = (rule?: SlaRule) => ({
  categoria: rule?.categoria ?? '',
  otra_categoria: '',
  escribe: false,
  prioridad: rule?.prioridad ?? 'media',
  minutos_respuesta: timeOf(rule?.minutos_respuesta ?? 30),
  minutos_resolucion: timeOf(rule?.minutos_resolucion ?? 0),
  estados_pausa: rule?.estados_pausa ?? [],
  activo: rule?.activo ?? true,
})

/** Give it a `key` of its own for each rule. */
export function SlaRuleForm(props: SlaRuleFormProps) {
  const { open, onClose, itemEditar: rule, categorias, prioridades, estadosPausa } = props
  // The starting values are derived from the rule that the form is mounted with, hence the need
  // for a `key`. Every new rule goes by the same name, "nueva", as it has no id yet.
  const form = useWriteForm(() => startOf(rule), {
    of: rule?.id ?? 'nueva',
    isShown: open,
    isEdit: rule !== undefined,
  })
  const { fields, errors, change } = form
  // Sends either the typed or the chosen category under the one name `categoria`, so `escribe` and
  // `otra_categoria` never leave the form. Switching between the two ways clears neither: what was
  // chosen is still there on returning to the list. When editing, `escribe` stays false, so the
  // rule's own category is sent.
  const bodyOf = (filled: ReturnType<typeof startOf>) => ({
    categoria: filled.escribe ? filled.otra_categoria : filled.categoria,
    prioridad: filled.prioridad,
    minutos_respuesta: minutesOf(filled.minutos_respuesta),
    minutos_resolucion: minutesOf(filled.minutos_resolucion),
    estados_pausa: filled.estados_pausa,
    activo: filled.activo,
  })
  // An outcome that isn't done leaves the dialog open. If the change to an existing rule was
  // refused, only `reglas` is fetched again, which brings the table behind the dialog up to date,
  // and the errors are kept so that the form can still show them. A refused new rule has no row
  // that could be out of date.
  const submit = async () => {
    const options = { data: bodyOf, preserveScroll: true, queuedAs: { title: 'Guardar una regla SLA' } }
    const outcome = rule?.id
      ? await form.send('PUT', route('qpl.sla.update', rule.id), options)
      : await form.send('POST', route('qpl.sla.store'), options)
    if (isDone(outcome)) onClose()
    // A colleague may have deleted it.
    else if (rule && outcome.kind === 'refused') router.reload({ only: ['reglas'], preserveErrors: true })
  }
  // Builds a new array each time, since the starting one may be the rule's own, which the table
  // also reads. Works from the latest fields, so two quick clicks don't undo each other. A state
  // of the rule that has no checkbox, because `estadosPausa` lacks it, is left in the list and
  // sent back.
  const pause = (state: string, isOn: boolean) =>
    change(now => ({
      estados_pausa: isOn
        ? [...now.estados_pausa, state]
        : now.estados_pausa.filter(other => other !== state),
    }))
  // The typed and the chosen category share `errors.categoria`, matching the one name under which
  // either is sent.
  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={
        <span className="flex items-center gap-2">
          <Clock className="size-4" aria-hidden />
          {rule ? 'Editar Configuración SLA' : 'Nueva Configuración SLA'}
        </span>
      }
      description={rule && `${rule.categoria}, prioridad ${priorities.label(rule.prioridad).toLowerCase()}`}
      submitText={rule ? 'Guardar Cambios' : 'Crear'}
      busyText="Guardando..."
      busy={form.busy}
      onSubmit={submit}
    >
      {!rule && (
        <div className="grid gap-4 phone:grid-cols-2">
          <div className="flex flex-col items-start gap-1">
            <Field label="Categoría" error={errors.categoria} className="w-full">
              {fields.escribe ? (
                <Input
                  placeholder="Nombre de categoría"
                  value={fields.otra_categoria}
                  onChange={event => change({ otra_categoria: event.target.value })}
                />
              ) : (
                <NativeSelect
                  placeholder="Seleccionar categoría"
                  value={fields.categoria}
                  options={categorias.map(name => ({ value: name, label: name }))}
                  onChange={event => change({ categoria: event.target.value })}
                />
              )}
            </Field>
            <Button
              variant="ghost"
              size="small"
              className="-ml-2 text-primary-ink"
              onClick={() => change({ escribe: !fields.escribe })}
            >
              {fields.escribe ? 'Usar lista existente' : 'Escribir otra categoría'}
            </Button>
          </div>
          <Field label="Prioridad" error={errors.prioridad}>
            <NativeSelect
              value={fields.prioridad}
              options={prioridades.map(key => ({ value: key, label: priorities.label(key) }))}
              onChange={event => change({ prioridad: event.target.value })}
            />
          </Field>
        </div>
      )}
      <TimeField
        label="Tiempo de Primera Respuesta"
        time={fields.minutos_respuesta}
        error={errors.minutos_respuesta}
        onChange={minutos_respuesta => change({ minutos_respuesta })}
      />
      <TimeField
        label="Tiempo de Resolución"
        time={fields.minutos_resolucion}
        error={errors.minutos_resolucion}
        onChange={minutos_resolucion => change({ minutos_resolucion })}
      />
      <fieldset className="border-border border-t pt-4">
        <legend className="sr-only">Estados que Pausan el SLA</legend>
        <p className="flex items-center gap-2 font-medium" aria-hidden>
          <Pause className="size-4" /> Estados que Pausan el SLA
        </p>
        <p className="mt-1 mb-3 text-muted-foreground text-xs">
          Cuando un incidente entre en alguno de estos estados, el conteo del SLA se pausará automáticamente.
        </p>
        <div className="grid gap-2 phone:grid-cols-2">
          {Object.entries(estadosPausa).map(([state, label]) => (
            <CheckboxField
              key={state}
              label={label}
              checked={fields.estados_pausa.includes(state)}
              onCheckedChange={isOn => pause(state, isOn)}
            />
          ))}
        </div>
        {errors.estados_pausa && (
          <p role="alert" className="text-error-ink text-xs">
            {errors.estados_pausa}
          </p>
        )}
      </fieldset>
      <div className="border-border border-t pt-4">
        <SwitchField
          label="Activo"
          description="Las configuraciones inactivas no se aplican a nuevos incidentes"
          error={errors.activo}
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      </div>
    </FormDialog>
  )
}

type TimeFieldProps = { label: string; time: Time; error?: string; onChange: (time: Time) => void }

/**
 * Two inputs for one time. Each hands back the whole `Time` with only its own part replaced, so
 * the other part isn't lost. They share one visible label, so each has an `aria-label` that adds
 * its unit.
 */
const TimeField = ({ label, time, error, onChange }: TimeFieldProps) => (
  <Field label={label} error={error}>
    <div className="flex items-center gap-2">
      <Input
        type="number"
        min={0}
        max={999}
        aria-label={`${label}: horas`}
        className="w-24"
        value={time.horas}
        onChange={event => onChange({ ...time, horas: event.target.value })}
      />
      h
      <Input
        type="number"
        min={0}
        max={59}
        aria-label={`${label}: minutos`}
        className="w-24"
        value={time.minutos}
        onChange={event => onChange({ ...time, minutos: event.target.value })}
      />
      min
    </div>
  </Field>
)
