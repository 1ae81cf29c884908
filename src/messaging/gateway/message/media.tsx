/*
 * Draws a message's picture, video, audio or document once its source is known. The components
 * take the same props, so the caller can pick one from a table by kind. Only the picture follows
 * its own loading here; video and audio are handed to the thread's players, and a document is a
 * link with its name and size.
 */
import { FileText, ImageOff } from 'lucide-react'
import { useState } from 'react'
import { type Fields, firstText, textOf } from '@/messaging/thread/body/payload'
import { AudioPlayer, VideoPlayer } from '@/messaging/thread/body/players'
import { Loading } from '@/ui/Loading'

/**
 * Of these components only the document card reads metadata; the others accept it to fit the same
 * table.
 */
type MediaProps = { source: string; metadata: Fields }

/**
 * These rel values keep the opened page from getting a handle on this window and from being told
 * where the visit came from.
 */
const NEW_WINDOW = { target: '_blank', rel: 'noopener noreferrer' }

export function Picture({ source }: MediaProps) {
  const [state, setState] = useState<'loading' | 'loaded' | 'failed'>('loading')
  // The notice replaces the link as well as the img, so nothing is tried again while the component
  // stays mounted.
  if (state === 'failed') {
    return (
      <p className="flex min-h-24 min-w-48 items-center justify-center gap-2 rounded-md bg-muted px-4 text-muted-foreground text-xs">
        <ImageOff className="size-4" aria-hidden /> Imagen no disponible
      </p>
    )
  }
  // The img is there from the start, under the spinner, because its own load and error events are
  // what end the loading state.
  return (
    <a href={source} {...NEW_WINDOW} className="relative block min-h-24 min-w-48 rounded-md bg-muted">
      {state === 'loading' && (
        <span className="absolute inset-0 flex items-center justify-center">
          <Loading size="sm" />
        </span>
      )}
      <img
        src={source}
        alt="Imagen enviada"
        decoding="async"
        onLoad={() => setState('loaded')}
        onError={() => setState('failed')}
        className="mx-auto max-h-[400px] rounded-md object-contain"
      />
    </a>
  )
}

/**
 * The closing ! makes the height important in Tailwind, so it wins over an ordinary height limit
 * on the same element.
 */
export const Video = ({ source }: MediaProps) => <VideoPlayer source={source} className="max-h-[400px]!" />

export const AudioNote = ({ source }: MediaProps) => (
  <AudioPlayer source={source} className="my-1 w-72! max-w-full" />
)

export function DocumentCard({ source, metadata }: MediaProps) {
  // A missing size becomes 0 and an unreadable one NaN; neither is greater than 0, so no size is
  // shown. 2560 bytes read '2.50 KB'.
  const size = Number(textOf(metadata.filesize))
  return (
    <a
      href={source}
      {...NEW_WINDOW}
      className="my-0.5 flex w-72 max-w-full items-center gap-2.5 rounded-md border border-border bg-card px-2.5 py-2 hover:bg-muted"
    >
      <FileText className="size-7 shrink-0 text-error" strokeWidth={1.5} aria-hidden />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{firstText(metadata.filename, 'Documento')}</span>
        {size > 0 && (
          <span className="text-muted-foreground text-xs tabular-nums">{(size / 1024).toFixed(2)} KB</span>
        )}
      </span>
    </a>
  )
}
