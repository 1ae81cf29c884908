/*
 * Lists the time intervals and schedules of the call centre on two tabs, and lets the user add or
 * delete either kind. Both lists come from one shared read, so they load, fail and refresh
 * together whichever tab is open. Deleting goes through `central.act`, which is given the request
 * and a function that takes the entry out of the lists. Adding goes through `EntryDialog`, which
 * hands `central.saved` on as its callback. `Entries` and `Entry` give both tabs the same frame.
 */
import { CalendarDays, Clock, type LucideIcon, Plus, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { CentralEntryDialog } from '@/callcentre/frame/CentralEntryDialog'
import { CentralList, CentralPage, PlaceholderLines, refreshAction } from '@/callcentre/frame/CentralPage'
import { CENTRAL_ROWS, CentralRow, IconAction } from '@/callcentre/frame/CentralRow'
import { DescriptionField, NameField } from '@/callcentre/frame/EntryFields'
import { readList } from '@/callcentre/frame/readList'
import { useCentral } from '@/callcentre/frame/useCentral'
import type { CentralInterval, CentralSchedule } from '@/callcentre/model/catalogues'
import { intervalInWords } from '@/callcentre/model/inWords'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { TabList } from '@/ui/Tabs'

type Lists = { intervals: CentralInterval[]; schedules: CentralSchedule[] }
/**
 * Stands in until the first answer, so the counts and loops below need no check for missing data.
 */
const NONE: Lists = { intervals: [], schedules: [] }

export default function CentralSchedulesPage() {
  const [tab, setTab] = useState('intervals')
  // Holds the kind of entry being created; undefined means that no dialog is open.
  const [dialog, setDialog] = useState<'interval' | 'schedule'>()
  const central = useCentral<Lists>('horarios', {
    read: async signal => {
      // Both requests run at once, and if either fails the whole read fails. The screen therefore
      // never holds one list without the other.
      const [intervals, schedules] = await Promise.all([
        readList<CentralInterval>(route('admin.central.api.intervals'), signal),
        readList<CentralSchedule>(route('admin.central.api.schedules'), signal),
      ])
      return { intervals, schedules }
    },
    failed: 'Error al cargar datos de horarios',
  })
  const { intervals, schedules } = central.data ?? NONE

  // Asks first, and a refusal returns before any request is made.
  const removeInterval = async (intervalId: number) => {
    if (!window.confirm('¿Eliminar este intervalo?')) return
    await central.act('DELETE', route('admin.central.api.intervals.destroy', { intervalId }), {
      failed: 'Error al eliminar intervalo',
      // Builds new lists rather than changing the old ones, and leaves `schedules` as it was. With
      // ids 1, 2 and 3, deleting 2 leaves 1 and 3.
      edit: lists => ({ ...lists, intervals: lists.intervals.filter(({ id }) => id !== intervalId) }),
    })
  }
  // The same steps for the other list. Each removal must filter its own list, since an interval
  // and a schedule may carry the same id.
  const removeSchedule = async (scheduleId: number) => {
    if (!window.confirm('¿Eliminar este horario?')) return
    await central.act('DELETE', route('admin.central.api.schedules.destroy', { scheduleId }), {
      failed: 'Error al eliminar horario',
      edit: lists => ({ ...lists, schedules: lists.schedules.filter(({ id }) => id !== scheduleId) }),
    })
  }
  // The badge waits for `central.data`, because the counts of `NONE` would otherwise announce zero
  // entries before anything was read. An entry without a name is called by its id, such as
  // "Intervalo #12". Empty parts of the detail line are filtered out before joining, so the dot
  // appears only with a description. The dialog is mounted only while a kind is set, so every
  // opening starts with fresh state.
  return (
    <CentralPage
      title="Horarios e Intervalos"
      name="Horarios"
      subtitle="Configuración de horarios de operación y rangos de tiempo"
      icon={<Clock />}
      badge={
        central.data && (
          <Badge>
            {counted(intervals.length, 'intervalo')} · {counted(schedules.length, 'horario')}
          </Badge>
        )
      }
      actions={[refreshAction(central.reload, { busy: central.loading })]}
      error={central.error}
    >
      <TabList
        value={tab}
        onChange={setTab}
        className="border-border border-b"
        items={[
          { value: 'intervals', label: 'Intervalos', icon: <Clock /> },
          { value: 'schedules', label: 'Horarios', icon: <CalendarDays /> },
        ]}
      />
      {tab === 'intervals' ? (
        <Entries
          title="Intervalos de Tiempo"
          addText="Nuevo Intervalo"
          onAdd={() => setDialog('interval')}
          central={central}
          count={intervals.length}
          icon={Clock}
          empty="No hay intervalos configurados"
        >
          {intervals.map(({ id, name, interval, description }) => (
            <Entry key={id} name={name || `Intervalo #${id}`} onRemove={() => void removeInterval(id)}>
              <p className="text-foreground first-letter:uppercase">{intervalInWords(interval)}</p>
              <p>{[interval, description && `· ${description}`].filter(Boolean).join(' ')}</p>
            </Entry>
          ))}
        </Entries>
      ) : (
        <Entries
          title="Horarios"
          addText="Nuevo Horario"
          onAdd={() => setDialog('schedule')}
          central={central}
          count={schedules.length}
          icon={CalendarDays}
          empty="No hay horarios configurados"
        >
          {schedules.map(({ id, name, description }) => (
            <Entry key={id} name={name || `Horario #${id}`} onRemove={() => void removeSchedule(id)}>
              {description}
            </Entry>
          ))}
        </Entries>
      )}
      {dialog && <EntryDialog kind={dialog} onClose={() => setDialog(undefined)} onSaved={central.saved} />}
    </CentralPage>
  )
}

type EntriesProps = {
  title: string
  addText: string
  onAdd: () => void
  /**
   * Just the two flags, so that `Entries` does not depend on what the read returns.
   */
  central: { isFilling: boolean; isKnown: boolean }
  count: number
  icon: LucideIcon
  empty: string
  children: ReactNode
}

/**
 * What is left in `list` is `count`, `icon` and `empty`, passed straight to `CentralList`. A
 * property added to `EntriesProps` goes there as well unless it is named here.
 */
const Entries = ({ title, addText, onAdd, central, children, ...list }: EntriesProps) => (
  <Card
    title={title}
    action={
      <Button size="small" onClick={onAdd}>
        <Plus /> {addText}
      </Button>
    }
  >
    <CentralList of={central} placeholder={<PlaceholderLines />} isInCard {...list}>
      <ul className={CENTRAL_ROWS}>{children}</ul>
    </CentralList>
  </Card>
)

type EntryProps = { name: string; onRemove: () => void; children?: ReactNode }

/**
 * The name is repeated in the label of the delete button, so that the buttons of different rows
 * can be told apart by a screen reader.
 */
const Entry = ({ name, onRemove, children }: EntryProps) => (
  <CentralRow
    title={name}
    actions={<IconAction label={`Eliminar ${name}`} icon={<Trash2 />} onClick={onRemove} isDestructive />}
  >
    {children}
  </CentralRow>
)

type EntryDialogProps = { kind: 'interval' | 'schedule'; onClose: () => void; onSaved: () => void }

/**
 * Both kinds share the same two fields, and `kind` picks the title and the address to post to. A
 * third kind would need more than the two-way choices here, which treat whatever is not 'interval'
 * as a schedule.
 */
const EntryDialog = ({ kind, onClose, onSaved }: EntryDialogProps) => (
  <CentralEntryDialog
    title={kind === 'interval' ? 'Nuevo Intervalo' : 'Nuevo Horario'}
    of={kind}
    start={{ name: '', description: '' }}
    url={
      kind === 'interval'
        ? route('admin.central.api.intervals.store')
        : route('admin.central.api.schedules.store')
    }
    failed="Error al crear"
    onClose={onClose}
    onSaved={onSaved}
  >
    {form => (
      <>
        <NameField {...form} />
        <DescriptionField {...form} />
      </>
    )}
  </CentralEntryDialog>
)
