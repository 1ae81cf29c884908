import clsx from 'clsx'
import { OutsideLink } from '@/ui/OutsideLink'

const ADDRESSES = /(https?:\/\/[^\s<>"]+[^\s<>".,;:!?)\]])/g

/** What somebody wrote, with its line breaks, and its web addresses as links. */
export function WrittenText({ text, className }: { text?: string | null; className?: string }) {
  if (!text) return null
  return (
    <p className={clsx('wrap-anywhere whitespace-pre-line', className)}>
      {text.split(ADDRESSES).map((part, place) =>
        // Every second part is an address.
        place % 2 ? <OutsideLink key={place} address={part} /> : part,
      )}
    </p>
  )
}
