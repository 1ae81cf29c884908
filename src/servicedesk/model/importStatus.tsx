/*
 * Gives the states of an import the label, tone and icon they are shown with.
 */
import { CircleCheck, CircleX, Clock, LoaderCircle } from 'lucide-react'
import { defineVocabulary } from '@/ui/vocabulary'

/**
 * One object serves as the `pendiente` entry and as the second argument, so both look alike.
 */
const pending = { label: 'Pendiente', tone: 'neutral', icon: <Clock aria-hidden /> } as const

/** How far an import of the service desk is. */
export const importStates = defineVocabulary(
  {
    pendiente: pending,
    procesando: { label: 'Procesando', tone: 'warning', icon: <LoaderCircle aria-hidden /> },
    completado: { label: 'Completado', tone: 'success', icon: <CircleCheck aria-hidden /> },
    error: { label: 'Error', tone: 'error', icon: <CircleX aria-hidden /> },
  },
  pending,
)
