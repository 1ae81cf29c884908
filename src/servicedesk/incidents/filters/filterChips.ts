/*
 * Turns the list's filter values into chips, each with a label and what to do to remove it. Values
 * arrive as text through the `value` function, and an empty text means no filter and so no chip.
 * Some filters give one chip for the whole value, others a chip for each value in a
 * comma-separated list.
 */
import { counted } from '@/lib/format'
import { type Agente, nameOfAgent, type Tecnico } from '@/servicedesk/incidents/list/people'
import { estadosIncidente, estadosTerreno } from '@/servicedesk/model/QPLEstados'

type FilterChip = {
  /**
   * The filter's name, followed by the value where one filter can give several chips. FilterBar
   * uses it as the React key.
   */
  key: string
  label: string
  /** What takes the filter away; the place near which one looks has more to it. */
  removal: Record<string, string> | 'proximidad'
}

/**
 * Apart from OTHER_FLAGS because the chips for field state and technician come between the two
 * groups.
 */
const FLAGS_OF_FIELD: [name: string, label: string][] = [
  ['con_tecnico', 'Con Técnico'],
  ['sin_tecnico', 'Sin Técnico'],
  ['con_tarea', 'Con Tarea'],
  ['sin_tarea', 'Sin Tarea'],
]
const OTHER_FLAGS: [name: string, label: string][] = [
  ['mis_tickets', 'Mis tickets'],
  ['ocultar_cerrados', 'Sin cerrados'],
  ['ocultar_enviado_qpl', 'Sin enviados QPL'],
  ['enviado_qpl', 'Enviado QPL'],
  ['con_whatsapp', 'Con WA'],
  ['sin_whatsapp', 'Sin WA'],
  ['rut_duplicados', 'RUT Duplicados'],
  ['tickets_multiples', '+1 Ticket'],
  ['vencidos', 'Vencidos'],
  ['sin_contactos', 'Sin contacto'],
  ['proveedor_sin_exito', 'Prov. Sin Éxito'],
  ['historial_proveedor_sin_exito', 'Hist. Prov. Sin Éxito'],
  ['historial_terreno_coordinado', 'Hist. Terreno Coord.'],
]

export type Choices = { agentes: Agente[]; tecnicos: Tecnico[] }

/** What narrows the list now, in the order of the panel's tabs. */
export function filterChips(value: (name: string) => string, { agentes, tecnicos }: Choices): FilterChip[] {
  // One chip for the whole value, and removing it empties the filter. With two regions chosen, the
  // single chip "2 regiones" takes both away.
  const one = (name: string, label: (text: string) => string): FilterChip[] =>
    value(name) ? [{ key: name, label: label(value(name)), removal: { [name]: '' } }] : []
  // A chip for each value, whose removal keeps the rest: for 'abierto,coordinado', the chip of
  // 'abierto' leaves 'coordinado'. Removing the last one leaves an empty text, which is no filter.
  const each = (name: string, label: (text: string) => string): FilterChip[] => {
    const chosen = listOf(value(name))
    return chosen.map(text => ({
      key: `${name} ${text}`,
      label: label(text),
      removal: { [name]: chosen.filter(other => other !== text).join(',') },
    }))
  }
  const flags = (names: [string, string][]) => names.flatMap(([name, label]) => one(name, () => label))
  // Filter values are text, so the record's id is turned into text before comparing. An id that
  // isn't found is shown itself in the label.
  const agent = (id: string) => agentes.find(other => String(other.id) === id)
  const technician = (id: string) => tecnicos.find(other => String(other.id) === id)
  // The wider type allows a lookup by any text. A state that isn't in the table shows its id.
  const states: Record<string, { label: string }> = estadosIncidente

  // The order of this array is the order on screen. The place gives a chip only when its latitude
  // isn't empty, and the label shows just the radius, such as "📍 5km".
  return [
    ...each('estado', id => states[id]?.label ?? id),
    ...one('prioridad', text => `Prioridad: ${text}`),
    ...each('agente_id', id => `Agente: ${agent(id) ? nameOfAgent(agent(id)!) : id}`),
    ...one('categoria', text => `Cat: ${text}`),
    ...one('region', text => counted(listOf(text).length, 'región', 'regiones')),
    ...one('comuna', text => counted(listOf(text).length, 'comuna')),
    ...(value('proximidad_lat')
      ? [
          {
            key: 'proximidad',
            label: `📍 ${value('proximidad_radio')}km`,
            removal: 'proximidad' as const,
          },
        ]
      : []),
    ...flags(FLAGS_OF_FIELD),
    ...each('estado_terreno', id => estadosTerreno[id]?.label ?? id),
    ...each('tecnico_id', id => `Téc: ${technician(id)?.name || technician(id)?.nombre || id}`),
    ...flags(OTHER_FLAGS),
    ...one('rendido', text => (text === 'true' ? 'Rendidos' : 'No Rendidos')),
  ]
}

/**
 * Splitting an empty text gives one empty item, not an empty list. The filter drops it, so no chip
 * appears for a filter without values.
 */
const listOf = (text: string) => text.split(',').filter(Boolean)
