/** What a technician's steps act on. */
export type VisitedRecord = { kind: 'incidente' | 'tarea'; id: number }

const ROUTES = {
  incidente: {
    take: 'qpl.mi-panel.tomar-ticket',
    arrive: 'qpl.mi-panel.en-sitio',
    close: 'qpl.mi-panel.cerrar',
  },
  tarea: {
    take: 'qpl.mi-panel.mis-tareas.iniciar-ruta',
    arrive: 'qpl.mi-panel.mis-tareas.registrar-llegada',
  },
}

export type Step = 'take' | 'arrive' | 'close'

/** Where a record's steps are sent. A task is closed on a page of its own. */
export function stepAddresses({ kind, id }: VisitedRecord): [Step, string][] {
  return Object.entries(ROUTES[kind]).map(([step, name]) => [step as Step, route(name, id)])
}

export const pageAddress = ({ kind, id }: VisitedRecord) =>
  route(kind === 'tarea' ? 'qpl.mi-panel.mis-tareas.show' : 'qpl.mi-panel.ver-incidente', id)
