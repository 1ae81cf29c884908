/*
 * Shows the deals and tasks related to a conversation's customer, and lets an agent tie the
 * conversation to one of those deals or to a CRM contact. The context is loaded through the shared
 * known clients and read back by the conversation's chat key, so what is drawn comes from there
 * and not from local state. Ties go through useTies, and a successful one is followed by another
 * load. The cards only draw what they are given; DealCard reports its click upwards.
 */
import clsx from 'clsx'
import { CalendarDays, Flag, UserRound } from 'lucide-react'
import { useEffect, useState } from 'react'
import { taskPriorities } from '@/crm/model/tasks'
import { formatMoney } from '@/lib/format'
import type { ContextDeal, ContextTask } from '@/messaging/model/clientData'
import { channelOf, chatKey, type InboxConversation } from '@/messaging/model/officialInbox'
import { withSpace } from '@/messaging/officialInbox/client/humanised'
import { useKept } from '@/messaging/officialInbox/client/keptAnswers'
import { useKnownClients } from '@/messaging/officialInbox/client/knownClients'
import { useTies } from '@/messaging/officialInbox/client/useTies'
import { Badge, type Tone } from '@/ui/Badge'
import { Button, SubmitButton } from '@/ui/Button'
import { FoldingSection } from '@/ui/FoldingSection'
import { Looked } from '@/ui/Looked'
import { RecordPicker } from '@/ui/pickers/RecordPicker'

/** The deals and tasks of whoever writes. */
export function CRMContextSection({ conversacion }: { conversacion: InboxConversation }) {
  const known = useKnownClients()
  const { id, crm_deal_id } = conversacion
  const canal = channelOf(conversacion)
  // Reads the answer that loadContext files; this call asks for nothing itself.
  const { data, isLoading, hasFailed } = useKept(known.contexts, chatKey(conversacion))
  const { tie, doing, busy } = useTies(conversacion)
  // What it is tied to decides what there is.
  const ties = `${conversacion.crm_contacto_id} ${conversacion.crm_empresa_id}`
  // The effect never reads ties, yet it must stay among the dependencies: a new contact or company
  // changes the related deals and tasks while id and canal remain the same. The cleanup calls off
  // the previous question when any of them changes or the section goes away.
  useEffect(() => {
    const asking = new AbortController()
    void known.loadContext({ id, canal }, asking.signal)
    return () => asking.abort()
  }, [known, id, canal, ties])

  const link = async (deal: ContextDeal) => {
    // The deal's id goes along as doing, so that its own card alone can show the progress.
    const isLinked = await tie({
      action: 'vincular-deal-crm',
      body: { crm_deal_id: deal.id },
      success: 'Deal vinculado correctamente',
      failed: 'Error al vincular deal',
      doing: String(deal.id),
    })
    // The effect doesn't watch crm_deal_id, so linking a deal has to ask again by itself.
    if (isLinked) await known.loadContext({ id, canal })
  }
  // The shape that Looked takes. Its error text is set only after a failed load, and reload
  // repeats the question without an abort signal.
  const lookup = {
    data,
    slow: isLoading,
    error: hasFailed ? 'Error al cargar actividades CRM' : undefined,
    reload: () => void known.loadContext({ id, canal }),
  }
  // The chooser stands outside Looked, so a contact can still be linked while the context loads or
  // after it failed. A context that lacks either list counts as having none.
  return (
    <>
      <ContactChooser conversacion={conversacion} />
      <Looked of={lookup}>
        {({ deals = [], tareas = [] }) => (
          <div className="flex flex-col gap-3">
            <FoldingSection title={`Deals (${deals.length})`} defaultOpen className="p-3!">
              <ul className="flex flex-col gap-2">
                {deals.map(deal => (
                  <DealCard
                    key={deal.id}
                    deal={deal}
                    isCurrent={deal.id === crm_deal_id}
                    isLinking={doing === String(deal.id)}
                    disabled={busy}
                    onLink={() => void link(deal)}
                  />
                ))}
              </ul>
              {deals.length === 0 && <p className="text-muted-foreground">Sin deals relacionados</p>}
            </FoldingSection>
            <FoldingSection title={`Tareas (${tareas.length})`} className="p-3!">
              <ul className="flex flex-col gap-2">
                {tareas.map(task => (
                  <TaskCard key={task.id} task={task} />
                ))}
              </ul>
              {tareas.length === 0 && <p className="text-muted-foreground">Sin tareas relacionadas</p>}
            </FoldingSection>
          </div>
        )}
      </Looked>
    </>
  )
}

/**
 * A button at first, and a search field once pressed. It ties through its own useTies call, apart
 * from the one that links deals.
 */
function ContactChooser({ conversacion }: { conversacion: InboxConversation }) {
  const known = useKnownClients()
  const { tie, busy } = useTies(conversacion)
  const [isOpen, setOpen] = useState(false)
  if (!isOpen)
    return (
      <Button variant="outline" className="self-start" onClick={() => setOpen(true)}>
        <UserRound /> Vincular contacto CRM
      </Button>
    )
  const link = async (id: number) => {
    const isLinked = await tie({
      action: 'vincular-contacto-crm',
      body: { crm_contacto_id: id },
      success: 'Contacto CRM vinculado correctamente',
      failed: 'Error al vincular contacto',
    })
    // After a failure the picker stays open, ready for another choice.
    if (!isLinked) return
    setOpen(false)
    await known.loadContext(conversacion)
  }
  // The picker's value is always empty because a choice is acted on at once and never held here.
  // Clearing it gives no id and starts nothing.
  return (
    <fieldset disabled={busy} aria-busy={busy}>
      <RecordPicker
        address={route('crm.deals.buscar-contactos')}
        none="Buscar contacto..."
        value=""
        onChange={id => id && void link(Number(id))}
      />
    </fieldset>
  )
}

/**
 * Keyed by the deal's estado, while the badge's words come from its etapa. A state without an
 * entry leaves the tone undefined, for Badge to settle.
 */
const DEAL_TONES: Record<string, Tone> = {
  prospecto: 'info',
  negociacion: 'warning',
  propuesta: 'primary',
  ganado: 'success',
  perdido: 'error',
}

type DealCardProps = {
  deal: ContextDeal
  /** The one that the conversation is about. */
  isCurrent: boolean
  /**
   * This card's own link is under way; it turns the button's text into "Vinculando...".
   */
  isLinking: boolean
  /**
   * Set while any tie of the section runs, so that a second deal can't be linked in the meantime.
   */
  disabled: boolean
  onLink: () => void
}

function DealCard({ deal, isCurrent, isLinking, disabled, onLink }: DealCardProps) {
  const { nombre, valor, moneda, estado, etapa, probabilidad, created_at } = deal
  // The current deal gets a border and a mark in place of the button. Boolean() is needed around
  // probabilidad: React prints a bare 0, so 0 && … would leave a stray "0" in the line. A deal
  // without a value shows as 0 in its currency.
  return (
    <li
      className={clsx(
        'flex flex-col gap-1 rounded-md border p-2.5',
        isCurrent ? 'border-success' : 'border-border',
      )}
    >
      <p className="wrap-anywhere font-medium">
        {nombre} {isCurrent && <span className="text-success-ink">(Actual)</span>}
      </p>
      <p>Valor: {formatMoney(valor ?? 0, moneda)}</p>
      <p className="flex flex-wrap items-center gap-x-3 gap-y-1 text-muted-foreground text-xs">
        <Badge tone={DEAL_TONES[estado ?? '']}>{etapa?.nombre || 'Sin etapa'}</Badge>
        {Boolean(probabilidad) && <span>{probabilidad}% prob.</span>}
        {created_at}
      </p>
      {!isCurrent && (
        <SubmitButton
          type="button"
          variant="outline"
          size="small"
          className="mt-1 self-start"
          busy={isLinking}
          busyText="Vinculando..."
          disabled={disabled}
          onClick={onLink}
        >
          Vincular
        </SubmitButton>
      )}
    </li>
  )
}

const STATE_TONES: Record<string, Tone> = { pendiente: 'warning', en_progreso: 'info', completada: 'success' }

function TaskCard({ task }: { task: ContextTask }) {
  const { titulo, descripcion, es_vencida, estado, prioridad, tipo_tarea, fecha_inicio, fecha_fin, creador } =
    task
  // Being overdue is taken from es_vencida as it came, not worked out from the dates. Badges and
  // dates appear only when their values exist. The state passes through withSpace, so
  // "en_progreso" reads "en progreso", and the class on the row asks for the capital.
  return (
    <li
      className={clsx(
        'flex flex-col gap-1 rounded-md border p-2.5',
        es_vencida ? 'border-error bg-error-soft' : 'border-border',
      )}
    >
      <p className="wrap-anywhere font-medium">
        {titulo} {es_vencida && <span className="text-error-ink">⚠️ Vencida</span>}
      </p>
      {descripcion && <p className="wrap-anywhere line-clamp-2">{descripcion}</p>}
      <p className="flex flex-wrap gap-1 *:first-letter:uppercase">
        {estado && <Badge tone={STATE_TONES[estado]}>{withSpace(estado)}</Badge>}
        {prioridad && (
          <Badge tone={taskPriorities.term(prioridad).tone}>{taskPriorities.label(prioridad)}</Badge>
        )}
        {tipo_tarea && <Badge tone="primary">{tipo_tarea}</Badge>}
      </p>
      <p className="flex flex-wrap gap-x-3 text-muted-foreground text-xs [&_svg]:size-3.5 [&_svg]:shrink-0 [&>span]:flex [&>span]:items-center [&>span]:gap-1">
        {fecha_inicio && (
          <span>
            <CalendarDays aria-label="Desde" /> {fecha_inicio}
          </span>
        )}
        {fecha_fin && (
          <span>
            <Flag aria-label="Hasta" /> {fecha_fin}
          </span>
        )}
        {creador && (
          <span>
            <UserRound aria-hidden /> {creador}
          </span>
        )}
      </p>
    </li>
  )
}
