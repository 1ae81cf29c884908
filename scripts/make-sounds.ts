import { execFileSync } from 'node:child_process'
import { mkdirSync } from 'node:fs'

/**
 * Draws the notification sounds as waves and packs them as MP3 with ffmpeg: `npx tsx scripts/make-sounds.ts`.
 * The results are committed; run it again only to change a sound.
 */
const RATE = 44_100
const FOLDER = 'public/sounds'

/** How loud each multiple of the pitch is, and how much sooner than the pitch itself it fades. */
type Timbre = { multiple: number; volume: number; fade: number }[]

const MALLET: Timbre = [
  { multiple: 1, volume: 1, fade: 1 },
  { multiple: 3.93, volume: 0.22, fade: 4 },
  { multiple: 9.2, volume: 0.06, fade: 9 },
]
const BELL: Timbre = [
  { multiple: 1, volume: 1, fade: 1 },
  { multiple: 2, volume: 0.45, fade: 1.4 },
  { multiple: 2.76, volume: 0.3, fade: 1.9 },
  { multiple: 5.4, volume: 0.14, fade: 3.5 },
]
const GLASS: Timbre = [
  { multiple: 1, volume: 1, fade: 1 },
  { multiple: 2, volume: 0.18, fade: 2 },
  { multiple: 3.01, volume: 0.08, fade: 3 },
]

/** Samples of one voice at a time in seconds since it began. */
type Voice = (time: number) => number

const struck =
  (pitch: number, decay: number, timbre: Timbre): Voice =>
  time =>
    timbre.reduce(
      (sum, { multiple, volume, fade }) =>
        sum + volume * Math.sin(2 * Math.PI * pitch * multiple * time) * Math.exp((-time * fade) / decay),
      0,
    ) * Math.min(1, time / 0.004)

/** A drop of water: the pitch rises while the tone fades. */
const drop: Voice = time => {
  const turns = 420 * time + (900 * time * time) / 0.12
  return Math.sin(2 * Math.PI * turns) * Math.exp(-time / 0.03) * Math.min(1, time / 0.002)
}

/** Air that passes by: noise through a band that rises and falls. */
function air(length: number): Voice {
  let low = 0
  let band = 0
  let seed = 7
  return time => {
    seed = (seed * 16_807) % 2_147_483_647
    const noise = seed / 1_073_741_823.5 - 1
    const swell = Math.sin((Math.PI * time) / length)
    const cutoff = 2 * Math.sin((Math.PI * (350 + 2600 * swell ** 2)) / RATE)
    low += cutoff * band
    band += cutoff * (noise - low - 0.7 * band)
    return band * swell ** 2
  }
}

type Part = { at: number; volume?: number; voice: Voice }

const note = (at: number, pitch: number, decay: number, timbre: Timbre, volume = 1): Part => ({
  at,
  volume,
  voice: struck(pitch, decay, timbre),
})

const C5 = 523.25
const E5 = 659.26
const G5 = 783.99
const A5 = 880
const C6 = 1046.5
const E6 = 1318.51
const G6 = 1567.98

/** Loudness stands apart from the notes, so that no sound startles after another. */
const SOUNDS: Record<string, { length: number; peak: number; parts: Part[] }> = {
  default: { length: 0.7, peak: 0.4, parts: [note(0, E5, 0.16, MALLET), note(0.11, A5, 0.22, MALLET)] },
  notification: { length: 0.8, peak: 0.42, parts: [note(0, C6, 0.14, GLASS), note(0.13, G5, 0.26, GLASS)] },
  ding: { length: 0.9, peak: 0.38, parts: [note(0, E6, 0.3, GLASS)] },
  bell: { length: 1.5, peak: 0.4, parts: [note(0, A5, 0.5, BELL)] },
  chime: {
    length: 1.4,
    peak: 0.4,
    parts: [note(0, G5, 0.4, BELL, 0.8), note(0.14, C6, 0.4, BELL, 0.8), note(0.28, E6, 0.45, BELL)],
  },
  success: {
    length: 1,
    peak: 0.42,
    parts: [
      note(0, C5, 0.14, MALLET),
      note(0.09, E5, 0.14, MALLET),
      note(0.18, G5, 0.16, MALLET),
      note(0.27, C6, 0.3, MALLET),
    ],
  },
  alert: {
    length: 0.9,
    peak: 0.5,
    parts: [0, 0.16, 0.44, 0.6].map((at, index) => note(at, index % 2 ? G6 * 0.75 : A5, 0.1, GLASS)),
  },
  pop: { length: 0.25, peak: 0.45, parts: [{ at: 0, voice: drop }] },
  whoosh: { length: 0.55, peak: 0.35, parts: [{ at: 0, voice: air(0.55) }] },
}

function draw({ length, peak, parts }: (typeof SOUNDS)[string]): Float32Array {
  const samples = new Float32Array(Math.round(length * RATE))
  for (const { at, volume = 1, voice } of parts) {
    for (let index = Math.round(at * RATE); index < samples.length; index++) {
      samples[index]! += volume * voice(index / RATE - at)
    }
  }
  const loudest = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0)
  const lastPart = 0.05 * RATE
  return samples.map(
    (sample, index) => (sample * peak * Math.min(1, (samples.length - index) / lastPart)) / loudest,
  )
}

mkdirSync(FOLDER, { recursive: true })
for (const [name, sound] of Object.entries(SOUNDS)) {
  const wave = Buffer.from(draw(sound).buffer)
  const input = ['-f', 'f32le', '-ar', String(RATE), '-ac', '1', '-i', 'pipe:0']
  const output = ['-map_metadata', '-1', '-codec:a', 'libmp3lame', '-b:a', '64k', `${FOLDER}/${name}.mp3`]
  execFileSync('ffmpeg', ['-y', '-loglevel', 'error', ...input, ...output], { input: wave })
}
