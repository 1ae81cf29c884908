/*
 * The contact page, as a table or as a board of stages. Rows from the server pass through layers:
 * queued changes are laid over them, filters are applied locally while offline, and for the table
 * the expected owner is shown during an assignment. Single changes, deletions and bulk actions
 * each write first and then, if the write was only queued, hold the change over the rows. The
 * selection can reach beyond the visible page, so bulk actions work from ids and say how many of
 * them aren't in sight.
 */
import { Head, Link, router } from '@inertiajs/react'
import { Contact, Download, Eye, Kanban, List, Trash2, Upload, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { KanbanBoard } from '@/crm/board/KanbanBoard'
import { KANBAN_CONFIGS } from '@/crm/board/kanbanConfigs'
import type { Assignee, CompanyChoice, ContactCatalogues, ContactRow } from '@/crm/contacts/contactRow'
import { BulkAssignDialog } from '@/crm/contacts/list/BulkAssignDialog'
import { contactColumns } from '@/crm/contacts/list/contactColumns'
import { exportAddress } from '@/crm/contacts/list/exportAddress'
import { ImportDialog } from '@/crm/contacts/list/ImportDialog'
import { narrowed } from '@/crm/contacts/list/narrowed'
import { NO_STAGE, stageColumns } from '@/crm/contacts/list/stageColumns'
import { useExpected } from '@/crm/contacts/list/useExpected'
import { usePendingChanges } from '@/crm/contacts/usePendingChanges'
import { campoLabel } from '@/crm/model/catalogues'
import { localRow } from '@/crm/model/localNames'
import { counted, formatNumber } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { tenantId } from '@/lib/user'
import { useSelection } from '@/lib/useSelection'
import { useUser } from '@/lib/useUser'
import { useCrmContactosOffline } from '@/offline/hooks/collections'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { isDone } from '@/shell/forms/judgedWrite'
import { useInOrder } from '@/shell/forms/useInOrder'
import { write } from '@/shell/forms/write'
import { ChosenRows } from '@/shell/lists/ChosenRows'
import { EmptyList } from '@/shell/lists/EmptyList'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { useKeptLook } from '@/shell/lists/listAsLeft'
import { Pagination } from '@/shell/lists/Pagination'
import { EditAndDelete } from '@/shell/lists/RowActions'
import { useLeftOut } from '@/shell/lists/useLeftOut'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { DataTable } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'

type ContactListProps = ContactCatalogues & {
  contactos: PaginatedData<ContactRow>
  filters: Filters
  empresas?: CompanyChoice[]
  usuarios?: Assignee[]
}

/**
 * Singular first, then plural.
 */
const WORDS: [string, string] = ['contacto seleccionado', 'contactos seleccionados']
/**
 * Takes anything with an id, so it serves whole rows as well as the bare ids of contacts left out
 * of a bulk action.
 */
const pageOf = ({ id }: { id: number }) => route('crm.contactos.show', id)

export default function ContactList(props: ContactListProps) {
  // A missing `usaEmpresasCrm` counts as true here, as in the form, and keeps both company filters
  // on the page.
  const { contactos, filters, empresas = [], usuarios = [], usaEmpresasCrm = true } = props
  const { etapas = [], campoLabels } = props
  const user = useUser()
  // A new search, filter or sort needs only the rows and the filters again; stages, labels,
  // companies and users stay as they came.
  const list = useServerList(route('crm.contactos.index'), filters, {
    only: ['contactos', 'filters'],
    silentOffline: true,
  })
  const { isOnline } = useOnlineStatus()
  // `held` is the server's page with queued changes on top. `hold` adds to them: an object changes
  // what the row says, null takes the row away.
  const { rows: held, hold } = usePendingChanges(contactos.data)
  // Online, the server has already filtered. Offline it can't, so the same filters are applied to
  // the rows at hand.
  const rows = isOnline ? held : narrowed(held, list)
  // Offline with a filter, the server's total and page links no longer fit what is shown. If 3 of
  // the 25 rows at hand match, the badge says 3 instead of the total, and the pagination is left
  // out.
  const isPart = !isOnline && list.isFiltered
  // Only the table reads `expected.rows`, as only it offers the assignee picker; the board reads
  // `rows`.
  const expected = useExpected(rows)
  const selection = useSelection()
  // Gets the selection because contacts that a bulk action left out are reported next to it.
  // `settle` must see the outcome before the ticks are removed.
  const leftOut = useLeftOut('contactos', selection)
  // Stage moves and assignments share this one sequence; deletions and bulk actions are written
  // outside it.
  const inOrder = useInOrder()
  const isPhone = useMediaQuery('(width < 48rem)')
  const [view, setView] = useKeptLook('list')
  // One state for both dialogs, so they can't be open together.
  const [dialog, setDialog] = useState<'assign' | 'import' | null>(null)
  useTenantEntityRealtime('CrmContacto', tenantId(user))
  // Keeps them at hand for the time without a connection.
  useCrmContactosOffline(contactos.data.map(localRow('crm_contactos')))

  /** `shown`: what the row says while the change waits for the connection. */
  const change = async (
    contact: ContactRow,
    action: string,
    changes: Partial<ContactRow>,
    shown: Partial<ContactRow> = changes,
  ) => {
    // `action` is the last part of the route's name, so it must be one that exists there:
    // 'asignar' or 'change-estado'.
    const outcome = await inOrder(() =>
      write('PATCH', route(`crm.contactos.${action}`, contact.id), changes, {
        queuedAs: { title: `Cambiar a ${fullName(contact)}`, href: pageOf(contact) },
      }),
    )
    // A queued write hasn't reached the server, whose rows still say the old thing, so the change
    // is held over them here.
    if (outcome.kind === 'queued') hold([contact.id], shown)
    // The board and the assignment both get this answer, so they can tell a change that went
    // through from one that failed.
    return isDone(outcome)
  }
  const assign = (contact: ContactRow, usuario_asignado_id: number | null) => {
    const owner = { usuario_asignado_id }
    // The same object is both what the row is expected to say and what is sent, so the two can't
    // differ.
    return expected.during(contact.id, owner, () => change(contact, 'asignar', owner))
  }
  const move = (id: number, etapa: string) => {
    // Looked up in the rows on show, because the board hands over only an id while the write needs
    // the name for its title.
    const contact = rows.find(row => row.id === id)
    // A column slug that starts with 'sin_' stands for no stage: the row then shows null, while
    // the request still carries the slug itself. The sub-stage is emptied in the row because it
    // belonged to the stage that the contact leaves.
    const shown = { etapa: etapa.startsWith('sin_') ? null : etapa, sub_etapa: null }
    // False when the contact is no longer among the rows; nothing is sent then.
    return contact ? change(contact, 'change-estado', { etapa }, shown) : false
  }

  // Used by the table's menu and by the board alike, so the question and the clean-up are the same
  // in both views.
  const remove = async (contact: ContactRow) => {
    const name = fullName(contact)
    const isSure = await ask({
      title: `¿Eliminar a ${name}?`,
      confirmText: 'Eliminar',
      variant: 'destructive',
    })
    if (!isSure) return
    const outcome = await write('DELETE', route('crm.contactos.destroy', contact.id), undefined, {
      queuedAs: { title: `Eliminar a ${name}` },
    })
    // A queued deletion counts as done too, which the last step relies on. After a failure both
    // the tick and the row stay.
    if (!isDone(outcome)) return
    // Without this the id would stay chosen and go along with the next bulk action.
    selection.setAll([contact.id], false)
    if (outcome.kind === 'queued') hold([contact.id], null)
  }

  // Selection ids are turned into numbers, because row ids are compared with === and the requests
  // send numbers.
  const chosen = selection.ids.map(Number)
  // Counts chosen contacts outside the current rows, such as those ticked on another page. With 4,
  // 9 and 12 chosen and only 4 and 9 on show, it is 1.
  const unseen = chosen.filter(id => !rows.some(row => row.id === id)).length
  const unseenText = unseen ? `${counted(unseen, 'no se ve', 'no se ven')} en esta lista.` : undefined
  const removeChosen = async () => {
    const title = `¿Eliminar ${counted(chosen.length, 'contacto')}?`
    // Dropping the empty part matters when everything is in sight: `unseenText` is undefined then,
    // and only the warning remains.
    const description = [unseenText, 'Esta acción no se puede deshacer.'].filter(Boolean).join(' ')
    if (!(await ask({ title, description, confirmText: 'Eliminar', variant: 'destructive' }))) return
    const outcome = await write(
      'POST',
      route('crm.contactos.eliminar-masivo'),
      { contacto_ids: chosen },
      { queuedAs: { title: `Eliminar ${counted(chosen.length, 'contacto')}` } },
    )
    // The ticks go only if `settle` agrees; otherwise the choice stays as it was.
    if (leftOut.settle(chosen, outcome)) selection.setAll(chosen, false)
    // For a queued deletion, null hides all the chosen rows until the connection is back.
    if (outcome.kind === 'queued') hold(chosen, null)
  }

  // Shown by the table only. `isFiltered` separates a search without a match from a company that
  // has no contacts yet.
  const empty = (
    <EmptyList
      isFiltered={list.isFiltered}
      notFound="No se encontraron contactos"
      none="No hay contactos"
      purpose="Aquí está la gente de tus clientes: a quién llamar, escribir o visitar."
    />
  )
  // The board passes a count of 0 to the bar for chosen rows, as ticks belong to the table;
  // switching views doesn't itself clear them. In the table, `hasSome` is true as soon as
  // something is chosen but not every given row is, even if the ticks are on another page.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Contactos"
          icon={<Contact />}
          badge={
            <span className="flex items-center gap-2">
              {formatNumber(isPart ? rows.length : contactos.meta.total)}
              {(!isOnline || !isPhone) && <ConnectionBadge isOnline={isOnline} />}
            </span>
          }
          tabs={{
            value: view,
            onChange: setView,
            items: [
              { value: 'list', label: 'Lista', icon: <List /> },
              { value: 'board', label: 'Tablero', icon: <Kanban /> },
            ],
          }}
          actions={[
            { label: 'Importar', icon: <Upload />, variant: 'outline', onClick: () => setDialog('import') },
            {
              label: 'Exportar',
              icon: <Download />,
              variant: 'outline',
              href: exportAddress(list.value),
              external: true,
              disabled: !isOnline,
            },
            { label: 'Nuevo Contacto', icon: <UserPlus />, href: route('crm.contactos.create') },
          ]}
        />
      }
    >
      <Head title="Contactos" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar contacto..." />
        {usaEmpresasCrm && (
          <SelectFilter
            list={list}
            name="crm_empresa_id"
            all="Todas las empresas"
            options={empresas.map(({ id, nombre_empresa }) => ({ value: id, label: nombre_empresa }))}
          />
        )}
        <SelectFilter
          list={list}
          name="etapa"
          all={`${campoLabel(campoLabels, 'etapa')}: todas`}
          options={[
            { value: NO_STAGE, label: 'Sin etapa' },
            ...etapas.map(({ slug, nombre }) => ({ value: slug, label: nombre })),
          ]}
        />
        {usaEmpresasCrm && (
          <SelectFilter
            list={list}
            name="es_principal"
            all="Principales y otros"
            options={[
              { value: 1, label: 'Solo principales' },
              { value: 0, label: 'Solo otros' },
            ]}
          />
        )}
      </ListFilters>
      {view === 'board' ? (
        <KanbanBoard
          label="Contactos por etapa"
          items={rows.map(row => ({ ...row, nombre_completo: fullName(row) }))}
          columns={stageColumns(etapas)}
          statusField="etapa"
          cardConfig={KANBAN_CONFIGS.contactos.cardConfig}
          className={list.loading ? 'opacity-60' : undefined}
          onStatusChange={move}
          onView={contact => router.visit(pageOf(contact))}
          onEdit={({ id }) => router.visit(route('crm.contactos.edit', id))}
          onDelete={remove}
        />
      ) : (
        <DataTable
          label="Contactos"
          rows={expected.rows}
          rowKey={contact => contact.id}
          columns={contactColumns({ ...props, usuarios, isPhone, onAssign: assign })}
          sort={list.sort}
          loading={list.loading}
          selection={{ ...selection, hasSome: ids => chosen.length > 0 && !selection.hasAll(ids) }}
          hrefOf={pageOf}
          actions={contact => (
            <>
              <MenuItem icon={<Eye />} render={<Link href={pageOf(contact)} />}>
                Ver detalle
              </MenuItem>
              <EditAndDelete
                editHref={route('crm.contactos.edit', contact.id)}
                onDelete={() => remove(contact)}
              />
            </>
          )}
          empty={empty}
        />
      )}
      {!isPart && <Pagination data={contactos} />}
      <ChosenRows
        count={view === 'list' ? chosen.length : 0}
        words={WORDS}
        onClear={selection.clear}
        leftOut={leftOut}
        hrefOf={id => pageOf({ id })}
      >
        <Button variant="outline" onClick={removeChosen}>
          <Trash2 /> Eliminar
        </Button>
        <Button onClick={() => setDialog('assign')}>Asignar</Button>
      </ChosenRows>
      <BulkAssignDialog
        open={dialog === 'assign'}
        onClose={() => setDialog(null)}
        ids={chosen}
        unseenText={unseenText}
        usuarios={usuarios}
        onDone={(outcome, usuario_asignado_id) => {
          // Same order as in the bulk deletion: the outcome is settled first, and its answer
          // decides about the ticks.
          if (leftOut.settle(chosen, outcome)) selection.setAll(chosen, false)
          // An object with a null owner shows the rows as unassigned; a bare null would make them
          // vanish.
          if (outcome.kind === 'queued') hold(chosen, { usuario_asignado_id })
        }}
      />
      <ImportDialog
        open={dialog === 'import'}
        onOpenChange={isOpen => setDialog(isOpen ? 'import' : null)}
        stages={etapas.map(({ nombre }) => nombre)}
      />
    </AppLayout>
  )
}
