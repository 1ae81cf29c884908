/*
 * Shows a company's modules and turns them on or off one at a time; a third route refills the
 * permissions stored with each module. Both writing routes follow one path: resolve the company
 * from the address, write the module records, call applySwitches, then announce to that company's
 * users. Keep the announcement last, because open windows answer it by fetching their permissions
 * anew and would otherwise read the old state.
 */
import type { TenantModule } from '@/accounts/model/modules'
import { cascade, isMainModule } from '@/accounts/modules/cascade'
import { forbidden, refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { get, patch, post } from '../../core/routes'
import { users } from '../../core/staff'
import { flag, required, validate } from '../../core/validation'
import { askedCompany, isPlatformOwner } from '../companies/records'
import { MAY } from '../permissions'
import { announceAccess } from '../roles/announce'
import { applySwitches, CORE, permissionsBySlug, tenantModules } from './records'

const seeing = { permission: MAY.seeCompanies }
const switching = { permission: MAY.editCompanies }

const announce = (company: number) => announceAccess(users.of(company).all(), 'ModuleChanged')

/**
 * Compares the first dotted piece only: 'a.b.c' and 'a' itself are part of 'a', while 'ab.c' is
 * not.
 */
const isPartOf = (slug: string, { modulo_slug }: TenantModule) => modulo_slug.split('.')[0] === slug

export default [
  get('empresas.modulos.index', { path: '/empresas/{empresa}/modulos', ...seeing }, ({ params }) => {
    const { id, nombre_empresa } = askedCompany(params)
    return page('accounts/modules/Modulos', {
      empresa: { id, nombre_empresa },
      modulos: tenantModules.of(id).all(),
    })
  }),

  patch(
    'empresas.modulos.update-individual',
    { path: '/empresas/{empresa}/modulos/{moduloId}', ...switching },
    ({ params }) => {
      const { id } = askedCompany(params)
      const modules = tenantModules.of(id)
      const asked = modules.findOrFail(params.moduloId)
      const { activo } = validate({ activo: [required, flag] })
      // Covers the core module and what hangs below it, and refuses before the first write.
      // Switching these on stays possible.
      if (isPartOf(CORE, asked) && !activo) {
        throw refused('El sistema no se puede desactivar: nadie podría administrar la empresa.')
      }
      const before = modules.all()
      const after = cascade(before, asked, activo)
      // A module that the cascade leaves out keeps its state, and one already in its target state
      // isn't written. The test against undefined matters, since false is a real answer.
      for (const module of before) {
        const state = after.get(module.id)
        if (state !== undefined && state !== module.activo) modules.update(module.id, { activo: state })
      }
      applySwitches(id)
      announce(id)
      return back()
    },
  ),

  post(
    'empresas.modulos.sync-permisos',
    { path: '/empresas/{empresa}/modulos/sync-permisos', ...switching },
    ({ params }) => {
      if (!isPlatformOwner()) throw forbidden()
      const { id } = askedCompany(params)
      const permissions = permissionsBySlug(id)
      for (const module of tenantModules.of(id).all()) {
        // A module without an entry gets an empty list, so its earlier permissions don't linger.
        tenantModules.of(id).update(module.id, { permisos: permissions.get(module.modulo_slug) ?? [] })
      }
      applySwitches(id)
      announce(id)
      const main = tenantModules.of(id).where(isMainModule).length
      return back().with({ success: `Los permisos de ${main} módulos quedaron sincronizados.` })
    },
  ),
]
