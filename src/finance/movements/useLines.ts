import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { named, type TypedLine, withOneMore } from '@/finance/movements/lines'
import { formatNumber } from '@/lib/format'
import { toast } from '@/ui/toast'

type Options<Candidate, Line extends TypedLine> = {
  lines: Line[]
  change: (edit: (lines: Line[]) => Line[]) => void
  candidates: readonly Candidate[]
  codesOf: (candidate: Candidate) => readonly (string | null | undefined)[]
  nameOf: (candidate: Candidate) => string
  idOf: (candidate: Candidate) => number
  counted: keyof Line & string
  newLine: (candidate: Candidate) => Line
  /** What a line takes from a product that was chosen by hand; `former` stood there before. */
  chosen: (line: Line, candidate: Candidate, former?: Candidate) => Line
  emptyLine: () => Line
  /** "en el almacén seleccionado" */
  where?: string
  /** Codes that name no product: somebody has to look at those boxes again. */
  unknown: readonly string[]
  changeUnknown: (edit: (codes: string[]) => string[]) => void
  /** Asks for the candidates anew: somebody may have added that product a moment ago. */
  refresh: () => void
}

/** One message that follows the scanner: fifty of them would cover the lines. */
const SCANNED = { id: 'scanned', duration: 3000 }

export type LineActions<Line> = {
  addByCode: (code: string, byCamera?: boolean) => void
  add: () => void
  set: (index: number, changes: Partial<Line>) => void
  choose: (index: number, producto_id: string) => void
  remove: (index: number) => void
}

/** The lines of a form that takes products by hand and by code. */
export function useLines<Candidate, Line extends TypedLine>(options: Options<Candidate, Line>) {
  const newest = useRef(options)
  // A scanner is faster than the next rendering.
  const latest = useRef(options.lines)
  const scanned = useRef<string>(undefined)
  useEffect(() => {
    newest.current = options
    latest.current = options.lines
    if (scanned.current === undefined) return
    const line = options.lines.findIndex(({ producto_id }) => producto_id === scanned.current) + 1
    if (line === 0) return
    scanned.current = undefined
    document.querySelector(`[data-line="${line}"]`)?.scrollIntoView?.({ block: 'nearest' })
  })
  // The same for ever, so that a key typed in one line draws none of the others.
  const [actions] = useState<LineActions<Line>>(() => {
    const edit = (index: number, next: (line: Line) => Line) =>
      newest.current.change(now => now.map((line, at) => (at === index ? next(line) : line)))
    return {
      addByCode: (code, byCamera = false) => {
        if (!code.trim()) return
        const { candidates, codesOf, nameOf, idOf, counted, change, where, changeUnknown, refresh } =
          newest.current
        const found = named({ code, byCamera, candidates, codesOf })
        if (!found) {
          changeUnknown(codes => [...codes, code])
          if (navigator.onLine) refresh()
          const text = `Producto con código "${code}" no encontrado${where ? ` ${where}` : ''}`
          toast.error(text, { ...SCANNED, description: undefined })
          return
        }
        const { lines, isNew } = withOneMore(latest.current, found, newest.current)
        latest.current = lines
        change(now => withOneMore(now, found, newest.current).lines)
        scanned.current = String(idOf(found))
        const amount = lines.find(({ producto_id }) => producto_id === scanned.current)?.[counted]
        const text = isNew ? `Producto agregado: ${nameOf(found)}` : `+1 ${nameOf(found)}`
        const description = isNew ? undefined : `Van ${formatNumber(amount, '0', [0, 3])}`
        toast.success(text, { ...SCANNED, description })
      },
      add: () => newest.current.change(now => [...now, newest.current.emptyLine()]),
      set: (index, changes) => edit(index, line => ({ ...line, ...changes })),
      choose: (index, producto_id) => {
        const { candidates, idOf, chosen } = newest.current
        const candidate = (id: string) => candidates.find(one => String(idOf(one)) === id)
        const found = candidate(producto_id)
        edit(index, line => {
          const next = { ...line, producto_id }
          return found ? chosen(next, found, candidate(line.producto_id)) : next
        })
      },
      remove: index => newest.current.change(now => (now.length > 1 ? now.toSpliced(index, 1) : now)),
    }
  })
  const takeKnown = useEffectEvent(() => {
    const { unknown, candidates, codesOf } = options
    const known = unknown.filter(code => named({ code, byCamera: true, candidates, codesOf }))
    if (known.length === 0) return
    options.changeUnknown(codes => codes.filter(code => !known.includes(code)))
    for (const code of known) actions.addByCode(code, true)
  })
  useEffect(() => takeKnown(), [options.candidates])
  return actions
}
