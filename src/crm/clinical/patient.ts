import { formatDate, formatDay } from '@/lib/format'

/** The contact whose record this is. */
export type Patient = {
  id: number
  nombre: string
  apellido?: string | null
  rut?: string | null
}

/** Dates of documents come as days, and entries with the moment when they were made. */
export const formatFecha = (value: string | null | undefined) =>
  /^\d{4}-\d\d-\d\d([T ]00:00:00|$)/.test(value ?? '') ? formatDay(value) : formatDate(value)
export type FormatFecha = typeof formatFecha
