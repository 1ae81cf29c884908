import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react'
import SignaturePad, { type PointGroup } from 'signature_pad'

export type DrawingPadHandle = { clear: () => void; toJpeg: () => string }

type DrawingPadProps = {
  ref: Ref<DrawingPadHandle>
  colour: string
  label: string
  onStrokeStart: () => void
  onStrokeEnd: () => void
}

const PEN = { minWidth: 1, maxWidth: 1, dotSize: 1, minDistance: 2, backgroundColor: 'white' }

/** White paper for a finger or a mouse. Always white, in the dark appearance too: its picture goes on documents. */
export function DrawingPad({ ref, colour, label, onStrokeStart, onStrokeEnd }: DrawingPadProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const pen = useRef<SignaturePad>(null)

  useImperativeHandle(ref, () => ({
    clear: () => pen.current?.clear(),
    toJpeg: () => pen.current?.toDataURL('image/jpeg', 0.5) ?? '',
  }))

  const strokeStarts = useEffectEvent(() => {
    closeKeyboard()
    onStrokeStart()
  })
  const strokeEnds = useEffectEvent(onStrokeEnd)

  useEffect(() => {
    const paper = canvas.current!
    const pad = new SignaturePad(paper, PEN)
    pen.current = pad
    pad.addEventListener('beginStroke', strokeStarts)
    pad.addEventListener('endStroke', strokeEnds)
    const observer = new ResizeObserver(() => fitPaper(paper, pad))
    observer.observe(paper)
    return () => {
      observer.disconnect()
      pad.off()
    }
  }, [])

  useEffect(() => {
    pen.current!.penColor = colour
  }, [colour])

  return (
    <canvas
      ref={canvas}
      role="img"
      aria-label={label}
      data-base-ui-swipe-ignore
      className="block h-45 w-full cursor-crosshair rounded-md bg-white ring-1 ring-input"
      onPointerDown={event => event.stopPropagation()}
      onTouchStart={event => event.stopPropagation()}
    />
  )
}

/** One pixel of paper for each pixel on screen. A drawing made on wider paper shrinks along, so that none is cut off. */
function fitPaper(paper: HTMLCanvasElement, pad: SignaturePad) {
  const { clientWidth: width, clientHeight: height } = paper
  if (width === 0 || (paper.width === width && paper.height === height)) return
  const drawing = pad.toData()
  const ratio = Math.min(1, width / paper.width)
  paper.width = width
  paper.height = height
  pad.clear()
  if (drawing.length) pad.fromData(drawing.map(stroke => shrink(stroke, ratio)))
}

const shrink = (stroke: PointGroup, ratio: number): PointGroup => ({
  ...stroke,
  points: stroke.points.map(point => ({ ...point, x: point.x * ratio, y: point.y * ratio })),
})

/** A field that keeps the focus would keep the phone's keyboard over the pad. */
function closeKeyboard() {
  const focused = document.activeElement
  if (focused instanceof HTMLInputElement || focused instanceof HTMLTextAreaElement) focused.blur()
}
