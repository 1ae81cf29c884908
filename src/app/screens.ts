import type { Page } from '@inertiajs/core'
import type { ResolvedComponent } from '@inertiajs/react'
import { reportUnopenedPage } from '@/app/lostAnswers'
import { UnknownScreen } from '@/app/UnknownScreen'
import type { SharedPageProps } from '@/lib/page'
import { persistently } from '@/ui/onDemand'

const files = import.meta.glob<{ default: ResolvedComponent }>('../*/**/*.screen.tsx')
const loaded = new Map<string, ResolvedComponent>()

/**
 * Finds the screen that the server named, as `<area>/<feature>/<Name>`. It loads on first use, together with
 * the staff frame that keeps standing across visits. Screens with a `layout` of their own do without that frame.
 */
export function resolveScreen(
  name: string,
  page?: Page<SharedPageProps>,
): ResolvedComponent | Promise<ResolvedComponent> {
  return loaded.get(name) ?? loadScreen(name, page?.props.auth?.user != null)
}

async function loadScreen(name: string, isStaff: boolean): Promise<ResolvedComponent> {
  const load = files[`../${name}.screen.tsx`]
  if (!load) return unknownScreen(name)
  // The first page brings the routes that it needs itself.
  const others = () => loaded.size > 0 && globalThis.fetchAllRoutes?.()
  const parts = () => Promise.all([load(), isStaff && import('@/shell/StaffFrame'), others()])
  // The first page has none before it to stay on: it comes as soon as the connection allows.
  const [screen, frame] = await (loaded.size === 0 ? persistently(parts) : parts().catch(giveUp))
  if (frame) screen.default.layout ??= frame.StaffFrame
  loaded.set(name, screen.default)
  return screen.default
}

/** The server may be newer than the client in this window. */
function unknownScreen(name: string): ResolvedComponent {
  console.error(`There is no screen "${name}": src/${name}.screen.tsx is missing.`)
  return UnknownScreen
}

function giveUp(failure: unknown): never {
  reportUnopenedPage()
  throw failure
}
