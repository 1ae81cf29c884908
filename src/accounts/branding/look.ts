/*
 * Resolves a company's settings into one complete set of colours, font and logo for a given
 * appearance. Editors and previews take their defaults from here, so a change to one shows in the
 * hints as well as in the pictures.
 */
import type { BrandingSettings } from '@/accounts/model/branding'

export type Mode = 'light' | 'dark'

/** Every colour of a company's look, with the usual ones where it chose none. */
export function lookOf(settings: BrandingSettings, mode: Mode) {
  const isDark = mode === 'dark'
  // Falls back to the default of the same appearance, never to the other one's choice. Empty
  // strings count as not chosen.
  const surface = (
    light: string | null | undefined,
    dark: string | null | undefined,
    usual: [string, string],
  ) => (isDark ? dark : light) || usual[isDark ? 1 : 0]
  // Resolved first because the active menu text and the button fall back to it: with only #aa0000
  // chosen, all three are #aa0000.
  const accent = settings.accent_color || '#3b82f6'
  return {
    body: surface(settings.body_bg, settings.body_bg_dark, ['#f8fafc', '#020617']),
    sidebar: surface(settings.sidebar_bg, settings.sidebar_bg_dark, ['#ffffff', '#0f172a']),
    sidebarText: surface(settings.sidebar_text, settings.sidebar_text_dark, ['#334155', '#e2e8f0']),
    navbar: surface(settings.navbar_bg, settings.navbar_bg_dark, ['#ffffff', '#0f172a']),
    navbarText: surface(settings.navbar_text, settings.navbar_text_dark, ['#334155', '#e2e8f0']),
    card: surface(settings.card_bg, settings.card_bg_dark, ['#ffffff', '#1e293b']),
    border: surface(settings.card_border, settings.card_border_dark, ['#e2e8f0', '#334155']),
    activeBackground: settings.sidebar_active_bg || (isDark ? '#1e293b' : '#eff6ff'),
    activeText: settings.sidebar_active_text || accent,
    accent,
    button: settings.btn_primary_bg || accent,
    buttonText: settings.btn_primary_text || '#ffffff',
    success: settings.success_color || '#22c55e',
    warning: settings.warning_color || '#f59e0b',
    font: settings.font_family || 'inherit',
    logo: (isDark && settings.logo_dark_path) || settings.logo_path || null,
  }
}

/**
 * Derived from the function, so a new entry there is typed at once.
 */
export type Look = ReturnType<typeof lookOf>
