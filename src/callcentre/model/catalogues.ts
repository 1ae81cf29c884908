/**
 * Describes the records that the call centre's settings pages work with, from teams and tags to
 * assistants and automations, along with the fixed choices that go with them. Apart from the check
 * of a tag's colour these are plain shapes, in which many texts may be null or absent.
 */
export type CentralTeam = { id: number; name: string; description?: string | null; updated_at?: string }
export type TeamAgent = { id: number; name?: string | null; fullname?: string | null }

export type CentralTag = {
  id: number
  name: string
  color?: string | null
  description?: string | null
  updated_at?: string
}
export type CentralDisposition = { id: number; name: string; color?: string; description?: string | null }

/**
 * Has the form that `isTagColor` asks for, a # and six hex digits; a short one such as '#fff'
 * would not pass.
 */
export const USUAL_TAG_COLOR = '#3b82f6'
/** Anything else draws nothing, or something that nobody chose. */
export const isTagColor = (text: unknown): text is string =>
  typeof text === 'string' && /^#[0-9a-f]{6}$/i.test(text)

/** `interval`: its definition, as the call centre writes it. */
export type CentralInterval = {
  id: number
  name?: string | null
  interval?: string | null
  description?: string | null
}
export type CentralSchedule = { id: number; name?: string | null; description?: string | null }

export type CentralAssistant = {
  id: number
  name: string
  instructions?: string | null
  model?: string | null
}
export type CentralAssistantMessage = { role: 'user' | 'assistant' | 'error'; content: string }

export type CentralAutomation = {
  id: number
  name: string
  channel?: string | null
  description?: string | null
}
export const AUTOMATION_CHANNELS = [
  { value: 'voice', label: 'Voz' },
  { value: 'chat', label: 'Chat' },
  { value: 'sms', label: 'SMS' },
  { value: 'email', label: 'Correo' },
]
