import clsx from 'clsx'
import type { ReactNode } from 'react'
import { webAddress } from '@/lib/webAddress'

type OutsideLinkProps = {
  /** As it was entered or came from outside: `www.empresa.cl`, a full address, or something that is none. */
  address: string | null | undefined
  /** What to read, instead of the address. */
  children?: ReactNode
  className?: string
}

/** A link whose target somebody else wrote. It opens a new tab that has no hold on ours; what is no address stays text. */
export function OutsideLink({ address, children = address, className }: OutsideLinkProps) {
  const target = webAddress(address)
  if (!target) return <span className={className}>{children}</span>
  return (
    <a
      href={target}
      target="_blank"
      rel="noopener noreferrer"
      className={clsx('break-words text-primary-ink underline-offset-2 hover:underline', className)}
    >
      {children}
    </a>
  )
}
