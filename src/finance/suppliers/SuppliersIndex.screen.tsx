/*
 * Lists the suppliers as cards, with a search above them and a pager below. The page's data passes
 * through useDeletion, which returns the list to draw and the remove function that the cards call.
 * The right 'gestionar gastos' decides whether somebody is offered to create, edit or delete;
 * viewing is offered in either case. The row type is shared with the page of a single supplier.
 */
import { Head, Link } from '@inertiajs/react'
import { Eye, Mail, MapPin, Phone, Plus, Receipt, Truck } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Proveedor } from '@/finance/model/suppliers'
import { SearchForm } from '@/finance/SearchForm'
import { counted } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { LinkPager } from '@/shell/lists/LinkPager'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/**
 * The model's supplier with what the lists and the supplier's page show besides: its place in
 * names and the number of its expenses.
 */
export type SupplierRow = Proveedor & {
  ciudad?: string | null
  region?: string | null
  pais?: string | null
  /**
   * The card mentions expenses only above 0, so a supplier without them gets no text there.
   */
  gastos_count: number
}

/**
 * filters.search is handed to the search form as its current text, beside the list that came with
 * it.
 */
type SuppliersIndexProps = { proveedores: LinkedData<SupplierRow>; filters: { search?: string | null } }

export default function SuppliersIndex({ proveedores, filters }: SuppliersIndexProps) {
  const user = useUser()
  // Governs the button in the header, the one in the empty state, and the edit and delete icons of
  // the cards.
  const mayWrite = can(user, 'gestionar gastos')
  // The cards and the empty state read list, the result of this hook, while the total in the
  // header and the pager keep reading proveedores. Drawing the cards from proveedores would bypass
  // whatever the hook does to the list.
  const { list, remove } = useDeletion(proveedores, {
    address: id => route('finanzas.proveedores.destroy', id),
    question: () => '¿Eliminar proveedor?',
    description: () => 'Esta acción no se puede deshacer. El proveedor será eliminado permanentemente.',
    // The only one of these texts that names the supplier; question and description are the same
    // for all of them.
    queuedAs: ({ razon_social }: SupplierRow) => ({ title: `Eliminar el proveedor ${razon_social}` }),
  })
  // Spreading an empty array leaves an action out altogether, so the header gets no false or
  // undefined entries. 'outline' needs its as const, because inside the spread it would widen to a
  // plain string.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Proveedores"
          icon={<Truck />}
          badge={proveedores.total}
          actions={[
            ...(can(user, 'ver gastos')
              ? [
                  {
                    label: 'Gastos',
                    icon: <Receipt />,
                    href: route('finanzas.gastos.index'),
                    variant: 'outline' as const,
                  },
                ]
              : []),
            ...(mayWrite
              ? [{ label: 'Nuevo Proveedor', icon: <Plus />, href: route('finanzas.proveedores.create') }]
              : []),
          ]}
        />
      }
    >
      <Head title="Proveedores" />
      <SearchForm
        address={route('finanzas.proveedores.index')}
        search={filters.search}
        placeholder="Buscar por razón social, RUT, email, contacto..."
      />
      {list.data.length === 0 ? (
        <div className="card">
          <EmptyState
            icon={Truck}
            title="No hay proveedores"
            description="Comienza creando tu primer proveedor."
            action={
              mayWrite && <ButtonLink href={route('finanzas.proveedores.create')}>Crear Proveedor</ButtonLink>
            }
          />
        </div>
      ) : (
        <ul className="grid grid-cols-1 gap-4 sm:grid-cols-2 xl:grid-cols-3">
          {list.data.map(supplier => (
            <SupplierCard
              key={supplier.id}
              supplier={supplier}
              onRemove={mayWrite ? () => remove(supplier) : undefined}
            />
          ))}
        </ul>
      )}
      <LinkPager data={proveedores} />
    </AppLayout>
  )
}

/**
 * onRemove stands for the right to write: without it the card loses the edit icon as well as the
 * delete icon, and keeps its links to the supplier's page.
 */
function SupplierCard({ supplier, onRemove }: { supplier: SupplierRow; onRemove?: () => void }) {
  // The place depends on the city: 'Talca' with region 'Maule' gives 'Talca, Maule', 'Talca' alone
  // gives 'Talca', and a region without a city gives no line.
  const { id, razon_social, nombre_fantasia, rut, email, telefono, ciudad, region, gastos_count } = supplier
  return (
    <li className="card flex flex-col gap-2 p-4">
      <div className="flex items-start justify-between gap-2">
        <Link href={route('finanzas.proveedores.show', id)} className="min-w-0 hover:underline">
          <span className="block truncate font-semibold">{razon_social}</span>
          {nombre_fantasia && <span className="block truncate text-muted-foreground">{nombre_fantasia}</span>}
        </Link>
        <Badge tone={supplier.activo ? 'success' : 'neutral'}>
          {supplier.activo ? 'Activo' : 'Inactivo'}
        </Badge>
      </div>
      {rut && <p>RUT: {rut}</p>}
      <ContactLine icon={<Mail />}>{email}</ContactLine>
      <ContactLine icon={<Phone />}>{telefono}</ContactLine>
      <ContactLine icon={<MapPin />}>{ciudad && [ciudad, region].filter(Boolean).join(', ')}</ContactLine>
      <div className="mt-auto flex items-center justify-end gap-1">
        {gastos_count > 0 && (
          <span className="mr-auto text-muted-foreground text-xs">
            {counted(gastos_count ?? 0, 'gasto asociado', 'gastos asociados')}
          </span>
        )}
        <ButtonLink
          variant="ghost"
          size="icon"
          href={route('finanzas.proveedores.show', id)}
          aria-label={`Ver ${razon_social}`}
        >
          <Eye />
        </ButtonLink>
        {onRemove && (
          <EditAndDeleteIcons
            of={razon_social}
            edit={route('finanzas.proveedores.edit', id)}
            onDelete={onRemove}
          />
        )}
      </div>
    </li>
  )
}

/**
 * Draws nothing when its children are empty, so the card can pass null or '' without checking
 * first. The icon has to be an svg placed directly in the paragraph, since the size classes reach
 * only direct children.
 */
const ContactLine = ({ icon, children }: { icon: ReactNode; children?: ReactNode }) =>
  children ? (
    <p className="flex min-w-0 items-center gap-2 text-muted-foreground [&>svg]:size-4 [&>svg]:shrink-0">
      {icon}
      <span className="truncate">{children}</span>
    </p>
  ) : null
