import { Head, usePage } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { DayOnTheMap } from '@/accounts/guest/DayOnTheMap'
import { TenantLogo } from '@/accounts/guest/TenantLogo'
import type { SharedPageProps } from '@/lib/page'
import { brandingStyles } from '@/shell/theme/brandingStyles'

type Props = {
  /** The document's title. */
  title: string
  heading: string
  lead: ReactNode
  children: ReactNode
}

/** The way in: what is asked on one side, the day that waits behind it on the other. */
export function EntranceFrame({ title, heading, lead, children }: Props) {
  const { branding } = usePage<SharedPageProps>().props
  return (
    <div className="grid min-h-dvh grid-rows-[1fr_auto] bg-card [--control-height:2.5rem] max-phone:[--control-height:3rem] lg:grid-cols-[minmax(28rem,2fr)_3fr] lg:grid-rows-1">
      <Head title={title} />
      <style>{brandingStyles(branding)}</style>
      <main className="flex flex-col px-6 pt-[max(1.5rem,env(safe-area-inset-top))] pb-[max(1.5rem,env(safe-area-inset-bottom))] phone:px-10 phone:py-8">
        <TenantLogo />
        <div className="mx-auto flex w-full max-w-[22rem] flex-1 flex-col justify-center py-10 max-phone:justify-start max-phone:pt-12">
          <h1 className="font-semibold text-2xl tracking-tight">{heading}</h1>
          <p className="mt-1.5 text-base text-muted-foreground">{lead}</p>
          <div className="mt-8">{children}</div>
        </div>
      </main>
      <DayOnTheMap />
    </div>
  )
}
