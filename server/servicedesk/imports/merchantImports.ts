import type {
  ImportDuplicateRecord,
  ImportLogRecord,
  MerchantImportRecord,
} from '@/servicedesk/imports/merchantImport'
import { now } from '../../core/clock'
import { collection, type Saved } from '../../core/records'
import { personOf } from '../../core/staff'

export type MerchantImport = Omit<MerchantImportRecord, 'usuario'> & {
  usuario_id: number
  /** Rows that are done. */
  procesados: number
  /** The workbook as it came. */
  archivo: string
  nombre_archivo: string
}

type OfImport = { id: number; importacion_id: number }

export const merchantImports = collection<MerchantImport>('qpl_importaciones', {
  defaults: {
    estado: 'pendiente',
    procesados: 0,
    comercios_nuevos: 0,
    comercios_actualizados: 0,
    duplicados_detectados: 0,
  },
})
export const importDuplicates = collection<ImportDuplicateRecord & OfImport>('qpl_importacion_duplicados')
export const importLogs = collection<Omit<ImportLogRecord, 'comercio'> & OfImport>('qpl_importacion_logs')

export const authorOf = ({ usuario_id }: { usuario_id: number }) => personOf(usuario_id)

/** Batches follow each other, in a hidden tab once a minute. After more silence the page that drove it is gone, or has failed. */
const GIVEN_UP = 2 * 60_000

export function shownImport(record: Saved<MerchantImport>): MerchantImportRecord {
  const { archivo: _, nombre_archivo: __, usuario_id, procesados: ___, ...shown } = record
  const isOpen = record.estado === 'pendiente' || record.estado === 'procesando'
  const isGivenUp = isOpen && now() - Date.parse(record.updated_at) > GIVEN_UP
  return { ...shown, usuario: authorOf({ usuario_id }), ...(isGivenUp && { estado: 'error' }) }
}
