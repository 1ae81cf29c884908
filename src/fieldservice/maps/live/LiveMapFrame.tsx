/*
 * Lays out the page round a live map: the filter rows, the notice of unplaced sites above the map,
 * and the details panel floating over it. The data shown comes from the `live` object that
 * useLiveMap returns, and no state is kept here. A tick goes out through setFilter and comes back
 * as new filters. The map in `children` is handed in ready made, so the caller must give it the
 * same `live` data for rows and pins to agree.
 */
import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { LocationDetailPanel } from '@/fieldservice/maps/live/LocationDetailPanel'
import { MapFilterRow } from '@/fieldservice/maps/live/MapFilterRow'
import { UnplacedSites } from '@/fieldservice/maps/live/UnplacedSites'
import type { LiveMap } from '@/fieldservice/maps/live/useLiveMap'
import { FullHeight, HeaderBar } from '@/shell/AppLayout'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'

type LiveMapFrameProps = {
  live: LiveMap
  actions?: PageHeaderAction[]
  /** The map itself. */
  children: ReactNode
}

/** A live map between its filters and the details of what was pressed. */
export function LiveMapFrame({ live, actions, children }: LiveMapFrameProps) {
  const { locations, states, filters, setFilter, opened, close } = live
  // Counts run over the whole feed, not over what the filters leave: with 3 tickets in a state,
  // its row says 3 whether ticked or not. Records without usable coordinates count too.
  const count = (isMeant: (record: (typeof locations)[number]) => boolean) => locations.filter(isMeant).length
  return (
    <>
      <Head title="Mapa en vivo" />
      <HeaderBar>
        <PageHeader title="Mapa en vivo" className="flex-1" actions={actions} />
      </HeaderBar>
      <FullHeight>
        <div className="flex min-h-0 min-w-0 flex-1 max-lg:flex-col">
          <fieldset className="flex min-w-0 shrink-0 gap-1 border-border p-3 max-lg:overflow-x-auto max-lg:border-b lg:w-60 lg:flex-col lg:overflow-y-auto lg:border-r">
            <legend className="sr-only">Mostrar en el mapa</legend>
            <MapFilterRow
              label="Usuarios"
              emoji="👤"
              color="blue"
              checked={filters.usuarios !== false}
              onChange={isOn => setFilter('usuarios', isOn)}
              count={count(({ tipo_ubicacion }) => tipo_ubicacion === 'usuario')}
            />
            {states.map(({ value, label, color }) => {
              // The state's value is both what a ticket's estado must equal and the key its filter
              // is kept under. A state with no tickets stays in the list, dimmed but still usable.
              const tickets = count(
                ({ tipo_ubicacion, estado }) => tipo_ubicacion === 'ticket' && estado === value,
              )
              return (
                <MapFilterRow
                  key={value}
                  label={label}
                  color={color}
                  checked={filters[value] !== false}
                  onChange={isOn => setFilter(value, isOn)}
                  count={tickets}
                  dimmed={tickets === 0}
                />
              )
            })}
          </fieldset>
          <div className="flex min-h-0 min-w-0 flex-1 flex-col">
            <UnplacedSites sites={live.unplaced} />
            <div className="relative flex min-h-0 min-w-0 flex-1">
              {children}
              {opened && (
                <section
                  aria-label="Detalle"
                  className="absolute top-3 right-3 z-10 max-h-[calc(100%-1.5rem)] w-88 overflow-y-auto rounded-md border border-border bg-card shadow-float max-phone:inset-x-0 max-phone:top-auto max-phone:bottom-0 max-phone:max-h-[65%] max-phone:w-auto max-phone:rounded-b-none"
                >
                  <LocationDetailPanel location={opened} estadosConfig={states} onClose={close} />
                </section>
              )}
            </div>
          </div>
        </div>
      </FullHeight>
    </>
  )
}
