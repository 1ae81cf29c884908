/*
 * Draws the panel of one module: its name, a search field, the matching entries and a line on the
 * connection. The search text belongs to the caller; here it is only passed to the filter, whose
 * result goes to the list. Where the panel floats over the page, window listeners also report when
 * it should go.
 */
import clsx from 'clsx'
import { useEffect, useEffectEvent } from 'react'
import { filterModule } from '../filterModule'
import { findModule, moduleItems, type Navigation } from '../menu'
import { ModulePanelEntries } from './ModulePanelEntries'
import { ModulePanelPlace } from './ModulePanelPlace'
import { ModulePanelSearch } from './ModulePanelSearch'

type ModulePanelProps = {
  navigation: Navigation
  currentModule: string
  searchQuery: string
  onSearchChange: (text: string) => void
  onItemClick?: () => void
  /** Given where the panel stands over the page: an entry, a press beside it or Escape ends that. */
  onLeave?: () => void
  /** Whether the menu hears of changed permissions. */
  sidebarConnected?: boolean
  /** When the permissions last changed. */
  lastUpdate?: string | null
}

/** The entries of the chosen module, beside the rail. */
export function ModulePanel({
  navigation,
  currentModule,
  searchQuery,
  onSearchChange,
  onItemClick,
  onLeave,
  sidebarConnected = true,
  lastUpdate = null,
}: ModulePanelProps) {
  // Stands before the early return, because React needs the same hooks in the same order on every
  // render.
  useLeaving(onLeave)
  const module = findModule(navigation, currentModule)
  if (!module) return null

  // Only the list gets the filtered copy; the heading and the "no results" text use the whole
  // module. A given `onLeave` takes the place of `onItemClick` on the entries.
  const found = filterModule(module, searchQuery)
  // Trimmed as in `filterModule`, so that spaces alone neither filter the entries nor unfold the
  // subgroups.
  const searching = searchQuery.trim() !== ''
  return (
    <ModulePanelPlace module={module}>
      <ModulePanelSearch value={searchQuery} onChange={onSearchChange} />
      <div className="min-h-0 flex-1 overflow-y-auto px-2.5 pb-3 [scrollbar-width:thin]">
        <ModulePanelEntries
          key={module.id}
          module={found}
          searching={searching}
          onItemClick={onLeave ?? onItemClick}
        />
        {searching && !moduleItems(found).length && (
          <p role="status" className="break-words px-2 py-3 text-xs opacity-75">
            Sin resultados para "{searchQuery.trim()}"
            <span className="mt-1 block">Solo se buscó en el menú de {module.name}.</span>
          </p>
        )}
      </div>
      <footer className="flex items-center gap-1.5 px-4 py-2.5 text-2xs">
        <span
          className={clsx(
            'size-1.5 rounded-full',
            sidebarConnected ? 'animate-pulse bg-success' : 'bg-muted-foreground',
          )}
        />
        <span className="opacity-75">{sidebarConnected ? 'Sincronizado' : 'Sin conexión'}</span>
        {lastUpdate && (
          <span className="text-info" title="Menú actualizado">
            •
          </span>
        )}
      </footer>
    </ModulePanelPlace>
  )
}

function useLeaving(onLeave: (() => void) | undefined): void {
  // Calls the `onLeave` of the latest render, so the effect needn't depend on a function that may
  // be new each time.
  const leave = useEffectEvent(() => onLeave?.())
  // As a boolean it changes only when the panel starts or stops floating, and only then are the
  // listeners replaced.
  const floats = onLeave !== undefined
  useEffect(() => {
    if (!floats) return
    const hear = (event: Event) => {
      // Of the keys only Escape counts; a press counts when its target has no ancestor marked
      // `data-desk-menu`, nor the mark itself.
      const isOver =
        event instanceof KeyboardEvent
          ? event.key === 'Escape'
          : !(event.target as Element).closest('[data-desk-menu]')
      if (isOver) leave()
    }
    window.addEventListener('pointerdown', hear)
    window.addEventListener('keydown', hear)
    return () => {
      window.removeEventListener('pointerdown', hear)
      window.removeEventListener('keydown', hear)
    }
  }, [floats])
}
