/*
 * Shows one proposal with its content, its facts and a select that changes its state at once. A
 * change goes out through `write`; if it is queued, the page keeps the new state beside the props
 * and shows that one. The badge, the select and the edit action all follow this combined state.
 * Removal runs beside it through `usePageRemoval`, and once it is waiting for the connection the
 * page takes its actions away and locks the select.
 */
import { Head } from '@inertiajs/react'
import { Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { type Proposal, type ProposalDocument, type ProposalRow, proposalStates } from '@/crm/model/proposals'
import { RecordLink } from '@/crm/model/RecordLink'
import { DocumentView } from '@/crm/proposals/DocumentView'
import { TEXT_LOOK } from '@/crm/proposals/textLook'
import { usePageRemoval } from '@/crm/usePageRemoval'
import { formatDateTime, formatMoney } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { Field, NativeSelect } from '@/ui/Field'
import { SafeHtml } from '@/ui/SafeHtml'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The row part adds the names of deal, company, contact and author to the full proposal. A
 * `documento` is shown instead of the written text; with null the page shows
 * `contenido_propuesta`.
 */
type ProposalShowProps = { propuesta: Proposal & ProposalRow; documento: ProposalDocument | null }

export default function ProposalShow({ propuesta, documento }: ProposalShowProps) {
  const { id, titulo, numero_propuesta } = propuesta
  const { busy, run } = useBusy<void>()
  // What waits for the connection shows as if it had arrived, until the server's next word.
  const [waiting, setWaiting] = useState({ of: propuesta, estado: '' })
  // The comparison is by identity: when the server sends a new `propuesta` object, the waiting
  // state lapses without an effect to reset it. Changing 'borrador' to 'enviada' offline shows
  // 'enviada' and hides the edit action, until new props bring their own state. The empty string
  // at the start falls through to the state of the props.
  const estado = (waiting.of === propuesta && waiting.estado) || propuesta.estado

  const setState = async (next: string) => {
    const outcome = await write(
      'PATCH',
      route('crm.propuestas.change-estado', id),
      { estado: next },
      {
        preserveScroll: true,
        queuedAs: { title: `${numero_propuesta}: ${proposalStates.label(next)}` },
      },
    )
    // Remembers the object that the change was made on, which ties the state to these props. Other
    // outcomes store nothing, so the select shows the state of the props again.
    if (outcome.kind === 'queued') setWaiting({ of: propuesta, estado: next })
  }
  // Has a `busy` of its own, apart from that of the state change. The delete action heeds both, so
  // it can't be pressed while either request is running.
  const removal = usePageRemoval(route('crm.propuestas.destroy', id), `la propuesta ${numero_propuesta}`)
  const actions: PageHeaderAction[] = [
    {
      label: 'Eliminar',
      icon: <Trash2 />,
      variant: 'outline',
      disabled: busy || removal.busy,
      onClick: removal.remove,
    },
    ...(estado === 'borrador'
      ? [{ label: 'Editar', icon: <Pencil />, href: route('crm.propuestas.edit', id) }]
      : []),
  ]

  return (
    <AppLayout
      header={
        <PageHeader
          title={titulo}
          subtitle={numero_propuesta}
          backHref={route('crm.propuestas.index')}
          actions={removal.isLeaving ? [] : actions}
        />
      }
    >
      <Head title={titulo} />
      {removal.isLeaving && <Alert>La propuesta se eliminará cuando vuelva la conexión.</Alert>}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
        <Card title="Contenido" className="max-w-3xl">
          {documento ? (
            <DocumentView document={documento} />
          ) : (
            <SafeHtml html={propuesta.contenido_propuesta} className={TEXT_LOOK} />
          )}
        </Card>
        <Card
          title="Información"
          action={<StatusBadge of={proposalStates} value={estado} />}
          className="flex flex-col gap-4"
        >
          <Field label="Estado">
            <NativeSelect
              writesAtOnce
              value={estado}
              disabled={busy || removal.isLeaving}
              options={proposalStates.options}
              onChange={event => {
                // Read before anything asynchronous starts: the select is controlled, and React
                // puts it back to `estado` after the handler, so a later look could find the old
                // state.
                const { value } = event.target
                void run(() => setState(value))
              }}
            />
          </Field>
          <Facts
            facts={[
              ['Valor total', formatMoney(propuesta.valor_total, propuesta.moneda, { empty: '-' })],
              [
                'Negocio',
                propuesta.negocio && (
                  <RecordLink to="deal" id={propuesta.crm_deal_id}>
                    {propuesta.negocio}
                  </RecordLink>
                ),
              ],
              [
                'Cliente',
                propuesta.cliente && (
                  <RecordLink to="empresa" id={propuesta.crm_empresa_id}>
                    {propuesta.cliente}
                  </RecordLink>
                ),
              ],
              [
                'Contacto',
                propuesta.contacto && (
                  <RecordLink to="contacto" id={propuesta.crm_contacto_id}>
                    {propuesta.contacto}
                  </RecordLink>
                ),
              ],
              ['Creada', formatDateTime(propuesta.created_at)],
              ['Por', propuesta.creador],
            ]}
          />
        </Card>
      </div>
    </AppLayout>
  )
}
