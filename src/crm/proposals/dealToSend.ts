/** A deal with what it costs, as far as anybody knows. */
export type OfferedDeal = { id: number; titulo: string; valor?: number | null; moneda?: string | null }

const MOST = 10

/** "ID:3 (Soporte anual), ID:4 (Red)" */
function listOf(deals: readonly OfferedDeal[]): string {
  if (deals.length === 0) return 'No hay deals disponibles'
  const named = deals.slice(0, MOST).map(({ id, titulo }) => `ID:${id} (${titulo})`)
  const rest = deals.length - named.length
  return named.join(', ') + (rest > 0 ? ` y ${rest} más` : '')
}

/** The deal that a proposal goes to: the form's, else the one that the address names. */
export function dealToSend(
  chosen: string,
  query: string,
  deals: readonly OfferedDeal[],
): { id: string } | { complaint: string } {
  const id = chosen.trim() || new URLSearchParams(query).get('deal_id')?.trim()
  const available = `Deals disponibles: ${listOf(deals)}`
  if (!id)
    return {
      complaint: `El ID del Deal es requerido. Debe acceder desde un Deal específico. ${available}`,
    }
  if (!deals.some(deal => String(deal.id) === id))
    return { complaint: `El deal ID ${id} no existe. ${available}` }
  return { id }
}
