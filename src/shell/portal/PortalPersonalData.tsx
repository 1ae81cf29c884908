/*
 * Shows the customer's editable details in a form and sends them with PUT to the given action. The
 * values start from the user that the page passes in, and useWriteForm then holds them along with
 * errors and a possible draft, which gets a notice above the fields. The slots middle and end are
 * placed inside the form.
 */
import type { ReactNode } from 'react'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { SubmitButton } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

type Person = {
  nombre?: string | null
  apellido?: string | null
  telefono?: string | null
  cargo?: string | null
}

type PortalPersonalDataProps = {
  user: Person
  action: string
  /** The names carry a star. */
  marksRequired?: boolean
  placeholders?: { telefono?: string; cargo?: string }
  submitClass?: string
  /** Between the names and the rest, and after the rest: what can be read but not changed. */
  middle?: ReactNode
  end?: ReactNode
}

/** What customers may change of their own account. What was typed stays after it is saved. */
export function PortalPersonalData({
  user,
  action,
  marksRequired,
  placeholders = {},
  submitClass,
  middle,
  end,
}: PortalPersonalDataProps) {
  // Null or missing values become empty strings, so that the inputs are controlled from the first
  // render.
  const form = useWriteForm(
    () => ({
      nombre: user.nombre ?? '',
      apellido: user.apellido ?? '',
      telefono: user.telefono ?? '',
      cargo: user.cargo ?? '',
    }),
    { isEdit: true },
  )
  // One name serves the value, its error and the change: typing in Cargo calls form.change with
  // only { cargo: … }.
  const field = (name: keyof typeof form.fields, label: string, placeholder?: string) => (
    <Field label={label} error={form.errors[name]}>
      <Input
        value={form.fields[name]}
        placeholder={placeholder}
        onChange={event => form.change({ [name]: event.target.value })}
      />
    </Field>
  )
  // Only marks the label, as in "Nombre *"; it adds no check of its own.
  const star = marksRequired ? ' *' : ''
  return (
    <form
      className="flex flex-col gap-4"
      onSubmit={event => {
        event.preventDefault()
        void form.send('PUT', action)
      }}
    >
      {form.draft && <DraftNotice {...form.draft} />}
      <div className="grid gap-4 sm:grid-cols-2">
        {field('nombre', `Nombre${star}`)}
        {field('apellido', 'Apellido')}
      </div>
      {middle}
      <div className="grid gap-4 sm:grid-cols-2">
        {field('telefono', 'Teléfono', placeholders.telefono)}
        {field('cargo', 'Cargo', placeholders.cargo)}
      </div>
      {end}
      <SubmitButton busy={form.busy} className={submitClass}>
        Guardar Cambios
      </SubmitButton>
    </form>
  )
}
