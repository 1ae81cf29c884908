/*
 * Shows a portal user the one site assigned to them, under four tabs: facts and map, contacts,
 * opening hours and tickets. Site and tickets arrive as page props, and the page keeps no copy of
 * them. Its own state is just the chosen tab and the contact being edited. Contacts alone can be
 * changed here: adding and editing go through one dialog, deletion through a question and then a
 * DELETE.
 */
import { Head, usePage } from '@inertiajs/react'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { type Site, type SiteContact, siteAddress, weekOf } from '@/fieldservice/model/sites'
import { type PortalTicket, siteEndings } from '@/fieldservice/portal/tickets/portalTicket'
import { TicketRow } from '@/fieldservice/portal/tickets/TicketRow'
import { ContactList } from '@/fieldservice/servicePoints/ContactData'
import { ContactDialog } from '@/fieldservice/servicePoints/ContactDialog'
import { SiteMap } from '@/fieldservice/servicePoints/SiteMap'
import { hoursText, WeekTable } from '@/fieldservice/servicePoints/WeekTable'
import type { SharedPageProps } from '@/lib/page'
import { write } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { FieldServicePortalLayout } from '@/shell/portal/FieldServicePortalLayout'
import { PortalStorefrontIcon } from '@/shell/portal/icons'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { Facts } from '@/ui/Facts'
import { TabList } from '@/ui/Tabs'

/**
 * A null site means none is assigned; the page then shows a notice and leaves the tickets out.
 */
type MiLocalProps = { punto: Site | null; tickets: PortalTicket[] }

/**
 * Each value is compared by hand further down, so a new entry needs its own section there; without
 * one, its tab shows an empty body.
 */
const TABS = [
  { value: 'informacion', label: 'Información' },
  { value: 'contactos', label: 'Contactos' },
  { value: 'horarios', label: 'Horarios' },
  { value: 'tickets', label: 'Tickets' },
]

/** Somebody's own site. Its people keep their contacts; hours and tickets are read. */
export default function MiLocal({ punto, tickets }: MiLocalProps) {
  // Handed the whole list of tabs, since the current one is kept in the page's address and not in
  // plain state.
  const [tab, setTab] = useTabInAddress(TABS)
  // One state for three cases: null keeps the dialog closed, 'new' opens it blank, and a contact
  // opens it filled in.
  const [edited, setEdited] = useState<SiteContact | 'new' | null>(null)
  // The last hook has to stand above the early return below: React needs the same hooks in the
  // same order on each render, with or without a site.
  const { googleMapsApiKey } = usePage<SharedPageProps>().props
  if (!punto)
    return (
      <>
        <Head title="Mi Local - Portal Field Service" />
        <EmptyState
          title="No tienes un local asignado"
          description="Pide a quien te dio el acceso que lo asigne."
        />
      </>
    )
  // Nothing is sent unless the question is answered with yes. The list is not touched here,
  // because it is drawn from the props. The title given in queuedAs names the deletion by its
  // contact.
  const remove = async ({ id, nombre_completo }: SiteContact) => {
    const title = `¿Eliminar a ${nombre_completo}?`
    if (await ask({ title, variant: 'destructive' }))
      await write(
        'DELETE',
        route('fieldservice.portal.local.contactos.destroy', id),
        {},
        { queuedAs: { title: `Eliminar a ${nombre_completo}` } },
      )
  }
  // Falls back to all contacts only when the active ones are null or absent; an empty active list
  // stays empty.
  const people = punto.contactos_activos ?? punto.contactos
  // The contact marked as principal wins, else the first one. With no people at all this is
  // undefined, which the facts below allow for.
  const main = people.find(({ es_principal }) => es_principal) ?? people[0]
  // Today's hours are looked up in a week that begins on Monday, while getDay begins on Sunday.
  // Adding 6 and taking the rest by 7 shifts it: Sunday 0 gives 6, Monday 1 gives 0, Wednesday 3
  // gives 2. The dialog at the end is keyed by contact id or 'new', so another contact gets a
  // fresh dialog and not the fields of the last one.
  return (
    <>
      <Head title="Mi Local - Portal Field Service" />
      <header className="flex items-center gap-2.5">
        <PortalStorefrontIcon className="size-6 shrink-0 text-muted-foreground" aria-hidden />
        <div>
          <h1 className="font-semibold text-xl">{punto.nombre}</h1>
          <p className="text-muted-foreground">{siteAddress(punto)}</p>
        </div>
      </header>
      <TabList value={tab} onChange={setTab} items={TABS} className="overflow-x-auto [&_button]:shrink-0" />
      <h2 className="sr-only">{TABS.find(({ value }) => value === tab)?.label}</h2>
      {tab === 'informacion' && (
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
          <Card title="Tu local">
            <Facts
              facts={[
                ['Dirección', siteAddress(punto)],
                ['Hoy', hoursText(weekOf(punto.horarios)[(new Date().getDay() + 6) % 7]!)],
                ['Contacto principal', main?.nombre_completo],
                ['Código', punto.codigo_referencia || false],
              ]}
            />
          </Card>
          {/* Customers can do nothing about a map that nobody has set up. */}
          {googleMapsApiKey && <SiteMap site={punto} />}
        </div>
      )}
      {tab === 'contactos' && (
        <Card
          title="Contactos"
          action={
            <Button variant="outline" size="small" onClick={() => setEdited('new')}>
              <Plus /> Contacto
            </Button>
          }
        >
          <ContactList
            contacts={punto.contactos}
            actions={contact => (
              <span className="flex">
                <EditAndDeleteIcons
                  of={`a ${contact.nombre_completo}`}
                  edit={() => setEdited(contact)}
                  onDelete={() => void remove(contact)}
                />
              </span>
            )}
          />
        </Card>
      )}
      {tab === 'horarios' && (
        <Card title="Horarios de atención">
          <WeekTable week={weekOf(punto.horarios)} />
        </Card>
      )}
      {tab === 'tickets' && (
        <section className="card">
          {tickets.length === 0 && <p className="p-4 text-muted-foreground">Tu local no tiene tickets.</p>}
          <ul className="divide-y divide-border">
            {tickets.map(ticket => (
              <TicketRow key={ticket.id} ticket={ticket} words={siteEndings} />
            ))}
          </ul>
        </section>
      )}
      {edited && (
        <ContactDialog
          key={edited === 'new' ? 'new' : edited.id}
          contact={edited === 'new' ? undefined : edited}
          isFirst={punto.contactos_activos?.length === 0}
          address={
            edited === 'new'
              ? route('fieldservice.portal.local.contactos.store')
              : route('fieldservice.portal.local.contactos.update', edited.id)
          }
          onClose={() => setEdited(null)}
        />
      )}
    </>
  )
}
// Inertia reads this property from the page component and wraps the page in it.
MiLocal.layout = FieldServicePortalLayout
