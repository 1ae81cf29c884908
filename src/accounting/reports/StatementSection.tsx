import type { LucideIcon } from 'lucide-react'
import type { CSSProperties } from 'react'
import type { LedgerAccountRecord } from '@/accounting/model/accounts'
import { sumOf } from '@/accounting/model/money'
import { formatPesos } from '@/lib/format'
import type { Tone } from '@/ui/Badge'

const INK: Partial<Record<Tone, string>> = {
  info: 'text-info-ink',
  error: 'text-error-ink',
  primary: 'text-primary-ink',
  success: 'text-success-ink',
  warning: 'text-warning-ink',
}

type StatementSectionProps = {
  title: string
  icon: LucideIcon
  tone: Tone
  /** Those of one kind; without any there is no section. */
  accounts: LedgerAccountRecord[]
  amountHeader: string
  /** Codes step in with the level of their account. */
  isIndented?: boolean
}

/** As accountants write what counts against its kind: in brackets. Without a mark no column would add up. */
const written = (amount: number) => (amount < 0 ? `(${formatPesos(-amount)})` : formatPesos(amount))

/** The accounts of one kind with their balances, and the total of those that take postings. */
export function StatementSection(props: StatementSectionProps) {
  const { title, icon: Icon, tone, accounts, amountHeader, isIndented } = props
  if (accounts.length === 0) return null
  const total = sumOf(accounts.map(({ permite_movimientos, saldo }) => (permite_movimientos ? saldo : 0)))
  const rows = accounts
    .filter(({ permite_movimientos, saldo }) => !permite_movimientos || saldo !== 0)
    .map(account => ({ ...account, amount: account.saldo ? written(account.saldo) : '-' }))
  // The column is as wide as what stands in it, however rich the company; a digit more for bold ones.
  const digits = Math.max(...rows.map(({ amount }) => amount.length), amountHeader.length) + 1
  return (
    <section
      className="card [contain-intrinsic-height:auto_600px] [content-visibility:auto]"
      aria-label={title}
    >
      <header className="flex min-h-12 items-center gap-2 px-4">
        <Icon className={`size-4 ${INK[tone]}`} aria-hidden />
        <h3 className="flex-1 font-semibold">{title}</h3>
        <p className={`font-semibold tabular-nums ${INK[tone]}`}>{written(total)}</p>
      </header>
      <table className="w-full table-fixed text-left">
        <thead>
          <tr className="h-9 border-border border-y text-muted-foreground text-xs uppercase">
            <th className="w-52 px-4 font-medium max-phone:hidden">Código</th>
            <th className="font-medium max-phone:pl-3">Cuenta</th>
            <th
              className="w-[calc(var(--digits)+2rem)] px-4 text-right font-medium max-phone:w-[calc(var(--digits)+1.25rem)] max-phone:pr-3 max-phone:pl-2"
              style={{ '--digits': `${digits * 0.6}rem` } as CSSProperties}
            >
              {amountHeader}
            </th>
          </tr>
        </thead>
        <tbody>
          {rows.map(({ id, codigo, nombre, nivel, permite_movimientos, amount }) => (
            <tr key={id} className={permite_movimientos ? 'h-9' : 'h-9 bg-muted font-semibold'}>
              <td
                className="wrap-anywhere pl-[calc(16px*var(--step))] font-mono text-muted-foreground text-xs max-phone:hidden"
                style={{ '--step': isIndented ? Math.max(1, nivel || 1) : 1 } as CSSProperties}
              >
                {codigo}
              </td>
              <td className="wrap-anywhere max-phone:py-1.5 max-phone:pl-3">
                <span className="block font-mono font-normal text-muted-foreground text-xs phone:hidden">
                  {codigo}
                </span>
                {nombre}
              </td>
              <td className="px-4 text-right tabular-nums max-phone:pr-3 max-phone:pl-2">{amount}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  )
}
