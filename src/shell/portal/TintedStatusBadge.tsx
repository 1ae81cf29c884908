import { inkOf } from '@/ui/ink'

type TintedStatusBadgeProps = {
  label?: string
  /** A number sign and six hexadecimal digits; anything else counts as missing. */
  color?: string | null
}

const IS_COLOUR = /^#[0-9a-f]{6}$/i

/** A state in the colour that the server gives it. */
export function TintedStatusBadge({ label, color }: TintedStatusBadgeProps) {
  const isTinted = typeof color === 'string' && IS_COLOUR.test(color)
  return (
    <span
      className="inline-flex h-[1.375rem] items-center rounded-[6px] border border-border px-2 font-medium text-xs"
      style={
        isTinted
          ? { color: inkOf(color), borderColor: color, backgroundColor: `${color}15` }
          : { backgroundColor: '#9ca3af15' }
      }
    >
      {label}
    </span>
  )
}
