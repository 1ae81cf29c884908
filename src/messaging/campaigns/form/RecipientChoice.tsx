/*
 * Lets somebody pick recipients from a list that the server searches and pages. `query` holds the
 * search, the state and the page; changing it makes a new address for `useLookup`, and `Looked`
 * draws what comes back. The chosen ids belong to the caller, and each change goes up through
 * `onChange` as a function of the newest ids. Rows, whole pages and all the matches therefore work
 * on one choice, which outlasts turning the page or searching anew.
 */
import { Search } from 'lucide-react'
import { useState } from 'react'
import { counted, formatNumber } from '@/lib/format'
import { call } from '@/lib/http'
import type { LinkedData } from '@/lib/page'
import { reasonOf, useLookup } from '@/lib/useLookup'
import { CampaignRecipientOption } from '@/messaging/campaigns/form/CampaignRecipientOption'
import type { ContactKind, ContactOption } from '@/messaging/model/campaigns'
import { estadosIncidente } from '@/servicedesk/model/QPLEstados'
import { useBusy } from '@/shell/forms/useBusy'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { Input, NativeSelect } from '@/ui/Field'
import { Looked } from '@/ui/Looked'
import { appToast } from '@/ui/toast'

/**
 * The server is asked by a state's `id`; the label is only for reading.
 */
const STATES = Object.values(estadosIncidente).map(({ id, label }) => ({ value: id, label }))

const WORDS: Record<ContactKind, string> = {
  comercio: 'Buscar por nombre o comercio...',
  empresa: 'Buscar por empresa o RUT...',
  contacto: 'Buscar por nombre o empresa...',
}

/**
 * For an empty list without filters. Once a search or a state is set, an empty list says instead
 * that nothing matches.
 */
const NOBODY: Record<ContactKind, string> = {
  comercio: 'Todavía no hay contactos de comercios',
  empresa: 'Todavía no hay empresas en el CRM',
  contacto: 'Todavía no hay contactos en el CRM',
}

type RecipientChoiceProps = {
  /** Other kinds need another `key`: their ids mean other people. */
  tipo?: ContactKind
  /** The way on where there is nobody of this kind. */
  elsewhere?: string
  /**
   * Ids gathered over several pages and searches, so some may belong to people who aren't in the
   * list on screen.
   */
  chosen: number[]
  /**
   * Takes a function, not a list: the ids of all matches arrive only after a request, and boxes
   * ticked in the meantime must not be lost.
   */
  onChange: (next: (now: number[]) => number[]) => void
}

/** Merchants' contacts, or records of the CRM, a page at a time. Whoever is chosen stays so, on whichever page. */
export function RecipientChoice({ tipo = 'comercio', elsewhere, chosen, onChange }: RecipientChoiceProps) {
  // A new search or state also sets `page` back to 1, since the narrower result may not reach as
  // far as the page being viewed.
  const [query, setQuery] = useState({ search: '', estado: '', page: 1 })
  // `page` is a number in the state and needs turning into text here. Empty filters are sent too:
  // at first it reads `search=&estado=&page=1&tipo=comercio`.
  const params = new URLSearchParams({ ...query, tipo, page: String(query.page) })
  const matching = useBusy<void>()
  const chooseMatching = () =>
    void matching.run(async () => {
      const { search, estado } = query
      // Leaves `page` out, because the ids of all the matches are wanted, not those of one page.
      const asked = new URLSearchParams({ search, estado, tipo })
      const url = `${route('crm.herramientas.campanas.contactos.ids')}?${asked}`
      try {
        const { ids } = await call<{ ids: number[] }>('GET', url)
        // Adds to the choice and never replaces it: with [3, 8] chosen and [8, 9] found, it
        // becomes [3, 8, 9]. The `Set` drops the doubles and keeps the earlier order.
        onChange(now => [...new Set([...now, ...ids])])
      } catch (error) {
        // A failed request never gets to `onChange`, so the choice stays as it was.
        appToast.error('No se pudieron elegir', reasonOf(error))
      }
    })
  const found = useLookup<LinkedData<ContactOption>>(
    `${route('crm.herramientas.campanas.contactos')}?${params}`,
    {
      keepsLast: true,
      wait: 300,
    },
  )
  const ids = new Set(chosen)
  // Empty until the first answer is there.
  const shown = found.data?.data ?? []
  // The check of the length is needed because `every` is true for an empty list, which would make
  // a page without people count as fully chosen.
  const isWhole = shown.length > 0 && shown.every(({ id }) => ids.has(id))
  // Counts the chosen who aren't on this page: 5 chosen, 2 of them shown here, gives 3. While
  // nothing is loaded, all of the chosen count as hidden.
  const hidden = chosen.length - shown.filter(({ id }) => ids.has(id)).length
  // Decides by `now` instead of by the `ids` of this draw, so a second press that comes before the
  // next draw takes back the first.
  const toggle = (id: number) =>
    onChange(now => (now.includes(id) ? now.filter(other => other !== id) : [...now, id]))
  const togglePage = () => {
    const page = shown.map(({ id }) => id)
    // `isWhole` comes from the draw, so the button does what its label said when pressed. With
    // page [4, 5] and [1, 4] chosen, the first press gives [1, 4, 5] and the next one [1]: 4 goes
    // as well, though it was chosen before.
    onChange(now => (isWhole ? now.filter(id => !page.includes(id)) : [...new Set([...now, ...page])]))
  }
  // Checks no bounds itself. The buttons do, being disabled on the first and last page and while
  // loading; a missing `last_page` counts as 1, which leaves nowhere to go on to.
  const turn = (by: number) => setQuery({ ...query, page: query.page + by })
  return (
    <Card
      title={counted(chosen.length, 'destinatario elegido', 'destinatarios elegidos')}
      action={
        chosen.length > 0 && (
          <Button variant="ghost" size="small" onClick={() => onChange(() => [])}>
            Quitar todos
          </Button>
        )
      }
      className="flex flex-col gap-3"
    >
      {hidden > 0 && (
        <p className="text-muted-foreground">
          {counted(hidden, 'elegido no está', 'elegidos no están')} en esta página de la lista.
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        <div className="relative min-w-48 flex-1">
          <Search
            className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <Input
            className="pl-8"
            aria-label="Buscar contactos"
            placeholder={WORDS[tipo]}
            value={query.search}
            onChange={event => setQuery({ ...query, search: event.target.value, page: 1 })}
            // It searches by itself; the form around it isn't meant.
            onKeyDown={event => event.key === 'Enter' && event.preventDefault()}
          />
        </div>
        {tipo === 'comercio' && (
          <NativeSelect
            className="w-auto max-phone:w-full"
            aria-label="Último estado del comercio"
            placeholder="Todos los estados"
            options={STATES}
            value={query.estado}
            onChange={event => setQuery({ ...query, estado: event.target.value, page: 1 })}
          />
        )}
      </div>
      <Looked of={found}>
        {({ data, total, last_page = 1 }) =>
          data.length ? (
            <>
              <div className="mb-2 flex flex-wrap gap-2">
                <Button variant="ghost" size="small" onClick={togglePage}>
                  {isWhole ? 'Quitar los de esta página' : 'Elegir los de esta página'}
                </Button>
                {last_page > 1 && (
                  <Button
                    variant="ghost"
                    size="small"
                    disabled={matching.busy || found.loading}
                    onClick={chooseMatching}
                  >
                    Elegir los {formatNumber(total)} que coinciden
                  </Button>
                )}
              </div>
              <ul className="-mx-4 divide-y divide-border border-border border-y">
                {data.map(contact => (
                  <li key={contact.id}>
                    <CampaignRecipientOption
                      contacto={contact}
                      checked={ids.has(contact.id)}
                      onToggle={() => toggle(contact.id)}
                    />
                  </li>
                ))}
              </ul>
              <div className="flex items-center gap-2 pt-3">
                <span className="mr-auto text-muted-foreground">{counted(total, 'contacto')}</span>
                <Button
                  variant="outline"
                  size="small"
                  disabled={query.page <= 1 || found.loading}
                  onClick={() => turn(-1)}
                >
                  Anterior
                </Button>
                <Button
                  variant="outline"
                  size="small"
                  disabled={query.page >= last_page || found.loading}
                  onClick={() => turn(1)}
                >
                  Siguiente
                </Button>
              </div>
            </>
          ) : query.search || query.estado ? (
            <EmptyState title="Ningún contacto coincide" description="Prueba con otro nombre o estado." />
          ) : (
            <EmptyState title={NOBODY[tipo]} description={elsewhere} />
          )
        }
      </Looked>
    </Card>
  )
}
