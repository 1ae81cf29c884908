import { hexToHslText } from '@/shell/theme/colors'

/** Hue, saturation and lightness of a colour of six hexadecimal digits. */
export function hexToHsl(hex: string | null | undefined): [number, number, number] | undefined {
  const [hue, saturation, lightness] = hexToHslText(hex)?.match(/\d+/g)?.map(Number) ?? []
  if (hue === undefined || saturation === undefined || lightness === undefined) return undefined
  return [hue, saturation, lightness]
}
