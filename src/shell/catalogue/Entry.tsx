/*
 * Shows one catalogue row that is either at rest, open for editing or asking whether to delete it.
 * The catalogue decides what is offered: the edit button needs its update function and the delete
 * button its destroy function, and both turn the row's id into an address. Deletion sends its own
 * request and keeps its own busy state and complaint, so a failure in one row leaves the others as
 * they are. Success is passed up through onDone.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { type Catalogue, nameOf, type Row } from '@/shell/catalogue/catalogue'
import { EntryForm } from '@/shell/catalogue/EntryForm'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { complaintOf } from '@/shell/forms/write'
import { Button, SubmitButton } from '@/ui/Button'

type EntryProps = { of: Catalogue; row: Row; onDone: () => void }

/** A row of the list. Its form, its question and what the server says against either stand in the row itself. */
export function Entry({ of, row, onDone }: EntryProps) {
  // One state for both, so the form and the question can't be open together; undefined is the row
  // at rest.
  const [opened, setOpened] = useState<'form' | 'question'>()
  const close = () => setOpened(undefined)
  const name = nameOf(of, row)
  // The first field of kind color names the property that holds the dot's colour. A catalogue
  // without such a field gets no dot.
  const color = of.fields.find(({ kind }) => kind === 'color')
  const { update, destroy } = of

  // The form takes the place of the whole row, whereas the question is added below it.
  if (opened === 'form' && update)
    return (
      <li className="py-2">
        <EntryForm of={of} row={row} method="PUT" address={update(row.id)} onDone={onDone} onClose={close} />
      </li>
    )
  return (
    <li className="py-1">
      <div className="flex items-center gap-2">
        {color && (
          <span
            className="size-3 shrink-0 rounded-full border border-border"
            style={{ backgroundColor: String(row[color.name] ?? '') }}
            aria-hidden
          />
        )}
        <span className="min-w-0 flex-1 truncate">{name}</span>
        {update && (
          <RowButton label={`Editar ${name}`} onClick={() => setOpened('form')}>
            <Pencil />
          </RowButton>
        )}
        {destroy && (
          <RowButton label={`Eliminar ${name}`} onClick={() => setOpened('question')}>
            <Trash2 />
          </RowButton>
        )}
      </div>
      {opened === 'question' && destroy && (
        <Deletion
          address={destroy(row.id)}
          text={of.deletionText?.(row) ?? 'No se puede deshacer.'}
          onDone={onDone}
          onClose={close}
        />
      )}
    </li>
  )
}

/**
 * The text follows the question until a failure replaces both.
 */
type DeletionProps = { address: string; text: string; onDone: () => void; onClose: () => void }

function Deletion({ address, text, onDone, onClose }: DeletionProps) {
  // Undefined until an attempt fails. From then on the message stands in place of the question, is
  // announced as an alert, and the buttons read Cerrar and Reintentar.
  const [complaint, setComplaint] = useState<string>()
  const { busy, run } = useBusy<void>()
  const remove = async () => {
    const outcome = await judgedCall('DELETE', address)
    // Nothing is closed here: what becomes of the row is left to onDone.
    if (outcome.kind === 'recorded') return onDone()
    // A retry doesn't clear the old complaint first, so it stays readable until the next outcome.
    setComplaint(complaintOf(outcome))
  }
  return (
    <div className="mb-1 flex flex-wrap items-center gap-2 rounded-md bg-muted px-3 py-2">
      <p role={complaint ? 'alert' : undefined} className={complaint ? 'flex-1 text-error-ink' : 'flex-1'}>
        {complaint ?? `¿Eliminar? ${text}`}
      </p>
      <Button variant="outline" size="small" disabled={busy} onClick={onClose}>
        {complaint ? 'Cerrar' : 'Cancelar'}
      </Button>
      <SubmitButton
        type="button"
        variant="destructive"
        size="small"
        busy={busy}
        busyText="Eliminando..."
        onClick={() => run(remove)}
      >
        {complaint ? 'Reintentar' : 'Eliminar'}
      </SubmitButton>
    </div>
  )
}

function RowButton({
  label,
  onClick,
  children,
}: {
  label: string
  onClick: () => void
  children: ReactNode
}) {
  return (
    <Button variant="ghost" size="icon" aria-label={label} title={label} onClick={onClick}>
      {children}
    </Button>
  )
}
