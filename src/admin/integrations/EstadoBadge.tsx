/*
 * Turns the state of an integration into a badge. A fixed table gives each BadgeState its label,
 * tone and icon, and the component hands that table and the state it was given to StatusBadge.
 * Working out the state is left to the caller.
 */
import { BadgeCheck, CircleCheck, CircleX, Link2, TriangleAlert } from 'lucide-react'
import type { BadgeState } from '@/admin/model/integrations'
import { StatusBadge } from '@/ui/StatusBadge'
import { defineVocabulary } from '@/ui/vocabulary'

/**
 * Some states share a tone or an icon: vinculado and conectado are both success, pendiente and
 * sin_configurar both show the triangle. The label is what tells them apart.
 */
const states = defineVocabulary<BadgeState>({
  existente: { label: 'Configurado', tone: 'info', icon: <CircleCheck /> },
  vinculado: { label: 'Vinculado', tone: 'success', icon: <BadgeCheck /> },
  por_vincular: { label: 'Listo para vincular', tone: 'warning', icon: <Link2 /> },
  conectado: { label: 'Conectado', tone: 'success', icon: <CircleCheck /> },
  error: { label: 'Error conexión', tone: 'error', icon: <CircleX /> },
  pendiente: { label: 'Pendiente verificar', tone: 'warning', icon: <TriangleAlert /> },
  sin_configurar: { label: 'Sin configurar', tone: 'neutral', icon: <TriangleAlert /> },
})

export const EstadoBadge = ({ state }: { state: BadgeState }) => <StatusBadge of={states} value={state} />
