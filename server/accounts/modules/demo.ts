import { fillCompanies } from '../companies/demoCompanies'
import { applySwitches, tenantModules } from './records'

const ANDES = 2
const SUR = 3

/** Switches as they have grown over the years, in every form that the switchboard has to understand. */
export default function demo() {
  fillCompanies()
  const modules = tenantModules.of(ANDES)
  const find = (slug: string) => modules.first({ modulo_slug: slug })!
  const tickets = find('qpl.tickets')
  modules.create({
    modulo_slug: 'qpl.tickets.rendiciones',
    modulo_nombre: 'Rendiciones de Terreno',
    modulo_padre_id: tickets.id,
    activo: false,
    permisos: [],
    configuracion: { descripcion_permisos: 'Gastos de los técnicos en sus visitas' },
  })
  // The first version tied sub-modules by their keys alone.
  for (const module of modules.where(({ modulo_slug }) => modulo_slug.startsWith('whatsapp.'))) {
    modules.update(module.id, { modulo_padre_id: null })
  }
  modules.update(find('contabilidad.bancos_cont').id, { configuracion: '   ' })
  modules.update(find('finanzas.reportes').id, { configuracion: '{descripcion' })

  const sur = tenantModules.of(SUR)
  for (const module of sur.where(({ modulo_slug }) => /^(contabilidad|central)(\.|$)/.test(modulo_slug))) {
    sur.update(module.id, { activo: false })
  }
  applySwitches(ANDES)
  applySwitches(SUR)
}
