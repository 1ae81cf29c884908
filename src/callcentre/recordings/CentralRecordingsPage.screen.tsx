/*
 * Lists the call recordings, with a search, a download link and a delete button for each. What is
 * typed passes through `useSettled` before it becomes part of the question given to `useCentral`,
 * so a read starts when the typing pauses and not at each key. Deleting goes through
 * `central.act`, which edits the list already shown instead of reading it anew, unless a read was
 * under way.
 */
import { AudioLines, Download, Search, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { CentralList, CentralPage, refreshAction } from '@/callcentre/frame/CentralPage'
import { IconAction } from '@/callcentre/frame/CentralRow'
import { readList } from '@/callcentre/frame/readList'
import { useCentral } from '@/callcentre/frame/useCentral'
import type { CentralRecording } from '@/callcentre/model/calls'
import { callLength, countOf } from '@/callcentre/model/figures'
import { counted, formatDateTime } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { Input } from '@/ui/Field'
import { PlaceholderRows } from '@/ui/PlaceholderRows'

/**
 * Sent with the request and applied again to the answer, so no more than 50 rows are shown even if
 * more arrive.
 */
const LIMIT = 50

export default function CentralRecordingsPage() {
  const [search, setSearch] = useState('')
  // `search` is what the field holds, `asked` what the list was read for. While they differ, the
  // refresh button calls `settle`, since a reload would ask for the old text again.
  const [asked, settle] = useSettled(search)
  // The text has to be in the question: a change there is what makes for a new read, and it tells
  // the answers to different searches apart.
  const central = useCentral(`grabaciones ${asked}`, {
    read: signal => {
      // Without a search only `limit=50` is sent; 'ana' gives `search=ana&limit=50`. Special
      // characters are encoded here.
      const query = new URLSearchParams({ ...(asked && { search: asked }), limit: String(LIMIT) })
      return readList<CentralRecording>(`${route('admin.central.api.recordings')}?${query}`, signal)
    },
    failed: 'Error al cargar grabaciones',
  })
  const recordings = central.data?.slice(0, LIMIT) ?? []
  // The row leaves the list only once the deletion is recorded; after a failure it stays, with the
  // error above it.
  const remove = async ({ id: removed }: CentralRecording) => {
    if (!window.confirm('¿Eliminar esta grabación?')) return
    await central.act('DELETE', route('admin.central.api.recordings.destroy', { recordingId: removed }), {
      failed: 'Error al eliminar grabación',
      // Works on the whole answer, before it is cut to `LIMIT`, so a row beyond the fiftieth moves
      // up when one is removed.
      edit: rows => rows.filter(({ id }) => id !== removed),
    })
  }
  return (
    <CentralPage
      title="Grabaciones"
      subtitle="Grabaciones de llamadas de xCALLY"
      icon={<AudioLines />}
      badge={recordings.length > 0 && <Badge>{counted(recordings.length, 'grabación', 'grabaciones')}</Badge>}
      actions={[
        refreshAction(() => (asked === search ? central.reload() : settle()), { busy: central.loading }),
      ]}
      error={central.error}
    >
      <div className="relative max-w-md">
        <Search
          className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
          aria-hidden
        />
        <Input
          inputMode="search"
          className="pl-8"
          aria-label="Buscar grabaciones"
          placeholder="Buscar por caller, agente..."
          value={search}
          onChange={event => setSearch(event.target.value)}
        />
      </div>
      <CentralList
        of={central}
        count={recordings.length}
        icon={AudioLines}
        empty="No hay grabaciones disponibles."
        placeholder={<PlaceholderRows className="h-16" />}
      >
        <ul className="flex flex-col gap-2">
          {recordings.map(recording => (
            <li key={recording.id} className="card flex items-center gap-3 px-4 py-2.5">
              <Words of={recording} />
              <a
                href={route('admin.central.recordings.download', { recording: recording.id })}
                target="_blank"
                rel="noreferrer"
                aria-label={`Descargar ${nameOf(recording)}`}
                title="Descargar"
                className={buttonClass({ variant: 'ghost', size: 'icon' })}
              >
                <Download />
              </a>
              <IconAction
                label={`Eliminar ${nameOf(recording)}`}
                icon={<Trash2 />}
                onClick={() => void remove(recording)}
                isDestructive
              />
            </li>
          ))}
        </ul>
      </CentralList>
    </CentralPage>
  )
}

/**
 * Empty names are passed over as well as null ones. The id comes last because it is the one field
 * that is always there, so the buttons' labels have something to name.
 */
const nameOf = ({ id, calleridname, uniqueid }: CentralRecording) =>
  calleridname || uniqueid || `Grabación #${id}`

function Words({ of: recording }: { of: CentralRecording }) {
  const { duration, billsec, src, from, dst, to } = recording
  // The first of the three names that holds a text wins.
  const moment = recording.calldate || recording.createdAt || recording.created_at
  return (
    <div className="min-w-0 flex-1">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
        <span className="wrap-anywhere min-w-0 font-medium">{nameOf(recording)}</span>
        <Badge>{callLength(countOf(duration) > 0 ? duration : billsec)}</Badge>
      </div>
      <p className="wrap-anywhere text-muted-foreground text-sm">
        {src || from || '-'} → {dst || to || '-'} ·{' '}
        <span className="whitespace-nowrap">{formatDateTime(moment, '-')}</span>
      </p>
    </div>
  )
}

const PAUSE = 500

/** What was typed, once the typing has paused, and the way not to wait for that. */
function useSettled(text: string): [settled: string, settle: () => void] {
  // Starts with the text itself, so the first read doesn't wait for the pause.
  const [settled, setSettled] = useState(text)
  useEffect(() => {
    // Each change of the text clears the timer before it: three keys within half a second settle
    // once, on the last text.
    const timer = setTimeout(() => setSettled(text), PAUSE)
    return () => clearTimeout(timer)
  }, [text])
  // The timer may still be running after this, but it sets the same text and so changes nothing.
  return [settled, () => setSettled(text)]
}
