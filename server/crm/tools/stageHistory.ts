import { type Deal, type DealStage, dealStage, type StageMove } from '@/crm/model/deals'
import type { Saved } from '../../core/records'
import { deals, stageMoves } from '../records'

export type Stay = {
  deal: Saved<Deal>
  stage: DealStage
  from: string
  /** Nothing while the deal is still there. */
  until: string | null
}

const DAY_MS = 86_400_000
export const daysBetween = (from: string, until: string) => (Date.parse(until) - Date.parse(from)) / DAY_MS

/** Every deal's way through the stages, in order. One whose moves nobody noted has been where it is from the start. */
export function stagesOfDeals(): Map<number, Stay[]> {
  const moves = new Map<number, StageMove[]>()
  for (const move of stageMoves.all()) {
    const own = moves.get(move.deal_id)
    if (own) own.push(move)
    else moves.set(move.deal_id, [move])
  }
  return new Map(
    deals.all().map(deal => {
      const noted = moves
        .get(deal.id)
        ?.sort((a, b) => a.created_at.localeCompare(b.created_at) || a.id - b.id)
      const way = noted ?? [{ hasta: deal.etapa, created_at: deal.created_at }]
      return [
        deal.id,
        way.map((move, index) => ({
          deal,
          stage: dealStage({ etapa: move.hasta }),
          from: move.created_at,
          until: way[index + 1]?.created_at ?? null,
        })),
      ]
    }),
  )
}
