/*
 * Draws a course's modality as an icon alone or as a badge, with the badge's words and tone coming
 * from the courses model.
 */
import { Blend, CirclePlay, GraduationCap, type LucideIcon, UsersRound } from 'lucide-react'
import { courseModalities } from '@/hr/model/courses'
import { Badge } from '@/ui/Badge'

const ICONS: Record<string, LucideIcon> = { presencial: UsersRound, online: CirclePlay, hibrido: Blend }

export function ModalityIcon({ modality }: { modality: string }) {
  const Icon = ICONS[modality] ?? GraduationCap
  return <Icon />
}

export function CourseModalityBadge({ modality }: { modality: string }) {
  const { label, tone } = courseModalities.term(modality)
  // An unlisted modality borrows the icon of 'presencial'; passed on unchanged it would get the
  // GraduationCap.
  const known = courseModalities.has(modality) ? modality : 'presencial'
  return (
    <Badge tone={tone} icon={<ModalityIcon modality={known} />}>
      {label}
    </Badge>
  )
}
