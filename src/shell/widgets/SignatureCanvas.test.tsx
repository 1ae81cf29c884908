import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createRef, type Ref, useImperativeHandle } from 'react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { DrawingPadHandle } from '@/shell/widgets/DrawingPad'
import { SignatureCanvas, type SignatureHandle } from '@/shell/widgets/SignatureCanvas'

type PadProps = { ref: Ref<DrawingPadHandle>; onStrokeStart: () => void; onStrokeEnd: () => void }

// A pad without a canvas: each press on it is one stroke.
vi.mock('@/shell/widgets/DrawingPad', () => ({
  DrawingPad: ({ ref, onStrokeStart, onStrokeEnd }: PadProps) => {
    useImperativeHandle(ref, () => ({ clear: () => {}, toJpeg: () => 'data:image/jpeg;drawing' }))
    return <button type="button" aria-label="pad" onPointerDown={onStrokeStart} onPointerUp={onStrokeEnd} />
  },
}))

const DRAWING = 'data:image/jpeg;drawing'
const SAVED = 'data:image/png;saved'
const onSave = vi.fn()
const pad = createRef<SignatureHandle>()
const press = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }))
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms))

function draw() {
  fireEvent.pointerDown(screen.getByLabelText('pad'))
  fireEvent.pointerUp(screen.getByLabelText('pad'))
}

beforeEach(() => {
  vi.useFakeTimers()
  onSave.mockReset()
  render(
    <>
      <SignatureCanvas ref={pad} onSave={onSave} defaultSignature={SAVED} />
      <button type="button">Cerrar visita</button>
    </>,
  )
})
afterEach(() => void vi.useRealTimers())

describe('SignatureCanvas', () => {
  it('hands the drawing over once, three seconds after the last stroke', () => {
    screen.getByText('👆 Dibuja tu firma arriba')
    draw()
    wait(2900)
    draw()
    wait(2900)
    expect(onSave).not.toHaveBeenCalled()
    wait(100)
    expect(onSave.mock.calls).toEqual([[DRAWING]])
  })

  it('hands it over at once to a press outside', () => {
    draw()
    fireEvent.pointerDown(screen.getByRole('button', { name: 'Cerrar visita' }))
    expect(onSave.mock.calls).toEqual([[DRAWING]])
    wait(5000)
    expect(onSave).toHaveBeenCalledOnce()
  })

  it('hands it over when the pad goes', () => {
    draw()
    cleanup()
    expect(onSave.mock.calls).toEqual([[DRAWING]])
  })

  it('gives the drawing when asked, and does not send it again', () => {
    expect(pad.current?.getSignatureData()).toBeNull()
    draw()
    let drawing: string | null | undefined
    act(() => {
      drawing = pad.current?.getSignatureData()
    })
    expect(drawing).toBe(DRAWING)
    wait(5000)
    expect(onSave).not.toHaveBeenCalled()
  })

  it('keeps the saved signature against a stroke made just before', () => {
    draw()
    press(/Usar mi firma guardada/)
    wait(5000)
    expect(onSave.mock.calls).toEqual([[SAVED]])
    expect(pad.current?.getSignatureData()).toBe(SAVED)
    expect(pad.current?.isEmpty()).toBe(false)
  })

  it.each([/Limpiar/, /Cambiar por otra firma/])('reports an empty pad after %s', button => {
    if (button.source.startsWith('Cambiar')) press(/Usar mi firma guardada/)
    else draw()
    press(button)
    wait(5000)
    expect(onSave).toHaveBeenLastCalledWith(null)
    expect(pad.current?.isEmpty()).toBe(true)
  })
})
