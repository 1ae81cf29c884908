import { useEffect, useMemo, useState } from 'react'
import type { StockItem } from '@/finance/model/stock'
import { localRows } from '@/finance/stock/localRows'
import { useInvStockOffline } from '@/offline/hooks/collections'

const SIZE = 1000
const PAUSE = 200

/**
 * Keeps the stock on the device for the time without a connection: a part at a time once the page is painted, since
 * thousands of rows at once would hold it up. Shows nothing, so that the table isn't drawn again for it.
 */
export function StockCopy({ rows }: { rows: readonly StockItem[] }) {
  const [part, setPart] = useState({ of: rows, from: -SIZE })
  const from = part.of === rows ? part.from : -SIZE
  useEffect(() => {
    if (from + SIZE >= rows.length) return
    const next = setTimeout(() => setPart({ of: rows, from: from + SIZE }), PAUSE)
    return () => clearTimeout(next)
  }, [rows, from])
  useInvStockOffline(
    useMemo(() => (from < 0 ? undefined : localRows.stock(rows.slice(from, from + SIZE))), [rows, from]),
  )
  return null
}
