/** A colour that people chose, as text that can be read in both themes. */
export const inkOf = (color: string) => `color(from ${color} xyz var(--ink))`

/** The same colour as the ground of such a text. */
export const softOf = (color: string) => `color-mix(in srgb, ${color} var(--tint-mix), var(--color-card))`

/** The same colour as the ground of white text. */
export const fillOf = (color: string) => `color(from ${color} xyz var(--ground))`
