import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { MovementState } from '@/accounting/banks/BankStateBadge'
import type { BankMovementRecord } from '@/accounting/model/banks'
import { shortDay } from '@/accounting/model/days'
import { formatNumber } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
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
    cell: ({ estado_conciliacion, asiento }) => (
      <span className="inline-flex flex-col items-start gap-0.5">
        <MovementState value={estado_conciliacion} />
        {asiento && <EntryNumber entry={asiento} />}
      </span>
    ),
  },
]

/** Where a reconciled movement is in the books. */
function EntryNumber({ entry: { id, numero } }: { entry: { id: number; numero: string } }) {
  const look = 'font-mono text-xs'
  return can(useUser(), 'ver asientos contables') ? (
    <Link
      href={route('contabilidad.asientos.show', id)}
      className={`${look} text-primary-ink hover:underline`}
    >
      {numero}
    </Link>
  ) : (
    <span className={look}>{numero}</span>
  )
}
