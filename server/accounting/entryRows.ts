import type { JournalEntryRecord } from '@/accounting/model/entries'
import { type Entry, entries, journals } from './records'

/** An entry as lists show it, with its journal and without its lines. */
export function entryRow({ lineas: _, ...entry }: Entry): JournalEntryRecord {
  const journal = journals.find(entry.diario_id)
  return {
    ...entry,
    diario: journal ? { id: journal.id, codigo: journal.codigo, nombre: journal.nombre } : null,
  }
}

const byDay = (a: Entry, b: Entry) => b.fecha.localeCompare(a.fecha) || b.id - a.id

/** The newest entries of a kind, for the pages of what they belong to. */
export const recentEntries = (belongs: (entry: Entry) => boolean, most = 20) =>
  entries.where(belongs).sort(byDay).slice(0, most).map(entryRow)
