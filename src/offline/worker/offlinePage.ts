import type { Page } from '@inertiajs/core'
import { findLastPage, findPage, findSimilarPage } from '@/offline/worker/keptPages'
import { documentFor } from '@/offline/worker/pageShell'

/** Screens that show only what the device has, so that no copy is needed. */
const LOCAL_SCREENS: Record<string, string> = { '/offline/conflicts': 'shell/conflicts/Conflicts' }

const NOBODY = { props: { auth: { user: null }, errors: {} }, version: null, flash: {}, rememberedState: {} }

export async function copyOfPage(url: string): Promise<Response | undefined> {
  const page = (await findPage(url)) ?? (await findSimilarPage(url))
  return page && documentFor(page)
}

/** In the frame that the user knows from the last page, or on the bare page for a stranger. */
export async function pageWithoutCopy(url: string): Promise<Response | undefined> {
  const { pathname, search } = new URL(url)
  const component = LOCAL_SCREENS[pathname] ?? 'offline/connection/NotKept'
  const around = (await findLastPage()) ?? (NOBODY as unknown as Page)
  return documentFor({ ...around, component, url: pathname + search })
}
