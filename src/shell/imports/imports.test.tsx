/*
 * Exercises the two ways of importing a sheet without a server. The job in batches is called
 * directly, with each HTTP reply prepared in advance, to check which rows it asks for, what it
 * reports and when it opens the result. The job in one call is driven through the panel, as a
 * person would use it. The state of a run outlasts the mounted panel, so tests that share a kind
 * also share that state, and some end by clearing it for the next.
 */
import { router } from '@inertiajs/react'
import { act, cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { saveCsv } from '@/lib/csv'
import * as http from '@/lib/http'
import { checkSheet } from '@/shell/imports/checkSheet'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import { inBatches } from '@/shell/imports/inBatches'
import { inOneCall } from '@/shell/imports/inOneCall'

// With `spy` the real module stays in place and its calls are recorded, so `HttpError` is still
// the class that `inOneCall` tests with `instanceof`.
vi.mock('@/lib/http', { spy: true })
vi.mock('@/shell/imports/checkSheet')
vi.mock('@/lib/saveFile')
vi.mock('@/lib/csv', { spy: true })

const request = vi.mocked(http.request)
const visit = vi.spyOn(router, 'visit').mockReturnValue(undefined)
const file = new File(['PK'], 'comercios.xlsx')

/**
 * The content type matters as much as the status: `read` looks at it first, so an HTML page gives
 * its own complaint whatever the status says.
 */
const reply = (data: unknown, status = 200, type = 'application/json') => ({
  status,
  statusText: '',
  ok: status < 400,
  data,
  headers: new Headers({ 'Content-Type': type }),
  url: '',
  redirected: false,
})
const batches = inBatches({ upload: '/subir', batch: id => `/lotes/${id}`, result: id => `/detalle/${id}` })

beforeEach(() => {
  // The fake clock also moves along with real time. The 100 ms pauses between batches therefore
  // pass by themselves, while a test can still jump ahead to the delayed visit.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  // Drops replies that an earlier test queued and did not use, along with its recorded calls,
  // which would upset the counts below.
  request.mockReset()
  visit.mockClear()
  vi.mocked(checkSheet).mockResolvedValue(undefined)
})
afterEach(() => void vi.useRealTimers())

describe('in batches', () => {
  it('follows the count of the server and opens the result a moment later', async () => {
    // Each batch takes the next number. `processed` is evaluated before `completed`, so the third
    // reply takes 140, finds the list empty and reports the end.
    const processed = [50, 90, 140]
    request.mockImplementation(async (_, url) =>
      url === '/subir'
        ? reply({ importacion: { id: 7, total_registros: 120 } })
        : reply({
            progress: 1,
            processed: processed.shift(),
            stats: { nuevos: 3 },
            completed: !processed.length,
          }),
    )
    const tell = vi.fn()
    await batches(file, tell)
    // The first call is the upload. The second batch is answered with 90, not 100, so the third
    // has to start at 90: the next start comes from the reply, not from adding 50.
    expect(request.mock.calls.slice(1).map(([, url, options]) => [url, options?.body])).toEqual(
      [0, 50, 90].map(chunk_start => ['/lotes/7', { chunk_start, chunk_size: 50 }]),
    )
    expect(tell).toHaveBeenLastCalledWith({ processed: 1, counts: { nuevos: 3 } })
    // The result opens 1500 ms after the last batch: 1400 is still too early, and another 100
    // reaches it.
    vi.advanceTimersByTime(1400)
    expect(visit).not.toHaveBeenCalled()
    vi.advanceTimersByTime(100)
    expect(visit).toHaveBeenCalledExactlyOnceWith('/detalle/7')
  })

  const uploaded = reply({ importacion: { id: 7, total_registros: 120 } })
  // Each row queues the replies up to the failing one. The refused batch has an empty body, so the
  // fallback text is used. The one that stands still answers 0 to a start of 0, which is no
  // progress.
  it.each([
    [
      'a page in place of data',
      [reply('<html>', 502, 'text/html')],
      'Error del servidor. Por favor intenta de nuevo o contacta soporte.',
    ],
    ['a refused file', [reply({ message: 'Faltan columnas' }, 422)], 'Faltan columnas'],
    ['a refused batch', [uploaded, reply({}, 500)], 'Error en chunk: Error al procesar chunk'],
    [
      'a server that stands still',
      [uploaded, reply({ processed: 0 })],
      'Error en chunk: El servidor no avanza con el archivo.',
    ],
  ])('ends with %s', async (_, replies, text) => {
    for (const answer of replies) request.mockResolvedValueOnce(answer)
    await expect(batches(file, () => {})).rejects.toThrow(text)
    // As many requests as replies means that nothing is sent again after the failure.
    expect(request).toHaveBeenCalledTimes(replies.length)
    // Goes well past the 1500 ms, to show that a failed import never scheduled its visit.
    vi.advanceTimersByTime(2000)
    expect(visit).not.toHaveBeenCalled()
  })
})

describe('the panel', () => {
  const counts = { exitosos: ['importados', 'success'] } as const
  type Reply = { exitosos: number; errores: { fila: number; error: string; datos: Record<string, string> }[] }
  const job = inOneCall<Reply>('/series', ({ exitosos, errores }) => ({
    counts: { exitosos },
    refused: errores.map(({ fila, error, datos }) => ({ row: fila, reason: error, data: datos })),
  }))
  const panel = <ImportPanel kind="series" job={job} counts={counts} />
  const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

  it('goes on while its person is elsewhere, and shows each refused row on their return', async () => {
    let answer: (reply: Reply) => void = () => {}
    // The promise runs its callback at once, so `answer` already settles this request before the
    // panel sends it. The test then chooses the moment of the reply.
    vi.mocked(http.call).mockReturnValueOnce(new Promise(resolve => (answer = resolve as typeof answer)))
    const { unmount } = render(panel)
    await userEvent.upload(screen.getByLabelText('Archivo'), file)
    await press('Importar')
    expect(screen.getByText('Subida del archivo')).toBeVisible()
    // The panel is gone before the answer arrives, so the result shown by the second render must
    // have been kept outside the component.
    unmount()
    const refusal = { fila: 7, error: 'El comercio no existe', datos: { Serie: 'SN-1', Comercio: '999' } }
    await act(async () => answer({ exitosos: 12, errores: [refusal] }))

    render(panel)
    expect(screen.getByText('12 importados')).toBeVisible()
    expect(screen.getByText('Fila 7')).toBeVisible()
    expect(screen.getByText('El comercio no existe')).toBeVisible()
    await press('Descargar filas rechazadas')
    const [name, heading, rows] = vi.mocked(saveCsv).mock.lastCall!
    expect([name, heading, ...rows]).toEqual([
      'series_rechazadas',
      ['Serie', 'Comercio', 'Fila', 'Motivo'],
      ['SN-1', '999', 7, 'El comercio no existe'],
    ])
    // Clears the finished run. Without a file the import button is disabled, and the next test
    // starts from an empty panel.
    await press('Importar otro archivo')
    expect(screen.getByRole('button', { name: 'Importar' })).toBeDisabled()
  })

  it('keeps the file for another try', async () => {
    // The body has neither `error` nor `message`, so the complaint is made from the field errors.
    vi.mocked(http.call).mockRejectedValueOnce(
      new http.HttpError(422, { errors: { archivo: ['Está vacío'] } }, 'x'),
    )
    render(panel)
    await userEvent.upload(screen.getByLabelText('Archivo'), file)
    await press('Importar')
    expect(await screen.findByText('Está vacío')).toBeVisible()
    expect(screen.getByRole('button', { name: 'Importar' })).toBeEnabled()
  })

  it('sends a file whose answer got lost as the same import, and later as another one', async () => {
    // This spy isn't reset before each test, and the keys read below must come from this test
    // alone.
    vi.mocked(http.call).mockClear()
    // Not an `HttpError`, so the job can't tell whether the server did the work, and it doesn't
    // end the key of this try.
    vi.mocked(http.call).mockRejectedValueOnce(new TypeError('Failed to fetch'))
    vi.mocked(http.call).mockResolvedValue({ exitosos: 4, errores: [] })
    render(panel)
    await userEvent.upload(screen.getByLabelText('Archivo'), file)
    await press('Importar')
    expect(await screen.findByText(/Error de conexión/)).toBeVisible()
    await press('Importar')
    await press('Importar otro archivo')
    await userEvent.upload(screen.getByLabelText('Archivo'), file)
    await press('Importar')
    const keys = vi.mocked(http.call).mock.calls.map(([, , options]) => options?.headers?.['Idempotency-Key'])
    // The retry repeats the first key. The third send follows a recorded success, so the same file
    // counts as a new import.
    expect(keys).toEqual([expect.any(String), keys[0], expect.any(String)])
    expect(keys[2]).not.toBe(keys[0])
    await press('Importar otro archivo')
  })

  it('says at once that the connection broke it off, and takes an answer that comes all the same', async () => {
    let answer: (reply: Reply) => void = () => {}
    vi.mocked(http.call).mockReturnValueOnce(new Promise(resolve => (answer = resolve as typeof answer)))
    render(panel)
    await userEvent.upload(screen.getByLabelText('Archivo'), file)
    await press('Importar')
    // The request is still pending here; the event alone brings up the complaint, and the late
    // answer then replaces it.
    act(() => void window.dispatchEvent(new Event('offline')))
    expect(screen.getByText(/Error de conexión/)).toBeVisible()
    await act(async () => answer({ exitosos: 4, errores: [] }))
    expect(screen.getByText('4 importados')).toBeVisible()
  })

  it('tells after a reload that it was broken off', async () => {
    vi.mocked(http.call).mockReturnValueOnce(new Promise(() => {}))
    // A kind of its own, because the run of the test before is still kept under `series`.
    render(<ImportPanel kind="otras" job={job} counts={counts} />)
    await userEvent.upload(screen.getByLabelText('Archivo'), file)
    await press('Importar')
    cleanup()
    // Forgets the loaded modules, so the import below evaluates the panel afresh, as a page load
    // would. What it still knows can't come from the old modules' memory.
    vi.resetModules()
    const { ImportPanel: Reloaded } = await import('@/shell/imports/ImportPanel')
    render(<Reloaded kind="otras" job={job} counts={counts} />)
    expect(screen.getByText(/comercios.xlsx se interrumpió/)).toBeVisible()
  })
})
