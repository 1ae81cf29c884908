const WHOLE = { minimumFractionDigits: 0, maximumFractionDigits: 0 } as const

/** Without decimals in any currency. A code that isn't one stands behind the number, which then keeps its decimals. */
export function formatPortalMoney(
  amount: number | string | null | undefined,
  currency?: string | null,
): string {
  if (amount === null || amount === undefined || amount === '') return '-'
  const value = Number(amount)
  if (!Number.isFinite(value)) return String(amount)
  const code = currency || 'CLP'
  try {
    return new Intl.NumberFormat('es-CL', { style: 'currency', currency: code, ...WHOLE }).format(value)
  } catch {
    return `${new Intl.NumberFormat('es-CL').format(value)} ${code}`
  }
}
