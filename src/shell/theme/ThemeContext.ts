/*
 * Carries the theme, its setters and the branding to components; outside a provider they read
 * light, still loading, and setters that do nothing.
 */
import { createContext } from 'react'
import type { BrandingSettings } from '@/lib/page'

export type Theme = 'light' | 'dark'

type ThemeContextValue = {
  theme: Theme
  setTheme: (theme: Theme) => void
  toggleTheme: () => void
  branding: BrandingSettings | null
  /** Until the tenant's branding is known. */
  isLoading: boolean
}

export const ThemeContext = createContext<ThemeContextValue>({
  theme: 'light',
  setTheme: () => {},
  toggleTheme: () => {},
  branding: null,
  isLoading: true,
})
