import type { Page } from '@inertiajs/core'
import type { ResolvedComponent } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'

const screens = import.meta.glob<{ default: ResolvedComponent }>('../*/**/*.screen.tsx')

/**
 * Finds the screen that the server named, as `<area>/<feature>/<Name>`. It loads on first use, together with
 * the staff frame that keeps standing across visits. Screens with a `layout` of their own do without that frame.
 */
export async function resolveScreen(name: string, page?: Page<SharedPageProps>): Promise<ResolvedComponent> {
  const load = screens[`../${name}.screen.tsx`]
  if (!load) throw new Error(`Page not found: ${name}`)
  const [screen, frame] = await Promise.all([load(), page?.props.auth?.user && import('@/shell/StaffFrame')])
  if (frame) screen.default.layout ??= frame.StaffFrame
  return screen.default
}
