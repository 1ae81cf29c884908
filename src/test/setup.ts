import '@testing-library/jest-dom/vitest'
import { cleanup } from '@testing-library/react'
import { afterEach } from 'vitest'

afterEach(cleanup)

// The test browser lays nothing out.
Element.prototype.scrollIntoView ??= () => undefined
