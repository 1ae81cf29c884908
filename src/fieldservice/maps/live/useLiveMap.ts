/*
 * Holds the state of a live map: the filters and the open entry live here, while records, states
 * and unplaced sites come in as arguments. The names given to useFeedRefresh are those of the two
 * arguments that make up the feed.
 */
import { useState } from 'react'
import {
  identityOf,
  type MapFilters,
  type MapLocationRecord,
  type MapState,
  type UnplacedSite,
} from '@/fieldservice/maps/mapRecord'
import { useFeedRefresh } from '@/fieldservice/maps/useFeedRefresh'
import { useSteady } from '@/fieldservice/maps/useSteady'

export type LiveMapProps = {
  ubicaciones?: MapLocationRecord[]
  sinCoordenadas?: UnplacedSite[]
  estados?: MapState[]
}

const NONE: never[] = []

/** What both live maps know: the feed, what is shown of it, and the entry whose details are open. */
export function useLiveMap({ ubicaciones = NONE, sinCoordenadas = NONE, estados = NONE }: LiveMapProps) {
  const locations = useSteady(ubicaciones)
  const states = useSteady(estados)
  const [filters, setFilters] = useState<MapFilters>({})
  // The identity is kept, not the record. If the record drops out of the feed the details close,
  // and they return with it unless something else was opened or closed meanwhile.
  const [openId, setOpenId] = useState<string | null>(null)
  useFeedRefresh('ubicaciones', 'sinCoordenadas')
  return {
    locations,
    unplaced: sinCoordenadas,
    states,
    filters,
    // Builds on the latest filters, so two changes in one go both count.
    setFilter: (key: string, isOn: boolean) => setFilters(now => ({ ...now, [key]: isOn })),
    /** Follows its record through every refresh. */
    opened: openId === null ? undefined : locations.find(record => identityOf(record) === openId),
    open: (record: MapLocationRecord) => setOpenId(identityOf(record)),
    close: () => setOpenId(null),
  }
}

export type LiveMap = ReturnType<typeof useLiveMap>
