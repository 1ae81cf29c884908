import type { TenantModule } from '@/accounts/model/modules'

/** What the permissions of a module allow, where somebody wrote it down. */
export function permissionsText({ configuracion }: TenantModule): string | undefined {
  const settings = typeof configuracion === 'string' ? parsed(configuracion) : configuracion
  const text = (settings as { descripcion_permisos?: unknown } | null | undefined)?.descripcion_permisos
  return typeof text === 'string' && text ? text : undefined
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
