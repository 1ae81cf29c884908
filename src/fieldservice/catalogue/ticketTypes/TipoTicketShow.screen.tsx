/*
 * Shows one ticket type of a service with its priority, device types and counts, and offers the
 * actions the user is allowed. Permissions are read once per render and decide which header
 * actions exist at all. Deleting goes through a confirmation, then through `run`, whose `busy`
 * flag disables the delete button.
 */
import { Head } from '@inertiajs/react'
import { BadgeDollarSign, ClipboardList, Pencil, Trash2 } from 'lucide-react'
import type { TicketTypeRecord } from '@/fieldservice/model/catalogue'
import { PrioridadBadgeCompacta } from '@/fieldservice/model/tickets'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

type TipoTicketShowProps = {
  servicio: { id: number; nombre: string }
  tipoTicket: TicketTypeRecord
  tickets_count: number
  campos_count: number
}

export default function TipoTicketShow(props: TipoTicketShowProps) {
  const { servicio, tipoTicket: type, tickets_count, campos_count } = props
  const empresa = useTenantId()
  const user = useUser()
  // One permission covers both editing and deleting; the link to the rates has a permission of its
  // own, so a user may see either group without the other.
  const mayManage = can(user, 'editar configuración field service')
  // Names the type within its service, as the edit and destroy routes need. The back link leaves
  // out the type, and the rates link leaves out the service.
  const place = { empresa, servicio: servicio.id, tipoTicket: type.id }
  const { busy, run } = useBusy()
  const remove = () => {
    // Declining ends here, before `run`, so nothing is sent and the button isn't disabled.
    if (!confirm(`¿Estás seguro de que quieres eliminar el tipo de ticket "${type.nombre}"?`)) return
    void run(() =>
      write(
        'DELETE',
        route('fieldservice.servicios.tipos-tickets.destroy', place),
        {},
        {
          queuedAs: { title: `Eliminar ${type.nombre}` },
        },
      ),
    )
  }
  // Actions a user lacks permission for are spread in as empty arrays, so the header receives no
  // gaps. Device types named A and B read "A, B"; a record without that list gives undefined,
  // while a count of 0 is turned into the text "0".
  return (
    <AppLayout
      header={
        <PageHeader
          title={type.nombre}
          subtitle={servicio.nombre}
          icon={<ClipboardList />}
          backHref={route('fieldservice.configuracion.show', { empresa, servicio: servicio.id })}
          actions={[
            ...(can(user, 'ver tarifas field service')
              ? [
                  {
                    label: 'Tarifas',
                    icon: <BadgeDollarSign />,
                    variant: 'outline' as const,
                    href: route('fieldservice.tarifas.tipo', { empresa, tipo: type.id }),
                  },
                ]
              : []),
            ...(mayManage
              ? [
                  {
                    label: 'Editar',
                    icon: <Pencil />,
                    variant: 'outline' as const,
                    href: route('fieldservice.servicios.tipos-tickets.edit', place),
                  },
                  {
                    label: 'Eliminar',
                    icon: <Trash2 />,
                    variant: 'destructive' as const,
                    disabled: busy,
                    onClick: remove,
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={type.nombre} />
      <Card title="Tipo de ticket">
        <Facts
          facts={[
            ['Prioridad', <PrioridadBadgeCompacta key="priority" prioridad={type.prioridad} />],
            ['Tipos de equipo', type.tipos_equipo?.map(({ nombre }) => nombre).join(', ')],
            ['Campos dinámicos', String(campos_count)],
            ['Tickets', String(tickets_count)],
          ]}
        />
      </Card>
    </AppLayout>
  )
}
