/*
 * Groups the list's filters under six tabs and shows one group at a time. The controls read and
 * write the shared list, or the proximity object for the place, so the panel's only state is the
 * open tab. The state, priority and technician filters are exported because the filter bar shows
 * them as well; as both places use the same list, they show the same choice.
 */
import { type ReactNode, useState } from 'react'
import { peopleOptions } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { FlagFilter } from '@/servicedesk/incidents/filters/FlagFilter'
import type { Choices } from '@/servicedesk/incidents/filters/filterChips'
import { nameOfTechnician } from '@/servicedesk/incidents/list/people'
import type { Proximidad } from '@/servicedesk/incidents/list/useProximidadIncidentes'
import { estadosIncidente, estadosTerreno } from '@/servicedesk/model/QPLEstados'
import { SelectFilter } from '@/shell/lists/ListFilters'
import { SeveralFilter } from '@/shell/lists/SeveralFilter'
import type { ServerList } from '@/shell/lists/useServerList'
import { onDemand } from '@/ui/onDemand'
import { TabList } from '@/ui/Tabs'

/**
 * The dynamic import lets a bundler put these fields in a chunk of their own. They are a named
 * export, so `then` picks them out of the module.
 */
const ProximityFields = onDemand(() =>
  import('@/servicedesk/incidents/filters/ProximityFields').then(file => file.ProximityFields),
)

/**
 * Each value has to be a key of `panels` below. That record is keyed by plain strings, so the
 * compiler won't report a tab without a panel; it would just show nothing.
 */
const TABS = [
  { value: 'principal', label: 'Principal', icon: '🎯' },
  { value: 'ubicacion', label: 'Ubicación', icon: '📍' },
  { value: 'proximidad', label: 'Proximidad', icon: '🧭' },
  { value: 'terreno', label: 'Terreno', icon: '🚗' },
  { value: 'rapidos', label: 'Rápidos', icon: '⚡' },
  { value: 'especiales', label: 'Especiales', icon: '⚠️' },
]

/**
 * Categories, regions and comunas are plain strings, whose text serves as both value and label.
 * Agents and technicians are records with an id.
 */
export type FilterOptions = Choices & { categorias: string[]; regiones: string[]; comunas: string[] }

type IncidentesFiltroPanelProps = { list: ServerList; options: FilterOptions; proximidad: Proximidad }

/** All the list's filters, by what they are about. */
export function IncidentesFiltroPanel({ list, options, proximidad }: IncidentesFiltroPanelProps) {
  const [tab, setTab] = useState('principal')
  // A function that returns an element, not a component. A component defined in here would be a
  // new type on every render, and React would remount its checkbox each time.
  const flag = (name: string, label: string) => (
    <FlagFilter list={list} name={name}>
      {label}
    </FlagFilter>
  )
  // The elements for all the tabs are created on each render, but only panels[tab] is put in the
  // tree, so ProximityFields isn't rendered before its tab is opened. 'rendido' is a select and
  // not a flag because it has three outcomes: 'true', 'false', or no restriction.
  const panels: Record<string, ReactNode> = {
    principal: (
      <>
        <StateFilter list={list} />
        <PriorityFilter list={list} />
        <SeveralFilter
          list={list}
          name="agente_id"
          all="Todos los agentes"
          options={peopleOptions(options.agentes)}
        />
        <SelectFilter
          list={list}
          name="categoria"
          all="Todas las categorías"
          options={options.categorias.map(same)}
        />
      </>
    ),
    ubicacion: (
      <>
        <SeveralFilter
          list={list}
          name="region"
          all="Todas las regiones"
          options={options.regiones.map(same)}
        />
        <SeveralFilter
          list={list}
          name="comuna"
          all="Todas las comunas"
          options={options.comunas.map(same)}
        />
      </>
    ),
    proximidad: <ProximityFields proximidad={proximidad} />,
    terreno: (
      <>
        <SeveralFilter
          list={list}
          name="estado_terreno"
          all="Todos los estados de terreno"
          options={Object.values(estadosTerreno).map(({ id, label }) => ({ value: id, label }))}
        />
        <TechnicianFilter list={list} tecnicos={options.tecnicos} />
        {flag('con_tecnico', 'Con técnico')}
        {flag('sin_tecnico', 'Sin técnico')}
        {flag('con_tarea', 'Con tarea de terreno')}
        {flag('sin_tarea', 'Sin tarea de terreno')}
      </>
    ),
    rapidos: (
      <>
        {flag('mis_tickets', 'Mis tickets')}
        {flag('ocultar_cerrados', 'Ocultar cerrados')}
        {flag('ocultar_enviado_qpl', 'Ocultar enviados a QPL')}
        {flag('enviado_qpl', 'Solo enviados a QPL')}
        {flag('con_whatsapp', 'Con WhatsApp')}
        {flag('sin_whatsapp', 'Sin WhatsApp')}
      </>
    ),
    especiales: (
      <>
        {flag('rut_duplicados', 'RUT compartido con otros comercios')}
        {flag('tickets_multiples', 'Comercios con más de un ticket')}
        {flag('vencidos', 'Vencidos')}
        {flag('sin_contactos', 'Comercios sin contactos')}
        {flag('proveedor_sin_exito', 'Proveedor sin éxito')}
        {flag('historial_proveedor_sin_exito', 'Alguna vez proveedor sin éxito')}
        {flag('historial_terreno_coordinado', 'Alguna vez coordinado en terreno')}
        <SelectFilter
          list={list}
          name="rendido"
          all="Rendidos y no rendidos"
          options={[
            { value: 'true', label: 'Rendidos' },
            { value: 'false', label: 'No rendidos' },
          ]}
        />
      </>
    ),
  }
  // Changing the tab unmounts the controls of the last one but not their filters, which the list
  // and the proximity object hold.
  return (
    <section className="card" aria-label="Filtros">
      <div className="overflow-x-auto border-border border-b px-4">
        <TabList value={tab} onChange={setTab} items={TABS} className="w-max" />
      </div>
      <div className="flex flex-wrap items-center gap-x-5 gap-y-2 p-4 max-phone:flex-col max-phone:items-stretch">
        {panels[tab]}
      </div>
    </section>
  )
}

/**
 * Makes an option whose text is its own value: 'Norte' gives { value: 'Norte', label: 'Norte' }.
 * Being a const, it can't be used while the module is still loading above this line; the panel
 * calls it only when it renders.
 */
const same = (text: string) => ({ value: text, label: text })

/**
 * The options follow the order of the entries in estadosIncidente, so a state added there appears
 * here too. Several can be chosen, and the list holds their ids joined by commas.
 */
export function StateFilter({ list }: { list: ServerList }) {
  return (
    <SeveralFilter
      list={list}
      name="estado"
      all="Todos los estados"
      options={Object.values(estadosIncidente).map(({ id, label }) => ({ value: id, label }))}
    />
  )
}

/**
 * Reverses a copy. A plain reverse() would turn the shared priorities around in place, and the
 * order would flip again with each render.
 */
export function PriorityFilter({ list }: { list: ServerList }) {
  return (
    <SelectFilter
      list={list}
      name="prioridad"
      all="Todas las prioridades"
      options={priorities.options.toReversed()}
    />
  )
}

/**
 * Takes just the technicians, so the bar and the panel can both use it without passing all the
 * options.
 */
export function TechnicianFilter({
  list,
  tecnicos,
}: {
  /**
   * The choice is kept here under 'tecnico_id', the same name that filterChips reads for its
   * technician chips.
   */
  list: ServerList
  tecnicos: FilterOptions['tecnicos']
}) {
  return (
    <SeveralFilter
      list={list}
      name="tecnico_id"
      all="Todos los técnicos"
      options={tecnicos.map(tecnico => ({ value: tecnico.id, label: nameOfTechnician(tecnico) }))}
    />
  )
}
