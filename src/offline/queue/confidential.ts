import type { Page } from '@inertiajs/core'
import { currentPage } from '@/offline/queue/currentUser'

/**
 * The server has the browser encrypt the history of pages that are nobody else's business. They leave no other copy
 * on the device either: no kept page, no draft, no write that waits.
 */
export const isConfidential = (page: Page = currentPage()): boolean => page.encryptHistory === true
