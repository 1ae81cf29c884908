/*
 * Turns a tenant's settings into CSS custom properties, written as up to three rules: light, dark,
 * and one for both. `appearance` and `bothAppearances` map settings to variables, with colours
 * converted by the helpers from `./colors`, and `rule` prints what has a value. A setting that is
 * missing, empty or malformed becomes `undefined` on the way and its declaration is dropped, so
 * the theme's own value stays in force.
 */
import type { BrandingSettings } from '@/lib/page'
import { darkenHsl, hexToHslText, isLightColor, lightenHsl } from './colors'

/** The style sheet of a tenant's own colours and font. Whatever the tenant left empty keeps the theme's value. */
export function brandingStyles(branding: BrandingSettings | null | undefined): string {
  if (!branding) return ''
  // The light rule excludes `.dark` on purpose: with a plain `:root`, a tenant who set only the
  // light colours would see them on dark pages too, instead of the theme's dark values.
  return [
    rule(':root:not(.dark)', appearance(branding, '')),
    rule('.dark', appearance(branding, '_dark')),
    rule(':root', bothAppearances(branding)),
  ].join('')
}

type Variables = Record<string, string | undefined>

function appearance(branding: BrandingSettings, suffix: '' | '_dark'): Variables {
  // The suffix picks the appearance: 'card_bg' is read as `card_bg` for light and as
  // `card_bg_dark` for dark.
  const color = (setting: string) => text(branding[setting + suffix])
  const card = color('card_bg')
  return {
    '--background': hexToHslText(color('body_bg')),
    '--sidebar': hexToHslText(color('sidebar_bg')),
    '--sidebar-background': hexToHslText(color('sidebar_bg')),
    '--sidebar-foreground': hexToHslText(color('sidebar_text')),
    '--navbar-background': hexToHslText(color('navbar_bg')),
    '--navbar-foreground': hexToHslText(color('navbar_text')),
    '--card': hexToHslText(card),
    '--muted': shade(card, 4),
    '--border': hexToHslText(color('card_border')) ?? shade(card, 8),
  }
}

function bothAppearances(branding: BrandingSettings): Variables {
  // These variables hold a whole `hsl(...)` colour, while the ones passed straight through
  // `hexToHslText` hold only the bare numbers. The two forms are not interchangeable where the
  // variables are used.
  const color = (setting: string) => hslColor(text(branding[setting]))
  return {
    '--primary': hexToHslText(text(branding.accent_color)),
    '--primary-foreground': hexToHslText(text(branding.btn_primary_text)),
    '--button-fill': color('btn_primary_bg'),
    '--sidebar-primary': hexToHslText(text(branding.primary_color)),
    '--sidebar-active': color('sidebar_active_bg'),
    '--sidebar-active-foreground': color('sidebar_active_text'),
    '--sidebar-hover': color('sidebar_hover_bg'),
    '--success': hexToHslText(text(branding.success_color)),
    '--warning': hexToHslText(text(branding.warning_color)),
    '--font-interface': fontList(text(branding.font_family)),
  }
}

function rule(selector: string, variables: Variables): string {
  // An empty string is dropped like `undefined`; `fontList` can return one when nothing of the
  // name is left.
  const declarations = Object.entries(variables).flatMap(([name, value]) =>
    value ? `${name}: ${value};` : [],
  )
  // A rule without declarations is left out whole, so settings with no usable style give an empty
  // string.
  return declarations.length ? `${selector} {\n${declarations.join('\n')}\n}\n` : ''
}

const text = (setting: unknown) => (typeof setting === 'string' ? setting : undefined)

function hslColor(hex: string | undefined): string | undefined {
  // '#808080' becomes `hsl(0 0% 50%)`; what cannot be converted stays `undefined`, not
  // `hsl(undefined)`.
  const hsl = hexToHslText(hex)
  return hsl && `hsl(${hsl})`
}

/** A tone that stands out a little from the tenant's surface, whichever way there is room. */
function shade(hex: string | undefined, amount: number): string | undefined {
  // A white card at 100% gives 96% for an amount of 4, and '#333333' at 20% gives 24%. Without a
  // card colour the result is `undefined`.
  const hsl = hexToHslText(hex)
  return isLightColor(hex) ? darkenHsl(hsl, amount) : lightenHsl(hsl, amount)
}

/** Only what names fonts: the rest of the style sheet is not the tenant's to write. */
const fontList = (fonts: string | undefined) => fonts?.replace(/[^\p{L}\p{N}\s,'"_-]/gu, '').trim()
