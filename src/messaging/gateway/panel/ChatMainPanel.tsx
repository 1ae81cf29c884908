/*
 * Lays out the conversation that the store holds as the current one: a head with controls, the
 * messages, and below them the composer or, when the store says it isn't open to this user, a
 * notice. What the conversation is about stands in a side panel if there is room; otherwise a
 * button in the head opens it in a sheet. Parts with state of their own are keyed by the
 * conversation's id, so opening another one mounts them anew.
 */
import { PanelRightOpen } from 'lucide-react'
import { useState } from 'react'
import { Composer } from '@/messaging/gateway/panel/Composer'
import { GatewayThread } from '@/messaging/gateway/panel/GatewayThread'
import { RecordingStrip } from '@/messaging/gateway/panel/RecordingStrip'
import { TagsButton } from '@/messaging/gateway/panel/TagsButton'
import type { VoiceNote } from '@/messaging/gateway/panel/useVoiceNote'
import { useDraft } from '@/messaging/gateway/state/drafts'
import { useGatewayState, useGatewayStore } from '@/messaging/gateway/state/useGateway'
import { ContextPanel } from '@/messaging/gateway/tools/ContextPanel'
import { ScheduledButton } from '@/messaging/gateway/tools/ScheduledButton'
import { AgenteSelector } from '@/messaging/inbox/AgenteSelector'
import { EstadoSelector } from '@/messaging/inbox/EstadoSelector'
import { SidePanel, usePanelHasRoom, watchRoom } from '@/messaging/inbox/panel'
import { SnoozeControl } from '@/messaging/inbox/SnoozeControl'
import { TakenOver } from '@/messaging/inbox/TakenOver'
import {
  agentName,
  type GatewayConversation,
  type GatewayTag,
  isTemporary,
  readablePhone,
} from '@/messaging/model/gateway'
import { BackToList } from '@/messaging/thread/BackToList'
import { Button } from '@/ui/Button'
import { Sheet } from '@/ui/Sheet'

/**
 * Handed on whole to the head and the context panel. In the head a missing qplEnabled counts as
 * off and hides the incident code.
 */
export type GatewayRights = {
  /** The service desk and the CRM are among the company's modules. */
  qplEnabled?: boolean
  crmEnabled?: boolean
}

/**
 * The voice note comes from the parent, as the composer is unmounted when another conversation
 * opens or somebody takes this one over, and a recording must outlast that.
 */
type ChatMainPanelProps = GatewayRights & { tagsDisponibles?: GatewayTag[]; voice: VoiceNote }

/** The open conversation: its messages, where to answer, and what it is about. */
export function ChatMainPanel({ tagsDisponibles = [], voice, ...rights }: ChatMainPanelProps) {
  const store = useGatewayStore()
  const conversation = useGatewayState(state => state.actual)
  const hasRoom = usePanelHasRoom()
  // Stands after the hooks, since React needs the same hooks called in the same order on every
  // render.
  if (!conversation) return null
  const { id, nombre_contacto, telefono } = conversation
  // Temporary conversations go without the context panel. The head applies the same test to its
  // button and to the controls, whose server addresses are built from the id.
  const hasContext = !isTemporary(conversation)
  // The thread and the composer are siblings, so their keys must differ: for id 7 they are '7' and
  // 'composer 7'. With equal keys React couldn't tell them apart.
  return (
    <>
      <span ref={watchRoom} hidden />
      <section
        aria-label={`Conversación con ${nombre_contacto || telefono}`}
        className="chat-window flex min-w-0 flex-1 flex-col"
      >
        <Head conversation={conversation} tags={tagsDisponibles} rights={rights} hasRoom={hasRoom} />
        <GatewayThread key={id} conversation={conversation} />
        {store.isOpenToMe(conversation) ? (
          <Composer key={`composer ${id}`} conversation={conversation} voice={voice} />
        ) : (
          <Taken conversation={conversation} voice={voice} />
        )}
      </section>
      {hasContext && hasRoom && (
        <SidePanel label="Información del comercio">
          <ContextPanel key={id} conversation={conversation} {...rights} />
        </SidePanel>
      )}
    </>
  )
}

/**
 * Stands where the composer would be. The recording strip is told which conversation is open, as
 * the recording may have been started before this one was taken.
 */
function Taken({ conversation, voice }: { conversation: GatewayConversation; voice: VoiceNote }) {
  const { id, agente_asignado } = conversation
  // The draft of this conversation goes to the notice together with the agent's name, which is
  // undefined when nobody is assigned.
  const text = useDraft(conversation)
  return (
    <>
      {/* Somebody may have been speaking: it goes on until he ends it. */}
      <RecordingStrip voice={voice} open={id} />
      <TakenOver name={agente_asignado ? agentName(agente_asignado) : undefined} text={text} />
    </>
  )
}

type HeadProps = {
  conversation: GatewayConversation
  tags: GatewayTag[]
  rights: GatewayRights
  hasRoom: boolean
}

/**
 * Has no key itself and stays mounted from one conversation to the next. Its controls, tags and
 * context button have keys with the id, so a menu or sheet left open doesn't pass to another
 * conversation.
 */
function Head({ conversation, tags, rights, hasRoom }: HeadProps) {
  const store = useGatewayStore()
  const { id, nombre_contacto, telefono, incidente_codigo, incidente } = conversation
  // The same order of preference as in the list's row, so both show the same code for a
  // conversation.
  const code = incidente_codigo || incidente?.incidente
  return (
    <header className="chat-head @container flex min-h-14 flex-wrap items-center gap-x-1.5 gap-y-1 border-border border-b bg-card px-4 py-1.5 max-phone:px-3">
      {store.isMobile && <BackToList onClick={store.volverALista} />}
      <div className="min-w-40 flex-1">
        <h3 className="truncate font-semibold">{nombre_contacto || readablePhone(telefono)}</h3>
        <p className="truncate text-muted-foreground text-xs tabular-nums">
          {readablePhone(telefono)}
          {rights.qplEnabled && code && ` · 🎫 ${code}`}
        </p>
      </div>
      {/* Together on a line of their own where the name needs the room. */}
      <div className="flex items-center gap-1">
        {!isTemporary(conversation) && <Controls key={id} conversation={conversation} />}
        <TagsButton key={`tags ${id}`} conversation={conversation} tags={tags} />
        {!isTemporary(conversation) && !hasRoom && (
          <ContextButton key={`context ${id}`} conversation={conversation} rights={rights} />
        )}
      </div>
    </header>
  )
}

/** Mounted anew for another conversation: nothing of the former one stays in them. */
function Controls({ conversation }: { conversation: GatewayConversation }) {
  const store = useGatewayStore()
  // The id stays the same for as long as these controls are mounted, and the callbacks below pass
  // it to the store. An answer that arrives after the user has moved on is therefore still
  // reported for the conversation it was asked for.
  const { id, estado, agente_asignado } = conversation
  // Common beginning of the addresses for one conversation; the list of available agents is asked
  // for without an id.
  const address = `/textmebot/conversaciones/${id}`
  // With nobody assigned, the null or undefined passes through unchanged. Otherwise the agent is
  // reshaped into the id and full_name that the selector is given.
  const agent = agente_asignado && { id: agente_asignado.id, full_name: agentName(agente_asignado) }
  return (
    <>
      <EstadoSelector<GatewayConversation>
        address={`${address}/cambiar-estado`}
        estadoActual={estado}
        isQuiet
        onEstadoCambiado={({ estado }) => store.cambiar(id, { estado })}
      />
      <AgenteSelector<GatewayConversation>
        addresses={{
          agents: '/textmebot/agentes-disponibles',
          assign: `${address}/asignar`,
          assignField: 'asignado_a',
          assignFailed: 'Error al asignar agente',
        }}
        agenteActual={agent}
        onAgenteAsignado={conversation => store.asignada(id, conversation)}
      />
      <SnoozeControl
        addresses={{
          state: `${address}/snooze-estado`,
          snooze: `${address}/snooze`,
          cancel: `${address}/snooze`,
        }}
        checksItself
        hasWord
      />
      <ScheduledButton conversacion={conversation} />
    </>
  )
}

type ContextButtonProps = { conversation: GatewayConversation; rights: GatewayRights }

/** Where there is no room beside the conversation. */
function ContextButton({ conversation, rights }: ContextButtonProps) {
  // The context is mounted only while this is true, so a closed sheet does none of its work and
  // each opening starts it afresh.
  const [isOpen, setOpen] = useState(false)
  // Serves as the button's label and tooltip and as the sheet's title; the side panel uses the
  // same words, so both places carry one name.
  const title = 'Información del comercio'
  return (
    <>
      <Button variant="ghost" size="icon" aria-label={title} title={title} onClick={() => setOpen(true)}>
        <PanelRightOpen />
      </Button>
      <Sheet open={isOpen} onOpenChange={setOpen} side="right" title={title}>
        <div className="-mx-2 flex flex-col gap-2 pb-4">
          {isOpen && <ContextPanel conversation={conversation} {...rights} />}
        </div>
      </Sheet>
    </>
  )
}
