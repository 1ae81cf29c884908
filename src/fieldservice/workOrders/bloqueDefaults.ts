/*
 * Holds the option lists and starting values for work order templates, and the functions that make
 * a block and pack blocks into rows. Blocks store the short values of these lists, such as
 * 'mitad', so packing and labels look them up here again. A new block joins a fresh id and a
 * common layout with a deep copy of its type's defaults. Packing turns widths into percentages and
 * fills rows in document order, leaving the blocks themselves unchanged.
 */
import type { BlockType, OtBlock, OtBranding, OtPageSetup } from '@/fieldservice/workOrders/template'

type BlockKind = { tipo: BlockType; label: string; description: string; icon: string }

/**
 * The order here is the order in which BloqueSelector offers the types. blockLabel reads the same
 * labels, so a renamed one also changes in the list of blocks.
 */
export const catalogoBloques: BlockKind[] = [
  { tipo: 'header', label: 'Encabezado', description: 'Logo, título y código de barras', icon: 'file-text' },
  {
    tipo: 'info_grid',
    label: 'Grilla de Información',
    description: 'Campos clave-valor en grilla',
    icon: 'table-cells-split',
  },
  {
    tipo: 'tabla_equipos',
    label: 'Tabla de Equipos',
    description: 'Tabla con equipos del ticket',
    icon: 'cpu',
  },
  {
    tipo: 'campos_dinamicos',
    label: 'Campos Dinámicos',
    description: 'Campos configurables del tipo de ticket',
    icon: 'sliders-horizontal',
  },
  {
    tipo: 'tecnico',
    label: 'Información del Técnico',
    description: 'Datos y foto del técnico asignado',
    icon: 'user',
  },
  {
    tipo: 'firmas',
    label: 'Firmas',
    description: 'Zonas de firma (técnico y cliente)',
    icon: 'square-pen',
  },
  {
    tipo: 'evidencias',
    label: 'Evidencias Fotográficas',
    description: 'Fotos de evidencia de la visita',
    icon: 'camera',
  },
  {
    tipo: 'texto_libre',
    label: 'Texto Libre',
    description: 'Texto personalizable con variables',
    icon: 'message-square-text',
  },
  { tipo: 'separador', label: 'Separador', description: 'Línea separadora entre secciones', icon: 'minus' },
]

/** What people call a type; one that this version doesn't know keeps its own name. */
export const blockLabel = (tipo: string): string =>
  catalogoBloques.find(kind => kind.tipo === tipo)?.label ?? tipo

/**
 * Packing adds up porcentaje, while label is just for display. The thirds are cut to two decimals,
 * so 66.66 and 33.33 make 99.99 and still fit one row.
 */
export const anchosBloque = [
  { value: 'completo', label: '100%', porcentaje: 100 },
  { value: 'tres_cuartos', label: '75%', porcentaje: 75 },
  { value: 'dos_tercios', label: '66%', porcentaje: 66.66 },
  { value: 'mitad', label: '50%', porcentaje: 50 },
  { value: 'tercio', label: '33%', porcentaje: 33.33 },
  { value: 'cuarto', label: '25%', porcentaje: 25 },
]

export const paddingsBloque = [
  { value: 'none', label: 'Sin padding', px: 0 },
  { value: 'sm', label: 'Pequeño', px: 4 },
  { value: 'md', label: 'Normal', px: 8 },
  { value: 'lg', label: 'Grande', px: 16 },
]

export const alineacionesVerticales = [
  { value: 'flex-start', label: 'Arriba', icon: '⬆' },
  { value: 'center', label: 'Centro', icon: '↕' },
  { value: 'stretch', label: 'Estirar', icon: '⇕' },
]

export const tamanosPapel = [
  { value: 'letter', label: 'Carta (Letter)' },
  { value: 'A4', label: 'A4' },
  { value: 'A3', label: 'A3' },
  { value: 'legal', label: 'Legal' },
]

export const orientacionesPapel = [
  { value: 'portrait', label: 'Vertical' },
  { value: 'landscape', label: 'Horizontal' },
]

/**
 * The margins are millimetres, as PaperSettings labels them. That form passes its own 15 to
 * numberIn, so a new default here doesn't reach it.
 */
export const papelPorDefecto = {
  tamano: 'letter',
  orientacion: 'portrait',
  margen_superior: 15,
  margen_inferior: 15,
  margen_izquierdo: 15,
  margen_derecho: 15,
} satisfies OtPageSetup

/**
 * `satisfies` checks the shape but keeps the narrower type: the colours stay plain strings here,
 * which lets BrandSettings hand them on without a fallback.
 */
export const brandingPorDefecto = {
  logo_path: null,
  color_primario: '#1a56db',
  color_secundario: '#6b7280',
  nombre_empresa: '',
} satisfies OtBranding

/** Dotted paths into the data of a work order, as pickers offer them. */
export const variablesOt = [
  {
    grupo: 'OT',
    variables: [
      { key: 'ot.numero', label: 'Número OT' },
      { key: 'ot.fecha_generacion', label: 'Fecha Generación' },
    ],
  },
  {
    grupo: 'Ticket',
    variables: [
      { key: 'ticket.numero_ticket', label: 'N° Ticket' },
      { key: 'ticket.estado', label: 'Estado' },
      { key: 'ticket.prioridad', label: 'Prioridad' },
      { key: 'ticket.fecha_creacion', label: 'Fecha Creación' },
      { key: 'ticket.fecha_programada', label: 'Fecha Programada' },
      { key: 'ticket.descripcion', label: 'Descripción' },
      { key: 'ticket.notas', label: 'Notas' },
    ],
  },
  {
    grupo: 'Servicio',
    variables: [
      { key: 'servicio.nombre', label: 'Nombre Servicio' },
      { key: 'servicio.descripcion', label: 'Descripción Servicio' },
    ],
  },
  {
    grupo: 'Cliente',
    variables: [
      { key: 'cliente.nombre', label: 'Nombre Cliente' },
      { key: 'cliente.rut', label: 'RUT Cliente' },
      { key: 'cliente.email', label: 'Email Cliente' },
      { key: 'cliente.telefono', label: 'Teléfono Cliente' },
    ],
  },
  {
    grupo: 'Punto de Servicio',
    variables: [
      { key: 'punto_servicio.nombre', label: 'Nombre Punto' },
      { key: 'punto_servicio.direccion_completa', label: 'Dirección Completa' },
      { key: 'punto_servicio.codigo', label: 'Código Punto' },
      { key: 'punto_servicio.contacto_nombre', label: 'Contacto' },
      { key: 'punto_servicio.contacto_telefono', label: 'Teléfono Contacto' },
    ],
  },
  {
    grupo: 'Técnico',
    variables: [
      { key: 'tecnico.nombre', label: 'Nombre Técnico' },
      { key: 'tecnico.rut', label: 'RUT Técnico' },
      { key: 'tecnico.telefono', label: 'Teléfono Técnico' },
      { key: 'tecnico.email', label: 'Email Técnico' },
    ],
  },
  {
    grupo: 'Visita',
    variables: [
      { key: 'visita.fecha', label: 'Fecha Visita' },
      { key: 'visita.hora_inicio', label: 'Hora Inicio' },
      { key: 'visita.hora_fin', label: 'Hora Fin' },
      { key: 'visita.observaciones', label: 'Observaciones' },
    ],
  },
]

/**
 * The Record type demands an entry for each BlockType, but `object` leaves the contents unchecked
 * against OtBlock, so a misspelt field compiles. The entries are shared by all new blocks and must
 * be copied before use, as crearBloque does.
 */
const NEW_BLOCKS: Record<BlockType, object> = {
  header: {
    titulo: 'Orden de Trabajo',
    mostrar_logo: true,
    mostrar_barcode: true,
    mostrar_numero_ot: true,
    mostrar_fecha: true,
  },
  info_grid: {
    titulo: 'Información General',
    columnas: 2,
    campos: [
      { variable: 'ticket.numero_ticket', etiqueta: 'N° Ticket' },
      { variable: 'ticket.estado', etiqueta: 'Estado' },
      { variable: 'ticket.fecha_creacion', etiqueta: 'Fecha Creación' },
      { variable: 'servicio.nombre', etiqueta: 'Servicio' },
      { variable: 'cliente.nombre', etiqueta: 'Cliente' },
      { variable: 'punto_servicio.direccion_completa', etiqueta: 'Dirección' },
    ],
  },
  tabla_equipos: {
    titulo: 'Equipos',
    columnas: [
      { key: 'tipo', label: 'Tipo', width: '20%' },
      { key: 'serie', label: 'Serie', width: '25%' },
      { key: 'serie_nueva', label: 'Serie Nueva', width: '25%' },
      { key: 'estado', label: 'Estado', width: '15%' },
      { key: 'observacion', label: 'Observación', width: '15%' },
    ],
  },
  campos_dinamicos: { titulo: 'Campos Adicionales', campos_seleccionados: [], columnas: 2 },
  tecnico: {
    titulo: 'Técnico Asignado',
    mostrar_foto: true,
    campos: ['nombre', 'rut', 'telefono', 'email'],
    mostrar_extras: true,
  },
  firmas: {
    titulo: 'Firmas',
    zonas: [
      { label: 'Firma Técnico', variable: 'firmas.tecnico' },
      { label: 'Firma Cliente', variable: 'firmas.cliente' },
    ],
    ancho_firma: 200,
    alto_firma: 80,
  },
  evidencias: {
    titulo: 'Evidencias Fotográficas',
    columnas_grid: 3,
    ancho_foto: 180,
    alto_foto: 140,
    salto_pagina: true,
  },
  texto_libre: { titulo: '', contenido: '', alineacion: 'left', tamano_fuente: 10 },
  separador: { grosor: 1, color: '#cccccc', margen: 10, estilo: 'solid' },
}

/**
 * Milliseconds alone would repeat for blocks made in quick succession, so a random part follows.
 * Base 36 writes 0.5 as '0.i'; the slice drops '0.' and keeps at most nine characters, here 'i'.
 */
export const newBlockId = (): string => `bloque_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`

/**
 * The type's defaults are spread last, so an entry that named a width or padding would override
 * the common one. The deep clone gives the block its own lists, where a plain spread would share
 * campos or zonas with later blocks.
 */
export const crearBloque = (tipo: BlockType): OtBlock => ({
  id: newBlockId(),
  ancho: 'completo',
  padding: 'md',
  alineacion_vertical: 'flex-start',
  min_height: 0,
  tipo,
  ...structuredClone(NEW_BLOCKS[tipo]),
})

/** A block's share of its row, in percent. */
export function anchoBloquePct(ancho: unknown): number {
  // Numbers pass through without limits, so 140 stays 140.
  if (typeof ancho === 'number') return ancho
  // A missing or unknown name counts as 100, which gives the block a row of its own.
  return anchosBloque.find(({ value }) => value === ancho)?.porcentaje ?? 100
}

/** Two thirds and one third are rounded: they may add up to a little more. */
const ROW = 100.01

/** Narrow blocks share a row as long as they fit, in the order of the document. */
export function agruparBloquesEnFilas(bloques: OtBlock[]): OtBlock[][] {
  // Only the latest row is open; a narrow block never moves back into an earlier gap. Widths of
  // 50, 100 and 50 therefore give three rows.
  const rows: OtBlock[][] = []
  let open: OtBlock[] = []
  let sum = 0
  // Moves the open row into the result and starts the next. The length check keeps empty rows out
  // when a full-width block comes first or the document has no blocks.
  const close = () => {
    if (open.length) rows.push(open)
    // It takes a new array, because the old one now belongs to rows and emptying it would empty
    // the finished row.
    open = []
    sum = 0
  }
  for (const block of bloques) {
    // Only an explicit false switches a block off. Skipping it before its width is read keeps it
    // from breaking up the row around it.
    if (block.activo === false) continue
    const width = anchoBloquePct(block.ancho)
    // The waiting narrow blocks come earlier in the document, so their row must be closed before
    // this one is added.
    if (width >= 100) {
      close()
      rows.push([block])
      continue
    }
    // The test comes before the block is added. Four quarters reach 100 and stay together; a fifth
    // would make 125, so it opens a new row with a sum of 25. A row of 60 can't take 41, as 101
    // exceeds the limit.
    if (sum + width > ROW) close()
    open.push(block)
    sum += width
  }
  // The last row is still open when the loop ends and would be lost without this.
  close()
  return rows
}
