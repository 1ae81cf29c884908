import clsx from 'clsx'
import { UserRound } from 'lucide-react'
import { useState } from 'react'
import { initials } from '@/lib/people'

type AvatarProps = { name: string; src?: string | null; className?: string }

/** A person's picture; their initials where there is none, or it doesn't load. */
export function Avatar({ name, src, className }: AvatarProps) {
  const [broken, setBroken] = useState<string | null>(null)
  const letters = initials(name)
  return (
    <span
      className={clsx(
        'inline-flex size-8 shrink-0 select-none items-center justify-center overflow-hidden rounded-full bg-primary-soft font-semibold text-primary-ink text-xs',
        className,
      )}
    >
      {src && src !== broken ? (
        <img src={src} alt="" className="size-full object-cover" onError={() => setBroken(src)} />
      ) : /[\p{L}\d]/u.test(letters) ? (
        letters
      ) : (
        // A phone number alone, for instance.
        <UserRound className="size-[55%]" aria-hidden />
      )}
    </span>
  )
}
