import type { TenantModule } from '@/accounts/model/modules'
import { ModuleGroups } from '@/shell/navigation/moduleGroups'
import { SubgroupDefs, type SubgroupKey } from '@/shell/navigation/subgroups'
import { asTenant } from '../../core/context'
import { collection } from '../../core/records'
import { companies } from '../../core/staff'
import { grantablePermissions, type Place, permissionPlaces } from '../roles/permissionPlaces'

/** The switches of a company's modules. */
export const tenantModules = collection<TenantModule>('modulos_empresa')

/** The part of the platform that no company can do without: its users, roles and settings. */
export const CORE = 'core'

const slugOf = ({ group, subgroup }: Place) =>
  [group === 'admin' ? CORE : group, subgroup].filter(Boolean).join('.')

/** What the permissions of a sub-module allow, where its name doesn't say it. */
const DESCRIPTIONS: Record<string, string> = {
  'qpl.tickets': 'Crear, asignar y cerrar incidentes de los comercios',
  'qpl.basedatos': 'Comercios, contactos y series instaladas',
  'whatsapp.chats': 'Leer y responder conversaciones con clientes',
  'whatsapp.configuracion': 'Plantillas y flujos de respuesta',
  'finanzas.operaciones': 'Registrar gastos, facturas y proformas',
  'core.usuarios': 'Crear personas, darles roles y restablecer contraseñas',
  'core.seguridad': 'Revisar accesos y sesiones abiertas',
}

/** Gives a new company all modules, switched on. */
export function prepareModules(company: number) {
  const modules = tenantModules.of(company)
  const permissions = permissionsBySlug(company)
  const add = (place: Place, modulo_nombre: string, modulo_padre_id: number | null) => {
    const modulo_slug = slugOf(place)
    const description = DESCRIPTIONS[modulo_slug]
    return modules.create({
      modulo_slug,
      modulo_nombre,
      modulo_padre_id,
      activo: true,
      permisos: permissions.get(modulo_slug) ?? [],
      configuracion: description ? JSON.stringify({ descripcion_permisos: description }) : null,
    })
  }
  for (const [id, definition] of Object.entries(ModuleGroups)) {
    const group = id as Place['group']
    const main = add({ group }, group === 'admin' ? 'Sistema' : definition.name, null)
    const subgroups: readonly SubgroupKey[] = 'subgroups' in definition ? definition.subgroups : []
    for (const subgroup of subgroups) add({ group, subgroup }, SubgroupDefs[subgroup].name, main.id)
  }
}

/** The permissions that belong to each switch, by the places of the menu. */
export function permissionsBySlug(company: number): Map<string, string[]> {
  const placeOf = permissionPlaces()
  const bySlug = new Map<string, string[]>()
  for (const permission of asTenant(company, () => grantablePermissions({ withheldToo: true }))) {
    const place = placeOf(permission)
    if (!place) continue
    const slug = slugOf(place)
    bySlug.set(slug, [...(bySlug.get(slug) ?? []), permission])
  }
  return bySlug
}

/** Takes from the company's users what belongs to modules that are off, and gives back the rest. */
export function applySwitches(company: number) {
  const off = tenantModules.of(company).where({ activo: false })
  companies.update(company, { withheld: off.flatMap(({ permisos }) => permisos) })
}
