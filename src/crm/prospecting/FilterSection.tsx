import type { ReactNode } from 'react'
import { CountBadge } from '@/ui/Badge'
import { FoldingSection } from '@/ui/FoldingSection'

type FilterSectionProps = {
  title: string
  icon: ReactNode
  defaultOpen?: boolean
  /** How many of its filters are in use. */
  badge?: number
  children: ReactNode
}

/** Filters that belong together, folded away until somebody needs them. */
export const FilterSection = ({
  title,
  icon,
  defaultOpen = false,
  badge = 0,
  children,
}: FilterSectionProps) => (
  <FoldingSection
    title={
      <span className="flex items-center gap-2 [&>svg]:size-4 [&>svg]:text-muted-foreground">
        {icon} {title}
      </span>
    }
    aside={<CountBadge count={badge} className="bg-primary!" />}
    defaultOpen={defaultOpen}
    className="flex flex-col gap-4"
  >
    {children}
  </FoldingSection>
)
