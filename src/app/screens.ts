import type { Page } from '@inertiajs/core'
import type { ResolvedComponent } from '@inertiajs/react'
import { reportUnopenedPage } from '@/app/lostAnswers'
import { UnknownScreen } from '@/app/UnknownScreen'
import type { SharedPageProps } from '@/lib/page'
import { forgiveUnknownRoutes } from '@/lib/routes'
import { persistently } from '@/ui/onDemand'

type ScreenFile = { default: ResolvedComponent }

const loaded = new Map<string, ResolvedComponent>()

/**
 * Finds the screen that the server named, as `<area>/<feature>/<Name>`. It loads on first use, together with
 * the staff frame that keeps standing across visits. Screens with a `layout` of their own do without that frame.
 */
export function resolveScreen(
  name: string,
  page?: Page<SharedPageProps>,
): ResolvedComponent | Promise<ResolvedComponent> {
  return loaded.get(name) ?? loadScreen(name, page)
}

async function loadScreen(name: string, page?: Page<SharedPageProps>): Promise<ResolvedComponent> {
  const isStaff = page?.props.auth?.user != null
  // The first page brings the routes that it needs itself.
  const others = () => loaded.size > 0 && globalThis.fetchAllRoutes?.()
  const parts = () => Promise.all([loadFile(name), isStaff && import('@/shell/StaffFrame'), others()])
  // The first page has none before it to stay on: it comes as soon as the connection allows.
  const [screen, frame] = await (loaded.size === 0
    ? persistently(parts)
    : parts().catch(failure => giveUp(name, failure, page)))
  forgiveUnknownRoutes()
  if (!screen) return unknownScreen(name)
  if (frame) screen.default.layout ??= frame.StaffFrame
  loaded.set(name, screen.default)
  return screen.default
}

/** The page says where its own screen is. The others stand in a list, which is fetched ahead once the first one is there. */
async function loadFile(name: string): Promise<ScreenFile | undefined> {
  const link = document.querySelector<HTMLLinkElement>(`link[data-screen="${CSS.escape(name)}"]`)
  if (!link) return (await fetchAllScreens())[`../${name}.screen.tsx`]?.()
  setTimeout(() => fetchAllScreens().catch(() => undefined), 1000)
  return import(/* @vite-ignore */ link.href)
}

type Screens = Record<string, () => Promise<ScreenFile>>

let fetchAllScreens: () => Promise<Screens>

/**
 * Called once, by the entry. The list names every screen by its contents, so that it changes with each of them, and with it
 * whatever names the list: nobody imports the entry, so there the renewing ends.
 */
export function findScreensBy(fetch: () => Promise<Screens>): void {
  fetchAllScreens = fetch
}

/** The server may be newer than the client in this window. */
function unknownScreen(name: string): ResolvedComponent {
  console.error(`There is no screen "${name}": src/${name}.screen.tsx is missing.`)
  return UnknownScreen
}

const lost = new Set<string>()

/** Firefox doesn't ask again for a file that it failed to load once: the second time the page comes as a document. */
function giveUp(name: string, failure: unknown, page?: Page): Promise<never> {
  if (page && lost.has(name)) {
    location.assign(page.url)
    return new Promise(() => undefined)
  }
  lost.add(name)
  reportUnopenedPage()
  throw failure
}
