/*
 * Shows one company as a header with actions and a row of tabs, one of which is rendered at a
 * time. The data comes in as props, and missing lists count as empty. Which tab is open is held by
 * useTabInAddress, while the dialog and the link it yields are local state. Asking the customer
 * for data runs from the header button to the dialog, whose onCreated hands back an address that
 * the alert then shows and lets the user copy again.
 */
import { Head } from '@inertiajs/react'
import { Building2, Copy, Pencil, Send } from 'lucide-react'
import { useState } from 'react'
import { EstadoEmpresaBadge } from '@/crm/companies/badges'
import { CompanyLinkDialog } from '@/crm/companies/CompanyLinkDialog'
import { copy, copyAndSay } from '@/crm/companies/copyAndSay'
import { AccountTab } from '@/crm/companies/page/AccountTab'
import { ContactsTab } from '@/crm/companies/page/ContactsTab'
import { DealsTab } from '@/crm/companies/page/DealsTab'
import { InfoTab } from '@/crm/companies/page/InfoTab'
import { InvoicesTab } from '@/crm/companies/page/InvoicesTab'
import { PortalUsersTab } from '@/crm/companies/page/PortalUsersTab'
import type { CompanyAccount, CompanyPortalUser, CompanyWithAll } from '@/crm/model/companyPage'
import { tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { useTabInAddress } from '@/shell/lists/useInAddress'
import { PageHeader } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { TabList } from '@/ui/Tabs'

/**
 * Shared by the alert and by the toast of its copy button, so both say the same.
 */
const COPIED = 'Enlace copiado'

export type PortalRoleChoice = { id: number; nombre: string }

/**
 * Whatever is optional here may be absent: the two lists then become empty ones, and the account
 * reaches its tab as it is, where null and undefined show the empty state.
 */
type CrmCompanyShowProps = {
  empresa: CompanyWithAll
  cuentaCorriente?: CompanyAccount | null
  usuariosPortal?: CompanyPortalUser[]
  rolesPortal?: PortalRoleChoice[]
}

export default function CrmCompanyShow(props: CrmCompanyShowProps) {
  // The key remounts the page when the id changes. Without it, a link made for one company would
  // still be on show after moving to another, and an open dialog would stay open.
  return <CompanyPage key={props.empresa.id} {...props} />
}

function CompanyPage({
  empresa,
  cuentaCorriente,
  usuariosPortal = [],
  rolesPortal = [],
}: CrmCompanyShowProps) {
  // Relations that did not come along count as empty, so the counts and tables below need no
  // checks. The contacts serve two tabs: their own and the one of the portal users.
  const { nombre_empresa, contactos = [], deals = [], facturaciones = [] } = empresa
  // The customer may be sending its data right now.
  useTenantEntityRealtime('CrmEmpresa', tenantId(useUser()))
  const [isSending, setSending] = useState(false)
  // Undefined until the dialog creates a link. It lives only in this component, so a remount loses
  // it.
  const [link, setLink] = useState<{ address: string; isCopied: boolean }>()
  // The order here is the order on screen. A tab without a count shows its bare label, while a
  // count of zero is still written: no contacts gives "Contactos (0)", three give "Contactos (3)".
  const tabs = [
    { value: 'info', label: 'Información' },
    { value: 'contactos', label: 'Contactos', count: contactos.length },
    { value: 'deals', label: 'Oportunidades', count: deals.length },
    { value: 'cuenta_corriente', label: 'Cuenta Corriente' },
    { value: 'facturaciones', label: 'Facturaciones', count: facturaciones.length },
    { value: 'usuarios_portal', label: 'Usuarios Portal', count: usuariosPortal.length },
  ]
  // Each value in tabs needs its own comparison further down; one without it would leave the space
  // under the bar blank.
  const [tab, setTab] = useTabInAddress(tabs)
  return (
    <AppLayout
      header={
        <PageHeader
          title={nombre_empresa}
          icon={<Building2 />}
          badge={<EstadoEmpresaBadge estado={empresa.estado} label={empresa.nombre_estado ?? undefined} />}
          backHref={route('crm.empresas.index')}
          actions={[
            {
              label: 'Pedir datos al cliente',
              icon: <Send />,
              onClick: () => setSending(true),
              variant: 'outline',
            },
            { label: 'Editar', icon: <Pencil />, href: route('crm.empresas.edit', empresa.id) },
          ]}
        />
      }
    >
      <Head title={nombre_empresa} />
      {link && (
        <Alert tone="success">
          <p>
            {link.isCopied && `${COPIED}. `}El cliente puede completar sus datos con este enlace, una sola
            vez:
          </p>
          <p className="mt-1.5 flex flex-wrap items-center gap-2">
            <span className="select-all break-all font-medium">{link.address}</span>
            <Button variant="outline" size="small" onClick={() => copyAndSay(link.address, COPIED)}>
              <Copy /> Copiar
            </Button>
          </p>
        </Alert>
      )}
      <div className="overflow-x-auto border-border border-b">
        <TabList
          className="w-max"
          value={tab}
          onChange={setTab}
          items={tabs.map(({ value, label, count }) => ({
            value,
            label: count === undefined ? label : `${label} (${count})`,
          }))}
        />
      </div>
      {tab === 'info' && <InfoTab company={empresa} />}
      {tab === 'contactos' && <ContactsTab contacts={contactos} />}
      {tab === 'deals' && <DealsTab companyId={empresa.id} deals={deals} />}
      {tab === 'cuenta_corriente' && <AccountTab account={cuentaCorriente} />}
      {tab === 'facturaciones' && <InvoicesTab invoices={facturaciones} />}
      {tab === 'usuarios_portal' && (
        <PortalUsersTab
          companyId={empresa.id}
          users={usuariosPortal}
          roles={rolesPortal}
          contacts={contactos}
        />
      )}
      <CompanyLinkDialog
        company={empresa}
        open={isSending}
        onClose={() => setSending(false)}
        onCreated={address => {
          // The address goes on screen before the copy is tried, so it can be selected by hand if
          // the clipboard refuses. The second call only corrects isCopied. A refused copy resolves
          // to false instead of rejecting, so the alert then stays without its "copied" words.
          setLink({ address, isCopied: false })
          // It is said beside the link: one more message above would cover it.
          void copy(address).then(isCopied => setLink({ address, isCopied }))
        }}
      />
    </AppLayout>
  )
}
