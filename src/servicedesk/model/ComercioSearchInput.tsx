/*
 * Shows a button with the chosen merchant and, once opened, a popup with a search box and the
 * matches. The first opening makes useMerchants fetch the whole list; each keystroke then filters
 * it in memory, and the matches are drawn up to the limit that useGrowingList gives. Picking an
 * item and pressing the clear button both go through choose, which updates the box and tells the
 * parent. The choice lives in this component, and a merchant handed in by the parent replaces it.
 */
import { Combobox } from '@base-ui/react/combobox'
import clsx from 'clsx'
import { ChevronDown, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { call } from '@/lib/http'
import { type MerchantRecord, merchantTitle } from '@/servicedesk/model/merchant'
import { useFieldTie } from '@/ui/fieldTie'
import { Loading } from '@/ui/Loading'
import { PickerPopup, PickerSearch } from '@/ui/pickers/PickerPopup'
import { useGrowingList } from '@/ui/pickers/useGrowingList'

type ComercioSearchInputProps = {
  /** The form's merchant code. The box shows its own choice and doesn't read it back. */
  value?: string
  onChange: (code: string) => void
  error?: string
  /** Becomes the choice whenever another merchant is handed in. */
  selectedComercio?: MerchantRecord | null
  onComercioSelect?: (merchant: MerchantRecord | null) => void
  required?: boolean
}

/** Chooses one of the company's merchants: all of them are loaded once and searched on the spot. */
export function ComercioSearchInput({
  onChange,
  error,
  selectedComercio = null,
  onComercioSelect,
}: ComercioSearchInputProps) {
  const tie = useFieldTie()
  const [chosen, setChosen] = useState(selectedComercio)
  // The prop as last seen, so that a render can tell when the parent hands in something else. The
  // comparison is by identity: a new object with the same id counts as another merchant.
  const [handedIn, setHandedIn] = useState(selectedComercio)
  // Setting state while rendering makes React render again at once, before the old choice is
  // painted. Recording the prop ends the repetition, because on the next pass both are equal.
  if (selectedComercio !== handedIn) {
    setHandedIn(selectedComercio)
    // Going from a merchant back to null leaves the box as it is; only the user's clear button
    // empties it.
    if (selectedComercio) setChosen(selectedComercio)
  }
  const [open, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const { limit, restart, onScroll } = useGrowingList(20)
  // The clear button lies outside the Combobox. This ref lets the open handler tell a press on it
  // from one elsewhere on the page.
  const clear = useRef<HTMLButtonElement>(null)
  const merchants = useMerchants()
  const found = merchants.holding(search)
  // The limit is applied after the search, so a match far down the full list is still found.
  const shown = found.slice(0, limit)

  // Null takes the choice away: the parent then gets an empty code and a null merchant. The search
  // is emptied too, so that the next opening starts from the full list.
  const choose = (merchant: MerchantRecord | null) => {
    setChosen(merchant)
    setSearch('')
    onChange(merchant?.codigo_comercio ?? '')
    onComercioSelect?.(merchant)
  }
  // Runs for opening and closing alike. It can call load with each opening because load itself
  // decides whether a request is needed.
  const turn = (isOpen: boolean) => {
    setOpen(isOpen)
    restart()
    if (isOpen) void merchants.load()
  }

  return (
    <div className="relative">
      <Combobox.Root
        items={shown}
        filteredItems={shown}
        value={chosen}
        isItemEqualToValue={(one, other) => one.id === other.id}
        itemToStringLabel={(merchant: MerchantRecord) => merchantTitle(merchant)}
        onValueChange={merchant => merchant && choose(merchant)}
        inputValue={search}
        onInputValueChange={(text, { reason }) => {
          // The Combobox also reports text changes that nobody typed. Those must not alter the
          // search.
          if (reason !== 'input-change') return
          setSearch(text)
          restart()
        }}
        open={open}
        onOpenChange={(isOpen, { event: { target } }) => {
          // Taking the choice away leaves the list as it is.
          if (!(target instanceof Node && clear.current?.contains(target))) turn(isOpen)
        }}
      >
        <Combobox.Trigger
          {...tie}
          aria-label={chosen ? `Comercio: ${merchantTitle(chosen)}` : 'Selecciona un comercio...'}
          aria-invalid={error ? true : undefined}
          className="control flex items-center gap-2 text-left"
        >
          <span className={clsx('min-w-0 flex-1 truncate', chosen ? 'pr-6' : 'text-muted-foreground')}>
            {chosen ? merchantTitle(chosen) : 'Selecciona un comercio...'}
          </span>
          <ChevronDown
            className={clsx(
              'size-4 shrink-0 text-muted-foreground transition-transform',
              open && 'rotate-180',
            )}
            aria-hidden
          />
        </Combobox.Trigger>
        <PickerPopup label="Comercios" className="w-(--anchor-width) min-w-72">
          <PickerSearch placeholder="Buscar por código, nombre o razón social..." />
          {merchants.loading ? (
            <div className="flex flex-col items-center pb-4 text-muted-foreground">
              <Loading size="sm" />
              Cargando comercios...
            </div>
          ) : (
            found.length === 0 && (
              <p className="px-3 py-6 text-center text-muted-foreground">No se encontraron comercios</p>
            )
          )}
          <Combobox.List
            onScroll={onScroll}
            className="max-h-72 overflow-y-auto overscroll-contain p-1 data-empty:p-0"
          >
            {(merchant: MerchantRecord) => (
              <Combobox.Item
                key={merchant.id}
                value={merchant}
                className="choice flex-col items-start gap-0 py-1.5"
              >
                <span className="max-w-full truncate font-semibold">{merchantTitle(merchant)}</span>
                {[merchant.razon_social, merchant.comuna].map(
                  line =>
                    line && (
                      <span key={line} className="max-w-full truncate text-muted-foreground text-xs">
                        {line}
                      </span>
                    ),
                )}
              </Combobox.Item>
            )}
          </Combobox.List>
        </PickerPopup>
      </Combobox.Root>
      {chosen && (
        <button
          ref={clear}
          type="button"
          aria-label="Quitar comercio"
          onMouseDown={event => event.preventDefault()}
          onClick={() => choose(null)}
          className="absolute top-[calc(var(--control-height)/2)] right-8 -translate-y-1/2 rounded-sm p-1 text-muted-foreground hover:text-foreground"
        >
          <X className="size-4" />
        </button>
      )}
      {error && (
        <p role="alert" className="mt-1.5 text-error-ink text-xs">
          {error}
        </p>
      )}
    </div>
  )
}

/** Loaded with the first opening. An opening after an empty or failed answer asks again. */
function useMerchants() {
  const [list, setList] = useState<{ merchant: MerchantRecord; words: string }[]>([])
  const [loading, setLoading] = useState(false)
  const load = async () => {
    // A list that is already there is kept for as long as the component is mounted, so later
    // openings cost no request.
    if (loading || list.length > 0) return
    setLoading(true)
    // A failed request is turned into an empty answer. Loading then ends as usual, and the list
    // stays empty, which is what lets the next opening try again.
    const answer = await call<MerchantRecord[]>('GET', route('qpl.incidentes.search-comercios')).catch(
      () => [],
    )
    // The lower-case text is kept beside its merchant. Absent fields are empty in it, and the line
    // breaks between fields keep a search from matching across two of them.
    setList(answer.map(merchant => ({ merchant, words: wordsOf(merchant) })))
    setLoading(false)
  }
  // Keeps the merchants whose text contains the search anywhere, in the server's order: " LUNA "
  // becomes "luna" and finds "Farmacia Luna". An empty search is part of every text, so all
  // merchants come back.
  const holding = (search: string) => {
    const part = search.trim().toLowerCase()
    return list.flatMap(({ merchant, words }) => (words.includes(part) ? merchant : []))
  }
  return { holding, loading, load }
}

/** What the search looks through, made once: there may be 20,000 merchants, and each keystroke passes them all. */
const wordsOf = ({ codigo_comercio, nombre_fantasia, razon_social, comuna }: MerchantRecord) =>
  [codigo_comercio, nombre_fantasia, razon_social, comuna].join('\n').toLowerCase()
