/*
 * Shows the contact, company and deals held in the CRM context, or offers to create the contact
 * when that context has none. After a creation, the new contact is written onto the conversation
 * in the store and the conversation's messages are loaded again. The panel leaves its empty branch
 * only when the contexto prop brings a contacto, so the reload matters as much as the local
 * change. Folding is local state and ends with the component.
 */
import { UserPlus } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { formatMoney } from '@/lib/format'
import { fullName } from '@/lib/people'
import { useGatewayStore } from '@/messaging/gateway/state/useGateway'
import { CreateCrmContactModal } from '@/messaging/gateway/tools/CreateCrmContactModal'
import { KnownFacts, MailLink } from '@/messaging/inbox/KnownFacts'
import type { GatewayConversation, GatewayCrmContext } from '@/messaging/model/gateway'
import { Button } from '@/ui/Button'
import { FoldingSection } from '@/ui/FoldingSection'

type CRMPanelProps = { conversacion: GatewayConversation; contexto: GatewayCrmContext | null }

/** What the CRM knows of whoever writes. */
export function CRMPanel({ conversacion, contexto }: CRMPanelProps) {
  const store = useGatewayStore()
  // Holds the titles of folded sections, not of open ones, so each section starts expanded without
  // being listed.
  const [shut, setShut] = useState<readonly string[]>([])
  const [isCreating, setCreating] = useState(false)
  // The title doubles as the section's identity in shut, so two sections with one title would fold
  // together. Folding "Empresa" turns [] into ['Empresa']; toggling it again filters it back to
  // [].
  const section = (title: string, content: ReactNode) => (
    <CrmSection
      title={title}
      isExpanded={!shut.includes(title)}
      onToggle={() => setShut(shut.includes(title) ? shut.filter(one => one !== title) : [...shut, title])}
    >
      {content}
    </CrmSection>
  )
  if (!contexto?.contacto) {
    return (
      <div className="card flex flex-col items-start gap-2 px-4 py-3">
        <p className="text-muted-foreground">Este contacto aún no está en el CRM.</p>
        <Button variant="outline" onClick={() => setCreating(true)}>
          <UserPlus /> Crear contacto
        </Button>
        <CreateCrmContactModal
          conversacion={conversacion}
          isOpen={isCreating}
          onClose={() => setCreating(false)}
          onContactoCreado={contact => {
            // The conversation gets its contact at once from the answer, without waiting for the
            // reload that follows.
            store.cambiar(conversacion.id, { crm_contacto: { id: contact.id, nombre: fullName(contact) } })
            // Its company and deals come with the conversation.
            void store.cargarMensajes(conversacion.id)
          }}
        />
      </div>
    )
  }
  // The default covers a context without negocios, which then reads as no deals. Within a deal, an
  // empty stage or a missing or zero valor is filtered out, so no stray separator is left, and a
  // deal without a currency is formatted as CLP.
  const { contacto, empresa, negocios = [] } = contexto
  return (
    <>
      {section(
        'Contacto',
        <KnownFacts
          facts={[
            ['Nombre', contacto.nombre],
            ['Cargo', contacto.cargo],
            ['Teléfono', contacto.telefono],
            ['Email', contacto.email && <MailLink address={contacto.email} />],
            ['Etapa', contacto.etapa],
          ]}
        />,
      )}
      {empresa &&
        section(
          'Empresa',
          <KnownFacts
            facts={[
              ['Nombre', empresa.nombre],
              ['RUT', empresa.rut],
              ['Teléfono', empresa.telefono],
              ['Email', empresa.email && <MailLink address={empresa.email} />],
            ]}
          />,
        )}
      {section(
        'Negocios',
        negocios.length === 0 ? (
          <p className="text-muted-foreground">Sin negocios</p>
        ) : (
          <ul className="flex flex-col gap-2">
            {negocios.map(({ id, titulo, etapa, valor, moneda }) => (
              <li key={id}>
                <span className="block font-medium">{titulo}</span>
                <span className="text-muted-foreground text-xs">
                  {[etapa, valor && formatMoney(valor, moneda || 'CLP')].filter(Boolean).join(' · ')}
                </span>
              </li>
            ))}
          </ul>
        ),
      )}
    </>
  )
}

type CrmSectionProps = { title: string; isExpanded: boolean; onToggle: () => void; children: ReactNode }

/**
 * The parent can only flip a section, so a report that repeats the current state must be dropped,
 * or it would fold what should stay open. Children are mounted only while expanded and lose any
 * state of their own when folded.
 */
export function CrmSection({ title, isExpanded, onToggle, children }: CrmSectionProps) {
  return (
    <FoldingSection
      title={title}
      open={isExpanded}
      onOpenChange={isOpen => isOpen !== isExpanded && onToggle()}
      className="p-3!"
    >
      {isExpanded && children}
    </FoldingSection>
  )
}
