/*
 * Puts together the page of one contact: a header with its actions, the tabs and the panel of the
 * chosen tab. The contact arrives in the page's props and the panels share it; only the
 * communications are looked up separately, by id. The chosen tab is kept by useTabInAddress, and
 * the page subscribes to realtime changes of contacts for the user's tenant.
 */
import { Head } from '@inertiajs/react'
import { HeartPulse, Pencil } from 'lucide-react'
import type { ReactNode } from 'react'
import { ContactDeals } from '@/crm/contacts/page/ContactDeals'
import { ContactInformation } from '@/crm/contacts/page/ContactInformation'
import { ContactPurchases } from '@/crm/contacts/page/ContactPurchases'
import { ContactSummary } from '@/crm/contacts/page/ContactSummary'
import type { ContactPageProps } from '@/crm/contacts/page/contactPage'
import { HistorialComunicaciones } from '@/crm/contacts/page/HistorialComunicaciones'
import { fullName } from '@/lib/people'
import { routeIfKnown } from '@/lib/routes'
import { can, tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { TabList } from '@/ui/Tabs'

export default function ContactShow(props: ContactPageProps) {
  const { contacto } = props
  // Either list may be absent from the contact, and then counts as empty both for the numbers on
  // the tabs and for the deals panel.
  const { id, deals = [], contacto_productos: purchases = [] } = contacto
  const tabs = [
    { value: 'resumen', label: 'Resumen' },
    { value: 'informacion', label: 'Información' },
    { value: 'comunicaciones', label: 'Comunicaciones' },
    { value: 'negocios', label: <Counted count={deals.length}>Negocios</Counted> },
    { value: 'productos', label: <Counted count={purchases.length}>Productos</Counted> },
  ]
  // Only the chosen panel is mounted. Changing tabs drops the state inside the old one, and the
  // communications are first asked for when their tab opens.
  const [tab, setTab] = useTabInAddress(tabs)
  const list = route('crm.contactos.index')
  const user = useUser()
  // A call that is noted here ends the days without contact.
  useTenantEntityRealtime('CrmContacto', tenantId(user))
  // Needs both the permission and a route that this server knows. The result is the address itself
  // or something falsy, so one check below covers both.
  const clinical = can(user, 'ver historia clinica') && routeIfKnown('crm.historia-clinica.show', [id])
  // Built anew on each render, so the unshift below never adds its action twice.
  const actions: PageHeaderAction[] = [
    { label: 'Editar', icon: <Pencil />, href: route('crm.contactos.edit', id) },
  ]
  // Goes in front, which makes the order Historia Clínica, Editar.
  if (clinical)
    actions.unshift({ label: 'Historia Clínica', icon: <HeartPulse />, href: clinical, variant: 'outline' })
  const name = fullName(contacto)
  return (
    <AppLayout
      header={<PageHeader title={name} subtitle={contacto.cargo} backHref={list} actions={actions} />}
    >
      <Head title={name} />
      <TabList
        className="overflow-x-auto border-border border-b [&_[role=tab]]:shrink-0"
        value={tab}
        onChange={setTab}
        items={tabs}
      />
      {tab === 'resumen' && <ContactSummary {...props} />}
      {tab === 'informacion' && <ContactInformation {...props} />}
      {tab === 'comunicaciones' && <HistorialComunicaciones contactoId={id} />}
      {tab === 'negocios' && <ContactDeals deals={deals} />}
      {tab === 'productos' && <ContactPurchases {...props} />}
    </AppLayout>
  )
}

/**
 * The explicit space keeps word and number apart in the text of the tab, as in "Negocios 3"; a
 * margin alone would have it read as "Negocios3".
 */
const Counted = ({ count, children }: { count: number; children: ReactNode }) => (
  <>
    {children}{' '}
    <span className="ml-0.5 rounded-full bg-muted px-1.5 py-0.5 text-muted-foreground text-xs tabular-nums">
      {count}
    </span>
  </>
)
