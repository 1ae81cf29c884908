import type { PermissionModule } from '@/accounts/model/roles'
import { ModuleGroups } from '@/shell/navigation/moduleGroups'
import { routeToModule } from '@/shell/navigation/routeToModule'
import { SubgroupDefs, type SubgroupKey } from '@/shell/navigation/subgroups'
import { currentTenant } from '../../core/context'
import { menuEntries } from '../../core/menu'
import { routeAsking } from '../../core/routes'
import { companies, companyPermissions } from '../../core/staff'

type GroupId = keyof typeof ModuleGroups
export type Place = { group: GroupId; subgroup?: SubgroupKey }

/** "editar usuarios" speaks of "usuarios". */
const subjectOf = (permission: string) => permission.split(/[\s.]+/)[1] ?? permission

/**
 * Where the menu files a permission. What opens no screen of its own goes with the others on the same subject,
 * or else with the screens that ask for it.
 */
export function permissionPlaces(): (permission: string) => Place | undefined {
  const places = new Map<string, Place>()
  const subjects = new Map<string, Place>()
  for (const [permission, { group, subgroup }] of menuEntries()) {
    if (!group || !(group in ModuleGroups)) continue
    const place = { group: group as GroupId, subgroup: subgroup as SubgroupKey | undefined }
    places.set(permission, place)
    const subject = subjectOf(permission)
    if (!subjects.has(subject)) subjects.set(subject, place)
  }
  return permission =>
    places.get(permission) ?? subjects.get(subjectOf(permission)) ?? placeOfRoute(routeAsking(permission))
}

function placeOfRoute(name: string | undefined): Place | undefined {
  const { group, subgroup } = routeToModule(name)
  if (!group) return undefined
  const key = subgroup?.slice(group.length + 1)
  return { group, subgroup: key && key in SubgroupDefs ? (key as SubgroupKey) : undefined }
}

/** Everything that this company's roles can hold: what screens ask for, and what its roles hold already. */
export function grantablePermissions({ withheldToo = false } = {}): string[] {
  const withheld = new Set(withheldToo ? [] : companies.find(currentTenant())?.withheld)
  return companyPermissions(currentTenant()).filter(name => !withheld.has(name))
}

const GENERAL = 'General'

/** Those of them that somebody can give, in two levels and in the order of the menu. */
export function groupedPermissions(canGive: (permission: string) => boolean): PermissionModule[] {
  const placeOf = permissionPlaces()
  const modules = new Map<string, Map<string, string[]>>()
  for (const { name, ...module } of Object.values(ModuleGroups)) {
    const subgroups: readonly SubgroupKey[] = 'subgroups' in module ? module.subgroups : []
    modules.set(
      name,
      new Map([GENERAL, ...subgroups.map(key => SubgroupDefs[key].name)].map(key => [key, []])),
    )
  }
  const others: string[] = []
  for (const permission of grantablePermissions().filter(canGive).sort(byWords)) {
    const place = placeOf(permission)
    const category = place?.subgroup ? SubgroupDefs[place.subgroup].name : GENERAL
    const names = place ? modules.get(ModuleGroups[place.group].name)?.get(category) : others
    names?.push(permission)
  }
  modules.set('Otros permisos', new Map([[GENERAL, others]]))
  return [...modules]
    .map(([modulo, categories]) => ({ modulo, categorias: [...categories].flatMap(filledCategory) }))
    .filter(({ categorias }) => categorias.length > 0)
}

const filledCategory = ([nombre, names]: [string, string[]]) =>
  names.length ? [{ nombre, permisos: names.map(name => ({ name })) }] : []

const spanish = new Intl.Collator('es')
/** By subject first, so that what can be done with users stands together. */
const byWords = (a: string, b: string) => spanish.compare(subjectOf(a), subjectOf(b)) || spanish.compare(a, b)
