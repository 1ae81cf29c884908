/*
 * Shows an incident's history a few entries at a time and fetches older pages once those at hand
 * are used up. `useEntries` joins the entries from the prop with the pages loaded later, and the
 * card only decides how many of them to show. One button changes its role with the state: unfold,
 * load, or fold again. When the prop brings different entries, the loaded pages no longer count.
 */
import { useState } from 'react'
import { counted } from '@/lib/format'
import { call } from '@/lib/http'
import { activityTag } from '@/servicedesk/model/activityKinds'
import type { IncidentActivity, IncidentRecord } from '@/servicedesk/model/incident'
import { formatFechaHora } from '@/servicedesk/model/incidenteFormatters'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

const FIRST = 5
const STEP = 10
const PAGE = 50

type HistorialActividadesCardProps = {
  incidente: Pick<IncidentRecord, 'id' | 'actividades' | 'actividades_count'>
}

/** What happened to the incident. The first entries come with it; others are asked for once those are shown. */
export function HistorialActividadesCard({ incidente }: HistorialActividadesCardProps) {
  const { atHand, isLoading, loadMore } = useEntries(incidente)
  const [shown, setShown] = useState(FIRST)
  // A count of 0 or none falls back to what is at hand.
  const total = incidente.actividades_count || atHand.length
  // With 50 at hand, 120 in total and 5 shown, 45 are left. It turns negative once the limit
  // passes the list, hence the test for more than 0.
  const left = Math.min(atHand.length, total) - shown
  const onServer = total - atHand.length

  return (
    <Card
      title="Historial de Actividades"
      action={<Badge icon={null}>{counted(total, 'registro')}</Badge>}
      empty={atHand.length === 0 && 'No hay actividades registradas'}
      className="flex flex-col gap-3"
    >
      <ol className="flex flex-col gap-3.5">
        {atHand.slice(0, shown).map(entry => (
          <Entry key={entry.id} {...entry} />
        ))}
      </ol>
      {total > FIRST &&
        (left > 0 ? (
          <Button variant="outline" onClick={() => setShown(shown + STEP)}>
            Ver más ({left} cargadas)
          </Button>
        ) : onServer > 0 ? (
          <Button
            variant="outline"
            disabled={isLoading}
            onClick={async () => {
              await loadMore()
              // Counts from the newest value, as time has passed since the click. It also runs
              // after a failed load, where the higher limit merely exceeds the list.
              setShown(count => count + STEP)
            }}
          >
            {isLoading ? 'Cargando...' : `Cargar más (${onServer} restantes en servidor)`}
          </Button>
        ) : (
          shown > FIRST && (
            <Button variant="outline" onClick={() => setShown(FIRST)}>
              Ver menos
            </Button>
          )
        ))}
      {onServer > 0 && shown >= atHand.length && !isLoading && (
        <p className="text-center text-muted-foreground text-xs">
          Mostrando {atHand.length} de {total} actividades
        </p>
      )}
    </Card>
  )
}

/** The incident's entries and the pages loaded after them, which belong to just these entries. */
function useEntries({ id, actividades = [] }: HistorialActividadesCardProps['incidente']) {
  const [isLoading, setLoading] = useState(false)
  // `after` remembers which entries the pages were loaded for. `last` starts at 1 because the
  // incident's own entries stand for the first page, so the first request asks for page 2.
  const [pages, setPages] = useState({ after: actividades, last: 1, entries: [] as IncidentActivity[] })
  const isCurrent = sameEntries(pages.after, actividades)
  // Stale pages are ignored while rendering and stay in state until the next load overwrites them.
  const { last, entries } = isCurrent ? pages : { last: 1, entries: [] }
  const atHand = [...actividades, ...entries]

  const loadMore = async () => {
    if (isLoading) return
    setLoading(true)
    const query = { page: last + 1, per_page: PAGE }
    const url = route('qpl.incidentes.actividades.index', id)
    const reply = await call<{ data?: IncidentActivity[] }>('GET', url, { query }).catch(() => undefined)
    // Pages shift when entries are added in between, so a page can repeat some already here;
    // repeats would give two rows the same key.
    const known = new Set(atHand.map(entry => entry.id))
    // A failed or empty answer leaves `last` alone, and the next click asks for the same page
    // again.
    if (reply?.data?.length) {
      const fresh = reply.data.filter(entry => !known.has(entry.id))
      setPages({ after: actividades, last: last + 1, entries: [...entries, ...fresh] })
    }
    setLoading(false)
  }
  return { atHand, isLoading, loadMore }
}

/** Every reload brings new records; only other contents make the loaded pages stale. */
const sameEntries = (one: IncidentActivity[], other: IncidentActivity[]) =>
  one === other ||
  (one.length === other.length &&
    one.every(({ id, descripcion }, index) => {
      // The lengths were compared first, so the index exists.
      const same = other[index]!
      return id === same.id && descripcion === same.descripcion
    }))

/**
 * A missing or empty user name gives "?" in the circle. The text is cut to two lines, with the
 * whole of it in the title.
 */
function Entry({ usuario, tipo, descripcion, created_at }: IncidentActivity) {
  const tag = activityTag(tipo)
  return (
    <li className="flex gap-3">
      <span
        className="flex size-7 shrink-0 items-center justify-center rounded-full bg-muted font-semibold text-muted-foreground text-xs"
        aria-hidden
      >
        {usuario?.nombre?.charAt(0) || '?'}
      </span>
      <div className="min-w-0 flex-1">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <span className="font-medium">{usuario?.nombre}</span>
          <Badge tone={tag.tone}>{tag.label}</Badge>
        </p>
        <p className="wrap-anywhere line-clamp-2" title={descripcion}>
          {descripcion}
        </p>
        <p className="text-muted-foreground text-xs tabular-nums">{formatFechaHora(created_at)}</p>
      </div>
    </li>
  )
}
