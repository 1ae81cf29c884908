import type { ScheduledMessage } from '@/messaging/model/scheduledMessages'
import { collection } from '../core/records'

/** Messages of both inboxes wait in one list: their ids say by themselves which one is to be cancelled. */
export type StoredScheduled = Omit<ScheduledMessage, 'canal'> & {
  canal: ScheduledMessage['canal'] | 'textmebot'
  conversacion_id: number
  usuario_id: number
  /** The number of the work that sends it. */
  envio?: number
}
export const scheduledMessages = collection<StoredScheduled>('inbox_programados')
