/*
 * Shows a technician's terminals as a board with one column per known state, and a dialog with the
 * facts and photos of the one picked. The records are grouped by state on each render; columns,
 * phone list and CSV export all start from the same `series`. `shown` is the only state held here:
 * a click in either layout sets it, and closing the dialog clears it. MineBoard hands in
 * `stateOf`, which supplies each column with whether it is expanded, how to toggle it and whether
 * the screen is a phone's.
 */
import { Link } from '@inertiajs/react'
import { Package } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { saveCsv } from '@/lib/csv'
import { grouped } from '@/lib/grouped'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { MineBoard } from '@/servicedesk/technician/mine/MineBoard'
import type { ColumnColor } from '@/servicedesk/technician/mine/SearchableColumn'
import {
  SERIAL_LOOKS,
  SerieColumn,
  SerieListCard,
  SerieStateBadge,
} from '@/servicedesk/technician/mine/serialCards'
import {
  knownState,
  SERIAL_HEADING,
  type SerialState,
  serialCells,
} from '@/servicedesk/technician/mine/serialTexts'
import { Gallery } from '@/shell/files/Gallery'
import { Dialog } from '@/ui/Dialog'
import { EmptyState } from '@/ui/EmptyState'
import { Facts } from '@/ui/Facts'

type Serial = TerminalSerialRecord

/**
 * The array order is the order of the columns. The type does not demand that each SerialState is
 * listed: a state added to serialTexts but not here would count as known, so its terminals would
 * appear neither in a column of their own nor under "Otras".
 */
const COLUMNS: [state: SerialState, title: string, color: ColumnColor, emptyText: string][] = [
  ['atendida', 'Atendidas', 'amber', 'Nada por entregar'],
  ['retirada', 'Retiradas', 'orange', 'Sin series retiradas'],
  ['verificada', 'Verificadas', 'grey', 'Sin series verificadas'],
  ['devuelta', 'Devueltas', 'green', 'Sin series devueltas'],
  ['descartada', 'Descartadas', 'red', 'Sin series descartadas'],
]

/** The terminals that the technician has had in hand, and where each has got to. */
export default function MisSeries({ series = [] }: { series?: Serial[] }) {
  const { isOnline } = useOnlineStatus()
  // Holds the record itself, not its id, so an open dialog keeps what was clicked even if `series`
  // changes meanwhile.
  const [shown, setShown] = useState<Serial | null>(null)
  // States that the board does not know all fall under the key `undefined`: a terminal in
  // 'rendida' lands there and shows under "Otras", which is left out when there is no such group.
  const groups = grouped(series, ({ estado }) => knownState(estado))
  const others = groups.get(undefined)
  // The export writes the whole of `series`, whatever a column is searching for, because each
  // search lives inside its column.
  return (
    <MineBoard
      title="Mis Series"
      items={series}
      isOnline={isOnline}
      onExport={() => saveCsv('mis_series', SERIAL_HEADING, series.map(serialCells))}
      firstColumn="atendida"
      columns={stateOf => (
        <>
          {COLUMNS.map(([state, title, color, emptyText]) => (
            <SerieColumn
              key={state}
              {...{ title, color, emptyText }}
              {...stateOf(state)}
              icon={SERIAL_LOOKS[state].icon}
              items={groups.get(state) ?? NONE}
              onCardClick={setShown}
            />
          ))}
          {others && (
            <SerieColumn
              title="Otras"
              icon={Package}
              color="grey"
              {...stateOf('otras')}
              items={others}
              onCardClick={setShown}
            />
          )}
        </>
      )}
      listCard={serial => <SerieListCard serie={serial} onClick={setShown} />}
      empty={
        <EmptyState
          icon={Package}
          title="Sin series"
          description="Aparecen cuando retiras equipos en una visita."
        />
      }
    >
      <Dialog
        open={shown !== null}
        onOpenChange={() => setShown(null)}
        title={<span className="font-mono">{shown?.serie}</span>}
      >
        {shown && <SerialFacts serial={shown} isOnline={isOnline} />}
      </Dialog>
    </MineBoard>
  )
}

/**
 * One shared array, so that a column without terminals gets the same reference on each render. It
 * may stand below the component because it is read only when rendering, after the module has
 * loaded.
 */
const NONE: Serial[] = []

function SerialFacts({ serial, isOnline }: { serial: Serial; isOnline: boolean }) {
  const { incidente, comercio, codigo_comercio, fotos } = serial
  // An incident without a number of its own falls back to its id, so id 42 reads "#42". Without an
  // incident there is nothing to show or to link to, and offline the number stays plain text.
  const number = incidente && (incidente.ticket_qpl_interno || `#${incidente.id}`)
  const facts: [name: string, value: ReactNode][] = [
    ['Estado', <SerieStateBadge key="estado" estado={serial.estado} />],
    ['DDLL', serial.ddll],
    ['Comercio', comercio?.nombre_fantasia],
    ['Código', codigo_comercio],
    [
      'Ticket',
      incidente && isOnline ? (
        <Link
          key="ticket"
          href={route('qpl.mi-panel.ver-incidente', incidente.id)}
          className="font-medium text-primary-ink hover:underline"
        >
          {number}
        </Link>
      ) : (
        number
      ),
    ],
    ['Retiro', serial.fecha_retiro],
    ['Devolución', serial.fecha_devolucion],
    ['Guía de despacho', serial.numero_guia_despacho],
  ]
  // The length is compared with 0 because a bare `fotos.length &&` would print "0" for an empty
  // list.
  return (
    <div className="flex flex-col gap-4">
      <Facts facts={facts} />
      {fotos && fotos.length > 0 && <Gallery photos={fotos} />}
    </div>
  )
}
