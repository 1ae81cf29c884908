import { Check, CircleCheck, CircleX, Clock } from 'lucide-react'
import type { InboxState } from '@/messaging/model/officialInbox'
import { defineVocabulary, type Term } from '@/ui/vocabulary'

const ABIERTA: Term = { label: 'Abierta', tone: 'success', icon: <CircleCheck /> }

/** Where a conversation stands, in the order of its workflow. What only exists on this screen looks open. */
export const conversationStates = defineVocabulary<InboxState>(
  {
    abierta: ABIERTA,
    en_proceso: { label: 'En Proceso', tone: 'warning', icon: <Clock /> },
    resuelta: { label: 'Resuelta', tone: 'info', icon: <Check /> },
    cerrada: { label: 'Cerrada', tone: 'neutral', icon: <CircleX /> },
  },
  ABIERTA,
)

/** The same states among the contacts of the directory, which has colours of its own. */
export const directoryStates = defineVocabulary<InboxState>({
  abierta: { label: 'Abierta', tone: 'success' },
  en_proceso: { label: 'En proceso', tone: 'info' },
  resuelta: { label: 'Resuelta', tone: 'warning' },
  cerrada: { label: 'Cerrada', tone: 'neutral' },
})
