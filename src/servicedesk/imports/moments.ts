/*
 * Formats import dates in a short and a long Spanish form, with "-" for empty values.
 */
import { dateAs } from '@/lib/dates'
import type { DateInput } from '@/lib/format'

/** "07 mar 2025, 14:20" */
export const formatImportTime = (value: DateInput) => dateAs('05 may 2025, 14:30', value, { empty: '-' })
export const formatFullTime = (value: DateInput) =>
  dateAs('05 de mayo de 2025 a las 14:30', value, { empty: '-' })
