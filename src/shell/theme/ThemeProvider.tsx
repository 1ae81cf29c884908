/*
 * Settles the theme from the stored choice or else the device, sets the `dark` class on the root
 * element, and gives theme and branding to everything below through `ThemeContext`.
 */
import { type ReactNode, useLayoutEffect } from 'react'
import type { BrandingSettings } from '@/lib/page'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useLocalStorage } from '@/shell/useLocalStorage'
import { brandingStyles } from './brandingStyles'
import { THEME_KEY } from './firstTheme'
import { type Theme, ThemeContext } from './ThemeContext'

type ThemeProviderProps = { branding: BrandingSettings | null | undefined; children: ReactNode }

/** Light or dark, and the tenant's colours over either. */
export function ThemeProvider({ branding, children }: ThemeProviderProps) {
  const [chosen, setTheme] = useLocalStorage<Theme | null>(THEME_KEY, null)
  const deviceIsDark = useMediaQuery('(prefers-color-scheme: dark)')
  // Null means never chosen, and then the device's changes are followed. The first toggle stores a
  // choice, which wins from then on.
  const theme = chosen ?? (deviceIsDark ? 'dark' : 'light')
  const toggleTheme = () => setTheme(theme === 'dark' ? 'light' : 'dark')

  // A layout effect runs before the browser paints, so the old theme doesn't flash after a change.
  useLayoutEffect(() => {
    document.documentElement.classList.toggle('dark', theme === 'dark')
  }, [theme])

  return (
    <ThemeContext
      value={{ theme, setTheme, toggleTheme, branding: branding ?? null, isLoading: branding === undefined }}
    >
      <style>{brandingStyles(branding)}</style>
      {children}
    </ThemeContext>
  )
}
