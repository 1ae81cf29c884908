/*
 * Draws a template as a chat bubble with a title, the body text, a footer and its buttons. Title
 * and footer are left out when they come to nothing, while the body paragraph is rendered in any
 * case.
 */
import { templateText, type WhatsAppTemplate } from '@/messaging/model/templates'
import { componentText } from '@/messaging/templateChoice/componentText'

const MEDIA: Record<string, string> = {
  IMAGE: '📷 Imagen',
  VIDEO: '🎥 Video',
  DOCUMENT: '📄 Documento',
  LOCATION: '📍 Ubicación',
}

/** The message as it will arrive. */
export function TemplatePreview({ template }: { template: WhatsAppTemplate }) {
  const { header, footer, buttons = [] } = template
  // A header of type IMAGE gives its label from MEDIA. A type without an entry there, or no
  // header, falls through to componentText.
  const title = MEDIA[header?.type ?? ''] ?? componentText(header)
  const end = componentText(footer)
  return (
    <figure aria-label="Vista previa" className="rounded-md bg-muted p-3">
      <div className="max-w-sm rounded-md bg-card px-3 py-2 shadow-xs">
        {title && <p className="font-medium">{title}</p>}
        <p className="whitespace-pre-wrap break-words">{templateText(template)}</p>
        {end && <p className="mt-1 text-muted-foreground text-xs">{end}</p>}
        {buttons.map(({ text }) => (
          <p key={text} className="mt-1.5 border-border border-t pt-1.5 text-center text-primary-ink">
            {text}
          </p>
        ))}
      </div>
    </figure>
  )
}
