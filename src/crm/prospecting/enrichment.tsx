import { Ban, CircleCheck, CircleDashed, CircleX, Clock, type LucideIcon } from 'lucide-react'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'
import type { BulkReply } from '@/shell/lists/useLeftOut'
import { Badge, type Tone } from '@/ui/Badge'

export type EnrichmentKind = 'empresas' | 'contactos'

const STATUSES: Record<string, { label: string; tone: Tone; icon: LucideIcon }> = {
  success: { label: 'Exitoso', tone: 'success', icon: CircleCheck },
  failed: { label: 'Fallido', tone: 'error', icon: CircleX },
  pending: { label: 'Pendiente', tone: 'warning', icon: Clock },
  not_found: { label: 'No encontrado', tone: 'neutral', icon: Ban },
  partial: { label: 'Parcial', tone: 'info', icon: CircleDashed },
}
export const STATUS_OPTIONS = Object.entries(STATUSES).map(([value, { label }]) => ({ value, label }))

const known = (status: string) => (Object.hasOwn(STATUSES, status) ? STATUSES[status] : undefined)

/** A status that is not listed shows as it came. */
export function EnrichmentStatusBadge({ status }: { status: string }) {
  const { label = status, tone = 'neutral' } = known(status) ?? {}
  return <Badge tone={tone}>{label}</Badge>
}

/** In the log a status that is not listed is one that waits. */
export function EnrichmentLogStatusBadge({ status }: { status: string }) {
  const { label, tone, icon: Icon } = known(status) ?? STATUSES.pending!
  return (
    <Badge tone={tone} icon={<Icon aria-hidden />}>
      {label}
    </Badge>
  )
}

export type BatchResult = BulkReply & { success: boolean; message?: string }

const PATIENCE_MS = 120_000

/** Has a batch enriched. Each costs credits: one that is repeated after a lost answer costs nothing more. */
export async function runBatchEnrichment(kind: EnrichmentKind, ids: number[]): Promise<BatchResult> {
  const url = route(`crm.apollo.enrich.${kind}.batch`)
  const outcome = await judgedCall<BatchResult>('POST', url, { body: { ids }, timeout: PATIENCE_MS })
  return outcome.kind === 'recorded' ? outcome.data : { success: false, message: complaintOf(outcome) }
}
