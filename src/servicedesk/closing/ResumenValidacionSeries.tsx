/*
 * Turns a list of serial verdicts into one badge per kind of result that occurs, and renders
 * nothing when none does.
 */
import type { SerialValidation } from '@/shell/codes/serials/serial'
import { Badge, type Tone } from '@/ui/Badge'

type ResumenValidacionSeriesProps = {
  verdicts: (SerialValidation | null | undefined)[]
  /** With a sign before each figure. */
  isMarked?: boolean
}

/**
 * The singular form serves every count up to 1: `counted(1, 'válida', 'válidas')` gives "1
 * válida", and a count of 2 gives "2 válidas".
 */
const counted = (count: number, one: string, many: string) => `${count} ${count > 1 ? many : one}`

/**
 * The order here is the order of the badges. A verdict whose `estado` isn't listed is left out of
 * the figures.
 */
const GROUPS: { estado: string; mark: string; tone: Tone; text: (count: number) => string }[] = [
  { estado: 'valida', mark: '✅', tone: 'success', text: count => counted(count, 'válida', 'válidas') },
  {
    estado: 'no_existe',
    mark: '❌',
    tone: 'error',
    text: count => `${counted(count, 'nueva', 'nuevas')} (se crearán)`,
  },
  { estado: 'otro_comercio', mark: '⚠️', tone: 'warning', text: count => `${count} de otro comercio` },
]

/** How the serials of a visit were judged, in figures. */
export function ResumenValidacionSeries({ verdicts, isMarked = false }: ResumenValidacionSeriesProps) {
  const groups = GROUPS.flatMap(({ estado, mark, tone, text }) => {
    // A serial without a verdict is null or undefined and matches no group, so the figures can add
    // up to less than the number of serials.
    const count = verdicts.filter(verdict => verdict?.estado === estado).length
    return count > 0 ? [{ estado, tone, words: isMarked ? `${mark} ${text(count)}` : text(count) }] : []
  })
  if (groups.length === 0) return null
  return (
    <div className="flex flex-wrap gap-1.5">
      {groups.map(({ estado, tone, words }) => (
        <Badge key={estado} tone={tone}>
          {words}
        </Badge>
      ))}
    </div>
  )
}
