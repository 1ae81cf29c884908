/*
 * Lets the technician choose visits and a travel mode, finds where he is, has the server order the
 * stops and then shows the route in place of the choice. The position is asked for as soon as the
 * page opens and again at each calculation, so `origin` is mainly a fallback for the second
 * question. A successful answer fills `result`, which brings up the tabs and switches `view` to
 * the map; a failure leaves a text in `error` and the view as it was.
 */
import { Head } from '@inertiajs/react'
import { ListChecks, Map as MapIcon, Route } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import type { Coordinates } from '@/shell/places/googleMaps'
import type { OptimisedRoute, RouteMode } from '@/shell/places/optimisedRoute'
import { ActionBar } from '@/shell/visits/ActionBar'
import { positionWithin } from '@/shell/visits/positionWithin'
import { calculateRoute, type PlannedVisit, type StopNames } from '@/shell/visits/route/calculateRoute'
import { RouteChoice } from '@/shell/visits/route/RouteChoice'
import { RouteResult } from '@/shell/visits/route/RouteResult'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

/** Time enough to answer the phone's question whether the page may know the place. */
const PATIENCE_MS = 15_000
/**
 * Enough for a second question: when it brings nothing, the position found earlier serves as the
 * start.
 */
const SHORT_PATIENCE_MS = 3000

type View = 'choice' | 'map'
type RoutePlannerProps<Visit extends PlannedVisit> = {
  visits: Visit[]
  /** Chosen at first. */
  ofDay: number[]
  /**
   * Also called on stops that came back from the server, which carry the address as `direccion`;
   * hence the type without `direccion_completa`.
   */
  namesOf: (visit: Omit<Visit, 'direccion_completa'>) => StopNames
  /** Where the server puts them in order. */
  calculateAt: string
  /** The day's page. */
  backHref: string
  words: {
    /** "Incidentes" */
    visits: string
    noVisits: string
    noneChosen: string
    noOrigin: string
  }
}

/** Puts the day's visits in a good order, from where the technician is, and hands the way over to the maps service. */
export function RoutePlanner<Visit extends PlannedVisit>({
  visits,
  ofDay,
  namesOf,
  calculateAt,
  backHref,
  words,
}: RoutePlannerProps<Visit>) {
  const { isOnline } = useNetworkInfo()
  // `ofDay` counts on the first render only. Later changes to it leave the choice alone.
  const [chosen, setChosen] = useState<ReadonlySet<number>>(() => new Set(ofDay))
  const [mode, setMode] = useState<RouteMode>('driving')
  const [origin, setOrigin] = useState<Coordinates>()
  const [isCalculating, setIsCalculating] = useState(false)
  const [error, setError] = useState<string | null>(null)
  const [result, setResult] = useState<{ route: OptimisedRoute; origin: Coordinates }>()
  const [view, setView] = useState<View>('choice')

  // An answer after the page was left is dropped, and an empty one keeps an origin that
  // `calculate` may have set meanwhile.
  useEffect(() => {
    let left = false
    void findOrigin(PATIENCE_MS).then(found => left || setOrigin(now => found ?? now))
    return () => {
      left = true
    }
  }, [])

  const calculate = async () => {
    // Keeps the order of `visits`, not that of choosing.
    const wanted = visits.filter(({ id }) => chosen.has(id))
    if (wanted.length === 0) return setError(words.noneChosen)
    setIsCalculating(true)
    setError(null)
    // He may have driven on since the page was opened.
    const start = (await findOrigin(origin ? SHORT_PATIENCE_MS : PATIENCE_MS)) ?? origin
    setOrigin(start)
    // The button is free again while a longer search goes on, for instance because the permission
    // question is still open. A position found then is stored and clears the message, but the
    // route waits for another press.
    if (!start) {
      setIsCalculating(false)
      setError(words.noOrigin)
      const found = await findOrigin(PATIENCE_MS)
      if (!found) return
      setOrigin(found)
      // Another press may have put a different error here by now, and that one must stay.
      return setError(now => (now === words.noOrigin ? null : now))
    }
    const answer = await calculateRoute(calculateAt, { visits: wanted, origen: start, modo: mode, namesOf })
    setIsCalculating(false)
    // A text is the reason for the failure; an earlier `result` and its tab remain.
    if (typeof answer === 'string') return setError(answer)
    // Kept together because `origin` may move on, while the map and links must start where this
    // route was calculated from.
    setResult({ route: answer, origin: start })
    setView('map')
  }

  return (
    <AppLayout
      header={
        <PageHeader
          title="Optimizar Rutas"
          subtitle="El mejor orden para tus visitas, desde donde estás"
          icon={<Route />}
          backHref={backHref}
          tabs={
            result && {
              value: view,
              onChange: value => setView(value as View),
              items: [
                { value: 'choice', label: words.visits, icon: <ListChecks /> },
                { value: 'map', label: 'Ruta', icon: <MapIcon /> },
              ],
            }
          }
        />
      }
    >
      <Head title="Optimizar Rutas - Técnico" />
      {error && <Alert tone="error">{error}</Alert>}
      {view === 'map' && result ? (
        <RouteResult {...result} />
      ) : (
        <>
          <RouteChoice
            label={words.visits}
            empty={words.noVisits}
            visits={visits}
            namesOf={namesOf}
            chosen={chosen}
            onChoose={setChosen}
            mode={mode}
            onMode={setMode}
            disabled={isCalculating}
          />
          <ActionBar>
            <Button disabled={isCalculating || !isOnline} aria-busy={isCalculating} onClick={calculate}>
              <Route aria-hidden />
              {isCalculating ? 'Calculando...' : `Calcular ruta (${chosen.size})`}
            </Button>
          </ActionBar>
        </>
      )}
    </AppLayout>
  )
}

/**
 * Turns the device's `latitud` and `longitud` into the `lat` and `lng` of the maps code; undefined
 * passes through.
 */
async function findOrigin(milliseconds: number): Promise<Coordinates | undefined> {
  const found = await positionWithin(milliseconds)
  return found && { lat: found.latitud, lng: found.longitud }
}
