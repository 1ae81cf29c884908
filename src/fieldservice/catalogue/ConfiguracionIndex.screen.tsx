/*
 * Lists the services as links to their configuration page, each with its number of ticket types.
 * Inactive services stay in the list and carry a badge, so they can still be opened. When there
 * are no services, an empty state explains what belongs here and may offer a link to create one.
 * The page holds no state and shows the services in the order received.
 */
import { Head, Link } from '@inertiajs/react'
import { ChevronRight, Settings2 } from 'lucide-react'
import { counted } from '@/lib/format'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { ButtonLink } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/**
 * `tipos_count` arrives already counted; the page only chooses between the singular and plural
 * wording for it.
 */
type Service = { id: number; nombre: string; activo: boolean; tipos_count: number }

export default function ConfiguracionIndex({ servicios }: { servicios: Service[] }) {
  const empresa = useTenantId()
  // Governs just the create link inside the empty state. The rows and their links are drawn
  // whatever its value.
  const mayCreate = can(useUser(), 'ver servicios field service')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Servicios y Formularios"
          subtitle="Tipos de ticket, campos y órdenes de trabajo de cada servicio"
          icon={<Settings2 />}
        />
      }
    >
      <Head title="Servicios y Formularios" />
      <section className="card">
        {servicios.length === 0 && (
          <EmptyState
            icon={Settings2}
            title="No hay servicios"
            description="Cada servicio tiene aquí sus tipos de ticket, sus campos y su orden de trabajo."
            action={
              mayCreate && (
                <ButtonLink href={route('fieldservice.servicios.create', empresa)}>Nuevo Servicio</ButtonLink>
              )
            }
          />
        )}
        <ul className="divide-y divide-border">
          {servicios.map(({ id, nombre, activo, tipos_count }) => (
            <li key={id}>
              <Link
                href={route('fieldservice.configuracion.show', { empresa, servicio: id })}
                className="flex min-h-14 items-center gap-3 px-4 py-3 hover:bg-muted"
              >
                <span className="min-w-0 flex-1 truncate font-medium">{nombre}</span>
                {!activo && <Badge>Inactivo</Badge>}
                <span className="text-muted-foreground">
                  {counted(tipos_count, 'tipo de ticket', 'tipos de ticket')}
                </span>
                <ChevronRight className="size-4 text-muted-foreground" aria-hidden />
              </Link>
            </li>
          ))}
        </ul>
      </section>
    </AppLayout>
  )
}
