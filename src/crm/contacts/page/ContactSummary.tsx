/*
 * Gives the first view of a contact: who it is and how to reach it, four figures, and its
 * activities and tasks. The figures are worked out on each render from the deals and purchases
 * that came with the contact, while the two cards at the bottom are given only the contact's type
 * and id.
 */
import { Building2, Mail, MessageCircle, Phone } from 'lucide-react'
import type { ReactNode } from 'react'
import { ActividadesCard } from '@/crm/activities/ActividadesCard'
import { TareasCard } from '@/crm/activities/TareasCard'
import { CatalogueBadge } from '@/crm/contacts/CatalogueBadge'
import type { ContactPageProps } from '@/crm/contacts/page/contactPage'
import { daysSinceContact, dealsTotal, purchasesTotal } from '@/crm/contacts/page/figures'
import { RecordLink } from '@/crm/model/RecordLink'
import { initialsOf } from '@/lib/people'
import { chatLink, dialLink } from '@/lib/phones'

/**
 * The whole props go on to Identity, which needs the catalogues for its badges besides the
 * contact.
 */
export function ContactSummary(props: ContactPageProps) {
  const { contacto } = props
  // Absent lists count as empty, so the sums and the number of deals won have something to work
  // on.
  const { id, deals = [], contacto_productos: purchases = [] } = contacto
  // May be absent, which shows as a dash. Zero days is a real figure and stays 0, because the dash
  // is chosen with ?? and not with ||.
  const days = daysSinceContact(contacto)
  return (
    <>
      <Identity {...props} />
      <dl className="grid grid-cols-2 gap-3 phone:grid-cols-4">
        <Figure label="Valor en negocios">{dealsTotal(deals)}</Figure>
        <Figure label="Negocios ganados">{deals.filter(({ etapa }) => etapa === 'ganado').length}</Figure>
        <Figure label="Días sin contacto">{days ?? '-'}</Figure>
        <Figure label="Total en productos">{purchasesTotal(purchases)}</Figure>
      </dl>
      <div className="grid items-start gap-4 *:min-w-0 phone:grid-cols-[minmax(0,3fr)_minmax(0,2fr)]">
        <ActividadesCard entityType="contacto" entityId={id} />
        <TareasCard entityType="contacto" entityId={id} />
      </div>
    </>
  )
}

/**
 * The label comes first in the markup, as a definition list wants it, and the reversed column puts
 * the value above it. In a reversed column justify-end packs towards the top, so the values line
 * up even if a neighbouring label wraps.
 */
function Figure({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="card flex flex-col-reverse justify-end p-3">
      <dt className="text-muted-foreground text-xs">{label}</dt>
      <dd className="wrap-anywhere font-semibold text-lg tabular-nums">{children}</dd>
    </div>
  )
}

/**
 * The remark on the main contact belongs to the company's line: without a company, or with
 * companies switched off, neither is shown.
 */
function Identity({ contacto, etapas, subEtapas, tipos, usaEmpresasCrm = true }: ContactPageProps) {
  const { crm_empresa: company, email, telefono, whatsapp } = contacto
  // The company's name may take the full width less 1.375rem, which is the icon's 1rem plus the
  // gap of 0.375rem. That keeps a long name on the icon's line, cut short, where it would
  // otherwise wrap below it.
  return (
    <section className="card flex flex-wrap items-center gap-x-4 gap-y-3 p-4">
      <span
        aria-hidden
        className="inline-flex size-14 shrink-0 items-center justify-center rounded-full bg-primary-soft font-semibold text-lg text-primary-ink"
      >
        {initialsOf(contacto)}
      </span>
      <div className="flex min-w-0 flex-1 basis-56 flex-col gap-1.5">
        {contacto.cargo && <p>{contacto.cargo}</p>}
        {usaEmpresasCrm && company && (
          <p className="flex flex-wrap items-center gap-1.5 text-muted-foreground">
            <Building2 className="size-4 shrink-0" aria-hidden />
            <span className="max-w-[calc(100%-1.375rem)] truncate">
              <RecordLink to="empresa" id={company.id}>
                {company.nombre_empresa}
              </RecordLink>
            </span>
            {contacto.es_principal && (
              <span className="shrink-0">
                <span className="max-phone:hidden">· </span>Contacto principal
              </span>
            )}
          </p>
        )}
        <div className="flex flex-wrap gap-1.5">
          <CatalogueBadge of={etapas} value={contacto.etapa} look="filled" empty="Sin etapa" />
          <CatalogueBadge of={subEtapas} value={contacto.sub_etapa} look="outlined" />
          <CatalogueBadge of={tipos} value={contacto.tipo_contacto} look="tinted" />
        </div>
      </div>
      <div className="flex min-w-0 flex-col gap-1 max-phone:basis-full">
        {telefono && (
          <Reach href={dialLink(telefono)} icon={<Phone />}>
            {telefono}
          </Reach>
        )}
        {whatsapp && (
          <Reach href={chatLink(whatsapp)} icon={<MessageCircle />} isOutside>
            {whatsapp}
          </Reach>
        )}
        {email && (
          <Reach href={`mailto:${email}`} icon={<Mail />}>
            {email}
          </Reach>
        )}
      </div>
    </section>
  )
}

/**
 * children has to be plain text, since it is cut off with an ellipsis when too long.
 */
type ReachProps = { href: string; icon: ReactNode; isOutside?: boolean; children: string }

/**
 * Only chat links pass isOutside and open a new tab; dialling and mail stay in this one. Where it
 * is left out, spreading undefined adds no attributes.
 */
const Reach = ({ href, icon, isOutside, children }: ReachProps) => (
  <a
    href={href}
    className="flex items-center gap-2 rounded-sm text-primary-ink hover:underline max-phone:min-h-11 [&>svg]:size-4 [&>svg]:shrink-0"
    {...(isOutside && { target: '_blank', rel: 'noopener noreferrer' })}
  >
    {icon}
    <span className="truncate">{children}</span>
  </a>
)
