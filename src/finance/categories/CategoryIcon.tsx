/*
 * Draws a category's icon on a coloured square, with fallbacks for a missing colour or icon.
 */
import type { CategoriaGasto } from '@/finance/model/categories'
import { FontIcon } from '@/ui/FontIcon'

export const USUAL_ICON = '📁'

/** The tile in a category's colour. */
export function CategoryIcon({
  category: { color, icono },
}: {
  category: Pick<CategoriaGasto, 'color' | 'icono'>
}) {
  // Trimming comes first: " fa-car " becomes "fa-car" and goes to FontIcon, an emoji is printed as
  // text, and a blank string ends as USUAL_ICON.
  const icon = icono?.trim()
  return (
    <span
      className="flex size-11 shrink-0 items-center justify-center rounded-md text-white text-xl"
      style={{ backgroundColor: color || '#3B82F6' }}
      aria-hidden
    >
      {icon?.startsWith('fa') ? <FontIcon name={icon} /> : icon || USUAL_ICON}
    </span>
  )
}
