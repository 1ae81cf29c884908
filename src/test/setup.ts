import '@testing-library/jest-dom/vitest'
import { cleanup } from '@testing-library/react'
import { afterEach } from 'vitest'

afterEach(cleanup)

// The test browser lays nothing out; tests of the server have none.
if (typeof Element !== 'undefined') Element.prototype.scrollIntoView ??= () => undefined
