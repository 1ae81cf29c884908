/*
 * Offers the days of the week as checkboxes and keeps no state: the chosen days come in, and the
 * complete new list goes out on each press.
 */
import { WEEKDAYS } from '@/hr/model/schedules'
import { CheckboxField } from '@/ui/Checkbox'
import { Field } from '@/ui/Field'

type WeekdaysFieldProps = {
  label: string
  value: readonly string[]
  onChange: (days: string[]) => void
  error?: string
}

/** The days on which something happens, always in the order of the week. */
export function WeekdaysField({ label, value, onChange, error }: WeekdaysFieldProps) {
  // The pressed day changes sides and the others keep theirs. With Monday and Friday chosen,
  // pressing Wednesday hands over Monday, Wednesday and Friday, in that order because WEEKDAYS is
  // walked and not `value`.
  const toggle = (day: string) =>
    onChange(WEEKDAYS.flatMap(({ value: one }) => (value.includes(one) !== (one === day) ? one : [])))
  return (
    <Field label={label} required error={error}>
      <div className="grid grid-cols-2 gap-x-4 gap-y-1.5 phone:grid-cols-4">
        {WEEKDAYS.map(day => (
          <CheckboxField
            key={day.value}
            label={day.label}
            checked={value.includes(day.value)}
            onCheckedChange={() => toggle(day.value)}
          />
        ))}
      </div>
    </Field>
  )
}
