import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { appToast } from '@/ui/toast'

/** What the server says of lines, where a row has no place for it: "Línea 12: Hay 3 de Rollo." */
export function tellLines(outcome: WriteOutcome, shown: readonly string[]): void {
  if (outcome.kind !== 'refused') return
  for (const [name, complaint] of Object.entries(outcome.errors)) {
    const [, index, field] = /^items\.(\d+)\.(\w+)$/.exec(name) ?? []
    if (index === undefined || shown.includes(field!)) continue
    appToast.error(`Línea ${Number(index) + 1}: ${[complaint].flat()[0]}`)
    return
  }
}
