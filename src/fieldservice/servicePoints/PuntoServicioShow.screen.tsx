/*
 * Renders the page of one service point: a header, a row of tabs with a panel for each, and the
 * dialogs that add or edit its contacts, notes and portal users. The lists are read straight from
 * the props and no copy is kept here, so a change shows up when the page receives new props.
 * Buttons put a value in `opened`, the matching dialog mounts with an address built by `at`, and
 * deletions go through `remove`, which asks first.
 */
import { Head } from '@inertiajs/react'
import { Pencil, Plus, Store } from 'lucide-react'
import { useState } from 'react'
import {
  type FieldPortalRole,
  type FieldPortalUserRecord,
  type Site,
  type SiteContact,
  type SiteNote,
  siteAddress,
  weekOf,
} from '@/fieldservice/model/sites'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { ContactList } from '@/fieldservice/servicePoints/ContactData'
import { ContactDialog } from '@/fieldservice/servicePoints/ContactDialog'
import { NoteDialog } from '@/fieldservice/servicePoints/NoteDialog'
import { PortalUserActions } from '@/fieldservice/servicePoints/PortalUserActions'
import { SiteMap } from '@/fieldservice/servicePoints/SiteMap'
import { SiteTickets } from '@/fieldservice/servicePoints/SiteTickets'
import { SiteUserDialog } from '@/fieldservice/servicePoints/SiteUserDialog'
import { TemporaryPassword } from '@/fieldservice/servicePoints/TemporaryPassword'
import { WeekEditor } from '@/fieldservice/servicePoints/WeekEditor'
import { fullName } from '@/lib/people'
import { useTenantId } from '@/lib/useTenantId'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { write } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { Facts } from '@/ui/Facts'
import { TabList } from '@/ui/Tabs'

/**
 * Notes, tickets, portal users and roles may be left out and then count as empty lists.
 * `contactos` has no such fallback: its length is read on each render, so a site must arrive with
 * that list.
 */
type PuntoServicioShowProps = {
  punto: Site & { notas?: SiteNote[]; tickets?: FieldServiceTicketRecord[] }
  usuariosPortal?: FieldPortalUserRecord[]
  rolesPortal?: FieldPortalRole[]
  /**
   * Missing counts as no: the tab for portal users is then left out of the row.
   */
  canManagePortal?: boolean
}

/**
 * One value stands for whichever dialog is open, so two of them can't be open together. A contact
 * or user inside it means that record is edited; without one the same dialog creates. Notes carry
 * no record because this page adds and deletes them but doesn't edit them.
 */
type Opened =
  | { what: 'contact'; contact?: SiteContact }
  | { what: 'note' }
  | { what: 'user'; user?: FieldPortalUserRecord }

export default function PuntoServicioShow(props: PuntoServicioShowProps) {
  const { punto, usuariosPortal = [], rolesPortal = [], canManagePortal } = props
  const empresa = useTenantId()
  const { isOnline } = useOnlineStatus()
  // Null means no dialog. `onClose` sets it back to null, which unmounts the dialog along with the
  // state it held. The contact and user dialogs are also keyed by record id, so that a switch from
  // one record to another starts a fresh form instead of carrying typed values over.
  const [opened, setOpened] = useState<Opened | null>(null)
  const { notas = [], tickets = [] } = punto
  // Builds the address of a route under this site. `at('contactos.destroy', { contacto: 7 })` asks
  // for `fieldservice.puntos-servicio.contactos.destroy` with the tenant, the site's id and
  // contact 7. `more` is spread last, so a key named `empresa` or `puntosServicio` in it would
  // replace the page's own value.
  const at = (name: string, more: object = {}) =>
    route(`fieldservice.puntos-servicio.${name}`, { empresa, puntosServicio: punto.id, ...more })
  // Shared by contacts, notes and portal users. Nothing is taken out of a list locally: the row
  // stays until new props come without it.
  const remove = async (what: string, name: string, address: string) => {
    const isSure = await ask({ title: `¿Eliminar ${what}?`, description: name, variant: 'destructive' })
    // A refusal ends before anything is written. `name` serves both the question and the title of
    // a queued write, so deleting Ana is titled "Eliminar Ana" there.
    if (isSure) await write('DELETE', address, {}, { queuedAs: { title: `Eliminar ${name}` } })
  }
  // The values are compared again in the panels below, so one renamed here without its panel would
  // leave an empty tab. Labels carry counts and change with the props: three contacts give
  // "Contactos (3)". Spreading an empty array adds no entry, which is how the portal tab drops
  // out.
  const tabs = [
    { value: 'informacion', label: 'Información' },
    { value: 'contactos', label: `Contactos (${punto.contactos.length})` },
    { value: 'horarios', label: 'Horarios' },
    { value: 'notas', label: `Notas (${notas.length})` },
    ...(canManagePortal ? [{ value: 'usuarios', label: `Portal (${usuariosPortal.length})` }] : []),
    { value: 'tickets', label: `Tickets (${tickets.length})` },
  ]
  const [tab, setTab] = useTabInAddress(tabs)
  // A plain function that returns the button for a card's header, not a component. `next` is
  // stored on click and names the dialog to open; the callers pass no record, so it opens for a
  // new one. Portal users pass `disabled` while offline.
  const add = (label: string, next: Opened, disabled = false) => (
    <Button variant="outline" size="small" disabled={disabled} onClick={() => setOpened(next)}>
      <Plus /> {label}
    </Button>
  )

  // Panels mount when their tab is chosen, apart from the hours, which are merely hidden; that
  // editor is keyed by the site's id, so another site starts from its own week. The dialogs stand
  // outside the panels and don't depend on the tab. `isFirst` is true for an empty list of active
  // contacts; if that list is missing, `undefined === 0` makes it false.
  return (
    <AppLayout
      header={
        <PageHeader
          title={punto.nombre}
          subtitle={[punto.codigo_referencia, punto.cliente?.nombre].filter(Boolean).join(' · ')}
          icon={<Store />}
          badge={<ConnectionBadge isOnline={isOnline} />}
          actions={[
            backAction(route('fieldservice.puntos-servicio.index', empresa)),
            { label: 'Editar', icon: <Pencil />, href: at('edit') },
          ]}
        />
      }
    >
      <Head title={punto.nombre} />
      <TabList value={tab} onChange={setTab} items={tabs} className="overflow-x-auto [&_button]:shrink-0" />
      {tab === 'informacion' && (
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
          <Card title="Local">
            <Facts
              facts={[
                ['Documento', punto.documento || false],
                ['Código', punto.codigo_referencia || false],
                ['Cliente', punto.cliente?.nombre ?? '—'],
                ['Dirección', siteAddress(punto) ?? '—'],
                [
                  'Estado',
                  <Badge key="state" tone={punto.activo ? 'success' : 'neutral'}>
                    {punto.activo ? 'Activo' : 'Inactivo'}
                  </Badge>,
                ],
              ]}
            />
          </Card>
          <SiteMap site={punto} />
        </div>
      )}
      {tab === 'contactos' && (
        <Card title="Contactos" action={add('Contacto', { what: 'contact' })}>
          <ContactList
            contacts={punto.contactos}
            actions={contact => (
              <span className="flex">
                <EditAndDeleteIcons
                  of={contact.nombre_completo}
                  edit={() => setOpened({ what: 'contact', contact })}
                  onDelete={() =>
                    void remove(
                      'contacto',
                      contact.nombre_completo,
                      at('contactos.destroy', { contacto: contact.id }),
                    )
                  }
                />
              </span>
            )}
          />
        </Card>
      )}
      {/* What was typed there outlives a look at another tab. */}
      <div hidden={tab !== 'horarios'}>
        <Card title="Horarios de atención">
          <WeekEditor key={punto.id} week={weekOf(punto.horarios)} address={at('horarios.store')} />
        </Card>
      </div>
      {tab === 'notas' && (
        <Card title="Notas" action={add('Nota', { what: 'note' })}>
          {notas.length === 0 && <p className="text-muted-foreground">Sin notas</p>}
          <ul className="divide-y divide-border">
            {notas.map(({ id, nota, contacto_id }) => (
              <li key={id} className="flex items-start gap-2 py-2.5">
                <div className="min-w-0 flex-1">
                  <p className="whitespace-pre-line">{nota}</p>
                  <p className="text-muted-foreground text-xs">
                    {punto.contactos.find(contact => contact.id === contacto_id)?.nombre_completo}
                  </p>
                </div>
                <EditAndDeleteIcons
                  of="la nota"
                  onDelete={() =>
                    void remove('nota', `${nota.slice(0, 50)}...`, at('notas.destroy', { nota: id }))
                  }
                />
              </li>
            ))}
          </ul>
        </Card>
      )}
      {tab === 'usuarios' && (
        <Card title="Usuarios del Portal" action={add('Usuario', { what: 'user' }, !isOnline)}>
          {!isOnline && (
            <Alert>
              Los accesos al portal se cambian con conexión: quien los recibe los usa de inmediato.
            </Alert>
          )}
          {usuariosPortal.length === 0 && <p className="text-muted-foreground">Nadie entra todavía</p>}
          <ul className="divide-y divide-border">
            {usuariosPortal.map(user => (
              <li key={user.id} className="flex flex-wrap items-center gap-2 py-2.5">
                <div className="min-w-48 flex-1">
                  <p className="flex flex-wrap items-center gap-2">
                    <b>{fullName(user)}</b>
                    {user.rol && <Badge>{user.rol.nombre}</Badge>}
                    {!user.activo && <Badge tone="error">Inactivo</Badge>}
                  </p>
                  <p className="text-muted-foreground text-sm">
                    {[user.email, user.cargo].filter(Boolean).join(' · ')}
                  </p>
                </div>
                <span className="flex">
                  <PortalUserActions user={user} />
                  <EditAndDeleteIcons
                    of={user.nombre}
                    edit={() => setOpened({ what: 'user', user })}
                    onDelete={() =>
                      void remove('usuario', fullName(user), at('usuarios.destroy', { usuario: user.id }))
                    }
                    disabled={!isOnline}
                  />
                </span>
              </li>
            ))}
          </ul>
        </Card>
      )}
      {tab === 'tickets' && <SiteTickets tickets={tickets} />}
      {opened?.what === 'contact' && (
        <ContactDialog
          key={opened.contact?.id}
          contact={opened.contact}
          isFirst={punto.contactos_activos?.length === 0}
          address={
            opened.contact ? at('contactos.update', { contacto: opened.contact.id }) : at('contactos.store')
          }
          onClose={() => setOpened(null)}
        />
      )}
      {opened?.what === 'note' && (
        <NoteDialog contacts={punto.contactos} address={at('notas.store')} onClose={() => setOpened(null)} />
      )}
      {opened?.what === 'user' && (
        <SiteUserDialog
          key={opened.user?.id}
          user={opened.user}
          roles={rolesPortal}
          address={opened.user ? at('usuarios.update', { usuario: opened.user.id }) : at('usuarios.store')}
          onClose={() => setOpened(null)}
        />
      )}
      <TemporaryPassword />
    </AppLayout>
  )
}
