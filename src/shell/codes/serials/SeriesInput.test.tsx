/*
 * Tests SeriesInput from typing or a photo to the verdict, with the server, the photo picker and
 * the photo reader replaced. Each question about a serial is kept in checks until the test answers
 * it, so answers can come late, out of order or as failures. Time is fake, and 500 ms is the pause
 * after which typed text is checked. Row holds the value as a form would, while the mocks record
 * what the component reports.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { SeriesInput, type SeriesInputProps } from '@/shell/codes/serials/SeriesInput'
import type { SerialValidation } from '@/shell/codes/serials/serial'
import { Dialog } from '@/ui/Dialog'

beforeAll(Dialog.fetch)

/** What the server was asked about serials, each with the way to answer it. */
let checks: { serie: string; comercio: string; answer: (verdict: SerialValidation | number) => void }[]
const feedback = vi.fn()
/**
 * vi.mock is moved above the imports, so what its factory uses has to be created by vi.hoisted.
 */
const reader = vi.hoisted(() => ({ read: vi.fn() }))
vi.mock('@/shell/codes/serials/readPickedPhoto', () => ({ readPickedPhoto: reader.read }))
// Picking a photo always succeeds with one file; what is read from it is up to reader.read in each
// test.
vi.mock('@/lib/device/chooseImages', () => ({
  chooseImages: () => Promise.resolve([new File(['x'], 'serie.jpg')]),
}))

const onChange = vi.fn()
const onVerdict = vi.fn()
const onPhoto = vi.fn()

/**
 * The value in props is only the start. Value and onChange come after the spread, so a test can't
 * cut the field off from this state.
 */
function Row(props: Partial<SeriesInputProps>) {
  const [serial, setSerial] = useState(props.value ?? '')
  const change = (text: string) => {
    onChange(text)
    setSerial(text)
  }
  return (
    <SeriesInput
      codigoComercio="C-1001"
      onValidationChange={onVerdict}
      onPhotoCapture={onPhoto}
      {...props}
      value={serial}
      onChange={change}
    />
  )
}

const field = (name = 'Serie del equipo') => screen.getByRole('textbox', { name })
const type = (text: string, name?: string) => fireEvent.change(field(name), { target: { value: text } })
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
/**
 * The index follows the order of asking. A number is sent as an HTTP status with an empty body, an
 * object as a JSON answer.
 */
const answer = (index: number, verdict: SerialValidation | number) =>
  act(async () => checks[index]!.answer(verdict))
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })))

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  checks = []
  // Built on the real navigator, so that everything but the userAgent stays as it was.
  vi.stubGlobal('navigator', Object.create(navigator, { userAgent: { value: 'Android' } }))
  vi.stubGlobal('fetch', (address: string, init: RequestInit) => {
    const { pathname, searchParams } = new URL(address, 'http://localhost')
    // The feedback is recorded and then fails, so a test that confirms a serial also shows that
    // this failure doesn't hold it up.
    if (pathname.endsWith('/ocr-feedback')) {
      feedback(JSON.parse(String(init.body)))
      return Promise.reject(new Error('offline'))
    }
    return new Promise((resolve, reject) => {
      // Like the real fetch, an aborted request rejects with the signal's reason.
      init.signal?.addEventListener('abort', () => reject(init.signal?.reason))
      checks.push({
        serie: searchParams.get('serie')!,
        comercio: searchParams.get('codigo_comercio')!,
        answer: verdict =>
          resolve(
            typeof verdict === 'number' ? new Response('', { status: verdict }) : Response.json(verdict),
          ),
      })
    })
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('checks what was typed once the typing pauses, and passes it on as it stands', async () => {
  render(<Row />)
  // The second text comes 400 ms after the first, within the pause, which starts over. So px-1 is
  // never asked for, and px-10 is asked for in capitals without its blank, while onChange gets it
  // untouched.
  type('px-1')
  await pass(400)
  type('px-10 ')
  await pass(500)
  expect(checks).toMatchObject([{ serie: 'PX-10', comercio: 'C-1001' }])
  expect(onChange).toHaveBeenLastCalledWith('px-10 ')
  await answer(0, { estado: 'valida', ddll: 'D-7', retirada: true })
  expect(screen.getByRole('status')).toHaveTextContent(
    '✅ Serie válida - Existe en este comercio (D-7) (Ya retirada)',
  )
  // The sentence goes at once when the field is emptied. The mark and the caller's verdict last
  // until the pause ends, and an empty text asks nothing.
  type('')
  expect(screen.queryByRole('status')).toBeNull()
  expect(screen.getByTitle('Serie válida en este comercio')).toBeVisible()
  await pass(500)
  expect(onVerdict).toHaveBeenLastCalledWith(null)
  expect(checks).toHaveLength(1)
})

it('never shows the verdict of one serial beside another', async () => {
  render(<Row />)
  type('PX1')
  await pass(500)
  type('PX2')
  await pass(500)
  // PX2 is answered before PX1, and the late answer must not take its place.
  await answer(1, { estado: 'otro_comercio', comercio_actual: 'C-2002' })
  await answer(0, { estado: 'valida' })
  expect(screen.getByRole('status')).toHaveTextContent('Comercio actual: C-2002')
  type('PX3')
  await pass(500)
  // A failed check leaves no verdict at all, so the one for PX2 doesn't stay beside PX3.
  await answer(2, 500)
  expect(screen.queryByRole('status')).toBeNull()
  expect(onVerdict).toHaveBeenLastCalledWith(null)
})

it('checks each device for itself', async () => {
  render(
    <>
      <Row placeholder="Uno" />
      <Row placeholder="Dos" codigoComercio="" />
      <Row placeholder="Tres" codigoComercio={null} />
    </>,
  )
  type('A', 'Uno')
  type('B', 'Dos')
  type('C', 'Tres')
  await pass(500)
  // An empty comercio is still sent along with the question, while null means that nothing is
  // asked.
  expect(checks.map(({ serie, comercio }) => [serie, comercio])).toEqual([
    ['A', 'C-1001'],
    ['B', ''],
  ])
})

it('leaves a verdict alone that the caller holds', async () => {
  const held = { estado: 'no_existe' }
  render(<Row value="PX1" preloadedValidation={held} />)
  // The held verdict is reported once at the start. It stays in view even after the text changes
  // to PX2, without a request.
  expect(onVerdict).toHaveBeenCalledExactlyOnceWith(held)
  type('PX2')
  await pass(500)
  expect(checks).toEqual([])
  expect(screen.getByRole('status')).toHaveTextContent(
    '❌ Serie no encontrada - Se creará automáticamente al cerrar',
  )
})

it('takes a read only when someone confirms it', async () => {
  // Capitals and dropping separators make the barcode and the first two series the same PX1001,
  // and "--" leaves nothing. Two candidates remain.
  reader.read.mockResolvedValue({
    barcode: 'px-10 01',
    series: ['PX1001', 'px-1001', '--', 'AB12'],
    modelo: 'Move 2500',
    confianza: 'ALTA',
  })
  render(<Row />)
  // This starts a pause that the photo interrupts; the typed text stays in the field until the
  // proposal is confirmed.
  type('typed')
  await press('Escanear serie')
  expect(field()).toHaveValue('typed')
  const proposal = screen.getByRole('textbox', { name: '¿Es esta la serie?' })
  expect(proposal).toHaveValue('PX1001')
  expect(screen.getAllByRole('button', { name: /^(PX1001|AB12)$/ })).toHaveLength(2)

  fireEvent.change(proposal, { target: { value: 'px-1007' } })
  await press('Confirmar serie')
  // The correction px-1007 is tidied in the same way before it is passed on, and the feedback
  // pairs it with what was first read.
  expect(onChange).toHaveBeenLastCalledWith('PX1007')
  expect(onPhoto).toHaveBeenCalledOnce()
  expect(feedback).toHaveBeenCalledExactlyOnceWith({
    serie_detectada: 'PX1001',
    serie_confirmada: 'PX1007',
    modelo_detectado: 'Move 2500',
    confianza: 'ALTA',
    contexto: 'incidente',
  })
  // The pause after typing is over for good: only the confirmed serial is asked for.
  await pass(1000)
  expect(checks.map(({ serie }) => serie)).toEqual(['PX1007'])
})

it('shows how to take a better photo when the last one was hard to read', async () => {
  // With BAJA, Repetir brings up the tips first.
  reader.read.mockResolvedValue({ barcode: 'PX1', series: [], modelo: null, confianza: 'BAJA' })
  render(<Row />)
  await press('Escanear serie')
  await press('Repetir')
  expect(screen.getByRole('dialog', { name: 'Para que se lea mejor' })).toBeVisible()
})
