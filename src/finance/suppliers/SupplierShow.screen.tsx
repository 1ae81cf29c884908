/*
 * Shows one supplier for reading: three figures about its expenses, its facts with their creation
 * date, and its latest expenses as links to their own pages. Everything comes from the page's
 * props, and the component keeps no state of its own. Facts without a value are handed to Facts as
 * false, whether they came as null, undefined or an empty text. The action to edit is added only
 * for users who have 'gestionar gastos'.
 */
import { Head, Link } from '@inertiajs/react'
import { Pencil, Truck } from 'lucide-react'
import type { SupplierRow } from '@/finance/suppliers/SuppliersIndex.screen'
import { formatDate, formatDay, formatNumber, formatPesos } from '@/lib/format'
import { fullName } from '@/lib/people'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { MetricCard } from '@/ui/MetricCard'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * Builds on the row of the suppliers' list, so ciudad, region and pais come as names to show,
 * beside the ids that the form works with.
 */
type SupplierShowProps = {
  proveedor: SupplierRow & {
    /**
     * Without a creator, the line below the facts begins with the creation date.
     */
    creador?: { nombre: string; apellido?: string | null } | null
    created_at: string
    /**
     * Compared with created_at as text: if both are equal, the line leaves out the update. They
     * therefore need the same format and precision.
     */
    updated_at: string
  }
  /**
   * The id is both the key of an entry and the target of its link. An entry without nombre_item
   * reads 'Sin nombre', and one without categoria has no badge.
   */
  ultimosGastos?: {
    id: number
    nombre_item?: string | null
    fecha: string
    categoria?: { nombre: string } | null
    monto: number
  }[]
  /**
   * A figure that is missing shows as 0. gastos_mes_actual is an amount in pesos, as monto_total
   * is, while total_gastos is written as a plain number.
   */
  stats?: { total_gastos?: number; monto_total?: number; gastos_mes_actual?: number }
}

/**
 * The defaults replace undefined only. A page without expenses or figures has to leave the prop
 * out or send it empty, since null would get past them and fail at length or at the first figure.
 */
export default function SupplierShow({ proveedor, ultimosGastos = [], stats = {} }: SupplierShowProps) {
  const { direccion, ciudad, region, pais, created_at, updated_at, creador } = proveedor
  // The street decides whether there is an address: without direccion the fact stays empty, even
  // if the city is known. Otherwise missing parts are skipped, so 'Calle 1' without a city, with
  // region 'Maule' and country 'Chile', gives 'Calle 1, Maule - Chile'. Since + binds tighter than
  // &&, the country is never added to a missing street.
  const address =
    direccion && [direccion, ciudad, region].filter(Boolean).join(', ') + (pais ? ` - ${pais}` : '')
  // useUser is called within this JSX. As a hook it has to run in each render, so neither an early
  // return above nor a condition around the call may skip it.
  return (
    <AppLayout
      header={
        <PageHeader
          title={proveedor.razon_social}
          subtitle={proveedor.nombre_fantasia}
          icon={<Truck />}
          badge={
            <Badge tone={proveedor.activo ? 'success' : 'neutral'}>
              {proveedor.activo ? 'Activo' : 'Inactivo'}
            </Badge>
          }
          actions={[
            backAction(route('finanzas.proveedores.index')),
            ...(can(useUser(), 'gestionar gastos')
              ? [
                  {
                    label: 'Editar',
                    icon: <Pencil />,
                    href: route('finanzas.proveedores.edit', proveedor.id),
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={`Proveedor: ${proveedor.razon_social}`} />
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-3 max-phone:*:last:col-span-2">
        <MetricCard title="Total Gastos" value={formatNumber(stats.total_gastos || 0)} />
        <MetricCard title="Monto Total" value={formatPesos(stats.monto_total || 0)} />
        <MetricCard title="Gastos este Mes" value={formatPesos(stats.gastos_mes_actual || 0)} />
      </div>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card title="Información General" className="flex flex-col gap-4">
          <Facts
            facts={[
              ['Razón Social', proveedor.razon_social],
              ['Nombre Fantasía', proveedor.nombre_fantasia || false],
              ['RUT', proveedor.rut || false],
              ['Giro', proveedor.giro || false],
              ['Contacto', proveedor.nombre_contacto || false],
              [
                'Email',
                proveedor.email ? (
                  <a
                    key="mail"
                    href={`mailto:${proveedor.email}`}
                    className="text-primary-ink hover:underline"
                  >
                    {proveedor.email}
                  </a>
                ) : (
                  false
                ),
              ],
              ['Teléfono', proveedor.telefono || false],
              [
                'Sitio Web',
                proveedor.sitio_web ? <OutsideLink key="web" address={proveedor.sitio_web} /> : false,
              ],
              ['Dirección', address || false],
              [
                'Notas',
                proveedor.notas ? (
                  <span key="notes" className="whitespace-pre-line">
                    {proveedor.notas}
                  </span>
                ) : (
                  false
                ),
              ],
            ]}
          />
          <p className="text-muted-foreground text-xs">
            {creador && `Creado por: ${fullName(creador)} · `}
            Creado: {formatDate(created_at)}
            {updated_at !== created_at && ` · Actualizado: ${formatDate(updated_at)}`}
          </p>
        </Card>
        <Card title="Últimos Gastos">
          {ultimosGastos.length === 0 ? (
            <p className="text-muted-foreground">No hay gastos asociados a este proveedor.</p>
          ) : (
            <ul className="divide-y divide-border">
              {ultimosGastos.map(({ id, nombre_item, fecha, categoria, monto }) => (
                <li key={id}>
                  <Link
                    href={route('finanzas.gastos.show', id)}
                    className="flex items-center justify-between gap-3 py-2.5 hover:underline"
                  >
                    <span className="min-w-0">
                      <span className="block truncate">{nombre_item || 'Sin nombre'}</span>
                      <span className="flex items-center gap-2 text-muted-foreground text-xs">
                        <span className="whitespace-nowrap">{formatDay(fecha, '-')}</span>
                        {categoria && <Badge>{categoria.nombre}</Badge>}
                      </span>
                    </span>
                    <span className="tabular-nums">{formatPesos(monto)}</span>
                  </Link>
                </li>
              ))}
            </ul>
          )}
        </Card>
      </div>
    </AppLayout>
  )
}
