import type { ReactNode } from 'react'
import { formatNumber } from '@/lib/format'
import { LeftOutRows } from '@/shell/lists/LeftOutRows'
import type { useLeftOut } from '@/shell/lists/useLeftOut'
import { Button } from '@/ui/Button'

type ChosenRowsProps = {
  count: number
  /** The noun with its participle: `['incidente seleccionado', 'incidentes seleccionados']` */
  words?: [one: string, many: string]
  /** Chooses everything that matches the filters; left out when nothing more does. */
  onChooseAll?: () => void
  chooseAllText?: string
  onClear: () => void
  /** What the last action left as it was, and where such a record can be mended. */
  leftOut?: ReturnType<typeof useLeftOut>
  hrefOf?: (id: number) => string | undefined
  /** What can be done with the chosen rows, the main action last. */
  children: ReactNode
}

/**
 * What can be done with the rows chosen in a list. Put it after the table: it stands at the foot of the window and
 * moves no row, so that a quick second click meets the row it was meant for.
 */
export function ChosenRows({
  count,
  words = ['seleccionado', 'seleccionados'],
  onChooseAll,
  chooseAllText = 'Seleccionar todos los que cumplen los filtros',
  onClear,
  leftOut,
  hrefOf,
  children,
}: ChosenRowsProps) {
  const hasLeftOut = leftOut !== undefined && leftOut.rows.length > 0
  if (count === 0 && !hasLeftOut) return null
  return (
    <section
      aria-label="Selección"
      className="foot-tools card sticky bottom-[calc(var(--foot)+var(--band)+0.75rem)] z-10 flex flex-wrap items-center gap-2 px-4 py-2 shadow-float max-phone:max-h-[45dvh] max-phone:overflow-y-auto"
    >
      {hasLeftOut && <LeftOutRows rows={leftOut.rows} onClose={leftOut.forget} hrefOf={hrefOf} />}
      {count > 0 && (
        <>
          <p className="mr-auto flex flex-wrap items-center gap-x-2" aria-live="polite">
            <span>
              <b className="tabular-nums">{formatNumber(count)}</b> {words[count === 1 ? 0 : 1]}
            </span>
            {onChooseAll && (
              <Button variant="ghost" size="small" className="text-primary-ink" onClick={onChooseAll}>
                {chooseAllText}
              </Button>
            )}
            <Button variant="ghost" size="small" onClick={onClear}>
              Quitar selección
            </Button>
          </p>
          {children}
        </>
      )}
    </section>
  )
}
