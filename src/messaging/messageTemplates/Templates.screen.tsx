/*
 * The page that lists the reusable messages of one kind at a time and lets them be searched,
 * filtered, switched on or off, written and deleted. The server sends the messages, the kind, the
 * categories and the filters as props, and tabs and filters ask for others through
 * `useServerList`. Cards report back here, where a toggle or a deletion is sent off and viewing or
 * editing sets `opened`. That one value decides which dialog is shown, so there are never two at
 * once.
 */
import { Head } from '@inertiajs/react'
import { MessageSquareText, Plus } from 'lucide-react'
import { useState } from 'react'
import type { PaginatedData } from '@/lib/page'
import { tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { MessageTemplateCard } from '@/messaging/messageTemplates/MessageTemplateCard'
import { MessageTemplateForm } from '@/messaging/messageTemplates/MessageTemplateForm'
import { MessageTemplateView } from '@/messaging/messageTemplates/MessageTemplateView'
import type { MessageTemplateEntry, MessageTemplateKind } from '@/messaging/model/messageTemplates'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'

const KINDS: { value: MessageTemplateKind; label: string }[] = [
  { value: 'template', label: 'Templates' },
  { value: 'respuesta', label: 'Respuestas rápidas' },
]
/**
 * Filter values are text, hence '1' and '0' where the entries themselves have a boolean `activo`.
 */
const STATES = [
  { value: '1', label: 'Activos' },
  { value: '0', label: 'Inactivos' },
]

type TemplatesProps = {
  plantillas: PaginatedData<MessageTemplateEntry>
  /** The kind that `plantillas` are of. */
  tipo: MessageTemplateKind
  /**
   * Offered in the filter and as suggestions in the form. When empty, the category filter is not
   * shown.
   */
  categorias: string[]
  filters: Filters
}

/**
 * Only the form may lack an entry, which then means a new message. `as` tells the two apart, so
 * each dialog can take the rest of the value as its props.
 */
type Opened =
  | { as: 'form'; kind: MessageTemplateKind; entry?: MessageTemplateEntry }
  | { as: 'view'; kind: MessageTemplateKind; entry: MessageTemplateEntry }

/** The company's reusable messages: long ones with the data of a ticket or a CRM record, and quick replies. */
export default function Templates({ plantillas, tipo, categorias, filters }: TemplatesProps) {
  const user = useUser()
  // Undefined while no dialog is open. It holds the entry as it was when clicked, so a later
  // change in the list does not reach a dialog that is already open.
  const [opened, setOpened] = useState<Opened>()
  const list = useServerList(route('whatsapp.mensajes-plantilla.index'), filters, {
    only: ['plantillas', 'tipo', 'categorias', 'filters'],
    looks: ['tipo'],
  })
  // The grid and the empty notice go by `held`, while the total in the header and the pagination
  // go by `plantillas` as the server sent it.
  const { list: held, remove } = useDeletion(plantillas, {
    address: id => route('whatsapp.mensajes-plantilla.destroy', id),
    // Needs the message's name, which is why the cards' `onDelete` below passes the whole `entry`
    // to `remove` and ignores the id it is given.
    question: (message: MessageTemplateEntry) => `¿Eliminar "${message.nombre}"?`,
  })
  useTenantEntityRealtime('MensajePlantilla', tenantId(user))

  // Sends the opposite of what the card showed: an active message goes out with `activo: false`.
  // Nothing is changed here beforehand and the outcome is not looked at, so the card keeps its
  // state until new props bring another.
  const toggle = ({ id, activo }: MessageTemplateEntry) =>
    void write('PATCH', route('whatsapp.mensajes-plantilla.activar', id), { activo: !activo })

  // Choosing a tab also empties `categoria`, so that a category picked among templates does not go
  // on narrowing the quick replies. The dialogs stand at the end, outside the grid, and are
  // mounted only while open, so each opening starts from the entry and kind in `opened`.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mensajes"
          subtitle="Textos que tu equipo reutiliza al conversar"
          icon={<MessageSquareText />}
          badge={plantillas.meta.total}
          tabs={{ value: tipo, onChange: tipo => list.choose({ tipo, categoria: '' }), items: KINDS }}
          actions={[
            {
              label: tipo === 'template' ? 'Nuevo template' : 'Nueva respuesta',
              icon: <Plus />,
              // Without an entry the form creates one, of the kind whose tab is showing.
              onClick: () => setOpened({ as: 'form', kind: tipo }),
            },
          ]}
        />
      }
    >
      <Head title="Mensajes" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar mensaje..." />
        {categorias.length > 0 && (
          <SelectFilter
            list={list}
            name="categoria"
            all="Todas las categorías"
            options={categorias.map(name => ({ value: name, label: name }))}
          />
        )}
        <SelectFilter list={list} name="activo" all="Activos e inactivos" options={STATES} />
      </ListFilters>
      {held.data.length === 0 ? (
        <div className="card">
          <EmptyList
            icon={MessageSquareText}
            isFiltered={list.isFiltered}
            notFound="Ningún mensaje coincide"
            none="Todavía no hay mensajes"
            purpose="Guarda aquí los textos que tu equipo repite al conversar."
          />
        </div>
      ) : (
        <div className="grid gap-4 phone:grid-cols-2 2xl:grid-cols-3" aria-busy={list.loading}>
          {held.data.map(entry => (
            <MessageTemplateCard
              key={entry.id}
              entry={entry}
              kind={tipo}
              onToggle={toggle}
              onView={entry => setOpened({ as: 'view', kind: tipo, entry })}
              onEdit={(entry, kind) => setOpened({ as: 'form', kind, entry })}
              onDelete={() => void remove(entry)}
            />
          ))}
        </div>
      )}
      <Pagination data={plantillas} />
      {opened?.as === 'view' && <MessageTemplateView {...opened} onClose={() => setOpened(undefined)} />}
      {opened?.as === 'form' && (
        <MessageTemplateForm {...opened} categorias={categorias} onClose={() => setOpened(undefined)} />
      )}
    </AppLayout>
  )
}
