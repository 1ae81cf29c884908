/*
 * Pins down the style sheet text that `brandingStyles` builds from a tenant's settings: which
 * selector each variable lands under, what is dropped, and which tones are derived from the card.
 * `rules` flattens the line breaks so that the expectations read as one line.
 */
import { expect, test } from 'vitest'
import { brandingStyles } from './brandingStyles'

const rules = (css: string) => css.split('\n').join(' ').trim()

// The unsuffixed background goes to the light rule, the `_dark` one to the dark rule, and the
// accent to both appearances. `app_name` is no style, and 'red' is no hexadecimal colour, so
// neither leaves a trace.
test('each appearance gets its own colours, and what the tenant left empty stays out', () => {
  const css = brandingStyles({
    body_bg: '#ffffff',
    sidebar_text: '',
    navbar_bg_dark: '#000000',
    accent_color: '#3b82f6',
    sidebar_active_bg: '#808080',
    app_name: 'Andes',
  })
  expect(rules(css)).toBe(
    ':root:not(.dark) { --background: 0 0% 100%; } .dark { --navbar-background: 0 0% 0%; } ' +
      ':root { --primary: 217 91% 60%; --sidebar-active: hsl(0 0% 50%); }',
  )
  expect(brandingStyles({ accent_color: 'red' })).toBe('')
  expect(brandingStyles(null)).toBe('')
})

test('edges and quiet surfaces follow the tenant’s cards, towards ink on light ones and light on dark ones', () => {
  const css = rules(
    brandingStyles({ card_bg: '#ffffff', card_bg_dark: '#333333', card_border_dark: '#808080' }),
  )
  expect(css).toContain('--card: 0 0% 100%; --muted: 0 0% 96%; --border: 0 0% 92%;')
  expect(css).toContain('--card: 0 0% 20%; --muted: 0 0% 24%; --border: 0 0% 50%;')
})
