import { keptInput } from '@/offline/typed/keptInput'

/** Pieces of voice notes, by where they belong, when the recording began, and their number in it. */
const pieces = keptInput<Blob | null>('grabación', null, { guardsItself: true })

const underWay = new Set<string>()
const idOf = (place: string, began: number | string) => `${place}\n${began}`

/** Whoever loses the tab loses no more than this. */
const PIECE_MS = 2000

export type KeptVoice = ReturnType<typeof keepVoice>

/**
 * Keeps a voice note on the device while it is being spoken. Pieces are written once each: the whole note again and again
 * would be too much for a phone.
 */
export function keepVoice(place: string) {
  const recording = idOf(place, Date.now())
  let count = 0
  let gathered: Blob[] = []
  let writtenAt = Date.now()
  let isOver = false
  underWay.add(recording)

  const write = () => {
    if (gathered.length === 0) return
    pieces.change(`${recording}\n${count}`, new Blob(gathered, { type: gathered[0]!.type }))
    count += 1
    gathered = []
    writtenAt = Date.now()
  }
  document.addEventListener('visibilitychange', write)
  window.addEventListener('pagehide', write)
  const rest = () => {
    underWay.delete(recording)
    document.removeEventListener('visibilitychange', write)
    window.removeEventListener('pagehide', write)
  }
  return {
    add: (sound: Blob) => {
      if (isOver) return
      gathered.push(sound)
      if (!underWay.has(recording) || Date.now() - writtenAt >= PIECE_MS) write()
    },
    /** Its screen goes. What was said waits for whoever comes back. */
    leave: () => {
      write()
      rest()
    },
    /** It was sent, or given up. */
    forget: () => {
      isOver = true
      rest()
      for (let piece = 0; piece < count; piece++) pieces.change(`${recording}\n${piece}`, null)
    },
  }
}

export type LeftVoice = { sound: Blob; forget: () => void }

/** The oldest note of this place that was neither sent nor given up, as after a killed tab. */
export async function leftVoice(place: string): Promise<LeftVoice | undefined> {
  const recordings = new Map<string, string[]>()
  for (const key of await pieces.restoreAll()) {
    const [its, began, piece] = key.split('\n') as [string, string, string]
    const recording = idOf(its, began)
    if (its !== place || underWay.has(recording)) continue
    const keys = recordings.get(recording) ?? []
    keys[Number(piece)] = key
    recordings.set(recording, keys)
  }
  const [oldest] = [...recordings.keys()].sort()
  if (!oldest) return undefined
  const keys = recordings.get(oldest)!
  const sounds = keys.flatMap(key => pieces.read(key) ?? [])
  return {
    sound: new Blob(sounds, { type: sounds[0]?.type }),
    forget: () => {
      for (const key of keys) if (key) pieces.change(key, null)
    },
  }
}
