import { router } from '@inertiajs/react'
import { type ReactNode, useState } from 'react'
import type { FiscalPeriodRecord } from '@/accounting/model/periods'
import { SubmitButton } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'

export type PeriodChoice = Pick<FiscalPeriodRecord, 'id' | 'nombre'> &
  Partial<Pick<FiscalPeriodRecord, 'fecha_inicio' | 'fecha_fin'>>

type ReportFiltersProps = {
  /** The address of the report, which gets what was chosen. */
  address: string
  /** Date fields by their name in the query, with their first values: `{ fecha: ['Fecha de corte', '2025-03-07'] }`. */
  days: Record<string, readonly [label: string, value: string]>
  periods: PeriodChoice[]
  period?: string | number | null
  /** Further choices, with what they add to the query. */
  more?: { query: Record<string, string>; fields: ReactNode }
}

/** What a report is asked for. Nothing goes out before the button is pressed. */
export function ReportFilters({ address, days, periods, period, more }: ReportFiltersProps) {
  const [values, setValues] = useState(() => ({
    ...Object.fromEntries(Object.entries(days).map(([name, [, value]]) => [name, value])),
    periodo_id: String(period ?? ''),
  }))
  const [busy, setBusy] = useState(false)
  /** The days follow: they would go on saying something else than the report. */
  const choosePeriod = (id: string) => {
    const { fecha_inicio, fecha_fin } = periods.find(one => String(one.id) === id) ?? {}
    const names = Object.keys(days)
    const last = fecha_fin && { [names.at(-1)!]: fecha_fin.slice(0, 10) }
    const first = fecha_inicio && names.length > 1 && { [names[0]!]: fecha_inicio.slice(0, 10) }
    setValues({ ...values, ...first, ...last, periodo_id: id })
  }
  const generate = () => {
    const { periodo_id, ...chosen } = values
    const query = { ...chosen, ...(periodo_id && { periodo_id }), ...more?.query }
    router.get(address, query, {
      preserveState: true,
      preserveScroll: true,
      replace: true,
      onStart: () => setBusy(true),
      onFinish: () => setBusy(false),
    })
  }
  return (
    <form
      className="card flex flex-wrap items-end gap-3 p-4"
      onSubmit={event => {
        event.preventDefault()
        generate()
      }}
    >
      {more?.fields}
      {Object.entries(days).map(([name, [label]]) => (
        <Field key={name} label={label} className="max-phone:w-full">
          <Input
            type="date"
            value={values[name as keyof typeof values]}
            // The report goes by a chosen period: whoever types a day wants that one.
            onChange={event => setValues({ ...values, [name]: event.target.value, periodo_id: '' })}
          />
        </Field>
      ))}
      {periods.length > 0 && (
        <Field label="Período" className="min-w-48 max-phone:w-full">
          <NativeSelect
            value={values.periodo_id}
            // Once chosen, it can be changed; a day takes its place.
            placeholder={values.periodo_id ? undefined : 'Seleccionar período'}
            options={periods.map(({ id, nombre }) => ({ value: id, label: nombre }))}
            onChange={event => choosePeriod(event.target.value)}
          />
        </Field>
      )}
      <SubmitButton busy={busy} busyText="Generando...">
        Generar
      </SubmitButton>
    </form>
  )
}
