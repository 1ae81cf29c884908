/*
 * Draws a foldable warning about the people who didn't make it into a campaign. The title adds up
 * the groups and names each reason with its count; the fold lists the names under each reason. A
 * group may count more people than it names, and the rest is then told as a number. The close
 * button is there only when the caller passes `onClose`.
 */
import { TriangleAlert, X } from 'lucide-react'
import { counted, formatNumber } from '@/lib/format'
import type { LeftOutPeople } from '@/messaging/model/campaigns'
import { Button } from '@/ui/Button'
import { FoldingSection } from '@/ui/FoldingSection'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

type LeftOutProps = {
  omitidos: LeftOutPeople[] /** Missing for those who only look. */
  onClose?: () => void
}

/** Who was to be added to the campaign and gets nothing from it: by reasons, with the names behind a press. */
export function LeftOut({ omitidos, onClose }: LeftOutProps) {
  // An empty list draws nothing at all, not even the close button.
  if (!omitidos.length) return null
  // Adds the groups' totals, not the lengths of `nombres`: a group with total 120 and 50 names
  // counts as 120 here, and its line of names ends in "y 70 más".
  const total = omitidos.reduce((sum, group) => sum + group.total, 0)
  return (
    <section aria-label="Quedaron fuera" className="flex items-start gap-1 *:first:min-w-0 *:first:flex-1">
      <FoldingSection
        title={
          <span className="flex flex-wrap items-center gap-x-2">
            <TriangleAlert className="size-4 shrink-0 text-warning-ink" aria-hidden />
            {counted(total, 'persona quedó fuera', 'personas quedaron fuera')}
            <span className="font-normal text-muted-foreground">
              {omitidos.map(({ motivo, total }) => `${motivo.replace(/\.$/, '')}: ${total}`).join(' · ')}
            </span>
          </span>
        }
      >
        <ul {...scrollsByKeyboard} className="flex max-h-56 flex-col gap-2 overflow-y-auto">
          {omitidos.map(({ motivo, total, nombres }) => (
            <li key={motivo}>
              <p className="font-medium">{motivo}</p>
              <p className="wrap-anywhere text-muted-foreground">
                {nombres.join(' · ')}
                {total > nombres.length && ` y ${formatNumber(total - nombres.length)} más`}
              </p>
            </li>
          ))}
        </ul>
      </FoldingSection>
      {onClose && (
        <Button variant="ghost" size="icon" aria-label="Cerrar la lista" title="Cerrar" onClick={onClose}>
          <X />
        </Button>
      )}
    </section>
  )
}
