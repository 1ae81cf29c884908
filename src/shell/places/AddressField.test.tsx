/*
 * Tests the address field as a user meets it: typing, choosing from the suggestions and leaving.
 * `Form` holds the value as a page would, while the stubbed `fetch` never answers by itself but
 * puts each request into `questions`, so a test decides when and in which order replies arrive.
 * Time is faked too: `pass` has to run the typing pause before there is a question that `answer`
 * can reply to.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { AddressField } from '@/shell/places/AddressField'

beforeAll(AddressField.fetch)

const located = { display_name: 'Prat 1, Arica', lat: '-18.5', lng: '-70.3', place_id: 'a' }
/**
 * Without coordinates, so choosing it makes the field ask the server once more.
 */
const unlocated = { display_name: 'Prat 1, Castro', place_id: 'c' }

/** What the server was asked, each with the way to answer it. */
let questions: { path: string; body: unknown; signal?: AbortSignal; answer: (reply: object) => void }[]
const onPlaceSelected = vi.fn()

/**
 * The field is controlled: the text it reports has to come back as `value`, or typing wouldn't
 * stay.
 */
function Form({ start = '' }: { start?: string }) {
  const [address, setAddress] = useState(start)
  return (
    <AddressField
      name="direccion"
      value={address}
      onChange={(_, text) => setAddress(text)}
      onPlaceSelected={onPlaceSelected}
    />
  )
}

const input = () => screen.getByRole('combobox')
const type = (text: string) => fireEvent.change(input(), { target: { value: text } })
/**
 * The async variant inside `act` also lets promises settle and React render before the next line
 * looks at the page.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
/**
 * Replies to the newest question unless an index names another, which lets an older one be
 * answered late.
 */
const answer = async (reply: object, index = questions.length - 1) => {
  await act(async () => questions[index]!.answer(reply))
}
const offered = () => screen.queryAllByRole('option').map(option => option.textContent)

beforeEach(() => {
  vi.useFakeTimers()
  onPlaceSelected.mockClear()
  questions = []
  // A route's path is its name behind a slash, which is what the expectations compare with.
  vi.stubGlobal('route', (name: string) => `/${name}`)
  vi.stubGlobal('fetch', (path: string, { body, signal }: RequestInit) => {
    return new Promise(resolve => {
      const reply = (data: object) => resolve(Response.json(data))
      // The signal is kept so that a test can see whether the field gave the request up.
      questions.push({ path, body: JSON.parse(String(body)), signal: signal ?? undefined, answer: reply })
    })
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('asks once typing pauses, from three characters on, and only shows the answer to the last text', async () => {
  render(<Form />)
  type('Pr')
  await pass(500)
  expect(questions).toHaveLength(0)
  // 'Pra' is long enough, but 'Prat' follows after 100 ms and starts the wait again, so 150 ms
  // later there is one question, for 'Prat' alone.
  type('Pra')
  await pass(100)
  type('Prat')
  await pass(150)
  expect(questions.map(({ path, body }) => [path, body])).toEqual([
    ['/api.geocoding.search', { query: 'Prat' }],
  ])
  type('Prat 1')
  await pass(150)
  expect(questions[0]!.signal?.aborted).toBe(true)
  await answer({ success: true, resultados: [located, unlocated] }, 1)
  // The reply to the abandoned question comes last and still must not replace the newer
  // suggestions.
  await answer({ success: true, resultados: [{ display_name: 'Tarde' }] }, 0)
  expect(offered()).toEqual(['Prat 1, Arica', 'Prat 1, Castro'])
})

it('reports a place with coordinates at once, and another one when the server has found it', async () => {
  render(<Form start="Prat 1" />)
  // The field already has text, so focus is enough to start a search.
  const search = async () => {
    fireEvent.focus(input())
    await pass(150)
    await answer({ success: true, resultados: [located, unlocated] })
  }
  await search()
  fireEvent.mouseDown(screen.getByRole('option', { name: 'Prat 1, Arica' }))
  await pass(0)
  expect(input()).toHaveValue('Prat 1, Arica')
  // The suggestion carries its coordinates as strings; they are reported as numbers.
  expect(onPlaceSelected).toHaveBeenCalledExactlyOnceWith({
    address: 'Prat 1, Arica',
    placeId: 'a',
    location: { lat: -18.5, lng: -70.3 },
  })
  expect(questions).toHaveLength(1)

  await search()
  fireEvent.mouseDown(screen.getByRole('option', { name: 'Prat 1, Castro' }))
  await pass(0)
  expect(questions.at(-1)).toMatchObject({ path: '/api.geocoding.resolve-place', body: { place_id: 'c' } })
  // The server's wording of the address replaces that of the chosen suggestion.
  await answer({ success: true, display_name: 'Arturo Prat 1, Castro', lat: -42, lng: -73 })
  expect(input()).toHaveValue('Arturo Prat 1, Castro')
  expect(onPlaceSelected).toHaveBeenLastCalledWith(
    expect.objectContaining({ address: 'Arturo Prat 1, Castro', location: { lat: -42, lng: -73 } }),
  )
})

it('leaves newer typing alone when the looked-up place arrives late', async () => {
  render(<Form start="Prat 1" />)
  fireEvent.focus(input())
  await pass(150)
  await answer({ success: true, resultados: [unlocated] })
  fireEvent.mouseDown(screen.getByRole('option'))
  await pass(0)
  // Typed between the choice and the reply to its lookup, which must then neither overwrite the
  // text nor report a place.
  type('Otra calle 5')
  // Question 0 was the search and 1 is the lookup; no time has passed since the new text, so it
  // has asked nothing yet.
  await answer({ success: true, display_name: 'Prat 1, Castro', lat: -42, lng: -73 }, 1)
  expect(input()).toHaveValue('Otra calle 5')
  expect(onPlaceSelected).not.toHaveBeenCalled()
})

it('closes the list a moment after the field is left', async () => {
  render(<Form start="Prat 1" />)
  fireEvent.focus(input())
  await pass(150)
  await answer({ success: true, resultados: [located] })
  fireEvent.blur(input())
  // The list still stands 200 ms after the blur and is gone by 400 ms.
  await pass(200)
  expect(offered()).toHaveLength(1)
  await pass(200)
  expect(offered()).toHaveLength(0)
})
