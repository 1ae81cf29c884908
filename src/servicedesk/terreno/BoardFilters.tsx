/*
 * Draws the filter bar of a board on top of one server list, which holds the filter values; the
 * only state kept here is whether the further filters are open. The width of the screen decides
 * the layout: at desks the daily filters stand in the bar and the others open beneath it, on
 * phones both move into a sheet. Each control reads its value from the list and hands its choice
 * back to it.
 */
import { SlidersHorizontal } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { estadosIncidente, getEstadoTecnicoLabel, resultadosCierre } from '@/servicedesk/model/QPLEstados'
import { TecnicoCombobox } from '@/servicedesk/terreno/TecnicoCombobox'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import type { ServerList } from '@/shell/lists/useServerList'
import { Button } from '@/ui/Button'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { Sheet } from '@/ui/Sheet'

type Place = { id: number; nombre: string }

/**
 * What the pickers offer. Each comuna carries the id of its region, by which the choice of comunas
 * is narrowed.
 */
export type BoardChoices = {
  tecnicos: { id: number; name: string }[]
  regiones: Place[]
  comunas: (Place & { region_id: number })[]
}

type BoardFiltersProps = BoardChoices & {
  /**
   * Source and target of the filter values. An empty string stands for a filter that isn't set.
   */
  list: ServerList
  /** Stands beside the filters. */
  children: ReactNode
}

const TECHNICIAN_STATES = [
  'pendiente_asignacion',
  'asignado',
  'en_ruta',
  'en_sitio',
  'diagnostico',
  'reparacion',
  'en_espera',
  'finalizado',
  'cancelado',
].map(value => ({ value, label: getEstadoTecnicoLabel(value) }))

/**
 * Takes the value from each entry's id, not from the key it is filed under.
 */
const optionsOf = (catalogue: Record<string, { id: string; label: string }>) =>
  Object.values(catalogue).map(({ id, label }) => ({ value: id, label }))

/** Those that stand behind "Más filtros". */
const FURTHER = [
  'estado',
  'resultado_cierre',
  'buscar_comercio',
  'buscar_ticket',
  'region_id',
  'comuna_id',
  'fecha_desde',
  'fecha_hasta',
]

/** The filters in daily use, and the others behind a button: beneath it at desks, in a sheet on phones. */
export function BoardFilters({ list, tecnicos, children, ...places }: BoardFiltersProps) {
  const isPhone = useMediaQuery('(width < 48rem)')
  // Counts the names that have a value, so a range with both a first and a last day adds two to
  // the number on the button.
  const inForce = FURTHER.filter(name => list.value(name)).length
  // Read at the first render alone: at a desk the panel starts open if a further filter is already
  // set, so that it isn't overlooked. On phones it starts closed, since an open sheet would cover
  // the page. Later changes to the filters neither open nor close it.
  const [open, setOpen] = useState(inForce > 0 && !isPhone)
  // Built once and placed in one of two spots, the bar or the sheet, so both layouts offer the
  // same controls. The technician picker reports "all" for everybody, which is turned into an
  // empty value before it reaches the list.
  const daily = (
    <>
      <SelectFilter
        list={list}
        name="estado_tecnico"
        all="Todos los estados del técnico"
        options={TECHNICIAN_STATES}
      />
      <TecnicoCombobox
        className="w-52 phone:h-control max-phone:w-full"
        tecnicos={tecnicos}
        includeAll
        placeholder="Técnico"
        value={list.value('tecnico_id')}
        onChange={value => list.choose({ tecnico_id: value === 'all' ? '' : value })}
      />
    </>
  )
  return (
    <div className="flex flex-col gap-2">
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar ticket, comercio o técnico" />
        {!isPhone && daily}
        <Button
          variant={inForce ? 'secondary' : 'outline'}
          aria-expanded={open}
          onClick={() => setOpen(now => !now)}
        >
          <SlidersHorizontal aria-hidden />
          {isPhone ? 'Filtros' : 'Más filtros'}
          {inForce > 0 && ` (${inForce})`}
        </Button>
        {children}
      </ListFilters>
      {isPhone ? (
        <Sheet open={open} onOpenChange={setOpen} side="right" title="Filtros">
          <div className="flex flex-col gap-3">
            {daily}
            <Further list={list} {...places} />
          </div>
        </Sheet>
      ) : (
        open && (
          <search aria-label="Más filtros" className="card flex flex-wrap items-center gap-2 p-3">
            <Further list={list} {...places} />
          </search>
        )
      )}
    </div>
  )
}

/**
 * Choosing a region also empties the comuna in the same call; otherwise a comuna of the former
 * region could stay in force while no longer being on offer.
 */
function Further({ list, regiones, comunas }: Omit<BoardFiltersProps, 'tecnicos' | 'children'>) {
  const region = list.value('region_id')
  // List values are text and ids are numbers, hence the conversion: "7" keeps the comunas whose
  // region_id is 7. Without a region all of them are offered.
  const offered = comunas.filter(({ region_id }) => !region || String(region_id) === region)
  return (
    <>
      <SelectFilter list={list} name="estado" all="Todos los estados" options={optionsOf(estadosIncidente)} />
      <SelectFilter
        list={list}
        name="resultado_cierre"
        all="Todos los resultados"
        options={optionsOf(resultadosCierre)}
      />
      <SearchFilter list={list} name="buscar_comercio" placeholder="Comercio" />
      <SearchFilter list={list} name="buscar_ticket" placeholder="N° de ticket" />
      <PlaceFilter
        all="Todas las regiones"
        value={region}
        places={regiones}
        onChoose={region_id => list.choose({ region_id, comuna_id: '' })}
      />
      <PlaceFilter
        all="Todas las comunas"
        value={list.value('comuna_id')}
        places={offered}
        onChoose={comuna_id => list.choose({ comuna_id })}
      />
      <DaysFilter list={list} names={['fecha_desde', 'fecha_hasta']} label="Visita o asignación" />
    </>
  )
}

type PlaceFilterProps = { all: string; value: string; places: Place[]; onChoose: (id: string) => void }

/**
 * The first option has an empty value, which is how a choice is taken back. Its label also names
 * the control for screen readers.
 */
function PlaceFilter({ all, value, places, onChoose }: PlaceFilterProps) {
  return (
    <SearchableSelect
      aria-label={all}
      className="w-52 max-phone:w-full"
      options={[
        { value: '', label: all },
        ...places.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
      ]}
      value={value}
      onValueChange={onChoose}
    />
  )
}
