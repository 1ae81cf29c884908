/*
 * Edits an existing entry or creates a new one, depending on whether a row is given. What the user
 * typed is laid over the stored values, checked for required fields and sent inside run. Success
 * clears the typed values and waits for onSaved; a refusal is spread over the fields it names, and
 * what has no visible field goes to a toast.
 */
import { type FormEvent, useState } from 'react'
import { useTyped } from '@/offline/typed/useTyped'
import { type Catalogue, isEmpty, type Row, type Values, valuesOf } from '@/shell/catalogue/catalogue'
import { EntryInput } from '@/shell/catalogue/EntryInput'
import { editHeaders } from '@/shell/forms/edits'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf, firstComplaint } from '@/shell/forms/write'
import { Button, SubmitButton } from '@/ui/Button'
import { appToast } from '@/ui/toast'

type EntryFormProps = {
  of: Catalogue
  /** The entry to change; none for a new one. */
  row?: Row
  busy: boolean
  run: (work: () => Promise<void>) => void
  onSaved: () => Promise<void>
  onClose: () => void
}

/**
 * Both the starting point and what saving or cancelling returns to; with nothing typed, the stored
 * values show through.
 */
const NOTHING: Values = {}

export function EntryForm({ of, row, busy, run, onSaved, onClose }: EntryFormProps) {
  // The last argument differs for each entry: '/etiquetas 1' for row 1 of that list, '/etiquetas
  // nueva' for a new one.
  const [typed, setTyped, filling] = useTyped(
    'entrada de lista',
    NOTHING,
    `${of.address} ${row?.id ?? 'nueva'}`,
  )
  // Holds just the fields that were touched on top of the row's own, so changing nombre to Retail
  // leaves color as stored.
  const values: Values = { ...valuesOf(of, row), ...typed }
  const [errors, setErrors] = useState<Record<string, string>>({})
  /** The next try means what it says, whatever a colleague has changed. */
  const [isWarned, setWarned] = useState(false)
  // Judged by the current values, so a field can come and go while typing. One that is hidden
  // isn't checked as missing.
  const fields = of.fields.filter(({ shown }) => shown?.(values) ?? true)

  const save = async () => {
    const missing = fields.filter(({ name, needed }) => needed && isEmpty(values[name]))
    // The needed text is both the flag and the message. This also wipes the errors of the previous
    // try.
    setErrors(Object.fromEntries(missing.map(({ name, needed }) => [name, needed!])))
    if (missing.length > 0) return

    // An edit sends the row's updated_at along until a refusal has been shown; the next try leaves
    // it out.
    const outcome = row
      ? await judgedCall('PUT', `${of.address}/${row.id}`, {
          body: values,
          headers: editHeaders(valuesOf(of, row), values, isWarned ? undefined : row.updated_at),
        })
      : await judgedCall('POST', of.address, { body: values, filling })
    if (outcome.kind === 'recorded') {
      setTyped(NOTHING)
      appToast.success(row ? of.done.updated : of.done.created)
      return onSaved()
    }
    // Any other failure takes the warning back, so the try after it carries updated_at again.
    setWarned(outcome.kind === 'refused')
    if (outcome.kind !== 'refused') return void appToast.error(of.failed.save, complaintOf(outcome))
    const names = Object.keys(outcome.errors)
    const here = names.filter(name => fields.some(field => field.name === name))
    setErrors(Object.fromEntries(here.map(name => [name, firstComplaint(outcome.errors, name)!])))
    // With nombre visible and a refusal naming nombre and codigo_interno, the first lands under
    // its input and the second in the toast. A refusal that names no field gets the general
    // message alone.
    const elsewhere = names.find(name => !here.includes(name))
    if (elsewhere || names.length === 0)
      appToast.error(of.failed.save, elsewhere && firstComplaint(outcome.errors, elsewhere))
  }
  const submit = (event: FormEvent) => {
    event.preventDefault()
    // The gear may stand inside the form whose select it belongs to.
    event.stopPropagation()
    run(save)
  }

  return (
    <form noValidate onSubmit={submit} className="rounded-md bg-muted p-3">
      <fieldset disabled={busy} className="flex flex-col gap-3">
        {fields.map((field, place) => (
          <EntryInput
            key={field.name}
            field={field}
            id={of.ids && `${of.ids}-${field.name}`}
            value={values[field.name]}
            error={errors[field.name]}
            autoFocus={place === 0}
            onChange={value => {
              setTyped(now => ({ ...now, [field.name]: value }))
              // Drops this field's error as soon as it changes and keeps the others.
              setErrors(({ [field.name]: _, ...others }) => others)
            }}
          />
        ))}
        <div className="flex justify-end gap-2">
          <Button
            variant="outline"
            onClick={() => {
              setTyped(NOTHING)
              onClose()
            }}
          >
            Cancelar
          </Button>
          <SubmitButton busy={busy}>{row ? 'Guardar Cambios' : of.createText}</SubmitButton>
        </div>
      </fieldset>
    </form>
  )
}
