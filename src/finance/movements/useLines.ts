import { useEffect, useRef, useState } from 'react'
import { named, type TypedLine, withOneMore } from '@/finance/movements/lines'
import { appToast, toast } from '@/ui/toast'

type Options<Candidate, Line extends TypedLine> = {
  lines: Line[]
  change: (edit: (lines: Line[]) => Line[]) => void
  candidates: readonly Candidate[]
  codesOf: (candidate: Candidate) => readonly (string | null | undefined)[]
  nameOf: (candidate: Candidate) => string
  idOf: (candidate: Candidate) => number
  counted: keyof Line & string
  newLine: (candidate: Candidate) => Line
  /** What a line takes from a product that was chosen by hand. */
  chosen: (line: Line, candidate: Candidate) => Line
  emptyLine: () => Line
  /** "en el almacén seleccionado" */
  where?: string
}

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
  useEffect(() => {
    newest.current = options
    latest.current = options.lines
  })
  // The same for ever, so that a key typed in one line draws none of the others.
  const [actions] = useState<LineActions<Line>>(() => {
    const edit = (index: number, next: (line: Line) => Line) =>
      newest.current.change(now => now.map((line, at) => (at === index ? next(line) : line)))
    return {
      addByCode: (code, byCamera = false) => {
        if (!code.trim()) return
        const { candidates, codesOf, nameOf, change, where } = newest.current
        const found = named({ code, byCamera, candidates, codesOf })
        if (!found) {
          appToast.error(`Producto con código "${code}" no encontrado${where ? ` ${where}` : ''}`)
          return
        }
        const { lines, isNew } = withOneMore(latest.current, found, newest.current)
        latest.current = lines
        change(now => withOneMore(now, found, newest.current).lines)
        // One message that follows the scanner: fifty of them would cover the lines.
        const text = isNew ? `Producto agregado: ${nameOf(found)}` : `+1 ${nameOf(found)}`
        toast.success(text, { id: 'scanned', duration: 3000 })
      },
      add: () => newest.current.change(now => [...now, newest.current.emptyLine()]),
      set: (index, changes) => edit(index, line => ({ ...line, ...changes })),
      choose: (index, producto_id) => {
        const { candidates, idOf, chosen } = newest.current
        const found = candidates.find(one => String(idOf(one)) === producto_id)
        edit(index, line => (found ? chosen({ ...line, producto_id }, found) : { ...line, producto_id }))
      },
      remove: index => newest.current.change(now => (now.length > 1 ? now.toSpliced(index, 1) : now)),
    }
  })
  return actions
}
