import { X } from 'lucide-react'
import { useState } from 'react'
import { readOwn, removeOwn, writeOwn } from '@/lib/storage'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

/** More of them nobody reads, and the device would have to keep them. */
const KEPT = 500

/** Lines of the last file that became no tasks: they stay, also over a reload, until the next file or a press. */
export function useLeftOutLines(project: number) {
  const key = `importación de tareas ${project}`
  const [lines, setLines] = useState<string[]>(() => readOwn(key) ?? [])
  const keep = (next: string[]) => {
    setLines(next)
    if (next.length) writeOwn(key, next.slice(0, KEPT))
    else removeOwn(key)
  }
  return { lines, keep }
}

export function LeftOutLines({ lines, onClose }: { lines: string[]; onClose: () => void }) {
  return (
    <Alert tone="warning">
      <section aria-label="Líneas sin importar" className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <p className="font-medium">
            {lines.length === 1
              ? '1 línea del archivo no se importó'
              : `${lines.length} líneas del archivo no se importaron`}
          </p>
          <ul {...scrollsByKeyboard} className="max-h-32 overflow-y-auto">
            {lines.map(line => (
              <li key={line}>{line}</li>
            ))}
          </ul>
        </div>
        <Button variant="ghost" size="icon" aria-label="Cerrar la lista" onClick={onClose}>
          <X />
        </Button>
      </section>
    </Alert>
  )
}
