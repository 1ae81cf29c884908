/*
 * Lists the first few proposals of a deal in a card, each with its date, amount and state and a
 * link to its page. The title counts all of them, and a link to the full list, filtered by the
 * deal, appears when some are left out.
 */
import { Link } from '@inertiajs/react'
import { FileSignature, Plus } from 'lucide-react'
import { CardTitle } from '@/crm/activities/CardTitle'
import { type Proposal, proposalStates } from '@/crm/model/proposals'
import { formatDate, formatMoney } from '@/lib/format'
import { ButtonLink, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { StatusBadge } from '@/ui/StatusBadge'

type ProposalsCardProps = {
  /**
   * The id of the deal, needed only for the filter of the full list.
   */
  deal: number
  /**
   * Drawn in the order given, without sorting, so the newest must come first. Pass the whole list,
   * as both counts are its length.
   */
  proposals: Omit<Proposal, 'contenido_propuesta'>[]
  createHref?: string
}

/**
 * Five proposals fit without a link; with six, the first five are shown above "Ver todas (6)".
 */
const IN_SIGHT = 5

/** What was offered for a deal, the last offer first. */
export function ProposalsCard({ deal, proposals, createHref }: ProposalsCardProps) {
  // Without `createHref` there is no button for a new proposal. The card checks no permission, so
  // that decision is the caller's.
  return (
    <Card
      title={<CardTitle icon={<FileSignature />} title="Propuestas" count={proposals.length} />}
      action={
        createHref && (
          <ButtonLink href={createHref} size="small" variant="outline">
            <Plus /> Nueva
          </ButtonLink>
        )
      }
    >
      {proposals.length === 0 ? (
        <p className="py-4 text-center text-muted-foreground">No hay propuestas</p>
      ) : (
        <ul aria-label="Propuestas" className="flex flex-col gap-3">
          {proposals.slice(0, IN_SIGHT).map(({ id, titulo, estado, created_at, valor_total, moneda }) => (
            <li key={id} className="flex items-start gap-2">
              <div className="min-w-0 flex-1">
                <Link
                  href={route('crm.propuestas.show', id)}
                  className="wrap-anywhere font-medium hover:underline"
                >
                  {titulo}
                </Link>
                <p className="text-muted-foreground text-xs">
                  {formatDate(created_at)} · {formatMoney(valor_total, moneda)}
                </p>
              </div>
              <StatusBadge of={proposalStates} value={estado} />
            </li>
          ))}
        </ul>
      )}
      {proposals.length > IN_SIGHT && (
        <Link
          href={route('crm.propuestas.index', { deal_id: deal })}
          className={buttonClass({ variant: 'ghost', size: 'small', className: 'mt-2 w-full' })}
        >
          Ver todas ({proposals.length})
        </Link>
      )}
    </Card>
  )
}
