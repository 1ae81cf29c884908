import type { Errors } from '@inertiajs/core'
import { isRecord, isSame } from '@/shell/forms/edits'

/**
 * What is still wrong once fields have changed. A complaint goes with what it speaks of, `lineas.2.cantidad` with its
 * line: when the first one is taken out it is about `lineas.1.cantidad`.
 */
export function errorsAfter(errors: Errors, before: object, after: object): Errors {
  const left = Object.entries(errors).flatMap(([name, error]) => {
    const place = placeAfter(name.split('.'), before, after)
    return place ? [[place.join('.'), error]] : []
  })
  return Object.fromEntries(left)
}

function placeAfter(path: string[], before: unknown, after: unknown): string[] | undefined {
  if (isSame(before, after)) return path
  const [part, ...rest] = path
  if (part === undefined) return undefined
  if (Array.isArray(before) && Array.isArray(after)) {
    const line = lineAfter(Number(part), before, after)
    const place = line === undefined ? undefined : placeAfter(rest, before[Number(part)], after[line])
    return place && [String(line), ...place]
  }
  if (!isRecord(before) || !isRecord(after)) return undefined
  const place = placeAfter(rest, before[part], after[part])
  return place && [part, ...place]
}

/** Where a line stands now: nowhere once it was taken out. */
function lineAfter(index: number, before: unknown[], after: unknown[]): number | undefined {
  const line = before[index]
  const same = isRecord(line) ? after.indexOf(line) : -1
  if (same >= 0) return same
  if (before.length === after.length) return index
  // Equal values are told apart by what stands before and after them.
  const firstChange = before.findIndex((value, place) => !isSame(value, after[place]))
  if (index < firstChange) return index
  const moved = index + after.length - before.length
  return moved >= 0 && isSame(line, after[moved]) ? moved : undefined
}
