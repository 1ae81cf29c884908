/*
 * Lists a catalogue's entries and lets the user add, edit or delete them in place. Each successful
 * change is followed by reload, which fetches the whole list, shows it and passes it to the
 * parent. Saving and deleting both go through the run and busy given from outside, so they share
 * one busy state with the dialog around them. Which form is open and which row is being asked
 * about are kept here, apart from the entries.
 */
import { Check, Pencil, Plus, Trash2, X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { call } from '@/lib/http'
import type { Catalogue, Row } from '@/shell/catalogue/catalogue'
import { EntryForm } from '@/shell/catalogue/EntryForm'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { appToast } from '@/ui/toast'

type CatalogueEntriesProps = {
  of: Catalogue
  rows: readonly Row[]
  onChange: (rows: Row[]) => void
  /** One save or deletion at a time: the whole dialog waits for it. */
  busy: boolean
  /**
   * The promise handed over covers the reload as well as the write, so the buttons stay disabled
   * until the fresh list is in.
   */
  run: (work: () => Promise<void>) => void
}

/** The list behind the gear. It asks for itself again after each change, and tells who shows it. */
export function CatalogueEntries({ of, rows, onChange, busy, run }: CatalogueEntriesProps) {
  // Remembers the last rows received, so that a new array from the parent can be told from a list
  // fetched here.
  const [given, setGiven] = useState(rows)
  const [entries, setEntries] = useState(rows)
  // Setting state while rendering makes React render again before the children see stale entries.
  // The comparison is by reference, so a new array with equal contents also replaces the list.
  // Leaving out setGiven would make this repeat without end.
  if (rows !== given) {
    setGiven(rows)
    setEntries(rows)
  }
  // Undefined means no form, 'new' a blank one, and a row the form for that row.
  const [edited, setEdited] = useState<Row | 'new'>()
  // The id of the row whose deletion awaits an answer; asking about another row moves the question
  // there.
  const [asked, setAsked] = useState<number>()

  // State and parent get the same array. A failed fetch is reported and not thrown on, so the old
  // entries stay and the callers still finish closing their form or question.
  const reload = async () => {
    try {
      const { data } = await call<{ data: Row[] }>('GET', of.address)
      setEntries(data)
      onChange(data)
    } catch {
      appToast.error(of.failed.load)
    }
  }
  const remove = async ({ id }: Row) => {
    const outcome = await judgedCall('DELETE', `${of.address}/${id}`)
    // Leaves the question standing, so the user can try again or decline.
    if (outcome.kind !== 'recorded') return void appToast.error(of.failed.remove, complaintOf(outcome))
    appToast.success(of.done.deleted)
    // A form open for the deleted row would otherwise go on editing an entry that is gone. A form
    // for another row, or a new one, stays open.
    if (edited !== 'new' && edited?.id === id) setEdited(undefined)
    await reload()
    // Cleared after the reload, so the row doesn't offer its edit and delete buttons again while
    // the old list is still showing.
    setAsked(undefined)
  }

  return (
    <div className="flex flex-col gap-4">
      {entries.length === 0 ? (
        <p className="py-6 text-center text-muted-foreground">{of.emptyText}</p>
      ) : (
        <ul className="max-h-75 divide-y divide-border overflow-y-auto border-border border-y">
          {entries.map(row => (
            <li key={row.id} className="flex min-h-11 items-center gap-2 py-1">
              {row.color && (
                <span
                  aria-hidden
                  className="size-3 shrink-0 rounded-full border border-border"
                  style={{ backgroundColor: row.color }}
                />
              )}
              <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-2 gap-y-1">
                <span className="mr-auto max-w-full truncate">
                  {row.nombre}
                  {of.detail?.(row) && <span className="ml-1.5 text-muted-foreground">{of.detail(row)}</span>}
                </span>
                {row.es_predeterminado && <Badge>Predeterminado</Badge>}
                {of.mark?.(row) && <Badge>{of.mark(row)}</Badge>}
              </div>
              {asked === row.id ? (
                <>
                  <span className="text-error-ink">¿Eliminar?</span>
                  <RowButton
                    label={`Sí, eliminar ${row.nombre}`}
                    disabled={busy}
                    onClick={() => run(() => remove(row))}
                  >
                    <Check className="text-error-ink" />
                  </RowButton>
                  <RowButton
                    label={`No eliminar ${row.nombre}`}
                    disabled={busy}
                    onClick={() => setAsked(undefined)}
                  >
                    <X />
                  </RowButton>
                </>
              ) : (
                <>
                  <RowButton label={`Editar ${row.nombre}`} disabled={busy} onClick={() => setEdited(row)}>
                    <Pencil />
                  </RowButton>
                  <RowButton
                    label={`Eliminar ${row.nombre}`}
                    disabled={busy}
                    onClick={() => setAsked(row.id)}
                  >
                    <Trash2 />
                  </RowButton>
                </>
              )}
            </li>
          ))}
        </ul>
      )}
      {edited ? (
        <EntryForm
          key={edited === 'new' ? 'new' : edited.id}
          of={of}
          row={edited === 'new' ? undefined : edited}
          busy={busy}
          run={run}
          onSaved={async () => {
            // The form stays up until the list holds the saved entry, and closes even if the
            // reload failed.
            await reload()
            setEdited(undefined)
          }}
          onClose={() => setEdited(undefined)}
        />
      ) : (
        <Button
          variant="outline"
          className="w-full"
          disabled={busy && !of.goesOn}
          onClick={() => setEdited('new')}
        >
          <Plus aria-hidden />
          {of.addText}
        </Button>
      )}
    </div>
  )
}

/**
 * The label carries the entry's name, which tells the otherwise equal icon buttons of different
 * rows apart.
 */
type RowButtonProps = { label: string; disabled: boolean; onClick: () => void; children: ReactNode }

const RowButton = ({ label, ...rest }: RowButtonProps) => (
  <Button variant="ghost" size="icon" aria-label={label} title={label} {...rest} />
)
