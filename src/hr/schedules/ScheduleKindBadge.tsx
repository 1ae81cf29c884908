/*
 * Turns the two flags of a schedule into a single badge, with daytime as the answer when neither
 * is set.
 */
import { Moon, Sun } from 'lucide-react'
import { Badge } from '@/ui/Badge'

type ScheduleKindBadgeProps = { esNocturno: boolean; esRotativo: boolean }

/**
 * The border takes the colour of the text, so a single ink class tints both.
 */
const outlined = (ink: string) => `border border-current ${ink}`

/** At night comes first: a rotating night schedule is one of the night. */
export function ScheduleKindBadge({ esNocturno, esRotativo }: ScheduleKindBadgeProps) {
  if (esNocturno)
    return (
      <Badge look={outlined('text-primary-ink')} icon={<Moon />}>
        Nocturno
      </Badge>
    )
  if (esRotativo)
    return (
      <Badge look={outlined('text-warning-ink')} icon={null}>
        Rotativo
      </Badge>
    )
  return (
    <Badge look={outlined('text-info-ink')} icon={<Sun />}>
      Diurno
    </Badge>
  )
}
