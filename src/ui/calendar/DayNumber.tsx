import { format } from 'date-fns'
import { es } from 'date-fns/locale/es'
import { toDate } from '@/lib/format'

/** `words('2026-10-09', 'EEEE')` is "viernes". */
export const words = (day: string, pattern: string) => format(toDate(day)!, pattern, { locale: es })

/** A phone's calendar has room for the number alone; read aloud it is "viernes 9 de octubre". */
export const DayNumber = ({ day, also = '' }: { day: string; also?: string }) => (
  <span>
    <span className="sr-only">{words(day, 'EEEE')} </span>
    {Number(day.slice(8))}
    <span className="sr-only">{` de ${words(day, 'MMMM')}${also}`}</span>
  </span>
)
