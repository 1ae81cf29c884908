/*
 * Lists the currencies of the CRM with their code, symbol, default mark and state. The screen
 * itself only supplies what is particular to currencies: the columns, a card, the texts and the
 * question before deletion. SettingList receives these with the rows, the connection state and the
 * route prefix, and does the rest. Columns and card share one badge for the state.
 */
import { Star } from 'lucide-react'
import type { Currency } from '@/crm/model/deals'
import { SettingList } from '@/crm/settings/SettingList'
import type { SettingColumn } from '@/crm/settings/SettingRows'
import type { LinkedData } from '@/lib/page'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { Badge } from '@/ui/Badge'

/**
 * Takes a whole currency as its props, so the column and the card can both spread their row into
 * it.
 */
const State = ({ habilitado }: Currency) => (
  <Badge tone={habilitado ? 'success' : 'neutral'}>{habilitado ? 'Activa' : 'Inactiva'}</Badge>
)

/**
 * Defined outside the component, so each render passes the same array. Long names may break
 * anywhere, which keeps them from stretching the table.
 */
const COLUMNS: SettingColumn<Currency>[] = [
  { header: 'Código', cell: ({ codigo }) => <span className="font-mono">{codigo}</span> },
  { header: 'Nombre', cell: ({ nombre }) => <div className="wrap-anywhere min-w-32">{nombre}</div> },
  { header: 'Símbolo', cell: ({ simbolo }) => <span className="font-mono text-base">{simbolo}</span> },
  {
    header: 'Por Defecto',
    // The other rows show a dash, so the cell isn't blank.
    cell: ({ es_default }) =>
      es_default ? (
        <Badge tone="primary" icon={<Star className="fill-current" />}>
          Default
        </Badge>
      ) : (
        <span className="text-muted-foreground">-</span>
      ),
  },
  { header: 'Estado', cell: currency => <State {...currency} /> },
]

/**
 * Shows one row without column headings. The star has no text beside it, so its aria-label is what
 * tells a screen reader that this is the default currency.
 */
const Card = (currency: Currency) => (
  <div className="flex items-center gap-3">
    <span className="shrink-0 font-bold font-mono text-2xl">{currency.simbolo}</span>
    <div className="wrap-anywhere mr-auto min-w-0">
      <p className="font-medium text-base">{currency.codigo}</p>
      <p className="text-muted-foreground">{currency.nombre}</p>
    </div>
    {currency.es_default && (
      <Star aria-label="Moneda por defecto" className="size-5 shrink-0 fill-current text-warning" />
    )}
    <State {...currency} />
  </div>
)

export default function CrmCurrenciesIndex({ monedas }: { monedas: LinkedData<Currency> }) {
  const { isOnline } = useOnlineStatus()
  return (
    <SettingList
      title="Monedas"
      subtitle="Gestiona las monedas disponibles para los negocios"
      routes="crm.monedas"
      isOnline={isOnline}
      rows={monedas}
      columns={COLUMNS}
      card={Card}
      createText="Nueva Moneda"
      emptyText="No hay monedas registradas"
      question={({ nombre, codigo }) => ({
        title: '¿Eliminar moneda?',
        description: `¿Estás seguro de que deseas eliminar la moneda "${nombre}" (${codigo})? Esta acción no se puede deshacer.`,
      })}
    />
  )
}
