/*
 * Two badges for a news item: one shows its kind with icon, label and colours looked up from tipo,
 * the other whether it is published or a draft.
 */
import { type NewsItemRecord, newsKind } from '@/hr/model/news'
import { TINTS } from '@/hr/model/tints'
import { newsIcon } from '@/hr/news/newsIcons'
import { Badge } from '@/ui/Badge'

export function NewsKindBadge({ tipo }: { tipo: string }) {
  const Icon = newsIcon(tipo)
  const { label, tint } = newsKind(tipo)
  return (
    <Badge icon={<Icon />} look={TINTS[tint]}>
      {label}
    </Badge>
  )
}

export const NewsStateBadge = ({ activo }: Pick<NewsItemRecord, 'activo'>) => (
  <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Publicada' : 'Borrador'}</Badge>
)
