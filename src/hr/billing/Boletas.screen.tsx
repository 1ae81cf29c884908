/*
 * Lays out the fee receipts it is given as a table, with the review remarks repeated in a card
 * below. COLUMNS decides how a record turns into cells, and the component supplies the rows, the
 * count and the empty state. Nothing is fetched or changed here: the records arrive as a page
 * prop, and the links lead to the files or back to the billing page.
 */
import { Head } from '@inertiajs/react'
import { ExternalLink, FileText, ReceiptText } from 'lucide-react'
import { ReceiptBadge } from '@/hr/billing/ReceiptBadge'
import { type FeeReceiptRecord, periodName, pesos, receiptSize } from '@/hr/model/billing'
import { formatDateTime } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'

/**
 * Kept outside the component, so that renders share one array. The cells depend on nothing but the
 * record they are given.
 */
const COLUMNS: Column<FeeReceiptRecord>[] = [
  {
    key: 'periodo',
    header: 'Período',
    width: '9rem',
    cell: receipt => <strong>{periodName(receipt)}</strong>,
  },
  {
    key: 'archivo',
    header: 'Archivo',
    cell: ({ archivo_nombre, archivo_size }) => (
      <span className="flex items-center gap-2">
        <FileText className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        <TwoLines first={archivo_nombre} second={receiptSize(archivo_size)} />
      </span>
    ),
  },
  {
    key: 'numero',
    header: 'N° Boleta',
    width: '7rem',
    // A null or empty number gets the plain dash, without the code styling.
    cell: ({ numero_boleta }) =>
      numero_boleta ? (
        <code className="rounded-sm bg-muted px-1.5 py-0.5 text-xs">{numero_boleta}</code>
      ) : (
        '-'
      ),
  },
  {
    key: 'monto',
    header: 'Monto',
    width: '7rem',
    // The truth test catches a numeric 0 as well as a missing amount: both show '-' rather than a
    // sum of zero.
    cell: ({ monto_boleta }) => (
      <strong className="text-warning-ink tabular-nums">{monto_boleta ? pesos(monto_boleta) : '-'}</strong>
    ),
  },
  {
    key: 'estado',
    header: 'Estado',
    width: '9rem',
    phone: 'corner',
    cell: ({ estado }) => <ReceiptBadge estado={estado} />,
  },
  {
    key: 'revisado',
    header: 'Revisado por',
    className: 'truncate',
    // The reviewer's name decides for the whole cell: without one the review date isn't shown,
    // even if revisado_at is set.
    cell: ({ revisado_por_nombre, revisado_at }) =>
      revisado_por_nombre ? (
        <TwoLines first={revisado_por_nombre} second={formatDateTime(revisado_at, '-')} />
      ) : (
        '-'
      ),
  },
  {
    key: 'subida',
    header: 'Fecha subida',
    width: '10rem',
    cell: ({ created_at }) => formatDateTime(created_at, '-'),
  },
  {
    key: 'acciones',
    header: 'Acciones',
    hasButtons: true,
    width: '7rem',
    // Without a file address there is no link and the cell stays blank. The aria-label names the
    // period, since the visible "Ver" is the same on each row that has a link.
    cell: receipt =>
      receipt.archivo_url && (
        <a
          href={receipt.archivo_url}
          target="_blank"
          rel="noopener noreferrer"
          aria-label={`Ver la boleta de ${periodName(receipt)}`}
          className={buttonClass({ variant: 'outline', size: 'small' })}
        >
          <ExternalLink /> Ver
        </a>
      ),
  },
]

/**
 * The default covers an undefined prop, not null, so an empty history has to arrive as [] or be
 * left out.
 */
export default function Boletas({ boletas = [] }: { boletas?: FeeReceiptRecord[] }) {
  // Keeps the receipts with a non-empty remark, in the order they were given. With three receipts
  // and one remark the card lists one entry; with no remarks the card isn't rendered.
  const remarked = boletas.filter(({ observaciones }) => observaciones)
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mis Boletas"
          subtitle="Historial de boletas subidas por período"
          icon={<ReceiptText />}
          backHref={route('rrhh.mi-facturacion')}
          backLabel="Volver a Mi Facturación"
        />
      }
    >
      <Head title="Mis Boletas" />
      <h3 className="flex items-center gap-2 font-semibold">
        Boletas Subidas <Badge icon={null}>{boletas.length}</Badge>
      </h3>
      <DataTable
        label="Boletas Subidas"
        rows={boletas}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        empty={
          <EmptyState
            icon={FileText}
            title="No has subido boletas aún"
            description="Sube tu primera boleta desde Mi Facturación"
          />
        }
      />
      {remarked.length > 0 && (
        <Card title="Observaciones de revisión">
          <ul className="flex flex-col gap-3">
            {remarked.map(receipt => (
              <li key={receipt.id} className="flex flex-wrap items-baseline gap-2">
                <Badge icon={null}>{periodName(receipt)}</Badge>
                <em className="wrap-anywhere min-w-0">"{receipt.observaciones}"</em>
              </li>
            ))}
          </ul>
        </Card>
      )}
    </AppLayout>
  )
}
