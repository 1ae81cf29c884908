import { MONTHS } from '@/hr/model/billing'
import { NativeSelect } from '@/ui/Field'

type Month = { mes: number; anio: number }
type MonthPickerProps = Month & { onChange: (month: Month) => void }

const YEARS = 5

export function MonthPicker({ mes, anio, onChange }: MonthPickerProps) {
  const present = new Date().getFullYear()
  const years = Array.from({ length: YEARS }, (_, index) => present - index)
  return (
    <div className="flex gap-2">
      <NativeSelect
        aria-label="Mes"
        className="w-auto"
        value={String(mes)}
        options={MONTHS}
        onChange={event => onChange({ anio, mes: Number(event.target.value) })}
      />
      <NativeSelect
        aria-label="Año"
        className="w-auto"
        value={String(anio)}
        options={[...new Set([anio, ...years])].map(year => ({ value: String(year), label: String(year) }))}
        onChange={event => onChange({ mes, anio: Number(event.target.value) })}
      />
    </div>
  )
}
