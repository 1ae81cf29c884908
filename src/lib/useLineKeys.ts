import { useState } from 'react'

/**
 * Keys for the lines of a form, which have no ids: `const keys = useLineKeys(lines)`, then `key={keys[index]}`. A line
 * keeps its key while it is edited and when another one is taken out or comes before it: an open choice, the cursor and
 * half an entry stay where they belong.
 */
export function useLineKeys(lines: readonly unknown[]): number[] {
  const [known] = useState(() => new LineKeys())
  return known.of(lines)
}

class LineKeys {
  #lines: readonly unknown[] = []
  #keys: number[] = []
  #next = 0

  of(lines: readonly unknown[]): number[] {
    const before = this.#lines
    if (lines.length === before.length && lines.every((line, at) => line === before[at])) return this.#keys
    const free = new Set(before.keys())
    const take = (place: number | undefined) => {
      if (place === undefined || !free.delete(place)) return undefined
      return this.#keys[place]
    }
    // Equal texts may stand there twice: the one at the same place comes first.
    const same = lines.map((line, at) => (line === before[at] ? take(at) : undefined))
    const moved = lines.map((line, at) => same[at] ?? take([...free].find(place => before[place] === line)))
    // What stands in the place of a line that is nowhere else is that line, edited.
    this.#keys = moved.map((key, at) => key ?? take(at) ?? this.#next++)
    this.#lines = lines
    return this.#keys
  }
}
