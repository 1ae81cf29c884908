/*
 * Draws the filters of the task list, with search, states and technicians in sight and the rest in
 * a fold. The values live in the shared list, where each control finds its own by name; the one
 * state kept here is whether the fold is open.
 */
import { SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import { peopleOptions } from '@/lib/people'
import type { StaffChoice } from '@/servicedesk/incidents/page/people'
import { taskKinds, taskResults, taskStates } from '@/servicedesk/model/fieldTask'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { SeveralFilter } from '@/shell/lists/SeveralFilter'
import type { ServerList } from '@/shell/lists/useServerList'
import { Button } from '@/ui/Button'

const STATES = [...taskStates.options, { value: 'en_espera', label: 'En Espera' }]
const SLA = [
  { value: 'en_plazo', label: 'En plazo' },
  { value: 'vencida', label: 'Fuera de plazo' },
]
/**
 * The names of the filters inside the fold, used to count those that are set. A filter added to
 * the fold has to be named here too, or the count on the button leaves it out and the fold does
 * not start open for it.
 */
const FOLDED = [
  'subtipo',
  'resultado',
  'region',
  'comuna',
  'sla',
  'fecha_desde',
  'fecha_hasta',
  'fecha_cierre_desde',
  'fecha_cierre_hasta',
]

const byName = (names: string[]) => names.map(name => ({ value: name, label: name }))

type TaskFiltersProps = {
  list: ServerList
  technicians: StaffChoice[]
  regions: string[]
  communes: string[]
}

/** The filters of every day in sight, the others behind a button. */
export function TaskFilters({ list, technicians, regions, communes }: TaskFiltersProps) {
  // A range counts by its ends: fecha_desde and fecha_hasta both set make 2, shown as "Más filtros
  // (2)" while the fold is closed.
  const set = FOLDED.filter(name => list.value(name)).length
  // The count matters on the first render alone. A page that loads with a folded filter set starts
  // open, but later changes of the filters neither open nor close the fold.
  const [isOpen, setOpen] = useState(set > 0)
  return (
    <ListFilters list={list}>
      <SearchFilter list={list} placeholder="Buscar incidente, comercio o técnico..." />
      <SeveralFilter list={list} name="estado" all="Todos los estados" options={STATES} />
      <SeveralFilter
        list={list}
        name="tecnico_id"
        all="Todos los técnicos"
        options={peopleOptions(technicians)}
      />
      <Button
        variant="outline"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="max-phone:col-span-full"
      >
        <SlidersHorizontal aria-hidden />
        {set && !isOpen ? `Más filtros (${set})` : 'Más filtros'}
      </Button>
      {isOpen && (
        <>
          <SeveralFilter list={list} name="subtipo" all="Todos los tipos" options={taskKinds.options} />
          <SeveralFilter
            list={list}
            name="resultado"
            all="Todos los resultados"
            options={taskResults.options}
          />
          <SeveralFilter list={list} name="region" all="Todas las regiones" options={byName(regions)} />
          <SeveralFilter list={list} name="comuna" all="Todas las comunas" options={byName(communes)} />
          <SelectFilter list={list} name="sla" all="Todos los plazos" options={SLA} />
          <DaysFilter list={list} names={['fecha_desde', 'fecha_hasta']} label="Fecha" />
          <DaysFilter list={list} names={['fecha_cierre_desde', 'fecha_cierre_hasta']} label="Cierre" />
        </>
      )}
    </ListFilters>
  )
}
