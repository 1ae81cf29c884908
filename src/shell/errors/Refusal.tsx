import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { portalHome } from '@/shell/portal/portalHome'
import { Button, ButtonLink } from '@/ui/Button'

type RefusalProps = { code: number; title: string; heading: string; children: ReactNode }

/** What opened in a tab of its own has nothing before it but the tab that it came from. */
const leave = () => (history.length > 1 ? history.back() : window.close())

/** Why a page doesn't open, and where to go on. Staff read it within the frame, with the menu at hand. */
export function Refusal({ code, title, heading, children }: RefusalProps) {
  const portal = portalHome()
  // The staff's frame has the page's landmark and its first heading.
  const Part = portal ? 'main' : 'section'
  const Heading = portal ? 'h1' : 'h2'
  return (
    <div className="flex min-h-[70dvh] items-center justify-center p-4">
      <Head title={title} />
      <Part className="card w-full max-w-md px-6 py-10 text-center phone:px-10">
        <p className="font-bold text-7xl text-primary-ink tabular-nums tracking-tight">{code}</p>
        <Heading className="mt-4 font-semibold text-xl">{heading}</Heading>
        {children}
        <div className="mt-8 flex justify-center gap-2">
          <ButtonLink href={portal ?? route('dashboard')}>
            {portal ? 'Ir al inicio' : 'Ir al Dashboard'}
          </ButtonLink>
          <Button variant="outline" onClick={leave}>
            Volver
          </Button>
        </div>
      </Part>
    </div>
  )
}
