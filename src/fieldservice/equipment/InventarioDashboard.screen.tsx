/*
 * Draws the inventory's landing panel from counts that arrive ready in the props: four headline
 * figures, bars by state and by condition, a list of places and a list of movements. Nothing is
 * fetched or summed here. The `equipment` helper turns a filter into an address of the equipment
 * list, so a figure, a bar or a place leads to the pieces it stands for. The rows of both bar
 * cards come from the model's option lists and the props are only looked up by value, so an option
 * without a count still gets its row.
 */
import { Head, Link } from '@inertiajs/react'
import {
  ArrowLeftRight,
  Barcode,
  ChartColumn,
  CircleCheck,
  Package,
  Plus,
  Settings,
  TriangleAlert,
  Truck,
  Warehouse,
} from 'lucide-react'
import { MovementKind } from '@/fieldservice/equipment/EquipmentBadges'
import {
  conditions,
  equipmentStates,
  locationKinds,
  type StockMovementRecord,
} from '@/fieldservice/model/equipment'
import { counted } from '@/lib/format'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { MetricCard } from '@/ui/MetricCard'
import { StatusBadge } from '@/ui/StatusBadge'
import { TrackBar } from '@/ui/TrackBar'

type InventarioDashboardProps = {
  total: number
  /**
   * Counts keyed by state value, such as `disponible`. A key may be missing and is then read as 0,
   * while a key that `equipmentStates` doesn't list gets no bar.
   */
  estados: Record<string, number>
  /**
   * Keyed by the values of `conditions` and read in the same way. These bars get no tone, unlike
   * those of the states.
   */
  condiciones: Record<string, number>
  /**
   * Shown as it comes, without a fallback to 0, so the number has to be present. It is separate
   * because pieces without a place have no row in `ubicaciones`.
   */
  sin_ubicacion: number
  /**
   * `id` is both the row's key and the filter of its link, so it must be unique. The order is kept
   * as given, and an empty array leaves the card with an empty list.
   */
  ubicaciones: { id: number; nombre: string; tipo: string; equipos: number }[]
  /**
   * Drawn in the given order and without a cut, so whoever fills the prop decides which movements
   * count as the latest and how many there are.
   */
  movimientos: StockMovementRecord[]
}

export default function InventarioDashboard(props: InventarioDashboardProps) {
  const { total, estados, condiciones, sin_ubicacion, ubicaciones, movimientos } = props
  const empresa = useTenantId()
  const mayWrite = can(useUser(), 'gestionar inventario field service')
  // The filter is spread after `empresa`, so a filter must not have a key of that name or it would
  // replace the tenant. With tenant 7, `equipment({ estado: 'disponible' })` passes `{ empresa: 7,
  // estado: 'disponible' }`, and without an argument only the tenant is passed.
  const equipment = (filter: object = {}) =>
    route('fieldservice.inventario.equipos.index', { empresa, ...filter })
  const movements = route('fieldservice.inventario.movimientos.index', empresa)
  // `as const` keeps each tone a literal such as 'info' instead of widening it to `string`. The
  // title serves as React key and so must stay unique, and `href` is taken off before the rest is
  // spread into `MetricCard`. 'ninguna' stands in the place of an id to ask for pieces that have
  // no place.
  const figures = [
    { title: 'Equipos', value: total, icon: <Barcode />, tone: 'info', href: equipment() },
    {
      title: 'Disponibles',
      value: estados.disponible ?? 0,
      icon: <CircleCheck />,
      tone: 'success',
      href: equipment({ estado: 'disponible' }),
    },
    {
      title: 'En tránsito',
      value: estados.en_transito ?? 0,
      icon: <Truck />,
      tone: 'warning',
      href: equipment({ estado: 'en_transito' }),
    },
    {
      title: 'Sin ubicación',
      value: sin_ubicacion,
      icon: <TriangleAlert />,
      tone: 'error',
      href: equipment({ ubicacion_id: 'ninguna' }),
    },
  ] as const
  // The bars are measured against `total || 1`, so their scale is never zero. With 10 pieces
  // available out of 40 a bar gets 10 of 40; in an empty inventory it gets 0 of 1.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Inventario"
          subtitle="Equipos, dónde están y cómo"
          icon={<Package />}
          actions={[
            {
              label: 'Configuración',
              icon: <Settings />,
              variant: 'outline',
              href: route('fieldservice.inventario.ubicaciones.index', empresa),
            },
            { label: 'Equipos', icon: <Barcode />, variant: 'outline', href: equipment() },
            mayWrite
              ? {
                  label: 'Nuevo Movimiento',
                  icon: <Plus />,
                  href: route('fieldservice.inventario.movimientos.create', empresa),
                }
              : { label: 'Movimientos', icon: <ArrowLeftRight />, href: movements },
          ]}
        />
      }
    >
      <Head title="Inventario - Panel" />
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        {figures.map(({ href, ...figure }) => (
          <Link key={figure.title} href={href}>
            <MetricCard {...figure} />
          </Link>
        ))}
      </div>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card title={<Titled icon={<ChartColumn />} text="Por estado" />} className="flex flex-col gap-3">
          {equipmentStates.options.map(({ value, label }) => (
            <Link key={value} href={equipment({ estado: value })} className="hover:underline">
              <TrackBar
                label={label}
                value={estados[value] ?? 0}
                of={total || 1}
                figure={estados[value] ?? 0}
                tone={equipmentStates.term(value).tone}
              />
            </Link>
          ))}
        </Card>
        <Card title={<Titled icon={<ChartColumn />} text="Por condición" />} className="flex flex-col gap-3">
          {conditions.options.map(({ value, label }) => (
            <Link key={value} href={equipment({ condicion: value })} className="hover:underline">
              <TrackBar
                label={label}
                value={condiciones[value] ?? 0}
                of={total || 1}
                figure={condiciones[value] ?? 0}
              />
            </Link>
          ))}
        </Card>
        <Card title={<Titled icon={<Warehouse />} text="Por ubicación" />}>
          <ul className="divide-y divide-border">
            {ubicaciones.map(({ id, nombre, tipo, equipos }) => (
              <li key={id}>
                <Link
                  href={equipment({ ubicacion_id: id })}
                  className="flex items-center justify-between gap-3 py-2.5 hover:underline"
                >
                  <span className="flex min-w-0 flex-wrap items-center gap-2">
                    {nombre} <StatusBadge of={locationKinds} value={tipo} />
                  </span>
                  <b>{equipos}</b>
                </Link>
              </li>
            ))}
          </ul>
        </Card>
        <Card
          title={<Titled icon={<ArrowLeftRight />} text="Últimos movimientos" />}
          action={
            <ButtonLink variant="ghost" size="small" href={movements}>
              Ver todos
            </ButtonLink>
          }
        >
          {movimientos.length === 0 && <p className="text-muted-foreground">Sin movimientos</p>}
          <ul className="divide-y divide-border">
            {movimientos.map(({ id, numero_documento, tipo, origen, destino, items_count }) => (
              <li key={id}>
                <Link
                  href={route('fieldservice.inventario.movimientos.show', { empresa, movimiento: id })}
                  className="flex items-center justify-between gap-3 py-2.5 hover:underline"
                >
                  <span className="min-w-0">
                    <b className="font-mono">{numero_documento}</b>
                    <span className="block text-muted-foreground text-xs">
                      {origen?.nombre ?? '—'} → {destino?.nombre ?? '—'} ·{' '}
                      {counted(items_count ?? 0, 'equipo')}
                    </span>
                  </span>
                  <MovementKind tipo={tipo} />
                </Link>
              </li>
            ))}
          </ul>
        </Card>
      </div>
    </AppLayout>
  )
}

/**
 * Declared below the component that uses it, which works because it is read only while rendering,
 * after the module has run. The size applies to an svg that is a direct child of the span, so an
 * icon wrapped in another element would miss it.
 */
const Titled = ({ icon, text }: { icon: React.ReactNode; text: string }) => (
  <span className="flex items-center gap-2 [&>svg]:size-4">
    {icon} {text}
  </span>
)
