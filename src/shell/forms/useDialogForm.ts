import type { FormDataType } from '@inertiajs/core'
import { useState } from 'react'
import { useWriteForm, type WriteFormOptions } from '@/shell/forms/useWriteForm'

/**
 * `useWriteForm` for a dialog about a record that others change too: each opening begins with the record's present
 * values, so that an old choice never takes back what a colleague decided. What was typed and not sent stays.
 */
export function useDialogForm<Fields extends FormDataType<Fields>>(
  open: boolean,
  present: () => Fields,
  options?: Omit<WriteFormOptions, 'isShown'>,
) {
  const form = useWriteForm<Fields>(present, { ...options, isShown: open })
  const [wasOpen, setWasOpen] = useState(open)
  if (open !== wasOpen) {
    setWasOpen(open)
    if (open && !form.changed) form.reset(present())
  }
  return form
}
