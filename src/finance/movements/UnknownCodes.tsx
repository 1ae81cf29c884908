/*
 * Warns about codes that matched no product, one entry per different code, each with a button that
 * hands its code to `onForget`. It keeps no state: the parent owns the list, and an empty one
 * still draws the warning.
 */
import { X } from 'lucide-react'
import { Alert } from '@/ui/Alert'

type UnknownCodesProps = { codes: readonly string[]; onForget: (code: string) => void }

/** Boxes that are in no line yet, until somebody has looked at them. */
export function UnknownCodes({ codes, onForget }: UnknownCodesProps) {
  // Repeats are merged because each code serves as a React key. A Map keeps the order of first
  // appearance: A, B, A becomes A × 2, then B.
  const times = new Map<string, number>()
  for (const code of codes) times.set(code, (times.get(code) ?? 0) + 1)
  return (
    <Alert tone="warning">
      Estos códigos no se encontraron. Lo que leíste con ellos falta en las líneas:
      <ul aria-label="Códigos sin producto" className="mt-1.5 flex flex-wrap gap-1.5">
        {[...times].map(([code, count]) => (
          <li
            key={code}
            className="wrap-anywhere inline-flex items-center gap-1.5 rounded-md border border-current/30 pl-2"
          >
            <span className="font-mono">{code}</span>
            {count > 1 && <span>× {count}</span>}
            <button
              type="button"
              aria-label={`Quitar ${code}`}
              className="flex size-7 items-center justify-center max-phone:size-10"
              onClick={() => onForget(code)}
            >
              <X className="size-4" aria-hidden />
            </button>
          </li>
        ))}
      </ul>
    </Alert>
  )
}
