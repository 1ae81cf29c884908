/*
 * Defines the spreadsheet columns of an incident, each with its title and a function that reads
 * its value from a row. `incidentColumns` groups contacts and terminals by merchant code once, and
 * the value functions then look them up in those maps. The maps aren't refreshed, so the columns
 * should be built anew for each workbook.
 */
import { type CompactField, compactTitles } from '@/servicedesk/exports/compactFields'
import type { SheetColumn } from '../../core/workbooks'
import { EXPORTED, type Incident } from '../incidents/records'
import { merchantContacts } from '../merchants/records'
import { type TerminalSerial, terminalSerials } from '../serials/serials'

type IncidentColumn = SheetColumn<Incident>

/**
 * Rows keep their order within a group. A key without rows is absent, not empty, so callers need a
 * fallback.
 */
export function byKey<Row>(rows: readonly Row[], keyOf: (row: Row) => string): Map<string, Row[]> {
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const group = groups.get(keyOf(row))
    if (group) group.push(row)
    else groups.set(keyOf(row), [row])
  }
  return groups
}

/** The columns of an incident by their keys. Thousands of rows share one look at the merchants' people and terminals. */
export function incidentColumns(): Record<CompactField, IncidentColumn> {
  const contacts = byKey(merchantContacts.all(), ({ codigo_comercio }) => codigo_comercio)
  const terminals = byKey(terminalSerials.all(), ({ codigo_comercio }) => codigo_comercio)

  /** Those that somebody confirmed; until then all that stand at the merchant. */
  const serialsOf = ({ series_validadas, codigo_comercio }: Incident): Partial<TerminalSerial>[] => {
    const known = terminals.get(codigo_comercio) ?? []
    // Blank pieces vanish because `flatMap` flattens the empty array: "A1, ,B2" gives A1 and B2.
    const confirmed = (series_validadas ?? '').split(',').flatMap(serial => serial.trim() || [])
    if (!confirmed.length) return known.filter(({ retirada }) => !retirada)
    // A confirmed serial that isn't among the merchant's terminals still appears in `series`, but
    // adds nothing to `ddll`. Retired terminals are not filtered out here.
    return confirmed.map(serie => known.find(terminal => terminal.serie === serie) ?? { serie })
  }
  const listed = (texts: (string | null | undefined)[]) => texts.filter(Boolean).join(', ') || null
  const validated = ({ codigo_comercio }: Incident) =>
    (contacts.get(codigo_comercio) ?? []).filter(({ validacion }) => validacion === 'validado')

  const values: Record<CompactField, IncidentColumn['value']> = {
    ...EXPORTED,
    // These three stand after the spread, so they replace any entry of the same key in `EXPORTED`.
    series: row => listed(serialsOf(row).map(({ serie }) => serie)),
    ddll: row => listed(serialsOf(row).map(({ ddll }) => ddll)),
    contactos_validados: row =>
      listed(validated(row).map(({ contacto, telefono }) => [contacto, telefono].filter(Boolean).join(' '))),
  }
  const columns = Object.entries(values) as [CompactField, IncidentColumn['value']][]
  return Object.fromEntries(
    columns.map(([key, value]) => [key, { title: compactTitles[key], value }]),
  ) as Record<CompactField, IncidentColumn>
}
