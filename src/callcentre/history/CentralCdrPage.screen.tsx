/*
 * Shows the history of calls as a filtered, paged table whose rows and filters arrive as page
 * props. Changed filters go through `useServerList`, which is told to ask for `llamadas` and
 * `filters` alone. The sync button takes another way: `useSync` posts to its own route and, once
 * that reports success, has the rows sent again. The columns only format what a row holds, so they
 * are kept outside the component.
 */
import { FileClock, Phone, Play, Search } from 'lucide-react'
import { CentralPage, refreshAction } from '@/callcentre/frame/CentralPage'
import { useSync } from '@/callcentre/frame/useSync'
import { CDR_DISPOSITION_OPTIONS, type CdrRecord, callOutcomes } from '@/callcentre/model/calls'
import { callLength, countOf } from '@/callcentre/model/figures'
import { inWords } from '@/callcentre/model/inWords'
import { dateAs } from '@/lib/dates'
import { counted } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { DayInput } from '@/shell/lists/DaysFilter'
import { LinkPager } from '@/shell/lists/LinkPager'
import { type Filters, type ServerList, useServerList } from '@/shell/lists/useServerList'
import { Badge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Input, NativeSelect } from '@/ui/Field'

type CentralCdrPageProps = { llamadas?: Partial<LinkedData<CdrRecord>>; filters?: Filters }

/**
 * Both props may be missing: the page then stands with an empty table, no badge and no pager.
 */
export default function CentralCdrPage({ llamadas = {}, filters = {} }: CentralCdrPageProps) {
  const calls = llamadas.data ?? []
  // The server's total may go beyond the rows of this page; without one, the rows at hand are
  // counted. A total of 0 is kept as it is and hides the badge.
  const count = llamadas.total ?? calls.length
  const list = useServerList(route('admin.central.cdr.index'), filters, {
    wait: 500,
    only: ['llamadas', 'filters'],
  })
  // The second argument has to be the name of the prop that brings the rows, as it is the only one
  // asked for again after a sync.
  const { busy, sync } = useSync(route('admin.central.cdr.sync'), 'llamadas')
  return (
    <CentralPage
      title="Historial de Llamadas"
      subtitle="CDR sincronizado desde xCALLY MOTION"
      icon={<FileClock />}
      badge={count > 0 && <Badge>{counted(count, 'llamada')}</Badge>}
      actions={[refreshAction(sync, { busy, label: 'Sincronizar' })]}
    >
      <search className="card grid grid-cols-1 items-center gap-3 p-4 sm:grid-cols-2 xl:grid-cols-4">
        <div className="relative">
          <Search
            className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <Input
            inputMode="search"
            className="pl-8"
            aria-label="Buscar llamadas"
            placeholder="Buscar origen, destino, agente..."
            value={list.value('search')}
            onChange={event => list.type('search', event.target.value)}
          />
        </div>
        <NativeSelect
          aria-label="Disposición"
          options={CDR_DISPOSITION_OPTIONS}
          value={list.value('disposition') || 'all'}
          onChange={({ target: { value } }) => list.choose({ disposition: value === 'all' ? '' : value })}
        />
        <Day name="Desde" filter="fecha_inicio" list={list} />
        <Day name="Hasta" filter="fecha_fin" list={list} />
      </search>
      <DataTable
        label="Llamadas"
        rows={calls}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        empty={<EmptyState icon={Phone} title="No se encontraron llamadas con los filtros aplicados." />}
      />
      {(llamadas.last_page ?? 1) > 1 && <LinkPager data={llamadas as LinkedData<CdrRecord>} />}
    </CentralPage>
  )
}

/**
 * `filter` is the key both for reading the value and for writing it, so it must be the name the
 * server knows. The visible name is hidden from screen readers because `DayInput` is given the
 * same one.
 */
const Day = ({ name, filter, list }: { name: string; filter: string; list: ServerList }) => (
  <div className="flex items-center gap-2 [&>input]:flex-1">
    <span className="w-12 shrink-0 text-muted-foreground" aria-hidden>
      {name}
    </span>
    <DayInput name={name} value={list.value(filter)} onChange={day => list.choose({ [filter]: day })} />
  </div>
)

/**
 * An empty text gets the dash too, not just null.
 */
const Line = ({ children }: { children: string | null }) => (
  <span className="whitespace-nowrap font-mono">{children || '-'}</span>
)

/**
 * It can stand below the component because it is read when that renders, after the whole module
 * has run.
 */
const COLUMNS: Column<CdrRecord>[] = [
  {
    key: 'calldate',
    header: 'Fecha',
    className: 'whitespace-nowrap',
    // The fallback is the text as it came, and a dash just where that is null or empty.
    cell: ({ calldate }) => dateAs('05-05-25, 14:30', calldate, { empty: calldate || '-' }),
  },
  { key: 'src', header: 'Origen', cell: ({ src }) => <Line>{src}</Line> },
  { key: 'dst', header: 'Destino', cell: ({ dst }) => <Line>{dst}</Line> },
  {
    key: 'agente',
    header: 'Agente',
    className: 'truncate',
    cell: ({ agente_nombre }) => agente_nombre || '-',
  },
  {
    key: 'disposition',
    header: 'Disposición',
    // The call centre's own term stays in the badge, with its translation beside it; a term that
    // `inWords` doesn't know leaves the second text blank.
    cell: ({ disposition }) => (
      <span className="flex flex-wrap items-center gap-x-2 max-phone:flex-col max-phone:items-end">
        <Badge tone={callOutcomes.term(disposition).tone}>{disposition || 'N/A'}</Badge>
        <span className="text-muted-foreground text-xs">{inWords(disposition)}</span>
      </span>
    ),
    phone: 'corner',
  },
  {
    key: 'duration',
    header: 'Duración',
    // A duration that is missing, unreadable or 0 gives way to the answered time: 0 with a
    // `billsec` of 65 reads "1:05", and null in both reads "0:00".
    cell: ({ duration, billsec }) => callLength(countOf(duration) > 0 ? duration : billsec),
  },
  {
    key: 'recording',
    header: 'Grabación',
    hasButtons: true,
    // Either field is enough for the link to be offered, but neither goes into it: the route is
    // built from the id of the row.
    cell: ({ id, recording_url, uniqueid }) =>
      recording_url || uniqueid ? (
        <a
          href={route('admin.central.cdr.streaming', { llamadaId: id })}
          target="_blank"
          rel="noreferrer"
          title="Escuchar grabación"
          className={buttonClass({ variant: 'ghost', size: 'small', className: 'max-phone:-ml-2.5' })}
        >
          <Play />
          <span className="phone:sr-only">Escuchar grabación</span>
        </a>
      ) : (
        <span className="max-phone:hidden">-</span>
      ),
  },
]
