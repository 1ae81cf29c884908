/*
 * Gives each presence state the Spanish label and tone it is shown with.
 */
import { defineVocabulary } from '@/ui/vocabulary'

/**
 * `invisible` and `desconectado` share the neutral tone below, so only their labels tell them
 * apart.
 */
export type ChatPresenceState =
  'disponible' | 'ausente' | 'no_molestar' | 'en_reunion' | 'invisible' | 'desconectado'

export type ChatPresence = { estado: ChatPresenceState }

/** In the order in which people choose. */
export const presenceStates = defineVocabulary<ChatPresenceState>({
  disponible: { label: 'Disponible', tone: 'success' },
  ausente: { label: 'Ausente', tone: 'warning' },
  no_molestar: { label: 'No molestar', tone: 'error' },
  en_reunion: { label: 'En reunión', tone: 'primary' },
  invisible: { label: 'Invisible', tone: 'neutral' },
  desconectado: { label: 'Desconectado', tone: 'neutral' },
})
