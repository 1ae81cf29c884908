/*
 * Checks that the theme and the tenant's styles reach the real document. The script for the first
 * paint and the mounted provider are run against the same root element and local storage, since
 * both must come to the same answer about dark or light.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { use } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { BrandingSettings } from '@/lib/page'
import { FIRST_THEME_SCRIPT } from './firstTheme'
import { ThemeContext } from './ThemeContext'
import { ThemeProvider } from './ThemeProvider'

const root = document.documentElement
let deviceIsDark = false

beforeEach(() => {
  localStorage.clear()
  root.className = ''
  deviceIsDark = false
  vi.stubGlobal('matchMedia', () => ({
    // A getter, so that a test can set `deviceIsDark` after the stub is in place and still be
    // heard.
    get matches() {
      return deviceIsDark
    },
    addEventListener: () => {},
    removeEventListener: () => {},
  }))
})

function Toggle() {
  const { theme, toggleTheme } = use(ThemeContext)
  return (
    <button type="button" onClick={toggleTheme}>
      {theme}
    </button>
  )
}

const show = (branding?: BrandingSettings) =>
  render(
    <ThemeProvider branding={branding}>
      <Toggle />
    </ThemeProvider>,
  )

/** What the page shell's script decides before anything is painted. */
function firstPaintIsDark(): boolean {
  // Without this the class left by the provider could pass for the script's own decision.
  root.className = ''
  new Function(FIRST_THEME_SCRIPT)()
  return root.classList.contains('dark')
}

test.each([false, true])('follows the device (dark: %s) until the user chooses', dark => {
  deviceIsDark = dark
  expect(firstPaintIsDark()).toBe(dark)
  show()
  expect(root.classList.contains('dark')).toBe(dark)

  fireEvent.click(screen.getByText(dark ? 'dark' : 'light'))
  expect(root.classList.contains('dark')).toBe(!dark)
  // The device still says the opposite, so this passes only if the click was stored where the
  // script reads it.
  expect(firstPaintIsDark()).toBe(!dark)
})

const variable = (name: string) => getComputedStyle(root).getPropertyValue(name)

test('another tenant’s page replaces all of it, and a font can’t bring rules along', () => {
  const { rerender, unmount } = show({ body_bg: '#ffffff', accent_color: '#3b82f6' })
  // The grey has three equal channels of 128 out of 255: no hue, no saturation and about 50%
  // lightness. It brings no `body_bg`, so the first tenant's background must vanish.
  const branding = { accent_color: '#808080', font_family: 'Lato } body { color: red' }
  rerender(<ThemeProvider branding={branding}>{null}</ThemeProvider>)
  expect(variable('--primary')).toBe('0 0% 50%')
  expect(variable('--background')).toBe('')
  expect(getComputedStyle(document.body).color).not.toBe('rgb(255, 0, 0)')
  unmount()
  expect(variable('--primary')).toBe('')
})
