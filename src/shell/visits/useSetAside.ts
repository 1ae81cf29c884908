import { useRef } from 'react'

/**
 * For a list whose length is counted up and down: whatever a "−" takes out comes back with the next "+", with all that
 * was entered in it. `resize` says how the list gets its length.
 */
export function useSetAside<Row>(
  rows: readonly Row[],
  onChange: (edit: (rows: Row[]) => Row[]) => void,
  resize: (rows: Row[], count: number) => Row[],
): (count: number) => void {
  const aside = useRef<Row[]>([])
  return count => {
    if (count < rows.length) aside.current.unshift(...rows.slice(count))
    const back = aside.current.splice(0, Math.max(0, count - rows.length))
    onChange(now => resize([...now, ...back], count))
  }
}
