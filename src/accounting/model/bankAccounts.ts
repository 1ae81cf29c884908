/** A bank that accounts can be linked from. */
export type BankProvider = { code: string; name: string; country?: string | null }

/** An account as the server provides it from the bank. */
export type BankAccountEntry = {
  number?: string | null
  id?: string | null
  type?: string | null
  currency?: string | null
  balance?: number | null
}

/** Of an account number only its last four characters are stored; a shorter one as it is. */
export function maskNumber({ number, id }: BankAccountEntry): string {
  const text = number || id || ''
  return text.length > 4 ? `****${text.slice(-4)}` : text
}
