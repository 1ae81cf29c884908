import type { FormEvent, ReactNode } from 'react'
import { ButtonLink, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'

type FormCardProps = {
  title: string
  onSubmit: () => void
  /** The buttons: usually a `SubmitBar`. */
  footer: ReactNode
  children: ReactNode
}

/** A form in a card, as wide as lines read well. */
export function FormCard({ title, onSubmit, footer, children }: FormCardProps) {
  const submit = (event: FormEvent) => {
    event.preventDefault()
    onSubmit()
  }
  return (
    <form onSubmit={submit} noValidate className="flex max-w-2xl flex-col gap-4">
      <Card title={title} className="flex flex-col gap-4">
        {children}
      </Card>
      {footer}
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
  return (
    <div className="flex justify-end gap-2 max-phone:flex-col-reverse">
      <ButtonLink href={cancelHref} variant="outline">
        Cancelar
      </ButtonLink>
      <SubmitButton {...submit}>{submitText}</SubmitButton>
    </div>
  )
}
