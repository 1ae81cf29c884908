/*
 * Lists the flows of a company in a searchable table, from which each can be opened, switched on
 * or off, copied to another company or deleted. The rows come from the page's props by way of the
 * deletion hook, while the total and the pagination read the props directly. Creating and copying
 * happen in dialogs whose open state is held here, and each row's switch sends its own request.
 */
import { Head, Link } from '@inertiajs/react'
import { Building2, Pencil, Plus, Trash2, Workflow } from 'lucide-react'
import { useState } from 'react'
import type { PaginatedData } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { CopiarFlujoEmpresaDialog } from '@/messaging/flowBuilder/list/CopiarFlujoEmpresaDialog'
import { CreateFlujoDialog } from '@/messaging/flowBuilder/list/FlujoDialog'
import { SHORT_LABELS } from '@/messaging/flowBuilder/triggers/kinds'
import type { FlowRecord } from '@/messaging/model/flows'
import { writeNow } from '@/messaging/writeNow'
import { AppLayout } from '@/shell/AppLayout'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MenuItem } from '@/ui/Menu'
import { Switch } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

type FlowListProps = { flujos: PaginatedData<FlowRecord>; filters: Filters; puedeCopiar: boolean }

/** The company's bots. */
export default function FlowList({ flujos, filters, puedeCopiar }: FlowListProps) {
  useTenantEntityRealtime('WhatsappFlujo', useTenantId())
  const list = useServerList(route('whatsapp.flujos.index'), filters, { only: ['flujos', 'filters'] })
  // The table draws the list that this hook returns, not the prop, so rows and deletion share one
  // state. The question names the flow, and the description warns that its steps go with it.
  const { list: held, remove } = useDeletion(flujos, {
    address: id => route('whatsapp.flujos.destroy', id),
    question: ({ nombre }: FlowRecord) => `¿Eliminar el flujo ${nombre}?`,
    description: () => 'Se eliminarán también sus nodos. Esta acción no se puede deshacer.',
  })
  const [creates, setCreates] = useState(false)
  // The flow to copy is also the open state of the dialog: null means closed, and each opening
  // mounts the dialog anew.
  const [copied, setCopied] = useState<FlowRecord | null>(null)
  // Shared by the header and the empty table, so both open the same dialog.
  const create = { label: 'Nuevo flujo', icon: <Plus />, onClick: () => setCreates(true) }
  const columns: Column<FlowRecord>[] = [
    {
      key: 'nombre',
      header: 'Flujo',
      width: '45%',
      cell: ({ nombre, descripcion }) => <TwoLines first={nombre} second={descripcion} />,
    },
    {
      key: 'trigger_tipo',
      header: 'Disparador',
      // A trigger without a short label shows its raw value instead of an empty cell.
      cell: ({ trigger_tipo }) => SHORT_LABELS[trigger_tipo] ?? trigger_tipo,
    },
    {
      key: 'modo',
      header: 'Modo',
      width: '9rem',
      // Only manual counts as built from steps; every other value is shown as an agent. The editor
      // draws the same line when it decides whether to show the agent's card.
      cell: ({ modo }) =>
        modo === 'manual' ? <Badge>Por nodos</Badge> : <Badge tone="primary">Agente IA</Badge>,
    },
    {
      key: 'activo',
      header: 'Activo',
      width: '6rem',
      phone: 'corner',
      // The state is part of the key, so a flow going from "7 false" to "7 true" gets a new
      // switch, with nothing left over from the request before.
      cell: flow => <ActiveSwitch key={`${flow.id} ${flow.activo}`} flow={flow} />,
    },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Flujos"
          subtitle="Bots que responden por WhatsApp"
          icon={<Workflow />}
          badge={flujos.meta.total}
          actions={[create]}
        />
      }
    >
      <Head title="Flujos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar flujo..." />
      </ListFilters>
      <DataTable
        label="Flujos"
        rows={held.data}
        rowKey={({ id }) => id}
        columns={columns}
        loading={list.loading}
        hrefOf={({ id }) => route('whatsapp.flujos.show', id)}
        actions={flow => (
          <>
            <MenuItem icon={<Pencil />} render={<Link href={route('whatsapp.flujos.show', flow.id)} />}>
              Abrir en el editor
            </MenuItem>
            {puedeCopiar && (
              <MenuItem icon={<Building2 />} onClick={() => setCopied(flow)}>
                Copiar a otra empresa
              </MenuItem>
            )}
            <MenuItem icon={<Trash2 />} destructive onClick={() => void remove(flow)}>
              Eliminar
            </MenuItem>
          </>
        )}
        empty={
          list.isFiltered ? (
            <EmptyState title="No se encontraron flujos" />
          ) : (
            <EmptyState
              icon={Workflow}
              title="No hay flujos"
              description="Un flujo responde a tus clientes por ti, paso a paso."
              action={<Button onClick={create.onClick}>Nuevo flujo</Button>}
            />
          )
        }
      />
      <Pagination data={flujos} />
      <CreateFlujoDialog open={creates} onClose={() => setCreates(false)} />
      {copied && (
        <CopiarFlujoEmpresaDialog
          open
          flujo={copied}
          onOpenChange={() => setCopied(null)}
          onSuccess={reply =>
            appToast.success((reply as { message?: string }).message ?? 'El flujo se copió.')
          }
        />
      )}
    </AppLayout>
  )
}

/** Only with a connection: in a queue it would let a bot loose hours later. */
function ActiveSwitch({ flow }: { flow: FlowRecord }) {
  // Blocks the switch while a request runs, so that two opposite changes cannot overtake each
  // other.
  const [busy, setBusy] = useState(false)
  // The new value is sent but not kept here. The switch keeps showing what the record says, so
  // after a failed request it still stands at the old state, and it moves once the list brings the
  // changed flow.
  const change = async (activo: boolean) => {
    setBusy(true)
    await writeNow('PUT', route('whatsapp.flujos.update', flow.id), { activo })
    setBusy(false)
  }
  return (
    <Switch
      aria-label={`${flow.nombre} activo`}
      checked={flow.activo}
      disabled={busy}
      onCheckedChange={activo => void change(activo)}
    />
  )
}
