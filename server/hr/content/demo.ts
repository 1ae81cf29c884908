/*
 * Fills the HR content with demo data: news, events, courses, documents, agreements and links.
 * Longer lists sit in tables of tuples whose last, optional element overrides the defaults set by
 * the matching fill function. Ids are given by position, starting at 1, so reordering a table
 * changes them. Dates are mostly offsets passed through dayIn, which keeps the data from ageing.
 * Readings, answers and enrolments refer to people by user id, so the staff records have to be
 * filled before demo() runs.
 */
import { dayIn, shownDay, today } from '../../core/days'
import { pdf } from '../../core/documents'
import { users } from '../../core/staff'
import { storePrivateBytes } from '../../core/storage'
import { hrEvents } from '../records'
import {
  agreements,
  courses,
  enrolments,
  eventAnswers,
  hrDocuments,
  news,
  newsReadings,
  usefulLinks,
} from './records'

/**
 * A user id, stored as creado_por on the news and the links.
 */
const HEAD_OF_HR = 2
/**
 * Joins a day and a time into local text without a zone, the form that the event code cuts at 10
 * characters for the day and at 16 for the minute. Negative offsets are used for what has already
 * happened.
 */
const at = (days: number, time: string) => `${dayIn(days)}T${time}`

/** What Servicios Andes tells its people this month. */
export default function demo() {
  // No fill reads what another one writes, so their order is free. Within a fill, the parent
  // record comes first and the rows that carry its id follow.
  fillNews()
  fillEvents()
  fillCourses()
  fillDocuments()
  fillAgreements()
  fillLinks()
}

/**
 * The order matters: position decides the id, the publication date and how many people have read
 * the item. The last two rows cover the special states, one with activo false and one with
 * archivada true.
 */
const NEWS: [tipo: string, titulo: string, resumen: string, contenido: string, more?: object][] = [
  [
    'comunicado',
    'Nuevo sistema de marcas desde el lunes',
    'Todos marcamos la jornada desde el teléfono, con foto y ubicación.',
    '<p>Desde el lunes cada persona marca <strong>cuatro veces al día</strong>: entrada, salida a colación, regreso y salida.</p><ul><li>Funciona sin conexión.</li><li>Las dudas van a Recursos Humanos.</li></ul>',
    { destacado: true, prioridad: 'alta', color: 'purple', categoria: 'Jornada' },
  ],
  [
    'noticia',
    'Abrimos bodega en Concepción',
    'Los repuestos del sur llegan ahora el mismo día.',
    '<p>La bodega de Biobío atiende a los técnicos de la zona desde las 7:30.</p>',
    { color: 'blue', categoria: 'Operaciones' },
  ],
  [
    'alerta',
    'Corte de agua en casa matriz el jueves',
    '',
    '<p>El jueves entre 9:00 y 14:00 no habrá agua en el edificio. Quien pueda, trabaje desde casa &amp; avise a su jefatura.</p>',
    { color: 'red', prioridad: 'urgente' },
  ],
  [
    'reconocimiento',
    'Equipo del mes: Mesa de Ayuda',
    '94 % de los casos resueltos en la primera llamada.',
    '<p>Felicitaciones a todo el equipo por un mes excelente.</p>',
    { color: 'green', destacado: true },
  ],
  [
    'aviso',
    'Actualiza tus cargas familiares',
    'El plazo vence a fin de mes.',
    '<p>Envía los certificados a Recursos Humanos para no perder la asignación.</p>',
    { color: 'yellow', categoria: 'Remuneraciones' },
  ],
  [
    'cumpleanos',
    'Los cumpleaños del mes se celebran el viernes',
    'Torta a las 17:00 en el casino.',
    '<p>¡Ven a saludar!</p>',
    { color: 'pink', prioridad: 'baja' },
  ],
  [
    'noticia',
    'Resultados de la encuesta de clima',
    'Participó el 87 % del equipo.',
    '<p>Gracias por responder. En las próximas semanas cada área revisa sus resultados.</p>',
    { color: 'cyan' },
  ],
  [
    'comunicado',
    'Política de teletrabajo (borrador)',
    'En revisión con las jefaturas.',
    '<p>Dos días a la semana, acordados con la jefatura.</p>',
    { activo: false, color: 'purple' },
  ],
  [
    'noticia',
    'Fiesta de fin de año',
    'Las fotos ya están disponibles.',
    '<p>Nos vemos el próximo año.</p>',
    { archivada: true, color: 'orange' },
  ],
]

/**
 * Each item is dated two days before the previous one: index 0 gets offset -1, index 1 gets -3,
 * and index 8 gets -17.
 */
function fillNews() {
  for (const [index, [tipo, titulo, resumen, contenido, more]] of NEWS.entries()) {
    // The extras are spread last so that they win over the defaults: the "alerta" row ends up with
    // prioridad "urgente" instead of "normal", while a row without extras would keep them all.
    const { id } = news.create({
      id: index + 1,
      tipo,
      titulo,
      resumen,
      contenido,
      prioridad: 'normal',
      destacado: false,
      activo: true,
      archivada: false,
      fecha_publicacion: at(-index * 2 - 1, '09:00'),
      creado_por: HEAD_OF_HR,
      ...more,
    })
    // Readers thin out down the list: 14, 11, 8, 5 and 2 people, then nobody, provided there are
    // that many users. Math.max matters from index 5 on, where 14 - 15 is -1: slice(0, -1) would
    // take everybody except the last person instead of no one.
    for (const { id: user_id } of users.all().slice(0, Math.max(0, 14 - index * 3)))
      newsReadings.create({ noticia_id: id, user_id })
  }
}

/**
 * The number is the offset in days from which the start is built, and the time is local. The last
 * row has a negative offset, so that the list of past events has something to show. Whole-day rows
 * still need a time, and use 00:00.
 */
const EVENTS: [tipo: string, titulo: string, day: number, time: string, more?: object][] = [
  [
    'reunion',
    'Reunión general de operaciones',
    1,
    '09:00',
    { ubicacion: 'Auditorio, piso 3', obligatorio: true, color: '#2563eb' },
  ],
  [
    'capacitacion',
    'Taller de primeros auxilios',
    3,
    '15:00',
    { requiere_confirmacion: true, ubicacion: 'Sala de capacitación', color: '#059669' },
  ],
  [
    'celebracion',
    'Cumpleaños del mes',
    4,
    '17:00',
    { requiere_confirmacion: true, ubicacion: 'Casino', color: '#db2777' },
  ],
  ['feriado', 'Interferiado', 9, '00:00', { todo_el_dia: true, color: '#d97706' }],
  [
    'actividad_integracion',
    'Tarde de fútbol mixto',
    12,
    '18:30',
    { requiere_confirmacion: true, ubicacion: 'Complejo Los Aromos' },
  ],
  ['reunion', 'Resultados del trimestre', 16, '10:00', { modalidad: 'remoto', color: '#0891b2' }],
  ['cierre', 'Inventario general: bodega cerrada', 21, '00:00', { todo_el_dia: true, color: '#dc2626' }],
  ['capacitacion', 'Inducción de nuevos colaboradores', -6, '09:30', { modalidad: 'hibrido' }],
]

function fillEvents() {
  for (const [index, [tipo, titulo, day, time, more]] of EVENTS.entries()) {
    // Defaults first, extras after: an event is in person, optional and without enrolment unless
    // its row says otherwise.
    const event = hrEvents.create({
      id: index + 1,
      tipo,
      titulo,
      modalidad: 'presencial',
      fecha_inicio: at(day, time),
      todo_el_dia: false,
      obligatorio: false,
      requiere_confirmacion: false,
      ...more,
    })
    // Only events that ask for confirmation get answers, in line with the enrolment route, which
    // refuses the others.
    if (!event.requiere_confirmacion) continue
    // The position varies the head count from one to three. The rows that get here have index 1, 2
    // and 4, which gives two, three and two people: users 3 and 4, then 3, 4 and 5, then 3 and 4
    // again.
    for (const user_id of [3, 4, 5].slice(0, 1 + (index % 3)))
      eventAnswers.create({ evento_id: event.id, user_id, respuesta: 'confirmado' })
  }
}

function fillCourses() {
  // Spread at the top of each course, so that a field written below it wins. Moved to the end, it
  // would undo the certificado and obligatorio of the first course.
  const base = { certificado: false, obligatorio: false, activo: true }
  // The ids are written out because the enrolments at the end of this function refer to them.
  courses.create({
    ...base,
    id: 1,
    titulo: 'Trabajo seguro en altura',
    descripcion: 'Uso del arnés, revisión de escalas y plan de rescate.',
    categoria: 'Seguridad',
    instructor: 'Patricio Olmos',
    fecha_inicio: at(5, '09:00'),
    fecha_fin: at(5, '18:00'),
    duracion_horas: 8,
    modalidad: 'presencial',
    nombre_ubicacion: 'Sala de Capacitación Norte',
    ubicacion: 'Av. Providencia 1234, Santiago',
    cupos_totales: 20,
    certificado: true,
    obligatorio: true,
  })
  // Its three seats match the three enrolments made below, which makes this the full course of the
  // demo. Changing either number alone loses that case.
  courses.create({
    ...base,
    id: 2,
    titulo: 'Conversaciones difíciles con clientes',
    descripcion: 'Escuchar, ordenar y cerrar un reclamo.',
    categoria: 'Atención',
    instructor: 'Loreto Campos',
    fecha_inicio: at(8, '10:00'),
    duracion_horas: 6,
    modalidad: 'online',
    url_plataforma: 'https://aula.ejemplo.cl/conversaciones',
    cupos_totales: 3,
  })
  // Leaves out cupos_totales, descripcion and fecha_fin, so it shows how a course looks without a
  // seat limit, a text or an end.
  courses.create({
    ...base,
    id: 3,
    titulo: 'Planillas para quienes las usan a diario',
    categoria: 'Herramientas',
    instructor: 'Daniela Morales',
    fecha_inicio: at(11, '15:30'),
    duracion_horas: 12,
    modalidad: 'online',
    url_plataforma: 'https://aula.ejemplo.cl/planillas',
    certificado: true,
  })
  // Starts at offset 18 and ends at 32, so it runs for two weeks; the first course, the other one
  // with an end, finishes on the day it starts.
  courses.create({
    ...base,
    id: 4,
    titulo: 'Liderar un equipo en terreno',
    descripcion: 'Para supervisoras y supervisores.',
    categoria: 'Liderazgo',
    fecha_inicio: at(18, '09:00'),
    fecha_fin: at(32, '13:00'),
    duracion_horas: 24,
    modalidad: 'hibrido',
    nombre_ubicacion: 'Casa matriz',
    url_plataforma: 'https://aula.ejemplo.cl/liderazgo',
    cupos_totales: 15,
  })
  // Gets no enrolments below, so its count is 0.
  courses.create({
    ...base,
    id: 5,
    titulo: 'Fibra óptica: empalmes y mediciones',
    categoria: 'Técnica',
    fecha_inicio: at(24, '09:00'),
    duracion_horas: 16,
    modalidad: 'presencial',
    nombre_ubicacion: 'Taller',
    cupos_totales: 10,
  })
  // Pairs of a course id and the user ids enrolled in it, giving three, three and one. User 3 is
  // in courses 1 and 2, and user 4 in 2 and 3. "as const" keeps each pair a tuple; without it,
  // both halves would have the type number or number[], and the inner loop wouldn't compile.
  for (const [curso_id, people] of [
    [1, [3, 5, 83]],
    [2, [3, 4, 95]],
    [3, [4]],
  ] as const)
    for (const user_id of people) enrolments.create({ curso_id, user_id })
}

/**
 * These rows go straight to the records and don't pass the form rules, so each categoria has to be
 * kept among the keys of DOCUMENT_CATEGORIES by hand. The number is the starting download count,
 * and the texts become the body of the PDF.
 */
const DOCUMENTS: [titulo: string, categoria: string, descargas: number, points: string[]][] = [
  [
    'Reglamento interno de orden, higiene y seguridad',
    'reglamento',
    48,
    [
      'La jornada comienza con la marca de entrada y termina con la de salida. La colación no cuenta como trabajo.',
      'Los atrasos se avisan a la jefatura antes de la hora de entrada.',
      'El uso de calzado de seguridad, casco y guantes es obligatorio en bodega y en terreno.',
      'Quien vea un riesgo detiene el trabajo y avisa. Nadie será sancionado por hacerlo.',
    ],
  ],
  [
    'Política de vacaciones y permisos',
    'politica',
    31,
    [
      'Cada persona tiene quince días hábiles al año, y uno más por cada tres años desde el décimo.',
      'Las vacaciones se piden con quince días de anticipación y se acuerdan con la jefatura.',
      'Los permisos por mudanza, matrimonio o fallecimiento de un familiar no descuentan vacaciones.',
    ],
  ],
  [
    'Política de uso de vehículos',
    'politica',
    12,
    [
      'Conduce solo quien tiene su licencia vigente en la ficha.',
      'El vehículo se revisa cada mañana: neumáticos, luces, frenos y documentos.',
      'Las multas de tránsito las paga quien conducía.',
    ],
  ],
  [
    'Manual de bienvenida',
    'manual',
    26,
    [
      'Tu primera semana: conocer al equipo, recibir tus equipos y hacer el curso de seguridad.',
      'En el Portal del Empleado están las noticias, los cursos, los convenios y tus documentos.',
      'Ante cualquier duda, escribe a Recursos Humanos por el chat.',
    ],
  ],
  [
    'Manual del técnico en terreno',
    'manual',
    19,
    [
      'Antes de salir: revisa tu ruta, los repuestos y la carga del teléfono.',
      'En el local: preséntate con tu credencial, pregunta por la persona encargada y cuenta qué harás.',
      'Al cerrar: fotos, series y firma. Sin señal, el teléfono guarda la visita y la envía después.',
    ],
  ],
  [
    'Solicitud de anticipo',
    'formato',
    40,
    ['Nombre y RUT:', 'Monto solicitado:', 'Motivo:', 'Fecha y firma:', 'Se paga el día 15 de cada mes.'],
  ],
  [
    'Solicitud de vacaciones',
    'formato',
    57,
    ['Nombre y RUT:', 'Desde el día:', 'Hasta el día:', 'Quién me reemplaza:', 'Firma de la jefatura:'],
  ],
  [
    'Qué hacer en caso de accidente',
    'procedimiento',
    9,
    [
      '1. Cuida a la persona y aleja el peligro. Llama al 131 si hay lesiones graves.',
      '2. Avisa a tu jefatura y a Recursos Humanos el mismo día.',
      '3. Ve al centro de la mutual más cercano y di que fue un accidente del trabajo.',
    ],
  ],
]

/**
 * Produces a real PDF for each row, so that the download route has a file to send.
 */
function fillDocuments() {
  for (const [index, [titulo, categoria, descargas, notes]] of DOCUMENTS.entries()) {
    // Carries the day on which the demo was filled, not a date of the document's own.
    const subtitle = `Servicios Andes SpA · versión del ${shownDay(today())}`
    const bytes = pdf({ title: titulo, subtitle, notes })
    // The file is stored while the record is being built, in the same folder as uploads, and
    // archivo keeps what the storing returns. The size is taken from the generated bytes, so it
    // agrees with the file. Only the first document is highlighted.
    hrDocuments.create({
      id: index + 1,
      titulo,
      categoria,
      archivo: storePrivateBytes(bytes, 'documentos_rrhh', '.pdf'),
      tipo_archivo: 'application/pdf',
      tamanio_archivo: bytes.length,
      destacado: index === 0,
      descargas,
    })
  }
}

/**
 * The dayIn call in this table runs when the module loads, not when demo() is called, so that end
 * date counts from the loading day.
 */
const AGREEMENTS: [categoria: string, empresa: string, titulo: string, beneficio: string, more?: object][] = [
  [
    'salud',
    'Clínica Dental Sonríe',
    'Atención dental familiar',
    'Limpieza gratis al año y descuento en tratamientos',
    {
      descuento_porcentaje: 30,
      codigo_descuento: 'ANDES30',
      telefono: '+56 2 2345 6789',
      email: 'convenios@sonrie.ejemplo.cl',
      condiciones: ['Mostrar la credencial', 'Incluye cónyuge e hijos'],
    },
  ],
  [
    'deportes',
    'Gimnasio Cordillera',
    'Plan anual',
    'Acceso a todas las sedes',
    { descuento_porcentaje: 25, url_convenio: 'https://cordillera.ejemplo.cl' },
  ],
  [
    'educacion',
    'Instituto Austral',
    'Diplomados y carreras técnicas',
    'Matrícula gratis y arancel rebajado',
    { descuento_porcentaje: 15, fecha_termino: dayIn(200) },
  ],
  [
    'alimentacion',
    'Casino Don Lucho',
    'Colación',
    'Menú del día a precio fijo',
    { codigo_descuento: 'LUCHO' },
  ],
  ['viajes', 'Buses del Sur', 'Pasajes interurbanos', 'Todo el año', { descuento_porcentaje: 10 }],
  ['financiero', 'Caja Los Alerces', 'Créditos y ahorro', 'Tasa preferente para colaboradores'],
]

function fillAgreements() {
  // The empty condiciones gives every agreement a list, even when its row has no extras; the
  // dental one replaces it with its two conditions.
  for (const [index, [categoria, empresa_convenio, titulo, beneficio, more]] of AGREEMENTS.entries())
    agreements.create({
      id: index + 1,
      categoria,
      empresa_convenio,
      titulo,
      beneficio,
      condiciones: [],
      ...more,
    })
}

/**
 * The list of links is sorted by orden, which is the position here, so moving a row moves it on
 * screen too. The ids start at 1 but orden starts at 0.
 */
function fillLinks() {
  const links = [
    ['Mesa de ayuda interna', 'ti', 'https://ayuda.ejemplo.cl', 'Cuentas, equipos y accesos'],
    ['Correo', 'ti', 'https://correo.ejemplo.cl', 'Desde cualquier navegador'],
    ['Liquidaciones de sueldo', 'rrhh', 'https://sueldos.ejemplo.cl', 'Las últimas doce'],
    ['Dirección del Trabajo', 'externo', 'https://www.dt.gob.cl', 'Normas y trámites laborales'],
  ] as const
  for (const [index, [titulo, categoria, url, descripcion]] of links.entries())
    usefulLinks.create({
      id: index + 1,
      titulo,
      categoria,
      url,
      descripcion,
      orden: index,
      creado_por: HEAD_OF_HR,
    })
}
