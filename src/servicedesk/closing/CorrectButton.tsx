/*
 * Offers the correction of a refused closing in one of two ways. If the request has uploads, it
 * links to the closing page of the incident with corregir set to 1; otherwise it calls onCorrect,
 * and the form on the current page takes over.
 */
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { hasUploads } from '@/servicedesk/closing/visitCloseForm'
import { Button, ButtonLink } from '@/ui/Button'

type CorrectButtonProps = { incidente: number; refused: QueuedRequest; onCorrect: () => void }

/** Opens a refused closing again, in the form where it was made. */
export const CorrectButton = ({ incidente, refused, onCorrect }: CorrectButtonProps) =>
  hasUploads(refused) ? (
    <ButtonLink variant="outline" href={route('qpl.mi-panel.cierre-incidente', { incidente, corregir: 1 })}>
      Corregir y volver a enviar
    </ButtonLink>
  ) : (
    <Button variant="outline" onClick={onCorrect}>
      Corregir y volver a enviar
    </Button>
  )
