/*
 * Draws a month of agenda items in a card, and the chip that stands for a single item there and in
 * the dialog of a day. The items go to `CalendarProvider`; the title, pickers, steps and grid get
 * no data through props here, so they have to stay inside it. What a press does is left to the
 * parent, which gets the day or the item through the callbacks.
 */
import { Globe } from 'lucide-react'
import type { AgendaItem } from '@/crm/agenda/agendaItems'
import { CalendarProvider } from '@/crm/agenda/calendar/CalendarProvider'
import {
  CalendarMonthPicker,
  CalendarSteps,
  CalendarTitle,
  CalendarYearPicker,
} from '@/crm/agenda/calendar/MonthChoice'
import { CalendarGrid, CalendarWeekdays } from '@/crm/agenda/calendar/MonthGrid'
import { fillOf } from '@/ui/ink'

type AgendaCalendarProps = {
  /**
   * Tasks and Google events in one list. Their `key` identifies them in the calendar, so it must
   * be unique across both sorts and not just within one.
   */
  items: AgendaItem[]
  onDay: (day: Date) => void
  onItem: (item: AgendaItem) => void
  /** A day has more than its cell shows. */
  onMore: (day: Date) => void
}

/** The month with its tasks and the appointments that come from Google. */
export function AgendaCalendar({ items, onDay, onItem, onMore }: AgendaCalendarProps) {
  return (
    <CalendarProvider
      features={items}
      featureKey="key"
      onDayClick={onDay}
      onMoreClick={onMore}
      onFeatureClick={onItem}
      renderFeature={item => <AgendaChip item={item} onClick={() => onItem(item)} />}
    >
      <section className="card overflow-hidden" aria-label="Calendario">
        <header className="flex flex-wrap items-center gap-2 border-border border-b px-3 py-2.5">
          <CalendarTitle />
          <div className="ml-auto flex min-w-0 items-center gap-2 max-phone:w-full">
            <CalendarMonthPicker className="w-32 max-phone:min-w-0 max-phone:flex-1" />
            <CalendarYearPicker className="w-22" />
            <CalendarSteps />
          </div>
        </header>
        <CalendarWeekdays />
        <div className="-mr-px -mb-px">
          <CalendarGrid />
        </div>
      </section>
    </CalendarProvider>
  )
}

/**
 * One item as a coloured button. With a time, the hour stands above the title from the `lg` width
 * up and is hidden below it; the tooltip still has it there, as in `Visita • 10:00`. Without a
 * time the title stands alone. The colour is an inline style because it comes with the item, and
 * Tailwind cannot make a class from a value known only at run time.
 */
export function AgendaChip({ item, onClick }: { item: AgendaItem; onClick: () => void }) {
  return (
    <button
      type="button"
      title={item.time ? `${item.title} • ${item.time}` : item.title}
      onClick={onClick}
      className="flex w-full items-start gap-1 overflow-hidden rounded-sm px-1 py-px text-left text-white text-xs leading-4 max-phone:rounded-xs max-phone:text-[0.625rem]"
      style={{ backgroundColor: fillOf(item.color) }}
    >
      {item.isGoogle && <Globe className="mt-0.5 size-3 shrink-0" aria-label="Google Calendar" />}
      {item.time ? (
        <span className="min-w-0">
          <span className="block tabular-nums max-lg:hidden">{item.time}</span>
          <span className="phone:line-clamp-2 max-phone:block max-phone:truncate max-phone:text-clip">
            {item.title}
          </span>
        </span>
      ) : (
        <span className="min-w-0 phone:line-clamp-2 max-phone:truncate max-phone:text-clip">
          {item.title}
        </span>
      )}
    </button>
  )
}
