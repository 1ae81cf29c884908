import type { BenefitAgreementRecord } from '@/hr/model/agreements'
import type { CourseRecord } from '@/hr/model/courses'
import type { HrDocumentRecord } from '@/hr/model/documents'
import type { UsefulLinkRecord } from '@/hr/model/links'
import type { NewsItemRecord } from '@/hr/model/news'
import { nowIso } from '../../core/clock'
import { localTime, today } from '../../core/days'
import { collection } from '../../core/records'

type Stamped = 'created_at' | 'updated_at'

export type NewsItem = Omit<NewsItemRecord, Stamped | 'vistas' | 'autor'>
export const news = collection<NewsItem>('noticias_rrhh', {
  defaults: { prioridad: 'normal', destacado: false, activo: true, archivada: false },
})
/** One for each reader of an item: whoever opens it twice counts once. */
export const newsReadings = collection<{ id: number; noticia_id: number; user_id: number }>(
  'lecturas_noticias_rrhh',
)

export const courses = collection<CourseRecord>('cursos_rrhh', {
  defaults: { modalidad: 'presencial', activo: true, certificado: false, obligatorio: false },
})
export const enrolments = collection<{ id: number; curso_id: number; user_id: number }>(
  'inscripciones_cursos',
)

export const eventAnswers = collection<{
  id: number
  evento_id: number
  user_id: number
  respuesta: 'confirmado'
}>('respuestas_eventos_rrhh')

export type StoredDocument = HrDocumentRecord & { nombre_archivo?: string | null }
export const hrDocuments = collection<StoredDocument>('documentos_rrhh', {
  defaults: { activo: true, destacado: false, descargas: 0 },
})

export const agreements = collection<BenefitAgreementRecord>('convenios_rrhh', {
  defaults: { condiciones: [] },
})

export type StoredLink = Omit<UsefulLinkRecord, 'autor' | 'created_at'> & { creado_por?: number | null }
export const usefulLinks = collection<StoredLink>('links_rrhh', {
  defaults: { orden: 0, activo: true, abrir_nueva_ventana: true },
})

/** How many records there are for each value of a field. */
export function countBy<T extends object>(records: readonly T[], field: keyof T): Map<unknown, number> {
  const counts = new Map<unknown, number>()
  for (const record of records) counts.set(record[field], (counts.get(record[field]) ?? 0) + 1)
  return counts
}

/** What everybody may read: published, not before its time, and neither expired nor archived. */
export const isPublished = ({ activo, archivada, fecha_publicacion, fecha_expiracion }: NewsItem) =>
  activo &&
  !archivada &&
  (fecha_publicacion ?? '') <= localTime(nowIso()) &&
  (!fecha_expiracion || fecha_expiracion.slice(0, 10) >= today())

const momentOfNews = ({ fecha_publicacion, created_at }: NewsItem & { created_at: string }) =>
  fecha_publicacion ?? localTime(created_at)

/** The newest first. */
export const newestNews = () =>
  news.all().toSorted((one, other) => (momentOfNews(one) < momentOfNews(other) ? 1 : -1))

/** Without an hour a course lasts the whole of its last day. */
export function hasEnded({ fecha_inicio, fecha_fin }: CourseRecord): boolean {
  const end = fecha_fin || fecha_inicio.slice(0, 10)
  return (end.length > 10 ? end : `${end}T23:59`) < localTime(nowIso())
}

/** Seats that nobody has taken; null where there is no limit. */
export const freeSeats = ({ cupos_totales }: CourseRecord, taken: number) =>
  cupos_totales ? Math.max(0, cupos_totales - taken) : null
