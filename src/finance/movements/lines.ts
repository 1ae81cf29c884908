import { sum } from '@/lib/amounts'

/** Lines of a delivery or a count, as they are typed. */
export type TypedLine = { producto_id: string } & Record<string, string>

type CodeEntry<Candidate, Line extends TypedLine> = {
  /** As typed, scanned or read by the camera, whose codes come in capitals. */
  code: string
  byCamera?: boolean
  candidates: readonly Candidate[]
  codesOf: (candidate: Candidate) => readonly (string | null | undefined)[]
  idOf: (candidate: Candidate) => number
  /** What a scan adds one to. */
  counted: keyof Line & string
  newLine: (candidate: Candidate) => Line
}

/** The candidate that a code names. An empty code names nobody, not even those without a barcode. */
export function named<Candidate>({
  code,
  byCamera,
  candidates,
  codesOf,
}: Pick<CodeEntry<Candidate, TypedLine>, 'code' | 'byCamera' | 'candidates' | 'codesOf'>) {
  if (!code.trim()) return undefined
  const exact = candidates.find(candidate => codesOf(candidate).includes(code))
  if (exact || !byCamera) return exact
  const capitals = code.toUpperCase()
  return candidates.find(candidate => codesOf(candidate).some(known => known?.toUpperCase() === capitals))
}

/** One more of a product: in its line, or in a new one that takes the place of an empty last line. */
export function withOneMore<Candidate, Line extends TypedLine>(
  lines: readonly Line[],
  candidate: Candidate,
  { idOf, counted, newLine }: Pick<CodeEntry<Candidate, Line>, 'idOf' | 'counted' | 'newLine'>,
): { lines: Line[]; isNew: boolean } {
  const id = String(idOf(candidate))
  const at = lines.findIndex(({ producto_id }) => producto_id === id)
  if (at >= 0) {
    const line = lines[at]!
    return { lines: lines.with(at, { ...line, [counted]: String(sum([line[counted], 1])) }), isNew: false }
  }
  const kept = lines.at(-1)?.producto_id === '' ? lines.slice(0, -1) : lines
  return { lines: [...kept, newLine(candidate)], isNew: true }
}

/** What somebody typed in a line stays there. What came from its former product goes with that. */
export const keptOr = (typed: string, ofFormer: string | undefined, ofNext: string): string =>
  typed === '' || typed === ofFormer ? ofNext : typed

/** Without the empty lines at the end, which somebody added and didn't need. */
export function filledLines<Line extends TypedLine>(lines: readonly Line[], counted: keyof Line & string) {
  const last = lines.findLastIndex(line => line.producto_id !== '' || line[counted] !== '')
  return lines.slice(0, Math.max(1, last + 1))
}
