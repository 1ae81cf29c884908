import { Avatar as Base } from '@base-ui/react/avatar'
import clsx from 'clsx'
import { initials } from '@/lib/format'

type AvatarProps = { name: string; src?: string | null; className?: string }

export function Avatar({ name, src, className }: AvatarProps) {
  return (
    <Base.Root
      className={clsx(
        'inline-flex size-8 shrink-0 select-none items-center justify-center overflow-hidden rounded-full bg-primary-soft font-semibold text-primary-ink text-xs',
        className,
      )}
    >
      {src && <Base.Image src={src} alt="" className="size-full object-cover" />}
      <Base.Fallback>{initials(name)}</Base.Fallback>
    </Base.Root>
  )
}
