/*
 * Draws the content of a message according to `tipo_mensaje`. Attachments go one by one to a small
 * component for their kind, which passes the file's address through `mediaSource` and falls back
 * to the bare file name when nothing comes back. Pictures, videos and files can have a caption
 * from `contenido`; places read their coordinates from the message's metadata. Plain text arrives
 * already drawn, so each chat can render it in its own way.
 */
import { File as FileIcon, MapPin, Mic } from 'lucide-react'
import type { ReactNode } from 'react'
import type { ChatAttachment, ChatMessage } from '@/messaging/model/chat'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { fieldsOf } from '@/messaging/thread/body/payload'

type MessageBodyProps = {
  mensaje: ChatMessage
  /** The words of a text message, as this chat draws them. */
  text: ReactNode
  /**
   * The words of the map link, seen only when a place has usable coordinates.
   */
  mapText: string
  /** A line below the name of a place. */
  address?: string | null
}

/** What a message says, by its kind; unknown kinds show their text. */
export function MessageBody({ mensaje, text, mapText, address }: MessageBodyProps) {
  const { tipo_mensaje, contenido } = mensaje
  // Anything but an array counts as no attachments, so the `map` calls below can't fail on null.
  const files = Array.isArray(mensaje.adjuntos) ? mensaje.adjuntos : []
  switch (tipo_mensaje) {
    // Uses the `text` prop and not `contenido`: what the parent passes is what appears.
    case 'texto':
      return <Words>{text}</Words>
    // Two or more pictures share a grid of two columns; a single one keeps the full width.
    case 'imagen':
      return (
        <>
          <div className={files.length > 1 ? 'my-1 grid grid-cols-2 gap-1' : 'my-1'}>
            {files.map(file => (
              <Picture key={file.id} file={file} />
            ))}
          </div>
          <Caption text={contenido} />
        </>
      )
    case 'video':
      return (
        <>
          {files.map(file => (
            <Video key={file.id} file={file} />
          ))}
          <Caption text={contenido} />
        </>
      )
    // Has no caption, unlike the other media: `contenido` isn't shown for audio.
    case 'audio':
      return files.map(file => <AudioNote key={file.id} file={file} />)
    case 'archivo':
      return (
        <>
          {files.map(file => (
            <FileLink key={file.id} file={file} />
          ))}
          <Caption text={contenido} />
        </>
      )
    case 'ubicacion':
      return <Place mensaje={mensaje} mapText={mapText} address={address} />
    // A new kind lands here until it gets its own case. Empty content shows a placeholder, so the
    // bubble is never blank.
    default:
      return <Words>{contenido || '(sin contenido)'}</Words>
  }
}

/**
 * Keeps the line breaks people typed, and breaks long words or addresses that would overflow the
 * bubble.
 */
const Words = ({ children }: { children: ReactNode }) => (
  <p className="wrap-anywhere whitespace-pre-wrap">{children}</p>
)
const Caption = ({ text }: { text: string | null | undefined }) => (text ? <Words>{text}</Words> : null)

/**
 * Shared by the links that leave the chat. `noopener` keeps the opened page from reaching this
 * window, and `noreferrer` keeps it from being told where the visitor came from.
 */
const NEW_TAB = { target: '_blank', rel: 'noopener noreferrer' }

/**
 * Two fields can hold the original name; empty strings are skipped as well as null. The result
 * also serves as alt text and accessible label.
 */
const nameOf = ({ nombre_original, archivo_nombre_original }: ChatAttachment) =>
  nombre_original || archivo_nombre_original || 'Archivo'

type FileProps = { file: ChatAttachment }

function Picture({ file }: FileProps) {
  const address = mediaSource(file.url)
  // The thumbnail is preferred for showing and the full file for opening. If only one of the two
  // addresses is usable, it serves both purposes.
  const shown = mediaSource(file.thumbnail_url) ?? address
  if (!shown) return <Unavailable file={file} />
  return (
    <a href={address ?? shown} {...NEW_TAB} className="block">
      <img
        src={shown}
        alt={nameOf(file)}
        loading="lazy"
        className="max-h-60 min-h-16 min-w-16 rounded-md bg-muted object-cover"
      />
    </a>
  )
}

/**
 * `preload="metadata"` asks the browser for no more than duration and dimensions before somebody
 * presses play, which matters in a thread with many videos.
 */
function Video({ file }: FileProps) {
  const source = mediaSource(file.url)
  if (!source) return <Unavailable file={file} />
  return (
    // biome-ignore lint/a11y/useMediaCaption: people send none
    <video
      src={source}
      controls
      preload="metadata"
      aria-label={nameOf(file)}
      className="my-1 aspect-video max-h-60 w-80 max-w-full rounded-md bg-slate-950"
    />
  )
}

function AudioNote({ file }: FileProps) {
  const source = mediaSource(file.url)
  if (!source) return <Unavailable file={file} />
  return (
    <div className="my-1 flex items-center gap-2">
      <Mic className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      {/* biome-ignore lint/a11y/useMediaCaption: people send none */}
      <audio
        src={source}
        controls
        preload="metadata"
        aria-label={nameOf(file)}
        className="h-9 w-[200px] min-w-0"
      />
    </div>
  )
}

/**
 * The size line appears only if the message brings `tamano_formateado`; nothing is calculated
 * here.
 */
function FileLink({ file }: FileProps) {
  const address = mediaSource(file.url)
  if (!address) return <Unavailable file={file} />
  return (
    <a
      href={address}
      {...NEW_TAB}
      className="my-1 flex max-w-72 items-center gap-2.5 rounded-md border border-border bg-card px-2.5 py-2 hover:bg-muted"
    >
      <FileIcon className="size-5 shrink-0 text-muted-foreground" aria-hidden />
      <span className="min-w-0">
        <span className="block truncate font-medium">{nameOf(file)}</span>
        {file.tamano_formateado && (
          <span className="block text-muted-foreground text-xs">{file.tamano_formateado}</span>
        )}
      </span>
    </a>
  )
}

/** A file whose address leads nowhere that a link may lead. */
const Unavailable = ({ file }: FileProps) => (
  <p className="wrap-anywhere my-1 text-muted-foreground">{nameOf(file)}</p>
)

function Place({ mensaje, mapText, address }: Omit<MessageBodyProps, 'text'>) {
  const { latitud, longitud } = fieldsOf(mensaje.metadata)
  // A missing coordinate becomes NaN, which is falsy: the name of the place stays and the map link
  // is left out. With '19.4' and '-99.1' the link ends in `q=19.4,-99.1`. Converting to numbers
  // also means that no other text from the metadata can get into the address.
  const [latitude, longitude] = [Number(latitud), Number(longitud)]
  return (
    <div className="my-0.5 flex items-start gap-1.5">
      <MapPin className="mt-0.5 size-4 shrink-0 text-error" aria-hidden />
      <div className="wrap-anywhere min-w-0">
        <p>{mensaje.contenido || 'Ubicación'}</p>
        {address && <p className="text-muted-foreground text-xs">{address}</p>}
        {Boolean(latitude && longitude) && (
          <a
            href={`https://www.google.com/maps?q=${latitude},${longitude}`}
            {...NEW_TAB}
            className="text-primary-ink text-xs underline underline-offset-2"
          >
            {mapText}
          </a>
        )}
      </div>
    </div>
  )
}
