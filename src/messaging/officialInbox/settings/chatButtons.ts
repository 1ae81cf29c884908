/** The composer's buttons that a company can hide, in the order of the switches. */
export const CHAT_BUTTONS = [
  { key: 'emojis', label: 'Emojis', description: 'Selector de emojis' },
  { key: 'adjuntar', label: 'Adjuntar archivo', description: 'Enviar archivos, imágenes, documentos' },
  { key: 'atajos', label: 'Respuestas rápidas', description: 'Acceso a respuestas predefinidas' },
  { key: 'ubicacion', label: 'Ubicación', description: 'Enviar y solicitar ubicación (solo WhatsApp)' },
  { key: 'sticker', label: 'Sticker', description: 'Enviar stickers (solo WhatsApp)' },
  { key: 'contactos', label: 'Contacto', description: 'Compartir contactos (solo WhatsApp)' },
  { key: 'templates', label: 'Templates', description: 'Enviar plantillas aprobadas (solo WhatsApp)' },
  { key: 'catalogo', label: 'Catálogo', description: 'Enviar productos del catálogo (solo WhatsApp)' },
  { key: 'flows', label: 'WhatsApp Flows', description: 'Enviar flujos interactivos (solo WhatsApp)' },
]

/** Only a stored `false` hides a button; what is no button here is left out. */
export const buttonMap = (stored: Record<string, unknown> | null): Record<string, boolean> =>
  Object.fromEntries(CHAT_BUTTONS.map(({ key }) => [key, stored?.[key] !== false]))
