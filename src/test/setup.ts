import '@testing-library/jest-dom/vitest'
import { cleanup, configure } from '@testing-library/react'
import { toast } from 'sonner'
import { afterEach } from 'vitest'
import { startToasts } from '@/ui/toast'

afterEach(cleanup)
startToasts(toast)

// Parts loaded on first use are compiled on the way, which takes its time on a busy machine.
configure({ asyncUtilTimeout: 5000 })

// The test browser lays nothing out; tests of the server have none.
if (typeof Element !== 'undefined') Element.prototype.scrollIntoView ??= () => undefined

// Nor does it keep times.
performance.getEntriesByType ??= () => []
