/*
 * Turns the type of a campaign event into an icon with its colour and into a Spanish phrase. Both
 * exports go through `eventOf`, so icon and text fall back alike for a type that the table lacks.
 */
import {
  Clock,
  Eye,
  type LucideIcon,
  MousePointerClick,
  Reply,
  Send,
  TrendingUp,
  TriangleAlert,
  UserMinus,
} from 'lucide-react'
import type { StepChannel } from '@/messaging/model/campaigns'

/**
 * Phrases follow a name, so those that don't tell what the person did open with a dash: "Ana —
 * envío falló" next to "Ana abrió el email".
 */
const EVENTS: Record<string, [Icon: LucideIcon, color: string, phrase: string]> = {
  enviado: [Send, 'text-info-ink', 'recibió un envío'],
  abierto: [Eye, 'text-success-ink', 'abrió el email'],
  click: [MousePointerClick, 'text-purple-700 dark:text-purple-300', 'hizo click en un link'],
  respondido: [Reply, 'text-cyan-700 dark:text-cyan-300', 'respondió al email'],
  fallido: [TriangleAlert, 'text-error-ink', '— envío falló'],
  desuscrito: [UserMinus, 'text-warning-ink', 'se desuscribió'],
  paso_avanzado: [TrendingUp, 'text-indigo-700 dark:text-indigo-300', 'avanzó al siguiente paso'],
  whatsapp_sent: [Clock, 'text-muted-foreground', '— WhatsApp enviado'],
  whatsapp_delivered: [Clock, 'text-muted-foreground', '— WhatsApp entregado'],
  whatsapp_read: [Clock, 'text-muted-foreground', '— WhatsApp leído'],
}
/**
 * `Object.hasOwn` keeps inherited names out: a plain lookup of "constructor" would find a
 * function, which can't be destructured as a tuple. An unknown type gets the clock and its own raw
 * name as the phrase.
 */
const eventOf = (tipo: string) =>
  Object.hasOwn(EVENTS, tipo) ? EVENTS[tipo]! : ([Clock, 'text-muted-foreground', tipo] as const)

export function CampaignEventIcon({ tipo }: { tipo: string }) {
  const [Icon, color] = eventOf(tipo)
  return <Icon className={`size-4 shrink-0 ${color}`} aria-hidden />
}

/** Goes on after the recipient's name. `canal`: of the message that it is about. */
export const campaignEventText = (tipo: string, canal?: StepChannel | null) =>
  tipo === 'respondido' && canal === 'whatsapp' ? 'respondió por WhatsApp' : eventOf(tipo)[2]
