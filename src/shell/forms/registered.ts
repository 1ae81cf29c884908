/** The same for every try of one filling-in that makes something new. */
export const FILLING = 'X-Filling'

/**
 * How a server says that it has an earlier try of the same filling-in, with other content: the words and where the record
 * stands among the errors, and the first answer beside them where that was JSON.
 */
export const REGISTERED = {
  text: 'ya_registrado',
  address: 'registrado_en',
  answer: 'respuesta_anterior',
} as const
