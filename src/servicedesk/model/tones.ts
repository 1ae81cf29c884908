/** A tone's classes with a dark-theme variant, and those for places that ignore the theme. */
type Look = { badge: string; badgeNoTheme: string }

const themed = (badge: string, badgeNoTheme: string): Look => ({ badge, badgeNoTheme })
const coloured = (plain: string, dark: string): Look => ({ badge: `${plain} ${dark}`, badgeNoTheme: plain })

/** The colours of the service desk's states. The first six follow the company's theme. */
export const TONES = {
  muted: themed('bg-muted text-muted-foreground', 'bg-slate-100 text-slate-600'),
  accent: themed('bg-primary-soft text-primary-ink', 'bg-blue-50 text-blue-700'),
  info: themed('bg-info-soft text-info-ink', 'bg-blue-50 text-blue-700'),
  success: themed('bg-success-soft text-success-ink', 'bg-emerald-50 text-emerald-700'),
  warning: themed('bg-warning-soft text-warning-ink', 'bg-amber-50 text-amber-800'),
  error: themed('bg-error-soft text-error-ink', 'bg-red-50 text-red-700'),
  violet: coloured('bg-violet-50 text-violet-700', 'dark:bg-violet-950 dark:text-violet-300'),
  purple: coloured('bg-purple-50 text-purple-700', 'dark:bg-purple-950 dark:text-purple-300'),
  indigo: coloured('bg-indigo-50 text-indigo-700', 'dark:bg-indigo-950 dark:text-indigo-300'),
  rose: coloured('bg-rose-50 text-rose-700', 'dark:bg-rose-950 dark:text-rose-300'),
  emerald: coloured('bg-emerald-50 text-emerald-700', 'dark:bg-emerald-950 dark:text-emerald-300'),
  amber: coloured('bg-amber-50 text-amber-800', 'dark:bg-amber-950 dark:text-amber-300'),
  orange: coloured('bg-orange-50 text-orange-700', 'dark:bg-orange-950 dark:text-orange-300'),
  cyan: coloured('bg-cyan-50 text-cyan-800', 'dark:bg-cyan-950 dark:text-cyan-300'),
} satisfies Record<string, Look>

export type ToneName = keyof typeof TONES

/** For the one state of a page that has to be seen first. */
export const SOLID_TONES = { success: 'bg-success-fill text-white', error: 'bg-error-fill text-white' }
