/**
 * Describes the values a work order is filled from and gives one complete sample of them.
 * generarHtmlOt falls back to the sample when no data is passed, which is how a template can be
 * previewed before any real order exists. Blocks read some groups directly, such as the equipment
 * rows, and reach others by dotted paths like `ticket.numero_ticket` through resolverVariable.
 * Keys listed in a Texts group are all required, so a value that isn't known still has to be given
 * as a text, as the empty `foto_url` of the sample is.
 */
type Texts<Key extends string> = Record<Key, string>
/**
 * The id stays a number here and becomes text when it is filled in: `{{servicio.id}}` reads as 1
 * with the sample.
 */
type Numbered = { id: number }

/** What a work order is filled from. All values are ready to be read: days are written out, states by their name. */
export type OtDataContext = {
  /**
   * The header block shows the number and the short date. Without a barcode picture it draws plain
   * stripes in its place.
   */
  ot: Texts<'numero' | 'fecha_generacion' | 'fecha_generacion_corta'> & {
    /** A picture of the number, as an address. */
    codigo_barras?: string
  }
  ticket: Numbered &
    Texts<
      | 'numero_ticket'
      | 'titulo'
      | 'descripcion'
      | 'prioridad'
      | 'estado'
      | 'diagnostico'
      | 'solucion'
      | 'observaciones'
      | 'fecha_creacion'
      | 'fecha_programada'
      | 'notas'
      | 'equipo_marca_modelo'
      | 'equipo_serie'
    >
  servicio: Numbered & Texts<'nombre' | 'descripcion'>
  tipo_ticket: Numbered & Texts<'nombre' | 'descripcion'>
  cliente: Numbered & Texts<'nombre' | 'rut' | 'email' | 'telefono' | 'direccion'>
  /**
   * The parts of the address and the whole stand side by side. Nothing here joins them, so whoever
   * fills this has to keep `direccion_completa` in step with street, number and comuna.
   */
  punto_servicio: Numbered &
    Texts<
      | 'nombre'
      | 'codigo'
      | 'codigo_referencia'
      | 'direccion'
      | 'numero_direccion'
      | 'comuna'
      | 'direccion_completa'
      | 'documento'
      | 'contacto_nombre'
      | 'contacto_telefono'
    >
  /**
   * `foto_url` is used as the address just as it stands, while signatures and photos get
   * `/storage/` put before their paths. Empty means no portrait on paper.
   */
  tecnico: Numbered & Texts<'nombre' | 'rut' | 'email' | 'telefono' | 'foto_url' | 'empresa'>
  /**
   * `cantidad_equipos` is a value of its own and isn't counted from `equipos`; the sample keeps
   * both at two.
   */
  visita: { numero: number; cantidad_equipos: number } & Texts<
    | 'resultado'
    | 'fecha'
    | 'hora_inicio'
    | 'hora_fin'
    | 'observaciones'
    | 'nombre_entrega'
    | 'contacto_entrega'
  >
  /**
   * One entry is one row of the equipment table. These keys are what a column's `key` can name; a
   * column with another key shows a dash in each row.
   */
  equipos: Texts<
    'movimiento' | 'tipo' | 'modelo' | 'serie' | 'serie_nueva' | 'estado' | 'observacion' | 'ddll'
  >[]
  /**
   * The key is the last part of the variable's path, as in `campos_dinamicos.caja`, which reads as
   * the field's value. The id matters where a printed block lists chosen fields: an entry without
   * one is left out as soon as a choice is stored.
   */
  campos_dinamicos: Record<string, { id?: number; valor: string | string[]; etiqueta: string; tipo: string }>
  /** Paths of the drawn signatures. */
  firmas: Record<string, string | null>
  /**
   * Paths below `/storage/`. Their order gives the numbers under the photos, and an empty list
   * leaves the whole photo block off the paper.
   */
  evidencias: string[]
}

/** The maintenance of a payment terminal, for templates that are still being designed. */
export const datosEjemploOt: OtDataContext = {
  ot: {
    numero: 'OT-0001284',
    fecha_generacion: '14/03/2025 16:40',
    fecha_generacion_corta: '14/03/2025',
  },
  ticket: {
    id: 1284,
    numero_ticket: 'KVR-1284',
    titulo: 'Mantención preventiva de terminal de pago',
    descripcion: 'Revisión semestral del terminal de la caja 2, con limpieza y prueba de transacciones.',
    prioridad: 'Media',
    estado: 'Resuelto con Éxito',
    diagnostico: 'El lector de tarjetas presenta desgaste y falla de forma intermitente.',
    solucion: 'Se reemplazó el terminal y se probaron tres ventas.',
    observaciones: 'La caja 2 quedó operativa.',
    fecha_creacion: '12/03/2025 09:15',
    fecha_programada: '14/03/2025 15:00',
    notas: 'Avisar al encargado antes de llegar.',
    equipo_marca_modelo: 'Nexgo N86',
    equipo_serie: 'NX86-204518',
  },
  servicio: { id: 1, nombre: 'Soporte de terminales', descripcion: 'Reparación y recambio en terreno' },
  tipo_ticket: { id: 2, nombre: 'Mantención', descripcion: 'Visita preventiva programada' },
  cliente: {
    id: 7,
    nombre: 'Comercial Los Aromos SpA',
    rut: '76.418.230-5',
    email: 'contacto@losaromos.example',
    telefono: '+56 9 5555 0142',
    direccion: 'Av. Irarrázaval 2401, Ñuñoa',
  },
  punto_servicio: {
    id: 21,
    nombre: 'Sucursal Ñuñoa',
    codigo: 'PS-021',
    codigo_referencia: 'ARO-021',
    direccion: 'Av. Irarrázaval',
    numero_direccion: '2401',
    comuna: 'Ñuñoa',
    direccion_completa: 'Av. Irarrázaval 2401, Ñuñoa, Santiago',
    documento: '76.418.230-5',
    contacto_nombre: 'Paula Vidal',
    contacto_telefono: '+56 9 5555 0187',
  },
  tecnico: {
    id: 5,
    nombre: 'Matías Fuentes Araya',
    rut: '16.204.518-3',
    email: 'matias.fuentes@servicios.example',
    telefono: '+56 9 5555 0110',
    foto_url: '',
    empresa: 'Servicios Andes SpA',
  },
  visita: {
    numero: 1,
    resultado: 'exitoso',
    fecha: '14/03/2025',
    hora_inicio: '15:10',
    hora_fin: '16:25',
    observaciones: 'El encargado recibió el equipo nuevo y firmó conforme.',
    cantidad_equipos: 2,
    nombre_entrega: 'Paula Vidal',
    contacto_entrega: '+56 9 5555 0187',
  },
  equipos: [
    {
      movimiento: 'Retiro',
      tipo: 'Terminal con impresora',
      modelo: 'Nexgo N86',
      serie: 'NX86-204518',
      serie_nueva: '',
      estado: 'Defectuoso',
      observacion: 'Lector con desgaste',
      ddll: 'N/A',
    },
    {
      movimiento: 'Entrega',
      tipo: 'Terminal con impresora',
      modelo: 'Nexgo N86',
      serie: 'NX86-311907',
      serie_nueva: '',
      estado: 'Nuevo',
      observacion: 'Probado en caja 2',
      ddll: 'N/A',
    },
  ],
  campos_dinamicos: {
    version_software: { valor: '4.12.0', etiqueta: 'Versión de software', tipo: 'text' },
    caja: { valor: 'Caja 2', etiqueta: 'Caja', tipo: 'text' },
    conexion: { valor: 'Fibra', etiqueta: 'Tipo de conexión', tipo: 'select' },
  },
  firmas: { tecnico: null, cliente: null },
  evidencias: [],
}
