/** For searches: "libreria" finds "Librería". */
export const plainText = (text: string): string =>
  text.trim().normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()
