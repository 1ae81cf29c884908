/*
 * Shows a play button first and hands over to the browser's controls after a press. The two
 * players differ in what exists before it: the video element is mounted from the start and loads
 * its metadata, while the audio element is created by the press and starts by itself. In both, the
 * wanted state goes from false to true and stays there until the component is unmounted. Audio
 * also passes through a step that makes the browser work out an unknown length.
 */
import clsx from 'clsx'
import { Play } from 'lucide-react'
import { useRef, useState } from 'react'

// A browser's own player costs as much as twenty bubbles: it comes when somebody presses.

type PlayerProps = { source: string; className?: string }

export function VideoPlayer({ source, className }: PlayerProps) {
  const [isWanted, setWanted] = useState(false)
  // The press has to reach the element itself, so the video must already be mounted when the
  // button is clicked.
  const player = useRef<HTMLVideoElement>(null)
  const play = () => {
    setWanted(true)
    // Playback is asked for within the click, as browsers may refuse sound without a gesture. A
    // refusal rejects the promise; it is swallowed because the controls are there by then for
    // another try.
    player.current?.play().catch(() => undefined)
  }
  return (
    <span
      className={clsx(
        'relative block aspect-video max-h-72 w-80 max-w-full overflow-hidden rounded-md bg-slate-950',
        className,
      )}
    >
      {/* biome-ignore lint/a11y/useMediaCaption: customers send none */}
      <video ref={player} src={source} controls={isWanted} preload="metadata" className="size-full">
        Tu navegador no soporta videos.
      </video>
      {!isWanted && (
        <button
          type="button"
          aria-label="Reproducir video"
          onClick={play}
          className="absolute inset-0 flex items-center justify-center"
        >
          <span className="flex size-12 items-center justify-center rounded-full bg-black/60 text-white">
            <Play className="size-5 fill-current" aria-hidden />
          </span>
        </button>
      )}
    </span>
  )
}

export function AudioPlayer({ source, className }: PlayerProps) {
  const [isWanted, setWanted] = useState(false)
  if (isWanted) {
    return (
      // biome-ignore lint/a11y/useMediaCaption: customers send none
      <audio
        src={source}
        controls
        autoPlay
        onLoadedMetadata={event => findLength(event.currentTarget)}
        className={clsx('h-10 w-full', className)}
      >
        Tu navegador no soporta audio.
      </audio>
    )
  }
  return (
    <button
      type="button"
      aria-label="Reproducir audio"
      onClick={() => setWanted(true)}
      className={clsx('flex h-10 w-full items-center gap-3', className)}
    >
      <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-primary-fill text-primary-foreground">
        <Play className="size-4 fill-current" aria-hidden />
      </span>
      <span aria-hidden className="h-1 flex-1 rounded-full bg-foreground/15" />
    </button>
  )
}

/** What browsers record names no length: a player learns it by going to the end once. */
function findLength(player: HTMLAudioElement) {
  // A finite length needs no detour, and jumping would only disturb the playback.
  if (player.duration !== Number.POSITIVE_INFINITY) return
  // Read before the jump, since arriving at the end can stop the player.
  const wasPlaying = !player.paused
  const goBack = () => {
    // The length can change and still be infinite; the listener then stays for the next change.
    if (player.duration === Number.POSITIVE_INFINITY) return
    player.removeEventListener('durationchange', goBack)
    player.currentTime = 0
    if (wasPlaying) player.play().catch(() => undefined)
  }
  // Listening begins before the jump, so that the change it causes can't be missed.
  player.addEventListener('durationchange', goBack)
  // In seconds, far beyond any recording: the browser brings it back to the real end and learns
  // the length there.
  player.currentTime = 1e9
}
