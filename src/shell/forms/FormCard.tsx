import type { FormEvent, ReactNode } from 'react'
import { DraftNotice, type FoundDraft } from '@/shell/forms/DraftNotice'
import type { Waiting } from '@/shell/forms/useKeptForm'
import { WaitingFields } from '@/shell/forms/WaitingFields'
import { useWayBack } from '@/shell/lists/listAsLeft'
import { ButtonLink, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'

type FormCardProps = {
  /** Of the one card around the fields. Without it the children bring cards of their own. */
  title?: string
  onSubmit: () => void
  /** The buttons: usually a `SubmitBar`. */
  footer: ReactNode
  /** The browser itself asks for what is `required`, before anything is sent. */
  browserChecks?: boolean
  /** The page says itself when the form holds unsaved input, with `useUnsavedInput`. */
  reportsInput?: boolean
  /** Of `useWriteForm`. */
  draft?: FoundDraft
  /** Of `useWriteForm`: its fields say that they wait for the connection, and nothing is made twice. */
  waiting?: Waiting
  children: ReactNode
}

/** A form in a card or several, as wide as lines read well. It may stand inside another form's dialog. */
export function FormCard({
  title,
  onSubmit,
  footer,
  browserChecks = false,
  reportsInput = false,
  draft,
  waiting,
  children,
}: FormCardProps) {
  const submit = (event: FormEvent) => {
    event.preventDefault()
    event.stopPropagation()
    onSubmit()
  }
  return (
    <form
      onSubmit={submit}
      noValidate={!browserChecks}
      data-reports-input={reportsInput || undefined}
      className="flex max-w-2xl flex-col gap-4"
    >
      {draft && <DraftNotice {...draft} />}
      <WaitingFields of={waiting}>
        {title === undefined ? (
          children
        ) : (
          <Card title={title} className="flex flex-col gap-4">
            {children}
          </Card>
        )}
        {footer}
      </WaitingFields>
    </form>
  )
}

type SubmitBarProps = {
  cancelHref: string
  submitText: string
  busyText?: string
  busy: boolean
  disabled?: boolean
}

/** Cancel and send; on phones one above the other, the way forward on top. */
export function SubmitBar({ cancelHref, submitText, ...submit }: SubmitBarProps) {
  const wayBack = useWayBack()
  return (
    <div className="flex justify-end gap-2 max-phone:flex-col-reverse">
      <ButtonLink href={wayBack(cancelHref)} variant="outline">
        Cancelar
      </ButtonLink>
      <SubmitButton {...submit}>{submitText}</SubmitButton>
    </div>
  )
}
