/*
 * Turns a pattern's name and a colour into CSS that repeats a small SVG tile behind a card face.
 * Each entry of PATTERNS draws its own tile, and patternStyle wraps the drawing as a data URL at
 * the tile's size.
 */
import type { CSSProperties } from 'react'

type Tile = { label: string; width: number; height: number; draw: (color: string) => string }

const line = (path: string, color: string, width: number, opacity: number) =>
  `<path d="${path}" fill="none" stroke="${color}" stroke-width="${width}" opacity="${opacity}"/>`

export const PATTERNS: Record<string, Tile> = {
  wave: {
    label: 'Olas',
    width: 120,
    height: 30,
    // Each wave enters and leaves at the same height, so neighbouring tiles join: the first runs
    // from 0,15 to 120,15, with T mirroring the control point 30,3 to 90,27.
    draw: color =>
      line('M0 15Q30 3 60 15T120 15', color, 1.5, 0.15) + line('M0 26Q30 18 60 26T120 26', color, 1, 0.08),
  },
  waveSoft: {
    label: 'Olas suaves',
    width: 200,
    height: 40,
    draw: color =>
      line('M0 18C50 2 150 34 200 18', color, 1.5, 0.12) + line('M0 32C50 20 150 44 200 32', color, 1, 0.07),
  },
  dots: {
    label: 'Puntos',
    width: 20,
    height: 20,
    draw: color => `<circle cx="10" cy="10" r="1.8" fill="${color}" opacity="0.13"/>`,
  },
  diagonals: {
    label: 'Diagonales',
    width: 16,
    height: 16,
    draw: color => line('M0 16L16 0', color, 1, 0.1),
  },
  grid: {
    label: 'Cuadrícula',
    width: 24,
    height: 24,
    // Only the bottom and right edges; the neighbouring tiles supply the other two.
    draw: color => line('M0 24H24V0', color, 0.8, 0.08),
  },
}

/** The ground of a face; nothing for a pattern that there isn't. */
export function patternStyle(name: string, color: string): CSSProperties {
  // A plain lookup would also find inherited names such as "constructor".
  const tile = Object.hasOwn(PATTERNS, name) ? PATTERNS[name] : undefined
  // The colour comes out of a stored design.
  if (!tile || !/^#[\da-f]{3,8}$/i.test(color)) return {}
  const { width, height, draw } = tile
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${draw(color)}</svg>`
  return {
    backgroundImage: `url("data:image/svg+xml;base64,${btoa(svg)}")`,
    backgroundRepeat: 'repeat',
    backgroundSize: `${width}px ${height}px`,
  }
}
