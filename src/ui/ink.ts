/** A colour that people chose, as text that can be read in both themes. */
export const inkOf = (color: string) => `color(from ${color} xyz var(--ink))`

/** The same colour as the ground of such a text. */
export const softOf = (color: string) => `color-mix(in srgb, ${color} var(--tint-mix), var(--color-card))`

/** The same colour as the ground of white text. */
export const fillOf = (color: string) => `color(from ${color} xyz var(--ground))`

/** Only a colour reaches the page's styles, whatever was stored. */
export const safeColor = (color: string | null | undefined, usual = '#6B7280'): string =>
  /^#[0-9a-f]{6}$/i.test(color ?? '') ? color! : usual
