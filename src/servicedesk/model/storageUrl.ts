/** Where a stored file opens: full addresses as they are, paths below the server's public storage. */
export const storageUrl = (reference: string) =>
  reference.startsWith('http') ? reference : `/storage/${reference}`
