/*
 * Draws the badge for `activo`; a missing value counts as hidden.
 */
import { Badge } from '@/ui/Badge'

export const PublishedState = ({ activo }: { activo?: boolean }) => (
  <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Publicado' : 'Oculto'}</Badge>
)
