import { comprimirImagen, isCompressibleImage } from '@/lib/device/comprimirImagen'
import { HttpError } from '@/lib/http'
import { Watched } from '@/lib/store'
import { keepAtOnce } from '@/offline/typed/keptInput'
import { draftKey, dropDraft, keepDraft, readDraft } from '@/shell/visits/keptDraft'

export type UploadedPhotoEntry = {
  /** Stays the same over all tries, so that the server knows a second one from a second photo. */
  key: string
  /** The list in which it stands, or the key of the device that it shows. */
  place: string
  name: string
  state: 'waiting' | 'sending' | 'failed' | 'uploaded'
  /** Nothing gets through to the server: whoever closes now leaves it to this device to send it. */
  isHeld?: boolean
  complaint?: string
  /** Small enough to be drawn. Missing until it is, and after a reload for what the server has. */
  file?: File
  path?: string
  url?: string
}

export type UploadReply = { path: string; url: string }

/** What becomes of files that are picked for a place. */
export type PhotoRules = {
  /** Files of other kinds go out as they are. */
  takesAnything?: boolean
  /** In bytes, for what was made small. */
  limit?: number
}

export type PhotoWays = {
  rules(place: string): PhotoRules
  upload(file: File, photo: UploadedPhotoEntry): Promise<UploadReply>
  /** Nobody waits for it. */
  remove(path: string): void
}

/** How the way of a photo ended. */
export type Fate =
  | { kind: 'uploaded' }
  /** It stands in its place and can be tried again. Without a connection that is no news: it goes out with its form. */
  | { kind: 'failed'; cause: string; isExpected: boolean }
  /** It is no photo to be sent, and stands nowhere any more. */
  | { kind: 'skipped'; reason: 'notAnImage' | 'tooBig' | 'broken'; cause: string }
  /** Taken away meanwhile, or on its way already. */
  | { kind: 'gone' }

class Unfit extends Error {
  constructor(
    readonly reason: 'notAnImage' | 'tooBig' | 'broken',
    cause = '',
  ) {
    super(cause)
  }
}

/** A file that the server doesn't have yet, and whether it was made small. */
type HeldFile = { file: File; isSmall: boolean }

const RETRY_MS = 20_000
/** After so long without an answer nobody has to wait for a photo. */
const PATIENCE_MS = 15_000
export const newPhotoKey = () => `foto_${Date.now()}_${Math.random().toString(36).slice(2, 8)}`
const placeOfFile = (key: string) => draftKey('foto', key)

/**
 * The photos of one closing, each in its place from the moment it is picked. They are uploaded while the form is
 * filled in; what finds no connection waits here, outlives a reload, and goes up by itself. An answer counts only for
 * its own photo: when that one is gone, the server is asked to delete what it got.
 */
export class PhotoShelf extends Watched {
  private photos: readonly UploadedPhotoEntry[] = []
  private readonly held = new Map<string, HeldFile>()
  private readonly lost = new Set<string>()
  private isOpen = false

  constructor(private readonly ways: PhotoWays) {
    super()
  }

  readonly read = () => this.photos

  /** For as long as its page stands. What the next page finds without a path is sent again, as the same photo. */
  readonly open = () => {
    this.isOpen = true
    void this.goOn()
    const retry = () => void this.retryLost()
    const timer = setInterval(retry, RETRY_MS)
    window.addEventListener('online', retry)
    return () => {
      this.isOpen = false
      clearInterval(timer)
      window.removeEventListener('online', retry)
    }
  }

  /** Puts files into a place. They stand there at once; `send` each of them. */
  add(place: string, files: File[]): string[] {
    const added = files.map(
      (file): UploadedPhotoEntry => ({ key: newPhotoKey(), place, name: file.name, state: 'waiting' }),
    )
    for (const [index, { key }] of added.entries()) this.hold(key, { file: files[index]!, isSmall: false })
    this.show([...this.photos, ...added])
    return added.map(({ key }) => key)
  }

  async send(key: string): Promise<Fate> {
    const photo = this.find(key)
    if (!photo || photo.state === 'sending' || photo.state === 'uploaded') return { kind: 'gone' }
    this.lost.delete(key)
    this.edit(key, { state: 'sending', complaint: undefined })
    try {
      const file = await this.small(photo)
      if (!this.find(key)) return { kind: 'gone' }
      const impatience = setTimeout(() => this.edit(key, { isHeld: true }), PATIENCE_MS)
      const reply = await this.ways.upload(file, photo).finally(() => clearTimeout(impatience))
      return this.arrive(key, reply)
    } catch (failure) {
      return this.fail(key, failure)
    }
  }

  remove(key: string): void {
    const photo = this.find(key)
    this.show(this.photos.filter(other => other.key !== key))
    this.letGo(key)
    if (photo?.path) this.ways.remove(photo.path)
  }

  /** For devices that are no longer in the form. */
  removeFrom(isGone: (place: string) => boolean): void {
    for (const { key, place } of this.photos) if (isGone(place)) this.remove(key)
  }

  /** Takes up what an earlier page left, or what a refused closing had. */
  restore(photos: readonly UploadedPhotoEntry[]): void {
    for (const { key, file, path } of photos) if (file && !path) this.hold(key, { file, isSmall: true })
    this.show(
      photos.map(({ file: _, ...photo }) => ({ ...photo, state: photo.path ? 'uploaded' : 'waiting' })),
    )
    if (this.isOpen) void this.goOn()
  }

  /** The closing is done with those of these places. Nobody wants the others. */
  finish(isUsed: (place: string) => boolean): void {
    this.removeFrom(place => !isUsed(place))
    for (const { key } of this.photos) this.letGo(key)
    this.show([])
  }

  private async goOn(): Promise<void> {
    for (const { key, state } of this.photos) if (state === 'waiting') await this.send(key)
  }

  private async retryLost(): Promise<void> {
    if (!navigator.onLine) return
    for (const key of [...this.lost]) await this.send(key)
  }

  private arrive(key: string, { path, url }: UploadReply): Fate {
    if (!this.find(key)) {
      this.ways.remove(path)
      return { kind: 'gone' }
    }
    // The next page asks for it again, and is given the same path.
    if (!this.isOpen) return { kind: 'gone' }
    this.edit(key, { state: 'uploaded', path, url })
    this.letGo(key)
    return { kind: 'uploaded' }
  }

  private fail(key: string, failure: unknown): Fate {
    if (!this.find(key)) return { kind: 'gone' }
    if (failure instanceof Unfit) {
      this.remove(key)
      return { kind: 'skipped', reason: failure.reason, cause: failure.message }
    }
    // A busy server may answer the next time, one that said no will say it again.
    const isLost = !(failure instanceof HttpError) || failure.status >= 500
    if (isLost) this.lost.add(key)
    const cause = isLost ? 'sin conexión con el servidor' : failure.message
    this.edit(key, { state: 'failed', complaint: cause, isHeld: isLost })
    return { kind: 'failed', cause, isExpected: isLost && !navigator.onLine }
  }

  private async small({ key, place }: UploadedPhotoEntry): Promise<File> {
    const held = this.held.get(key) ?? (await readDraft<HeldFile>(placeOfFile(key)))
    if (!held) throw new Unfit('broken', 'la foto ya no está en este teléfono')
    const file = held.isSmall ? held.file : await oneByOne(() => madeSmall(held.file, this.ways.rules(place)))
    if (this.find(key)) {
      this.hold(key, { file, isSmall: true })
      this.edit(key, { file })
    }
    return file
  }

  private hold(key: string, file: HeldFile): void {
    this.held.set(key, file)
    keepDraft(placeOfFile(key), file)
    void keepAtOnce()
  }

  private letGo(key: string): void {
    this.held.delete(key)
    this.lost.delete(key)
    dropDraft(placeOfFile(key))
  }

  private find(key: string): UploadedPhotoEntry | undefined {
    return this.photos.find(photo => photo.key === key)
  }

  private edit(key: string, changes: Partial<UploadedPhotoEntry>): void {
    this.show(this.photos.map(photo => (photo.key === key ? { ...photo, ...changes } : photo)))
  }

  private show(photos: readonly UploadedPhotoEntry[]): void {
    this.photos = photos
    this.tell()
  }
}

async function madeSmall(file: File, { takesAnything, limit }: PhotoRules): Promise<File> {
  if (!isCompressibleImage(file)) {
    if (takesAnything) return file
    throw new Unfit('notAnImage')
  }
  const small = await comprimirImagen(file).catch((failure: Error) => {
    throw new Unfit('broken', failure.message)
  })
  if (limit && small.size > limit) throw new Unfit('tooBig')
  return small
}

let last: Promise<unknown> = Promise.resolve()

/** Large photos that are decoded side by side end the tab of a phone, and the form with it. */
function oneByOne<Result>(work: () => Promise<Result>): Promise<Result> {
  const turn = last.then(work, work)
  last = turn
  return turn
}
