/** The number as chat links (`https://wa.me/…`) and gateways want it: digits, a Chilean mobile with its 56. */
export function chatNumber(phone: string): string {
  const digits = phone.replace(/\D/g, '')
  return /^9\d{8}$/.test(digits) ? `56${digits}` : digits
}

export const chatLink = (phone: string) => `https://wa.me/${chatNumber(phone)}`

/** For the telephone to call. Numbers abroad need their plus sign. */
export const dialLink = (phone: string) => `tel:${phone.replace(/[\s()-]/g, '')}`

/** One number in each of the forms in which it is shown and typed: for searches. */
export function phoneForms(phone: string | null | undefined): string[] {
  const number = chatNumber(phone ?? '')
  const mobile = /^56(9)(\d{4})(\d{4})$/.exec(number)
  if (!mobile) return number ? [number, `+${number}`] : []
  const spaced = mobile.slice(1).join(' ')
  return [number, `+${number}`, `+56 ${spaced}`, `56 ${spaced}`, `+569 ${mobile.slice(2).join(' ')}`]
}

/** Whether two texts name one telephone: `+56 9 1234 5678` and `912345678` do. */
export function samePhone(one: string | null | undefined, other: string | null | undefined): boolean {
  const number = chatNumber(one ?? '')
  return number !== '' && number === chatNumber(other ?? '')
}
