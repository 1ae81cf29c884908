/** A hexadecimal colour as the theme's variables hold it: `217 91% 60%`. */
export function hexToHslText(hex: string | null | undefined): string | undefined {
  // Exactly six digits, with or without the hash; null, empty text and the short form end in
  // `undefined`.
  const digits = /^#?([0-9a-f]{6})$/i.exec(hex ?? '')?.[1]
  if (!digits) return undefined
  const [red, green, blue] = channels(digits)
  const max = Math.max(red, green, blue)
  const min = Math.min(red, green, blue)
  const lightness = (max + min) / 2
  // Greys leave here because their spread is zero, and both the hue and, for black, the saturation
  // would divide by zero.
  if (max === min) return hslText(0, 0, lightness)
  const spread = max - min
  // For '#3b82f6' the maximum is 0.965 and the minimum 0.231: lightness 0.598, saturation 0.733 /
  // 0.804 = 91%, and a sextant of 3.62 gives hue 217.
  const saturation = spread / (lightness > 0.5 ? 2 - max - min : max + min)
  return hslText(sextant(red, green, blue, spread) * 60, saturation, lightness)
}

export const lightenHsl = (hsl: string | undefined, amount = 10) => shiftLightness(hsl, amount)
export const darkenHsl = (hsl: string | undefined, amount = 10) => shiftLightness(hsl, -amount)

/** Whether dark text reads better on the colour than light text. */
export function isLightColor(hex: string | null | undefined): boolean {
  if (!hex) return true
  const digits = hex.replace('#', '')
  // The short form is doubled digit by digit, '00f' to '0000ff', since `channels` reads six.
  const [red, green, blue] = channels(digits.length === 3 ? digits.replace(/./g, '$&$&') : digits)
  // The weights add up to 1 and green counts most: pure green scores 0.7152 and is light, pure
  // blue 0.0722 and is dark.
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue > 0.5
}

/** Red, green and blue from 0 to 1. */
function channels(digits: string): [number, number, number] {
  const value = Number.parseInt(digits, 16)
  return [(value >> 16) / 255, ((value >> 8) & 255) / 255, (value & 255) / 255]
}

/** Where the hue lies among the six parts of the colour circle. */
function sextant(red: number, green: number, blue: number, spread: number): number {
  // With red on top and less green than blue the quotient is negative; adding 6 brings the hue
  // round to the end of the circle.
  if (red >= green && red >= blue) return (green - blue) / spread + (green < blue ? 6 : 0)
  if (green >= blue) return (blue - red) / spread + 2
  return (red - green) / spread + 4
}

function hslText(hue: number, saturation: number, lightness: number): string {
  return `${Math.round(hue)} ${Math.round(saturation * 100)}% ${Math.round(lightness * 100)}%`
}

function shiftLightness(hsl: string | undefined, amount: number): string | undefined {
  // Only the last percentage is matched, so hue and saturation stay as they are. The result is
  // held within 0 and 100: 95% plus 10 gives 100%.
  return hsl?.replace(
    /(\d+)%$/,
    (_, lightness) => `${Math.min(100, Math.max(0, Number(lightness) + amount))}%`,
  )
}
