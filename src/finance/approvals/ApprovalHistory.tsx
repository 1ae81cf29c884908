/*
 * Shows the decisions taken on a document and, if someone is still to decide, whose turn it is.
 * Each row is translated through WORDS into an entry for History, in the order received. With a
 * turn but no decisions only the waiting sentence appears; with neither, History shows its empty
 * text.
 */
import { Ban, CircleCheck, RotateCcw, Undo2, Wallet } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Tone } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { History } from '@/ui/History'

/** Who decided what about a document, and why. */
export type DecisionRow = {
  id: number
  /**
   * Looked up in WORDS; an action not found there is shown under its raw name in a neutral tone.
   */
  accion: string
  comentario?: string | null
  /**
   * Added in brackets when present: 'aprobado' with nivel 'Supervisor' reads "Aprobó
   * (Supervisor)".
   */
  nivel?: string | null
  usuario?: string | null
  created_at: string
}

/**
 * The string index type hides that a lookup can give undefined, so readers of this table need a
 * fallback.
 */
const WORDS: Record<string, { what: string; tone: Tone; icon: ReactNode }> = {
  aprobado: { what: 'Aprobó', tone: 'success', icon: <CircleCheck /> },
  rechazado: { what: 'Rechazó', tone: 'error', icon: <Ban /> },
  pagado: { what: 'Marcó como pagado', tone: 'info', icon: <Wallet /> },
  cobrado: { what: 'Registró un cobro', tone: 'info', icon: <Wallet /> },
  revertido: { what: 'Revirtió el pago', tone: 'warning', icon: <Undo2 /> },
  reabierto: { what: 'Vuelve a aprobación', tone: 'warning', icon: <RotateCcw /> },
}

type ApprovalHistoryProps = {
  decisions: DecisionRow[]
  /** Who decides next. */
  turn?: string | null
}

export function ApprovalHistory({ decisions, turn }: ApprovalHistoryProps) {
  return (
    <Card title="Historial">
      {turn && <p className="mb-3 text-muted-foreground last:mb-0">Espera la decisión de {turn}.</p>}
      {(decisions.length > 0 || !turn) && (
        <History
          empty="Nadie ha decidido todavía"
          entries={decisions.map(({ id, accion, comentario, nivel, usuario, created_at }) => {
            const { what, tone, icon } = WORDS[accion] ?? {
              what: accion,
              tone: 'neutral' as const,
              icon: undefined,
            }
            return {
              id,
              when: created_at,
              who: usuario,
              what: nivel ? `${what} (${nivel})` : what,
              detail: comentario,
              tone,
              icon,
            }
          })}
        />
      )}
    </Card>
  )
}
