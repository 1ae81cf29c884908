/** Where a stored file opens: full addresses and paths of the site as they are, others below its public storage. */
export function storageUrl(reference: string): string {
  if (/^(https?:|blob:|data:|\/)/i.test(reference)) return reference
  return `/storage/${encodeURI(reference).replace(/[?#]/g, encodeURIComponent)}`
}
