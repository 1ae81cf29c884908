/** Devices keep CRM records in tables of their own, with other names for many fields: the device's stand on the left. */
export const LOCAL_NAMES = {
  crm_empresas: {
    nombre: 'nombre_empresa',
    razon_social: 'nombre_legal',
    rut: 'rut',
    industria: 'industria',
    direccion: 'direccion',
    telefono: 'telefono',
    email: 'email',
    sitio_web: 'sitio_web',
    activo: 'habilitado',
  },
  crm_contactos: {
    empresa_crm_id: 'crm_empresa_id',
    nombre: 'nombre',
    apellido: 'apellido',
    email: 'email',
    telefono: 'telefono',
    celular: 'whatsapp',
    cargo: 'cargo',
    linkedin: 'linkedin',
  },
  crm_deals: {
    empresa_crm_id: 'crm_empresa_id',
    propietario_id: 'asignado_a',
    nombre: 'titulo',
    valor: 'valor_estimado',
    moneda: 'moneda',
    fecha_cierre_esperada: 'fecha_cierre_estimada',
    notas: 'descripcion',
  },
  crm_tareas: {
    empresa_crm_id: 'crm_empresa_id',
    contacto_id: 'crm_contacto_id',
    deal_id: 'crm_deal_id',
    asignado_a: 'asignado_a',
    titulo: 'titulo',
    descripcion: 'descripcion',
    fecha_vencimiento: 'fecha_fin',
    prioridad: 'prioridad',
  },
  crm_etapas: {
    nombre: 'nombre',
    orden: 'orden',
    probabilidad: 'probabilidad_default',
    color: 'color',
    activo: 'habilitado',
  },
} as const

/**
 * What `localRow` needs of a record beyond the mapped fields. Both go into the row after the
 * spread and under their own names, so no entry of `LOCAL_NAMES` can take their place. A record
 * without `updated_at` still gets that column, with undefined in it.
 */
type Recorded = { id: number; updated_at?: string }

/** A record as a device's table takes it: `useCrmEmpresasOffline(empresas.data.map(localRow('crm_empresas')))`. */
export const localRow =
  (table: keyof typeof LOCAL_NAMES) =>
  (record: Recorded): Record<string, unknown> => ({
    ...Object.fromEntries(
      Object.entries(LOCAL_NAMES[table]).map(([column, field]) => [column, asColumn(read(record, field))]),
    ),
    id: record.id,
    updated_at: record.updated_at,
  })

/**
 * The cast allows a lookup by a name that is only known at run time. A field that the record lacks
 * gives undefined, and its column stays in the row. A company with `nombre_empresa: 'Sur'` and
 * `habilitado: true` becomes `nombre: 'Sur'` and `activo: 1`; `asColumn` changes booleans alone,
 * so null stays null.
 */
const read = (record: object, field: string) => (record as Record<string, unknown>)[field]
/** Devices keep switches as 1 and 0. */
const asColumn = (value: unknown) => (typeof value === 'boolean' ? Number(value) : value)
