/*
 * Lays out one matter of the account as a page: a card with a heading and a text inside the app's
 * layout, and the children below them. The title serves both the document's head and the visible
 * heading.
 */
import { Head } from '@inertiajs/react'
import clsx from 'clsx'
import type { ReactNode } from 'react'
import { AppLayout } from '@/shell/AppLayout'

type AccountSectionProps = { title: string; text: string; className: string; children: ReactNode }

/** One matter of the account on a page of its own. */
export function AccountSection({ title, text, className, children }: AccountSectionProps) {
  return (
    <AppLayout>
      <Head title={title} />
      <section className={clsx('card max-w-xl p-6', className)}>
        <header>
          <h2 className="font-medium text-lg">{title}</h2>
          <p className="mt-1 text-muted-foreground">{text}</p>
        </header>
        {children}
      </section>
    </AppLayout>
  )
}
