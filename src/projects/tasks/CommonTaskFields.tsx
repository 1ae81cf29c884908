/*
 * Draws the inputs for the values a task shares with others, for the dialogs that create or import
 * tasks. Nothing is stored here: values come in through fields, and each control reports its own
 * key through change, leaving the merge to the form that owns the state. The people and milestone
 * fields are exported on their own because the import dialog needs just those two.
 */
import type { ReactNode } from 'react'
import { priorities } from '@/lib/priorities'
import { type AssignableUser, offered } from '@/projects/model/assignable'
import { type Milestone, shownTaskStates, taskStates } from '@/projects/model/tasks'
import type { CommonFields } from '@/projects/tasks/taskForm'
import { AmountInput } from '@/ui/AmountInput'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { MultiSelectSearch } from '@/ui/pickers/MultiSelectSearch'

/**
 * A milestone is cut down to its id and title, the two parts the select needs.
 */
export type TaskChoices = { hitos: Pick<Milestone, 'id' | 'titulo'>[]; people: AssignableUser[] }

/**
 * A caller may leave errors out, as the dialog for several tasks does: it shows one complaint for
 * the whole batch instead of a message beside each field.
 */
type CommonTaskFieldsProps = TaskChoices & {
  fields: CommonFields
  errors?: Partial<Record<string, string>>
  change: (changes: Partial<CommonFields>) => void
}

/**
 * The data-field mark carries the name of the form field, the same names the dialogs hand to
 * focusField; keep both in step. The min-w-0 lets a grid cell shrink below the width of its
 * content, so a long option does not push the columns apart.
 */
const Place = ({ name, children }: { name: string; children: ReactNode }) => (
  <div data-field={name} className="min-w-0">
    {children}
  </div>
)

type PeopleFieldProps = {
  people: AssignableUser[]
  value: number[]
  onChange: (ids: number[]) => void
  error?: string
}

/**
 * The current ids go into offered along with the people, so what is offered can depend on who is
 * chosen already. Ids travel as strings inside the picker and leave as numbers; guests carry
 * "(Inv.)" behind their name.
 */
export const PeopleField = ({ people, value, onChange, error }: PeopleFieldProps) => (
  <Place name="asignados_ids">
    <Field label="Asignados" required error={error}>
      <MultiSelectSearch
        placeholder="Elegir personas"
        options={offered(people, value).map(({ id, nombre, tipo }) => ({
          value: String(id),
          label: tipo === 'invitado' ? `${nombre} (Inv.)` : nombre,
        }))}
        value={value.map(String)}
        onValueChange={ids => onChange(ids.map(Number))}
      />
    </Field>
  </Place>
)

type MilestoneFieldProps = Pick<TaskChoices, 'hitos'> & {
  value: string
  onChange: (id: string) => void
  error?: string
}

/**
 * The id stays a string on its way out, unlike those of the people, because that is what the
 * select's event delivers.
 */
export const MilestoneField = ({ hitos, value, onChange, error }: MilestoneFieldProps) => (
  <Place name="hito_id">
    <Field label="Hito" required error={error}>
      <NativeSelect
        value={value}
        placeholder="Elegir hito"
        options={hitos.map(({ id, titulo }) => ({ value: String(id), label: titulo }))}
        onChange={event => onChange(event.target.value)}
      />
    </Field>
  </Place>
)

/** State, priority, people, milestone, days and hours: of one task, or of many at once. */
export function CommonTaskFields({ fields, errors = {}, change, hitos, people }: CommonTaskFieldsProps) {
  // Builds a select for the state or the priority. A current value missing from the options is put
  // in front of them; without that entry the browser would show some other option while the form
  // still held the old value. Once something else is chosen, the extra entry is gone on the next
  // render.
  const choice = (
    name: 'estado' | 'prioridad',
    label: string,
    options: { value: string; label: string }[],
  ) => {
    const value = fields[name]
    // A rule may have put the task into a state that nobody chooses by hand.
    const all = options.some(one => one.value === value)
      ? options
      : [{ value, label: shownTaskStates.label(value) }, ...options]
    return (
      <Place name={name}>
        <Field label={label} required error={errors[name]}>
          <NativeSelect
            value={value}
            options={all}
            onChange={event => change({ [name]: event.target.value })}
          />
        </Field>
      </Place>
    )
  }
  // A date input delivers year, month and day joined by hyphens, or an empty string once cleared,
  // and that text goes into the form without conversion.
  const day = (name: 'fecha_inicio' | 'fecha_vencimiento', label: string) => (
    <Place name={name}>
      <Field label={label} required error={errors[name]}>
        <Input type="date" value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
      </Field>
    </Place>
  )
  return (
    <div className="grid grid-cols-1 gap-4 phone:grid-cols-2">
      {choice('estado', 'Estado', taskStates.options)}
      {choice('prioridad', 'Prioridad', priorities.options)}
      <PeopleField
        people={people}
        value={fields.asignados_ids}
        error={errors.asignados_ids}
        onChange={asignados_ids => change({ asignados_ids })}
      />
      <MilestoneField
        hitos={hitos}
        value={fields.hito_id}
        error={errors.hito_id}
        onChange={hito_id => change({ hito_id })}
      />
      {day('fecha_inicio', 'Inicio')}
      {day('fecha_vencimiento', 'Vencimiento')}
      <Place name="horas_estimadas">
        <Field label="Horas estimadas" required error={errors.horas_estimadas}>
          <AmountInput
            value={fields.horas_estimadas}
            onValueChange={horas_estimadas => change({ horas_estimadas })}
          />
        </Field>
      </Place>
    </div>
  )
}
