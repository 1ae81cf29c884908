/*
 * Builds the record that the shared visit code works with: a name, the page to open and the
 * addresses of the take, arrive and close steps. The three builders return the same shape and
 * differ only in their route names.
 */
import type { VisitedRecord } from '@/shell/visits/visitedRecord'

/** The state of a visited record once its server has the step. */
export const STATE_AFTER = { take: 'en_ruta', arrive: 'en_sitio' } as const

export const visitedIncident = (id: number, name: string): VisitedRecord => ({
  name,
  page: route('qpl.mi-panel.ver-incidente', id),
  steps: {
    take: route('qpl.mi-panel.tomar-ticket', id),
    arrive: route('qpl.mi-panel.en-sitio', id),
    close: route('qpl.mi-panel.cerrar', id),
  },
})

/**
 * Its routes for setting out and arriving have names of their own, but the step keys must stay
 * take, arrive and close.
 */
export const visitedTask = (id: number, name: string): VisitedRecord => ({
  name,
  page: route('qpl.mi-panel.mis-tareas.show', id),
  steps: {
    take: route('qpl.mi-panel.mis-tareas.iniciar-ruta', id),
    arrive: route('qpl.mi-panel.mis-tareas.registrar-llegada', id),
    close: route('qpl.mi-panel.mis-tareas.cerrar', id),
  },
})

/** A provider's ticket. */
export const visitedTicket = (id: number, name: string): VisitedRecord => ({
  name,
  page: route('qpl.mi-panel.ver-ticket', id),
  steps: {
    take: route('qpl.mi-panel.tomar-ticket-ticket', id),
    arrive: route('qpl.mi-panel.en-sitio-ticket', id),
    close: route('qpl.mi-panel.cerrar-ticket', id),
  },
})
