import { router } from '@inertiajs/react'
import clsx from 'clsx'
import { ArrowDown, ArrowUp, ArrowUpDown } from 'lucide-react'
import {
  type MouseEvent,
  type ReactElement,
  type ReactNode,
  type SyntheticEvent,
  useId,
  useState,
} from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import type { Selection } from '@/lib/useSelection'
import { breakable } from '@/ui/breakable'
import { Checkbox } from '@/ui/Checkbox'
import { AnchoredMenu } from '@/ui/Menu'
import { moreBeside } from '@/ui/moreBeside'
import { RowPlaces } from '@/ui/table/rowPlaces'

export type Column<Row> = {
  /** Also the sort key, where the column can be sorted. */
  key: string
  header: string
  cell: (row: Row) => ReactNode
  sortable?: boolean
  align?: 'start' | 'end'
  className?: string
  /** The last column, when it holds what can be done with a row: it stays in sight. */
  hasButtons?: boolean
  /** Once a column has one, the others share the rest: the columns keep their places from page to page. */
  width?: string
  /**
   * Where the value stands on a phone's card: its title, its top right corner, a line of its own, its foot, as for
   * the buttons at the end of a row, or nowhere.
   */
  phone?: 'title' | 'corner' | 'line' | 'foot' | 'none'
}

export type Sort = { key: string | undefined; direction: 'asc' | 'desc'; toggle: (key: string) => void }

export type DataTableProps<Row> = {
  /** Names the table for screen readers. */
  label: string
  rows: Row[]
  rowKey: (row: Row) => string | number
  columns: Column<Row>[]
  sort?: Sort
  selection?: Selection
  /** Rows that can be chosen, where that isn't all of them. */
  canSelect?: (row: Row) => boolean
  /**
   * The page of a row: a click on the row leads there, and its name is a link, for the keyboard and for a new tab. The
   * column with the name brings none of its own. Nothing for a row without a page.
   */
  hrefOf?: (row: Row) => string | undefined
  /**
   * What a click on the row itself does, beside its own controls, where it has no page. By keyboard its name does so, if
   * that is mere text; another one brings a button.
   */
  onOpen?: (row: Row) => void
  /** The entries of a row's menu, as `MenuItem`s. */
  actions?: (row: Row) => ReactNode
  /** Stands above the menus, where lists are known with it: "Acciones". */
  actionsHeader?: string
  /** Shown in place of the rows when there are none. */
  empty: ReactNode
  /** New rows are on their way; the old ones stay in place, a little paler. */
  loading?: boolean
}

/** Rows of records: a table at desks, cards on phones. */
export function DataTable<Row>(props: DataTableProps<Row>) {
  const isPhone = useMediaQuery('(width < 48rem)')
  const [menu, setMenu] = useState<{ row: Row; anchor: HTMLElement } | null>(null)
  if (props.rows.length === 0) return <div className="card">{props.empty}</div>

  const Rows = isPhone ? Cards : Table
  return (
    <div className={clsx('transition-opacity', props.loading && 'opacity-60')} aria-busy={props.loading}>
      <Rows {...props} openMenu={(row, anchor) => setMenu({ row, anchor })} />
      {/* One menu serves every row: fifty of them would cost more than the table itself. */}
      {menu && props.actions && (
        <AnchoredMenu anchor={menu.anchor} onClose={() => setMenu(null)}>
          {props.actions(menu.row)}
        </AnchoredMenu>
      )}
    </div>
  )
}

type RowsProps<Row> = DataTableProps<Row> & { openMenu: (row: Row, anchor: HTMLElement) => void }

/** A click on a button or box within the row is meant for that, and one with a key held for the browser. */
function opensRow(event: MouseEvent): boolean {
  const control = (event.target as Element).closest('a, button, input, label')
  const { button, ctrlKey, metaKey, shiftKey, altKey } = event
  if (control === null) return true
  return control.matches(OPENER) && button === 0 && !ctrlKey && !metaKey && !shiftKey && !altKey
}

/** What a click on a row does. */
function wayInto<Row>({
  hrefOf,
  onOpen,
}: DataTableProps<Row>): ((event: MouseEvent, row: Row) => void) | undefined {
  if (!hrefOf && !onOpen) return undefined
  return (event, row) => {
    const href = hrefOf?.(row)
    if (!opensRow(event) || (!onOpen && !href)) return
    event.preventDefault()
    if (onOpen) onOpen(row)
    else router.visit(href!)
  }
}

type NameProps<Row> = Pick<DataTableProps<Row>, 'hrefOf' | 'onOpen'> & { row: Row; children: ReactNode }

/** The name of a row that opens. The table hears the press: fifty links of their own would cost more than their rows. */
function Name<Row>({ row, hrefOf, onOpen, children }: NameProps<Row>) {
  const href = hrefOf?.(row)
  if (href)
    return (
      <a href={href} data-opener className="row-name">
        {children}
      </a>
    )
  if (!onOpen || hrefOf || !isText(children)) return children
  return (
    <button type="button" data-opener className="row-name">
      {children}
    </button>
  )
}

/** Nothing in it could be pressed by itself. */
function isText(name: ReactNode): boolean {
  if (typeof name === 'string' || typeof name === 'number') return true
  const { type, props } = (name ?? {}) as Partial<ReactElement<Parameters<typeof TwoLines>[0]>>
  return type === TwoLines && isText(props!.first)
}

function Table<Row>(props: RowsProps<Row>) {
  const {
    label,
    rows,
    rowKey,
    columns,
    sort,
    selection,
    canSelect = () => true,
    hrefOf,
    onOpen,
    actions,
    actionsHeader,
    openMenu,
  } = props
  const ids = rows.filter(canSelect).map(rowKey)
  const table = useId()
  const [places] = useState(() => new RowPlaces())
  const placesOf = places.of(rows.map(rowKey))
  const open = wayInto(props)
  const isFixed = columns.some(({ width }) => width)
  // What floats above a row, such as a dialog of its own, isn't in it.
  const rowOf = ({ target }: SyntheticEvent) => {
    const line = (target as Element).closest('tr')
    return line ? rows[line.sectionRowIndex] : undefined
  }
  const choose = (event: SyntheticEvent) => {
    const row = (event.target as Element).matches(CHOICE) && rowOf(event)
    if (row) selection?.toggle(rowKey(row))
  }
  const press = (event: MouseEvent) => {
    const row = rowOf(event)
    if (!row) return
    const menuButton = (event.target as Element).closest<HTMLElement>(MENU)
    if (menuButton) openMenu(row, menuButton)
    else open?.(event, row)
  }
  const touch = (event: SyntheticEvent) => {
    const row = rowOf(event)
    if (row) places.touch(rowKey(row))
  }
  // Without a control in it, a table that is wider than its card could be scrolled by pointers alone.
  const isSorted = sort && columns.some(({ sortable }) => sortable)
  const isReadOnly = !isSorted && !selection && !actions && !open
  return (
    <div ref={moreBeside} className="card overflow-x-auto" tabIndex={isReadOnly ? 0 : undefined}>
      <table
        className={clsx(
          'w-full border-collapse text-left max-xl:[--side:0.5rem]',
          columns.length < MANY ? '[--side:1rem]' : '[--side:0.625rem]',
          isFixed && 'table-fixed',
        )}
        style={{ minWidth: isFixed ? leastWidth(props) : undefined }}
        aria-label={label}
      >
        <thead>
          <tr className="h-10 border-border border-b text-muted-foreground">
            {selection && (
              <th className="w-10 pl-4">
                <Checkbox
                  aria-label="Seleccionar todos"
                  checked={selection.hasAll(ids)}
                  mixed={selection.hasSome(ids)}
                  onCheckedChange={checked => selection.setAll(ids, checked)}
                />
              </th>
            )}
            {columns.map(column => (
              <HeaderCell key={column.key} column={column} sort={sort} isEnd={isEnd(column, columns)} />
            ))}
            {actions && !actionsHeader && <td className="row-end w-12" />}
            {actions && actionsHeader && (
              <th className="row-end w-24 px-4 text-right font-medium text-xs">{actionsHeader}</th>
            )}
          </tr>
        </thead>
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: the rows' own controls do the same by keyboard */}
        <tbody onChange={choose} onClick={press} onPointerDown={touch} onFocus={touch}>
          {rows.map((row, index) => (
            <Line
              key={placesOf[index]}
              id={`${table}${placesOf[index]}`}
              row={row}
              columns={columns}
              choice={
                selection && (canSelect(row) ? (selection.has(rowKey(row)) ? 'chosen' : 'free') : 'none')
              }
              hrefOf={hrefOf}
              onOpen={onOpen}
              hasMenu={actions !== undefined}
            />
          ))}
        </tbody>
      </table>
    </div>
  )
}

/** Dates, amounts and telephone numbers: in two lines they say something else. */
const isFigure = (value: ReactNode) => typeof value === 'string' && /^[^\p{L}]*\d[^\p{L}]*$/u.test(value)

/** So many columns stand closer to each other. */
const MANY = 8

/** Of a column whose sides are 1rem each, as they are where there is room. */
const widthOf = (width: string) => (width.endsWith('%') ? width : `calc(${width} - 2rem + 2 * var(--side))`)

/** Columns that share the rest would run into each other on a tablet: below this width the table scrolls. */
function leastWidth<Row>({ columns, selection, actions }: DataTableProps<Row>): string {
  const widths = columns.map(({ width = '8.5rem' }) => width)
  const share = widths.reduce((sum, width) => sum + (width.endsWith('%') ? Number.parseFloat(width) : 0), 0)
  const others = widths.filter(width => !width.endsWith('%')).map(widthOf)
  return `calc((${[selection ? '2.5rem' : '0rem', actions ? '3rem' : '0rem', ...others].join(' + ')}) / ${Math.max(0.1, 1 - share / 100)})`
}

/** The buttons of a row, in a column of their own. */
const isEnd = <Row,>(column: Column<Row>, columns: Column<Row>[]) =>
  column.hasButtons && column === columns.at(-1) && columns.length > 1

/** What the row is known by: also the title of its card. */
const nameColumn = <Row,>([first, ...others]: Column<Row>[]) =>
  (first?.phone ?? 'title') === 'title' ? first : (others.find(({ phone }) => phone === 'title') ?? first)

const OPENER = '[data-opener]'
const CHOICE = '[data-choice]'
const MENU = '[data-menu]'

type LineProps<Row> = Pick<DataTableProps<Row>, 'hrefOf' | 'onOpen'> & {
  id: string
  row: Row
  columns: Column<Row>[]
  /** Nothing in a table without a selection, `none` for a row that can't be chosen. */
  choice?: 'chosen' | 'free' | 'none'
  hasMenu: boolean
}

/** The table hears what happens in its lines. They hold nothing that a tick changes, so that it draws one anew, not fifty. */
function Line<Row>({ id, row, columns, choice, hrefOf, onOpen, hasMenu }: LineProps<Row>) {
  const selected = choice === 'chosen'
  const isOpening = onOpen !== undefined || hrefOf?.(row) !== undefined
  const name = nameColumn(columns)
  return (
    <tr
      className={clsx(
        // What changes in one row leaves the picture of the others as it is.
        'isolate h-12 border-border border-b last:border-0 hover:bg-muted/50',
        selected && 'chosen bg-primary-soft',
        isOpening && 'cursor-pointer',
      )}
    >
      {choice && (
        <td className="pl-4">
          {choice !== 'none' && (
            <Checkbox aria-label="Seleccionar" aria-describedby={id} data-choice checked={selected} />
          )}
        </td>
      )}
      {columns.map(column => {
        const { key, cell, align, className } = column
        const value = cell(row)
        return (
          <td
            key={key}
            id={column === name ? id : undefined}
            className={clsx(
              'cell px-(--side) py-1.5',
              align === 'end' && 'text-right tabular-nums',
              (align === 'end' || isFigure(value)) && 'whitespace-nowrap',
              isEnd(column, columns) && 'row-end',
              className,
            )}
          >
            {column === name && isOpening ? <Name {...{ row, hrefOf, onOpen }}>{value}</Name> : value}
          </td>
        )
      })}
      {hasMenu && (
        <td className="row-end pr-2 text-right">
          <MenuButton of={id} />
        </td>
      )}
    </tr>
  )
}

type HeaderCellProps<Row> = { column: Column<Row>; sort?: Sort; isEnd?: boolean }

function HeaderCell<Row>({ column, sort, isEnd }: HeaderCellProps<Row>) {
  const { key, header, sortable, align } = column
  const width = column.width && widthOf(column.width)
  // Buttons say what they do: a heading without words would only be in the way of whoever has the table read aloud.
  if (!header) return <td className={isEnd ? 'row-end' : undefined} style={{ width }} />
  const className = clsx(
    'whitespace-nowrap px-(--side) font-medium text-xs',
    align === 'end' && 'text-right',
    isEnd && 'row-end',
  )
  if (!sortable || !sort) {
    return (
      <th className={className} style={{ width }}>
        {header}
      </th>
    )
  }

  const direction = sort.key === key ? sort.direction : undefined
  const Arrow = direction === 'asc' ? ArrowUp : direction === 'desc' ? ArrowDown : ArrowUpDown
  return (
    <th
      className={className}
      style={{ width }}
      aria-sort={direction && (direction === 'asc' ? 'ascending' : 'descending')}
    >
      <button
        type="button"
        onClick={() => sort.toggle(key)}
        className={clsx(
          'inline-flex min-h-8 items-center gap-1 rounded-sm hover:text-foreground',
          direction && 'text-foreground',
        )}
      >
        {header}
        <Arrow className={clsx('size-3.5', !direction && 'opacity-50')} aria-hidden />
      </button>
    </th>
  )
}

function Cards<Row>(props: RowsProps<Row>) {
  const { label, rows, rowKey, columns, selection, canSelect = () => true, actions, openMenu } = props
  const { hrefOf, onOpen } = props
  const list = useId()
  const open = wayInto(props)
  const place = (column: Column<Row>, index: number) =>
    column.phone ?? (index === 0 ? 'title' : isEnd(column, columns) ? 'foot' : 'line')
  const at = (wanted: Column<Row>['phone']) =>
    columns.filter((column, index) => place(column, index) === wanted)
  const [first, ...titles] = at('title')
  const corners = at('corner')
  const lines = at('line')
  return (
    <ul className="flex flex-col gap-2.5" aria-label={label}>
      {rows.map(row => {
        const id = rowKey(row)
        const nameId = `${list}${id}`
        return (
          // biome-ignore lint/a11y/useKeyWithClickEvents: the card's own controls do the same by keyboard
          <li key={id} className="card flex gap-3 px-4 py-3" onClick={open && (event => open(event, row))}>
            {selection && canSelect(row) && (
              <Checkbox
                aria-label="Seleccionar"
                aria-describedby={nameId}
                className="mt-1 size-5"
                checked={selection.has(id)}
                onCheckedChange={() => selection.toggle(id)}
              />
            )}
            <div className="min-w-0 flex-1">
              <div className="flex items-start gap-2">
                <div id={nameId} className="min-w-0 flex-1 font-medium text-base">
                  <Name {...{ row, hrefOf, onOpen }}>{first?.cell(row)}</Name>
                </div>
                {corners.map(({ key, cell }) => (
                  <div key={key} className="shrink-0">
                    {cell(row)}
                  </div>
                ))}
                {actions && <MenuButton of={nameId} onOpen={anchor => openMenu(row, anchor)} />}
              </div>
              {titles.map(({ key, cell }) => (
                <div key={key} className="mt-1 font-medium text-base">
                  {cell(row)}
                </div>
              ))}
              {/* A single button at the foot finds its place beside the lines. */}
              <div className="mt-1 flex flex-wrap items-end gap-y-1.5">
                <dl className="grid max-w-full grow grid-cols-[fit-content(45%)_minmax(0,1fr)] items-start gap-x-3 gap-y-0.5">
                  {lines.map(({ key, header, cell }) => {
                    const value = cell(row)
                    if (value === undefined || value === null || value === false) return null
                    return (
                      <div key={key} className="contents">
                        <dt className="text-muted-foreground empty:hidden">{header}</dt>
                        {/* Only plain words can be cut without losing what they say. */}
                        <dd
                          className={clsx(
                            'min-w-0 break-words',
                            !header && 'col-span-2',
                            typeof value === 'string' && 'line-clamp-4',
                          )}
                        >
                          {breakable(value)}
                        </dd>
                      </div>
                    )
                  })}
                </dl>
                {at('foot').map(({ key, cell }) => (
                  <div key={key} className="ml-auto">
                    {cell(row)}
                  </div>
                ))}
              </div>
            </div>
          </li>
        )
      })}
    </ul>
  )
}

type MenuButtonProps = {
  /** The element with the row's name. */
  of: string
  /** Missing where the table hears of it. */
  onOpen?: (anchor: HTMLElement) => void
}

function MenuButton({ of, onOpen }: MenuButtonProps) {
  const id = `${of}menu`
  return (
    <button
      type="button"
      id={id}
      aria-label="Acciones"
      aria-labelledby={`${id} ${of}`}
      aria-haspopup="menu"
      data-menu
      onClick={onOpen && (event => onOpen(event.currentTarget))}
      className="dots inline-flex size-8 shrink-0 align-middle rounded-sm hover:bg-muted max-phone:-my-2 max-phone:-mr-2.5 max-phone:size-11"
    />
  )
}

/** Rows keep their height; a phone's card grows with what it has to say. */
const LINE = 'line-clamp-3 break-words phone:line-clamp-1 phone:break-all'

/** A name with its address, code or kind beneath. Lines that could wrap, and don't, leave room for other columns. */
export function TwoLines({ first, second }: { first: ReactNode; second?: ReactNode }) {
  return (
    <div className="min-w-0 whitespace-normal phone:not-in-[.table-fixed]:min-w-32">
      <div className={clsx('font-medium', LINE)}>{breakable(first)}</div>
      {second && <div className={clsx('text-muted-foreground text-xs', LINE)}>{breakable(second)}</div>}
    </div>
  )
}
