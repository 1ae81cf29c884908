/*
 * Shows one refused record as a card with the reason for its refusal and a form to correct it or
 * give it up. Edits gather in a sparse object of changes, held by `useTyped`, while the record
 * itself stays untouched: an input shows the change if there is one, else the record's value.
 * Submitting hands the changes to `onCorrect`; discarding asks first and then calls `onDiscard`.
 * Both go through `run`, which keeps the buttons busy until the promise settles.
 */
import { Send, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { fieldLabel } from '@/offline/conflicts/fieldLabel'
import { ownNames, recordName } from '@/offline/conflicts/recordFields'
import { tableLabel } from '@/offline/conflicts/tableLabels'
import type { Refused } from '@/offline/conflicts/useRefused'
import type { Row } from '@/offline/store/values'
import { useTyped } from '@/offline/typed/useTyped'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'

type RefusedCardProps = {
  refused: Refused
  /**
   * Gets just the edited fields, which may be none, and not the whole record.
   */
  onCorrect: (changes: Row) => Promise<void>
  onDiscard: () => Promise<void>
}

/**
 * The same object serves all cards and renders, so it must not be mutated: edits go into copies.
 */
const NO_CHANGES: Row = {}

/** A change that the server didn't take: why, and its fields to put right. */
export function RefusedCard({ refused: { table, record }, onCorrect, onDiscard }: RefusedCardProps) {
  // The key joins table and record id, so equal ids in two tables still give different keys.
  const [changes, setChanges] = useTyped('corrección', NO_CHANGES, `${table}/${record.id}`)
  const [isBusy, setBusy] = useState(false)
  const name = recordName(record)
  const isDeletion = Boolean(record._deleted)
  // Objects and arrays can't be edited as text and are left out. The type of null is 'object' too,
  // so it is let back in: an empty field may be the one to fill.
  const fields = ownNames(record).filter(field => typeof record[field] !== 'object' || record[field] === null)
  // Judged by the record and not by the changes, so a field doesn't leave the folded part while
  // someone types in it. 0 and false count as filled.
  const filled = fields.filter(field => record[field] !== null && record[field] !== '')

  // Takes a promise that is already running. The busy flag is cleared after a failure too, and the
  // rejection goes on to the caller.
  const run = async (work: Promise<void>) => {
    setBusy(true)
    await work.finally(() => setBusy(false))
  }
  const discard = async () => {
    const sure = await ask({
      title: '¿Descartar este cambio?',
      description: record._created_offline
        ? 'El registro existe solo en este dispositivo y se perderá.'
        : 'El registro volverá a quedar como está en el servidor.',
      confirmText: 'Descartar',
      variant: 'destructive',
    })
    if (sure) await run(onDiscard())
  }
  // With `??` a field that was emptied to '' or set to 0 keeps that change; `||` would bring back
  // the record's value.
  const input = (field: string) => (
    <RecordField
      key={field}
      name={field}
      value={changes[field] ?? record[field]}
      onChange={value => setChanges({ ...changes, [field]: value })}
    />
  )
  return (
    <article className="card">
      <header className="flex items-start justify-between gap-3 border-border border-b px-4 py-3">
        <h3 className="min-w-0 break-words font-semibold">
          {tableLabel(table)}
          {name && ` · ${name}`}
        </h3>
        <Badge tone="error" className="shrink-0">
          {isDeletion ? 'Eliminación rechazada' : 'Rechazado'}
        </Badge>
      </header>
      <form
        className="flex flex-col gap-4 p-4"
        onSubmit={event => {
          event.preventDefault()
          // The edits are let go once the correction has succeeded; after a rejection they stay
          // for another try.
          void run(onCorrect(changes).then(() => setChanges(NO_CHANGES)))
        }}
      >
        <Alert tone="error">{record._refusal}</Alert>
        {!isDeletion && (
          <>
            <Fields>{filled.map(input)}</Fields>
            {filled.length < fields.length && (
              <details>
                <summary className="cursor-pointer font-medium text-muted-foreground">
                  Completar otros campos
                </summary>
                <Fields className="mt-3">{fields.filter(field => !filled.includes(field)).map(input)}</Fields>
              </details>
            )}
          </>
        )}
        <footer className="flex justify-end gap-2 max-phone:flex-col-reverse">
          <Button variant="outline" disabled={isBusy} onClick={discard}>
            <Trash2 />
            Descartar
          </Button>
          <SubmitButton busy={isBusy} busyText="Enviando...">
            <Send />
            Enviar de nuevo
          </SubmitButton>
        </footer>
      </form>
    </article>
  )
}

const Fields = ({ className = '', children }: { className?: string; children: ReactNode }) => (
  <div className={`grid gap-4 phone:grid-cols-2 ${className}`}>{children}</div>
)

type RecordFieldProps = { name: string; value: unknown; onChange: (value: unknown) => void }

function RecordField({ name, value, onChange }: RecordFieldProps) {
  const text = value === null || value === undefined ? '' : String(value)
  // 60 characters still get the single line, 61 the text area. The words match anywhere in the
  // field's name.
  const isLong = text.length > 60 || /descripcion|observacion|nota/.test(name)
  // A number stays a number: where 12 stood, typing 15 passes on 15 and not '15'. An emptied input
  // passes on '', because Number('') would make it 0.
  const change = ({ target }: { target: { value: string } }) =>
    onChange(typeof value === 'number' && target.value !== '' ? Number(target.value) : target.value)
  return (
    <Field label={fieldLabel(name)} className={isLong ? 'phone:col-span-2' : ''}>
      {isLong ? (
        <Textarea value={text} onChange={change} />
      ) : (
        <Input
          type={typeof value === 'number' ? 'number' : 'text'}
          step="any"
          value={text}
          onChange={change}
        />
      )}
    </Field>
  )
}
