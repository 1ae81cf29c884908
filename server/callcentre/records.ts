import type { CdrRecord } from '@/callcentre/model/calls'
import type {
  CentralAssistant,
  CentralAutomation,
  CentralDisposition,
  CentralInterval,
  CentralSchedule,
  CentralTag,
  CentralTeam,
} from '@/callcentre/model/catalogues'
import type {
  CentralCannedAnswer,
  CentralChatInteraction,
  CentralChatWebsite,
  CentralMailbox,
  CentralSmsAccount,
  CentralSmsMessage,
  CentralVoicemailMessage,
} from '@/callcentre/model/channels'
import type { CentralQueue } from '@/callcentre/model/live'
import { collection } from '../core/records'

/** Ties a user to an extension of the call centre. */
export type CallCentreAgent = {
  id: number
  /** Nobody yet, for an extension that the call centre had first. */
  id_usuario: number | null
  xcally_user_id: number
  /** The extension. */
  xcally_internal: string
  nombre: string
  /** Goes to nobody but the agent's own softphone. */
  sip_password: string | null
  webrtc_enabled: boolean
  estado: string
}
export const agents = collection<CallCentreAgent>('central_agentes')

/** How a company reaches its call centre: one at most for each. */
export type Connection = {
  id: number
  xcally_url: string
  api_key: string | null
  wss_port: number
  wss_enabled: boolean
  api_version: string
  activo: boolean
  ultimo_sync: string | null
}
export const connections = collection<Connection>('central_conexiones')

/** What the call centre itself knows of its telephones. Their state is their own, unless one is registered here. */
type Extension = { id: number; fullname: string; internal: string; status: string }
export const extensions = collection<Extension>('central_extensiones')

export type Call = Omit<CdrRecord, 'recording_url'> & {
  calldate: string
  calleridname: string | null
  cola: string | null
  /** Where its sound lies. Only a route gives it out. */
  audio: string | null
}
export const calls = collection<Call>('central_llamadas')
/** Ended calls that the history hasn't asked for yet. */
export const endedCalls = collection<Call>('central_llamadas_terminadas')

type WithId<Row> = Omit<Row, 'id'> & { id: number }

export const queues = collection<CentralQueue & { id: number }>('central_colas')
export const teams = collection<CentralTeam & { agentes: number[] }>('central_equipos', {
  defaults: { agentes: [] },
})
export const tags = collection<CentralTag>('central_etiquetas')
export const dispositions = collection<CentralDisposition>('central_disposiciones')
export const intervals = collection<CentralInterval>('central_intervalos')
export const schedules = collection<CentralSchedule>('central_horarios')
export const assistants = collection<CentralAssistant>('central_asistentes')
export const automations = collection<CentralAutomation>('central_automatizaciones')

export const mailboxes = collection<CentralMailbox>('central_buzones')
export const voiceMessages = collection<CentralVoicemailMessage>('central_mensajes_de_voz')
export const websites = collection<WithId<CentralChatWebsite>>('central_sitios_de_chat')
export const interactions = collection<WithId<CentralChatInteraction>>('central_conversaciones_de_chat')
export const cannedAnswers = collection<WithId<CentralCannedAnswer>>('central_respuestas_de_chat')
export const smsAccounts = collection<CentralSmsAccount>('central_cuentas_sms')
export const smsMessages = collection<WithId<CentralSmsMessage>>('central_sms')

/** Those of different types may share a number. */
type StoredCampaign = {
  id: number
  type: string
  number: number
  name: string | null
  active: boolean
}
export const campaigns = collection<StoredCampaign>('central_campanas')
