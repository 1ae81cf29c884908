import type { Collection, Stored } from '../core/records'
import { MODULE_PERMISSIONS, type SyncedRecord, syncTable } from '../offline/syncSources'
import { companies, contacts, deals, pipelineStages, tasks } from './records'

type Names<T> = Record<string, keyof T & string>

/** Phones have names of their own for many fields: here the phone's stand on the left. */
function sync<T extends Stored>(table: string, records: Collection<T>, names: Names<T>) {
  const permission = MODULE_PERMISSIONS.crm
  const pairs = Object.entries(names)
  syncTable(table, {
    records,
    permission,
    changedBy: permission,
    toRow: (record: T & SyncedRecord) => ({
      ...Object.fromEntries(pairs.map(([column, field]) => [column, asColumn(record[field])])),
      id: record.id,
      updated_at: record.updated_at,
    }),
    toRecord: row =>
      Object.fromEntries(pairs.map(([column, field]) => [field, asField(column, row[column])])),
  })
}

/** Phones keep switches as 1 and 0. */
const asColumn = (value: unknown) => (typeof value === 'boolean' ? Number(value) : value)
const asField = (column: string, value: unknown) =>
  column === 'activo' && value !== undefined ? Boolean(value) : value

sync('crm_empresas', companies, {
  nombre: 'nombre_empresa',
  razon_social: 'nombre_legal',
  rut: 'rut',
  industria: 'industria',
  direccion: 'direccion',
  telefono: 'telefono',
  email: 'email',
  sitio_web: 'sitio_web',
  activo: 'habilitado',
})

sync('crm_contactos', contacts, {
  empresa_crm_id: 'crm_empresa_id',
  nombre: 'nombre',
  apellido: 'apellido',
  email: 'email',
  telefono: 'telefono',
  celular: 'whatsapp',
  cargo: 'cargo',
  linkedin: 'linkedin',
})

sync('crm_deals', deals, {
  empresa_crm_id: 'crm_empresa_id',
  propietario_id: 'asignado_a',
  nombre: 'titulo',
  valor: 'valor_estimado',
  moneda: 'moneda',
  fecha_cierre_esperada: 'fecha_cierre_estimada',
  notas: 'descripcion',
})

sync('crm_tareas', tasks, {
  empresa_crm_id: 'crm_empresa_id',
  contacto_id: 'crm_contacto_id',
  deal_id: 'crm_deal_id',
  asignado_a: 'asignado_a',
  titulo: 'titulo',
  descripcion: 'descripcion',
  fecha_vencimiento: 'fecha_fin',
  prioridad: 'prioridad',
})

sync('crm_etapas', pipelineStages, {
  nombre: 'nombre',
  orden: 'orden',
  probabilidad: 'probabilidad_default',
  color: 'color',
  activo: 'habilitado',
})
