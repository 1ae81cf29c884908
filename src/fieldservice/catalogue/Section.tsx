/*
 * Provides the frame for a titled part of a page and the notice shown while a service has no
 * ticket types.
 */
import type { ReactNode } from 'react'
import { ButtonLink } from '@/ui/Button'

/**
 * `action` sits opposite the title; when it is left out, the header holds the texts alone.
 */
type SectionProps = { title: string; subtitle: string; action?: ReactNode; children: ReactNode }

/**
 * The title doubles as the section's accessible name, which lets screen readers announce it as a
 * landmark.
 */
export const Section = ({ title, subtitle, action, children }: SectionProps) => (
  <section aria-label={title} className="flex flex-col gap-3">
    <header className="flex flex-wrap items-end justify-between gap-3">
      <div>
        <h2 className="font-semibold text-base">{title}</h2>
        <p className="text-muted-foreground">{subtitle}</p>
      </div>
      {action}
    </header>
    {children}
  </section>
)

/** A service without ticket types has nothing to set up yet. */
export const NoTypes = ({ text, createType }: { text: string; createType: string }) => (
  <div className="card flex flex-col items-center gap-2 p-6 text-center">
    <p className="font-medium">Primero configura los tipos de tickets</p>
    <p className="text-muted-foreground">{text}</p>
    <ButtonLink href={createType} className="mt-2">
      Crear Tipo de Ticket
    </ButtonLink>
  </div>
)
