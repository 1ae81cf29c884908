/*
 * Shows a single terminal for reading: its own data, its merchant and the related incidents.
 * Everything on the page comes from the `serie` prop, and the user's permissions only decide which
 * links appear. The merchant and incident cards are left out when there is nothing to put in them.
 */
import { Head, Link } from '@inertiajs/react'
import { Pencil, ScanBarcode } from 'lucide-react'
import { formatDateTime, formatDay } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

type RelatedIncident = { id: number; numero_incidente: string; descripcion?: string; created_at: string }
/**
 * `incidentes` is optional, so the page also works with a record that was sent without them.
 */
type SerieShowProps = { serie: TerminalSerialRecord & { incidentes?: RelatedIncident[] } }

/**
 * Shared by the merchant and incident links. `shrink-0` keeps an incident's link at full width
 * when a long description competes for the row.
 */
const LINK = 'shrink-0 rounded-sm text-primary-ink hover:underline'

/** A terminal, the merchant that has it, and what happened because of it. */
export default function SerieShow({ serie: terminal }: SerieShowProps) {
  // Three permissions are asked separately: editing series, viewing merchants and viewing
  // incidents. Someone who lacks one still reads the data and merely misses that link.
  const user = useUser()
  // The default lets the length check below work without a list. It stands in for undefined only,
  // not for null.
  const { id, serie, ddll, codigo_comercio, created_at, comercio, incidentes = [] } = terminal
  // The merchant's page is addressed by `codigo_comercio`, whereas the edit and incident links use
  // an id. Without a `comercio` record the second card goes, but the first still shows the
  // merchant's code. In the incident rows `min-w-0` and `wrap-anywhere` work together: the text
  // column may shrink, and a long unbroken word wraps instead of pushing the link out.
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Serie: ${serie}`}
          icon={<ScanBarcode />}
          backHref={route('qpl.series.index')}
          backLabel="Volver a Series"
          actions={
            can(user, 'editar series qpl')
              ? [{ label: 'Editar', icon: <Pencil />, href: route('qpl.series.edit', id) }]
              : []
          }
        />
      }
    >
      <Head title={`Serie ${serie} - QPL`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card title="Información de la Serie">
          <Facts
            facts={[
              ['Serie', serie],
              ['DDLL', ddll],
              ['Código Comercio', codigo_comercio],
              ['Fecha de Registro', formatDateTime(created_at)],
            ]}
          />
        </Card>
        {comercio && (
          <Card title="Comercio Asociado" className="flex flex-col gap-3">
            <Facts
              facts={[
                ['Nombre', comercio.nombre_fantasia],
                ['Razón Social', comercio.razon_social],
                ['Región', comercio.region],
                ['Comuna', comercio.comuna],
              ]}
            />
            {can(user, 'ver comercios') && (
              <Link href={route('qpl.comercios.show', comercio.codigo_comercio)} className={LINK}>
                Ver comercio completo →
              </Link>
            )}
          </Card>
        )}
        {incidentes.length > 0 && (
          <Card title="Incidentes Relacionados">
            <ul className="flex flex-col divide-y divide-border">
              {incidentes.map(incident => (
                <li key={incident.id} className="flex items-center gap-3 py-2 first:pt-0 last:pb-0">
                  <div className="min-w-0 flex-1">
                    <p className="font-medium">{incident.numero_incidente}</p>
                    <p className="wrap-anywhere text-muted-foreground">{incident.descripcion}</p>
                    <p className="text-muted-foreground text-xs">{formatDay(incident.created_at)}</p>
                  </div>
                  {can(user, 'ver incidentes') && (
                    <Link href={route('qpl.incidentes.show', incident.id)} className={LINK}>
                      Ver →
                    </Link>
                  )}
                </li>
              ))}
            </ul>
          </Card>
        )}
      </div>
    </AppLayout>
  )
}
