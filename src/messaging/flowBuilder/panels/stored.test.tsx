/*
 * Works the flow builder's panels the way a person would and compares the config that comes out
 * with a literal one. A table gives, for each step type, the labels to use and the result; one
 * test plays the steps, a second opens the same panels with malformed values, and a third checks
 * that the table and the catalogue list the same types. Fields are found by their visible labels,
 * so rewording a label breaks its entry here even when the stored keys stay the same.
 */
import { cleanup, fireEvent, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { type ConfiguratorProps, getConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { open } from '@/messaging/flowBuilder/panels/openPanel'
import { TIPOS_NODO } from '@/messaging/model/flowCatalogue'
import { type NodeConfig, sentConfig } from '@/messaging/model/flows'

/** A button, a switch or a box in place of a field. */
const PRESS = true
/**
 * The key is the label on screen and the value is what to enter, or PRESS to click. Being object
 * keys, labels cannot repeat within one panel, so an entry can use each label once. Text that
 * reads 'true' is still typed in, because PRESS is the boolean.
 */
type Steps = Record<string, string | typeof PRESS>

/**
 * What the panels offer in their pickers. The ids differ from list to list, so a panel that read
 * the wrong list could not store the expected number. Entries in STORED lean on them: choosing '8'
 * as a target node gives nodo_destino_id 8, and pressing 'reclamo' gives tag_ids [3]. Not all
 * panels store an id alike: the support category becomes the number 6, the expense category stays
 * the text '12'.
 */
const LISTS: Partial<ConfiguratorProps> = {
  nodosDisponibles: [{ id: 8, nombre: 'Otro', tipo: 'fin' }],
  tags: [{ id: 3, nombre: 'reclamo', color: '#DC2626' }],
  usuarios: [{ id: 4, nombre_completo: 'Ana Soto', email: 'ana@velora.test' }],
  roles: [{ id: 5, name: 'Agente' }],
  soporteCategorias: [{ id: 6, nombre: 'Equipos' }],
  categoriasGasto: [{ id: 12, nombre: 'Viajes' }],
  tablasConsulta: [{ tabla: 'qpl_comercios', etiqueta: 'Comercios', campos: ['rut', 'comuna'] }],
}

/**
 * Another system runs the flows: what somebody does in each panel, and exactly what it reads afterwards. Buttons of
 * lists come first, then what was added is filled in.
 */
const STORED: Record<string, [steps: Steps, config: NodeConfig]> = {
  mensaje_simple: [
    { '📝 Texto del mensaje': 'Hola', '⏱️ Delay antes de enviar (segundos)': '2.7' },
    { mensaje: 'Hola', delay_segundos: 2 },
  ],
  mensaje_interactivo_botones: [
    {
      'Encabezado (opcional)': 'a',
      '📝 Texto del mensaje': 'b',
      'Pie (opcional)': 'c',
      '➕ Agregar botón': PRESS,
      'Texto del botón': 'Sí',
    },
    { encabezado: 'a', texto: 'b', pie: 'c', botones: [{ id: 'nuevo', texto: 'Sí' }] },
  ],
  mensaje_interactivo_lista: [
    {
      '📝 Texto del mensaje': 'b',
      'Botón que abre la lista': 'Ver',
      '➕ Agregar sección': PRESS,
      'Título de la sección': 'Ayuda',
      Título: 'Equipo',
      Descripción: 'No enciende',
    },
    {
      texto: 'b',
      boton_texto: 'Ver',
      secciones: [
        { titulo: 'Ayuda', filas: [{ id: 'nuevo', titulo: 'Equipo', descripcion: 'No enciende' }] },
      ],
    },
  ],
  mensaje_cta: [
    { 'Texto del botón': 'Ver', 'Enlace del botón': 'https://a.cl/{{codigo}}' },
    { boton_texto: 'Ver', boton_url: 'https://a.cl/{{codigo}}' },
  ],
  mensaje_media: [
    { '📄 Documento': PRESS, 'Texto (opcional)': 'Manual', 'Nombre del archivo': 'manual.pdf' },
    { tipo_media: 'document', caption: 'Manual', filename: 'manual.pdf' },
  ],
  esperar_respuesta: [
    {
      '💬 Pregunta': '¿Código?',
      '💾 Guardar respuesta en': 'codigo',
      '🔣 Regex (avanzado)': PRESS,
      Patrón: '^[0-9]+$',
      '⏱️ Esperar como máximo (minutos)': '30',
    },
    {
      mensaje: '¿Código?',
      variable: 'codigo',
      validacion: 'regex',
      patron: '^[0-9]+$',
      timeout_minutos: 30,
    },
  ],
  formulario: [
    { '➕ Agregar campo': PRESS, Pregunta: '¿Nombre?', 'Guardar en': 'nombre', Tipo: 'email' },
    { campos: [{ variable: 'nombre', etiqueta: '¿Nombre?', tipo: 'email' }] },
  ],
  captura_ia: [
    { '🪪 RUT': PRESS, 'Otro dato': 'Número de serie', Agregar: PRESS, '📝 Instrucciones (opcional)': 'x' },
    { campos: ['rut', 'numero_de_serie'], instrucciones: 'x' },
  ],
  condicion: [
    {
      Variable: 'nota',
      Operador: '>=',
      Valor: '5',
      '✅ Si verdadero → Nodo': '8',
      '➕ Agregar condición': PRESS,
      'Operador lógico': 'OR',
    },
    {
      variable: 'nota',
      operador: '>=',
      valor: '5',
      nodo_si_verdadero: 8,
      condiciones_extra: [{ variable: '', operador: '==', valor: '' }],
      operador_logico: 'OR',
    },
  ],
  bifurcacion: [
    {
      '📝 Descripción (opcional)': 'Áreas',
      '➕ Agregar rama': PRESS,
      Etiqueta: 'Ventas',
      '→ Ir a nodo': '8',
    },
    { descripcion: 'Áreas', ramas: [{ etiqueta: 'Ventas', nodo_destino_id: 8 }] },
  ],
  switch_case: [
    {
      '📌 Variable a evaluar': 'opcion',
      'Comparación sensible a mayúsculas/minúsculas': PRESS,
      '➕ Agregar case': PRESS,
      Valor: '1',
      'Etiqueta (descripción)': 'Uno',
      '→ Ir a nodo': '8',
      '🔄 Caso por defecto (ningún match)': '8',
    },
    {
      variable: 'opcion',
      case_sensitive: true,
      cases: [{ valor: '1', etiqueta: 'Uno', nodo_destino_id: 8 }],
      nodo_default: 8,
    },
  ],
  clasificador_ia: [
    {
      '📌 Guardar resultado en variable': 'tema',
      Sentimiento: PRESS,
      'Categoría 4': 'grave',
      '📝 Instrucciones adicionales (opcional)': 'x',
    },
    { guardar_en: 'tema', categorias: ['positivo', 'neutro', 'negativo', 'grave'], instrucciones: 'x' },
  ],
  ir_a_nodo: [
    { '🎯 Nodo destino': '8', '📝 Motivo del salto (opcional)': 'Volver' },
    { nodo_destino_id: 8, descripcion: 'Volver' },
  ],
  delay: [{ 'Segundos de espera': '7', '5 min': PRESS }, { segundos: 300 }],
  fin: [{ '💬 Mensaje de cierre': 'Chao' }, { mensaje: 'Chao' }],
  qpl_crear_incidente: [
    {
      'Codigo Comercio': '{{c}}',
      Critica: PRESS,
      'Agente asignado (opcional)': '7',
      'Guardar ID en variable': 'caso',
    },
    { codigo_comercio: '{{c}}', prioridad: 'critica', agente_id: '7', guardar_en: 'caso' },
  ],
  qpl_actualizar_incidente: [
    {
      'ID del Incidente': '9',
      Region: 'a',
      Comuna: 'b',
      Ciudad: 'c',
      Direccion: 'd',
      Numero: 'e',
      Local: 'f',
      Telefono: 'g',
      Contacto: 'h',
      Correo: 'i',
    },
    {
      incidente_id: '9',
      region_validada: 'a',
      comuna_validada: 'b',
      ciudad_validada: 'c',
      direccion_validada: 'd',
      numero_validado: 'e',
      local_validado: 'f',
      telefono_validado: 'g',
      contacto_validado: 'h',
      correo_validado: 'i',
    },
  ],
  qpl_cerrar_incidente: [
    {
      'ID del Incidente': '9',
      Irrecuperable: PRESS,
      'Motivo de baja': 'roto',
      'Medio de coordinacion (opcional)': 'ambas',
    },
    { incidente_id: '9', estado: 'irrecuperable', motivo_baja: 'roto', medio_coordinacion: 'ambas' },
  ],
  qpl_buscar_incidente: [
    { RUT: PRESS, Abiertos: PRESS, 'Valor a buscar': '1-9', 'Variable para guardar seleccion': 'caso' },
    { criterio: 'rut', estado_filtro: 'abiertos', valor: '1-9', guardar_seleccion: 'caso' },
  ],
  qpl_buscar_comercio: [
    { 'Codigo de Comercio': '{{c}}', 'Prefijo de variables': 'tienda' },
    { valor: '{{c}}', guardar_en: 'tienda' },
  ],
  qpl_validar_contacto: [
    { 'ID del Incidente': '9', 'Nombre del contacto': 'a', Teléfono: 'b', Email: 'c', Cargo: 'd' },
    { incidente_id: '9', nombre: 'a', telefono: 'b', email: 'c', cargo: 'd' },
  ],
  qpl_listar_contactos: [
    { 'Numero KVR': PRESS, Valor: 'KVR1', 'Variable para guardar seleccion': 'quien' },
    { criterio: 'numero_kvr', valor: 'KVR1', guardar_seleccion: 'quien' },
  ],
  qpl_listar_series: [
    {
      'Numero QPL': PRESS,
      Valor: '1',
      'Solo series activas': PRESS,
      'Variable para guardar seleccion': 'cual',
    },
    { criterio: 'numero_qpl', valor: '1', solo_activas: false, guardar_seleccion: 'cual' },
  ],
  accion_crear_ticket_soporte: [
    {
      '📝 Asunto': 'a',
      '📄 Descripción': 'b',
      '🟠 Alta': PRESS,
      '📂 Categoría': '6',
      '💾 Guardar ID en': 't',
    },
    { asunto: 'a', descripcion: 'b', prioridad: 'alta', categoria_id: 6, guardar_en: 't' },
  ],
  accion_generar_calendario: [
    {
      'Cantidad máxima de opciones': '7.9',
      '🏭 QPL': PRESS,
      'Guardar slots en': 'a',
      'Recopilar selección del usuario en': 'b',
    },
    { max_opciones: 7, tipo_disponibilidad: 'qpl', guardar_en: 'a', guardar_seleccion: 'b' },
  ],
  calendario_verificar_disponibilidad: [
    {
      'Fecha a verificar': 'a',
      'Hora inicio': '10:00',
      'Hora fin': '11:00',
      'Modo QPL (por zona)': PRESS,
      'ID Región': 'b',
      'ID Comuna': 'c',
      'Guardar resultado en': 'd',
    },
    {
      fecha: 'a',
      hora_inicio: '10:00',
      hora_fin: '11:00',
      usar_qpl: true,
      region_id: 'b',
      comuna_id: 'c',
      guardar_en: 'd',
    },
  ],
  calendario_extraer_fecha_ia: [
    {
      'Mensaje a analizar (opcional)': 'a',
      'Variable de fecha': 'b',
      'Variable hora inicio': 'c',
      'Variable hora fin': 'd',
    },
    { mensaje_usuario: 'a', guardar_fecha: 'b', guardar_hora_inicio: 'c', guardar_hora_fin: 'd' },
  ],
  calendario_crear_reserva: [
    {
      Fecha: 'a',
      'Hora inicio': 'b',
      'Hora fin': 'c',
      'Nombre del cliente': 'd',
      'Modo QPL (Retiro)': PRESS,
      'ID Incidente': 'e',
      '📅 Rango Días': PRESS,
      'Slot 3': PRESS,
      'Guardar ID de reserva en': 'f',
    },
    {
      fecha: 'a',
      hora_inicio: 'b',
      hora_fin: 'c',
      nombre_cliente: 'd',
      usar_qpl: true,
      incidente_id: 'e',
      tipo_agendamiento: 'rango_dias',
      slot_numero: 3,
      guardar_en: 'f',
    },
  ],
  calendario_confirmar_reserva: [
    { 'ID de la reserva': 'a', 'Modo QPL (Retiro)': PRESS },
    { reserva_id: 'a', usar_qpl: true },
  ],
  calendario_cancelar_reserva: [
    {
      'ID de la reserva': 'a',
      'Motivo de cancelación': 'b',
      'Ofrecer reprogramación': PRESS,
      'Modo QPL (Retiro)': PRESS,
    },
    { reserva_id: 'a', motivo: 'b', reprogramar: true, usar_qpl: true },
  ],
  crm_buscar_empresa: [
    {
      '📄 RUT': PRESS,
      '📝 Valor a buscar': 'a',
      '💾 Guardar resultado en': 'b',
      '🤖 Usar IA (Tovix) para resumir resultado': PRESS,
    },
    { criterio: 'rut', valor: 'a', guardar_en: 'b', usar_tovix: true },
  ],
  crm_crear_empresa: [
    {
      '🏢 Nombre de la Empresa': 'a',
      '📧 Email': 'b',
      '📞 Teléfono': 'c',
      'Mostrar más campos': PRESS,
      '📄 RUT / NIT / CUIT': 'd',
      '🏭 Industria': 'e',
      'Sitio Web': 'f',
      '📌 Origen': 'referido',
      '💾 Guardar resultado en': 'g',
    },
    {
      nombre: 'a',
      email: 'b',
      telefono: 'c',
      rut: 'd',
      industria: 'e',
      sitio_web: 'f',
      origen: 'referido',
      guardar_en: 'g',
    },
  ],
  crm_buscar_contacto: [
    {
      '📱 WhatsApp': PRESS,
      '📝 Valor a buscar': 'a',
      '🏢 Filtrar por empresa (opcional)': 'b',
      '💾 Guardar resultado en': 'c',
    },
    { criterio: 'whatsapp', valor: 'a', empresa_id: 'b', guardar_en: 'c' },
  ],
  crm_crear_contacto: [
    {
      '🏢 Empresa CRM': 'a',
      '👤 Nombre': 'b',
      '👤 Apellido': 'c',
      '📧 Email': 'd',
      '📞 Teléfono': 'e',
      'Mostrar más campos': PRESS,
      '📱 WhatsApp': 'f',
      '💼 Cargo': 'g',
      '💾 Guardar resultado en': 'h',
    },
    {
      empresa_id: 'a',
      nombre: 'b',
      apellido: 'c',
      email: 'd',
      telefono: 'e',
      whatsapp: 'f',
      cargo: 'g',
      guardar_en: 'h',
    },
  ],
  finanzas_crear_gasto: [
    {
      '📝 Descripción': 'a',
      '💰 Monto': '{{m}}',
      '📂 Categoría': '12',
      '📅 Fecha': 'b',
      '🏪 Proveedor': 'c',
      '💾 Guardar resultado en': 'd',
    },
    { descripcion: 'a', monto: '{{m}}', categoria_id: '12', fecha: 'b', proveedor: 'c', guardar_en: 'd' },
  ],
  tovix_agente: [
    { '📝 Instrucciones': 'x', 'Crear incidentes': PRESS },
    { instrucciones: 'x', herramientas: ['crear_incidente'] },
  ],
  tovix_generar_respuesta: [
    { '💝 Empático': PRESS, '📝 Instrucciones': 'x', '💾 Guardar respuesta en': 'y' },
    { tono: 'empatico', instrucciones: 'x', guardar_en: 'y' },
  ],
  tovix_analizar_sentimiento: [
    { 'Mensaje a analizar (opcional)': 'x', '💾 Guardar resultado en': 'y' },
    { mensaje_usuario: 'x', guardar_en: 'y' },
  ],
  accion_variable: [
    { '📌 Nombre de la variable': 'mí variable-1', '📝 Valor': '{{nombre}}' },
    { variable: 'mvariable1', valor: '{{nombre}}' },
  ],
  accion_tag: [{ reclamo: PRESS }, { tag_ids: [3] }],
  accion_asignar: [
    { '👤 Seleccionar usuario': '4', '🎭 Rol': PRESS, '🎭 Seleccionar rol': '5' },
    { modo: 'rol', agente_id: null, rol_id: 5 },
  ],
  accion_consulta_bd: [
    {
      Tabla: 'qpl_comercios',
      '➕ Agregar filtro': PRESS,
      Campo: 'comuna',
      Operador: 'like',
      Valor: 'Maipú',
      '💾 Guardar resultado en': 'x',
    },
    {
      tabla: 'qpl_comercios',
      filtros: [{ campo: 'comuna', operador: 'like', valor: 'Maipú' }],
      guardar_en: 'x',
    },
  ],
  validacion: [{ '🪪 RUT': PRESS }, { tipo_validacion: 'rut' }],
  http_request: [
    {
      POST: PRESS,
      Dirección: 'https://a.cl',
      '➕ Agregar cabecera': PRESS,
      Nombre: 'X-Clave',
      Valor: 'secreto',
      'Cuerpo (JSON)': '{}',
      '💾 Guardar respuesta en': 'x',
    },
    {
      metodo: 'POST',
      url: 'https://a.cl',
      cabeceras: [{ nombre: 'X-Clave', valor: 'secreto' }],
      cuerpo: '{}',
      guardar_en: 'x',
    },
  ],
}

// Vitest lifts this call above the imports, so the panels get the replacement although it stands
// below them. With a fixed id the expected rows can be written out, such as { id: 'nuevo', texto:
// 'Sí' } for an added button. Two rows added in one panel would share that id, so entries add one
// row per list.
vi.mock('@/messaging/rowId', () => ({ newRowId: () => 'nuevo' }))

/**
 * Performs one step: text is entered in the labelled field, and PRESS clicks a field, button or
 * switch. A label that matches nothing leaves undefined, and fireEvent throws on that, so a
 * missing control fails the test instead of being passed over.
 */
function use(label: string, value: Steps[string]) {
  // Labels hold characters that mean something in a pattern, such as the brackets in 'Pie
  // (opcional)'. Left as they are, those would form a group and the label would not match itself;
  // here each gets a backslash in front.
  const words = label.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
  // The whole label has to match, apart from a space and star at its end, so 'Valor a buscar' is
  // found with or without the star. The closing anchor keeps 'Operador' from taking 'Operador
  // lógico'. The query returns an empty list when nothing matches, which leaves the field
  // undefined for the search by role further down; of several matches the first is used.
  const [field] = screen.queryAllByLabelText(new RegExp(`^${words}( \\*)?$`))
  // Entering text has no second way to find its target: it needs a labelled field, never a button.
  if (value !== PRESS) {
    // A choice of steps lists them once it is used.
    fireEvent.focus(field!)
    // The value arrives in one event rather than key by key, and always as text. Turning it into
    // what is stored is the panel's work: '2.7' seconds ends as 2, and 'mí variable-1' as
    // 'mvariable1'.
    fireEvent.change(field!, { target: { value } })
    return
  }
  // Only the start is anchored here, because the name of a button may go on after its label. A
  // short label can therefore match a longer name too, and the first one found is taken.
  const name = new RegExp(`^${words}`)
  // A control found by its label wins, then buttons, then switches: the roles are searched in that
  // order and the lists joined before the first is picked. Searching by label alone would miss
  // buttons that carry their words as content.
  const found = field ?? ['button', 'switch'].flatMap(role => screen.queryAllByRole(role, { name }))[0]
  fireEvent.click(found!)
}

// Each entry becomes a test of its own, named after the step type, so a failure points at one
// panel.
it.each(Object.entries(STORED))('%s stores what its panel shows', (tipo, [steps, stored]) => {
  const { config } = open(tipo, {}, LISTS)
  // Steps run in the order they are written, and several entries depend on it. In 'condicion' the
  // main fields are filled before the extra condition is added, which is why that row is expected
  // with empty texts and '=='. In 'delay' the 7 typed first is replaced by the '5 min' button, 5 ×
  // 60 = 300. In 'accion_asignar' user 4 is chosen first, and switching to a role leaves agente_id
  // null.
  for (const [label, value] of Object.entries(steps)) use(label, value)
  // Config is fetched by a call after the last step, so it holds the result of them all. toEqual
  // passes over keys that are undefined but not over null, so the null agente_id has to be spelled
  // out, and a key with a value that STORED does not list fails the test.
  expect(sentConfig(config())).toEqual(stored)
})

// Nothing is asserted about what is drawn: the test fails when a panel throws on opening. This is
// why the panels look values up with a fallback or optional chaining. A closing state of 'x', for
// instance, finds no entry, and its panel has to draw without one.
it.each(Object.entries(STORED))('%s opens with whatever somebody wrote by hand', (tipo, [, stored]) => {
  // The values stand for the usual wrong shapes: null, a list holding null, an object where text
  // or a list belongs, a list of rows without their keys, and text where a list or number belongs.
  for (const odd of [null, [null], {}, [{}], 'x']) {
    // All keys of the expected config get the same odd value at once. For 'delay' that means {
    // segundos: null } first and { segundos: 'x' } last. Keys missing from STORED are not tried,
    // so listing every key there widens this test as well.
    open(tipo, Object.fromEntries(Object.keys(stored).map(key => [key, odd])), LISTS)
    // The rounds share one test, so each panel is unmounted before the next is drawn into the same
    // document.
    cleanup()
  }
})

// Keeps the table complete in both directions: a new visible panel without an entry fails, and so
// does an entry whose type was hidden or has lost its panel. Types that share a panel count
// separately, so 'accion_cerrar_incidente' may be absent from the table only while the catalogue
// hides it or does not list it.
it('covers every type that has a panel', () => {
  // Returning the type keeps it and returning an empty list drops it, so flatMap filters and maps
  // in one pass. The lookup sees only panels whose modules have already been loaded and have
  // registered themselves.
  const offered = Object.entries(TIPOS_NODO).flatMap(([tipo, entry]) =>
    !entry?.hidden && getConfigurator(tipo) ? tipo : [],
  )
  // Both sides are sorted because the order of the table and that of the catalogue carry no
  // meaning here.
  expect(Object.keys(STORED).sort()).toEqual(offered.sort())
})
