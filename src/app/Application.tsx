import type { Page } from '@inertiajs/core'
import type { ResolvedComponent } from '@inertiajs/react'
import { type ComponentType, createElement, useState } from 'react'
import { resolveScreen } from '@/app/screens'

type Start = { initialPage: Page; initialComponent?: unknown }

let asked: Page | undefined
let shown: Start | undefined

/** Finds the screen of a page, and notes both as what is on show. */
export async function resolveAndNote(name: string, page?: Page): Promise<ResolvedComponent> {
  asked = page
  const screen = await resolveScreen(name, page)
  // A page that was overtaken by another one never appears.
  if (page && asked === page) shown = { initialPage: page, initialComponent: screen }
  return screen
}

type ApplicationProps<Props> = { App: ComponentType<Props>; props: Props }

/** The page application. Begun again after a crash, it draws the page on show, not the first one of this window. */
export function Application<Props extends Start>({ App, props }: ApplicationProps<Props>) {
  const [start] = useState(() => ({ ...props, ...shown }))
  return createElement(App, start)
}
