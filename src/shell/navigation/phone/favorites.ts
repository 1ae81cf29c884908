import type { MenuGroup, MenuItem } from '../menu'
import { MODULE_STYLES } from '../moduleStyles'

/** A shortcut of the phone's bottom bar: a whole module, or one entry of it. */
export type MobileFavorite =
  | { type: 'module'; moduleId: string }
  | { type: 'item'; moduleId: string; href: string; label: string; emoji?: string }

export const FAVORITES_KEY = 'mobile-favorites'
export const MAX_FAVORITES = 3

const DEFAULT_FAVORITES: MobileFavorite[] = [
  { type: 'module', moduleId: 'crm' },
  { type: 'module', moduleId: 'whatsapp' },
  { type: 'module', moduleId: 'finanzas' },
]

/** Reads what is stored, also in its earlier form: a list of module ids. */
export function normalizeFavorites(stored: unknown): MobileFavorite[] {
  if (!Array.isArray(stored) || !stored.length) return DEFAULT_FAVORITES
  if (stored[0]?.type) return stored
  return stored.map(entry => ({
    type: 'module',
    moduleId: typeof entry === 'string' ? entry : (entry?.moduleId ?? 'crm'),
  }))
}

export type Shortcut = { favorite: MobileFavorite; module: MenuGroup }

/** Those without these aren't at a desk: their own panel holds their day. */
const OF_DESKS = ['crm', 'whatsapp']
/** Open to nearly everybody, and nobody's daily work: it comes after the others. */
const OF_EVERYBODY = 'rrhh'

function usualShortcuts(modules: MenuGroup[]): MobileFavorite[] {
  const ids: string[] = modules.map(({ id }) => id)
  const others = ids.filter(id => id !== OF_EVERYBODY)
  const byUse = [...others, OF_EVERYBODY].map(moduleId => ({ type: 'module', moduleId }) as const)
  const isAtDesk = OF_DESKS.some(id => ids.includes(id))
  return [...(isAtDesk ? DEFAULT_FAVORITES : [{ type: 'module', moduleId: 'mipanel' } as const]), ...byUse]
}

/**
 * The shortcuts that the user can follow. Whoever never chose any gets further modules in place of usual ones out
 * of reach: the bar is the way into the menu.
 */
export function shortcutsFor(stored: unknown, modules: MenuGroup[]): Shortcut[] {
  const chosen = normalizeFavorites(stored)
  const favorites = chosen === DEFAULT_FAVORITES ? usualShortcuts(modules) : chosen
  const shortcuts = new Map<MenuGroup, Shortcut>()
  for (const favorite of favorites) {
    const module = modules.find(({ id }) => id === favorite.moduleId)
    if (module && !shortcuts.has(module)) shortcuts.set(module, { favorite, module })
  }
  return [...shortcuts.values()].slice(0, MAX_FAVORITES)
}

/** What the choice holds of a module: the module itself or one of its entries, never both. */
export const favoriteOf = (favorites: MobileFavorite[], moduleId: string) =>
  favorites.find(favorite => favorite.moduleId === moduleId)

/** Takes the module out of the choice, whatever of it was chosen, or adds it while there is room. */
export function toggleModule(favorites: MobileFavorite[], moduleId: string): MobileFavorite[] {
  if (favoriteOf(favorites, moduleId)) return favorites.filter(favorite => favorite.moduleId !== moduleId)
  return hasRoom(favorites, moduleId) ? [...favorites, { type: 'module', moduleId }] : favorites
}

/** Takes the entry out of the choice, or lets it replace what was chosen of its module. */
export function toggleItem(favorites: MobileFavorite[], moduleId: string, item: MenuItem): MobileFavorite[] {
  const others = favorites.filter(favorite => favorite.moduleId !== moduleId)
  if (isChosenItem(favoriteOf(favorites, moduleId), item)) return others
  if (!hasRoom(favorites, moduleId)) return favorites
  return [...others, { type: 'item', moduleId, href: item.href, label: item.name }]
}

export const isChosenItem = (favorite: MobileFavorite | undefined, item: MenuItem) =>
  favorite?.type === 'item' && favorite.href === item.href

/** Whether something of the module can still be chosen; what is chosen already can always be changed. */
export const hasRoom = (favorites: MobileFavorite[], moduleId: string) =>
  favorites.length < MAX_FAVORITES || !!favoriteOf(favorites, moduleId)

/** How a shortcut appears in the bar. */
export function favoriteFace(favorite: MobileFavorite, module: MenuGroup): { label: string; emoji: string } {
  const { shortLabel, emoji } = MODULE_STYLES[module.id]
  if (favorite.type === 'module') return { label: shortLabel, emoji }
  return { label: favorite.label, emoji: favorite.emoji ?? emoji }
}
