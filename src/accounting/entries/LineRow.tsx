/*
 * Draws the editable lines of a journal entry as a grid, with headings for wide screens and one
 * row per line. A row keeps no state of its own: the values come from the line it is given, and
 * every edit goes up through onChange with the row's index and only the fields that changed. The
 * chosen account decides which further fields the row asks for. Errors are shown under the field
 * they belong to, through one small wrapper shared by all the fields.
 */
import clsx from 'clsx'
import { Trash2 } from 'lucide-react'
import { memo } from 'react'
import { AccountSelect } from '@/accounting/accounts/AccountSelect'
import type { TypedLine } from '@/accounting/entries/entryFields'
import type { AccountOption } from '@/accounting/model/accounts'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Input } from '@/ui/Field'

/**
 * The row is memoized and React compares these props one by one by identity. Untouched rows skip a
 * render only if the parent passes the same line object, accounts, errors and callbacks again; a
 * callback created anew on each render would redraw every row.
 */
type LineRowProps = {
  line: TypedLine
  /**
   * Counted from 0 and passed back in the callbacks, which lets one function serve all rows.
   */
  index: number
  accounts: AccountOption[]
  /**
   * Keyed by the line's own field names, without the position of the line in the entry.
   */
  errors?: Partial<Record<keyof TypedLine, string>>
  /**
   * Gets only what changed, so the receiver has to merge it into the line at that index rather
   * than replace the line.
   */
  onChange: (index: number, changes: Partial<TypedLine>) => void
  /** Missing while there is only this line. */
  onRemove?: (index: number) => void
}

/**
 * Shared by headings and rows so that their columns line up: account, text, two amounts and the
 * remove button. The headings fill four of the five tracks.
 */
const COLUMNS = 'phone:grid-cols-[minmax(0,1.4fr)_minmax(0,1fr)_9rem_9rem_2rem]'

/** What stands below each other in the lines. Phones say it at each amount. */
export const LineHeadings = () => (
  <div
    className={`grid gap-2 border-border border-b px-3 py-2 text-muted-foreground text-xs max-phone:hidden ${COLUMNS}`}
    // The fields have names of their own.
    aria-hidden
  >
    <span>Cuenta</span>
    <span>Glosa</span>
    <span className="pr-3 text-right">Debe</span>
    <span className="pr-3 text-right">Haber</span>
  </div>
)

/** One line of an entry. A key typed in one draws none of the others. */
export const LineRow = memo(function LineRow({
  line,
  index,
  accounts,
  errors = {},
  onChange,
  onRemove,
}: LineRowProps) {
  // Undefined while no account is chosen or the id isn't among the options; the row then shows no
  // further fields.
  const account = accounts.find(({ id }) => id === line.cuenta_id)
  const number = index + 1
  // A line holds a debit or a credit, so typing in one side empties the other. Typing 500 in debe
  // sends { debe: '500', haber: '' }. Clearing debe sends { debe: '' } alone and leaves haber as
  // it is.
  const amount = (side: 'debe' | 'haber', label: string, other: 'debe' | 'haber') => (
    <Cell error={errors[side]}>
      <span className="mb-1 block text-muted-foreground text-xs phone:hidden" aria-hidden>
        {label}
      </span>
      <AmountInput
        aria-label={`${label}, línea ${number}`}
        {...(errors[side] && { 'aria-invalid': true })}
        value={line[side]}
        onValueChange={typed => onChange(index, { [side]: typed, ...(typed && { [other]: '' }) })}
        className="text-right"
      />
    </Cell>
  )
  // Choosing another account changes cuenta_id alone. What was typed in a field that then
  // disappears stays in the line and shows again if a later account asks for it.
  return (
    <li className={`grid items-start gap-2 border-border border-b p-3 max-phone:grid-cols-2 ${COLUMNS}`}>
      <Cell error={errors.cuenta_id} className="max-phone:col-span-2">
        <AccountSelect
          aria-label={`Cuenta, línea ${number}`}
          accounts={accounts}
          value={line.cuenta_id}
          onChange={id => onChange(index, { cuenta_id: id ?? '' })}
        />
      </Cell>
      <Cell error={errors.descripcion} className="max-phone:col-span-2">
        <Input
          aria-label={`Glosa, línea ${number}`}
          placeholder="Glosa"
          value={line.descripcion}
          onChange={event => onChange(index, { descripcion: event.target.value })}
        />
      </Cell>
      {amount('debe', 'Debe', 'haber')}
      {amount('haber', 'Haber', 'debe')}
      {onRemove && (
        <Button
          variant="ghost"
          size="icon"
          aria-label={`Quitar la línea ${number}`}
          title="Quitar la línea"
          onClick={() => onRemove(index)}
          className="max-phone:col-span-2 max-phone:justify-self-end"
        >
          <Trash2 />
        </Button>
      )}
      {account &&
        (account.requiere_partner || account.requiere_centro_costo || account.requiere_fecha_vencimiento) && (
          <div className="col-span-full grid gap-2 phone:grid-cols-3">
            {account.requiere_partner && (
              <Cell error={errors.tercero}>
                <Input
                  aria-label={`Tercero, línea ${number}`}
                  placeholder="Tercero"
                  value={line.tercero}
                  onChange={event => onChange(index, { tercero: event.target.value })}
                />
              </Cell>
            )}
            {account.requiere_centro_costo && (
              <Cell error={errors.centro_costo}>
                <Input
                  aria-label={`Centro de costo, línea ${number}`}
                  placeholder="Centro de costo"
                  value={line.centro_costo}
                  onChange={event => onChange(index, { centro_costo: event.target.value })}
                />
              </Cell>
            )}
            {account.requiere_fecha_vencimiento && (
              <Cell error={errors.vencimiento}>
                <Input
                  type="date"
                  aria-label={`Vencimiento, línea ${number}`}
                  value={line.vencimiento}
                  onChange={event => onChange(index, { vencimiento: event.target.value })}
                />
              </Cell>
            )}
          </div>
        )}
    </li>
  )
})

type CellProps = { error?: string; className?: string; children: React.ReactNode }

/**
 * The zero minimum width lets a cell shrink below the width of its content, which a grid item
 * otherwise refuses to do. The alert role has screen readers announce an error when it appears.
 */
const Cell = ({ error, className, children }: CellProps) => (
  <div className={clsx('min-w-0', className)}>
    {children}
    {error && (
      <p role="alert" className="mt-1 text-error-ink text-xs">
        {error}
      </p>
    )}
  </div>
)
