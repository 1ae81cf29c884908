/*
 * Shows one movement with its facts in one card and its pieces in another, plus an action to annul
 * it where the props permit. The page keeps no copy of the movement, so what it shows changes only
 * with new props. Its single write is `undo`, which asks first and then posts through `run`, while
 * `busy` disables the button.
 */
import { Head, Link } from '@inertiajs/react'
import { CircleX, FileText, MapPin, UserRound } from 'lucide-react'
import { EquipmentState, MovementKind } from '@/fieldservice/equipment/EquipmentBadges'
import {
  type EquipmentRecord,
  movementStates,
  type StockMovementRecord,
} from '@/fieldservice/model/equipment'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

type MovimientoShowProps = {
  movimiento: StockMovementRecord & {
    /**
     * The name as it is shown. Both a missing value and null read as a dash.
     */
    usuario?: string | null
    /** Of a piece that is gone only the code is left. */
    items: { codigo: string; equipo: EquipmentRecord | null }[]
  }
  /**
   * The action depends on this flag alone; neither `estado` nor the user's permissions are looked
   * at here.
   */
  canUndo: boolean
}

export default function MovimientoShow({ movimiento, canUndo }: MovimientoShowProps) {
  const empresa = useTenantId()
  const { busy, run } = useBusy()
  const { id, numero_documento, tipo, estado, origen, destino, items } = movimiento
  // Confirmation comes before the write, and the question names the document so that the user sees
  // which movement is meant.
  const undo = async () => {
    const isSure = await ask({
      title: `¿Anular ${numero_documento}?`,
      description: 'Cada equipo vuelve a donde estaba.',
      confirmText: 'Anular',
      variant: 'destructive',
    })
    const address = route('fieldservice.inventario.movimientos.anular', { empresa, movimiento: id })
    // A refusal sends nothing. `run` receives a function instead of a started write, so it can
    // cover the whole request with `busy`. The body is empty because the address already carries
    // the tenant and the movement, and `preserveScroll` keeps the reader's position in a long list
    // of pieces.
    if (isSure) await run(() => write('POST', address, {}, { preserveScroll: true }))
  }
  // The key is needed because the element ends up inside an array, next to its label. Each fact
  // has an array of its own, so an origin and a destination that both read "—" don't clash.
  const marked = (icon: React.ReactNode, text: string) => (
    <span key={text} className="inline-flex items-center gap-1.5 [&>svg]:size-4">
      {icon} {text}
    </span>
  )
  // Rows are keyed by `codigo` because `equipo` may be null, so a code must not occur twice in one
  // movement. A piece that is gone shows its code as plain text, without a link or a state badge.
  // Empty remarks are handed to `Facts` as `false`, whereas an empty dispatch guide becomes a
  // dash. `as const` keeps the variant a literal inside the conditional array.
  return (
    <AppLayout
      header={
        <PageHeader
          title={numero_documento}
          icon={<FileText />}
          badge={<StatusBadge of={movementStates} value={estado} />}
          actions={[
            backAction(route('fieldservice.inventario.movimientos.index', empresa)),
            ...(canUndo
              ? [
                  {
                    label: 'Anular',
                    icon: <CircleX />,
                    variant: 'destructive' as const,
                    disabled: busy,
                    // `void` drops the promise, so the click handler returns nothing.
                    onClick: () => void undo(),
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={numero_documento} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[20rem_minmax(0,1fr)]">
        <Card title="Movimiento">
          <Facts
            facts={[
              ['Tipo', <MovementKind key="kind" tipo={tipo} />],
              ['Origen', marked(<MapPin />, origen?.nombre ?? '—')],
              ['Destino', marked(<MapPin />, destino?.nombre ?? '—')],
              ['Guía de despacho', movimiento.guia_despacho_numero || '—'],
              ['Fecha', movimiento.fecha],
              ['Registró', marked(<UserRound />, movimiento.usuario ?? '—')],
              ['Observaciones', movimiento.observaciones || false],
            ]}
          />
        </Card>
        <Card title={`Equipos (${items.length})`}>
          <ul className="divide-y divide-border">
            {items.map(({ codigo, equipo }) => (
              <li key={codigo} className="flex items-center justify-between gap-3 py-2">
                <span className="min-w-0">
                  {equipo ? (
                    <Link
                      href={route('fieldservice.inventario.equipos.show', { empresa, equipo: equipo.id })}
                      className="font-mono text-primary-ink hover:underline"
                    >
                      {codigo}
                    </Link>
                  ) : (
                    <span className="font-mono">{codigo}</span>
                  )}
                  <span className="block text-muted-foreground text-sm">
                    {equipo
                      ? [equipo.tipo_equipo?.nombre, equipo.modelo, equipo.numero_serie]
                          .filter(Boolean)
                          .join(' · ')
                      : 'Ya no está en el inventario'}
                  </span>
                </span>
                {equipo && (
                  <span className="shrink-0">
                    <EquipmentState estado={equipo.estado} />
                  </span>
                )}
              </li>
            ))}
          </ul>
        </Card>
      </div>
    </AppLayout>
  )
}
