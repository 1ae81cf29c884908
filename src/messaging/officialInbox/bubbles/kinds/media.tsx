import { ImageOff } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useBubbles } from '@/messaging/officialInbox/bubbles/bubblesContext'
import type { ContentProps } from '@/messaging/officialInbox/bubbles/MessageContent'
import { mediaSource } from '@/messaging/officialInbox/bubbles/mediaSource'
import { WrittenText } from '@/messaging/officialInbox/bubbles/WrittenText'
import { onDemand } from '@/ui/onDemand'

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
export function OpenablePicture({ source, alt }: { source: string | null; alt: string }) {
  const { show } = useBubbles()
  const [broken, setBroken] = useState<string | null>(null)
  if (!source || source === broken) return <Missing>La imagen no está disponible</Missing>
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

export function VideoPlayer({ source }: { source: string }) {
  return (
    // biome-ignore lint/a11y/useMediaCaption: customers send none
    <video
      src={source}
      controls
      preload="metadata"
      className="aspect-video max-h-72 w-80 max-w-full rounded-md bg-slate-950"
    />
  )
}

export function Audio({ message }: ContentProps) {
  const source = mediaSource(message.media_url)
  return (
    <>
      {source ? (
        // biome-ignore lint/a11y/useMediaCaption: customers send none
        <audio
          src={source}
          controls
          preload="none"
          onLoadedMetadata={event => findLength(event.currentTarget)}
          className="my-1 h-10 w-full"
        />
      ) : (
        <Missing>El audio no está disponible</Missing>
      )}
      <WrittenText text={message.contenido} />
    </>
  )
}

/** What browsers record names no length: a player learns it by going to the end once. */
function findLength(player: HTMLAudioElement) {
  if (player.duration !== Number.POSITIVE_INFINITY) return
  const wasPlaying = !player.paused
  const goBack = () => {
    if (player.duration === Number.POSITIVE_INFINITY) return
    player.removeEventListener('durationchange', goBack)
    player.currentTime = 0
    if (wasPlaying) player.play().catch(() => undefined)
  }
  player.addEventListener('durationchange', goBack)
  player.currentTime = 1e9
}

export function Sticker({ message }: ContentProps) {
  const source = mediaSource(message.media_url)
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
