/*
 * Rebuilds a template message from its payload: header, filled text, footer, buttons and cards,
 * with the template's name at the foot. `templateText` fills the gaps in the body, while `Header`
 * chooses between media and a line of text. Buttons are drawn as labels only, since they are the
 * customer's to press.
 */
import { Copy, ExternalLink, FileText, type LucideIcon, Phone, Reply } from 'lucide-react'
import type { ContentProps } from '@/messaging/officialInbox/bubbles/MessageContent'
import { templateText } from '@/messaging/officialInbox/bubbles/templateText'
import { WrittenText } from '@/messaging/officialInbox/bubbles/WrittenText'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { type Fields, fieldsOf, firstText, listOf, textOf } from '@/messaging/thread/body/payload'
import { VideoPlayer } from '@/messaging/thread/body/players'
import { CardStrip } from '@/shell/templates/CardStrip'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * Keys are in lower case because the lookup lowers the type first. A type that is not here gets
 * the `Reply` icon.
 */
const BUTTON_ICONS: Record<string, LucideIcon> = { url: ExternalLink, phone_number: Phone, copy_code: Copy }

/** An approved message as the customer saw it. */
export function TemplateContent({ message }: ContentProps) {
  const payload = fieldsOf(message.webhook_payload)
  const footer = textOf(payload.footer)
  const buttons = listOf(payload.buttons)
  // The payload's fields have no known types, so each card is rebuilt with plain strings before it
  // goes to `CardStrip`.
  const cards = listOf(payload.cards).map(card => ({
    image: textOf(card.image),
    body: textOf(card.body),
    buttons: listOf(card.buttons).map(({ type, text }) => ({ type: textOf(type), text: textOf(text) })),
  }))
  return (
    <>
      <Header payload={payload} />
      <WrittenText text={templateText(message)} />
      {footer && <p className="mt-1 text-muted-foreground text-xs">{footer}</p>}
      {buttons.length > 0 && (
        <ul className="mt-1.5 divide-y divide-border border-border border-t">
          {buttons.map((button, place) => {
            // 'URL' and 'url' both find `ExternalLink`; 'QUICK_REPLY' finds nothing and gets
            // `Reply`.
            const Icon = BUTTON_ICONS[textOf(button.type).toLowerCase()] ?? Reply
            return (
              <li
                key={place}
                className="flex items-center justify-center gap-2 py-1.5 font-medium text-primary-ink"
              >
                <Icon className="size-3.5 shrink-0" aria-hidden /> {firstText(button.text, button.title)}
              </li>
            )
          })}
        </ul>
      )}
      {cards.length > 0 && <CardStrip cards={cards} />}
      <p className="mt-1 flex items-center gap-1 text-2xs text-muted-foreground">
        <FileText className="size-3 shrink-0" aria-hidden />
        <span className="truncate">{firstText(payload.template_name, 'Template')}</span>
      </p>
    </>
  )
}

/**
 * Media wins over words: with a usable source, the header's text is not drawn.
 */
function Header({ payload }: { payload: Fields }) {
  const source = mediaSource(payload.header_media_url)
  const text = textOf(payload.header)
  // An empty text is returned as '', which React draws as nothing.
  if (!source) return text && <p className="wrap-anywhere mb-0.5 font-semibold">{text}</p>
  // Compared as it comes, in lower case. Any other value, or none, ends in the document link
  // below, so the media can still be opened.
  const kind = textOf(payload.header_media_type)
  if (kind === 'video') return <VideoPlayer source={source} />
  if (kind === 'image') {
    return (
      <OutsideLink address={source} className="mb-1 block">
        <img
          src={source}
          alt="Header del template"
          className="max-h-56 min-h-24 w-full rounded-md bg-muted object-cover"
        />
      </OutsideLink>
    )
  }
  // The file's name is the link's text, with a general phrase when the payload has none.
  return (
    <p className="mb-1 flex items-center gap-2 rounded-md bg-muted px-2.5 py-2">
      <FileText className="size-5 shrink-0 text-muted-foreground" aria-hidden />
      <OutsideLink address={source}>
        {firstText(payload.header_media_filename, 'Documento adjunto')}
      </OutsideLink>
    </p>
  )
}
