import { Link } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { useFlashMessages } from '@/shell/useFlashMessages'
import { ApplicationLogo } from '@/ui/ApplicationLogo'
import terrain from '@/ui/terrain.svg'

/** The plain page of signed-out people: the logo, and a card for what is asked. */
export function GuestLayout({ children }: { children: ReactNode }) {
  useFlashMessages()
  return (
    <div className="relative isolate flex min-h-dvh flex-col items-center gap-6 bg-gray-100 pt-6 [--control-height:2.5rem] sm:justify-center sm:pt-0 max-phone:[--control-height:3rem]">
      {/* The hills of the sign-in page. */}
      <div
        aria-hidden
        className="absolute inset-0 -z-1 bg-primary opacity-30"
        style={{ mask: `url(${terrain}) center / cover` }}
      />
      <Link href="/" className="rounded-sm">
        <ApplicationLogo className="size-20 text-gray-500" />
      </Link>
      <main className="w-full overflow-hidden bg-white px-6 py-5 shadow-md sm:max-w-md sm:rounded-lg">
        {children}
      </main>
    </div>
  )
}
