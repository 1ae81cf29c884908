/*
 * Draws the editable cost tables of an estimate: staff, infrastructure and implementation. One
 * generic table handles layout, adding, changing and removing rows, and the three exported tables
 * configure it with a group name, a starting row and a set of cells. The rows aren't kept here:
 * they are read from the estimate, and every edit goes out through setEstimacion as a function
 * from the current estimate to the next. The totals come in already computed, while the figures
 * within a row are worked out as it is drawn.
 */
import { Plus, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import {
  type Group,
  newRowKey,
  type OpenEstimate,
  type SetEstimate,
} from '@/projects/calculator/openEstimate'
import { StepInInput } from '@/projects/calculator/StepInInput'
import {
  countOf,
  formatEstimateAmount,
  lineCost,
  monthlyCost,
  PAYMENT_FREQUENCIES,
  staffCost,
} from '@/projects/model/estimates'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Input, NativeSelect } from '@/ui/Field'

/**
 * A loose shape shared by the three groups, so that one table can edit them by field name. _id
 * identifies a row for React and for edits.
 */
type Row = { _id: string } & Record<string, number | string | null | undefined>
/**
 * One column: its heading, its grid width, and how to draw its control for a row. change takes
 * just the fields that differ, and the table merges them into that row.
 */
type Cell = {
  label: string
  width?: string
  draw: (row: Row, change: (changes: Partial<Row>) => void) => ReactNode
}

type CostTableProps = {
  title: string
  subtitle: string
  totalLabel: string
  footLabel: string
  total: string
  empty: string
  addText: string
  note: string
  cells: Cell[]
  group: Group
  start: object
  estimacion: OpenEstimate
  setEstimacion: SetEstimate
}

/** Lines of one group of costs: a table at desks, cards on phones. */
function CostTable(props: CostTableProps) {
  const { title, subtitle, totalLabel, footLabel, total, empty, addText, note, cells } = props
  const { group, start, estimacion, setEstimacion } = props
  const rows = estimacion[group] as Row[]
  // Replaces this table's group and spreads the rest of the estimate through untouched. It starts
  // from the estimate that the setter hands in, not from the rows drawn above.
  const edit = (change: (rows: Row[]) => Row[]) =>
    setEstimacion(now => ({ ...now, [group]: change(now[group] as Row[]) }))
  // Rows are matched by _id, not by position, so two rows with the same _id would both change.
  // Rows that don't match keep their identity.
  const changeRow = (id: string) => (changes: Partial<Row>) =>
    edit(rows => rows.map(row => (row._id === id ? ({ ...row, ...changes } as Row) : row)))
  // Heading and rows share this template, which is what lines them up. Widths of 2fr and 5rem give
  // "minmax(0,2fr) minmax(0,5rem) 2.5rem", where the last track holds the remove button. The zero
  // minimum lets a column shrink below its content's width instead of pushing the row wider.
  const columns = {
    gridTemplateColumns: `${cells.map(({ width = '1fr' }) => `minmax(0,${width})`).join(' ')} 2.5rem`,
  }
  // The heading is hidden from screen readers because each control carries its own label, which is
  // merely visually hidden on wide screens. In a new row _id comes after the spread of start, so
  // the fresh key wins over anything in the template. The foot is left out while there are no
  // rows, since the header already shows the total.
  return (
    <Card
      title={
        <span className="flex flex-col py-1">
          {title}
          <span className="font-normal text-muted-foreground text-xs">{subtitle}</span>
        </span>
      }
      action={
        <span className="flex shrink-0 flex-col items-end whitespace-nowrap">
          <span className="text-muted-foreground text-xs">{totalLabel}</span>
          <strong className="tabular-nums">{total}</strong>
        </span>
      }
      className="flex flex-col gap-3"
    >
      <div className="hidden gap-3 text-muted-foreground text-xs phone:grid" style={columns} aria-hidden>
        {cells.map(({ label }) => (
          <span key={label}>{label}</span>
        ))}
      </div>
      {rows.length === 0 && <p className="py-6 text-center text-muted-foreground">{empty}</p>}
      <ul className="flex flex-col gap-2 max-phone:gap-4">
        {rows.map(row => (
          <li
            key={row._id}
            className="items-center gap-3 max-phone:flex max-phone:flex-col max-phone:items-stretch max-phone:border-border max-phone:border-b max-phone:pb-4 phone:grid"
            style={columns}
          >
            {cells.map(({ label, draw }) => (
              // biome-ignore lint/a11y/noLabelWithoutControl: the control comes with the cell
              <label key={label} className="flex min-w-0 items-center gap-3">
                <span className="text-muted-foreground text-xs max-phone:w-28 max-phone:shrink-0 phone:sr-only">
                  {label}
                </span>
                {draw(row, changeRow(row._id))}
              </label>
            ))}
            <Button
              variant="ghost"
              size="icon"
              className="justify-self-end text-error-ink max-phone:self-end"
              aria-label="Quitar línea"
              onClick={() => edit(rows => rows.filter(({ _id }) => _id !== row._id))}
            >
              <Trash2 />
            </Button>
          </li>
        ))}
      </ul>
      {rows.length > 0 && (
        <p className="flex justify-end gap-3 border-border border-t pt-3">
          {footLabel} <strong className="tabular-nums">{total}</strong>
        </p>
      )}
      <Button
        variant="outline"
        className="self-start"
        onClick={() => edit(rows => [...rows, { ...start, _id: newRowKey() } as Row])}
      >
        <Plus /> {addText}
      </Button>
      <p className="text-muted-foreground text-xs">{note}</p>
    </Card>
  )
}

/**
 * A free text column. A null or missing value becomes an empty string, which keeps the input
 * controlled.
 */
const text = (name: string, label: string, placeholder: string, width = '2fr'): Cell => ({
  label,
  width,
  // The computed key is what ties the cell to its field: with name 'cargo', typing "Ana" sends {
  // cargo: 'Ana' }.
  draw: (row, change) => (
    <Input
      value={row[name] ?? ''}
      placeholder={placeholder}
      onChange={event => change({ [name]: event.target.value })}
    />
  ),
})
/**
 * The quantity column, shared by the three tables. countOf reads both the stored value and what is
 * typed, so the two follow the same rule.
 */
const count: Cell = {
  label: 'Cant.',
  width: '5rem',
  draw: ({ cantidad }, change) => (
    <StepInInput
      value={countOf(cantidad)}
      min={1}
      read={countOf}
      onValueChange={cantidad => change({ cantidad })}
    />
  ),
}
/**
 * A money column. Zero is drawn as an empty field so that the placeholder shows and there is no 0
 * to delete before typing; null and an empty string count as zero here too, because Number turns
 * both into 0.
 */
const amount = (name: string, label: string, placeholder?: string): Cell => ({
  label,
  width: '9rem',
  draw: (row, change) => (
    <AmountInput
      value={Number(row[name]) === 0 ? '' : row[name]}
      placeholder={placeholder}
      onValueChange={value => change({ [name]: value })}
    />
  ),
})
/**
 * A read-only column computed from the row at each draw, so it follows edits without being stored.
 * Taking never as the parameter lets functions over different row types fit one signature, at the
 * price of a cast: the caller must pair the function with the right group.
 */
const figure = (label: string, currency: string, amountOf: (row: never) => number): Cell => ({
  label,
  width: '8rem',
  draw: row => (
    <output className="tabular-nums">{formatEstimateAmount(amountOf(row as never), currency)}</output>
  ),
})

type GroupTableProps = Pick<CostTableProps, 'estimacion' | 'setEstimacion'> & { total: number }

/**
 * The total is split off because it arrives as a number and goes on as formatted text; the rest is
 * passed through as it is. A new row starts with a multiplier of 1.8, the same number that the
 * note tells the user, so the two have to change together.
 */
export function StaffCostTable({ total, ...rest }: GroupTableProps) {
  const { moneda } = rest.estimacion
  return (
    <CostTable
      {...rest}
      group="recursos_humanos"
      start={{ cargo: '', sueldo_liquido: 0, costo_empresa: 1.8, cantidad: 1 }}
      title="Recursos Humanos"
      subtitle="Cargos, sueldos y costo empresa del personal"
      totalLabel="Total Mensual"
      footLabel="Total Mensual RRHH:"
      total={formatEstimateAmount(total, moneda)}
      empty='No hay cargos agregados. Haz click en "Agregar Cargo".'
      addText="Agregar Cargo"
      note="* Fórmula: (Sueldo Líquido × Multiplicador Empresa) × Cantidad. El multiplicador por defecto es 1.8 (incluye cargas sociales, seguros, etc)."
      cells={[
        text('cargo', 'Cargo / Rol', 'Ej: Desarrollador Senior'),
        amount('sueldo_liquido', 'Sueldo Líquido', '100000'),
        {
          label: 'Multipl. Empresa',
          width: '7rem',
          // This is a factor and not money, so a point is read as the decimal mark: 1.8 must stay
          // 1.8.
          draw: ({ costo_empresa }, change) => (
            <AmountInput
              pointIsDecimal
              value={costo_empresa}
              onValueChange={costo_empresa => change({ costo_empresa })}
            />
          ),
        },
        count,
        figure('Subtotal', moneda, staffCost as (row: never) => number),
      ]}
    />
  )
}

/**
 * Shows two figures per row: the line's cost as entered, and its monthly equivalent, which depends
 * on the payment frequency. The total in header and foot is the monthly one, so it needn't match
 * the sum of the Total column.
 */
export function InfrastructureCostTable({ total, ...rest }: GroupTableProps) {
  const { moneda } = rest.estimacion
  return (
    <CostTable
      {...rest}
      group="infraestructura"
      start={{ item: '', cantidad: 1, precio_unitario: 0, frecuencia_pago: 'mensual' }}
      title="Infraestructura"
      subtitle="Oficinas, equipos, licencias y servicios recurrentes"
      totalLabel="Equiv. Mensual"
      footLabel="Equivalente Mensual Total:"
      total={formatEstimateAmount(total, moneda)}
      empty='No hay ítems. Haz click en "Agregar Ítem".'
      addText="Agregar Ítem"
      note="* El equivalente mensual se calcula automáticamente según la frecuencia de pago."
      cells={[
        text('item', 'Ítem', 'Ej: Arriendo oficina'),
        count,
        amount('precio_unitario', 'Precio Unit.'),
        figure('Total', moneda, lineCost as (row: never) => number),
        {
          label: 'Frecuencia',
          width: '8rem',
          // A row without a frequency is shown as monthly, the same as a new row, but nothing is
          // written to it until the user picks a value.
          draw: ({ frecuencia_pago }, change) => (
            <NativeSelect
              value={frecuencia_pago ?? 'mensual'}
              options={PAYMENT_FREQUENCIES}
              onChange={event => change({ frecuencia_pago: event.target.value })}
            />
          ),
        },
        figure('Equiv. Mensual', moneda, monthlyCost as (row: never) => number),
      ]}
    />
  )
}

/**
 * These costs fall once, so there is no frequency column and the total isn't a monthly one. Its
 * rows use lineCost, as the infrastructure table's Total column does.
 */
export function ImplementationCostTable({ total, ...rest }: GroupTableProps) {
  const { moneda } = rest.estimacion
  return (
    <CostTable
      {...rest}
      group="implementacion"
      start={{ item: '', descripcion: '', cantidad: 1, precio_unitario: 0 }}
      title="Implementación"
      subtitle="Gastos únicos al inicio del proyecto"
      totalLabel="Total Único"
      footLabel="Total Implementación:"
      total={formatEstimateAmount(total, moneda)}
      empty='No hay gastos de implementación. Haz click en "Agregar Gasto".'
      addText="Agregar Gasto"
      note="* Estos gastos se aplican una sola vez al inicio del proyecto (Mes 1)."
      cells={[
        text('item', 'Ítem', 'Ej: Licencia servidor'),
        text('descripcion', 'Descripción', 'Detalle...'),
        count,
        amount('precio_unitario', 'Precio Unit.'),
        figure('Subtotal', moneda, lineCost as (row: never) => number),
      ]}
    />
  )
}
