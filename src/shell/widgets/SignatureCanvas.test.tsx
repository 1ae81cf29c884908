/*
 * Checks what SignatureCanvas tells its parent, both through onSave and through the ref handle.
 * DrawingPad is replaced by a button whose press and release stand for one stroke and whose image
 * is a fixed string. Before each test the component is rendered with a saved signature on offer.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { createRef, type Ref, useImperativeHandle } from 'react'
import { beforeEach, describe, expect, it, vi } from 'vitest'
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

/**
 * Must stay equal to what toJpeg returns in the mock above.
 */
const DRAWING = 'data:image/jpeg;drawing'
const SAVED = 'data:image/png;saved'
const onSave = vi.fn()
const pad = createRef<SignatureHandle>()
const press = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }))

function draw() {
  fireEvent.pointerDown(screen.getByLabelText('pad'))
  fireEvent.pointerUp(screen.getByLabelText('pad'))
}

beforeEach(() => {
  // The first test compares the whole list of calls, so calls from an earlier test must not remain
  // in it.
  onSave.mockReset()
  render(<SignatureCanvas ref={pad} onSave={onSave} defaultSignature={SAVED} />)
})

describe('SignatureCanvas', () => {
  it('hands the drawing over after each stroke', () => {
    screen.getByText('👆 Dibuja tu firma arriba')
    expect(pad.current?.getSignatureData()).toBeNull()
    draw()
    draw()
    expect(onSave.mock.calls).toEqual([[DRAWING], [DRAWING]])
    expect(pad.current?.getSignatureData()).toBe(DRAWING)
  })

  it('gives the saved signature in place of a drawing', () => {
    draw()
    press(/Usar mi firma guardada/)
    expect(onSave).toHaveBeenLastCalledWith(SAVED)
    expect(pad.current?.getSignatureData()).toBe(SAVED)
    expect(pad.current?.isEmpty()).toBe(false)
  })

  it.each([/Limpiar/, /Cambiar por otra firma/])('reports an empty pad after %s', button => {
    // The two buttons belong to different views: Cambiar appears only after the saved signature
    // was taken, Limpiar only while the pad is shown. Each case therefore needs its own start.
    if (button.source.startsWith('Cambiar')) press(/Usar mi firma guardada/)
    else draw()
    press(button)
    expect(onSave).toHaveBeenLastCalledWith(null)
    expect(pad.current?.isEmpty()).toBe(true)
  })
})
