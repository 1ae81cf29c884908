/*
 * Turns the provider's live answer into a card laid out for the country. ProviderLiveSummary deals
 * with a failed answer first and then picks the Chilean or the Argentine layout, both built from
 * Box and LiveTable. Nearly all of Resumen may be absent or null, and a part can carry an error of
 * its own inside a successful answer, so the layouts test the parts one by one.
 */
import clsx from 'clsx'
import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { SideScroll } from '@/ui/SideScroll'

/** What the tax service has just said. */
export type Resumen = {
  /**
   * When false, the alert with mensaje is all that is drawn, whatever else the answer holds.
   */
  success: boolean
  mensaje?: string | null
  contribuyente?: { razon_social?: string | null; rut?: string | null; giro?: string | null } | null
  /**
   * Tested apart from contribuyente: either can show without the other, and both show if both are
   * there.
   */
  contribuyente_error?: string | null
  /**
   * Keyed by document kind, with DOCUMENTS supplying the label. An entry with info counts as
   * available, even if it has an error too.
   */
  folios?: Record<string, { info?: unknown; error?: string | null }> | null
  cuit?: string | null
  punto_venta?: string | number | null
  cotizacion_usd?: number | null
  comprobantes?: { label: string; ultimo_numero?: number | null; error?: string | null }[] | null
}

/**
 * Success is tested before the country, so a failure is reported for any abbreviation. After a
 * success, a country other than 'CL' or 'AR' draws nothing.
 */
export function ProviderLiveSummary({ resumen, abreviatura }: { resumen: Resumen; abreviatura: string }) {
  if (!resumen.success)
    return <Alert tone="error">Error al consultar proveedor: {resumen.mensaje || 'Error desconocido'}</Alert>
  if (abreviatura === 'CL') return <ChileLiveSummary resumen={resumen} />
  if (abreviatura === 'AR') return <ArgentinaLiveSummary resumen={resumen} />
  return null
}

/**
 * A kind not listed here is shown by its raw key.
 */
const DOCUMENTS: Record<string, string> = {
  factura: 'Factura (33)',
  factura_exenta: 'Factura Exenta (34)',
  nota_credito: 'Nota de Crédito (61)',
  nota_debito: 'Nota de Débito (56)',
  guia_despacho: 'Guía Despacho (52)',
}

/**
 * The shape expected of info, which arrives as unknown; folioDetails casts to it without checking
 * the members.
 */
type FolioInfo = { disponibles?: number; siguiente?: number; alerta?: number }

/** "Disponibles: 40 | Siguiente: 1061 | Alerta: 10" */
function folioDetails(info: unknown): string {
  // No info leaves the details cell blank; the badge beside it then shows the error or 'Sin info'.
  if (!info) return ''
  // A bare value is shown as JSON: the number 40 reads 40, and a text keeps its quotes.
  if (typeof info !== 'object') return JSON.stringify(info)
  const { disponibles, siguiente, alerta } = info as FolioInfo
  // Tests for undefined and not for falsy, so that a count of 0 is still written out as
  // "Disponibles: 0", the case in which the figure matters most.
  const part = (before: string, value: number | undefined) => (value === undefined ? '' : `${before}${value}`)
  return part('Disponibles: ', disponibles) + part(' | Siguiente: ', siguiente) + part(' | Alerta: ', alerta)
}

function ChileLiveSummary({ resumen: { contribuyente, contribuyente_error, folios } }: { resumen: Resumen }) {
  return (
    <Card title="Datos en vivo — LibreDTE / SII" className="flex flex-col gap-4">
      {contribuyente && (
        <Box title="Contribuyente">
          {contribuyente.razon_social && <p>Razón Social: {contribuyente.razon_social}</p>}
          {contribuyente.rut && <p>RUT: {contribuyente.rut}</p>}
          {contribuyente.giro && <p>Giro: {contribuyente.giro}</p>}
        </Box>
      )}
      {contribuyente_error && (
        <p className="flex items-center gap-2 text-warning-ink">
          <TriangleAlert className="size-4 shrink-0" aria-hidden /> Contribuyente: {contribuyente_error}
        </p>
      )}
      <LiveTable title="Estado de Folios" stacked columns={['Tipo DTE', 'Estado', 'Detalles']}>
        {Object.entries(folios ?? {}).map(([kind, { info, error }]) => (
          <tr key={kind}>
            <td>{DOCUMENTS[kind] ?? kind}</td>
            <td>{info ? <Badge tone="success">Disponible</Badge> : <Badge>{error || 'Sin info'}</Badge>}</td>
            <td className="min-w-44 tabular-nums">{folioDetails(info)}</td>
          </tr>
        ))}
      </LiveTable>
    </Card>
  )
}

/**
 * Argentine notation with at least two decimals: 12050.5 becomes "12.050,50".
 */
const pesos = new Intl.NumberFormat('es-AR', { minimumFractionDigits: 2 })

/**
 * A missing comprobantes leaves the table with its headings and no rows. A last number of 0 is
 * shown as 0, and the dash stands for null or absent. label is the row key, so it has to differ
 * from row to row.
 */
function ArgentinaLiveSummary({ resumen }: { resumen: Resumen }) {
  const { cuit, punto_venta, cotizacion_usd, comprobantes } = resumen
  return (
    <Card title="Datos en vivo — AFIP" className="flex flex-col gap-4">
      <Box>
        {cuit && <p>CUIT: {cuit}</p>}
        <p>Punto de Venta: {punto_venta}</p>
        {cotizacion_usd && <p>Cotización USD: ARS {pesos.format(cotizacion_usd)}</p>}
      </Box>
      <LiveTable title="Último Comprobante por Tipo" columns={['Tipo', 'Último N°', 'Estado']}>
        {(comprobantes ?? []).map(({ label, ultimo_numero, error }) => (
          <tr key={label}>
            <td>{label}</td>
            <td className="tabular-nums">{ultimo_numero ?? '—'}</td>
            <td>{error ? <Badge>{error}</Badge> : <Badge tone="success">OK</Badge>}</td>
          </tr>
        ))}
      </LiveTable>
    </Card>
  )
}

const Box = ({ title, children }: { title?: string; children: ReactNode }) => (
  <div className="rounded-md bg-muted p-3">
    {title && <p className="pb-1 font-semibold">{title}</p>}
    {children}
  </div>
)

type LiveTableProps = {
  title: string
  columns: string[]
  /** On phones the third column stands below the others. */
  stacked?: boolean
  /**
   * Table rows, whose cells must follow the order of columns.
   */
  children: ReactNode
}

/**
 * The rules sit on the table and reach down to its rows, so callers write plain tr and td. On
 * phones a row becomes a grid of two columns, the third cell spans both beneath them, and the
 * third heading is hidden because nothing stands under it any more. It is made for tables of three
 * columns.
 */
const STACKED =
  'max-phone:[&_tr]:grid max-phone:[&_tr]:grid-cols-[minmax(0,1fr)_auto] max-phone:[&_td:nth-child(3)]:col-span-2 max-phone:[&_td:nth-child(3)]:pt-0 max-phone:[&_th:nth-child(3)]:hidden'

const LiveTable = ({ title, columns, stacked, children }: LiveTableProps) => (
  <SideScroll>
    <table
      className={clsx(
        'w-full [&_td]:py-2 [&_td]:pr-4 [&_th]:pr-4 [&_th]:pb-2 [&_th]:text-left',
        stacked && STACKED,
      )}
    >
      <caption className="pb-2 text-left font-semibold">{title}</caption>
      <thead className="border-border border-b text-muted-foreground text-sm">
        <tr>
          {columns.map(column => (
            <th key={column}>{column}</th>
          ))}
        </tr>
      </thead>
      <tbody className="divide-y divide-border">{children}</tbody>
    </table>
  </SideScroll>
)
