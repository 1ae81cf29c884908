/*
 * Shows the details of a contact in cards: how to reach it, its business relation and, if the
 * company has defined some, its custom fields. Stored slugs are turned into names by way of the
 * catalogues in the props, and each value goes through InfoRow, which puts a dash where there is
 * nothing.
 */
import type { ReactNode } from 'react'
import type { ContactPageProps } from '@/crm/contacts/page/contactPage'
import { campoLabel } from '@/crm/model/catalogues'
import { formatDateTime } from '@/lib/format'
import { chatLink, dialLink } from '@/lib/phones'
import { CustomValue } from '@/shell/customFields/CustomValue'
import { Card } from '@/ui/Card'
import { OutsideLink } from '@/ui/OutsideLink'

const LINK = 'break-words text-primary-ink hover:underline'
const GRID = 'grid gap-4 phone:grid-cols-2 lg:grid-cols-3'

/**
 * Needs no state and sends nothing; all of it is worked out anew from the props on each render.
 */
export function ContactInformation(props: ContactPageProps) {
  // The decision role has two sources: first the list from the props, then ROLES by slug. A slug
  // found in neither gives undefined and so a dash, unlike the other catalogues, where the slug
  // itself is shown.
  const { contacto, etapas, subEtapas, tipos, rolesDecision = [], campoLabels, camposCustom = [] } = props
  const { email, telefono, whatsapp, linkedin } = contacto
  // Falls back to the slug, so that a value whose catalogue entry is gone stays readable: with an
  // entry of slug "vip" and nombre "Cliente VIP", "vip" gives "Cliente VIP", while "old" stays
  // "old". No slug gives nothing.
  const named = (entries: readonly { slug: string; nombre: string }[] = [], slug?: string | null) =>
    entries.find(entry => entry.slug === slug)?.nombre ?? slug
  // Values by the id of their field. The cards run through the fields and not the values, so a
  // field without a value still has its row and a value without a field isn't shown. Without
  // valores_custom the map is simply empty.
  const held = new Map(
    contacto.valores_custom?.map(({ crm_campo_custom_id, valor }) => [crm_campo_custom_id, valor]),
  )
  return (
    <>
      <Card title="Datos de contacto">
        <dl className={GRID}>
          <InfoRow label="Email">
            {email && (
              <a href={`mailto:${email}`} className={LINK}>
                {email}
              </a>
            )}
          </InfoRow>
          <InfoRow label="Teléfono">
            {telefono && (
              <a href={dialLink(telefono)} className={LINK}>
                {telefono}
              </a>
            )}
          </InfoRow>
          <InfoRow label="WhatsApp">
            {whatsapp && (
              <a href={chatLink(whatsapp)} target="_blank" rel="noopener noreferrer" className={LINK}>
                {whatsapp}
              </a>
            )}
          </InfoRow>
          <InfoRow label="LinkedIn">{linkedin && <OutsideLink address={linkedin} />}</InfoRow>
          <InfoRow label="Cargo">{contacto.cargo}</InfoRow>
          <InfoRow label="RUT">{contacto.rut}</InfoRow>
        </dl>
      </Card>
      <Card title="Relación comercial">
        <dl className={GRID}>
          {props.usaEmpresasCrm !== false && (
            <InfoRow label="Empresa">{contacto.crm_empresa?.nombre_empresa}</InfoRow>
          )}
          <InfoRow label={campoLabel(campoLabels, 'etapa')}>
            {named(etapas, contacto.etapa) || 'Sin etapa'}
          </InfoRow>
          <InfoRow label={campoLabel(campoLabels, 'sub_etapa')}>
            {named(subEtapas, contacto.sub_etapa)}
          </InfoRow>
          <InfoRow label={campoLabel(campoLabels, 'tipo_contacto')}>
            {named(tipos, contacto.tipo_contacto)}
          </InfoRow>
          <InfoRow label={campoLabel(campoLabels, 'rol_decision')}>
            {rolesDecision.find(({ slug }) => slug === contacto.rol_decision)?.nombre ??
              ROLES[contacto.rol_decision ?? '']}
          </InfoRow>
          <InfoRow label="Asignado a">{contacto.usuario_asignado?.name ?? 'Sin asignar'}</InfoRow>
          <InfoRow label="Último contacto">{formatDateTime(contacto.ultimo_contacto_at, '-')}</InfoRow>
          <InfoRow label="Creado">{formatDateTime(contacto.created_at, '-')}</InfoRow>
        </dl>
      </Card>
      {camposCustom.length > 0 && (
        <Card title="Campos Personalizados">
          <dl className={GRID}>
            {camposCustom.map(campo => (
              <InfoRow key={campo.id} label={campo.nombre}>
                <CustomValue tipo={campo.tipo} value={held.get(campo.id)} />
              </InfoRow>
            ))}
          </dl>
        </Card>
      )}
    </>
  )
}

/** For servers that send no list of their own. */
const ROLES: Record<string, string | undefined> = {
  decisor: 'Decisor',
  influenciador: 'Influenciador',
  usuario: 'Usuario Final',
  gatekeeper: 'Gatekeeper',
  otro: 'Otro',
}

/**
 * Any falsy child becomes the dash, which is why the callers can write email && a link: an empty
 * e-mail passes straight through as empty text. An element always counts as content, even one that
 * draws nothing, so CustomValue has to deal with an absent value by itself.
 */
function InfoRow({ label, children }: { label: string; children?: ReactNode }) {
  // Line breaks in a value are kept, and long words may break so that they don't widen the grid.
  return (
    <div className="min-w-0">
      <dt className="text-muted-foreground text-xs uppercase tracking-wide">{label}</dt>
      <dd className="wrap-anywhere mt-0.5 whitespace-pre-line">{children || '-'}</dd>
    </div>
  )
}
