/*
 * Shows one deal with its facts, activities, tasks and proposals, and lets the user change its
 * stage or delete it. The deal sent by the server first passes through useStageMoves, and the page
 * draws the result. Stage changes run under a busy flag that also blocks deletion. Once the deal
 * is waiting to be deleted, the header's actions disappear and the stage is locked. Permissions
 * and known routes decide which further documents can be started from here.
 */
import { Head } from '@inertiajs/react'
import { Calculator, FileSignature, Pencil, Trash2 } from 'lucide-react'
import { ActividadesCard } from '@/crm/activities/ActividadesCard'
import { TareasCard } from '@/crm/activities/TareasCard'
import { ProposalsCard } from '@/crm/deals/ProposalsCard'
import { useStageMoves } from '@/crm/deals/useStageMoves'
import { type DealRow, stageChoices } from '@/crm/model/deals'
import type { Proposal } from '@/crm/model/proposals'
import { RecordLink } from '@/crm/model/RecordLink'
import { usePageRemoval } from '@/crm/usePageRemoval'
import { formatDate, formatDay, formatMoney } from '@/lib/format'
import { fullName } from '@/lib/people'
import { routeIfKnown } from '@/lib/routes'
import { can, tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Alert } from '@/ui/Alert'
import { Avatar } from '@/ui/Avatar'
import { Card } from '@/ui/Card'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { Facts } from '@/ui/Facts'
import { Field, NativeSelect } from '@/ui/Field'
import { StatusBadge } from '@/ui/StatusBadge'
import { defineVocabulary } from '@/ui/vocabulary'

/**
 * The keys are the values that etapa is looked up by, so a new stage needs an entry here for its
 * label and tone.
 */
const STAGES = defineVocabulary({
  prospecto: { label: 'Prospecto', tone: 'neutral' },
  calificado: { label: 'Calificado', tone: 'primary' },
  propuesta: { label: 'Propuesta', tone: 'warning' },
  negociacion: { label: 'Negociación', tone: 'info' },
  ganado: { label: 'Ganado', tone: 'success' },
  perdido: { label: 'Perdido', tone: 'error' },
})

type CrmDealShowProps = {
  deal: DealRow
  /** Since when it is in its stage. */
  desde: string | null
  /**
   * The proposals come without their content, and the type keeps code on this page from reading
   * it.
   */
  propuestas: Omit<Proposal, 'contenido_propuesta'>[]
}

export default function CrmDealShow({ deal: sent, desde, propuestas }: CrmDealShowProps) {
  const user = useUser()
  const { isOnline } = useOnlineStatus()
  // Hooks have to run in the same order on every render, so this call stands outside any
  // condition.
  useTenantEntityRealtime('CrmDeal', tenantId(user))
  // The hook gets the deal as sent; shown gives the version to draw, and move changes its stage.
  const { shown, move } = useStageMoves(sent)
  const { busy, run } = useBusy<unknown>()
  // Everything below reads this deal and not the one sent, so that title, stage and facts come
  // from the same version.
  const deal = shown(sent)
  const { id, titulo } = deal
  const mayPropose = can(user, 'ver crm propuestas')
  // Undefined when the permission or the route is lacking. This drops the header button, and
  // ProposalsCard receives the same undefined address.
  const proposal = mayPropose ? routeIfKnown('crm.propuestas.create', { deal_id: id }) : undefined
  const budget = can(user, 'gestionar presupuestos')
    ? routeIfKnown('finanzas.presupuestos.create', { deal_id: id })
    : undefined

  const removal = usePageRemoval(route('crm.deals.destroy', id), `el negocio ${titulo}`)
  // Keeps the type as the literal 'outline'. In the spread arrays below it could otherwise widen
  // to string, which wouldn't fit a variant.
  const outline = 'outline' as const
  // Edit and delete are there for everyone who sees the page; the last two depend on their
  // addresses. When both exist, the proposal is outlined and only the budget keeps the default
  // look, so one button stands out. With the proposal alone, it takes that look itself.
  const actions: PageHeaderAction[] = [
    { label: 'Editar', icon: <Pencil />, href: route('crm.deals.edit', id), variant: outline },
    {
      label: 'Eliminar',
      icon: <Trash2 />,
      variant: outline,
      disabled: busy || removal.busy,
      onClick: removal.remove,
    },
    ...(proposal
      ? [
          {
            label: 'Nueva Propuesta',
            icon: <FileSignature />,
            href: proposal,
            variant: budget ? outline : undefined,
          },
        ]
      : []),
    // It leads on to the invoice.
    ...(budget ? [{ label: 'Nuevo Presupuesto', icon: <Calculator />, href: budget }] : []),
  ]

  // While the deletion waits, the actions give way to an alert. The deal itself stays readable.
  return (
    <AppLayout
      header={
        <PageHeader
          title={titulo}
          subtitle={deal.crm_empresa?.nombre_empresa}
          badge={!isOnline && <ConnectionBadge isOnline={false} />}
          backHref={route('crm.deals.index')}
          actions={removal.isLeaving ? [] : actions}
        />
      }
    >
      <Head title={titulo} />
      {removal.isLeaving && <Alert>El negocio se eliminará cuando vuelva la conexión.</Alert>}
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_22rem]">
        <div className="flex min-w-0 flex-col gap-4 max-lg:contents">
          <Card
            title="Información del Negocio"
            action={<StatusBadge of={STAGES} value={deal.etapa} />}
            className="flex flex-col gap-4"
          >
            <Field label="Etapa" hint={desde && `En esta etapa desde el ${formatDate(desde)}`}>
              <NativeSelect
                writesAtOnce
                value={deal.etapa}
                disabled={busy || removal.isLeaving}
                className="max-w-64"
                options={stageChoices(deal.etapa)}
                onChange={event => {
                  // The value is taken from the event before the work is handed to run, so the
                  // move doesn't depend on the select's later state.
                  const { value } = event.target
                  // Running the move through run sets busy, which disables this select and the
                  // delete button. The void marks the promise as deliberately not awaited.
                  void run(() => move(deal, value))
                }}
              />
            </Field>
            {deal.descripcion && <p className="wrap-anywhere whitespace-pre-line">{deal.descripcion}</p>}
            <Facts facts={factsOf(deal)} />
          </Card>
          <div className="max-lg:order-last">
            <ActividadesCard entityType="deal" entityId={id} />
          </div>
        </div>
        <div className="flex min-w-0 flex-col gap-4 max-lg:contents">
          <TareasCard entityType="deal" entityId={id} />
          {mayPropose && <ProposalsCard deal={id} proposals={propuestas} createHref={proposal} />}
        </div>
      </div>
    </AppLayout>
  )
}

/**
 * Gives pairs of label and value in display order. A missing company, contact or owner yields an
 * empty value while its label stays in the list. "as const" keeps each pair a tuple instead of a
 * loose array.
 */
const factsOf = (deal: DealRow) => {
  const { crm_empresa: company, crm_contacto: contact, asignado: owner } = deal
  return [
    ['Valor estimado', formatMoney(deal.valor_estimado, deal.moneda, { empty: '-' })],
    ['Cierre estimado', formatDay(deal.fecha_cierre_estimada, '-')],
    [
      'Empresa',
      company && (
        <RecordLink to="empresa" id={company.id}>
          {company.nombre_empresa}
        </RecordLink>
      ),
    ],
    [
      'Contacto',
      contact && (
        <RecordLink to="contacto" id={contact.id}>
          {fullName(contact)}
        </RecordLink>
      ),
    ],
    [
      'Responsable',
      owner && (
        <span className="-my-1.5 flex items-center gap-2">
          <Avatar name={owner.name} />
          {owner.name}
        </span>
      ),
    ],
  ] as const
}
