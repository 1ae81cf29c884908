/*
 * Shows one proposal to the client: its total value in the side column, then general data,
 * description, content and terms. Unlike quotes and invoices, it has no table of lines and no
 * breakdown of sums, just a single amount. The component only reads its props and passes them to
 * DocumentPage and its parts.
 */
import { Paperclip } from 'lucide-react'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { TextCard } from '@/shell/portal/TextCard'
import { DocumentPage, Pairs } from '@/support/portal/documents/DocumentPage'
import { formatPortalMoney } from '@/support/portal/documents/formatPortalMoney'
import type { PortalProposal } from '@/support/portal/documents/Propuestas.screen'
import { proposalBadge } from '@/support/portal/documents/states'
import { Card } from '@/ui/Card'
import { SafeHtml } from '@/ui/SafeHtml'

/**
 * Short for the optional texts below, which can each be null or absent.
 */
type Text = string | null

type ProposalDetail = PortalProposal & {
  fecha_vencimiento?: Text
  fecha_envio?: Text
  creador?: Text
  deal?: Text
  descripcion?: Text
  /**
   * Treated as HTML and drawn through SafeHtml, unlike the other long texts, which go to TextCard.
   * It must keep going through that component and not be put into the page directly.
   */
  contenido_propuesta?: Text
  terminos_condiciones?: Text
  observaciones?: Text
}

export default function Propuesta({ propuesta: offer }: { propuesta: ProposalDetail }) {
  // Two kinds of gaps are handled differently in the pairs. A missing expiry date or author keeps
  // its label and shows '-', while the sending date and the deal vanish with their labels, because
  // spreading an empty array adds nothing. The as const makes each of these a fixed pair of label
  // and value; without it TypeScript would see a plain array, which Pairs does not accept. An
  // attached file is mentioned but not linked.
  return (
    <DocumentPage
      headTitle={`Propuesta ${offer.numero_propuesta} - Portal de Clientes`}
      back={{ href: route('soporte.cliente.propuestas.index'), text: 'Volver a Mis Propuestas' }}
      number={offer.numero_propuesta}
      title={offer.titulo}
      badge={proposalBadge(offer)}
      side={
        <Card title="Valor Total">
          <p className="font-semibold text-2xl tabular-nums">
            {formatPortalMoney(offer.valor_total, offer.moneda)}
          </p>
          {offer.tiene_archivo && (
            <p className="mt-2 flex items-center gap-1.5 text-muted-foreground">
              <Paperclip className="size-4" aria-hidden />
              Archivo adjunto disponible
            </p>
          )}
        </Card>
      }
    >
      <Card title="Información General">
        <Pairs
          pairs={[
            ['Fecha Creación', offer.fecha_creacion],
            ['Fecha Vencimiento', offer.fecha_vencimiento],
            ...(offer.fecha_envio ? [['Fecha Envío', offer.fecha_envio] as const] : []),
            ['Creado por', offer.creador],
            ...(offer.deal ? [['Negocio Asociado', offer.deal] as const] : []),
          ]}
        />
      </Card>
      <TextCard title="Descripción" text={offer.descripcion} />
      {offer.contenido_propuesta && (
        <Card title="Contenido de la Propuesta">
          <SafeHtml html={offer.contenido_propuesta} />
        </Card>
      )}
      <TextCard title="Términos y Condiciones" text={offer.terminos_condiciones} />
      <TextCard title="Observaciones" text={offer.observaciones} />
    </DocumentPage>
  )
}
Propuesta.layout = SoporteClienteLayout
