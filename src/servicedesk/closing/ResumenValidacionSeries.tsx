import type { SerialValidation } from '@/servicedesk/model/serials'
import { Badge, type Tone } from '@/ui/Badge'

type Verdicts = (SerialValidation | null | undefined)[]

const counted = (count: number, one: string, many: string) => `${count} ${count > 1 ? many : one}`

const GROUPS: { estado: string; tone: Tone; text: (count: number) => string }[] = [
  { estado: 'valida', tone: 'success', text: count => counted(count, 'válida', 'válidas') },
  {
    estado: 'no_existe',
    tone: 'error',
    text: count => `${counted(count, 'nueva', 'nuevas')} (se crearán)`,
  },
  { estado: 'otro_comercio', tone: 'warning', text: count => `${count} de otro comercio` },
]

/** How the serials of a visit were judged, in figures. */
export function ResumenValidacionSeries({ verdicts }: { verdicts: Verdicts }) {
  const groups = GROUPS.flatMap(({ estado, tone, text }) => {
    const count = verdicts.filter(verdict => verdict?.estado === estado).length
    return count > 0 ? [{ estado, tone, words: text(count) }] : []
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
