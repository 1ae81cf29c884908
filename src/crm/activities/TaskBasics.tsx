/*
 * Draws the title, kind and priority inputs that begin a task form, and keeps no state of its own.
 * Values and errors come in through props. An edit goes out through `onChange` as an object with
 * just the changed key, so the parent has to merge it into its fields and hand them back.
 */
import { type TaskKind, taskPriorities } from '@/crm/model/tasks'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Basics = { titulo: string; tipo_tarea: string; prioridad: string }

type TaskBasicsProps = {
  fields: Basics
  errors: Partial<Record<keyof Basics, string>>
  onChange: (changes: Partial<Basics>) => void
  /**
   * Options of the kind select, chosen by the caller; the priorities come from `taskPriorities`
   * whatever the form.
   */
  kinds: { value: TaskKind; label: string }[]
  example: string
}

/** What every form of a task begins with, in a grid of two columns. */
export const TaskBasics = ({ fields, errors, onChange, kinds, example }: TaskBasicsProps) => (
  <>
    <Field label="Título" required error={errors.titulo} className="col-span-full">
      <Input
        required
        placeholder={example}
        value={fields.titulo}
        onChange={event => onChange({ titulo: event.target.value })}
      />
    </Field>
    <Field label="Tipo" error={errors.tipo_tarea}>
      <NativeSelect
        options={kinds}
        value={fields.tipo_tarea}
        onChange={event => onChange({ tipo_tarea: event.target.value })}
      />
    </Field>
    <Field label="Prioridad" error={errors.prioridad}>
      <NativeSelect
        options={taskPriorities.options}
        value={fields.prioridad}
        onChange={event => onChange({ prioridad: event.target.value })}
      />
    </Field>
  </>
)
