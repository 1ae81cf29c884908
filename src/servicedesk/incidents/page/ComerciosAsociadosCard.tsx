/*
 * Lists the merchants that share a tax id, each with its incident or a note that it has none. The
 * same list comes in two forms: bare for a caller's own container, or in a card with a title and a
 * count. Everything arrives through props, and nothing is loaded or kept here.
 */
import { counted } from '@/lib/format'
import { joined } from '@/servicedesk/model/address'
import { merchantName } from '@/servicedesk/model/incident'
import { parseEstadoConDetalle } from '@/servicedesk/model/incidenteFormatters'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'

export type RelatedMerchant = {
  id: number
  nombre_fantasia?: string | null
  razon_social?: string | null
  codigo_comercio: string
  comuna?: string | null
  /**
   * Decides whether the badges with number and state appear. The link needs `incidente_id`
   * besides, so the two fields have to agree.
   */
  tiene_incidente: boolean
  incidente_id?: number | null
  incidente_numero?: string | null
  incidente_estado?: string | null
}

type ComerciosAsociadosCardProps = {
  comerciosAsociados?: RelatedMerchant[]
  rutActual?: string | null
  /** The bare list, for a container of the caller's. */
  embedded?: boolean
}

/** The other shops of the same owner, each with its incident. */
export function ComerciosAsociadosCard({
  comerciosAsociados = [],
  rutActual,
  embedded = false,
}: ComerciosAsociadosCardProps) {
  const count = comerciosAsociados.length
  // A container of the caller's would look blank without a sentence, whereas the card can vanish
  // altogether.
  if (!count) {
    return embedded ? <p className="text-muted-foreground">No hay comercios asociados a este RUT</p> : null
  }
  // Shared by both forms, so a change to the rows shows in each.
  const list = (
    <ul className="-my-2 divide-y divide-border">
      {comerciosAsociados.map(merchant => (
        <Merchant key={merchant.id} {...merchant} />
      ))}
    </ul>
  )
  if (embedded) return list
  return (
    <Card title={`Comercios Asociados al RUT ${rutActual ?? ''}`} className="flex flex-col gap-4">
      <p className="text-muted-foreground">
        {counted(count, 'comercio encontrado', 'comercios encontrados')} con el mismo RUT
      </p>
      {list}
    </Card>
  )
}

function Merchant(merchant: RelatedMerchant) {
  const { codigo_comercio, comuna, tiene_incidente, incidente_id, incidente_numero, incidente_estado } =
    merchant
  // Runs for merchants without an incident too, hence the fallback for null; the result is used
  // only under `tiene_incidente`.
  const state = parseEstadoConDetalle(incidente_estado ?? '')
  // A flag without an id, or with the id 0, gets no link, since there would be no page to open.
  return (
    <li className="flex items-center gap-3 py-2">
      <div className="mr-auto min-w-0">
        <p className="wrap-anywhere font-medium">{merchantName(merchant)}</p>
        <p className="text-muted-foreground">
          {joined([`Código: ${codigo_comercio}`, comuna && `Comuna: ${comuna}`], ' · ')}
        </p>
        {tiene_incidente && (
          <p className="mt-1 flex flex-wrap gap-1.5">
            <Badge icon={null}>#{incidente_numero}</Badge>
            <Badge look={state.class}>{state.label}</Badge>
          </p>
        )}
      </div>
      {tiene_incidente && incidente_id ? (
        <ButtonLink variant="outline" size="small" href={route('qpl.incidentes.show', incidente_id)}>
          Ver
        </ButtonLink>
      ) : (
        <Badge icon={null}>Sin ticket</Badge>
      )}
    </li>
  )
}
