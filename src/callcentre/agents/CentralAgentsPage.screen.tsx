/*
 * Lists the agents that the server sends as page props, and lets staff search, synchronise,
 * create, edit and delete them. The rows are not copied into state: the list hook asks the server
 * for the props again when the filters change. The one piece of local state says which agent the
 * dialog is open for. Deleting goes out as a write from here, while saving is left to the dialog.
 */
import { Contact, Plus } from 'lucide-react'
import { useState } from 'react'
import type { XcallyAgent } from '@/callcentre/agents/agent'
import { CentralPage, refreshAction } from '@/callcentre/frame/CentralPage'
import { useSync } from '@/callcentre/frame/useSync'
import { counted } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { write } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { onDemand } from '@/ui/onDemand'

/**
 * The dialog's code is a chunk of its own, so that the list can show without it. The import yields
 * a module, from which the named export is picked.
 */
const AgentDialog = onDemand(() =>
  import('@/callcentre/agents/AgentDialog').then(({ AgentDialog }) => AgentDialog),
)

type CentralAgentsPageProps = {
  agentes?: Partial<LinkedData<XcallyAgent>>
  filters?: Filters
}

export default function CentralAgentsPage({ agentes = {}, filters = {} }: CentralAgentsPageProps) {
  // The props may come without data, and the table is then empty. The badge counts these rows, so
  // with several pages it tells the number on this one.
  const agents = agentes.data ?? []
  // The names under "only" are those of this component's props: whoever renames a prop must rename
  // it here too, or a filtered list would come back without its rows.
  const list = useServerList(route('admin.central.agentes.index'), filters, {
    wait: 500,
    only: ['agentes', 'filters'],
  })
  const { busy, sync } = useSync(route('admin.central.agentes.sync'), 'agentes')
  // Undefined means that no dialog is open, 'new' an empty one, and an agent the one to edit. It
  // keeps the row as it was when pressed, even if the list is renewed meanwhile.
  const [edited, setEdited] = useState<XcallyAgent | 'new'>()

  // Nothing is sent unless the question is confirmed. The row isn't taken out here: it goes when
  // the agentes prop comes without it.
  const remove = ({ id, nombre }: XcallyAgent) => {
    if (!window.confirm(`¿Eliminar agente "${nombre}"?`)) return
    void write(
      'DELETE',
      route('admin.central.agentes.destroy', id),
      {},
      { preserveScroll: true, queuedAs: { title: `Eliminar el agente ${nombre}` } },
    )
  }
  const columns: Column<XcallyAgent>[] = [
    {
      key: 'xcally_internal',
      header: 'Extensión',
      cell: agent => <span className="font-mono">{agent.xcally_internal}</span>,
      phone: 'line',
    },
    { key: 'nombre', header: 'Nombre', cell: ({ nombre }) => nombre, phone: 'title' },
    {
      key: 'usuario',
      header: 'Usuario',
      className: 'truncate max-lg:whitespace-normal',
      // A dash stands both for an extension without a user and for a user whose full name comes
      // out empty.
      cell: ({ usuario }) => (usuario && fullName(usuario)) || '-',
    },
    {
      key: 'xcally_user_id',
      header: 'xCALLY ID',
      cell: agent => <span className="font-mono">{agent.xcally_user_id}</span>,
    },
    {
      key: 'webrtc',
      header: 'WebRTC',
      cell: ({ webrtc_enabled }) => (
        <Badge tone={webrtc_enabled ? 'primary' : 'neutral'}>{webrtc_enabled ? 'Sí' : 'No'}</Badge>
      ),
    },
    {
      key: 'estado',
      header: 'Estado',
      // Any state other than 'activo' gets the error tone and is shown in the server's own word.
      cell: ({ estado }) => <Badge tone={estado === 'activo' ? 'primary' : 'error'}>{estado}</Badge>,
      phone: 'corner',
    },
    {
      key: 'acciones',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      cell: agent => (
        <span className="inline-flex">
          <EditAndDeleteIcons
            of={agent.nombre}
            edit={() => setEdited(agent)}
            onDelete={() => remove(agent)}
          />
        </span>
      ),
    },
  ]
  // The dialog's key changes with the agent, so that one agent's fields are never carried over to
  // another. The pager needs the links, which may be missing from the partial data: the check
  // before it is what justifies the cast.
  return (
    <CentralPage
      title="Agentes xCALLY"
      name="Agentes"
      subtitle="Mapeo de usuarios a extensiones xCALLY"
      icon={<Contact />}
      badge={agents.length > 0 && <Badge>{counted(agents.length, 'agente')}</Badge>}
      actions={[
        refreshAction(sync, { busy, label: 'Sincronizar' }),
        { label: 'Nuevo Agente', icon: <Plus />, onClick: () => setEdited('new') },
      ]}
    >
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre o extensión..." />
      </ListFilters>
      <DataTable
        label="Agentes xCALLY"
        rows={agents}
        rowKey={({ id }) => id}
        columns={columns}
        loading={list.loading}
        empty={
          <EmptyState icon={Contact} title="No hay agentes configurados. Sincronice o cree uno nuevo." />
        }
      />
      {agentes.links && <LinkPager data={agentes as LinkedData<XcallyAgent>} />}
      {edited && (
        <AgentDialog
          key={edited === 'new' ? 'new' : edited.id}
          agent={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
        />
      )}
    </CentralPage>
  )
}
