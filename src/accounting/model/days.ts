import { dateAs } from '@/lib/dates'

/** "07/03/2025": only the written day counts, whatever time or zone follows it. */
export const shortDay = (value: string | null | undefined) => dateAs('05/05/2025', value?.slice(0, 10))
