/*
 * Gives the trigger kinds their icon, wording and colours in three constant tables: for creating a
 * flow, for the editor and for the list. TriggerZone takes both its card and the options of its
 * select from TRIGGER_TYPES, so the order of the keys there is the order people see. The two full
 * Records make the type check fail when a new TriggerKind has no entry; the Partial one lets it
 * pass, so a kind for new flows has to be added there by hand. The tint classes stand written out
 * because Tailwind finds class names by scanning the source.
 */
import type { TriggerKind } from '@/messaging/model/flows'
import type { Tone } from '@/ui/Badge'

/**
 * What the creation table and the editor table have in common. The icon stands apart from the
 * label because the card in TriggerZone draws it large and hides it from screen readers, while its
 * select joins the two into one text. SHORT_LABELS has them joined already.
 */
type Kind = { icon: string; label: string; description: string }

/** When a flow is made. It can't begin with a webhook: that needs an address first. */
export const CREATE_TRIGGER_KINDS: Partial<Record<TriggerKind, Kind>> = {
  palabra_clave: {
    icon: '🔤',
    label: 'Palabra clave',
    description: 'Se activa cuando el usuario escribe una palabra o frase específica',
  },
  respuesta_template: {
    icon: '📩',
    label: 'Respuesta a template',
    description: 'Se activa cuando el cliente responde a un template de WhatsApp',
  },
  tag: {
    icon: '🏷️',
    label: 'Tag aplicado',
    description: 'Se activa cuando se aplica un tag específico a la conversación',
  },
  manual: {
    icon: '✋',
    label: 'Manual',
    description: 'Se ejecuta manualmente desde el chat por un agente',
  },
  estado_conversacion: {
    icon: '📊',
    label: 'Estado de conversación',
    description: 'Se activa según el estado de la conversación (ej: primer mensaje)',
  },
}

/** In the editor, with the look of its card. */
export const TRIGGER_TYPES: Record<TriggerKind, Kind & { tint: string; tone: Tone }> = {
  palabra_clave: {
    icon: '🔤',
    label: 'Palabra clave',
    description: 'Se activa cuando el usuario escribe una palabra o frase',
    tint: 'border-blue-300 bg-blue-50 dark:border-blue-800 dark:bg-blue-950',
    tone: 'primary',
  },
  respuesta_template: {
    icon: '📩',
    label: 'Respuesta a template',
    description: 'Se activa cuando el cliente responde a un template de WhatsApp',
    tint: 'border-emerald-300 bg-emerald-50 dark:border-emerald-800 dark:bg-emerald-950',
    tone: 'success',
  },
  tag: {
    icon: '🏷️',
    label: 'Tag aplicado',
    description: 'Se activa cuando se aplica un tag a la conversación',
    tint: 'border-amber-300 bg-amber-50 dark:border-amber-800 dark:bg-amber-950',
    tone: 'neutral',
  },
  manual: {
    icon: '✋',
    label: 'Manual',
    description: 'Se ejecuta manualmente por un agente',
    tint: 'border-gray-300 bg-gray-50 dark:border-gray-700 dark:bg-gray-900',
    tone: 'neutral',
  },
  estado_conversacion: {
    icon: '📊',
    label: 'Estado de conversación',
    description: 'Se activa según el estado de la conversación',
    tint: 'border-purple-300 bg-purple-50 dark:border-purple-800 dark:bg-purple-950',
    tone: 'neutral',
  },
  webhook: {
    icon: '🔗',
    label: 'Webhook',
    description: 'Se activa por un webhook externo',
    tint: 'border-orange-300 bg-orange-50 dark:border-orange-800 dark:bg-orange-950',
    tone: 'neutral',
  },
}

/** In the list, where there is little room. */
export const SHORT_LABELS: Record<TriggerKind, string> = {
  palabra_clave: '🔤 Palabra clave',
  tag: '🏷️ Tag',
  manual: '✋ Manual',
  estado_conversacion: '📊 Estado',
  webhook: '🔗 Webhook',
  respuesta_template: '📩 Respuesta template',
}
