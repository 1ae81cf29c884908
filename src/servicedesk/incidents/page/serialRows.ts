/*
 * Joins an incident's comma-separated serials with what its field tasks registered. The tasks'
 * findings are indexed first, the incident's serials are matched against that index and the
 * inventory, and findings left over become `extra`.
 */
import type { FieldTaskRecord } from '@/servicedesk/model/fieldTask'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'

export type SerialRow = {
  serie: string
  /** The field task that registered it. */
  task?: number | null
  /** Where it is on its way back. */
  estado: string
  record?: TerminalSerialRecord
}

type Tasks = Pick<FieldTaskRecord, 'numero_tarea' | 'series_registradas'>[]

/**
 * The form for comparing only: rows in `validated` show the serial as it was typed, without outer
 * spaces.
 */
const same = (serial: string) => serial.trim().toUpperCase()

/** The incident's own serials, and those that only its field tasks found. Capitals make no difference. */
export function serialRows(
  {
    series_validadas,
    inventario_series = [],
  }: Pick<IncidentRecord, 'series_validadas' | 'inventario_series'>,
  tasks: Tasks,
): { validated: SerialRow[]; extra: SerialRow[] } {
  const found = new Map<string, number | null>()
  for (const { numero_tarea, series_registradas } of tasks) {
    for (const entry of series_registradas ?? []) {
      const serial = same(typeof entry === 'string' ? entry : (entry.serie ?? ''))
      // A later task replaces an earlier one: CC3 in tasks 1 and 2 ends with 2. Blank entries are
      // skipped.
      if (serial) found.set(serial, numero_tarea)
    }
  }
  const validated = (series_validadas ?? '')
    .split(',')
    .map(serial => serial.trim())
    .filter(Boolean)
    .map(serie => {
      const record = inventario_series.find(one => same(one.serie) === same(serie))
      const wasFound = found.has(same(serie))
      // The inventory's state goes first; a task's finding decides only where there is none.
      return {
        serie,
        task: found.get(same(serie)),
        estado: record?.estado ?? (wasFound ? 'retirada' : 'pendiente'),
        record,
      }
    })
  const known = new Set(validated.map(({ serie }) => same(serie)))
  // These rows show the upper-case key, and no inventory record is looked up for them.
  const extra = [...found].flatMap(([serie, task]) =>
    known.has(serie) ? [] : [{ serie, task, estado: 'retirada' }],
  )
  return { validated, extra }
}
