/*
 * Defines the columns that lists of bank movements share: day, description, amount and
 * reconciliation state. The array is made once, when the module loads, and its cells draw from the
 * record they are given alone.
 */
import clsx from 'clsx'
import { MovementState } from '@/accounting/banks/BankStateBadge'
import { EntryNumber } from '@/accounting/entries/EntryNumber'
import type { BankMovementRecord } from '@/accounting/model/banks'
import { shortDay } from '@/accounting/model/days'
import { formatNumber } from '@/lib/format'
import type { Column } from '@/ui/DataTable'

/** What every list of movements shows first. */
export const movementColumns: Column<BankMovementRecord>[] = [
  { key: 'fecha', header: 'Fecha', width: '6.5rem', phone: 'line', cell: ({ fecha }) => shortDay(fecha) },
  {
    key: 'descripcion',
    header: 'Descripción',
    phone: 'title',
    cell: ({ descripcion, referencia_externa }) => (
      <span className="block min-w-0">
        <span className="block truncate" title={descripcion}>
          {descripcion}
        </span>
        {referencia_externa && (
          <span className="block truncate text-muted-foreground text-xs">Ref: {referencia_externa}</span>
        )}
      </span>
    ),
  },
  {
    key: 'monto',
    header: 'Monto',
    width: '9.5rem',
    align: 'end',
    // The sign follows tipo, not monto: 15000 that isn't 'credito' reads "-$15.000". A currency
    // other than CLP is written behind it, as in "-$15.000 USD".
    cell: ({ tipo, monto, moneda }) => (
      <span
        className={clsx(
          'whitespace-nowrap tabular-nums',
          tipo === 'credito' ? 'text-success-ink' : 'text-error-ink',
        )}
      >
        {tipo === 'credito' ? '+' : '-'}${formatNumber(monto)}
        {moneda !== 'CLP' && ` ${moneda}`}
      </span>
    ),
  },
  {
    key: 'estado',
    header: 'Estado',
    width: '8rem',
    phone: 'corner',
    // The number of the entry stands below the state only when the movement brings an asiento.
    cell: ({ estado_conciliacion, asiento }) => (
      <span className="inline-flex flex-col items-start gap-0.5">
        <MovementState value={estado_conciliacion} />
        {asiento && <EntryNumber entry={asiento} className="text-xs" />}
      </span>
    ),
  },
]
