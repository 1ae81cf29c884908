import type { ResolvedComponent } from '@inertiajs/react'

/** Every screen of the client, and which files it needs: a list that grows with the areas, and no page waits for. */
export const allScreens = import.meta.glob<{ default: ResolvedComponent }>('../*/**/*.screen.tsx')
