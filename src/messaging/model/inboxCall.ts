export type CallStatus = 'calling' | 'ringing' | 'connected' | 'ended' | 'failed' | 'busy' | 'missed'

/** A voice call over WhatsApp. The sound never passes through the browser: agents talk on their own phones. */
export type InboxCall = {
  /** The channel's own id. */
  call_id?: string
  llamada_id?: number
  direction: 'outbound' | 'inbound'
  status: CallStatus
  from?: string | null
  to?: string | null
  /** Of a call that has ended. */
  duration_seconds?: number | null
}
