import { isSecretName } from '@/offline/queue/sensitive'

/** What lets somebody into a bank beside passwords, keys and tokens. */
const SECRET =
  /(^|_)(clave|contrasena|passwd|usuario|user_?name|login|otp|pin|cvv|cvc|(one_time|security|verification)_code|codigo(_de)?_(seguridad|verificacion))\d?(_|$)/

/** "sessionKey", "session_key" and "userName" each name one. */
const isSecret = (name: string) =>
  isSecretName(name) || SECRET.test(name.replace(/([a-z0-9])([A-Z])/g, '$1_$2').toLowerCase())

const isCardField = (name: string) => /card|tarjeta|^pan$/i.test(name)
/** What a field for cards holds, however it is written. */
const NUMBER_OF_CARD = /\b(?:\d[ -]?){8,15}\d{4}\b/g
/** Elsewhere only what looks like one: requests and accounts have long numbers too. */
const LIKE_A_CARD = /\b[2-6]\d{3}([ -]?)(?:\d{4}\1\d{4}\1\d{1,7}|\d{6}\1\d{5})\b/g

/** By the digit that every card number ends in. */
function isValidCard(number: string): boolean {
  const digits = [...number.replace(/\D/g, '')].reverse().map(Number)
  const sum = digits.reduce((sum, digit, place) => {
    const weighed = place % 2 ? digit * 2 : digit
    return sum + (weighed > 9 ? weighed - 9 : weighed)
  }, 0)
  return sum % 10 === 0
}

const masked = (number: string) => `****${number.replace(/\D/g, '').slice(-4)}`

/** A bank's answer as it may be kept and shown: without keys and passwords, and of a card only its last digits. */
export function withoutSecrets(value: unknown, name = ''): unknown {
  if (typeof value === 'string' || typeof value === 'number') {
    const text = String(value)
    const shown = isCardField(name)
      ? text.replace(NUMBER_OF_CARD, masked)
      : text.replace(LIKE_A_CARD, number => (isValidCard(number) ? masked(number) : number))
    return shown === text ? value : shown
  }
  if (Array.isArray(value)) return value.map(part => withoutSecrets(part, name))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value)
      .filter(([key]) => !isSecret(key))
      .map(([key, part]) => [key, withoutSecrets(part, isCardField(name) ? `${name}_${key}` : key)]),
  )
}
