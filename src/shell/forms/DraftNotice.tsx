import { formatDateTime } from '@/lib/format'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

export type FoundDraft = { typedAt: number; discard: () => void }

/** Says of a long form that it isn't empty, or no longer as its record, because of an earlier visit. */
export function DraftNotice({ typedAt, discard }: FoundDraft) {
  return (
    <Alert>
      <p className="flex flex-wrap items-center justify-between gap-2">
        Hay un borrador guardado: sigues con lo que escribiste el {formatDateTime(typedAt)}.
        <Button variant="outline" size="small" onClick={discard}>
          Descartar
        </Button>
      </p>
    </Alert>
  )
}
