/*
 * Edits the documents that go in with a new employee file: one block per row, and a button that
 * adds another. It keeps no rows of its own; each change goes up as a function from the present
 * rows to the next ones. A row is known by its `clave`, for React's keys and for edits alike,
 * while its place in the list only gives the number on screen.
 */
import { Plus, Trash2 } from 'lucide-react'
import { memo } from 'react'
import { type DocumentRow, isSentDocument, mustExpire, newDocument } from '@/hr/employees/registration'
import { FilesField } from '@/shell/files/FilesField'
import { lineErrors } from '@/shell/forms/lineErrors'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Kind = { id: number; nombre: string; requiere_vencimiento?: boolean }
type DocumentRowsProps = {
  rows: DocumentRow[]
  /**
   * Takes an edit rather than a finished list, so a line needs no copy of the rows and the parent
   * can pass the same function on each draw, which `memo` depends on.
   */
  onChange: (edit: (rows: DocumentRow[]) => DocumentRow[]) => void
  tiposDocumento: readonly Kind[]
  errors: Record<string, string | undefined>
}

export const DocumentRows = memo(function DocumentRows({
  rows,
  onChange,
  tiposDocumento,
  errors,
}: DocumentRowsProps) {
  // Errors are looked up by place among the rows that are sent, not among those on screen. If the
  // first of three rows isn't sent, the second is at 0 here and gets the errors for 0. An unsent
  // row gets -1.
  const sent = rows.filter(isSentDocument)
  return (
    <>
      <ul className="flex flex-col gap-4">
        {rows.map((row, index) => (
          <DocumentLine
            key={row.clave}
            row={row}
            number={index + 1}
            kinds={tiposDocumento}
            errors={lineErrors(errors, 'documentos', sent.indexOf(row))}
            onRows={onChange}
          />
        ))}
      </ul>
      <Button
        variant="outline"
        className="self-start"
        onClick={() => onChange(now => [...now, newDocument(Date.now())])}
      >
        <Plus /> Agregar documento
      </Button>
    </>
  )
})

type DocumentLineProps = {
  row: DocumentRow
  number: number
  kinds: readonly Kind[]
  errors?: Record<string, string | undefined>
  onRows: (edit: (rows: DocumentRow[]) => DocumentRow[]) => void
}

const DocumentLine = memo(function DocumentLine({
  row,
  number,
  kinds,
  errors = {},
  onRows,
}: DocumentLineProps) {
  const { clave } = row
  // Only the row with this `clave` becomes a new object. The others stay the very same ones, so
  // their `row` prop gives `memo` no reason to draw them again.
  const onChange = (changes: Partial<DocumentRow>) =>
    onRows(now => now.map(one => (one.clave === clave ? { ...one, ...changes } : one)))
  // The numbers on screen close up afterwards: with the first of three gone, the other two become
  // 1 and 2, each keeping its `clave` and so its inputs.
  const onRemove = () => onRows(now => now.filter(one => one.clave !== clave))
  // A function called while drawing, not a component: a component declared here would be a new
  // type on each draw, and its input would lose the focus at every key. Only the expiry date
  // passes `required`, which follows the chosen type.
  const input = (
    name: 'fecha_documento' | 'fecha_vencimiento' | 'observaciones',
    label: string,
    required = false,
  ) => (
    <Field label={label} required={required} error={errors[name]}>
      <Input
        type={name === 'observaciones' ? 'text' : 'date'}
        value={row[name]}
        onChange={event => onChange({ [name]: event.target.value })}
      />
    </Field>
  )
  return (
    <li className="grid gap-3 rounded-md border border-border p-3 phone:grid-cols-2">
      <p className="col-span-full flex items-center justify-between font-medium">
        Documento {number}
        <Button variant="ghost" size="icon" aria-label={`Quitar el documento ${number}`} onClick={onRemove}>
          <Trash2 />
        </Button>
      </p>
      <FilesField
        label="Archivo"
        accept=".pdf,.jpg,.jpeg,.png,.webp"
        maxMB={10}
        most={1}
        files={row.archivo ? [row.archivo] : []}
        error={errors.archivo}
        onChange={([archivo = null]) => onChange({ archivo })}
      />
      <div className="flex flex-col gap-3">
        <Field label="Tipo de documento" required error={errors.id_tipo_documento}>
          <NativeSelect
            value={row.id_tipo_documento}
            placeholder="Seleccionar..."
            options={kinds.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
            onChange={event => onChange({ id_tipo_documento: event.target.value })}
          />
        </Field>
        {input('fecha_documento', 'Fecha del documento')}
        {input('fecha_vencimiento', 'Vencimiento', mustExpire(kinds, row.id_tipo_documento))}
        {input('observaciones', 'Observaciones')}
      </div>
    </li>
  )
})
