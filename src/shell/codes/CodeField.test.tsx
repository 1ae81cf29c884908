/*
 * Runs CodeField and CodeLog together through useCodes, with a mocked sender in place of the
 * server. A code goes in through the field, useCodes hands it to send, and the log's lines show
 * what became of it. Timers are fake, so a test sets the order of scans and answers by moving the
 * clock inside act. Tests about a scanner's pace also give each key its own timeStamp, because
 * typing by hand and scanning differ only in the gaps between keys.
 */
import { act, createEvent, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { CodeField } from '@/shell/codes/CodeField'
import { CodeLog } from '@/shell/codes/CodeLog'
import { type CodeVerdict, useCodes } from '@/shell/codes/useCodes'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Both mocks are shared by the tests, so one that needs its own answers or a count from zero calls
 * mockReset first.
 */
const send = vi.fn<(code: string) => Promise<CodeVerdict>>()
const submit = vi.fn()

/**
 * The button submits the same form that holds the field, which lets the tests see whether a code's
 * Enter or a click reaches submit.
 */
function Warehouse() {
  const codes = useCodes(send)
  return (
    <form onSubmit={submit}>
      <CodeField aria-label="Serie" onCode={codes.take} />
      <CodeLog codes={codes} />
      <button type="submit">Guardar</button>
    </form>
  )
}

/**
 * A controlled input: a value put back from outside lasts only if React hears of it through an
 * event.
 */
function Quantity() {
  const [value, setValue] = useState('60')
  return <input type="number" value={value} onChange={event => setValue(event.target.value)} />
}

const field = () => screen.getByRole('textbox', { name: 'Serie' })
/**
 * The field is emptied by the component after each Enter, so the next call starts from nothing.
 */
const scan = (code: string) => {
  fireEvent.input(field(), { target: { value: code } })
  fireEvent.keyDown(field(), { key: 'Enter' })
}
/** Without the time at which each was read. */
const entries = () =>
  screen.getAllByRole('listitem').map(({ textContent }) => textContent?.replace(/\d\d:\d\d/, ''))

it('sends what a scanner reads faster than the answers come, each once and in order', async () => {
  send.mockImplementation(
    code =>
      new Promise(resolve => setTimeout(() => resolve({ tone: 'success', text: `${code} retirada` }), 400)),
  )
  render(<Warehouse />)
  // One scan every 100 ms against answers that take 400 ms: after 500 ms S1 is answered, the first
  // S2 is on its way and the second waits. Blanks leave no line, and 101 letters get a verdict
  // without being sent.
  for (const code of [' S1 ', 'S2', '  ', 'S2', 'x'.repeat(101)]) {
    scan(code)
    await act(() => vi.advanceTimersByTimeAsync(100))
  }
  expect(field()).toHaveValue('')
  expect(entries().slice(1)).toEqual(['S2Enviando…', 'S2Enviando…', 'S1S1 retirada'])
  await act(() => vi.advanceTimersByTimeAsync(1000))
  expect(send.mock.calls.map(([code]) => code)).toEqual(['S1', 'S2', 'S2'])
  expect(entries()[0]).toContain('100 letras a lo más')
  expect(submit).not.toHaveBeenCalled()
})

it('offers what was lost again, and sends it by itself once the connection is back', async () => {
  const lost = new Error('offline')
  // Two failures, one for the scan and one for the click on Reintentar; the third try, which the
  // online event starts, gets the lasting answer.
  send.mockReset().mockRejectedValueOnce(lost).mockRejectedValueOnce(lost)
  send.mockResolvedValue({ tone: 'error', text: 'Desconocida' })
  render(<Warehouse />)
  scan('S1')
  await act(() => vi.advanceTimersByTimeAsync(0))
  // A line's texts run together without blanks: code, verdict, then the button's label, which is
  // there only while the code counts as lost.
  expect(entries()).toEqual(['S1No se pudo enviar.Reintentar'])
  fireEvent.click(screen.getByRole('button', { name: 'Reintentar' }))
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(entries()).toEqual(['S1No se pudo enviar.Reintentar'])
  await act(async () => window.dispatchEvent(new Event('online')))
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(entries()).toEqual(['S1Desconocida'])
})

it('catches a scan that begins on a button', () => {
  render(<Warehouse />)
  screen.getByRole('button', { name: 'Guardar' }).focus()
  // A button takes no letters, so the first key is enough to move the focus; in a quantity it
  // takes three.
  fireEvent.keyDown(document.activeElement!, { key: 'S' })
  expect(field()).toHaveFocus()
})

it('leaves it to the button to send a form with codes', () => {
  render(
    <form>
      <input aria-label="Guía" />
      <CodeField aria-label="Serie" onCode={vi.fn()} />
    </form>,
  )
  // fireEvent returns false when a listener prevented the default, which here is the form being
  // sent by Enter from a neighbouring field.
  expect(fireEvent.keyDown(screen.getByLabelText('Guía'), { key: 'Enter' })).toBe(false)
})

it('catches a scan in a quantity, which stays as it was, and leaves what is typed by hand', () => {
  render(
    <>
      <Quantity />
      <Warehouse />
    </>,
  )
  const quantity = screen.getByRole('spinbutton')
  // An event's timeStamp can't be passed in, so it is defined on the event. The letter then goes
  // to whatever has the focus after keydown, as in a browser.
  const type = (key: string, timeStamp: number) => {
    const input = document.activeElement as HTMLInputElement
    const event = createEvent.keyDown(input, { key })
    Object.defineProperty(event, 'timeStamp', { value: timeStamp })
    fireEvent(input, event)
    const now = document.activeElement as HTMLInputElement
    fireEvent.input(now, { target: { value: now.value + key } })
  }
  quantity.focus()
  type('5', 1000)
  type('2', 1200)
  expect(quantity).toHaveValue(6052)
  // With 10 ms between keys, 7 and 8 still land in the quantity. The 0 is the third quick key:
  // 6052 is put back, 78 goes to the code field, and 0 and 1 follow the focus there.
  for (const [place, digit] of [...'7801'].entries()) type(digit, 2000 + place * 10)
  expect(quantity).toHaveValue(6052)
  expect(field()).toHaveFocus()
  expect(field()).toHaveValue('7801')
})

it('takes a code from a scanner that ends with a tab, and lets people tab on', () => {
  render(<Warehouse />)
  const press = (key: string, timeStamp: number) => {
    const event = createEvent.keyDown(field(), { key })
    Object.defineProperty(event, 'timeStamp', { value: timeStamp })
    return fireEvent(field(), event)
  }
  fireEvent.input(field(), { target: { value: 'S1' } })
  press('1', 1000)
  // 300 ms after the last key it is a person moving on, so the tab keeps its default; 10 ms after
  // it, below, it ends a scan.
  expect(press('Tab', 1300)).toBe(true)
  expect(field()).toHaveValue('S1')
  press('1', 2000)
  expect(press('Tab', 2010)).toBe(false)
  expect(entries()).toEqual(['S1Enviando…'])
})

it('takes in what is still written there before its form is sent', async () => {
  send.mockReset().mockResolvedValue({ tone: 'success', text: 'Agregada' })
  submit.mockReset().mockImplementation(event => event.preventDefault())
  render(<Warehouse />)
  fireEvent.input(field(), { target: { value: 'S9' } })
  const save = screen.getByRole('button', { name: 'Guardar' })
  fireEvent.click(save)
  await act(() => vi.advanceTimersByTimeAsync(0))
  // The first click only turns the written text into an entry and holds the form back; the second
  // finds the field empty and goes through.
  expect([entries(), submit.mock.calls.length]).toEqual([['S9Agregada'], 0])
  fireEvent.click(save)
  expect(submit).toHaveBeenCalledOnce()
})
