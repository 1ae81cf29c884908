/*
 * Draws the column of direct links and modules, with a button below that shows or hides the panel.
 * It keeps no state: the caller says which module is chosen and whether the panel is open, and
 * hears of clicks through the two callbacks. Links and modules are told apart by whether they have
 * an `id`.
 */
import { ChevronsLeft, ChevronsRight } from 'lucide-react'
import { Tooltip } from '@/ui/Tooltip'
import { isDirectLink, isMenuGroup, type MenuGroup, moduleHasCurrent, type Navigation } from '../menu'
import { moveFocusWithArrows } from './moveFocusWithArrows'
import { RailLinkButton } from './RailLinkButton'
import { RailModuleButton } from './RailModuleButton'

type ModuleRailProps = {
  navigation: Navigation
  currentModule: string
  onSelectModule: (module: string) => void
  panelOpen: boolean
  onTogglePanel: () => void
}

/** The narrow column of modules; administration keeps to itself at the end. */
export function ModuleRail({
  navigation,
  currentModule,
  onSelectModule,
  panelOpen,
  onTogglePanel,
}: ModuleRailProps) {
  // Filtering keeps the order of `navigation` within the links and within the modules, however the
  // two are mixed.
  const links = navigation.filter(isDirectLink)
  const groups = navigation.filter(isMenuGroup)
  const modules = groups.filter(group => group.id !== 'admin')
  // May be undefined; then neither its button nor the line before it is drawn.
  const admin = groups.find(group => group.id === 'admin')

  // A module counts as active only while the panel is open, so with the panel hidden no button is
  // marked as expanded. `hasCurrent` doesn't depend on the panel: the page on screen may belong to
  // a module other than the chosen one.
  const moduleButton = (group: MenuGroup) => (
    <RailModuleButton
      key={group.id}
      item={group}
      isActive={panelOpen && group.id === currentModule}
      hasCurrent={moduleHasCurrent(group)}
      onSelect={onSelectModule}
    />
  )
  return (
    <nav
      aria-label="Módulos"
      onKeyDown={moveFocusWithArrows}
      className="flex h-full w-16 shrink-0 flex-col border-border border-r bg-sidebar text-sidebar-foreground"
    >
      {/* Its end fades out, so that modules below the edge of a low screen are not missed. */}
      <div className="flex min-h-0 flex-1 flex-col gap-0.5 overflow-y-auto px-1 pt-2 pb-6 [mask-image:linear-gradient(to_top,transparent,black_1.5rem)] [scrollbar-width:none]">
        {links.map(link => (
          <RailLinkButton key={link.href} item={link} />
        ))}
        {links.length > 0 && modules.length > 0 && <Separator />}
        {modules.map(moduleButton)}
        {admin && <Separator />}
        {admin && moduleButton(admin)}
      </div>
      {groups.length > 0 && <PanelToggle panelOpen={panelOpen} onToggle={onTogglePanel} />}
    </nav>
  )
}

/**
 * Must not shrink, as the column is a flex box whose buttons give way on a low screen.
 */
const Separator = () => <hr className="mx-3 my-1.5 shrink-0 border-border" />

function PanelToggle({ panelOpen, onToggle }: { panelOpen: boolean; onToggle: () => void }) {
  // Names what a click will do, not the present state. It is also the button's `aria-label`, since
  // the button holds nothing but an icon.
  const name = panelOpen ? 'Ocultar panel' : 'Mostrar panel'
  const Icon = panelOpen ? ChevronsLeft : ChevronsRight
  return (
    <Tooltip text={`${name} (Ctrl+B)`} side="right" delay={150}>
      <button
        type="button"
        aria-label={name}
        onClick={onToggle}
        className="-outline-offset-2 m-1 flex h-9 shrink-0 items-center justify-center rounded-sm hover:bg-sidebar-hover"
      >
        <Icon className="size-4" />
      </button>
    </Tooltip>
  )
}
