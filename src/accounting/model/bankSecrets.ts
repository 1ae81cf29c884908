const SECRET_WORDS = new Set([
  'key',
  'token',
  'password',
  'passwd',
  'pwd',
  'clave',
  'contrasena',
  'secret',
  'username',
  'usuario',
  'login',
  'otp',
  'pin',
  'cvv',
  'cvc',
])

/** "sessionKey", "session_key" and "user_name" each name one. */
function isSecret(name: string): boolean {
  const words = name
    .replace(/([a-z0-9])([A-Z])/g, '$1_$2')
    .toLowerCase()
    .split(/[^a-z0-9]+/)
  const [last, before] = [words.at(-1), words.at(-2)]
  return (
    words.some(word => SECRET_WORDS.has(word)) ||
    (before === 'user' && last === 'name') ||
    (last === 'code' && before === 'time')
  )
}

const CARD = /\b(?:\d[ -]?){8,15}(\d{4})\b/g
const isCardField = (name: string) => /card|tarjeta|^pan$/i.test(name)

/** A bank's answer as it may be kept and shown: without keys and passwords, and of a card only its last digits. */
export function withoutSecrets(value: unknown, name = ''): unknown {
  if (typeof value === 'string' || typeof value === 'number') {
    const text = String(value)
    const masked = text.replace(CARD, '****$1')
    if (masked !== text && (isCardField(name) || /^[\d -]{13,23}$/.test(text))) return masked
    return value
  }
  if (Array.isArray(value)) return value.map(part => withoutSecrets(part, name))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value)
      .filter(([key]) => !isSecret(key))
      .map(([key, part]) => [key, withoutSecrets(part, isCardField(name) ? `${name}_${key}` : key)]),
  )
}
