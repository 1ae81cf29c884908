/*
 * Lays out a front page in two parts, stacked at first and side by side from the lg breakpoint.
 * Branding from the shared page props becomes an inline style sheet for the page, and TenantLogo
 * reads the same props by itself, so callers pass only a title and their content.
 */
import { Head, usePage } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { DayOnTheMap } from '@/accounts/guest/DayOnTheMap'
import { TenantLogo } from '@/accounts/guest/TenantLogo'
import type { SharedPageProps } from '@/lib/page'
import { brandingStyles } from '@/shell/theme/brandingStyles'
import { useFlashMessages } from '@/shell/useFlashMessages'

/** Our front pages: words on one side, on the other the working day they lead to. */
export function MapFrame({ title, children }: { title: string; children: ReactNode }) {
  const { branding } = usePage<SharedPageProps>().props
  useFlashMessages()
  return (
    <div className="grid min-h-dvh grid-rows-[1fr_auto] bg-card [--control-height:2.5rem] lg:grid-cols-[minmax(28rem,2fr)_3fr] lg:grid-rows-1 max-phone:[--control-height:3rem]">
      <Head title={title} />
      <style>{brandingStyles(branding)}</style>
      <main className="flex flex-col px-6 pt-[max(1.5rem,env(safe-area-inset-top))] phone:px-10 phone:py-8">
        <TenantLogo />
        {children}
      </main>
      <DayOnTheMap />
    </div>
  )
}
