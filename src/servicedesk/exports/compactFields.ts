/** What a compact workbook can hold, in the order of its columns. */
export const compactFields = {
  Incidente: {
    incidente: 'N° de incidente',
    numeros_qpl: 'N° QPL',
    estado: 'Estado',
    prioridad: 'Prioridad',
    categoria: 'Categoría',
    created_at: 'Fecha de creación',
    fecha_cierre: 'Fecha de cierre',
  },
  Comercio: {
    codigo_comercio: 'Código de comercio',
    nombre_fantasia: 'Nombre de fantasía',
    razon_social: 'Razón social',
    direccion: 'Dirección',
    comuna: 'Comuna',
    region: 'Región',
  },
  Equipos: { series: 'Series', ddll: 'DDLL' },
  Contacto: {
    contactos_validados: 'Contactos validados',
    telefono_validado: 'Teléfono validado',
    correo_validado: 'Correo validado',
  },
  Gestión: {
    agente: 'Agente',
    tecnico: 'Técnico',
    estado_tecnico: 'Estado del técnico',
    visita: 'Visita agendada',
    comentarios: 'Comentarios',
  },
} as const

type Groups = typeof compactFields
/**
 * Takes the keys of each group and joins them into one union. `keyof Groups[keyof Groups]` would
 * not do: it gives only the keys that all groups share, and there are none.
 */
export type CompactField = { [Group in keyof Groups]: keyof Groups[Group] }[keyof Groups]

/**
 * Flattens the groups into one record from field to title. Names must be unique across groups,
 * because a repeated one would overwrite the earlier title. The cast is what gives the result a
 * type, since `Object.assign` returns any here.
 */
export const compactTitles = Object.assign({}, ...Object.values(compactFields)) as Record<
  CompactField,
  string
>
/**
 * Object keys like these keep the order in which they were added, so this runs from 'incidente' to
 * 'comentarios', group by group.
 */
export const COMPACT_KEYS = Object.keys(compactTitles) as CompactField[]

/**
 * Also the base of the standard preset, so a field added here appears in both and must not be
 * listed there again.
 */
const MINIMAL: CompactField[] = ['incidente', 'codigo_comercio', 'estado', 'series', 'ddll']

/**
 * `satisfies` checks each field name and still keeps the preset names as known keys, which a plain
 * Record annotation would lose.
 */
export const compactPresets = {
  minimal: MINIMAL,
  standard: [
    ...MINIMAL,
    'nombre_fantasia',
    'comuna',
    'contactos_validados',
    'telefono_validado',
    'comentarios',
    'agente',
  ],
  complete: COMPACT_KEYS,
} satisfies Record<string, CompactField[]>
