/*
 * Shows the numbers blocked on WhatsApp, with search, paging, unblocking, a sync with the server
 * and a dialog to block another number. The rows come as page props, and useServerList handles the
 * filters against the index route. Unblocking goes through useDeletion, which also gives the list
 * that the table draws. A sync posts first and reloads the page only after a success, while the
 * dialog sends its own form and closes once that is done.
 */
import { Head, router } from '@inertiajs/react'
import { Ban, Plus, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { formatDate } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { postedError } from '@/messaging/profile/serverError'
import { AppLayout } from '@/shell/AppLayout'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter } from '@/shell/lists/ListFilters'
import { useDeletion } from '@/shell/lists/useDeletion'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { Field, Input } from '@/ui/Field'

/**
 * telefono has no plus of its own: the question and the table cell each put one in front, so
 * 56912345678 is shown as +56912345678.
 */
type BlockedContact = { id: number; telefono: string; nombre?: string | null; created_at: string }
type BlockedContactsPageProps = { bloqueados: LinkedData<BlockedContact>; filtros?: Filters }

/**
 * Shown only where the server's answer has no error text of its own.
 */
const FAILED = 'Error al sincronizar'

export default function BlockedContactsPage({ bloqueados, filtros = {} }: BlockedContactsPageProps) {
  const list = useServerList(route('whatsapp.contactos-bloqueados.index'), filtros)
  // The sync has its own busy flag, which disables its button and spins the icon while the list
  // stays usable.
  const { busy: isSyncing, run } = useBusy<void>()
  const [isBlocking, setBlocking] = useState(false)
  // The table draws the list that comes back from here, not bloqueados itself; the pager still
  // reads bloqueados.
  const { list: shown, remove } = useDeletion(bloqueados, {
    address: id => route('whatsapp.contactos-bloqueados.destroy', id),
    // An empty or null nombre falls back to the number: with the name Ana it asks "¿Desbloquear a
    // Ana?", without one "¿Desbloquear a +56912345678?".
    question: ({ telefono, nombre }: BlockedContact) => `¿Desbloquear a ${nombre || `+${telefono}`}?`,
    description: () => 'Podrá escribirte de nuevo por WhatsApp.',
    confirmText: 'Desbloquear',
  })
  const syncBlockedContacts = () =>
    void run(async () => {
      // postedError doesn't reject on a failed request but gives a text, and undefined after a
      // success. So a plain check of error chooses between the alert and the reload that brings
      // the synced rows.
      const error = await postedError(route('whatsapp.contactos-bloqueados.sync'), FAILED)
      if (error) alert(error)
      else router.reload()
    })
  const columns: Column<BlockedContact>[] = [
    {
      key: 'telefono',
      header: 'Número',
      phone: 'title',
      cell: ({ telefono }) => <span className="font-mono">+{telefono}</span>,
    },
    { key: 'nombre', header: 'Nombre', cell: ({ nombre }) => nombre || '-' },
    { key: 'created_at', header: 'Bloqueado desde', cell: ({ created_at }) => formatDate(created_at) },
    {
      key: 'acciones',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      // The whole row goes to remove, because the question needs telefono and nombre as well as
      // the id for the address.
      cell: contact => (
        <Button variant="outline" size="small" onClick={() => void remove(contact)}>
          Desbloquear
        </Button>
      ),
    },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Contactos Bloqueados"
          subtitle="Números que no pueden escribirte por WhatsApp"
          icon={<Ban />}
          actions={[
            {
              label: isSyncing ? 'Sincronizando...' : 'Sincronizar',
              icon: <RefreshCw className={isSyncing ? 'animate-spin' : undefined} />,
              variant: 'outline',
              disabled: isSyncing,
              onClick: syncBlockedContacts,
            },
            { label: 'Bloquear número', icon: <Plus />, onClick: () => setBlocking(true) },
          ]}
        />
      }
    >
      <Head title="Contactos Bloqueados" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por número o nombre..." />
      </ListFilters>
      <DataTable
        label="Contactos bloqueados"
        rows={shown.data}
        rowKey={({ id }) => id}
        columns={columns}
        loading={list.loading}
        empty={
          <EmptyList
            icon={Ban}
            isFiltered={list.isFiltered}
            notFound="Ningún contacto coincide"
            none="No hay contactos bloqueados"
            purpose="Quien está aquí no puede escribirte por WhatsApp."
          />
        }
      />
      <LinkPager data={bloqueados} />
      <BlockDialog open={isBlocking} onClose={() => setBlocking(false)} />
    </AppLayout>
  )
}

/**
 * Stays mounted while closed; open is passed on to both the form hook and the dialog.
 */
function BlockDialog({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { fields, errors, change, send, busy } = useDialogForm(open, () => ({ telefono: '', nombre: '' }))
  const submit = async () => {
    const outcome = await send('POST', route('whatsapp.contactos-bloqueados.store'), { preserveScroll: true })
    // Any outcome that isDone turns down leaves the dialog open, with what was typed and the
    // errors beside their fields.
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Bloquear número"
      description="Sus mensajes dejarán de llegar, sin que se le avise"
      submitText="Bloquear"
      busyText="Bloqueando..."
      look={{ variant: 'destructive' }}
      busy={busy}
      onSubmit={() => void submit()}
    >
      <Field label="Número" required error={errors.telefono}>
        <Input
          type="tel"
          required
          placeholder="+56 9 1234 5678"
          value={fields.telefono}
          onChange={event => change({ telefono: event.target.value })}
        />
      </Field>
      <Field label="Nombre" error={errors.nombre}>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
    </FormDialog>
  )
}
