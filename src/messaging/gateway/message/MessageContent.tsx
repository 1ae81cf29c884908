/*
 * Chooses how a message is drawn from its tipo. Media stand above the text, a location gets a
 * card, and templates and interactive messages show their choices as boxes below the text.
 * Anything else, a medium without a source included, comes down to the text alone. The metadata
 * may have any shape, so it passes through fieldsOf once at the top, and its parts are read with
 * the payload helpers. Templates and interactive messages also stand within an error boundary that
 * leaves the text if drawing them throws.
 */
import { Component, type ComponentType, type ReactNode } from 'react'
import { FormattedText } from '@/messaging/gateway/message/FormattedText'
import { LocationCard } from '@/messaging/gateway/message/LocationCard'
import { AudioNote, DocumentCard, Picture, Video } from '@/messaging/gateway/message/media'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { type Fields, fieldsOf, firstText, listOf, textOf } from '@/messaging/thread/body/payload'

type MessageContentProps = {
  contenido?: string | null
  tipo?: string | null
  /** What belongs to the kind, as an object or as JSON. */
  metadata?: unknown
  /** A template's buttons and footer. */
  template?: unknown
  className?: string
}

/**
 * What the parts below share; here metadata has already been through fieldsOf, unlike in the props
 * above.
 */
type KindProps = { contenido?: string | null; metadata: Fields; template?: unknown; className?: string }

const MEDIA: Record<string, ComponentType<{ source: string; metadata: Fields }>> = {
  image: Picture,
  video: Video,
  audio: AudioNote,
  document: DocumentCard,
}

/** One message of the gateway, whatever kind it is of. */
export function MessageContent({
  contenido,
  tipo,
  metadata: sent,
  template,
  className,
}: MessageContentProps) {
  const metadata = fieldsOf(sent)
  // A null, missing or empty tipo counts as text.
  const kind = tipo || 'text'
  // Only own keys count, so a tipo such as 'constructor' can't pick an inherited function as the
  // component.
  const Media = Object.hasOwn(MEDIA, kind) ? MEDIA[kind] : undefined
  // Without a source the media branch is passed over, and the message ends as its text further
  // down.
  const source = Media && mediaSource(metadata.media_url)
  const text = <FormattedText text={contenido} className={className} />
  if (Media && source) {
    return (
      <>
        <Media source={source} metadata={metadata} />
        {text}
      </>
    )
  }
  const props = { contenido, metadata, template, className }
  if (kind === 'location') return <Location {...props} />
  // Unknown kinds end here too, so a new tipo still shows what was written.
  if (kind !== 'template' && kind !== 'interactive') return text
  return (
    <OrPlain text={contenido}>
      {kind === 'template' ? <Template {...props} /> : <Interactive {...props} />}
    </OrPlain>
  )
}

/**
 * A text that begins with the pin isn't repeated under the card: '📍 Plaza' shows the card alone,
 * while 'Nos vemos aquí' appears below it.
 */
function Location({ contenido, metadata, className }: KindProps) {
  return (
    <>
      <LocationCard metadata={metadata} />
      {!contenido?.startsWith('📍') && <FormattedText text={contenido} className={className} />}
    </>
  )
}

/**
 * An array is kept as it is, so that entries which are bare strings reach labelOf; other values
 * are left to listOf.
 */
const listFrom = (value: unknown): unknown[] => (Array.isArray(value) ? value : listOf(value))
/**
 * A choice can be a text or an object with text or title, in that order of preference: 'Sí' and {
 * title: 'Sí' } give the same label.
 */
const labelOf = (entry: unknown) => textOf(entry) || firstText(fieldsOf(entry).text, fieldsOf(entry).title)

function templateParts({ metadata, template }: KindProps): { buttons: unknown[]; footer: string } {
  // Only null and undefined give way to template_data. An empty string stays, counts as not given
  // on the next line, and leads to the buttons and footer of the metadata itself.
  const given = template ?? metadata.template_data
  if (!given) {
    return { buttons: listFrom(metadata.buttons ?? metadata.botones), footer: textOf(metadata.footer) }
  }
  const { tiene_botones, boton1, boton2, boton3, footer } = fieldsOf(given)
  // The flag decides: without tiene_botones the three are ignored even when filled. Empty ones
  // drop out and the rest keep their order.
  const buttons = tiene_botones ? [boton1, boton2, boton3].filter(Boolean) : []
  return { buttons, footer: textOf(footer) }
}

function Template(props: KindProps) {
  const { buttons, footer } = templateParts(props)
  return (
    <>
      <FormattedText text={props.contenido} className={props.className} />
      {footer && <p className="mt-1.5 border-border border-t pt-1 text-muted-foreground text-xs">{footer}</p>}
      <Boxes entries={buttons} />
    </>
  )
}

function Interactive({ contenido, metadata, className }: KindProps) {
  const { type, header, action, opciones, buttons } = metadata
  const { sections, button } = fieldsOf(action)
  // A list needs its sections. One without them is drawn like the other types, as boxes from
  // opciones or, if that is null or missing, from buttons.
  const isList = type === 'list' && Boolean(sections)
  // False for anything but a list, which React draws as nothing, so only lists show the header's
  // text.
  const title = isList && textOf(fieldsOf(header).text)
  return (
    <>
      {title && <p className="font-bold">{title}</p>}
      <FormattedText text={contenido} className={className} />
      {isList ? (
        listOf(sections).map((section, place) => (
          <div key={place} className="mt-1.5">
            {textOf(section.title) && (
              <p className="font-medium text-muted-foreground text-xs">{textOf(section.title)}</p>
            )}
            {listOf(section.rows).map((row, place) => (
              <Box key={place}>
                {textOf(row.title)}
                {textOf(row.description) && (
                  <span className="block text-muted-foreground text-xs">{textOf(row.description)}</span>
                )}
              </Box>
            ))}
          </div>
        ))
      ) : (
        <Boxes entries={listFrom(opciones ?? buttons)} />
      )}
      {isList && textOf(button) && <Box isCentred>{textOf(button)}</Box>}
      <p className="mt-1 text-2xs text-muted-foreground">
        {isList ? 'Lista interactiva' : 'Mensaje interactivo'}
      </p>
    </>
  )
}

/**
 * An entry without a label gets no box, so an unreadable choice leaves no empty frame.
 */
const Boxes = ({ entries }: { entries: unknown[] }) =>
  entries.map(labelOf).map(
    (label, place) =>
      label && (
        <Box key={place} isCentred>
          {label}
        </Box>
      ),
  )

/** What the merchant can press, and here can only be read. */
const Box = ({ isCentred, children }: { isCentred?: boolean; children: ReactNode }) => (
  <div
    className={`wrap-anywhere mt-1 rounded-md border border-primary/30 px-2.5 py-1.5 ${isCentred ? 'text-center text-primary-ink' : ''}`}
  >
    {children}
  </div>
)

type OrPlainProps = { text?: string | null; children: ReactNode }

/** A payload of an unexpected shape leaves the message's text; the others around it stay as they are. */
class OrPlain extends Component<OrPlainProps, { failed: boolean }> {
  /**
   * Nothing sets this back to false: after a failure the plain text stays until the boundary is
   * mounted anew.
   */
  override state = { failed: false }
  static getDerivedStateFromError = () => ({ failed: true })
  override render() {
    if (!this.state.failed) return this.props.children
    // Drawn without FormattedText, so an error thrown there can't come back here; signs such as *
    // show as typed.
    return <p className="wrap-anywhere whitespace-pre-line">{this.props.text}</p>
  }
}
