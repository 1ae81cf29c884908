/*
 * Gives a page of records its frame: header with count and export, foldable columns and, on a
 * phone, a plain list as the other view. The page supplies the columns and cards as functions; the
 * board keeps the state of view, folding and list length, and hands each column its share through
 * stateOf. Wide screens have no tabs and show the columns whatever view was chosen.
 */
import { Head } from '@inertiajs/react'
import { Columns3, FileDown, List } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { ConnectionBadge } from '@/ui/ConnectionBadge'

/** What each column hears of the board. */
type ColumnState = { expanded: boolean; onToggle: () => void; isMobile: boolean }

/**
 * Items need an id because it is the key of each entry in the phone's list.
 */
type MineBoardProps<Item extends { id: number }> = {
  title: string
  items: Item[]
  isOnline: boolean
  /** Makes the file of everything that the page holds. */
  onExport: () => void
  /** The column that a phone shows open at first. */
  firstColumn: string
  /**
   * The page calls stateOf with a key of its own for each column. The keys must differ, or two
   * columns would fold together, and one of them should equal firstColumn.
   */
  columns: (stateOf: (key: string) => ColumnState) => ReactNode
  /** One item in a phone's list. */
  listCard: (item: Item) => ReactNode
  /**
   * Used in the phone's list only; in the column view an empty board is left to the columns
   * themselves.
   */
  empty: ReactNode
  /** Dialogs. */
  children?: ReactNode
}

/**
 * How many entries the phone's list shows at first, and how many each press adds.
 */
const PAGE = 20

/** A technician's own records in columns; phones fold the columns, and offer one list instead. */
export function MineBoard<Item extends { id: number }>(props: MineBoardProps<Item>) {
  const { title, items, isOnline, onExport, firstColumn, columns, listCard, empty, children } = props
  const { isMobile } = useDeviceDetection()
  const [view, setView] = useState('columnas')
  // firstColumn counts only on the first render; after that the technician's own folding stands.
  const [open, setOpen] = useState<readonly string[]>([firstColumn])
  // With 45 items the list shows 20, then 40, and the button offers 25 and then 5 more. At a limit
  // of 60 the button is gone.
  const [limit, setLimit] = useState(PAGE)
  const stateOf = (key: string): ColumnState => ({
    isMobile,
    expanded: open.includes(key),
    // Makes a new array instead of changing the old one, since React skips an update that sets the
    // same reference. Several columns can be open at once.
    onToggle: () => setOpen(open.includes(key) ? open.filter(other => other !== key) : [...open, key]),
  })
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          badge={
            <span className="flex items-center gap-2">
              <Badge icon={false}>{items.length}</Badge>
              {(!isOnline || !isMobile) && <ConnectionBadge isOnline={isOnline} />}
            </span>
          }
          actions={[
            {
              label: 'Exportar CSV',
              icon: <FileDown />,
              variant: 'outline',
              disabled: items.length === 0,
              onClick: onExport,
            },
          ]}
          tabs={
            isMobile
              ? {
                  value: view,
                  onChange: setView,
                  items: [
                    { value: 'columnas', label: 'Columnas', icon: <Columns3 /> },
                    { value: 'lista', label: 'Lista', icon: <List /> },
                  ],
                }
              : null
          }
        />
      }
    >
      <Head title={title} />
      {isMobile && view === 'lista' ? (
        <>
          {items.length === 0 && empty}
          <ul aria-label={title} className="flex flex-col gap-2.5">
            {items.slice(0, limit).map(item => (
              <li key={item.id}>{listCard(item)}</li>
            ))}
          </ul>
          {items.length > limit && (
            <Button variant="outline" onClick={() => setLimit(limit + PAGE)}>
              Cargar más ({items.length - limit} restantes)
            </Button>
          )}
        </>
      ) : (
        <div className="flex flex-col gap-3 phone:grid phone:grid-cols-[repeat(auto-fill,minmax(14.5rem,1fr))]">
          {columns(stateOf)}
        </div>
      )}
      {children}
    </AppLayout>
  )
}
