/*
 * Two selects that report a whole month, where changing one part may adjust the other to stay
 * clear of the future. No state is held: the parent passes the month shown and gets the new one
 * through onChange.
 */
import { MONTHS } from '@/hr/model/billing'
import { today } from '@/lib/format'
import { NativeSelect } from '@/ui/Field'

type Month = { mes: number; anio: number }
type MonthPickerProps = Month & { onChange: (month: Month) => void }

const YEARS = 5

/** No month that hasn't begun: whoever chooses "Diciembre" in January means last year's. */
export function MonthPicker({ mes, anio, onChange }: MonthPickerProps) {
  const [present, month] = today().split('-').map(Number) as [number, number]
  // In 2027 this gives 2027 down to 2023. The options put the shown year before them, so an older
  // one can still be displayed, and the Set drops the repeat.
  const years = Array.from({ length: YEARS }, (_, index) => present - index)
  return (
    <div className="flex gap-2">
      <NativeSelect
        aria-label="Mes"
        className="w-auto"
        value={String(mes)}
        options={MONTHS}
        onChange={event => {
          const mes = Number(event.target.value)
          // In January 2027, choosing 12 while 2027 is shown gives December 2026; while 2025 is
          // shown, the year stays 2025.
          onChange({ mes, anio: anio === present && mes > month ? anio - 1 : anio })
        }}
      />
      <NativeSelect
        aria-label="Año"
        className="w-auto"
        value={String(anio)}
        options={[...new Set([anio, ...years])].map(year => ({ value: String(year), label: String(year) }))}
        onChange={event => {
          const anio = Number(event.target.value)
          // In January 2027, going from December 2026 to 2027 gives min(12, 1), so January 2027.
          onChange({ mes: anio === present ? Math.min(mes, month) : mes, anio })
        }}
      />
    </div>
  )
}
