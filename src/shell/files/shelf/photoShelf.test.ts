import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { comprimirImagen } from '@/lib/device/comprimirImagen'
import { HttpError } from '@/lib/http'
import { PhotoShelf, type UploadedPhotoEntry, type UploadReply } from '@/shell/files/shelf/photoShelf'

vi.mock('@/lib/device/comprimirImagen', async original => ({
  ...(await original<typeof import('@/lib/device/comprimirImagen')>()),
  comprimirImagen: vi.fn(async (file: File) => new File(['small'], file.name, { type: 'image/jpeg' })),
}))

/** The device's store: the test browser's own can't hold files. */
const kept = new Map<string, unknown>()
vi.mock('@/shell/visits/keptDraft', () => ({
  draftKey: (...parts: string[]) => parts.join('/'),
  keepDraft: async (key: string, draft: unknown) => void kept.set(key, draft),
  readDraft: async (key: string) => kept.get(key),
  dropDraft: async (key: string) => void kept.delete(key),
}))

const picture = (name: string) => new File(['a large picture'], name, { type: 'image/jpeg' })

type Answer = { photo: UploadedPhotoEntry; give: (reply: UploadReply) => void; fail: (cause: Error) => void }
let answers: Answer[]
let removed: string[]
let close: () => void

function newShelf() {
  const shelf = new PhotoShelf({
    rules: place => (place === 'en_espera' ? { takesAnything: true } : { limit: 1000 }),
    upload: (_, photo) =>
      new Promise((give, fail) => {
        answers.push({ photo, give, fail })
      }),
    remove: path => removed.push(path),
  })
  close = shelf.open()
  return shelf
}

const reply = (path: string) => ({ path, url: `/storage/${path}` })
const answered = (count: number) => vi.waitFor(() => expect(answers).toHaveLength(count))
const onShelf = (shelf: PhotoShelf) => shelf.read().map(({ place, state, path }) => [place, state, path])

beforeEach(() => {
  kept.clear()
  answers = []
  removed = []
})
afterEach(() => close())

it('gives a late answer to its own photo, or has the server delete it', async () => {
  const shelf = newShelf()
  const [first] = shelf.add('equipo-1', [picture('first.jpg')])
  void shelf.send(first!)
  await answered(1)
  // Another photo of the same device is chosen while the first one is still on its way.
  shelf.remove(first!)
  const [second] = shelf.add('equipo-1', [picture('second.jpg')])
  const sent = shelf.send(second!)
  await answered(2)
  answers[0]!.give(reply('first'))
  await vi.waitFor(() => expect(removed).toEqual(['first']))
  expect(onShelf(shelf)).toEqual([['equipo-1', 'sending', undefined]])
  answers[1]!.give(reply('second'))
  expect(await sent).toEqual({ kind: 'uploaded' })
  expect(onShelf(shelf)).toEqual([['equipo-1', 'uploaded', 'second']])
})

it('keeps a photo that finds no connection, and sends it as the same one when it is back', async () => {
  const shelf = newShelf()
  const [key] = shelf.add('exitoso', [picture('a.jpg')])
  const sent = shelf.send(key!)
  await answered(1)
  answers[0]!.fail(new TypeError('Failed to fetch'))
  expect(await sent).toMatchObject({ kind: 'failed' })
  expect(onShelf(shelf)).toEqual([['exitoso', 'failed', undefined]])

  window.dispatchEvent(new Event('online'))
  await answered(2)
  expect(answers[1]!.photo.key).toBe(key)
  answers[1]!.give(reply('a'))
  await vi.waitFor(() => expect(onShelf(shelf)).toEqual([['exitoso', 'uploaded', 'a']]))
})

it('leaves a photo that the server refused to its technician', async () => {
  const shelf = newShelf()
  const [key] = shelf.add('exitoso', [picture('a.jpg')])
  const sent = shelf.send(key!)
  await answered(1)
  answers[0]!.fail(new HttpError(422, {}, 'No es una foto'))
  expect(await sent).toEqual({ kind: 'failed', cause: 'No es una foto', isExpected: false })
  window.dispatchEvent(new Event('online'))
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(answers).toHaveLength(1)
})

it('takes up after a reload what was not uploaded yet', async () => {
  const before = newShelf()
  before.add('sin_exito', [picture('a.jpg'), picture('b.jpg')])
  await new Promise(resolve => setTimeout(resolve, 50))
  close()
  const draft = JSON.parse(JSON.stringify(before.read()))

  const shelf = newShelf()
  shelf.restore(draft)
  await answered(1)
  expect(answers[0]!.photo).toMatchObject({ name: 'a.jpg', key: draft[0].key })
  answers[0]!.give(reply('a'))
  await answered(2)
  answers[1]!.give(reply('b'))
  await vi.waitFor(() => expect(shelf.read().map(({ path }) => path)).toEqual(['a', 'b']))
  expect(kept).toEqual(new Map())
})

it('decodes one picture at a time', async () => {
  let atOnce = 0
  let most = 0
  vi.mocked(comprimirImagen).mockImplementation(async file => {
    most = Math.max(most, ++atOnce)
    await new Promise(resolve => setTimeout(resolve, 5))
    atOnce--
    return new File(['small'], file.name, { type: 'image/jpeg' })
  })
  const shelf = newShelf()
  for (const key of shelf.add('exitoso', ['a', 'b', 'c', 'd'].map(picture))) void shelf.send(key)
  await answered(4)
  expect(most).toBe(1)
})

it.each([
  ['exitoso', 'notAnImage'],
  ['en_espera', undefined],
])('a document in %s is %s', async (place, reason) => {
  const shelf = newShelf()
  const [key] = shelf.add(place, [new File(['text'], 'nota.txt', { type: 'text/plain' })])
  const fate = shelf.send(key!)
  if (reason) {
    expect(await fate).toMatchObject({ kind: 'skipped', reason })
    expect(shelf.read()).toEqual([])
  } else await answered(1)
})

it('has the server delete the photos that the closing did not take', () => {
  const shelf = newShelf()
  const uploaded = (place: string) => ({
    key: place,
    place,
    name: '',
    state: 'uploaded' as const,
    path: place,
  })
  shelf.restore([uploaded('exitoso'), uploaded('sin_exito'), uploaded('equipo-1')])
  shelf.finish(place => place !== 'sin_exito')
  expect(removed).toEqual(['sin_exito'])
  expect(shelf.read()).toEqual([])
})
