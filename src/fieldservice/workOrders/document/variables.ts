import { datosEjemploOt, type OtDataContext } from '@/fieldservice/workOrders/document/data'
import { isRecord } from '@/fieldservice/workOrders/template'

const own = (value: unknown, key: string): unknown =>
  typeof value === 'object' && value !== null && Object.hasOwn(value, key)
    ? (value as Record<string, unknown>)[key]
    : undefined

/** The value at a dotted path as text; empty where the path leads nowhere. */
export function resolverVariable(
  path: string | null | undefined,
  datos: OtDataContext = datosEjemploOt,
): string {
  if (!path) return ''
  const found = path.split('.').reduce<unknown>(own, datos)
  const value = isRecord(found) && 'valor' in found ? found.valor : found
  if (value === null || value === undefined) return ''
  // Ticked options read as a list.
  if (Array.isArray(value) && value !== found) return value.join(', ')
  return typeof value === 'object' ? JSON.stringify(value) : String(value)
}

/** Puts values in the place of `{{path}}`. What can't be filled stays in sight, unless something else is to stand there. */
export function interpolarVariables(
  text: string | null | undefined,
  datos: OtDataContext = datosEjemploOt,
  unfilled?: string,
): string {
  return (text ?? '').replace(/\{\{([^}]+)\}\}/g, (_, inside: string) => {
    const path = inside.trim()
    return resolverVariable(path, datos) || (unfilled ?? `{{${path}}}`)
  })
}
