import type { ReactNode } from 'react'
import { Badge } from '@/ui/Badge'

type CardTitleProps = { icon: ReactNode; title: string; count?: number }

/** The title of a card that holds a list, with the number of its entries. */
export const CardTitle = ({ icon, title, count }: CardTitleProps) => (
  <span className="flex items-center gap-2 [&>svg]:size-4 [&>svg]:text-muted-foreground">
    {icon}
    {title}
    {!!count && <Badge icon={null}>{count}</Badge>}
  </span>
)
