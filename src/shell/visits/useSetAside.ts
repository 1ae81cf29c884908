import { useRef } from 'react'
import { resized } from '@/shell/visits/closing/devices'

/**
 * For a list whose length is counted up and down: whatever a "−" takes out comes back with the next "+", with all that
 * was entered in it. Rows that were never there begin as `empty` says.
 */
export function useSetAside<Row>(
  rows: readonly Row[],
  onChange: (edit: (rows: Row[]) => Row[]) => void,
  empty: () => Row,
  most?: number,
): (count: number) => void {
  const aside = useRef<Row[]>([])
  return count => {
    if (count < rows.length) aside.current.unshift(...rows.slice(count))
    const back = aside.current.splice(0, Math.max(0, count - rows.length))
    onChange(now => resized([...now, ...back], count, empty, most))
  }
}
