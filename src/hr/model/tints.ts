/** The colours of what the company publishes: more than states have. */
export type Tint = 'info' | 'success' | 'warning' | 'error' | 'accent' | 'pink' | 'cyan' | 'muted'

/** Light ground with text of the same colour, in both appearances. */
export const TINTS: Record<Tint, string> = {
  info: 'bg-info-soft text-info-ink',
  success: 'bg-success-soft text-success-ink',
  warning: 'bg-warning-soft text-warning-ink',
  error: 'bg-error-soft text-error-ink',
  accent: 'bg-primary-soft text-primary-ink',
  pink: 'bg-[color-mix(in_srgb,#db2777_var(--tint-mix),hsl(var(--card)))] text-[color(from_#db2777_xyz_var(--ink))]',
  cyan: 'bg-[color-mix(in_srgb,#0891b2_var(--tint-mix),hsl(var(--card)))] text-[color(from_#0891b2_xyz_var(--ink))]',
  muted: 'bg-muted text-muted-foreground',
}
