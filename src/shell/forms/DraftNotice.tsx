import { formatDateTime } from '@/lib/format'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

type DraftNoticeProps = { name?: string; savedAt: number; onRestore: () => void; onDiscard: () => void }

/** Offers what an earlier visit left behind, without filling it in unasked. */
export function DraftNotice({ name, savedAt, onRestore, onDiscard }: DraftNoticeProps) {
  return (
    <Alert>
      <p>
        Hay un borrador{name && ` de «${name}»`} guardado el {formatDateTime(savedAt)}.
      </p>
      <p className="mt-2 flex gap-2">
        <Button variant="outline" size="small" onClick={onRestore}>
          Recuperar
        </Button>
        <Button variant="ghost" size="small" onClick={onDiscard}>
          Descartar
        </Button>
      </p>
    </Alert>
  )
}
