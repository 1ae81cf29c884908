import { webcrypto } from 'node:crypto'
import '@testing-library/jest-dom/vitest'
import { cleanup, configure } from '@testing-library/react'
import { toast } from 'sonner'
import { afterEach } from 'vitest'
import { startToasts } from '@/ui/toast'

afterEach(cleanup)
startToasts(toast)

// Parts loaded on first use are compiled on the way, which takes its time on a busy machine.
configure({ asyncUtilTimeout: 15_000 })

// The test browser lays nothing out, keeps no times and has no keys.
Element.prototype.scrollIntoView ??= () => undefined
performance.getEntriesByType ??= () => []
globalThis.matchMedia ??= query => Object.assign(new EventTarget(), { media: query, matches: false }) as never
if (!crypto.subtle) Object.defineProperty(globalThis, 'crypto', { value: webcrypto })
