/*
 * Shows visits that are already loaded as a table, cut into pages in the browser, so turning a
 * page calls no server. The columns are built for the flat price given, because the amount of a
 * visit may depend on it. The page controls appear only when there is more than one page.
 */
import { ClipboardCheck } from 'lucide-react'
import { useState } from 'react'
import { type BillingVisitRecord, pesos, visitWorth } from '@/hr/model/billing'
import { formatDateTime } from '@/lib/format'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

const ON_A_PAGE = 10

const columns = (flat: number): Column<BillingVisitRecord>[] => [
  {
    key: 'fecha',
    header: 'Fecha',
    width: '10rem',
    phone: 'line',
    cell: ({ fecha_cierre }) => formatDateTime(fecha_cierre, '-'),
  },
  { key: 'incidente', header: 'Incidente', width: '8rem', cell: row => row.incidente_numero || '-' },
  {
    key: 'comercio',
    header: 'Comercio',
    phone: 'title',
    // `||` also passes over empty strings, so a blank trade name falls back to the code, and a
    // blank code to the dash.
    cell: ({ nombre_fantasia, codigo_comercio }) => nombre_fantasia || codigo_comercio || '-',
  },
  {
    key: 'visita',
    header: 'Visita',
    width: '5rem',
    cell: ({ numero_visita }) => `#${numero_visita || '-'}`,
  },
  {
    key: 'resultado',
    header: 'Resultado',
    width: '7rem',
    phone: 'corner',
    // Whatever isn't exactly 'exitoso' is shown as unsuccessful, a missing result included.
    cell: ({ resultado }) =>
      resultado === 'exitoso' ? (
        <span className="text-success-ink">Exitoso</span>
      ) : (
        <span className="text-error-ink">Sin Éxito</span>
      ),
  },
  { key: 'series', header: 'Series', cell: ({ series }) => series?.join(', ') || '-' },
  {
    key: 'monto',
    header: 'Monto',
    align: 'end',
    width: '7rem',
    cell: visit => pesos(visitWorth(visit, flat)),
  },
]

type VisitsTableProps = { visits: BillingVisitRecord[]; flat: number }

/** A month's closed visits, ten at a time. */
export function VisitsTable({ visits, flat }: VisitsTableProps) {
  // The page last asked for, which may lie past the end. The buttons count from the corrected
  // `page` below.
  const [asked, setPage] = useState(1)
  const pages = Math.ceil(visits.length / ON_A_PAGE)
  // The list can have become shorter: with 12 visits and page 3 asked for, `pages` is 2 and page 2
  // is shown. The inner maximum serves the empty list, where `pages` is 0 and `first` would come
  // out as -10.
  const page = Math.min(asked, Math.max(1, pages))
  const first = (page - 1) * ON_A_PAGE
  // Stops at the length for the sake of the label: page 3 of 23 visits reads 21-23, not 21-30.
  const last = Math.min(page * ON_A_PAGE, visits.length)
  return (
    <div className="flex flex-col gap-2">
      <DataTable
        label="Visitas"
        rows={visits.slice(first, last)}
        rowKey={visit => `${visit.incidente_numero} ${visit.numero_visita}`}
        columns={columns(flat)}
        empty={<EmptyState icon={ClipboardCheck} title="Sin visitas cerradas en el período" />}
      />
      {pages > 1 && (
        <div className="flex flex-wrap items-center justify-between gap-2 text-muted-foreground">
          <span>
            Mostrando {first + 1}-{last} de {visits.length}
          </span>
          <span className="flex items-center gap-2">
            <Button variant="outline" size="small" disabled={page === 1} onClick={() => setPage(page - 1)}>
              Anterior
            </Button>
            <span className="tabular-nums">
              {page}/{pages}
            </span>
            <Button
              variant="outline"
              size="small"
              disabled={page === pages}
              onClick={() => setPage(page + 1)}
            >
              Siguiente
            </Button>
          </span>
        </div>
      )}
    </div>
  )
}
