/** For searches: "libreria" finds "Librería". */
export const plainText = (text: string): string =>
  text.trim().normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()

/** For addresses: "¿Cómo cerrar?" becomes "como-cerrar". */
export const slugOf = (text: string): string =>
  plainText(text)
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
