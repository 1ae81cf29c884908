import { hexToHsl } from '@/accounts/branding/hexToHsl'
import type { BrandingSettings } from '@/accounts/model/branding'
import { toast } from '@/ui/toast'

/** The theme's variables that each colour sets, in the light or the dark appearance. */
const OF_SURFACES = {
  body_bg: ['--background'],
  sidebar_bg: ['--sidebar-background', '--sidebar'],
  sidebar_text: ['--sidebar-foreground'],
  navbar_bg: ['--navbar-background'],
  navbar_text: ['--navbar-foreground'],
} as const
const OF_BOTH = { accent_color: ['--primary'], primary_color: ['--sidebar-primary'] } as const

type Surface = keyof typeof OF_SURFACES

/** Dresses the open page in colours that aren't saved yet. */
export function applyThemePreview(settings: BrandingSettings): void {
  const root = document.documentElement
  const isDark = root.classList.contains('dark')
  const set = (variables: readonly string[], hex: string | null | undefined) => {
    const hsl = hexToHsl(hex)
    if (!hsl) return
    const [hue, saturation, lightness] = hsl
    for (const name of variables) root.style.setProperty(name, `${hue} ${saturation}% ${lightness}%`)
  }
  for (const [field, variables] of Object.entries(OF_SURFACES) as [Surface, readonly string[]][]) {
    set(variables, settings[isDark ? (`${field}_dark` as const) : field])
  }
  set(OF_BOTH.accent_color, settings.accent_color)
  set(OF_BOTH.primary_color, settings.primary_color)
  toast.success('Vista previa aplicada')
}

/** For after a save: from then on the shell draws the saved colours. */
export function endThemePreview(): void {
  for (const name of Object.values({ ...OF_SURFACES, ...OF_BOTH }).flat()) {
    document.documentElement.style.removeProperty(name)
  }
}
