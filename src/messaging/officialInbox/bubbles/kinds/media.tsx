/*
 * Draws the bodies of picture, video, audio and sticker messages. The message's media_url goes
 * through mediaSource, and a message without a usable source gets the Missing notice in place of
 * its media. Pictures and stickers also switch to that notice when the browser can't load the
 * file, while video and audio go by the source alone. The written text follows below the media,
 * except for stickers.
 */
import { ImageOff } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useBubbles } from '@/messaging/officialInbox/bubbles/bubblesContext'
import type { ContentProps } from '@/messaging/officialInbox/bubbles/MessageContent'
import { WrittenText } from '@/messaging/officialInbox/bubbles/WrittenText'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { AudioPlayer, VideoPlayer } from '@/messaging/thread/body/players'
import { onDemand } from '@/ui/onDemand'

/**
 * The dynamic import keeps the full-size viewer out of the bubbles' static imports.
 */
const PhotoView = onDemand(() => import('@/shell/files/PhotoView').then(file => file.PhotoView))

export function Picture({ message }: ContentProps) {
  return (
    <>
      <OpenablePicture source={mediaSource(message.media_url)} alt={message.contenido || 'Imagen'} />
      <WrittenText text={message.contenido} className="px-2 pt-1" />
    </>
  )
}

/** A press shows it in full. */
function OpenablePicture({ source, alt }: { source: string | null; alt: string }) {
  const { show } = useBubbles()
  // Holds the address that failed, not a flag: once the message has another source, the comparison
  // below no longer matches and the new picture is tried.
  const [broken, setBroken] = useState<string | null>(null)
  if (!source || source === broken) return <Missing>La imagen no está disponible</Missing>
  // The viewer gets a list of one, so it opens at index 0. An index of null from it means that it
  // was dismissed, and only then is the layer closed.
  const open = () =>
    show(close => (
      <PhotoView
        photos={[{ address: source, name: alt }]}
        open={0}
        onOpenChange={at => at === null && close()}
      />
    ))
  return (
    <button type="button" onClick={open} aria-label={`Ver ${alt}`} className="block w-full cursor-zoom-in">
      <img
        src={source}
        alt={alt}
        decoding="async"
        onError={() => setBroken(source)}
        className="max-h-72 min-h-24 w-full min-w-40 rounded-md bg-muted object-cover"
      />
    </button>
  )
}

export function Video({ message }: ContentProps) {
  const source = mediaSource(message.media_url)
  return (
    <>
      {source ? <VideoPlayer source={source} /> : <Missing>El video no está disponible</Missing>}
      <WrittenText text={message.contenido} className="px-2 pt-1" />
    </>
  )
}

export function Audio({ message }: ContentProps) {
  const source = mediaSource(message.media_url)
  return (
    <>
      {source ? (
        <AudioPlayer source={source} className="my-1" />
      ) : (
        <Missing>El audio no está disponible</Missing>
      )}
      <WrittenText text={message.contenido} />
    </>
  )
}

export function Sticker({ message }: ContentProps) {
  const source = mediaSource(message.media_url)
  // The failed address is kept as in OpenablePicture, so a new source gets its own try.
  const [broken, setBroken] = useState<string | null>(null)
  if (!source || source === broken) return <Missing>Sticker</Missing>
  return (
    <img src={source} alt="Sticker" onError={() => setBroken(source)} className="size-32 object-contain" />
  )
}

function Missing({ children }: { children: ReactNode }) {
  return (
    <p className="flex min-h-16 items-center justify-center gap-2 rounded-md bg-muted px-4 text-muted-foreground text-xs">
      <ImageOff className="size-4 shrink-0" aria-hidden /> {children}
    </p>
  )
}
