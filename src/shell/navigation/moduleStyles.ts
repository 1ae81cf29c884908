/*
 * Gives each module, and the two kinds of direct link that have no module id, a short label, an
 * emoji and a colour. The record type demands an entry for every module id, so lookups by id need
 * no fallback.
 */
import type { ModuleGroupId } from './moduleGroups'

/**
 * The label has to fit the narrow rail, so "Contabilidad" becomes "Contab.". The colour is a
 * complete Tailwind class, since Tailwind finds classes by scanning the source text. Emojis and
 * colours may repeat, as with `chat` and `whatsapp`, so neither identifies a module.
 */
type ModuleStyle = { shortLabel: string; emoji: string; color: string }

/** How the rail, the bottom bar and the favourites name and colour each module. */
export const MODULE_STYLES: Record<ModuleGroupId | 'dashboard' | 'chat', ModuleStyle> = {
  dashboard: { shortLabel: 'Inicio', emoji: '🏠', color: 'text-blue-400' },
  chat: { shortLabel: 'Chat', emoji: '💬', color: 'text-violet-400' },
  crm: { shortLabel: 'CRM', emoji: '💼', color: 'text-indigo-400' },
  qpl: { shortLabel: 'QPL', emoji: '🎫', color: 'text-amber-400' },
  whatsapp: { shortLabel: 'WhatsApp', emoji: '💬', color: 'text-green-400' },
  finanzas: { shortLabel: 'Finanzas', emoji: '💰', color: 'text-emerald-400' },
  inventario: { shortLabel: 'Inventario', emoji: '📦', color: 'text-orange-400' },
  contabilidad: { shortLabel: 'Contab.', emoji: '📒', color: 'text-teal-400' },
  fieldservice: { shortLabel: 'Field S.', emoji: '🔧', color: 'text-cyan-400' },
  rrhh: { shortLabel: 'RRHH', emoji: '👥', color: 'text-pink-400' },
  proyectos: { shortLabel: 'Proyectos', emoji: '📁', color: 'text-sky-400' },
  central: { shortLabel: 'XCally', emoji: '📞', color: 'text-violet-400' },
  mipanel: { shortLabel: 'Mi Panel', emoji: '👤', color: 'text-slate-400' },
  soporte: { shortLabel: 'Soporte', emoji: '🛟', color: 'text-rose-400' },
  digitalizacion: { shortLabel: 'Digital.', emoji: '📸', color: 'text-fuchsia-400' },
  admin: { shortLabel: 'Admin', emoji: '⚙️', color: 'text-gray-400' },
}
