import { toDate, today } from '@/lib/format'
import { useInAddress } from '@/shell/lists/useInAddress'
import { type CalendarPlace, type CalendarView, isDay } from '@/ui/calendar/events'

const VIEWS: readonly string[] = ['month', 'week', 'day', 'list'] satisfies CalendarView[]
const isView = (text: string): text is CalendarView => VIEWS.includes(text)

/** Where a list stands beside a calendar, these are among its `looks`: they narrow nothing. */
export const CALENDAR_PLACE = ['vista', 'dia']

/**
 * Keeps a calendar's view and day in the address: a reload, "Compartir" and the way back show the same month.
 * `<Calendar {...useCalendarPlace()} label="Citas" … />`
 */
export function useCalendarPlace(first: CalendarView = 'month') {
  const usual: Record<'vista' | 'dia', string> = { vista: first, dia: today() }
  const [{ vista, dia }, choose] = useInAddress(usual)
  return {
    view: isView(vista) ? vista : first,
    day: isDay(dia) && toDate(dia) ? dia : today(),
    onPlace: ({ view, day }: CalendarPlace) => choose({ vista: view ?? vista, dia: day }),
  }
}
