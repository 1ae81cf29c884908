import { type CompactField, compactTitles } from '@/servicedesk/exports/compactFields'
import { nameOf } from '@/servicedesk/model/address'
import { type IncidentRecord, merchantAddress, WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import { formatEstadoIncidente, formatFechaAgendamiento } from '@/servicedesk/model/incidenteFormatters'
import { getEstadoTecnicoLabel } from '@/servicedesk/model/QPLEstados'
import { users } from '../../core/staff'
import type { SheetColumn } from '../../core/workbooks'
import type { Incident } from '../incidents/records'
import { merchantContacts } from '../merchants/records'
import { type TerminalSerial, terminalSerials } from '../serials/serials'

type IncidentColumn = SheetColumn<Incident>

const PRIORITIES = { baja: 'Baja', media: 'Media', alta: 'Alta', critica: 'Crítica' }

export const personName = (id: number | null | undefined): string | null => {
  const person = users.find(id)
  return person ? `${person.nombre} ${person.apellido}` : null
}

/** "Lu - Mi, 10:00 a 13:00": the latest of the agreed times. */
export function agreedVisit(incident: IncidentRecord): string | null {
  const window = WINDOW_NUMBERS.findLast(number => incident[`fecha_agendamiento_${number}`])
  if (!window) return null
  const hours = [incident[`hora_inicio_${window}`], incident[`hora_fin_${window}`]]
  const day = formatFechaAgendamiento(incident[`fecha_agendamiento_${window}`])
  const span = hours.flatMap(hour => hour?.slice(0, 5) ?? []).join(' a ')
  return [day, span].filter(Boolean).join(', ')
}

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
    const confirmed = (series_validadas ?? '').split(',').flatMap(serial => serial.trim() || [])
    if (!confirmed.length) return known.filter(({ retirada }) => !retirada)
    return confirmed.map(serie => known.find(terminal => terminal.serie === serie) ?? { serie })
  }
  const listed = (texts: (string | null | undefined)[]) => texts.filter(Boolean).join(', ') || null
  const validated = ({ codigo_comercio }: Incident) =>
    (contacts.get(codigo_comercio) ?? []).filter(({ validacion }) => validacion === 'validado')

  const values: Record<CompactField, IncidentColumn['value']> = {
    incidente: row => row.incidente,
    numeros_qpl: row =>
      listed(row.numeros_qpl?.map(({ numero_qpl }) => numero_qpl) ?? []) ?? row.ticket_qpl_interno,
    estado: row => formatEstadoIncidente(row.estado, row.resultado_cierre),
    prioridad: row => PRIORITIES[row.prioridad],
    categoria: row => row.categoria,
    created_at: row => row.created_at,
    fecha_cierre: row => row.fecha_cierre,
    codigo_comercio: row => row.codigo_comercio,
    nombre_fantasia: row => row.nombre_fantasia,
    razon_social: row => row.razon_social,
    direccion: row => merchantAddress({ ...row, comuna_validada: null }),
    comuna: row => row.comuna_validada || nameOf(row.comuna),
    region: row => row.region_validada || nameOf(row.region),
    series: row => listed(serialsOf(row).map(({ serie }) => serie)),
    ddll: row => listed(serialsOf(row).map(({ ddll }) => ddll)),
    contactos_validados: row =>
      listed(validated(row).map(({ contacto, telefono }) => [contacto, telefono].filter(Boolean).join(' '))),
    telefono_validado: row => row.telefono_validado,
    correo_validado: row => row.correo_validado,
    agente: row => personName(row.agente_id),
    tecnico: row => personName(row.tecnico_qpl_id),
    estado_tecnico: row => getEstadoTecnicoLabel(row.estado_tecnico?.split('[')[0]?.trim()),
    visita: agreedVisit,
    comentarios: row => row.comentarios,
  }
  const columns = Object.entries(values) as [CompactField, IncidentColumn['value']][]
  return Object.fromEntries(
    columns.map(([key, value]) => [key, { title: compactTitles[key], value }]),
  ) as Record<CompactField, IncidentColumn>
}
