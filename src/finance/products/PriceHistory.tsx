import clsx from 'clsx'
import type { PriceHistoryEntry } from '@/finance/model/products'
import { formatNumber } from '@/lib/format'
import { Card } from '@/ui/Card'

export type PriceChange = PriceHistoryEntry & { fecha_diff: string }

const plain = (price: number) => formatNumber(price, '0', [0, 3])

export function PriceHistory({ entries }: { entries: readonly PriceChange[] }) {
  return (
    <Card title="Historial de Precios">
      {entries.length === 0 ? (
        <p className="text-muted-foreground">Los precios no han cambiado.</p>
      ) : (
        <div className="max-h-96 overflow-auto">
          <table className="w-full [&_td]:py-2 [&_td]:pr-3 [&_th]:pr-3 [&_th]:pb-2 [&_th]:text-left">
            <thead className="border-border border-b text-muted-foreground text-sm">
              <tr>
                <th>Cuándo</th>
                <th>Precio</th>
                <th>Variante</th>
                <th className="text-right!">Antes</th>
                <th className="text-right!">Ahora</th>
                <th>Quién</th>
              </tr>
            </thead>
            <tbody className="divide-y divide-border">
              {entries.map(entry => {
                const { precio_anterior: before, precio_nuevo: now } = entry
                const isHigher = before === null || Number(now) > Number(before)
                return (
                  <tr key={entry.id}>
                    <td className="whitespace-nowrap text-muted-foreground" title={entry.fecha}>
                      {entry.fecha_diff}
                    </td>
                    <td>
                      <span className="rounded-full bg-muted px-2 font-mono text-xs">
                        {entry.campo === 'precio_unitario' ? 'Venta' : 'Compra'}
                      </span>
                    </td>
                    <td className="text-muted-foreground text-xs">{entry.variante ?? <i>Base</i>}</td>
                    <td className="text-right text-muted-foreground tabular-nums">
                      {before === null ? <i className="text-xs">—</i> : plain(before)}
                    </td>
                    <td
                      className={clsx(
                        'text-right tabular-nums',
                        isHigher ? 'text-error-ink' : 'text-success-ink',
                      )}
                    >
                      {plain(now)}
                    </td>
                    <td className="text-muted-foreground">{entry.usuario}</td>
                  </tr>
                )
              })}
            </tbody>
          </table>
        </div>
      )}
    </Card>
  )
}
