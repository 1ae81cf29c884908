import { fullName } from '@/lib/people'
import type { IncidentRecord } from '@/servicedesk/model/incident'

/** Somebody of the company's staff, as incidents are given to them. */
export type StaffChoice = {
  id: number
  name?: string | null
  nombre?: string | null
  apellido?: string | null
  /** Told by servers that know who sits at a desk and who goes out to merchants. */
  es_agente?: boolean
  es_tecnico?: boolean
}

/** Those who can be given the work; everybody where the server doesn't tell people apart. */
export function staffFor(work: 'es_agente' | 'es_tecnico', staff: StaffChoice[]): StaffChoice[] {
  const suited = staff.filter(person => person[work])
  return suited.length ? suited : staff
}

type WithTechnician = Pick<IncidentRecord, 'tecnico_qpl'> & { tecnicoQpl?: { full_name?: string } | null }

/** Some servers name the relation otherwise. */
export const technicianName = ({ tecnico_qpl, tecnicoQpl }: WithTechnician) =>
  tecnicoQpl?.full_name || fullName(tecnico_qpl)
