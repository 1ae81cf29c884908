/*
 * Provides the frame and the building blocks for the page of a single document. DocumentPage lays
 * out the way back, the heading with its badge, and two columns filled by the caller. Pairs,
 * SumLine and LinesTable are what callers put into those columns: known facts, one line of a sum,
 * and the table of items. None of them keeps state or fetches data; amounts are formatted by a
 * function the caller supplies or arrive already formatted.
 */
import { Head, Link } from '@inertiajs/react'
import { ChevronLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatPercent } from '@/lib/format'
import { useWayBack } from '@/shell/lists/listAsLeft'
import { TintedStatusBadge } from '@/shell/portal/TintedStatusBadge'
import { SideScroll } from '@/ui/SideScroll'

type DocumentPageProps = {
  headTitle: string
  /**
   * The href is the list's plain address; the link's real target is what useWayBack's function
   * returns for it.
   */
  back: { href: string; text: string }
  number: string
  title?: string | null
  badge: { label: string; color: string }
  marks?: ReactNode
  /** The narrow column: what it comes to. */
  side: ReactNode
  children: ReactNode
}

export function DocumentPage({
  headTitle,
  back,
  number,
  title,
  badge,
  marks,
  side,
  children,
}: DocumentPageProps) {
  // The hook hands back a function, so it is called here at the top and applied to the address
  // while rendering.
  const wayBack = useWayBack()
  // The main column comes first in the markup, so on narrow screens the side column falls below
  // it; from lg on they stand side by side at two to one. The zero minimum in minmax lets the
  // columns shrink below the width of their content, so that a wide table does not push the grid
  // apart.
  return (
    <>
      <Head title={headTitle} />
      <Link
        href={wayBack(back.href)}
        className="flex items-center gap-1 self-start text-muted-foreground hover:text-foreground max-phone:min-h-11"
      >
        <ChevronLeft className="size-4" aria-hidden />
        {back.text}
      </Link>
      <header>
        <h1 className="flex flex-wrap items-center gap-2 font-semibold text-xl">
          {number}
          <TintedStatusBadge {...badge} />
          {marks}
        </h1>
        {title && <p className="text-muted-foreground">{title}</p>}
      </header>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,2fr)_minmax(0,1fr)]">
        <div className="flex min-w-0 flex-col gap-4">{children}</div>
        <div className="flex flex-col gap-4">{side}</div>
      </div>
    </>
  )
}

/** Pairs of what is known, two in a row. */
export function Pairs({ pairs }: { pairs: readonly (readonly [label: string, value: ReactNode])[] }) {
  // The label is also the React key, so labels must differ within one call. Any falsy value shows
  // as '-', and that includes the number 0: a caller for whom 0 means something has to pass it as
  // text.
  return (
    <dl className="grid gap-4 sm:grid-cols-2">
      {pairs.map(([label, value]) => (
        <div key={label}>
          <dt className="text-muted-foreground text-xs">{label}</dt>
          <dd className="wrap-anywhere font-medium">{value || '-'}</dd>
        </div>
      ))}
    </dl>
  )
}

type SumLineProps = { label: string; strong?: boolean; className?: string; children: ReactNode }

/**
 * With strong, the line is larger and its label loses the muted colour, as for a total. The digits
 * have equal width, so amounts in lines below each other align.
 */
export const SumLine = ({ label, strong, className = '', children }: SumLineProps) => (
  <p
    className={`flex items-baseline justify-between gap-3 ${strong ? 'font-semibold text-lg' : ''} ${className}`}
  >
    <span className={strong ? undefined : 'text-muted-foreground'}>{label}</span>
    <span className="tabular-nums">{children}</span>
  </p>
)

/**
 * Covers the lines of both quotes and invoices. Invoice lines have no descuento at all, which is
 * why it is optional here.
 */
type Line = {
  id: number
  descripcion: string
  cantidad: number | string
  precio_unitario: number
  /** In per cent, as it was stored. */
  descuento?: number | string | null
  valor: number
}

/**
 * Shared by head and body cells, so that the columns keep the same padding in both.
 */
const CELL = 'px-2 py-2 first:pl-0 last:pr-0 max-phone:px-1.5'

/**
 * The default covers undefined only; null would get past it and fail at items.some, so callers
 * must pass a list or nothing.
 */
export function LinesTable({ items = [], money }: { items?: Line[]; money: (amount: number) => string }) {
  // Asks whether the field exists, not whether there is a discount. A line with descuento null or
  // 0 still brings up the column, while lines without the field, as on invoices, leave it out.
  const hasDiscount = items.some(({ descuento }) => descuento !== undefined)
  // Head and body test the same hasDiscount, otherwise the cells would shift against their
  // headings. In the discount column '10' is shown as a percentage, whereas 0, null and undefined
  // become '-'. Line totals are printed from valor and not worked out from quantity and price.
  return (
    <SideScroll>
      <table className="w-full">
        <thead className="border-border border-b text-muted-foreground text-xs">
          <tr>
            <th className={`${CELL} text-left font-medium`}>Descripción</th>
            <th className={`${CELL} text-right font-medium`}>Cant.</th>
            <th className={`${CELL} text-right font-medium`}>P. Unit.</th>
            {hasDiscount && <th className={`${CELL} text-right font-medium`}>Dto.</th>}
            <th className={`${CELL} text-right font-medium`}>Total</th>
          </tr>
        </thead>
        <tbody className="divide-y divide-border tabular-nums">
          {items.map(line => (
            <tr key={line.id}>
              <td className={`${CELL} wrap-anywhere`}>{line.descripcion}</td>
              <td className={`${CELL} text-right`}>{line.cantidad}</td>
              <td className={`${CELL} text-right`}>{money(line.precio_unitario)}</td>
              {hasDiscount && (
                <td className={`${CELL} text-right`}>
                  {Number(line.descuento) > 0 ? formatPercent(line.descuento) : '-'}
                </td>
              )}
              <td className={`${CELL} text-right font-semibold`}>{money(line.valor)}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </SideScroll>
  )
}
