/*
 * Draws a bank movement's signed amount and its text as bare spans; they keep no state and leave
 * the cell or row around them to the caller.
 */
import clsx from 'clsx'
import type { BankMovementRecord } from '@/accounting/model/banks'
import { formatNumber } from '@/lib/format'

/** "+$15.000" for what came in, "-$15.000" for what went out. */
export const MovementAmount = ({ movement: { tipo, monto, moneda } }: { movement: BankMovementRecord }) => (
  <span
    className={clsx(
      'whitespace-nowrap tabular-nums',
      tipo === 'credito' ? 'text-success-ink' : 'text-error-ink',
    )}
  >
    {tipo === 'credito' ? '+' : '-'}${formatNumber(monto)}
    {moneda !== 'CLP' && ` ${moneda}`}
  </span>
)

/**
 * Long texts are cut to one line, so the title keeps the whole description within reach. Without a
 * reference there is no second line.
 */
export const MovementText = ({ movement }: { movement: BankMovementRecord }) => (
  <span className="block min-w-0">
    <span className="block truncate" title={movement.descripcion}>
      {movement.descripcion}
    </span>
    {movement.referencia_externa && (
      <span className="block truncate text-muted-foreground text-xs">Ref: {movement.referencia_externa}</span>
    )}
  </span>
)
