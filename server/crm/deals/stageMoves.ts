import { deals, stageMoves } from '../records'

/** Whoever moves a deal, on whatever screen: without its history nobody could tell how long deals stay in a stage. */
deals.whenSaved(({ action, record, before }) => {
  if (action === 'removed') {
    for (const { id } of stageMoves.where({ deal_id: record.id })) stageMoves.remove(id)
  } else if (before?.etapa !== record.etapa) {
    stageMoves.create({ deal_id: record.id, desde: before?.etapa ?? null, hasta: record.etapa })
  }
})
