/*
 * Fills the flow builder's demo with eighteen companies of the CRM, four flows for the current
 * company and one flow with its tags for the platform's owner. Flows are written as lists of
 * `Step` tuples, which `addFlow` turns into one flow record and its step records. Steps point to
 * each other by the ids written here, so a changed id has to be changed in each link to it as
 * well. The flows differ in trigger, mode and state, so that several kinds can be seen.
 */
import type { FlowRecord, NodeConfig } from '@/messaging/model/flows'
import { PLATFORM_OWNER } from '../../accounts/companies/records'
import { inDays } from '../../core/clock'
import { asTenant } from '../../core/context'
import { companies } from '../../crm/records'
import { inboxTags } from '../officialInbox/records'
import { flowNodes, flows } from './records'

/**
 * The two numbers after the name are the step's place on the canvas. Ids are unique across the
 * flows here: each flow has its own hundred, and the owner's steps start at 901.
 */
type Step = [id: number, tipo: string, nombre: string, x: number, y: number, config?: NodeConfig]

const button = (id: string, texto: string) => ({ id, texto })
/**
 * `valor` repeats the id of a button in the same step: pressing 'equipo' in step 102 leads to step
 * 103. A renamed button needs its route renamed too.
 */
const route = (valor: string, siguiente_nodo_id: number) => ({
  valor,
  siguiente_nodo_id,
  tipo_conexion: 'siguiente',
})
const next = (siguiente_nodo_id: number) => ({ siguiente_nodo_id })

/** One of its steps has the name that older flows give its type. */
const SUPPORT: Step[] = [
  [101, 'inicio', 'Inicio', 420, 0, next(102)],
  [
    102,
    'mensaje_interactivo_botones',
    'Menú principal',
    420,
    130,
    {
      texto: 'Hola, soy el asistente de Servicios Andes. ¿En qué te ayudo?',
      botones: [
        button('equipo', 'Falla de equipo'),
        button('papel', 'Pedir papel'),
        button('persona', 'Hablar con alguien'),
      ],
      rutas: [route('equipo', 103), route('papel', 110), route('persona', 112)],
    },
  ],
  [
    103,
    'esperar_respuesta',
    'Código de comercio',
    60,
    290,
    {
      mensaje: 'Escribe tu código de comercio, por favor.',
      variable: 'codigo_comercio',
      validacion: 'numero',
      siguiente_nodo_id: 104,
      timeout_nodo_id: 113,
    },
  ],
  [
    104,
    'qpl_buscar_comercio',
    'Buscar el comercio',
    60,
    430,
    { valor: '{{codigo_comercio}}', siguiente_nodo_id: 105 },
  ],
  [
    105,
    'condicion',
    '¿Existe el comercio?',
    60,
    570,
    {
      variable: 'comercio_encontrado',
      operador: '==',
      valor: 'true',
      nodo_si_verdadero: 114,
      nodo_si_falso: 112,
    },
  ],
  [
    114,
    'esperar_respuesta',
    'Preguntar la falla',
    60,
    710,
    {
      mensaje: '¿Qué le pasa al equipo? Responde 1 si no enciende, 2 si no tiene señal.',
      variable: 'tipo_falla',
      validacion: 'numero',
      siguiente_nodo_id: 106,
    },
  ],
  [
    106,
    'switch_case',
    'Según la falla',
    60,
    850,
    {
      variable: 'tipo_falla',
      cases: [
        { valor: '1', etiqueta: 'No enciende', nodo_destino_id: 107 },
        { valor: '2', etiqueta: 'Sin señal', nodo_destino_id: 108 },
      ],
      nodo_default: 107,
    },
  ],
  [
    107,
    'accion_crear_incidente',
    'Abrir incidente',
    -100,
    1000,
    { codigo_comercio: '{{comercio_codigo}}', prioridad: 'alta', siguiente_nodo_id: 109 },
  ],
  [
    108,
    'mensaje_simple',
    'Reiniciar el equipo',
    220,
    1000,
    {
      mensaje: 'Apaga el equipo, espera 10 segundos y enciéndelo otra vez.',
      delay_segundos: 2,
      siguiente_nodo_id: 109,
    },
  ],
  [
    109,
    'mensaje_simple',
    'Avisar el número',
    60,
    1150,
    {
      mensaje: 'Listo, {{nombre_contacto|default:estimado cliente}}: tu caso es el {{incidente_numero}}.',
      siguiente_nodo_id: 113,
    },
  ],
  [110, 'accion_tag', 'Marcar falta de papel', 420, 290, { tag_ids: [2], siguiente_nodo_id: 111 }],
  [
    111,
    'mensaje_simple',
    'Papel en camino',
    420,
    430,
    { mensaje: 'Te enviaremos papel en el próximo recorrido.', siguiente_nodo_id: 113 },
  ],
  [112, 'accion_asignar', 'Derivar a una persona', 760, 430, { modo: 'auto', siguiente_nodo_id: 113 }],
  [113, 'fin', 'Despedida', 420, 1300, { mensaje: 'Gracias por escribirnos. ¡Buen día!' }],
]

/**
 * Each step leaves something for a later one: the answer is kept as `preferencia`, and steps 204
 * and 206 take the date from `{{fecha_extraida}}`. Step 205 leads back to 202 when there is no
 * room, so the question is asked again until a time is free.
 */
const BOOKING: Step[] = [
  [201, 'inicio', 'Inicio', 200, 0, next(202)],
  [
    202,
    'esperar_respuesta',
    '¿Qué día te acomoda?',
    200,
    130,
    {
      mensaje: '¿Qué día y a qué hora te acomoda la visita?',
      variable: 'preferencia',
      siguiente_nodo_id: 203,
    },
  ],
  [203, 'calendario_extraer_fecha_ia', 'Leer la fecha', 200, 270, next(204)],
  [
    204,
    'calendario_verificar_disponibilidad',
    '¿Hay cupo?',
    200,
    410,
    { fecha: '{{fecha_extraida}}', siguiente_nodo_id: 205 },
  ],
  [
    205,
    'condicion',
    'Con cupo',
    200,
    550,
    {
      variable: 'disponibilidad',
      operador: '==',
      valor: 'true',
      nodo_si_verdadero: 206,
      nodo_si_falso: 202,
    },
  ],
  [
    206,
    'calendario_crear_reserva',
    'Reservar',
    200,
    700,
    { fecha: '{{fecha_extraida}}', hora_inicio: '{{hora_inicio_extraida}}', siguiente_nodo_id: 207 },
  ],
  [
    207,
    'calendario_confirmar_reserva',
    'Confirmar',
    200,
    840,
    { reserva_id: '{{reserva_id}}', siguiente_nodo_id: 208 },
  ],
  [208, 'fin', 'Fin', 200, 980],
]

/**
 * Only the id and the name are required. What the caller gives is spread last and replaces the
 * defaults, so a flow that doesn't mention `activo` is created switched off.
 */
function addFlow(flow: Partial<FlowRecord> & Pick<FlowRecord, 'id' | 'nombre'>, steps: Step[]) {
  flows.create({ trigger_tipo: 'manual', trigger_config: {}, modo: 'manual', activo: false, ...flow })
  // A step without settings, such as a last one, gets an empty object. Its `flujo_id` is what ties
  // it to the flow created just before.
  for (const [id, tipo, nombre, posicion_x, posicion_y, configuracion = {}] of steps)
    flowNodes.create({ id, flujo_id: flow.id, tipo, nombre, posicion_x, posicion_y, configuracion })
}

/**
 * The result is spread into a flow, where it replaces the default manual trigger. `as const` keeps
 * the trigger's type a literal, not just any string.
 */
const words = (...palabras: string[]) => ({
  trigger_tipo: 'palabra_clave' as const,
  trigger_config: { palabras, match_exact: false, case_sensitive: false },
})

/** With the sales story's, more than the picker of records shows at once. */
const TRADES = ['Almacén', 'Botillería', 'Panadería', 'Librería', 'Verdulería', 'Carnicería']
const PLACES = ['Los Copihues', 'El Parrón', 'Santa Julia']

function addCompanies() {
  // Every trade is paired with each place, place by place: 3 × 6 = 18 names, the first six of them
  // in the first place.
  const names = PLACES.flatMap(place => TRADES.map(trade => `${trade} ${place}`))
  // The index makes each company's data differ. At index 7 the id is 208, the `rut` 78.217.365-7,
  // the phone's last four digits are 2100 + 7 × 17 = 2219, and the record is 407 days old. With 18
  // companies the index ends at 17, so those digits stay four (2389).
  for (const [index, nombre_empresa] of names.entries())
    companies.create({
      id: 201 + index,
      nombre_empresa,
      estado: 'cliente',
      rut: `78.${210 + index}.${330 + index * 5}-${index % 10}`,
      telefono: `+562261${String(2100 + index * 17)}`,
      habilitado: true,
      created_at: inDays(-400 - index),
    })
}

export default function demo() {
  addCompanies()
  addFlow(
    {
      id: 1,
      nombre: 'Soporte de equipos',
      descripcion: 'Recibe fallas, pide papel o deriva a una persona',
      activo: true,
      ...words('soporte', 'ayuda', 'no funciona'),
    },
    SUPPORT,
  )
  addFlow(
    {
      id: 2,
      nombre: 'Agendar visita',
      descripcion: 'Propone un día y deja la visita reservada',
      activo: true,
      trigger_tipo: 'tag',
      trigger_config: { tag_id: 1 },
    },
    BOOKING,
  )
  // The agent's instructions and tools stand in the flow record itself, so the start is its only
  // step.
  addFlow(
    {
      id: 3,
      nombre: 'Asistente fuera de horario',
      descripcion: 'Responde de noche y los fines de semana',
      modo: 'agente_ia',
      activo: true,
      trigger_tipo: 'estado_conversacion',
      trigger_config: { condicion: 'primer_mensaje' },
      ia_instrucciones:
        'Responde en frases cortas.\nSi el cliente tiene una falla, busca su comercio y abre un incidente.\nNunca prometas una hora de visita.',
      ia_herramientas: ['buscar_comercio', 'buscar_incidente', 'crear_incidente'],
    },
    [[301, 'inicio', 'Inicio', 200, 0]],
  )
  // It gives no `activo`, so the default of `addFlow` keeps it stopped, as its description says.
  addFlow(
    {
      id: 4,
      nombre: 'Encuesta de satisfacción',
      descripcion: 'Detenida hasta cambiar las preguntas',
      trigger_tipo: 'respuesta_template',
      trigger_config: { template_names: ['encuesta_visita'], cualquier_template: false },
    },
    [
      [401, 'inicio', 'Inicio', 200, 0, next(402)],
      [
        402,
        'esperar_respuesta',
        'Nota',
        200,
        130,
        { mensaje: 'Del 1 al 7, ¿qué nota nos pones?', variable: 'nota', validacion: 'numero' },
      ],
    ],
  )

  // These records belong to the platform's owner and not to the company that the rest of the demo
  // is for, because flows are copied to other companies from there.
  asTenant(PLATFORM_OWNER, () => {
    // The ids run from 901 to 904 in this order. The first tag has to stay first: the flow below
    // is triggered by 901 and also sets it.
    for (const [index, [nombre, color]] of [
      ['prospecto', '#2563EB'],
      ['cliente', '#16A34A'],
      ['reclamo', '#DC2626'],
      ['seguimiento', '#D97706'],
    ].entries())
      inboxTags.create({ id: 901 + index, nombre: nombre!, color: color!, descripcion: null })
    // It holds both kinds of tag reference that a copy must lose, one in the trigger and one in
    // step 903. Without its `tag_ids`, the copied step keeps just its link to the next one.
    addFlow(
      {
        id: 901,
        nombre: 'Bienvenida para empresas nuevas',
        descripcion: 'Base para copiar a cada empresa',
        trigger_tipo: 'tag',
        trigger_config: { tag_id: 901 },
      },
      [
        [901, 'inicio', 'Inicio', 200, 0, next(902)],
        [
          902,
          'mensaje_simple',
          'Saludo',
          200,
          130,
          { mensaje: 'Hola {{nombre_contacto}}, gracias por escribir.', siguiente_nodo_id: 903 },
        ],
        [903, 'accion_tag', 'Marcar prospecto', 200, 270, { tag_ids: [901], siguiente_nodo_id: 904 }],
        [904, 'fin', 'Fin', 200, 410],
      ],
    )
  })
}
