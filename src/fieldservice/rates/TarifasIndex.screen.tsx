/*
 * Shows services as cards, with their ticket types listed inside and a count of rates beside each
 * type's name. Everything arrives ready in the `servicios` prop: nothing is fetched or kept in
 * state here, so the screen only turns that nested list into links. The tenant id goes into the
 * routes it builds, and the user's permissions decide which create buttons appear. With no
 * services at all, an empty state takes the place of the cards.
 */
import { Head, Link } from '@inertiajs/react'
import { BadgeDollarSign, Plus } from 'lucide-react'
import { counted } from '@/lib/format'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { ButtonLink } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'

/**
 * Two levels deep: services hold types, and a type carries only the number of its rates, since the
 * rates themselves are on the page its link opens.
 */
type TarifasIndexProps = {
  servicios: { id: number; nombre: string; tipos: { id: number; nombre: string; tarifas_count: number }[] }[]
}

/** Ticket types by their service: each leads to its rates. */
export default function TarifasIndex({ servicios }: TarifasIndexProps) {
  const empresa = useTenantId()
  const user = useUser()
  // Decides only whether the header offers a new rate. Without the permission the header gets an
  // empty list of actions, while the links to the types stay.
  const mayWrite = can(user, 'configurar tarifas field service')
  const mayCreate = can(user, 'ver servicios field service')
  // There are two kinds of empty here: no services brings the empty state, while a service with an
  // empty `tipos` keeps its card and says so inside it.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Tarifas"
          subtitle="Precios de cada tipo de ticket"
          icon={<BadgeDollarSign />}
          actions={
            mayWrite
              ? [
                  {
                    label: 'Nueva Tarifa',
                    icon: <Plus />,
                    href: route('fieldservice.tarifas.create', empresa),
                  },
                ]
              : []
          }
        />
      }
    >
      <Head title="Tarifas" />
      {servicios.length === 0 && (
        <div className="card">
          <EmptyState
            icon={BadgeDollarSign}
            title="No hay servicios"
            description="Cada tipo de ticket de un servicio tiene aquí su precio: crea primero el servicio."
            action={
              mayCreate && (
                <ButtonLink href={route('fieldservice.servicios.create', empresa)}>Nuevo Servicio</ButtonLink>
              )
            }
          />
        </div>
      )}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        {servicios.map(({ id, nombre, tipos }) => (
          <Card key={id} title={nombre}>
            {tipos.length === 0 && <p className="text-muted-foreground">Sin tipos de ticket</p>}
            <ul className="divide-y divide-border">
              {tipos.map(type => (
                <li key={type.id}>
                  <Link
                    href={route('fieldservice.tarifas.tipo', { empresa, tipo: type.id })}
                    className="flex justify-between gap-3 py-2.5 hover:underline"
                  >
                    {type.nombre}
                    <span className="text-muted-foreground">{counted(type.tarifas_count, 'tarifa')}</span>
                  </Link>
                </li>
              ))}
            </ul>
          </Card>
        ))}
      </div>
    </AppLayout>
  )
}
