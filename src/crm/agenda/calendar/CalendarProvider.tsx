import type { ReactNode } from 'react'
import {
  CalendarContext,
  type CalendarFeature,
  type CalendarSettings,
} from '@/crm/agenda/calendar/useCalendar'

type CalendarProviderProps<Feature extends CalendarFeature> = Partial<CalendarSettings<Feature>> & {
  features: readonly Feature[]
  children: ReactNode
}

/** What the parts of a month calendar have in common. */
export function CalendarProvider<Feature extends CalendarFeature>({
  children,
  locale = 'es-ES',
  startDay = 1,
  featureKey = 'id',
  ...settings
}: CalendarProviderProps<Feature>) {
  const value = { ...settings, locale, startDay, featureKey }
  // The parts hand the features back as they came.
  return <CalendarContext value={value as unknown as CalendarSettings}>{children}</CalendarContext>
}
