const NO_REASON = 'El servidor no lo aceptó.'

/**
 * What a server holds against single fields, one text for each, however it lists them: `{ nombre: 'Falta.' }`,
 * `{ nombre: ['Falta.'] }` or `[{ field: 'nombre', message: 'Falta.' }]`. What can't be read still is a no.
 */
export function fieldErrors(sent: unknown): Record<string, string> {
  if (typeof sent !== 'object' || sent === null) return sent ? { error: wordsOf(sent) } : {}
  const errors: Record<string, string> = {}
  for (const [name, error] of Object.entries(sent)) {
    if (Array.isArray(error) && error.length === 0) continue
    errors[Array.isArray(sent) ? fieldOf(error) : name] ??= wordsOf(error)
  }
  return errors
}

function fieldOf(error: unknown): string {
  const { field, path } = (error ?? {}) as Record<string, unknown>
  return [field, path].find(name => typeof name === 'string') ?? 'error'
}

function wordsOf(error: unknown): string {
  const first: unknown = Array.isArray(error) ? error[0] : error
  if (typeof first === 'string') return first
  const { message } = (first ?? {}) as { message?: unknown }
  return typeof message === 'string' ? message : NO_REASON
}
