import { useEffect, useRef } from 'react'
import type { ServerList } from '@/shell/lists/useServerList'

type DaysFilterProps = {
  list: ServerList
  /** The names of the first and the last day. */
  names: readonly [from: string, to: string]
  /** What the days are of: "Fecha de cierre". */
  label: string
}

/** A span of days. A day typed beyond the other end moves that end along. */
export function DaysFilter({ list, names: [from, to], label }: DaysFilterProps) {
  const first = list.value(from)
  const last = list.value(to)
  const choose = (changes: { first?: string; last?: string }) => {
    const next = { first, last, ...changes }
    const isTurned = next.first && next.last && next.first > next.last
    const end = changes.first ?? changes.last ?? ''
    list.choose(isTurned ? { [from]: end, [to]: end } : { [from]: next.first, [to]: next.last })
  }
  return (
    <fieldset className="flex items-center gap-1.5 max-phone:col-span-full max-phone:flex-wrap">
      <legend className="sr-only">{label}</legend>
      <span className="shrink-0 text-muted-foreground text-xs max-phone:w-full" aria-hidden>
        {label}
      </span>
      <DayInput name={`${label}: desde`} value={first} onChange={day => choose({ first: day })} />
      <span className="text-muted-foreground" aria-hidden>
        –
      </span>
      <DayInput name={`${label}: hasta`} value={last} onChange={day => choose({ last: day })} />
    </fieldset>
  )
}

type DayInputProps = { name: string; value: string; onChange: (day: string) => void }

/** While a day is being typed the browser reports none, or one of the first century; neither may empty the field. */
export function DayInput({ name, value, onChange }: DayInputProps) {
  const input = useRef<HTMLInputElement>(null)
  // An address may hold a moment, or anything else.
  const day = value.slice(0, 10)
  useEffect(() => {
    if (input.current && input.current.value !== day) input.current.value = day
  }, [day])
  return (
    <input
      ref={input}
      type="date"
      aria-label={name}
      defaultValue={day}
      onChange={({ target }) => (target.value === '' || target.value >= '1900') && onChange(target.value)}
      className="control w-auto min-w-0 data-active:border-transparent data-active:bg-primary-soft data-active:text-primary-ink max-phone:flex-1"
      data-active={value ? '' : undefined}
    />
  )
}
