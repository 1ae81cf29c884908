import { Head, Link } from '@inertiajs/react'
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { buttonClass } from '@/ui/Button'

type HeldUpProps = { title: string; icon: LucideIcon; heading: string; children: ReactNode }

/** All that people get to see while their account waits for somebody else: why, and the way out. */
export const HeldUp = ({ title, icon: Icon, heading, children }: HeldUpProps) => (
  <main className="flex min-h-dvh flex-col items-center justify-center gap-3 p-6 text-center">
    <Head title={title} />
    <Icon className="size-8 text-muted-foreground" strokeWidth={1.5} aria-hidden />
    <h1 className="text-balance font-semibold text-xl">{heading}</h1>
    <p className="max-w-sm text-muted-foreground">{children}</p>
    <Link
      href={route('logout')}
      method="post"
      as="button"
      className={buttonClass({ variant: 'outline', className: 'mt-3' })}
    >
      Cerrar sesión
    </Link>
  </main>
)
