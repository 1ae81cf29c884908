/*
 * Lets somebody search the records of one kind and confirm one of them. The search text feeds
 * `useRecords`, which waits for a pause in typing, asks the server through `find` and returns the
 * list with its loading and error states. A click in the list only marks a record; `onSelect` is
 * called on confirmation, followed by `onClose`.
 */
import { Check, LoaderCircle, Search } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { request } from '@/lib/http'
import type { AvailableRecord } from '@/messaging/model/flows'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Input } from '@/ui/Field'

/**
 * A kind that is not listed here is shown under its raw name.
 */
const RECORD_KIND_LABELS: Partial<Record<string, string>> = {
  empresa: 'Empresa CRM',
  contacto: 'Contacto CRM',
  negocio: 'Negocio/Deal',
  presupuesto: 'Presupuesto',
  propuesta: 'Propuesta Comercial',
  gasto: 'Gasto',
  factura: 'Factura/Boleta',
}
/**
 * Milliseconds without typing before a search is sent.
 */
const PAUSE = 500
/**
 * From this many records on, a note says that the list may be cut. The number is not sent with the
 * request, and the note's text repeats it, so the two must change together.
 */
const MOST = 50

type RecordPickerDialogProps = {
  isOpen: boolean
  onClose: () => void
  onSelect: (record: AvailableRecord) => void
  /** A kind of record. */
  tipo: string
  /** The category whose variables the record fills. */
  categoria: string
}

/** Mount it with a `key` for each opening: it begins anew. */
export function RecordPickerDialog(props: RecordPickerDialogProps) {
  const { isOpen, onClose, onSelect, tipo, categoria } = props
  const label = RECORD_KIND_LABELS[tipo] ?? tipo
  const [search, setSearch] = useState('')
  // Holds the record itself, not its id, so the choice outlasts a new search whose results no
  // longer contain it; the footer goes on showing it and it can still be confirmed.
  const [chosen, setChosen] = useState<AvailableRecord | null>(null)
  const { records, loading, error } = useRecords(tipo, label, search)
  const field = useRef<HTMLInputElement>(null)
  // Stays false through the first load, so opening the dialog does not pull the focus into the
  // search field from here.
  const wasTyping = useRef(false)
  // A field that is switched off loses the focus.
  useEffect(() => {
    if (!loading && wasTyping.current) field.current?.focus()
  }, [loading])
  return (
    <Dialog
      open={isOpen}
      onOpenChange={open => open || onClose()}
      title={`📋 Seleccionar ${label}`}
      description={
        <>
          Elige el registro que deseas usar para las variables de <strong>{categoria}</strong>
        </>
      }
      className="phone:max-w-xl"
      footer={
        <>
          <span className="mr-auto min-w-0 self-center text-muted-foreground text-sm">
            {chosen ? (
              <Badge tone="success">✓ {chosen.label}</Badge>
            ) : (
              'Selecciona un registro para continuar'
            )}
          </span>
          <Button variant="outline" onClick={onClose}>
            Cancelar
          </Button>
          <Button
            disabled={!chosen}
            onClick={() => {
              // The button is already off without a choice; this check also narrows the type for
              // `onSelect`.
              if (!chosen) return
              onSelect(chosen)
              onClose()
            }}
          >
            Confirmar Selección
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-3">
        <div className="relative">
          <Search
            className="absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <Input
            ref={field}
            className="pl-9"
            aria-label={`Buscar ${label}`}
            placeholder={`Buscar ${label.toLowerCase()}...`}
            value={search}
            disabled={loading}
            onChange={event => {
              wasTyping.current = true
              setSearch(event.target.value)
            }}
          />
        </div>
        {loading && (
          <p className="flex items-center justify-center gap-2 py-8 text-muted-foreground">
            <LoaderCircle className="size-4 animate-spin" aria-hidden /> Cargando registros...
          </p>
        )}
        {error && !loading && (
          <p role="alert" className="rounded-md bg-error-soft px-3 py-2 text-error-ink">
            {error}
          </p>
        )}
        {!loading && records.length > 0 && (
          <ul className="flex max-h-100 flex-col gap-2 overflow-y-auto">
            {records.map(record => {
              const isChosen = record.id === chosen?.id
              return (
                <li key={record.id}>
                  <button
                    type="button"
                    aria-pressed={isChosen}
                    onClick={() => setChosen(record)}
                    className={`flex w-full items-center gap-2 rounded-md border px-3 py-2 text-left ${isChosen ? 'border-primary bg-primary-soft' : 'border-border hover:bg-muted'}`}
                  >
                    <span className="min-w-0 flex-1">
                      <strong className="block truncate">{record.label}</strong>
                      <span className="block truncate text-muted-foreground text-xs">
                        {record.descripcion}
                      </span>
                    </span>
                    {isChosen && <Check className="size-4 text-primary-ink" aria-hidden />}
                  </button>
                </li>
              )
            })}
          </ul>
        )}
        {!loading && records.length >= MOST && (
          <p className="text-muted-foreground text-xs">
            Mostrando primeros 50 registros. Usa la búsqueda para encontrar más específicamente.
          </p>
        )}
      </div>
    </Dialog>
  )
}

/** Only the newest search counts, and none once the dialog is gone. */
function useRecords(tipo: string, label: string, search: string) {
  // Starts as loading, so the first drawing shows the spinner instead of an empty list.
  const [state, setState] = useState({ records: [] as AvailableRecord[], loading: true, error: '' })
  // Lets the first load go out without the pause that later searches have.
  const isFirst = useRef(true)
  useEffect(() => {
    // A single letter starts no search, and the records on display stay. Clearing the field does
    // search, with an empty text.
    if (search.length === 1) return
    const controller = new AbortController()
    const { signal } = controller
    const load = async () => {
      // The loading state begins after the pause, not at the keystroke, because it switches the
      // field off and would interrupt the typing. The old records stay in the state meanwhile.
      setState(now => ({ ...now, loading: true, error: '' }))
      // A failure becomes an answer with no records and a message, so both outcomes run through
      // the same lines below.
      const answer = await find(tipo, search, signal).catch((failure: Error) => ({
        records: [],
        error: `Error al cargar registros: ${failure.message}`,
      }))
      // An aborted search may still settle, with an answer or a failure. Leaving here keeps it
      // from overwriting the state of a newer one.
      if (signal.aborted) return
      // An 's' is added to the label: 'Gasto' gives 'No se encontraron Gastos disponibles'. A
      // failure also has no records, but its own message takes precedence in the next line.
      const none = answer.records.length === 0 ? `No se encontraron ${label}s disponibles` : ''
      setState({ records: answer.records, loading: false, error: answer.error || none })
    }
    const timer = setTimeout(load, isFirst.current ? 0 : PAUSE)
    isFirst.current = false
    // Runs before the effect for a new search and when the dialog goes. Clearing the timer stops a
    // search still waiting; the abort ends one already sent.
    return () => {
      clearTimeout(timer)
      controller.abort()
    }
  }, [tipo, label, search])
  return state
}

async function find(tipo: string, search: string, signal: AbortSignal) {
  const { ok, status, statusText, data } = await request<{ registros?: AvailableRecord[] }>(
    'POST',
    route('whatsapp.flujos.registros.disponibles'),
    { body: { tipo, search }, signal },
  )
  // A refused answer is thrown so that it reaches the same `catch` as a failed connection.
  if (!ok) throw new Error(`Error ${status}: ${statusText}`)
  // An answer without `registros` counts as an empty list.
  return { records: data.registros ?? [], error: '' }
}
