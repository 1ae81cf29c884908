/** The number as chat links (`https://wa.me/…`) and gateways want it: digits, a Chilean mobile with its 56. */
export function chatNumber(phone: string): string {
  const digits = phone.replace(/\D/g, '')
  return /^9\d{8}$/.test(digits) ? `56${digits}` : digits
}

/** Whether two texts name one telephone: `+56 9 1234 5678` and `912345678` do. */
export function samePhone(one: string | null | undefined, other: string | null | undefined): boolean {
  const number = chatNumber(one ?? '')
  return number !== '' && number === chatNumber(other ?? '')
}
