import type { ReactNode } from 'react'
import { Button, ButtonLink, type ButtonVariant } from '@/ui/Button'

type OpenRecordProps = {
  href: string
  disabled: boolean
  name: string
  look: { variant: ButtonVariant; size?: 'icon'; className?: string }
  children: ReactNode
}

/** Leads to a finished record; without a connection there is nothing to lead to. */
export function OpenRecord({ href, disabled, name, look, children }: OpenRecordProps) {
  if (disabled) {
    return (
      <Button disabled aria-label={name} {...look}>
        {children}
      </Button>
    )
  }
  return (
    <ButtonLink href={href} aria-label={name} {...look}>
      {children}
    </ButtonLink>
  )
}
