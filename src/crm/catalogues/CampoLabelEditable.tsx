/*
 * Shows a field's label with a pencil beside it, and turns into a small editor when the pencil is
 * pressed. One piece of state, `text`, decides between the two: null is the plain label, a string
 * is the draft being typed. `confirm` checks the draft, sends it to the server and tells the
 * parent only once it is recorded. The label on screen comes from the prop, so the parent has to
 * take up the new name.
 */
import { Check, LoaderCircle, Pencil, X } from 'lucide-react'
import { useState } from 'react'
import type { CampoKey } from '@/crm/model/catalogues'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { complaintOf } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Input } from '@/ui/Field'
import { appToast } from '@/ui/toast'

type CampoLabelEditableProps = {
  campoKey: CampoKey
  label: string
  onLabelChange: (key: CampoKey, label: string) => void
  /** The id of the control that the label belongs to. */
  htmlFor: string
  required?: boolean
  disabled?: boolean
}

/** The label of a field that the company may call as it likes. It never sends the form that it stands in. */
export function CampoLabelEditable(props: CampoLabelEditableProps) {
  const { campoKey, label, onLabelChange, htmlFor, required, disabled } = props
  // An empty string still means editing, so compare with null and not by truthiness.
  const [text, setText] = useState<string | null>(null)
  const { busy, run } = useBusy<void>()

  const confirm = () => {
    // Outer spaces are cut before both checks: " Rubro " counts as unchanged when the label is
    // "Rubro".
    const next = text?.trim() ?? ''
    if (!next) return appToast.error('El nombre no puede estar vacío')
    // An unchanged name closes the editor without a request.
    if (next === label) return setText(null)
    void run(async () => {
      // Sends only this field's label, under its own key.
      const body = { labels: { [campoKey]: next } }
      const outcome = await judgedCall('PUT', '/api/v1/crm/campo-labels', { body })
      // On failure the editor stays open with the draft in it, so that it can be sent again.
      if (outcome.kind !== 'recorded')
        return void appToast.error('Error al guardar el nombre del campo', complaintOf(outcome))
      onLabelChange(campoKey, next)
      setText(null)
    })
  }

  if (text === null)
    return (
      <span className="flex min-h-7 items-center gap-1">
        <label htmlFor={htmlFor} className="font-medium text-muted-foreground text-sm">
          {label}
          {required && <span className="text-error-ink"> *</span>}
        </label>
        {!disabled && (
          <button
            type="button"
            title={`Renombrar "${label}"`}
            aria-label={`Renombrar "${label}"`}
            className="rounded-sm p-1 text-muted-foreground hover:text-foreground max-phone:p-2.5"
            onClick={() => setText(label)}
          >
            <Pencil className="size-3.5" aria-hidden />
          </button>
        )}
      </span>
    )
  return (
    <span className="flex items-center gap-1">
      <Input
        autoFocus
        aria-label={`Nuevo nombre de "${label}"`}
        maxLength={100}
        disabled={busy}
        value={text}
        onChange={event => setText(event.target.value)}
        onKeyDown={event => {
          if (event.key !== 'Enter' && event.key !== 'Escape') return
          // Without this, Enter would submit the form around the input.
          event.preventDefault()
          // Keeps both keys from handlers further up, which might act on Enter or Escape
          // themselves.
          event.stopPropagation()
          if (event.key === 'Enter') confirm()
          else setText(null)
        }}
      />
      <Button variant="ghost" size="icon" aria-label="Guardar nombre" disabled={busy} onClick={confirm}>
        {busy ? <LoaderCircle className="animate-spin" /> : <Check />}
      </Button>
      <Button variant="ghost" size="icon" aria-label="Cancelar" disabled={busy} onClick={() => setText(null)}>
        <X />
      </Button>
    </span>
  )
}
