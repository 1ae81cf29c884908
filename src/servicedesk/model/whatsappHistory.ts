type Text = string | null | undefined

/** A WhatsApp message to or from somebody at a merchant's. */
export type WhatsAppEnvioEntry = {
  id: number | string
  /** The official number, or the TextMeBot gateway. */
  tipo: 'oficial' | 'textmebot'
  direccion: 'saliente' | 'entrante'
  estado: string
  telefono?: Text
  template?: { nombre: string } | null
  mensaje: string
  timestamp: string
  usuario?: Text
  error?: Text
}

export const hasFailed = ({ estado }: Pick<WhatsAppEnvioEntry, 'estado'>) =>
  estado === 'fallido' || estado === 'failed'

/** One number is written in many ways: "+56 9 6123 4400", "961234400". */
function normalisedPhone(phone: Text): string {
  const plain = (phone ?? '').replace(/[\s()-]/g, '')
  if (plain.startsWith('+56')) return plain
  if (plain.startsWith('56') && plain.length >= 10) return `+${plain}`
  return plain.length === 9 && plain.startsWith('9') ? `+56${plain}` : plain
}

type QuickChat = {
  telefono: string
  telefonoOriginal: string
  tipo: WhatsAppEnvioEntry['tipo']
  mensajes: number
}

/** The chats behind a history: one for each number on each channel. */
export function quickChats(entries: readonly Pick<WhatsAppEnvioEntry, 'telefono' | 'tipo'>[]): QuickChat[] {
  const chats = new Map<string, QuickChat>()
  for (const { telefono: original, tipo } of entries) {
    if (!original) continue
    const telefono = normalisedPhone(original)
    const key = `${telefono} ${tipo}`
    const known = chats.get(key)
    if (known) known.mensajes++
    else chats.set(key, { telefono, telefonoOriginal: original, tipo, mensajes: 1 })
  }
  return [...chats.values()]
}
