/*
 * Draws the entries of a settings list in one of two layouts, chosen by the width of the window.
 * Both take their rows in the order given and end each entry with the same edit and delete
 * buttons, which receive the props of the list by spreading. Nothing is changed here: editing is a
 * link, and deleting is passed up through onDelete.
 */
import { Pencil, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { Button, ButtonLink } from '@/ui/Button'
import { moreBeside } from '@/ui/moreBeside'

/**
 * The header is also the React key of the column's cells, so two columns of one table need
 * different headers.
 */
export type SettingColumn<Row> = { header: string; cell: (row: Row) => ReactNode }

type SettingRowsProps<Row> = {
  label: string
  rows: Row[]
  columns: SettingColumn<Row>[]
  /** What a phone shows of an entry, above its buttons. */
  card: (row: Row) => ReactNode
  emptyText: string
  /**
   * Called while rendering, once for each row, and not at all while disabled is true.
   */
  editHref: (row: Row) => string
  onDelete: (row: Row) => void
  disabled: boolean
}

/** A table at desks, cards on phones, with the buttons of each entry in sight. */
export function SettingRows<Row extends { id: number; nombre: string }>(props: SettingRowsProps<Row>) {
  const { label, rows, columns, card, emptyText } = props
  const isPhone = useMediaQuery('(width < 48rem)')
  // Only one layout is ever in the document, so labels and buttons aren't read out twice. In the
  // table the row for an empty list spans columns.length + 1 cells, the extra one being the column
  // of actions: five columns give a span of 6.
  if (!isPhone)
    return (
      <div ref={moreBeside} className="card overflow-x-auto">
        <table className="w-full border-collapse text-left" aria-label={label}>
          <thead>
            <tr className="h-10 border-border border-b text-muted-foreground text-xs [&>th]:px-4 [&>th]:font-medium">
              {columns.map(({ header }) => (
                <th key={header}>{header}</th>
              ))}
              <th className="text-right">Acciones</th>
            </tr>
          </thead>
          <tbody>
            {rows.map(row => (
              <tr key={row.id} className="h-12 border-border border-b last:border-0 hover:bg-muted/50">
                {columns.map(({ header, cell }) => (
                  <td key={header} className="px-4 py-1.5">
                    {cell(row)}
                  </td>
                ))}
                <td className="whitespace-nowrap px-2.5 text-right">
                  <EditButton {...props} row={row} />
                  <DeleteButton {...props} row={row} />
                </td>
              </tr>
            ))}
            {rows.length === 0 && (
              <tr>
                <td colSpan={columns.length + 1} className="px-4 py-12 text-center text-muted-foreground">
                  {emptyText}
                </td>
              </tr>
            )}
          </tbody>
        </table>
      </div>
    )
  // Hooks stand above both returns, as React needs them called in the same order whatever the
  // width or the number of rows.
  if (rows.length === 0)
    return <p className="card px-4 py-12 text-center text-muted-foreground">{emptyText}</p>
  return (
    <ul className="flex flex-col gap-2.5" aria-label={label}>
      {rows.map(row => (
        <li key={row.id} className="card flex flex-col gap-3 p-4">
          {card(row)}
          <div className="flex gap-2">
            <EditButton {...props} row={row} isWide />
            <DeleteButton {...props} row={row} />
          </div>
        </li>
      ))}
    </ul>
  )
}

/**
 * Picked from the props of the list, so a changed signature there reaches both buttons.
 */
type ButtonProps<Row> = Pick<SettingRowsProps<Row>, 'editHref' | 'onDelete' | 'disabled'> & { row: Row }

function EditButton<Row extends { nombre: string }>(props: ButtonProps<Row> & { isWide?: boolean }) {
  const { row, editHref, disabled, isWide } = props
  // The wide form shows its word and needs no label. The icon alone has no text, so its label
  // carries the name of the entry: a row called "Prospecto" gives "Editar Prospecto", which tells
  // the buttons of different rows apart.
  const look = isWide
    ? ({ variant: 'outline', className: 'flex-1' } as const)
    : ({ variant: 'ghost', size: 'icon', 'aria-label': `Editar ${row.nombre}`, title: 'Editar' } as const)
  const content = (
    <>
      <Pencil /> {isWide && 'Editar'}
    </>
  )
  // A link has no disabled state in HTML, so a real button with the same look takes its place.
  if (disabled)
    return (
      <Button disabled {...look}>
        {content}
      </Button>
    )
  return (
    <ButtonLink href={editHref(row)} {...look}>
      {content}
    </ButtonLink>
  )
}

/**
 * Calls onDelete straight away. Any question to the user belongs in the handler, as in the remove
 * of SettingList.
 */
const DeleteButton = <Row extends { nombre: string }>({ row, onDelete, disabled }: ButtonProps<Row>) => (
  <Button
    variant="ghost"
    size="icon"
    className="text-error-ink"
    aria-label={`Eliminar ${row.nombre}`}
    title="Eliminar"
    disabled={disabled}
    onClick={() => onDelete(row)}
  >
    <Trash2 />
  </Button>
)
