/*
 * Lets people move between the settings sections through two controls over the same groups. Both
 * are rendered, and the width of the screen decides by style alone which one is seen. Either way
 * the choice goes through `open`, which asks the server for the page of that section, and the new
 * selection comes back as `active`.
 */
import { router } from '@inertiajs/react'
import clsx from 'clsx'
import type { HrSettingsSection } from '@/hr/model/masterTables'
import { sectionIcon } from '@/hr/settings/sectionIcons'

type SectionNavigationProps = { sections: HrSettingsSection[]; active: string; onOpen: () => void }

/** A column beside the table at desks, a select above it elsewhere. */
export function SectionNavigation({ sections, active, onOpen }: SectionNavigationProps) {
  // A Set keeps the order in which values first appear, so groups from A, B, A come out as A, B.
  // Sections of one group need not stand together, as they are gathered by filtering below.
  const groups = [...new Set(sections.map(({ grupo }) => grupo))]
  // The page keeps its state during the visit, so whatever belonged to the old table has to be
  // cleared by `onOpen`. That happens on success only: if the visit fails, the old table remains
  // along with its search.
  const open = (seccion: string) =>
    router.get(
      route('rrhh.configuracion.index'),
      { seccion },
      { preserveState: true, preserveScroll: true, onSuccess: onOpen },
    )
  // The select follows `active` and not the last press, so it shows the new section only when the
  // server has answered. Anything added to one control has to be added to the other.
  return (
    <>
      <select
        aria-label="Tabla"
        className="control lg:hidden"
        value={active}
        onChange={event => open(event.target.value)}
      >
        {groups.map(group => (
          <optgroup key={group} label={group}>
            {sections
              .filter(({ grupo }) => grupo === group)
              .map(({ id, nombre }) => (
                <option key={id} value={id}>
                  {nombre}
                </option>
              ))}
          </optgroup>
        ))}
      </select>
      <nav
        aria-label="Tablas maestras"
        className="card sticky top-4 max-h-[calc(100dvh-6rem)] w-64 shrink-0 overflow-y-auto p-2 max-lg:hidden"
      >
        {groups.map(group => (
          <div key={group} className="mb-2">
            <h3 className="px-2 py-1.5 font-medium text-muted-foreground text-xs uppercase">{group}</h3>
            {sections
              .filter(({ grupo }) => grupo === group)
              .map(({ id, nombre, icono }) => {
                // JSX takes a lower-case name for an HTML tag, so the component found needs a
                // capitalised variable.
                const Icon = sectionIcon(icono)
                return (
                  <button
                    key={id}
                    type="button"
                    aria-current={id === active ? 'true' : undefined}
                    onClick={() => open(id)}
                    className={clsx(
                      'flex w-full items-center gap-2 rounded-md px-2 py-2 text-left',
                      id === active ? 'bg-primary-soft font-medium text-primary-ink' : 'hover:bg-muted',
                    )}
                  >
                    <Icon className="size-4 shrink-0" aria-hidden />
                    {nombre}
                  </button>
                )
              })}
          </div>
        ))}
      </nav>
    </>
  )
}
