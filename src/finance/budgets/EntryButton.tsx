/*
 * Draws a gear button that opens a dialog for creating or correcting one entry of a small
 * catalogue. An `EntryKind` describes the entry: its fields drive the inputs, the checks and the
 * values alike, and its route family yields both addresses. Picking a row sets `before`, which
 * decides between PUT and POST. Once the write is recorded, the caller gets the saved row and the
 * dialog closes.
 */
import { Settings } from 'lucide-react'
import { useState } from 'react'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Entry = { id: number }

export type EntryKind<Row extends Entry> = {
  /** "Moneda", "Nueva moneda" */
  title: string
  newText: string
  /** The family of its routes. */
  routes: string
  fields: readonly {
    /**
     * Key into the row, the form's values and its errors, so the same name has to fit all three.
     */
    name: string
    label: string
    /** Said where it is empty. */
    needed?: string
    isCode?: true
    maxLength?: number
  }[]
  nameOf: (row: Row) => string
}

type EntryButtonProps<Row extends Entry> = {
  of: EntryKind<Row>
  rows: readonly Row[]
  /** `before` is the entry as it was; there is none of a new one. */
  onSaved: (saved: Row, before?: Row) => void
}

/** The gear beside a choice of a document: one entry at a time, a new one or one to be put right. */
export function EntryButton<Row extends Entry>(props: EntryButtonProps<Row>) {
  // Closing unmounts the dialog, so each opening starts with no entry picked and no check made.
  const [isOpen, setOpen] = useState(false)
  const { title } = props.of
  return (
    <>
      <Button variant="ghost" size="icon" aria-label={title} title={title} onClick={() => setOpen(true)}>
        <Settings />
      </Button>
      {isOpen && <EntryDialog {...props} onClose={() => setOpen(false)} />}
    </>
  )
}

function EntryDialog<Row extends Entry>({
  of: { title, newText, routes, fields, nameOf },
  rows,
  onSaved,
  onClose,
}: EntryButtonProps<Row> & { onClose: () => void }) {
  const [before, setBefore] = useState<Row>()
  // `Entry` declares just an `id`, hence the cast to read fields by name. Null or absent values
  // become '', while 0 becomes '0'.
  const valuesOf = (row?: Row) =>
    Object.fromEntries(
      fields.map(({ name }) => [name, String((row as Record<string, unknown> | undefined)?.[name] ?? '')]),
    )
  const form = useWriteForm<Record<string, string>>(() => valuesOf(before), {
    of: before?.id,
    isEdit: before !== undefined,
  })
  const [isChecked, setChecked] = useState(false)
  // Blanks alone count as empty, and nothing is said before a save was tried.
  const missing = (name: string, needed?: string) =>
    isChecked && !form.fields[name]?.trim() ? needed : undefined
  // The check is switched on before stopping at a gap, or the messages would stay hidden. Any
  // outcome other than 'recorded' leaves the dialog open.
  const save = async () => {
    setChecked(true)
    if (fields.some(({ name, needed }) => needed && !form.fields[name]?.trim())) return
    const outcome = await (before
      ? form.sendJson<Row>('PUT', route(`${routes}.update-inline`, before.id))
      : form.sendJson<Row>('POST', route(`${routes}.store-inline`)))
    if (outcome.kind !== 'recorded') return
    onSaved(outcome.data, before)
    onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={title}
      submitText="Guardar"
      busyText="Guardando..."
      busy={form.busy}
      checksItself
      onSubmit={() => void save()}
    >
      <Field label="Entrada">
        <NativeSelect
          value={before?.id ?? ''}
          placeholder={newText}
          options={rows.map(row => ({ value: row.id, label: nameOf(row) }))}
          onChange={({ target: { value } }) => {
            // Otherwise the entry picked next could show complaints before anybody tries to save
            // it.
            setChecked(false)
            // The value is compared as a number, so '7' finds id 7. Without a match `before` is
            // undefined, which means a new entry.
            setBefore(rows.find(({ id }) => id === Number(value)))
          }}
        />
      </Field>
      {fields.map(({ name, label, needed, isCode, maxLength }) => (
        <Field
          key={name}
          label={label}
          required={needed !== undefined}
          error={missing(name, needed) ?? form.errors[name]}
        >
          <Input
            value={form.fields[name] ?? ''}
            maxLength={maxLength}
            onChange={({ target: { value } }) =>
              form.change({ [name]: isCode ? value.toUpperCase() : value })
            }
          />
        </Field>
      ))}
    </FormDialog>
  )
}
