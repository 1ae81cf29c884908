import { CircleCheck, CircleX, Clock, MapPin, RotateCcw, Truck, User, X } from 'lucide-react'
import { defineVocabulary } from '@/ui/vocabulary'

/** A task's states as its technician reads them. */
export const ownTaskStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral', icon: <Clock /> },
  asignado: { label: 'Asignado', tone: 'info', icon: <User /> },
  en_ruta: { label: 'En Ruta', tone: 'warning', icon: <Truck /> },
  en_sitio: { label: 'En Sitio', tone: 'primary', icon: <MapPin /> },
  finalizado: { label: 'Finalizado', tone: 'success', icon: <CircleCheck /> },
  sin_exito: { label: 'Sin Éxito', tone: 'error', icon: <CircleX /> },
  en_espera: { label: 'En Espera', tone: 'warning', icon: <RotateCcw /> },
  cancelado: { label: 'Cancelado', tone: 'neutral', icon: <X /> },
})
