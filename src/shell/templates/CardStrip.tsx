import { webAddress } from '@/lib/webAddress'
import type { TemplateCard } from '@/shell/templates/templates'

/** The pictures of a carousel side by side, each with its text and buttons. */
export const CardStrip = ({ cards }: { cards: TemplateCard[] }) => (
  <ul className="mt-2 flex gap-2 overflow-x-auto pb-1">
    {cards.map(({ image, body, buttons = [] }, place) => (
      <li key={place} className="w-44 shrink-0 rounded-md border border-border bg-card p-2">
        <div className="mb-1.5 h-24 overflow-hidden rounded-sm bg-muted">
          {image && <img src={webAddress(image) ?? undefined} alt="" className="size-full object-cover" />}
        </div>
        <p className="wrap-anywhere whitespace-pre-wrap">{body}</p>
        {buttons.map(({ text }, place) => (
          <p key={place} className="mt-1.5 border-border border-t pt-1.5 text-center text-primary-ink">
            {text}
          </p>
        ))}
      </li>
    ))}
  </ul>
)
