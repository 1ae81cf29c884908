import { useEffect, useRef, useState } from 'react'
import { named, type TypedLine, withOneMore } from '@/finance/movements/lines'
import { appToast } from '@/ui/toast'

type Options<Candidate, Line extends TypedLine> = {
  lines: Line[]
  change: (edit: (lines: Line[]) => Line[]) => void
  candidates: readonly Candidate[]
  codesOf: (candidate: Candidate) => readonly (string | null | undefined)[]
  nameOf: (candidate: Candidate) => string
  idOf: (candidate: Candidate) => number
  counted: keyof Line & string
  newLine: (candidate: Candidate) => Line
  /** "en el almacén seleccionado" */
  where?: string
}

/** The lines of a form that takes products by hand and by code. */
export function useLines<Candidate, Line extends TypedLine>(options: Options<Candidate, Line>) {
  const { lines, change, candidates, codesOf, nameOf, where } = options
  // A scanner is faster than the next rendering.
  const latest = useRef(lines)
  const newest = useRef(change)
  useEffect(() => {
    latest.current = lines
    newest.current = change
  })
  const addByCode = (code: string, byCamera = false) => {
    if (!code.trim()) return
    const found = named({ code, byCamera, candidates, codesOf })
    if (!found) {
      appToast.error(`Producto con código "${code}" no encontrado${where ? ` ${where}` : ''}`)
      return
    }
    const { lines: next, isNew } = withOneMore(latest.current, found, options)
    latest.current = next
    change(now => withOneMore(now, found, options).lines)
    appToast.success(isNew ? `Producto agregado: ${nameOf(found)}` : `+1 ${nameOf(found)}`)
  }
  // The same for ever, so that a key typed in one line draws none of the others.
  const [setLine] = useState(
    () => (index: number, changes: Partial<Line>) =>
      newest.current(now => now.map((line, at) => (at === index ? { ...line, ...changes } : line))),
  )
  const [removeLine] = useState(
    () => (index: number) => newest.current(now => (now.length > 1 ? now.toSpliced(index, 1) : now)),
  )
  return { addByCode, setLine, removeLine }
}
