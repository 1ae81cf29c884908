import { priorities } from '@/lib/priorities'
import { taskStates } from '@/projects/model/tasks'

const COLUMNS = [
  'titulo',
  'descripcion',
  'estado',
  'prioridad',
  'fecha_inicio',
  'fecha_vencimiento',
  'horas_estimadas',
] as const
type Field = (typeof COLUMNS)[number]
export type TaskCsvRow = Record<Field, string>

export const TASK_TEMPLATE = `${COLUMNS.join(',')}\nTarea de ejemplo,Descripción opcional,pendiente,media,2026-03-20,2026-03-25,4`

export const MOST_ROWS = 5000
export const MOST_BYTES = 2 * 1024 * 1024

/** `lines`: where each row stands in its file, for complaints about it. */
export type TaskRows = { rows: TaskCsvRow[]; lines: number[]; errors: string[] }
export const failedRows = (error: string): TaskRows => ({ rows: [], lines: [], errors: [error] })

/**
 * The tasks of a file, and what can't be one. Columns go by their headings; where a heading says nothing, by their place
 * in the template.
 */
export function readTaskRows([heading, ...records]: string[][]): TaskRows {
  if (!heading || records.length === 0) return failedRows('El archivo está vacío o solo tiene encabezados.')
  if (records.length > MOST_ROWS) return failedRows(`El archivo tiene más de ${MOST_ROWS} líneas.`)
  const names = heading.map(name => name.trim().toLowerCase())
  if (!names.includes('titulo')) return failedRows('El CSV debe tener columna "titulo".')
  const isField = (name: string | undefined) => COLUMNS.includes(name as Field)
  const placeOf = (field: Field, at: number) => {
    const named = names.indexOf(field)
    return named >= 0 ? named : isField(names[at]) ? -1 : at
  }
  const places = COLUMNS.map(placeOf)
  const rows: TaskCsvRow[] = []
  const lines: number[] = []
  const errors: string[] = []
  for (const [index, record] of records.entries()) {
    const read = Object.fromEntries(
      COLUMNS.map((field, at) => [field, record[places[at]!]?.trim() ?? '']),
    ) as TaskCsvRow
    if (!read.titulo) {
      errors.push(`Línea ${index + 2}: título vacío`)
      continue
    }
    lines.push(index + 2)
    rows.push({
      ...read,
      estado: taskStates.has(read.estado) ? read.estado : 'pendiente',
      prioridad: priorities.has(read.prioridad) ? read.prioridad : 'media',
    })
  }
  return { rows, lines, errors }
}

/** 4.5 counts as 4, and what begins with no number as none. */
export const wholeHours = (text: string): number => Number.parseInt(text, 10) || 0
