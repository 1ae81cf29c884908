import { defineVocabulary } from '@/ui/vocabulary'

/** A ticket as the portal's lists receive it. */
export type PortalTicket = {
  id: number
  numero_ticket: string
  titulo: string
  estado: string
  prioridad: string
  servicio?: string | null
  tecnico?: string | null
  fecha_agendada?: string | null
  updated_at?: string | null
}

export const listStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  abierto: { label: 'Abierto', tone: 'info' },
  asignado: { label: 'Asignado', tone: 'info' },
  en_ruta: { label: 'En Ruta', tone: 'info' },
  en_progreso: { label: 'En Progreso', tone: 'warning' },
  en_sitio: { label: 'En Sitio', tone: 'warning' },
  diagnostico: { label: 'Diagnóstico', tone: 'primary' },
  pausado: { label: 'Pausado', tone: 'warning' },
  en_espera: { label: 'En Espera', tone: 'neutral' },
  resuelto: { label: 'Resuelto', tone: 'success' },
  resuelto_exitoso: { label: 'Resuelto Exitoso', tone: 'success' },
  resuelto_sin_exito: { label: 'Resuelto Sin Éxito', tone: 'error' },
  cerrado: { label: 'Cerrado', tone: 'neutral' },
  cancelado: { label: 'Cancelado', tone: 'error' },
})

/** The ticket's own page has more room for words. */
export const pageStates = (estado: string) => {
  const { label, tone } = listStates.term(estado)
  const longer: Record<string, string> = {
    resuelto_exitoso: 'Resuelto con Éxito',
    resuelto_sin_exito: 'Resuelto sin Éxito',
  }
  return { label: longer[estado] ?? label, tone }
}

export const portalPriorities = defineVocabulary({
  baja: { label: 'Baja', tone: 'success' },
  media: { label: 'Media', tone: 'warning' },
  alta: { label: 'Alta', tone: 'warning' },
  critica: { label: 'Crítica', tone: 'error' },
})
