import clsx from 'clsx'
import { type ReactNode, useState } from 'react'

export const TONES = {
  // Chosen rows have the softer one behind it.
  primary: 'bg-primary/15 text-primary-ink',
  info: 'bg-info-soft text-info-ink',
  success: 'bg-success-soft text-success-ink',
  warning: 'bg-warning-soft text-warning-ink',
  violet: 'bg-[hsl(262_83%_58%/0.14)] text-[hsl(262_60%_50%)] dark:text-[hsl(262_90%_78%)]',
}

type PersonCircleProps = {
  tone?: keyof typeof TONES
  src?: string | null
  /** How large it and its letters are. */
  className?: string
  /** At its edge: whether somebody is there. */
  badge?: ReactNode
  /** Initials or a symbol, for whoever has no photo. */
  children: ReactNode
}

/** Somebody in a chat. The name stands beside it. */
export const PersonCircle = (props: PersonCircleProps) => {
  const { tone = 'primary', src, className = 'size-9 text-xs', badge } = props
  const children = (
    <span aria-hidden className="contents">
      {props.children}
    </span>
  )
  return (
    <span
      className={clsx(
        'relative flex shrink-0 select-none items-center justify-center rounded-full font-semibold',
        TONES[tone],
        className,
      )}
    >
      {src ? <Photo src={src}>{children}</Photo> : children}
      {badge}
    </span>
  )
}

/** With words for screen readers, where none beside it say the same. */
export const OnlineDot = ({ children }: { children?: string }) => (
  <span className="absolute right-0 bottom-0 size-2.5 rounded-full border-2 border-card bg-success">
    {children && <span className="sr-only">{children}</span>}
  </span>
)

function Photo({ src, children }: { src: string; children: ReactNode }) {
  const [broken, setBroken] = useState<string>()
  if (src === broken) return children
  return (
    <img
      src={src}
      alt=""
      loading="lazy"
      onError={() => setBroken(src)}
      className="size-full rounded-full object-cover"
    />
  )
}
