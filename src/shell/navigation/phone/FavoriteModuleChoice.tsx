/*
 * Renders one row of the shortcut chooser, with a button that unfolds the module's entries and
 * others that choose the module or one entry. It holds no state: the selection and the unfolded
 * flag come from the parent. A press computes a new selection with toggleModule or toggleItem and
 * hands it to onChange, and the marks follow when the parent renders again.
 */
import clsx from 'clsx'
import { Check, ChevronDown, ChevronRight } from 'lucide-react'
import { CountBadge } from '@/ui/Badge'
import { type MenuGroup, moduleItems } from '../menu'
import { MODULE_STYLES } from '../moduleStyles'
import { favoriteOf, hasRoom, isChosenItem, type MobileFavorite, toggleItem, toggleModule } from './favorites'

type FavoriteModuleChoiceProps = {
  module: MenuGroup
  selection: MobileFavorite[]
  onChange: (selection: MobileFavorite[]) => void
  /**
   * The parent holds this flag, which lets it keep one module unfolded at a time.
   */
  unfolded: boolean
  onUnfold: () => void
}

/** A module that can become a shortcut; unfolded, so can each of its entries in its place. */
export function FavoriteModuleChoice({
  module,
  selection,
  onChange,
  unfolded,
  onUnfold,
}: FavoriteModuleChoiceProps) {
  const { id, name, subtitle } = module
  // One favorite at most is held per module, so this single lookup drives the mark, the detail
  // line and the pressed state of the entries below.
  const chosen = favoriteOf(selection, id)
  // True when the selection is full and nothing in it belongs to this module. With three other
  // modules chosen, the row and its entries are disabled; if this module is one of the three, they
  // stay usable so that it can be dropped or swapped. The unfolding button works either way.
  const full = !hasRoom(selection, id)
  // A chosen entry shows as "→ Gastos", an unchosen module shows its subtitle, and a module chosen
  // as a whole gives false, which renders no second line.
  const detail = chosen?.type === 'item' ? `→ ${chosen.label}` : !chosen && subtitle
  const Chevron = unfolded ? ChevronDown : ChevronRight
  return (
    <li>
      <div className="flex items-center">
        <button
          type="button"
          aria-expanded={unfolded}
          aria-label={`Secciones de ${name}`}
          onClick={onUnfold}
          className="-ml-2 flex size-11 shrink-0 items-center justify-center rounded-sm text-muted-foreground"
        >
          <Chevron className="size-4" />
        </button>
        <button
          type="button"
          aria-pressed={!!chosen}
          disabled={full}
          onClick={() => onChange(toggleModule(selection, id))}
          className="flex min-h-13 min-w-0 flex-1 items-center gap-3 rounded-sm py-1 text-left disabled:opacity-40"
        >
          <Mark chosen={chosen && (chosen.type === 'module' ? 'whole' : 'part')} />
          <span className="text-xl" aria-hidden>
            {MODULE_STYLES[id].emoji}
          </span>
          <span className="min-w-0">
            <span className="block truncate font-medium">{name}</span>
            {detail && <span className="block truncate text-muted-foreground text-xs">{detail}</span>}
          </span>
        </button>
      </div>
      {unfolded && (
        <ul className="mb-2 ml-9 border-border border-l pl-3">
          {moduleItems(module).map(item => (
            <li key={item.href}>
              <button
                type="button"
                aria-pressed={isChosenItem(chosen, item)}
                disabled={full}
                onClick={() => onChange(toggleItem(selection, id, item))}
                className="flex min-h-11 w-full items-center gap-3 rounded-sm text-left disabled:opacity-40"
              >
                <Mark chosen={isChosenItem(chosen, item) ? 'whole' : undefined} />
                <item.icon className="size-4 shrink-0 text-muted-foreground" />
                <span className="min-w-0 flex-1 truncate">{item.name}</span>
                <CountBadge count={item.badge} />
              </button>
            </li>
          ))}
        </ul>
      )}
    </li>
  )
}

/**
 * The round mark before a choice: a tick for "whole", a dot for "part" (one entry of the module is
 * chosen) and an empty ring for undefined.
 */
function Mark({ chosen }: { chosen: 'whole' | 'part' | undefined }) {
  return (
    <span
      className={clsx(
        'flex size-5 shrink-0 items-center justify-center rounded-full border',
        chosen ? 'border-primary' : 'border-input',
        chosen === 'whole' && 'bg-primary-fill text-primary-foreground',
      )}
    >
      {chosen === 'whole' && <Check className="size-3.5" strokeWidth={3} />}
      {chosen === 'part' && <span className="size-2.5 rounded-full bg-primary" />}
    </span>
  )
}
