import { type ReactNode, useState } from 'react'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Field, Textarea } from '@/ui/Field'

type ReasonDialogProps = {
  open: boolean
  onClose: () => void
  title: ReactNode
  description?: ReactNode
  /** Names the field: "Motivo del rechazo". */
  label: string
  /** Which record it is about, where the page has several. */
  of?: string | number
  placeholder?: string
  /** What the field says when it was left empty; without it a reason is optional. */
  missing?: string
  error?: string
  submitText: string
  /** Where "Cancelar" could be taken for the thing itself. */
  backText?: string
  busyText: string
  busy: boolean
  variant?: 'default' | 'destructive'
  /** True when it is done: the dialog closes and forgets the reason. Otherwise both stay. */
  onSubmit: (reason: string) => Promise<boolean>
}

const reasons = keptInput('motivo', '')

/** Asks why, before something that somebody else will want explained. */
export function ReasonDialog({
  open,
  onClose,
  title,
  description,
  label,
  of,
  placeholder,
  missing,
  error,
  submitText,
  backText = 'Cancelar',
  busyText,
  busy,
  variant = 'destructive',
  onSubmit,
}: ReasonDialogProps) {
  const key = open ? [location.pathname, label, of].join(' ') : ''
  const reason = useKeptInput(reasons, key)
  const [isMissing, setMissing] = useState(false)
  const close = () => {
    reasons.change(key, '')
    setMissing(false)
    onClose()
  }
  const submit = async () => {
    const given = reason.trim()
    if (!given && missing) return setMissing(true)
    if (await onSubmit(given)) close()
  }
  return (
    <FormDialog
      open={open}
      onClose={close}
      title={title}
      description={description}
      submitText={submitText}
      cancelText={backText}
      busyText={busyText}
      busy={busy}
      look={{ variant }}
      checksItself
      onSubmit={submit}
    >
      <Field label={label} required={missing !== undefined} error={isMissing ? missing : error}>
        <Textarea
          value={reason}
          placeholder={placeholder}
          onChange={event => {
            reasons.change(key, event.target.value)
            setMissing(false)
          }}
        />
      </Field>
    </FormDialog>
  )
}
