import type { FormDataType } from '@inertiajs/core'
import { type ReactNode, useState } from 'react'
import { FormDialog } from '@/shell/forms/FormDialog'
import { type FieldErrors, useWriteForm } from '@/shell/forms/useWriteForm'

type EntryForm<Fields> = {
  fields: Fields
  errors: FieldErrors<Fields>
  change: (changes: Partial<Fields>) => void
}

export type EntryDialogProps<Fields> = {
  title: string
  /** Which record it is about: what was typed for one never stands in another's form. */
  of: string
  start: Fields
  /** Changes a record in place of making one. */
  isEdit?: boolean
  changedAt?: string
  url: string
  /** Stands above the reason when it can't be saved. */
  failed: string
  /** What is wrong before anything is sent. */
  check?: (fields: Fields) => FieldErrors<Fields>
  onClose: () => void
  onSaved: () => void
  children: (form: EntryForm<Fields>) => ReactNode
}

export function EntryDialog<Fields extends FormDataType<Fields>>(props: EntryDialogProps<Fields>) {
  const {
    title,
    of,
    start,
    isEdit = false,
    changedAt,
    url,
    failed,
    check,
    onClose,
    onSaved,
    children,
  } = props
  const form = useWriteForm<Fields>(start, { of, isEdit, changedAt })
  const { fields, errors, change, sendJson, busy, reset } = form
  const [isTried, setTried] = useState(false)
  const found = (isTried && check?.(fields)) || {}
  const submit = async () => {
    setTried(true)
    if (check && Object.keys(check(fields)).length) return
    const outcome = await sendJson(isEdit ? 'PUT' : 'POST', url, { failed })
    if (outcome.kind !== 'recorded') return
    onClose()
    onSaved()
  }
  return (
    <FormDialog
      form={form}
      open
      onDismiss={onClose}
      onClose={() => {
        reset()
        onClose()
      }}
      title={title}
      submitText={isEdit ? 'Guardar' : 'Crear'}
      busy={busy}
      onSubmit={() => void submit()}
    >
      {children({ fields, errors: { ...errors, ...found }, change })}
    </FormDialog>
  )
}
