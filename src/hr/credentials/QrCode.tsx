/*
 * Draws a text as a QR code in one SVG path, sized by its viewBox.
 */
import { encode } from 'uqr'

/** A text as a code that phones read. */
export function QrCode({ text, className }: { text: string; className?: string }) {
  const { data, size } = encode(text, { border: 2 })
  // A dark module in column 3 of row 2 becomes "M3 2h1v1h-1z"; light ones add nothing.
  const dots = data.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : [])))
  return (
    <svg
      viewBox={`0 0 ${size} ${size}`}
      role="img"
      aria-label="Código QR"
      shapeRendering="crispEdges"
      className={className}
    >
      <rect width={size} height={size} fill="#fff" />
      <path d={dots.join('')} fill="#000" />
    </svg>
  )
}
