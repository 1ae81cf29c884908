import type { Page } from '@inertiajs/core'

/** A page as its user last saw it. */
export type KeptPage = Page & { keptAt: number; servedOffline?: boolean }

/** When the page on screen is a copy: the time of it. Any answer of the server replaces the copy. */
export const keptAt = (page: Page): number | undefined => (page as Partial<KeptPage>).keptAt

/**
 * The device had no connection when the page on screen was put together, and has one by now. Nobody hears the event
 * if it comes before the page's script runs.
 */
export const isConnectedSince = (page: Page): boolean =>
  (page as Partial<KeptPage>).servedOffline === true && navigator.onLine
