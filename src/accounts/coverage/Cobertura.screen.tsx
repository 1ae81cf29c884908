/*
 * Chooses the communes that a company covers and saves them as one list of ids. The selection
 * lives in the write form, while the search text and the opened regions are local and are never
 * sent. Helpers from `selection` compute the next list from the current one, and `choose` puts it
 * into the form. Counter, rows and submit all read that same list, so they agree.
 */
import { Head } from '@inertiajs/react'
import { MapPinned, Search } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { RegionRow } from '@/accounts/coverage/RegionRow'
import {
  allCommunes,
  type CoverageRegion,
  matchingRegions,
  toggleCommune,
  toggleRegion,
} from '@/accounts/coverage/selection'
import { formatNumber } from '@/lib/format'
import { routeIfKnown } from '@/lib/routes'
import { AppLayout } from '@/shell/AppLayout'
import { DraftNotice } from '@/shell/forms/DraftNotice'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button, buttonClass, SubmitButton } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

type CoberturaProps = {
  empresa: { id: number; nombre_empresa: string }
  /**
   * The full tree of regions. Searching narrows what is drawn from it but not what 'Seleccionar
   * todas' takes.
   */
  regiones: CoverageRegion[]
  comunasAsignadas?: number[]
}

export default function Cobertura({ empresa, regiones, comunasAsignadas = [] }: CoberturaProps) {
  // Starts from the communes already assigned, or from none, so submitting an untouched form sends
  // the same ids again.
  const form = useWriteForm({ comunas: comunasAsignadas }, { isEdit: true })
  // Ids of the opened regions, not of communes. `toggleCommune` serves here too, since it needs
  // just an id and a list of ids.
  const [expanded, setExpanded] = useState<number[]>([])
  const [search, setSearch] = useState('')
  const selection = form.fields.comunas
  // Replaces the whole list, so callers pass the complete new selection and not just the ids that
  // were added or removed.
  const choose = (comunas: number[]) => form.change({ comunas })
  // Filtering affects display alone. With communes 3 and 8 selected, a search that hides 8 still
  // leaves the counter at 2, and both ids are sent.
  const listed = matchingRegions(regiones, search)

  // Without `preventDefault` the browser would submit the form itself and reload the page. The
  // result of `send` is not awaited, because errors and the busy state reach the page through
  // `form`.
  const submit = (event: FormEvent) => {
    event.preventDefault()
    void form.send('PUT', route('empresas.cobertura.update', empresa.id))
  }
  // 'Seleccionar todas' and 'Limpiar selección' act on all regions, including those the search
  // hides. Opening a region changes only `expanded`, so it doesn't touch the form. The link to
  // cancel falls back to the plain path '/empresas' when `routeIfKnown` gives nothing for the
  // list's route.
  return (
    <AppLayout
      header={
        <PageHeader
          icon={<MapPinned />}
          title="Gestionar Cobertura Geográfica"
          subtitle={empresa.nombre_empresa}
        />
      }
    >
      <Head title={`Cobertura - ${empresa.nombre_empresa}`} />
      <form onSubmit={submit} className="flex max-w-5xl flex-col gap-4">
        {form.draft && <DraftNotice {...form.draft} />}
        <div className="card flex flex-wrap items-center gap-2 px-4 py-3">
          {/* Narrow headers have no room for it. */}
          <p className="w-full font-medium lg:hidden">{empresa.nombre_empresa}</p>
          <p className="mr-auto flex items-baseline gap-2">
            Comunas seleccionadas
            <output className="font-semibold text-lg tabular-nums">{formatNumber(selection.length)}</output>
          </p>
          <Button variant="outline" onClick={() => choose(allCommunes(regiones))}>
            Seleccionar todas
          </Button>
          <Button variant="outline" disabled={selection.length === 0} onClick={() => choose([])}>
            Limpiar selección
          </Button>
        </div>

        <div className="relative">
          <Search
            className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <input
            value={search}
            onChange={event => setSearch(event.target.value)}
            placeholder="Buscar región o comuna..."
            aria-label="Buscar región o comuna..."
            className="control pl-8"
          />
        </div>

        <div className="card max-h-[clamp(20rem,100dvh-23.5rem,600px)] divide-y divide-border overflow-y-auto overscroll-contain">
          {listed.length === 0 && <EmptyState title="No se encontraron regiones ni comunas" />}
          {listed.map(region => (
            <RegionRow
              key={region.id}
              region={region}
              selection={selection}
              search={search}
              isExpanded={expanded.includes(region.id)}
              onExpand={() => setExpanded(toggleCommune(region.id, expanded))}
              onToggleRegion={() => choose(toggleRegion(region, selection))}
              onToggleCommune={id => choose(toggleCommune(id, selection))}
            />
          ))}
        </div>

        {form.errors.comunas && <Alert tone="error">{form.errors.comunas}</Alert>}
        <div className="flex justify-end gap-2 max-phone:flex-col-reverse">
          <a
            href={routeIfKnown('empresas.index') ?? '/empresas'}
            className={buttonClass({ variant: 'outline' })}
          >
            Cancelar
          </a>
          <SubmitButton busy={form.busy}>Guardar cobertura</SubmitButton>
        </div>
      </form>
    </AppLayout>
  )
}
