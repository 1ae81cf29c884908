/*
 * Sets two sources side by side: counts by state and the latest documents, which arrive as page
 * props, and a live summary looked up separately, so that a slow answer there does not hold back
 * the rest. Looked stands between the lookup and ProviderLiveSummary, which is drawn from its
 * result. "Actualizar" repeats just the lookup; the counts and the list stay as the page brought
 * them.
 */
import { Head, Link } from '@inertiajs/react'
import { Landmark, RefreshCw } from 'lucide-react'
import { taxDocumentStates } from '@/finance/model/invoices'
import { formatMonto } from '@/finance/model/money'
import { ProviderLiveSummary, type Resumen } from '@/finance/reports/ProviderLiveSummary'
import { formatDay, formatNumber } from '@/lib/format'
import { useLookup } from '@/lib/useLookup'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Looked } from '@/ui/Looked'
import { MetricCard } from '@/ui/MetricCard'
import { StatusBadge } from '@/ui/StatusBadge'

type EInvoicingDashboardProps = {
  /**
   * Country code that decides which live layout ProviderLiveSummary draws; it knows 'CL' and 'AR'.
   */
  abreviatura: string
  /**
   * Null, absent or empty means no provider for the country: the subtitle says so and the lookup
   * gets no address.
   */
  proveedor?: string | null
  /**
   * Keyed by state value. The cards follow taxDocumentStates.options, so a state missing here
   * shows 0, and a key outside those options gets no card.
   */
  estados: Record<string, number>
  /**
   * Drawn in the order received, with no sorting or cutting here. An empty list gives a sentence
   * instead.
   */
  ultimos: {
    id: number
    numero_factura: string
    fe_folio?: number | null
    fe_estado?: string | null
    total: number
    moneda?: string | null
    fecha_emision: string
  }[]
}

/** How the company's electronic documents stand, and what the tax service says right now. */
export default function EInvoicingDashboard(props: EInvoicingDashboardProps) {
  const { abreviatura, proveedor, estados, ultimos } = props
  // The address is built just when there is a provider, otherwise null goes in. The same object
  // feeds the header button, which is disabled while live.loading holds, and the Looked below.
  const live = useLookup<Resumen>(proveedor ? route('finanzas.facturacion-electronica.resumen') : null)
  return (
    <AppLayout
      header={
        <PageHeader
          title="Facturación Electrónica"
          subtitle={proveedor ? `Emisión a través de ${proveedor}` : 'Sin proveedor para este país'}
          icon={<Landmark />}
          actions={[
            {
              label: 'Actualizar',
              icon: <RefreshCw />,
              onClick: live.reload,
              variant: 'outline',
              disabled: live.loading,
            },
          ]}
        />
      }
    >
      <Head title="Facturación Electrónica" />
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-4">
        {taxDocumentStates.options.map(({ value, label }) => (
          <MetricCard
            key={value}
            title={label}
            value={formatNumber(estados[value] ?? 0, '0')}
            tone={taxDocumentStates.term(value).tone}
          />
        ))}
      </div>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Looked of={live}>
          {resumen => <ProviderLiveSummary resumen={resumen} abreviatura={abreviatura} />}
        </Looked>
        <Card title="Últimos documentos">
          {ultimos.length === 0 ? (
            <p className="text-muted-foreground">Todavía no se emite ninguno.</p>
          ) : (
            <ul className="divide-y divide-border">
              {ultimos.map(invoice => (
                <li key={invoice.id} className="flex items-center justify-between gap-3 py-2.5">
                  <span className="min-w-0">
                    <Link
                      href={route('finanzas.facturaciones.show', invoice.id)}
                      className="text-primary-ink hover:underline"
                    >
                      {invoice.numero_factura}
                    </Link>
                    <span className="block text-muted-foreground text-xs">
                      Folio {invoice.fe_folio} ·{' '}
                      <span className="whitespace-nowrap">{formatDay(invoice.fecha_emision)}</span>
                    </span>
                  </span>
                  <span className="flex items-center gap-2 tabular-nums">
                    {formatMonto(invoice.total, invoice.moneda)}
                    <StatusBadge of={taxDocumentStates} value={invoice.fe_estado} />
                  </span>
                </li>
              ))}
            </ul>
          )}
        </Card>
      </div>
    </AppLayout>
  )
}
