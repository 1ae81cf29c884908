/*
 * Draws the filter controls of the report list: states, payment, technician and a range of dates.
 * It keeps no state of its own. Each control shows a value from `filters` and hands `onChange`
 * just the field that changed, so the caller has to merge that part with the rest and pass the
 * result back in before the control shows it.
 */
import type { ReportFilters } from '@/servicedesk/expenses/useReportList'
import { reportStates } from '@/shell/visits/expenses/expenseReport'
import { Badge } from '@/ui/Badge'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'

type ReportFilterFieldsProps = {
  filters: ReportFilters
  onChange: (changes: Partial<ReportFilters>) => void
  technicians: { id: number; name: string }[]
}

/**
 * The values are text because `pagado` is a string in the filters; a boolean here would not match
 * it.
 */
const PAYMENTS = [
  { value: 'true', label: 'Pagado' },
  { value: 'false', label: 'No Pagado' },
]

export function ReportFilterFields({ filters, onChange, technicians }: ReportFilterFieldsProps) {
  // Splitting an empty string gives one empty entry. Without `filter(Boolean)`, ticking
  // 'pendiente' when nothing was chosen would produce ',pendiente'.
  const states = filters.estado.split(',').filter(Boolean)
  const tick = (state: string, isTicked: boolean) => {
    // A newly ticked state goes to the end, so the text follows the order of ticking: 'aprobado'
    // and then 'pendiente' gives 'aprobado,pendiente'. Unticking the last one leaves an empty
    // string.
    const next = isTicked ? [...states, state] : states.filter(other => other !== state)
    onChange({ estado: next.join(',') })
  }
  return (
    <>
      <fieldset>
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Estado</legend>
        <div className="flex h-control items-center gap-4 max-phone:h-auto max-phone:flex-col max-phone:items-start max-phone:gap-3">
          {reportStates.options.map(({ value, label }) => (
            // biome-ignore lint/a11y/noLabelWithoutControl: the box is an input
            <label key={value} className="flex items-center gap-2">
              <Checkbox checked={states.includes(value)} onCheckedChange={ticked => tick(value, ticked)} />
              <Badge tone={reportStates.term(value).tone}>{label}</Badge>
            </label>
          ))}
        </div>
      </fieldset>
      <Field label="Pago">
        <NativeSelect
          value={filters.pagado}
          placeholder="Todos"
          options={PAYMENTS}
          onChange={event => onChange({ pagado: event.target.value })}
        />
      </Field>
      <Field label="Técnico">
        <NativeSelect
          value={filters.user_id}
          placeholder="Todos"
          options={technicians.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={event => onChange({ user_id: event.target.value })}
        />
      </Field>
      {/* Together on a line, also where it breaks. */}
      <div className="flex gap-4 max-phone:flex-col">
        <Field label="Desde">
          <Input
            type="date"
            value={filters.fecha_desde}
            onChange={event => onChange({ fecha_desde: event.target.value })}
          />
        </Field>
        <Field label="Hasta">
          <Input
            type="date"
            value={filters.fecha_hasta}
            onChange={event => onChange({ fecha_hasta: event.target.value })}
          />
        </Field>
      </div>
    </>
  )
}
