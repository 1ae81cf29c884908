/*
 * Draws a template as a chat message: header, text, footer and buttons in one bubble, and the
 * cards of a carousel beneath it. Text and cards are filled from the same `values`; without them
 * the placeholders stay visible.
 */
import type { ReactNode } from 'react'
import { CardStrip } from '@/shell/templates/CardStrip'
import { componentText } from '@/shell/templates/componentText'
import {
  filledCards,
  filledText,
  type TemplateValues,
  type WhatsAppTemplate,
} from '@/shell/templates/templates'

const MEDIA: Record<string, string> = {
  IMAGE: '📷 Imagen',
  VIDEO: '🎥 Video',
  DOCUMENT: '📄 Documento',
  LOCATION: '📍 Ubicación',
}

type TemplatePreviewProps = {
  template: WhatsAppTemplate
  values?: TemplateValues
  /** The file above the text, in the place of the word for it. */
  media?: ReactNode
}

/** The message as it will arrive. */
export function TemplatePreview({ template, values = {}, media }: TemplatePreviewProps) {
  const { header, footer, buttons = [], cards = [] } = template
  // The type decides before the text: `image` becomes `IMAGE` and shows "📷 Imagen", whereas a type
  // that isn't in `MEDIA` shows the header's own text. Without a header the title is empty and no
  // line is drawn.
  const title = MEDIA[header?.type?.toUpperCase() ?? ''] ?? componentText(header)
  const end = componentText(footer)
  return (
    <figure aria-label="Vista previa" className="rounded-md bg-muted p-3">
      <div className="max-w-sm rounded-md bg-card px-3 py-2 shadow-xs">
        {media ?? (title && <p className="font-medium">{title}</p>)}
        <p className="wrap-anywhere whitespace-pre-wrap">{filledText(template, values)}</p>
        {end && <p className="mt-1 text-muted-foreground text-xs italic">{end}</p>}
        {buttons.map(({ text }, place) => (
          <p key={place} className="mt-1.5 border-border border-t pt-1.5 text-center text-primary-ink">
            {text}
          </p>
        ))}
      </div>
      {cards.length > 0 && <CardStrip cards={filledCards(cards, values)} />}
    </figure>
  )
}
