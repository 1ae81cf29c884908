/*
 * Two date fields and a choice of granularity that keep no state of their own. Each change goes up
 * to the caller through its callback, and the field shows it once it comes back as a prop.
 */
import { type Granularity, granularities } from '@/messaging/model/analytics'
import { Input, NativeSelect } from '@/ui/Field'

type AnalyticsRangeSelectorProps = {
  /**
   * As a date field reads and writes it: `2025-03-07`, or an empty string for no day.
   */
  startDate: string
  endDate: string
  /**
   * Also called with an empty string, when the field is cleared.
   */
  onStartChange: (day: string) => void
  onEndChange: (day: string) => void
  granularity: Granularity
  onGranularityChange: (granularity: Granularity) => void
}

export function AnalyticsRangeSelector(props: AnalyticsRangeSelectorProps) {
  const { startDate, endDate, onStartChange, onEndChange, granularity, onGranularityChange } = props
  // `as const` keeps each row a tuple, so that `onChange` below is typed as a function and not as
  // a string or a function.
  const days = [
    ['Desde:', startDate, onStartChange],
    ['Hasta:', endDate, onEndChange],
  ] as const
  return (
    <div className="flex flex-wrap items-center gap-3">
      {days.map(([label, value, onChange]) => (
        // biome-ignore lint/a11y/noLabelWithoutControl: the field stands inside
        <label key={label} className="flex items-center gap-2 text-muted-foreground max-phone:w-full">
          {label}
          <Input
            type="date"
            className="w-40 text-foreground max-phone:ml-auto"
            value={value}
            onChange={event => onChange(event.target.value)}
          />
        </label>
      ))}
      <NativeSelect
        className="w-32 max-phone:w-full"
        aria-label="Granularidad"
        value={granularity}
        options={granularities}
        onChange={event => onGranularityChange(event.target.value as Granularity)}
      />
    </div>
  )
}
