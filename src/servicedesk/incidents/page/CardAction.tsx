import type { ComponentProps } from 'react'
import { Button } from '@/ui/Button'

/** What can be done in a card, at the end of its head. */
export const CardAction = (props: ComponentProps<'button'>) => (
  <Button variant="ghost" size="small" className="-mr-1 text-primary-ink" {...props} />
)
