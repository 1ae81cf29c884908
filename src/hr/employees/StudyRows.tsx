/*
 * Edits the list of an employee's studies, one `StudyLine` for each row, with a button that
 * appends a blank one. The rows live in the parent. Adding, changing and removing each send it a
 * function from the current rows to the next, and `clave` says which row is meant.
 */
import { Plus, Trash2 } from 'lucide-react'
import { memo } from 'react'
import { isSentStudy, newStudy, type StudyRow, titlesFor } from '@/hr/employees/registration'
import { STUDY_LEVELS, STUDY_STATES } from '@/hr/model/employeeChoices'
import { lineErrors } from '@/shell/forms/lineErrors'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'

type Title = { id: number; nombre: string; nivel: string }
type StudyRowsProps = {
  rows: StudyRow[]
  /**
   * Takes an edit, not a finished list, so two changes made before the next draw build on each
   * other instead of the second undoing the first.
   */
  onChange: (edit: (rows: StudyRow[]) => StudyRow[]) => void
  titulosAcademicos: readonly Title[]
  errors: Record<string, string | undefined>
}

export const StudyRows = memo(function StudyRows({
  rows,
  onChange,
  titulosAcademicos,
  errors,
}: StudyRowsProps) {
  // Errors are looked up by a row's place among the rows that go out, not by its number on the
  // screen. With a blank row first and a filled one second, the filled one is 'Estudio 2' but has
  // index 0 here; the blank one gets -1.
  const sent = rows.filter(isSentStudy)
  return (
    <>
      <ul className="flex flex-col gap-4">
        {rows.map((row, index) => (
          <StudyLine
            key={row.clave}
            row={row}
            number={index + 1}
            titles={titulosAcademicos}
            errors={lineErrors(errors, 'estudios', sent.indexOf(row))}
            onRows={onChange}
          />
        ))}
      </ul>
      <Button
        variant="outline"
        className="self-start"
        onClick={() => onChange(now => [...now, newStudy(Date.now())])}
      >
        <Plus /> Agregar estudio
      </Button>
    </>
  )
})

type StudyLineProps = {
  row: StudyRow
  number: number
  titles: readonly Title[]
  errors?: Record<string, string | undefined>
  onRows: (edit: (rows: StudyRow[]) => StudyRow[]) => void
}

const StudyLine = memo(function StudyLine({ row, number, titles, errors = {}, onRows }: StudyLineProps) {
  const { clave } = row
  // Rows other than the edited one are handed back as the same objects, which lets `memo` see that
  // they didn't change. The match is on `clave`, so two rows must never share one.
  const onChange = (changes: Partial<StudyRow>) =>
    onRows(now => now.map(one => (one.clave === clave ? { ...one, ...changes } : one)))
  const onRemove = () => onRows(now => now.filter(one => one.clave !== clave))
  // `clave` is excluded because it is the row's identity and a number; everything else in a row is
  // a string, as an input needs.
  const text = (name: Exclude<keyof StudyRow, 'clave'>, label: string) => (
    <Field label={label} error={errors[name]}>
      <Input value={row[name]} onChange={event => onChange({ [name]: event.target.value })} />
    </Field>
  )
  const choice = (
    name: 'nivel' | 'id_titulo_academico' | 'estado',
    label: string,
    options: { value: string; label: string }[],
  ) => (
    <Field label={label} error={errors[name]}>
      <NativeSelect
        value={row[name]}
        placeholder="Seleccionar..."
        options={options}
        onChange={event => onChange({ [name]: event.target.value })}
      />
    </Field>
  )
  return (
    <li className="grid gap-3 rounded-md border border-border p-3 phone:grid-cols-3">
      <p className="col-span-full flex items-center justify-between font-medium">
        Estudio {number}
        <Button variant="ghost" size="icon" aria-label={`Quitar el estudio ${number}`} onClick={onRemove}>
          <Trash2 />
        </Button>
      </p>
      {choice('nivel', 'Nivel', STUDY_LEVELS)}
      {text('institucion', 'Institución')}
      {choice('id_titulo_academico', 'Título académico', titlesFor(titles, row.nivel))}
      {text('titulo_obtenido', 'Título obtenido')}
      {text('especialidad', 'Especialidad')}
      {choice('estado', 'Estado', STUDY_STATES)}
      {text('anio_inicio', 'Año de inicio')}
      {text('anio_termino', 'Año de término')}
      {text('observaciones', 'Observaciones')}
    </li>
  )
})
