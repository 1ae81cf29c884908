import { now } from '../../core/clock'
import { deals, stageMoves } from '../records'

/** Within these minutes a card that returns to its column had only slipped out of it. */
const SLIP_MINUTES = 10

/** The moves of the last minutes since the deal left this stage; none when it comes from elsewhere. */
function slipFrom(stage: string, deal_id: number) {
  const since = now() - SLIP_MINUTES * 60_000
  const recent = stageMoves.where(move => move.deal_id === deal_id && Date.parse(move.created_at) > since)
  const start = recent.findIndex(({ desde }) => desde === stage)
  return start < 0 ? [] : recent.slice(start)
}

/** Whoever moves a deal, on whatever screen: without its history nobody could tell how long deals stay in a stage. */
deals.whenSaved(({ action, record: { id, etapa }, before }) => {
  if (action === 'removed') {
    for (const move of stageMoves.where({ deal_id: id })) stageMoves.remove(move.id)
    return
  }
  if (before?.etapa === etapa) return
  const slip = slipFrom(etapa, id)
  for (const move of slip) stageMoves.remove(move.id)
  if (!slip.length) stageMoves.create({ deal_id: id, desde: before?.etapa ?? null, hasta: etapa })
})
