/*
 * Lists names with bars scaled to the first entry, or a line saying there is no data. It doesn't
 * sort, so the caller must pass the largest first.
 */
import { formatNumber } from '@/lib/format'
import type { Ranked } from '@/messaging/model/channelMetrics'
import { colorOf } from '@/ui/charts/colors'
import { FilledBar } from '@/ui/FilledBar'
import { Tooltip } from '@/ui/Tooltip'

/** Names with bars beside them, the longest first. */
export function RankedBarList({ label, datos = [] }: { label: string; datos?: Ranked[] }) {
  if (datos.length === 0) return <p className="text-muted-foreground">{label}: sin datos</p>
  // `|| 1` avoids dividing by 0 when the first count is 0. Counts of 40, 10 and 1 give widths of
  // 100, 25 and 2.5, the last raised to 5 to stay visible.
  const most = datos[0]?.cantidad || 1
  return (
    <div className="flex min-w-0 flex-col gap-2">
      <h4 className="text-muted-foreground">{label}</h4>
      <ol className="flex flex-col gap-1.5">
        {datos.map(({ valor, cantidad }, place) => (
          <li key={valor} className="grid grid-cols-[minmax(0,2fr)_minmax(0,3fr)] items-center gap-3">
            <Tooltip text={valor}>
              <span className="truncate">{valor}</span>
            </Tooltip>
            <FilledBar
              width={Math.max(5, (cantidad / most) * 100)}
              color={colorOf({}, place)}
              figure={cantidad > 0 && formatNumber(cantidad)}
            />
          </li>
        ))}
      </ol>
    </div>
  )
}
