/*
 * Lays out a title and description on the left and pushes its children to the right, wrapping
 * where space runs short.
 */
import type { ReactNode } from 'react'

type PanelHeadProps = { title: string; description: string; children: ReactNode }

export const PanelHead = ({ title, description, children }: PanelHeadProps) => (
  <header className="flex flex-wrap items-center gap-2">
    <div className="mr-auto">
      <h3 className="font-semibold text-base">{title}</h3>
      <p className="text-muted-foreground">{description}</p>
    </div>
    {children}
  </header>
)
