/*
 * Gives each presence state the background class of its dot.
 */
import type { ChatPresenceState } from '@/messaging/model/presence'

/**
 * The Record type makes a state without a colour a compile error.
 */
export const PRESENCE_DOTS: Record<ChatPresenceState, string> = {
  disponible: 'bg-success',
  ausente: 'bg-[hsl(45_93%_47%)]',
  no_molestar: 'bg-error',
  en_reunion: 'bg-[hsl(262_83%_58%)]',
  invisible: 'bg-[hsl(215_16%_78%)]',
  desconectado: 'bg-[hsl(215_14%_58%)]',
}
