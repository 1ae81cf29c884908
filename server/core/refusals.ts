export type FieldErrors = Record<string, string>

/** Ends the request with a status and a text for the user. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
    /** For side calls: what they can go on with, such as who has the record now. */
    readonly data: object = {},
  ) {
    super(message)
  }
}

/** Ends the request with texts at the form's fields. */
export class InvalidInput extends Error {
  constructor(readonly errors: FieldErrors) {
    super(Object.values(errors)[0] ?? 'Los datos no son válidos.')
  }
}

export const notFound = (message = 'No encontrado.') => new Refusal(404, message)
export const forbidden = (message = 'No tienes permiso para realizar esta acción.', data?: object) =>
  new Refusal(403, message, data)

/** A rule of the business says no: an error toast after a form, `{success: false, message}` for a JSON call. */
export const refused = (message: string) => new Refusal(422, message)
export const invalid = (errors: FieldErrors) => new InvalidInput(errors)

/** The disk is full or broken. */
export function notStored(cause: unknown) {
  console.error(cause)
  return new Refusal(
    507,
    'El servidor no tiene dónde guardarlo. No se guardó nada: intenta de nuevo más tarde.',
  )
}
