/*
 * Frames a group of form fields as a card, with the icon, title and optional description in a
 * ruled header and the children in a padded body; it holds no state.
 */
import type { ReactNode } from 'react'

type BrandingSectionProps = { title: string; description?: string; icon?: ReactNode; children: ReactNode }

export function BrandingSection({ title, description, icon, children }: BrandingSectionProps) {
  return (
    <section className="card">
      <header className="flex items-start gap-2.5 border-border border-b px-4 py-3 [&>svg]:mt-0.5 [&>svg]:size-4 [&>svg]:text-muted-foreground">
        {icon}
        <div>
          <h3 className="font-semibold text-base">{title}</h3>
          {description && <p className="text-muted-foreground">{description}</p>}
        </div>
      </header>
      <div className="p-4">{children}</div>
    </section>
  )
}
