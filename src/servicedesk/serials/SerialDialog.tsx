import type { RequestPayload } from '@inertiajs/core'
import type { ReactNode } from 'react'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { Field, Input, NativeSelect } from '@/ui/Field'

export type SerialFields = { serie: string; modelo: string; estado: string }

type SerialDialogProps = {
  open: boolean
  onClose: () => void
  title: string
  start?: Partial<SerialFields>
  /** What it asks for besides the serial. */
  asks?: ('modelo' | 'estado')[]
  method?: 'POST' | 'PUT'
  url: string
  /** What is sent, where it isn't the fields as typed. */
  body?: (fields: SerialFields) => RequestPayload
  /** Why it can't be saved yet. */
  hindrance?: string
  /** Hears when its request begins and ends, also once the dialog was left. */
  onBusy?: (busy: boolean) => void
  /** Hears the serial as it is typed, for a check of it, whose verdict is `children`. */
  onType?: (serial: string) => void
  children?: ReactNode
}

const STATES = ['Registrada', 'Retirada', 'Instalada', 'Dañada', 'Adicional']

/** A terminal's serial, new or corrected. Each serial needs a dialog of its own, with a `key`. */
export function SerialDialog(props: SerialDialogProps) {
  const { open, onClose, title, start, asks = ['modelo'], method = 'POST', url, hindrance, onType } = props
  const { body = fields => fields } = props
  const form = useWriteForm<SerialFields>(
    { serie: '', modelo: '', estado: '', ...start },
    { of: [url, start?.serie].join(), isShown: open, isEdit: method === 'PUT' },
  )
  const { fields, errors, change } = form
  const states = [...new Set([...STATES, fields.estado])].filter(Boolean)

  const save = async () => {
    if (!fields.serie.trim() || hindrance) return
    props.onBusy?.(true)
    const outcome = await form.send(method, url, {
      data: body(fields),
      preserveScroll: true,
      queuedAs: { title: `Serie ${fields.serie}` },
    })
    props.onBusy?.(false)
    if (isDone(outcome)) onClose()
  }

  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={title}
      submitText="Guardar"
      disabled={!fields.serie.trim() || Boolean(hindrance)}
      busy={form.busy}
      onSubmit={save}
    >
      {hindrance && <Alert tone="warning">{hindrance}</Alert>}
      <Field label="Serie" required error={errors.serie}>
        <Input
          className="font-mono"
          autoCapitalize="characters"
          autoComplete="off"
          spellCheck={false}
          value={fields.serie}
          onChange={({ target }) => {
            change({ serie: target.value })
            onType?.(target.value)
          }}
        />
      </Field>
      {props.children}
      {asks.includes('modelo') && (
        <Field label="Modelo" error={errors.modelo}>
          <Input value={fields.modelo} onChange={event => change({ modelo: event.target.value })} />
        </Field>
      )}
      {asks.includes('estado') && (
        <Field label="Estado" error={errors.estado}>
          <NativeSelect
            options={states.map(state => ({ value: state, label: state }))}
            value={fields.estado}
            onChange={event => change({ estado: event.target.value })}
          />
        </Field>
      )}
    </FormDialog>
  )
}
