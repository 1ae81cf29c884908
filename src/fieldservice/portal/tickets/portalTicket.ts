/*
 * Holds the shape of a ticket in the portal and the words and colours for its state and priority.
 * Lists and the ticket's own page have separate vocabularies over the same keys, and the site's
 * page overrides a few endings. The ticket's values are the keys into them, so both sides must be
 * spelled alike.
 */
import { defineVocabulary } from '@/ui/vocabulary'

/** A ticket as the portal's lists receive it. */
export type PortalTicket = {
  /**
   * Used for links and React keys; people are shown numero_ticket instead.
   */
  id: number
  numero_ticket: string
  titulo: string
  /**
   * A plain string, so the compiler does not catch a state missing from the vocabularies below.
   */
  estado: string
  /**
   * Also a free string. Rows and page ask the vocabulary first and leave the badge out for an
   * unknown one.
   */
  prioridad: string
  servicio?: string | null
  tecnico?: string | null
  /**
   * Text that is shown as it comes; the portal's components do not parse or format it.
   */
  fecha_agendada?: string | null
  updated_at?: string | null
}

/**
 * Serves the rows and the options of the state filter, so an entry added here is also offered as a
 * filter. It has the same fourteen keys as the page's vocabulary; a new state belongs in both. Two
 * entries carry classes of their own beside their tone.
 */
export const listStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  abierto: { label: 'Abierto', tone: 'info' },
  asignado: { label: 'Asignado', tone: 'info' },
  en_ruta: {
    label: 'En Ruta',
    tone: 'info',
    look: 'bg-cyan-500/15 text-cyan-800 dark:text-cyan-300',
  },
  en_progreso: { label: 'En Progreso', tone: 'warning' },
  en_sitio: { label: 'En Sitio', tone: 'warning' },
  diagnostico: { label: 'Diagnóstico', tone: 'primary' },
  pausado: { label: 'Pausado', tone: 'warning' },
  en_espera: {
    label: 'En Espera',
    tone: 'neutral',
    look: 'bg-slate-500/15 text-slate-700 dark:text-slate-300',
  },
  resuelto: { label: 'Resuelto', tone: 'success' },
  resuelto_exitoso: { label: 'Resuelto Exitoso', tone: 'success' },
  resuelto_sin_exito: { label: 'Resuelto Sin Éxito', tone: 'error' },
  cerrado: { label: 'Cerrado', tone: 'neutral' },
  cancelado: { label: 'Cancelado', tone: 'error' },
})

/** The ticket's own page has more room for words, and fewer colours: they say who has to do something. */
export const pageStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  abierto: { label: 'Abierto', tone: 'primary' },
  asignado: { label: 'Asignado', tone: 'primary' },
  en_ruta: { label: 'En Ruta', tone: 'primary' },
  en_progreso: { label: 'En Progreso', tone: 'primary' },
  en_sitio: { label: 'En Sitio', tone: 'warning' },
  diagnostico: { label: 'Diagnóstico', tone: 'primary' },
  pausado: { label: 'Pausado', tone: 'warning' },
  en_espera: { label: 'En Espera', tone: 'warning' },
  resuelto: { label: 'Resuelto', tone: 'success' },
  resuelto_exitoso: { label: 'Resuelto con Éxito', tone: 'success' },
  resuelto_sin_exito: { label: 'Resuelto sin Éxito', tone: 'error' },
  cerrado: { label: 'Cerrado', tone: 'neutral' },
  cancelado: { label: 'Cancelado', tone: 'error' },
})

/** How work at the site ended, as its own page says it. */
export const siteEndings = defineVocabulary({
  resuelto: { label: 'Resuelto', tone: 'success' },
  resuelto_exitoso: { label: 'Resuelto con éxito', tone: 'success' },
  resuelto_sin_exito: { label: 'Resuelto sin éxito', tone: 'error' },
  cerrado: { label: 'Cerrado', tone: 'neutral' },
})

/**
 * For the rows and the priority filter. Its tones give "media" and "alta" the same warning colour,
 * so only the label tells them apart.
 */
export const portalPriorities = defineVocabulary({
  baja: { label: 'Baja', tone: 'success' },
  media: { label: 'Media', tone: 'warning' },
  alta: { label: 'Alta', tone: 'warning' },
  critica: { label: 'Crítica', tone: 'error' },
})

/**
 * For the ticket's own page: same keys and labels as above, but "baja" turns neutral and "media"
 * info, which leaves the warning colour to "alta" alone.
 */
export const pagePriorities = defineVocabulary({
  baja: { label: 'Baja', tone: 'neutral' },
  media: { label: 'Media', tone: 'info' },
  alta: { label: 'Alta', tone: 'warning' },
  critica: { label: 'Crítica', tone: 'error' },
})
