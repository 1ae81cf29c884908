/*
 * Keeps a short catalogue inside a dialog: it lists the entries and lets them be added, edited and
 * deleted. A single form serves both new and existing entries, with `edited` telling which is
 * meant. After a successful write the list is read again, and the fresh rows reach the caller
 * through `onUpdate`, so a select outside can follow. Nothing is patched locally; what is shown
 * comes from the last reading.
 */
import { LoaderCircle, Pencil, Plus, Settings, Trash2, X } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { writeJson } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Field, Input } from '@/ui/Field'
import { Looked } from '@/ui/Looked'

type Entry = { id: number }
/**
 * A field named 'nombre' is treated apart: it takes the free width of the row, and its complaints
 * come first.
 */
type InlineField = {
  name: string
  label: string
  placeholder: string
  needed?: true
  isCode?: true
  maxLength?: number
}

type InlineManagerProps<Row extends Entry> = {
  title: string
  /** The family of its routes: `finanzas.unidades-medida` */
  routes: string
  fields: readonly InlineField[]
  emptyText: string
  /** What stands for an entry in the list. */
  children: (row: Row) => ReactNode
  /** The whole list, whenever it was read anew. */
  onUpdate?: (rows: Row[]) => void
}

/** The gear beside a select whose list is short enough to be kept on the spot: one line to write, the entries below. */
export function InlineManager<Row extends Entry>({
  title,
  routes,
  fields,
  emptyText,
  children,
  onUpdate,
}: InlineManagerProps<Row>) {
  const [isOpen, setOpen] = useState(false)
  // The entry being edited; null means that the form writes a new one.
  const [edited, setEdited] = useState<Row | null>(null)
  // Id of the entry whose deletion awaits a yes or no. Being a single id, it lets one row ask at a
  // time.
  const [asked, setAsked] = useState<number | null>(null)
  const { busy: removing, run } = useBusy()
  // No address is given until the dialog is opened, so a page with several of these needn't load
  // each list up front.
  const list = useLookup<Row[] | { data: Row[] }>(isOpen ? route(`${routes}.for-select`) : null)
  // The answer may be a bare array or one wrapped in `data`. `rows` stays undefined while there is
  // no answer.
  const rows = Array.isArray(list.data) ? list.data : list.data?.data
  // As an effect event it calls the latest `onUpdate` without being a dependency. A caller passing
  // a new function on each render therefore doesn't set off the effect again.
  const tell = useEffectEvent((known: Row[]) => onUpdate?.(known))
  // Runs when the array itself is another one, not on every render. An empty list is reported too,
  // so the caller learns that the last entry is gone.
  useEffect(() => {
    if (rows) tell(rows)
  }, [rows])

  const form = useWriteForm<Record<string, string>>(() =>
    Object.fromEntries(fields.map(({ name }) => [name, ''])),
  )
  // Moves the form to a row, or to a blank new entry with null. `edited` and the values have to
  // change together, or a save would send one entry's texts to another's address. Null columns
  // become ''.
  const begin = (row: Row | null) => {
    setEdited(row)
    form.reset(
      Object.fromEntries(
        fields.map(({ name }) => [name, String((row as Record<string, unknown> | null)?.[name] ?? '')]),
      ),
    )
  }
  // An update needs the id in its address; a new entry has none, so it goes to the store route.
  const save = async () => {
    const outcome = edited
      ? await form.sendJson('PUT', route(`${routes}.update-inline`, edited.id))
      : await form.sendJson('POST', route(`${routes}.store-inline`))
    // After a failure the form stays on the same entry, so its complaints can be shown beside what
    // was being edited.
    if (!isDone(outcome)) return
    // Returns to a blank new entry, ready for the next one to be added.
    begin(null)
    list.reload()
  }
  // Running inside `run` ties the deletion to `removing`, which disables the confirming button.
  // That flag is separate from `form.busy`, which belongs to saving.
  const remove = (id: number) =>
    run(async () => {
      // A refused deletion leaves the question open and the list as it was.
      if (!isDone(await writeJson('DELETE', route(`${routes}.destroy-inline`, id)))) return
      setAsked(null)
      // It could never be saved again.
      if (edited?.id === id) begin(null)
      list.reload()
    })
  // Blanks alone count as missing. This disables the button and is asked again on submit, so
  // neither path sends an incomplete entry.
  const isMissing = fields.some(({ name, needed }) => needed && !form.fields[name]?.trim())
  // Sorts a copy, leaving the `fields` prop untouched. For 'codigo' against 'nombre' the
  // comparison gives 1 - 0 = 1, which puts 'nombre' first; other fields keep their order. Fields
  // without an error add nothing.
  const complaints = fields
    .toSorted((one, other) => Number(other.name === 'nombre') - Number(one.name === 'nombre'))
    .flatMap(({ name }) => form.errors[name] ?? [])

  return (
    <>
      <Button variant="ghost" size="icon" aria-label={title} title={title} onClick={() => setOpen(true)}>
        <Settings />
      </Button>
      <Dialog open={isOpen} onOpenChange={setOpen} title={title}>
        <div className="flex flex-col gap-3">
          <form
            noValidate
            onSubmit={event => {
              // Stops the browser's own submission, which would load a page; `save` sends the
              // values as JSON instead.
              event.preventDefault()
              // The form of the page around it isn't meant.
              event.stopPropagation()
              if (!isMissing) void save()
            }}
            className="flex items-end gap-2"
          >
            {fields.map(({ name, label, placeholder, isCode, maxLength }, place) => (
              <Field
                key={name}
                label={label}
                className={
                  place === fields.findIndex(one => one.name === 'nombre') ? 'flex-1' : 'w-20 shrink-0'
                }
              >
                <Input
                  value={form.fields[name] ?? ''}
                  placeholder={placeholder}
                  maxLength={maxLength}
                  onChange={event =>
                    form.change({ [name]: isCode ? event.target.value.toUpperCase() : event.target.value })
                  }
                />
              </Field>
            ))}
            <Button
              type="submit"
              size="icon"
              disabled={isMissing || form.busy}
              aria-label={edited ? 'Guardar' : 'Agregar'}
            >
              {form.busy ? <LoaderCircle className="animate-spin" /> : edited ? <Pencil /> : <Plus />}
            </Button>
            {edited && (
              <Button variant="ghost" size="icon" aria-label="Dejar de editar" onClick={() => begin(null)}>
                <X />
              </Button>
            )}
          </form>
          {complaints.map(complaint => (
            <p key={complaint} role="alert" className="text-error-ink text-xs">
              {complaint}
            </p>
          ))}
          <div className="max-h-60 overflow-y-auto rounded-md border border-border">
            <Looked of={{ ...list, data: rows }}>
              {known =>
                known.length === 0 ? (
                  <p className="p-4 text-center text-muted-foreground">{emptyText}</p>
                ) : (
                  <ul className="divide-y divide-border">
                    {known.map(row => (
                      <li key={row.id} className="flex min-h-11 items-center gap-1 pr-1 pl-3">
                        <span className="min-w-0 flex-1 truncate">{children(row)}</span>
                        <Button variant="ghost" size="icon" aria-label="Editar" onClick={() => begin(row)}>
                          <Pencil />
                        </Button>
                        {asked === row.id ? (
                          <>
                            <Button
                              variant="destructive"
                              size="small"
                              disabled={removing}
                              onClick={() => void remove(row.id)}
                            >
                              Sí
                            </Button>
                            <Button variant="outline" size="small" onClick={() => setAsked(null)}>
                              No
                            </Button>
                          </>
                        ) : (
                          <Button
                            variant="ghost"
                            size="icon"
                            aria-label="Eliminar"
                            onClick={() => setAsked(row.id)}
                          >
                            <Trash2 />
                          </Button>
                        )}
                      </li>
                    ))}
                  </ul>
                )
              }
            </Looked>
          </div>
        </div>
      </Dialog>
    </>
  )
}
