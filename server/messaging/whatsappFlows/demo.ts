/*
 * Fills the two collections of forms with samples: four forms in three different states, and 26
 * answers that all belong to the first one. Dates are counted back from the present, so the
 * samples don't age.
 */
import type { FlowField, FlowScreen } from '@/messaging/model/whatsappFlows'
import { inDays } from '../../core/clock'
import { grant } from '../../core/demo'
import { MAY } from '../permissions'
import { flowResponses, flows } from './records'

/**
 * Everything but a TextArea is required, so a comment may be left blank.
 */
const field = (nombre: string, etiqueta: string, tipo: FlowField['tipo'], opciones: string[] = []) => ({
  nombre,
  etiqueta,
  tipo,
  opciones,
  requerido: tipo !== 'TextArea',
})

const VISIT: FlowScreen[] = [
  {
    titulo: 'Tu visita',
    campos: [
      field('puntualidad', '¿Llegó a la hora?', 'RadioButtonsGroup', ['Sí', 'Con atraso', 'No llegó']),
      field('trato', '¿Cómo fue el trato?', 'Dropdown', ['Excelente', 'Bueno', 'Regular', 'Malo']),
    ],
  },
  { titulo: 'Cuéntanos más', campos: [field('comentario', 'Comentario', 'TextArea')] },
]
const CLIENT: FlowScreen[] = [
  {
    titulo: 'Datos del local',
    campos: [
      field('nombre_local', 'Nombre del local', 'TextInput'),
      field('apertura', 'Fecha de apertura', 'DatePicker'),
      field('acepta', 'Acepto los términos', 'OptIn'),
    ],
  },
]

export default function demo() {
  grant('Coordinador', [MAY.writeFlows])
  // The flow_id follows the same formula as a form created on screen: id 1 gives 7410000007919.
  const add = (id: number, name: string, status: string, pantallas: FlowScreen[], description?: string) =>
    flows.create({
      id,
      name,
      status,
      pantallas,
      description,
      flow_id: String(7_410_000_000_000 + id * 7919),
      created_at: inDays(-id * 9),
    })
  add(1, 'Encuesta de visita', 'PUBLISHED', VISIT, 'Dos preguntas después de cada visita técnica')
  add(2, 'Alta de cliente', 'PUBLISHED', CLIENT, 'Datos del local para activar el terminal')
  // Its one screen has no fields, so publishing it as it stands is refused.
  add(3, 'Pedido de insumos', 'DRAFT', [{ titulo: 'Insumos', campos: [] }])
  add(4, 'Encuesta 2025', 'DEPRECATED', VISIT, 'Reemplazada por la encuesta de visita')

  for (let turn = 0; turn < 26; turn++) {
    // Turns 1, 5, 9 and so on up to 25 stay unfinished: 7 of the 26.
    const completado = turn % 4 !== 1
    // The extra 0.1 day puts even turn 0 over two hours back, so its completion, 140 seconds after
    // the start, isn't in the future.
    const at = inDays(-turn * 0.8 - 0.1)
    flowResponses.create({
      id: turn + 1,
      whatsapp_flow_id: 1,
      from_phone: `569${61_558_230 + turn * 40_961}`,
      completado,
      current_screen: completado ? 'PANTALLA_B' : 'PANTALLA_A',
      response_data:
        turn === 1
          ? null
          : {
              puntualidad: ['Sí', 'Sí', 'Con atraso'][turn % 3],
              trato: ['Excelente', 'Bueno', 'Regular'][turn % 3],
              ...(completado && { comentario: turn % 2 ? '' : 'El técnico explicó todo con paciencia.' }),
            },
      created_at: at,
      completed_at: completado ? new Date(Date.parse(at) + 140_000).toISOString() : null,
    })
  }
}
