/*
 * Renders a header with a text field as its own control inside the app layout, at widths on both
 * sides of a breakpoint, and checks where the field lands. The layout sees the width through a
 * stubbed `matchMedia` that reads one shared variable.
 */
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'

vi.mock('@inertiajs/react', async original => ({
  ...(await original<object>()),
  usePage: () => ({ url: '/panel', props: {} }),
}))

let windowWidth = 0
vi.stubGlobal('matchMedia', (query: string) => {
  // A rem counts as 16 px, so 80rem is 1280: 1279 matches `width < 80rem` and 1280 doesn't.
  // Queries of another form never match.
  const [, sign, rem] = query.match(/width (<|>=) (\d+)rem/) ?? []
  return {
    get matches() {
      return sign === '<' ? windowWidth < Number(rem) * 16 : windowWidth >= Number(rem) * 16
    },
    addEventListener: () => undefined,
    removeEventListener: () => undefined,
  }
})

test.each([
  [1440, 'beside the title'],
  [1280, 'beside the title'],
  [1279, 'before the content'],
  [820, 'before the content'],
  [390, 'before the content'],
])("at %i px a screen's own controls stand once, %s", (width, place) => {
  windowWidth = width
  const header = <PageHeader title="Panel" actions={<input aria-label="Período" />} />
  render(
    <AppLayout header={header}>
      <p>Contenido</p>
    </AppLayout>,
  )
  const body = screen.getByText('Contenido').parentElement!
  // `getByRole` throws on two matches, which proves the "once".
  expect(body.contains(screen.getByRole('textbox', { name: 'Período' }))).toBe(place === 'before the content')
})
