import { dateAs } from '@/lib/dates'

/** "5 de marzo, 2024"; what is no date stays as it came. */
export const longDate = (value: string | null | undefined): string =>
  dateAs('5 de mayo de 2025', value, { empty: value || '-' }).replace(/ de (\d{4})$/, ', $1')
