/*
 * Finds the data of a conversation's customer and lays it out as folding sections. The data is
 * either built from the conversation itself or asked for and read back from the store of known
 * clients, where it lies under the chat's key. The outer component handles loading, failure,
 * retries and arriving notes, and hands over to Client once there is data. Client then chooses
 * sections by channel, modules and what the conversation is tied to, and sends each change through
 * tie, whose doing mark tells the buttons which request is running.
 */
import { Link2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import type { InboxClientData } from '@/messaging/model/clientData'
import { channelOf, chatKey, type InboxConversation, isTemporary } from '@/messaging/model/officialInbox'
import { ActivityTimeline } from '@/messaging/officialInbox/client/ActivityTimeline'
import { builtClient } from '@/messaging/officialInbox/client/builtClient'
import { useKept } from '@/messaging/officialInbox/client/keptAnswers'
import { mergedNotes, useKnownClients } from '@/messaging/officialInbox/client/knownClients'
import { hasNotes, SidebarNotes } from '@/messaging/officialInbox/client/notes/SidebarNotes'
import { PanelSection } from '@/messaging/officialInbox/client/PanelSection'
import { SidebarCompanyInfo } from '@/messaging/officialInbox/client/SidebarCompanyInfo'
import { SidebarContactProfile } from '@/messaging/officialInbox/client/SidebarContactProfile'
import { SidebarDeals } from '@/messaging/officialInbox/client/SidebarDeals'
import { SidebarNoContext } from '@/messaging/officialInbox/client/SidebarNoContext'
import { SidebarPreviousConversations } from '@/messaging/officialInbox/client/SidebarPreviousConversations'
import { SidebarQPLTicket } from '@/messaging/officialInbox/client/SidebarQPLTicket'
import { SidebarStats } from '@/messaging/officialInbox/client/SidebarStats'
import { SocialProfile } from '@/messaging/officialInbox/client/SocialProfile'
import { useLinkedIncident } from '@/messaging/officialInbox/client/useLinkedIncident'
import { useModules } from '@/messaging/officialInbox/client/useModules'
import { useTies } from '@/messaging/officialInbox/client/useTies'
import { noteListeners } from '@/messaging/officialInbox/state/useInboxRealtime'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
import { Button } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

/**
 * The sheet is a named export, so it is picked out of the module once the dynamic import resolves.
 * Importing it statically as well would undo the split.
 */
const AssociationSheet = onDemand(() =>
  import('@/messaging/officialInbox/client/association/AssociationSheet').then(file => file.AssociationSheet),
)

/** Who writes in this conversation, and what is known of them. Mount anew for another one. */
export function ClientInfoSidebar({ conversacion }: { conversacion: InboxConversation }) {
  // The store is a dependency of the effects below, which run again if it changes.
  const known = useKnownClients()
  const { id } = conversacion
  const canal = channelOf(conversacion)
  // Subscribes by chat key, which covers the channel as well as the id. The loads below pass the
  // same id and canal, so their answer belongs to this entry.
  const answer = useKept(known.clients, chatKey(conversacion))
  const built = builtClient(conversacion)
  // Null means that the conversation alone isn't enough and the data has to be requested. With
  // built data the first effect asks for nothing.
  const isAsked = built === null
  useEffect(() => {
    if (!isAsked) return
    const asking = new AbortController()
    // The conversation itself shows first.
    const start = setTimeout(() => void known.loadClient({ id, canal }, asking.signal))
    // Leaving before the timer fires means that nothing is requested; leaving later aborts the
    // request under way. Both steps are needed, since clearing a timer that has already fired does
    // nothing.
    return () => {
      clearTimeout(start)
      asking.abort()
    }
  }, [known, id, canal, isAsked])
  const { hasFailed } = answer
  // Listens for the browser's return to the network just while the last answer is a failure.
  // Unlike the first load, this one gets no abort signal, so unmounting removes the listener but
  // doesn't stop a retry that has begun.
  useEffect(() => {
    if (!hasFailed) return
    const again = () => void known.loadClient({ id, canal })
    window.addEventListener('online', again)
    return () => window.removeEventListener('online', again)
  }, [known, id, canal, hasFailed])
  // The key is built from the id in the event, not from this conversation's id, so a note written
  // in another chat is filed under that chat. The channel is taken from the conversation shown
  // here.
  useEffect(() => {
    const hear: Parameters<(typeof noteListeners)['add']>[0] = ({ conversacion_id, nota }) =>
      known.agregarNotaBroadcast(chatKey({ id: conversacion_id, canal }), nota)
    // The set is shared, so the cleanup must delete this very function. Otherwise each rerun of
    // the effect would leave one more listener that files the same note again.
    noteListeners.add(hear)
    return () => void noteListeners.delete(hear)
  }, [known, canal])

  useLinkedIncident(conversacion)

  // Built data wins over the kept answer, and any data wins over a failure. A retry that fails
  // while older data is there therefore leaves that data on screen, and the error shows just when
  // there is nothing else. With neither data nor failure, the placeholder rows stand in.
  const data = built ?? answer.data
  if (data) return <Client conversacion={conversacion} data={data} />
  if (!answer.hasFailed) return <PlaceholderRows rows={8} />
  return (
    <Alert tone="error">
      <p>No pudimos cargar los datos del cliente.</p>
      <Button
        variant="outline"
        size="small"
        className="mt-2"
        onClick={() => void known.loadClient({ id, canal })}
      >
        Reintentar
      </Button>
    </Alert>
  )
}

/**
 * Gets data that is already there, so it has no loading state of its own. All its hooks stand
 * above the return for temporary conversations; moving one below it would change the hook order
 * when a conversation stops being temporary.
 */
function Client({ conversacion, data }: { conversacion: InboxConversation; data: InboxClientData }) {
  const known = useKnownClients()
  // Notes kept apart from the client's data under the same chat key. They are merged with
  // data.notas_chat for the notes section, so a new one can show without loading the client again.
  const fresh = useKept(known.freshNotes, chatKey(conversacion)).data
  const { tieneCRM, tieneQPL } = useModules()
  const { tie, doing } = useTies(conversacion)
  const { comercio, tipo_contexto, incidentes_relacionados } = data
  const { incidente, crm_contacto_id } = conversacion
  const isSocial = tipo_contexto === 'social_inbox'
  // A temporary conversation shows its contact and nothing more: no sections that link, create,
  // take notes or list a history.
  if (isTemporary(conversacion)) {
    return (
      <PanelSection title="Contacto" startsOpen>
        <SidebarContactProfile contacto={data.contacto} />
      </PanelSection>
    )
  }

  // Waits for the confirmation, and a refusal ends here with no request. The section with this
  // button shows while the conversation has an incidente.
  const unlink = async () => {
    const isSure = await ask({
      title: '¿Desvincular incidente?',
      description: '¿Está seguro de desvincular el incidente actual de esta conversación?',
      variant: 'destructive',
    })
    if (isSure)
      await tie({
        method: 'DELETE',
        action: 'desvincular-incidente',
        success: 'Incidente desvinculado correctamente',
        failed: 'Error al desvincular incidente',
      })
  }
  // The incident's id serves as the doing mark, so that the list knows which row is busy. With id
  // 57 the mark is '57', Number gives 57 and that row shows as being linked. A mark such as
  // 'crear-contacto-crm' gives NaN, which becomes null, and no row is busy.
  const link = (incidente_id: number) =>
    tie({
      action: 'vincular-incidente',
      body: { incidente_id },
      success: 'Incidente vinculado correctamente',
      failed: 'Error al vincular incidente',
      doing: String(incidente_id),
    })
  // The CRM's notes come with the client's data, which only WhatsApp has.
  const notes = { tieneCRM: tieneCRM && !isSocial, contactoId: crm_contacto_id, tieneQPL, incidente }
  // Social conversations get their own profile and no association button, related records,
  // statistics or earlier conversations. For the others, a missing contact turns the first section
  // into the form for a new one. The history stands last for both kinds.
  return (
    <>
      <PanelSection title="Contacto" startsOpen>
        {isSocial ? (
          <SocialProfile {...data} />
        ) : data.contacto ? (
          <SidebarContactProfile
            contacto={data.contacto}
            camposCustom={data.campos_custom}
            campoLabels={data.campo_labels}
          />
        ) : (
          <SidebarNoContext
            conversacion={conversacion}
            crmEnabled={tieneCRM}
            creando={doing === 'crear-contacto-crm'}
            onCrear={async (body, close, filling) => {
              // The form closes only after a success, because close also discards what was typed.
              // After a failure it stays open with its text, ready to be sent again.
              const isCreated = await tie({
                action: 'crear-contacto-crm',
                body,
                filling,
                success: 'Contacto CRM creado correctamente',
                failed: 'Error al crear contacto',
              })
              if (isCreated) close()
            }}
          />
        )}
        {!isSocial && (tieneCRM || tieneQPL) && <AssociateButton conversacion={conversacion} />}
      </PanelSection>
      {comercio && (
        <PanelSection title={tipo_contexto === 'crm' ? 'Empresa' : 'Comercio'} startsOpen>
          <SidebarCompanyInfo empresa={comercio} />
        </PanelSection>
      )}
      {incidente && (
        <PanelSection title="Ticket vinculado" startsOpen>
          <SidebarQPLTicket
            incidente={incidente}
            onDesvincular={() => void unlink()}
            desvinculando={doing === 'desvincular-incidente'}
          />
        </PanelSection>
      )}
      {hasNotes(notes) && (
        <PanelSection title="Notas" startsOpen>
          <SidebarNotes
            {...notes}
            conversacion={conversacion}
            notasCRM={mergedNotes(data.notas_chat, fresh)}
          />
        </PanelSection>
      )}
      {!isSocial && (
        <>
          <PanelSection title={tipo_contexto === 'crm' ? 'Deals relacionados' : 'Tickets relacionados'}>
            <SidebarDeals
              incidentes={incidentes_relacionados}
              tipoContexto={tipo_contexto}
              incidenteActualId={incidente?.id}
              onVincular={id => void link(id)}
              vinculando={Number(doing) || null}
            />
          </PanelSection>
          {data.estadisticas && (
            <PanelSection title="Estadísticas">
              <SidebarStats estadisticas={data.estadisticas} />
            </PanelSection>
          )}
          <PanelSection title="Conversaciones anteriores">
            <SidebarPreviousConversations conversaciones={data.conversaciones_anteriores} />
          </PanelSection>
        </>
      )}
      <PanelSection title="Historial">
        <ActivityTimeline
          conversacion={conversacion}
          tieneCRM={tieneCRM && Boolean(crm_contacto_id || conversacion.crm_empresa_id)}
        />
      </PanelSection>
    </>
  )
}

/**
 * The sheet is mounted while open and removed on closing, so its code isn't needed before the
 * first press, and each opening starts with fresh component state.
 */
function AssociateButton({ conversacion }: { conversacion: InboxConversation }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <Button variant="ghost" size="small" className="mt-2" onClick={() => setOpen(true)}>
        <Link2 /> Asociar
      </Button>
      {isOpen && <AssociationSheet conversacion={conversacion} onClose={() => setOpen(false)} />}
    </>
  )
}
