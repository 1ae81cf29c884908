/*
 * Lays out a page inside MapFrame as a narrow column of heading, lead and children.
 */
import type { ReactNode } from 'react'
import { MapFrame } from '@/accounts/guest/MapFrame'

type Props = {
  /** The document's title. */
  title: string
  heading: string
  /**
   * Without a lead the paragraph stays in place but empty: its top margin goes, and the bottom one
   * still parts the heading from the children.
   */
  lead?: ReactNode
  children: ReactNode
}

/** One question to whoever wants to come in. */
export function EntranceFrame({ title, heading, lead, children }: Props) {
  return (
    <MapFrame title={title}>
      <div className="mx-auto flex w-full max-w-[22rem] flex-1 flex-col justify-center py-10 max-phone:justify-start max-phone:pt-12">
        <h1 className="font-semibold text-2xl tracking-tight">{heading}</h1>
        <p className="mt-1.5 mb-8 text-pretty text-base text-muted-foreground empty:mt-0">{lead}</p>
        {children}
      </div>
    </MapFrame>
  )
}
