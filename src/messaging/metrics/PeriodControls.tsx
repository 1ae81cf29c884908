/*
 * Lets people choose a period by preset or by two date fields, and apply it. The period belongs to
 * the parent: a preset replaces both days through `onChange`, a date field replaces one and keeps
 * the other. Submitting the form passes no dates along, so `onApply` has to use the period the
 * parent already holds.
 */
import { RefreshCw } from 'lucide-react'
import { today } from '@/lib/format'
import { Button } from '@/ui/Button'

/** Two days, as "2025-03-07". */
export type Period = { desde: string; hasta: string }

/**
 * The first eight characters keep year, month and the second dash: "2025-03-07" gives "2025-03-"
 * and so "2025-03-01".
 */
export const thisMonth = (): Period => ({ desde: `${today().slice(0, 8)}01`, hasta: today() })

/**
 * `days` is how far back the period starts; it ends today in each case.
 */
const PRESETS = [
  { label: 'Hoy', days: 0 },
  { label: '7d', days: 7 },
  { label: '30d', days: 30 },
  { label: '90d', days: 90 },
]

type PeriodControlsProps = {
  period: Period
  onChange: (period: Period) => void
  cargando: boolean
  onApply: () => void
}

/** Nothing here asks the server but "Aplicar". */
export function PeriodControls({ period, onChange, cargando, onApply }: PeriodControlsProps) {
  return (
    <form
      className="flex flex-wrap items-end gap-2"
      onSubmit={event => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault()
        // A submit during a load is dropped, so this form doesn't start a second request beside
        // the first.
        if (!cargando) onApply()
      }}
    >
      <div className="flex gap-1 max-phone:w-full max-phone:*:flex-1">
        {PRESETS.map(({ label, days }) => {
          const preset = { desde: today(-days), hasta: today() }
          // Compared by dates, not by what was clicked: typing the same two days by hand marks the
          // preset too, and on the first of a month `thisMonth` matches "Hoy".
          const isChosen = preset.desde === period.desde && preset.hasta === period.hasta
          return (
            <Button
              key={label}
              variant={isChosen ? 'secondary' : 'outline'}
              aria-pressed={isChosen}
              onClick={() => onChange(preset)}
            >
              {label}
            </Button>
          )
        })}
      </div>
      <DayField label="Desde" value={period.desde} onChange={desde => onChange({ ...period, desde })} />
      <DayField label="Hasta" value={period.hasta} onChange={hasta => onChange({ ...period, hasta })} />
      <Button type="submit" disabled={cargando} className="max-phone:w-full">
        <RefreshCw className={cargando ? 'animate-spin' : undefined} />
        {cargando ? 'Cargando...' : 'Aplicar'}
      </Button>
    </form>
  )
}

type DayFieldProps = { label: string; value: string; onChange: (day: string) => void }

/**
 * A date input reports "2025-03-07" whatever format it displays, and an empty string when cleared.
 * `required` then keeps the browser from submitting the form.
 */
function DayField({ label, value, onChange }: DayFieldProps) {
  return (
    <label className="flex items-center gap-1.5 text-muted-foreground max-phone:flex-1 max-phone:flex-col max-phone:items-stretch max-phone:gap-1">
      {label}
      <input
        type="date"
        required
        value={value}
        onChange={event => onChange(event.target.value)}
        className="control w-auto min-w-0 text-foreground max-phone:w-full"
      />
    </label>
  )
}
