/*
 * Renders the page of a single merchant: its details and serials in one column, its contacts and
 * incidents in the other. The component works out which header actions the user gets, then passes
 * each list through Rows, which draws either the rows or a sentence for the empty case. A single
 * dialog state decides whether the serial or the contact dialog is open, and both get the merchant
 * code to work with. Incidents come paged, so their heading shows the total while the body holds
 * the current page; serials and contacts are counted from the arrays themselves.
 */
import { Head, Link } from '@inertiajs/react'
import { CopyPlus, Plus, Store } from 'lucide-react'
import { useState } from 'react'
import { formatDateTime, formatPesos } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { ContactDialog } from '@/servicedesk/merchants/ContactDialog'
import { ContactoAccionesRapidas } from '@/servicedesk/merchants/ContactoAccionesRapidas'
import { SerialDialog } from '@/servicedesk/merchants/SerialDialog'
import { useServicePointCopy } from '@/servicedesk/merchants/useServicePointCopy'
import { ValidationBadge } from '@/servicedesk/merchants/ValidationBadge'
import { joined } from '@/servicedesk/model/address'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import type { MerchantContactRecord, MerchantRecord } from '@/servicedesk/model/merchant'
import { getEstadoBadgeClass, getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

/**
 * Everything beyond id and serie may be absent: SerialRow reads a missing retirada as still at the
 * merchant's and a missing valorizado as no amount.
 */
type Serial = { id: number; serie: string; ddll?: string | null; valorizado?: number; retirada?: boolean }
type IncidentRow = Pick<IncidentRecord, 'id' | 'incidente' | 'estado' | 'created_at'>

type ComercioShowProps = {
  comercio: MerchantRecord
  series?: Serial[]
  incidentes: LinkedData<IncidentRow>
}

/** One merchant: whom to call, its terminals, what was done there. */
export default function ComercioShow({ comercio, series = [], incidentes }: ComercioShowProps) {
  // The record may come without contactos; the empty default keeps the count at 0 and lets map
  // run.
  const { codigo_comercio, contactos = [] } = comercio
  const user = useUser()
  // Undefined means that no dialog is open. Because one value names the open dialog, the two can't
  // be open together.
  const [dialog, setDialog] = useState<'serial' | 'contact'>()
  const { copy, busy } = useServicePointCopy(codigo_comercio)
  const close = () => setDialog(undefined)
  // False without the permission, otherwise whatever routeIfKnown gives, so the one truthiness
  // test further down covers both the missing right and the missing route.
  const createHref =
    can(user, 'crear incidentes') && routeIfKnown('qpl.incidentes.create', { comercio: codigo_comercio })
  const actions: PageHeaderAction[] = []
  // Pushed first, so it stands before Nuevo Incidente. While busy the action stays listed but
  // disabled, which keeps a second click from starting another copy.
  if (copy) {
    actions.push({
      label: busy ? 'Preparando...' : 'Copiar a punto de servicio',
      icon: <CopyPlus />,
      onClick: copy,
      disabled: busy,
      variant: 'outline',
    })
  }
  if (createHref) actions.push({ label: 'Nuevo Incidente', icon: <Plus />, href: createHref })

  return (
    <AppLayout
      header={
        <PageHeader
          title={comercio.nombre_fantasia}
          subtitle={codigo_comercio}
          icon={<Store />}
          backHref={route('qpl.comercios.index')}
          actions={actions}
        />
      }
    >
      <Head title={comercio.nombre_fantasia} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <div className="flex min-w-0 flex-col gap-4">
          <Card title="Comercio">
            <Facts
              facts={[
                ['Código', codigo_comercio],
                ['Razón social', comercio.razon_social],
                ['RUT', comercio.rut],
                ['Categoría', comercio.categoria],
                ['Dirección', addressOf(comercio)],
                ['Comuna', comercio.comuna],
                ['Región', comercio.region],
              ]}
            />
          </Card>
          <Card
            title={`Series (${series.length})`}
            action={<AddButton onClick={() => setDialog('serial')}>Agregar serie</AddButton>}
          >
            <Rows empty="Este comercio no tiene series registradas">
              {series.map(serial => (
                <SerialRow key={serial.id} {...serial} />
              ))}
            </Rows>
          </Card>
        </div>
        <div className="flex min-w-0 flex-col gap-4">
          <Card
            title={`Contactos (${contactos.length})`}
            action={
              can(user, 'ver contactos de comercios') && (
                <AddButton onClick={() => setDialog('contact')}>Agregar contacto</AddButton>
              )
            }
          >
            <Rows empty="Este comercio no tiene contactos">
              {contactos.map(contacto => (
                <ContactRow
                  key={contacto.id}
                  contacto={contacto}
                  href={
                    can(user, 'ver contactos de comercios')
                      ? route('qpl.contactos.show', contacto.id)
                      : undefined
                  }
                />
              ))}
            </Rows>
          </Card>
          <Card title={`Incidentes (${incidentes.total})`} className="flex flex-col gap-3">
            <Rows empty="Este comercio no tiene incidentes">
              {incidentes.data.map(incident => (
                <IncidentLine key={incident.id} {...incident} />
              ))}
            </Rows>
            <LinkPager data={incidentes} />
          </Card>
        </div>
      </div>
      <SerialDialog open={dialog === 'serial'} onClose={close} codigo_comercio={codigo_comercio} />
      <ContactDialog open={dialog === 'contact'} onClose={close} codigo_comercio={codigo_comercio} />
    </AppLayout>
  )
}

/**
 * Builds the address from its parts when there is a street, otherwise falls back on dir_concat.
 * The inner join puts a space between street and number, the outer one adds local with the default
 * separator: direccion 'Prat' and numero '120' make 'Prat 120' before local is added. A number or
 * local without a street isn't used.
 */
const addressOf = ({ direccion, numero, local, dir_concat }: MerchantRecord) =>
  direccion ? joined([joined([direccion, numero], ' '), local]) : dir_concat

function AddButton({ onClick, children }: { onClick: () => void; children: string }) {
  return (
    <Button variant="outline" size="small" onClick={onClick}>
      <Plus aria-hidden />
      {children}
    </Button>
  )
}

/**
 * Expects an array, as map returns it: its length tells an empty list from a filled one. The
 * message replaces the ul altogether, so no empty list element is rendered.
 */
function Rows({ empty, children }: { empty: string; children: React.ReactNode[] }) {
  if (children.length === 0) return <p className="py-2 text-center text-muted-foreground">{empty}</p>
  return <ul className="-my-2.5 divide-y divide-border">{children}</ul>
}

/**
 * Shared by the contact, serial and incident rows. Its vertical padding of 2.5 equals the negative
 * margin on the ul in Rows, which cancels it above the first row and below the last, so change the
 * two together.
 */
const ROW = 'flex flex-wrap items-center justify-between gap-x-3 gap-y-2 py-2.5'

/**
 * Without href the name is plain text; the page leaves it out for users who may not see contacts.
 */
type ContactRowProps = { contacto: MerchantContactRecord; href?: string }

function ContactRow({ contacto, href }: ContactRowProps) {
  // The record and its name field are both called contacto. Renaming the field to name leaves
  // contacto free for the whole record, which the quick actions need. The second line prefers
  // telefono, then whatsapp, so a contact with only a WhatsApp number still shows a number.
  const { contacto: name, cargo, telefono, whatsapp, validacion } = contacto
  return (
    <li className={ROW}>
      <div className="min-w-0">
        <p className="flex flex-wrap items-center gap-2 font-medium">
          {href ? (
            <Link href={href} className="wrap-anywhere rounded-sm hover:text-primary-ink">
              {name}
            </Link>
          ) : (
            <span className="wrap-anywhere">{name}</span>
          )}
          <ValidationBadge value={validacion} />
        </p>
        <p className="wrap-anywhere text-muted-foreground">
          {joined([cargo, telefono || whatsapp || 'Sin teléfono'], ' · ')}
        </p>
      </div>
      <ContactoAccionesRapidas contacto={contacto} />
    </li>
  )
}

/**
 * An amount of 0 reaches formatPesos as null, just like a missing one, while 15000 passes
 * unchanged.
 */
function SerialRow({ serie, ddll, valorizado, retirada }: Serial) {
  return (
    <li className={ROW}>
      <div className="min-w-0">
        <p className="wrap-anywhere font-medium tabular-nums">{serie}</p>
        {ddll && <p className="wrap-anywhere text-muted-foreground text-xs">{ddll}</p>}
      </div>
      <div className="flex items-center gap-3">
        <span className="text-muted-foreground tabular-nums">{formatPesos(valorizado || null)}</span>
        <Badge tone={retirada ? 'neutral' : 'success'}>{retirada ? 'Retirada' : 'En el comercio'}</Badge>
      </div>
    </li>
  )
}

function IncidentLine({ id, incidente, estado, created_at }: IncidentRow) {
  // When the route can't be resolved the row still shows the incident, only without a link.
  const href = routeIfKnown('qpl.incidentes.show', { incidente: id })
  return (
    <li className={ROW}>
      <div className="min-w-0">
        {href ? (
          <Link href={href} className="rounded-sm font-medium text-primary-ink hover:underline">
            {incidente}
          </Link>
        ) : (
          <span className="font-medium">{incidente}</span>
        )}
        <p className="text-muted-foreground text-xs">{formatDateTime(created_at)}</p>
      </div>
      <Badge look={getEstadoBadgeClass(estado)}>{getEstadoLabel(estado)}</Badge>
    </li>
  )
}
