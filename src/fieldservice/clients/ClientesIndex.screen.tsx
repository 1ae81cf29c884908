/*
 * Lists field service clients page by page, with a search form, edit links and deletion. The
 * server does the filtering: the form keeps its text and type locally and hands both to
 * `useServerList` on submit. The rows on screen come from `useDeletion`, which takes the server's
 * page and returns the list to show along with the `remove` function the buttons call.
 */
import { Head } from '@inertiajs/react'
import { Building2, Pencil, Plus, Search, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { FieldServiceClientRecord } from '@/fieldservice/model/clients'
import type { LinkedData } from '@/lib/page'
import { dialLink } from '@/lib/phones'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { Input, NativeSelect } from '@/ui/Field'

type ClientesIndexProps = { clientes: LinkedData<FieldServiceClientRecord>; filters: Filters }

/**
 * The empty value stands for no restriction and matches the state's starting value when the
 * address carries no type filter.
 */
const KINDS = [
  { value: '', label: 'Todos los tipos' },
  { value: 'contacto', label: 'Contacto' },
  { value: 'empresa', label: 'Empresa' },
]

export default function ClientesIndex({ clientes, filters }: ClientesIndexProps) {
  const empresa = useTenantId()
  const list = useServerList(route('fieldservice.clientes.index', empresa), filters)
  const [search, setSearch] = useState(String(filters.search ?? ''))
  // Choosing a type doesn't reload the list by itself; it waits for the submit button like the
  // search text.
  const [tipo, setTipo] = useState(String(filters.tipo ?? ''))
  // Renders must use `shown` rather than `clientes`, since this hook decides what the list looks
  // like around a deletion. The callbacks supply the route and the wording for the client being
  // removed.
  const { list: shown, remove } = useDeletion(clientes, {
    // Deletion is addressed by the client's id, together with the tenant.
    address: id => route('fieldservice.clientes.destroy', { empresa, cliente: id }),
    question: () => '¿Eliminar cliente?',
    description: ({ nombre }: FieldServiceClientRecord) =>
      `¿Estás seguro de eliminar el cliente "${nombre}"? Esta acción no se puede deshacer.`,
    confirmText: 'Confirmar',
    // Carries the client's name, so an entry can be told from other deletions by its title.
    queuedAs: ({ nombre }: FieldServiceClientRecord) => ({ title: `Eliminar el cliente ${nombre}` }),
  })
  // The empty notice, the rows and the pager all read `shown`, so they agree with each other. The
  // notice is given `isFiltered` to tell a search without matches from a list with no clients. The
  // contact and company badges depend on their ids being set, and the phone line appears for a
  // non-empty number.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Clientes Field Service"
          subtitle="Gestiona los clientes y sus ubicaciones"
          icon={<Building2 />}
          actions={[
            { label: 'Nuevo Cliente', icon: <Plus />, href: route('fieldservice.clientes.create', empresa) },
          ]}
        />
      }
    >
      <Head title="Clientes" />
      <section className="card" aria-busy={list.loading}>
        <search>
          <form
            className="flex gap-2 border-border border-b p-3 max-phone:flex-col"
            onSubmit={event => {
              // Without this the browser would submit the form itself and load a new page.
              event.preventDefault()
              // Both filters go together, so a new search text keeps the chosen type and the other
              // way round.
              list.choose({ search, tipo })
            }}
          >
            <Input
              aria-label="Buscar"
              value={search}
              placeholder="Buscar por nombre, dirección o teléfono..."
              onChange={event => setSearch(event.target.value)}
            />
            <NativeSelect
              aria-label="Tipo"
              className="phone:w-48"
              value={tipo}
              options={KINDS}
              onChange={event => setTipo(event.target.value)}
            />
            <Button type="submit" variant="outline">
              <Search /> Buscar
            </Button>
          </form>
        </search>
        {shown.data.length === 0 && (
          <EmptyList
            icon={Building2}
            isFiltered={list.isFiltered}
            notFound="Ningún cliente coincide"
            none="No hay clientes"
            purpose="Son las personas y empresas a las que visitan tus técnicos."
          />
        )}
        <ul className="divide-y divide-border">
          {shown.data.map(client => (
            <li key={client.id} className="flex items-center gap-2 px-4 py-3">
              <div className="min-w-0 flex-1">
                <p className="flex flex-wrap items-center gap-2">
                  <b>{client.nombre}</b>
                  <Badge tone={client.activo ? 'success' : 'neutral'}>
                    {client.activo ? 'Activo' : 'Inactivo'}
                  </Badge>
                  {client.contacto_id && <Badge>Contacto</Badge>}
                  {client.empresa_id && <Badge>Empresa</Badge>}
                </p>
                <p className="text-muted-foreground">{client.direccion}</p>
                {client.telefono && (
                  <p className="text-muted-foreground text-sm">
                    Tel:{' '}
                    <a href={dialLink(client.telefono)} className="text-primary-ink hover:underline">
                      {client.telefono}
                    </a>
                  </p>
                )}
              </div>
              <ButtonLink
                variant="ghost"
                size="icon"
                aria-label={`Editar ${client.nombre}`}
                className="text-info-ink"
                href={route('fieldservice.clientes.edit', { empresa, cliente: client.id })}
              >
                <Pencil />
              </ButtonLink>
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Eliminar ${client.nombre}`}
                className="text-error-ink"
                onClick={() => remove(client)}
              >
                <Trash2 />
              </Button>
            </li>
          ))}
        </ul>
      </section>
      <LinkPager data={shown} />
    </AppLayout>
  )
}
