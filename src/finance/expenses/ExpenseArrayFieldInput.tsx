/*
 * Edits the list of rows behind one category field: rows already taken are listed with their
 * totals and a remove button, and a draft row is typed beneath them, one ExpenseFieldInput per
 * column. The list belongs to the caller and changes through onChange, while the draft stays in
 * useTyped until `add` moves it into the list. The check before submit goes through `add` as well,
 * so a draft left in the inputs is either taken or reported as unfinished.
 */
import { Plus, Trash2 } from 'lucide-react'
import { ExpenseFieldInput, type ExpenseFieldInputProps } from '@/finance/expenses/ExpenseFieldInput'
import { type CampoAdicional, fieldLabel } from '@/finance/model/categories'
import { type Row, rowsTotal, rowTotal } from '@/finance/model/rowTotal'
import { formatNumber } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import { useTyped } from '@/offline/typed/useTyped'
import { useBeforeSubmit } from '@/shell/forms/useBeforeSubmit'
import { Button } from '@/ui/Button'
import { appToast } from '@/ui/toast'

type ExpenseArrayFieldInputProps = Omit<ExpenseFieldInputProps, 'value'> & { value: unknown }

/** Rows of one kind: the legs of a trip, the things that were bought. */
export function ExpenseArrayFieldInput(props: ExpenseArrayFieldInputProps) {
  const { field, value, onChange, error, usuarios } = props
  const columns = field.campos ?? []
  const label = fieldLabel(field)
  // A value that is no array counts as an empty list, so the spread and the map below have
  // something to work on.
  const rows = Array.isArray(value) ? (value as Row[]) : []
  // The list reads its React keys from here by position, so this has to get the same array that is
  // rendered.
  const keys = useLineKeys(rows)
  // null stands for an untouched draft; `entry` turns it into '' for each column, so the inputs
  // have a value from the start.
  const [typed, setTyped] = useTyped<Row | null>('fila de gasto', null, field.nombre)
  // Another category may ask for other columns under the same name.
  const entry: Row = Object.fromEntries(columns.map(({ nombre }) => [nombre, typed?.[nombre] ?? '']))
  const keep = (next: Row[]) => onChange(field.nombre, next)
  // Answers whether the row was taken. The check before submit needs that answer, the button
  // ignores it.
  const add = (advice?: string) => {
    // Missing means an empty string. A typed 0 passes, while a number column that nobody touched
    // is still '' and stops the row.
    const isMissing = columns.some(({ nombre, requerido }) => requerido && (entry[nombre] ?? '') === '')
    if (isMissing) {
      appToast.error('Por favor completa todos los campos requeridos', advice)
      return false
    }
    keep([...rows, entry])
    // Back to null, so `entry` is blank again. Without this a second click would add the same row
    // once more.
    setTyped(null)
    return true
  }
  // 0, false and '' do not make a draft begun: {cantidad: 0, detalle: ''} is ignored on submit,
  // {cantidad: 2, detalle: ''} goes through `add`.
  const isBegun = Object.values(entry).some(Boolean)
  const part = useBeforeSubmit<HTMLElement>(
    () => !isBegun || add(`Hay una fila a medias en ${label}: complétala, o borra lo que tiene.`),
  )
  const total = rowsTotal(rows)
  return (
    <section ref={part} className="col-span-full flex flex-col gap-3" aria-label={label}>
      <p className="font-medium text-muted-foreground text-sm">
        {label}
        {field.requerido && <span className="text-error-ink"> *</span>}
      </p>
      <ul className="flex flex-col gap-2">
        {rows.map((row, index) => (
          <li key={keys[index]} className="flex items-start gap-3 rounded-md border border-border p-3">
            <dl className="flex flex-1 flex-wrap gap-x-5 gap-y-1">
              {columns.map(column => (
                <Pair key={column.nombre} name={`${column.label || column.nombre}:`}>
                  {shownCell(column, row[column.nombre])}
                </Pair>
              ))}
              {rowTotal(row) > 0 && <Pair name="Total:">${formatNumber(rowTotal(row))}</Pair>}
            </dl>
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Quitar la fila ${index + 1} de ${label}`}
              onClick={() => keep(rows.toSpliced(index, 1))}
            >
              <Trash2 />
            </Button>
          </li>
        ))}
      </ul>
      {total > 0 && (
        <p className="flex justify-between rounded-md bg-muted p-3 font-semibold tabular-nums">
          Total General: <span>${formatNumber(total)}</span>
        </p>
      )}
      <div className="flex flex-col gap-3 rounded-md border border-border border-dashed p-3">
        <p className="font-medium">Agregar {label}</p>
        <div className="grid gap-3 phone:grid-cols-3">
          {columns.map(column => (
            <ExpenseFieldInput
              key={column.nombre}
              // A row within a row is no row: it is typed as text.
              field={column.tipo === 'array' ? { ...column, tipo: 'text' } : column}
              value={entry[column.nombre]}
              usuarios={usuarios}
              onChange={(nombre, next) => setTyped({ ...entry, [nombre]: next })}
            />
          ))}
        </div>
        <Button variant="outline" className="self-start" onClick={() => add()}>
          <Plus /> Agregar {label}
        </Button>
      </div>
      {rows.length === 0 && (
        <p className="text-muted-foreground">
          No hay {label.toLowerCase()} agregados. Completa el formulario y haz clic en "Agregar".
        </p>
      )}
      {error && (
        <p role="alert" className="text-error-ink text-xs">
          {error}
        </p>
      )}
    </section>
  )
}

/**
 * null and undefined become empty text here, since String(null) alone would print the word "null".
 */
const shownCell = ({ tipo }: CampoAdicional, value: unknown) =>
  tipo === 'number' ? formatNumber(value as number, '0') : String(value ?? '')

const Pair = ({ name, children }: { name: string; children: React.ReactNode }) => (
  <div className="flex gap-1.5">
    <dt className="text-muted-foreground">{name}</dt>
    <dd>{children}</dd>
  </div>
)
