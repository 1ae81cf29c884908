import { createContext, type ReactNode, useContext } from 'react'

/** Something that stands on a day of the calendar. */
export type CalendarFeature = {
  id: number | string
  name?: string
  color?: string | null
  status?: { color?: string | null } | null
  /** A local day, as a date or as text. */
  startAt: Date | string
}

export type CalendarSettings<Feature extends CalendarFeature = CalendarFeature> = {
  locale: string
  /** 0 is Sunday. */
  startDay: number
  features: readonly Feature[]
  onDayClick?: (day: Date) => void
  onFeatureClick?: (feature: Feature) => void
  featureKey: keyof Feature
  renderFeature?: (feature: Feature) => ReactNode
  /** Opens a day that has more than fits in its cell; without it the cell shows everything. */
  onMoreClick?: (day: Date) => void
}

export const CalendarContext = createContext<CalendarSettings | null>(null)

export function useCalendar(): CalendarSettings {
  const settings = useContext(CalendarContext)
  if (!settings) throw new Error('useCalendar debe usarse dentro de CalendarProvider')
  return settings
}
