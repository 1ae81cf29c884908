import type { IncidentVisitRecord } from '@/servicedesk/model/incident'

/** A visit with what was recorded at the merchant's. */
export type FieldVisit = IncidentVisitRecord & {
  series?: { serie: string; modelo?: string | null }[]
  /** Where the server keeps them. */
  fotos?: string[]
}

/** A terminal that the merchant still has to hand over. */
export type ExpectedSerial = { id: number; serie?: string; numero_serie?: string; modelo?: string | null }
