/*
 * Shows one contact: a head with initial and score, ways to reach them, their place in the CRM,
 * custom fields, notes and dates. Definitions of custom fields and names of labels come in apart
 * from the contact and are joined with its values while rendering. It keeps no state, so new props
 * are all it takes to show a change.
 */
import type { ReactNode } from 'react'
import type { CampoKey, CampoLabels } from '@/crm/model/catalogues'
import { KnownFacts, MailLink, withoutProtocol } from '@/messaging/inbox/KnownFacts'
import type { ClientContact, InboxClientData } from '@/messaging/model/clientData'
import { CustomValue } from '@/messaging/officialInbox/client/CustomValue'
import { Badge } from '@/ui/Badge'
import { OutsideLink } from '@/ui/OutsideLink'

/**
 * The two optional props can be left out, as for a temporary conversation. The custom block then
 * disappears and the labels fall back to the ones below.
 */
type SidebarContactProfileProps = {
  contacto: ClientContact | null
  camposCustom?: InboxClientData['campos_custom']
  campoLabels?: CampoLabels
}

/**
 * Typed by CampoKey, so a key added to that type won't compile until it has a label here.
 */
const LABELS: Record<CampoKey, string> = {
  etapa: 'Etapa',
  sub_etapa: 'Sub-etapa',
  tipo_contacto: 'Tipo de contacto',
  rol_decision: 'Rol de decisión',
}

export function SidebarContactProfile({
  contacto,
  camposCustom = [],
  campoLabels = {},
}: SidebarContactProfileProps) {
  // Callers may pass a contact that is null without checking first; the panel does so for
  // temporary conversations.
  if (!contacto) return null
  const { email, telefono, whatsapp, documento, linkedin, notas, created_at, ultimo_contacto_at } = contacto
  // Empty text comes back as it is, without a border drawn around nothing.
  const outlined = (text: string | null | undefined) =>
    text && <span className="rounded-full border border-border px-2 py-0.5 text-xs">{text}</span>
  // An empty custom label falls back too, which ?? would not do.
  const label = (key: CampoKey) => campoLabels[key] || LABELS[key]
  // Joins a field's definition with the contact's value by the definition's id. A field with no
  // value gives undefined, which CustomValue shows as a dash, so each defined field keeps its row.
  const customValue = (id: number) =>
    contacto.valores_custom?.find(({ crm_campo_custom_id }) => crm_campo_custom_id === id)?.valor
  // The WhatsApp number is left out when it equals the phone number. The two are compared as text,
  // so the same number with different spacing shows twice.
  return (
    <div className="flex flex-col gap-3">
      <Head contacto={contacto} />
      <KnownFacts
        facts={[
          ['Email', email && <MailLink address={email} />],
          ['Teléfono', telefono && <span className="font-mono">{telefono}</span>],
          ['WhatsApp', whatsapp && whatsapp !== telefono && <span className="font-mono">{whatsapp}</span>],
          ['Documento', documento],
          ['LinkedIn', linkedin && <OutsideLink address={linkedin}>{withoutProtocol(linkedin)}</OutsideLink>],
        ]}
      />
      <KnownFacts
        facts={[
          [label('etapa'), outlined(contacto.etapa)],
          [label('sub_etapa'), outlined(contacto.sub_etapa)],
          [label('tipo_contacto'), contacto.tipo_contacto],
          [label('rol_decision'), contacto.rol_decision],
        ]}
      />
      {camposCustom.length > 0 && (
        <Block title="Campos personalizados">
          <KnownFacts
            facts={camposCustom.map(({ id, nombre, tipo }) => [
              nombre,
              <CustomValue key={id} tipo={tipo} valor={customValue(id)} />,
            ])}
          />
        </Block>
      )}
      {notas && (
        <Block title="Notas del contacto">
          <p className="wrap-anywhere whitespace-pre-line">{notas}</p>
        </Block>
      )}
      {(created_at || ultimo_contacto_at) && (
        <p className="flex flex-wrap gap-x-4 text-muted-foreground text-xs">
          {created_at && <span>Desde: {created_at}</span>}
          {ultimo_contacto_at && <span>Último contacto: {ultimo_contacto_at}</span>}
        </p>
      )}
    </div>
  )
}

/**
 * The initial comes from the trimmed name: ' ana' gives 'A', and a missing or blank name gives
 * '?'. The score shows only above zero; Number turns null into 0 and text that is no number into
 * NaN, and neither passes the test.
 */
function Head({ contacto: { nombre, cargo, es_principal, score } }: { contacto: ClientContact }) {
  return (
    <div className="flex items-start gap-3">
      <span
        aria-hidden
        className="flex size-10 shrink-0 items-center justify-center rounded-full bg-primary-soft font-semibold text-base text-primary-ink"
      >
        {nombre?.trim().charAt(0).toUpperCase() || '?'}
      </span>
      <div className="min-w-0 flex-1">
        <p className="wrap-anywhere font-semibold">{nombre}</p>
        {cargo && <p className="wrap-anywhere text-muted-foreground">{cargo}</p>}
        {es_principal && (
          <Badge tone="primary" className="mt-1">
            Contacto principal
          </Badge>
        )}
      </div>
      {Number(score) > 0 && (
        <p className="text-center">
          <span className="block font-semibold text-base tabular-nums">{score}</span>
          <span className="text-muted-foreground text-xs">Score</span>
        </p>
      )}
    </div>
  )
}

/**
 * Gives custom fields and notes the same small heading. The caller decides whether there is
 * anything to show, since the heading appears even over empty content.
 */
const Block = ({ title, children }: { title: string; children: ReactNode }) => (
  <div>
    <h4 className="mb-1.5 font-medium text-muted-foreground text-xs">{title}</h4>
    {children}
  </div>
)
