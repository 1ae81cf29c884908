import { type FormEvent, useState } from 'react'
import type { Catalogue, Row } from '@/shell/catalogue/catalogue'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { complaintOf, firstComplaint } from '@/shell/forms/write'
import { Button, SubmitButton } from '@/ui/Button'
import { ColorField } from '@/ui/ColorField'
import { Field, Input } from '@/ui/Field'

type EntryFormProps = {
  of: Catalogue
  /** The entry to change; none for a new one. */
  row?: Row
  method: 'POST' | 'PUT'
  address: string
  onDone: () => void
  onClose: () => void
}

export function EntryForm({ of, row, method, address, onDone, onClose }: EntryFormProps) {
  const [texts, setTexts] = useState<Record<string, string>>(() =>
    Object.fromEntries(of.fields.map(({ name }) => [name, String(row?.[name] ?? '')])),
  )
  const [errors, setErrors] = useState<Record<string, string>>({})
  const { busy, run } = useBusy<void>()
  const [first] = of.fields

  const change = (name: string, text: string) => {
    setTexts(now => ({ ...now, [name]: text }))
    setErrors({})
  }
  const save = async () => {
    const outcome = await judgedCall(method, address, { body: texts })
    if (outcome.kind === 'recorded') {
      onDone()
      return onClose()
    }
    const complaints = outcome.kind === 'refused' ? outcome.errors : {}
    const known = of.fields.filter(({ name }) => name in complaints)
    // What belongs to no field stands at the first one, where the eyes are.
    setErrors(
      known.length
        ? Object.fromEntries(known.map(({ name }) => [name, firstComplaint(complaints, name)!]))
        : { [first.name]: complaintOf(outcome) },
    )
  }
  const submit = (event: FormEvent) => {
    event.preventDefault()
    // The list may stand inside the form whose select it belongs to.
    event.stopPropagation()
    void run(save)
  }
  return (
    <form noValidate onSubmit={submit} className="flex flex-col gap-3 rounded-md bg-muted p-3">
      {of.fields.map(({ name, label, kind = 'text', placeholder, swatches }) => {
        const field = { label, error: errors[name] }
        if (kind === 'color')
          return (
            <ColorField
              key={name}
              {...field}
              swatches={swatches}
              value={texts[name] ?? ''}
              onChange={color => change(name, color)}
            />
          )
        return (
          <Field key={name} {...field}>
            <Input
              autoFocus={name === first.name}
              placeholder={placeholder}
              value={texts[name] ?? ''}
              onChange={event => change(name, event.target.value)}
            />
          </Field>
        )
      })}
      <div className="flex justify-end gap-2">
        <Button variant="outline" size="small" disabled={busy} onClick={onClose}>
          Cancelar
        </Button>
        <SubmitButton size="small" busy={busy} disabled={!texts[first.name]?.trim()}>
          Guardar
        </SubmitButton>
      </div>
    </form>
  )
}
