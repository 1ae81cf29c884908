import { type LucideIcon, Shapes } from 'lucide-react'
import { MODULE_IDS, ModuleGroups } from '@/shell/navigation/moduleGroups'

type ModuleLook = { icon: LucideIcon; color: string }

/** As in the menu, so that a module is known by its colour here too. */
const COLORS: Partial<Record<(typeof MODULE_IDS)[number], string>> = {
  crm: 'var(--color-indigo-400)',
  qpl: 'var(--color-amber-400)',
  whatsapp: 'var(--color-green-400)',
  finanzas: 'var(--color-emerald-400)',
  inventario: 'var(--color-orange-400)',
  contabilidad: 'var(--color-teal-400)',
  fieldservice: 'var(--color-cyan-400)',
  rrhh: 'var(--color-pink-400)',
  proyectos: 'var(--color-sky-400)',
  central: 'var(--color-violet-400)',
  soporte: 'var(--color-rose-400)',
  digitalizacion: 'var(--color-fuchsia-400)',
}
const QUIET = 'var(--color-slate-400)'

/** A module's icon and colour by the name under which the server groups its permissions. */
export function moduleLook(name: string): ModuleLook {
  const id = MODULE_IDS.find(id => ModuleGroups[id].name === name)
  if (!id) return { icon: Shapes, color: QUIET }
  return { icon: ModuleGroups[id].icon, color: COLORS[id] ?? QUIET }
}
