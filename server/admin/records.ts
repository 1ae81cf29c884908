/*
 * Declares the administration's collections, each with the shape in which its records are stored.
 * Where a screen's type carries a person, a category or a count, the stored type leaves it out and
 * keeps at most an id, so whoever answers a request has to look the rest up. Collections created
 * with `shared` hold what all companies read; the others are declared without it.
 */
import type { DigitizedDocument } from '@/admin/model/documents'
import type { DocSection } from '@/admin/model/guide'
import type { SettingValue } from '@/admin/model/integrations'
import type { NotificationTrigger } from '@/admin/model/notifications'
import type { ChangelogEntry, WikiArticle, WikiCategory } from '@/admin/model/wiki'
import { collection } from '../core/records'

export type StoredIntegration = {
  id: number
  clave: string
  /** Of credentials only that there is one, and whether it is good for anything. */
  valores: Record<string, SettingValue>
  estado?: 'connected' | 'error' | null
  mensaje?: string | null
  probada_at?: string | null
  /** The linked account's address. */
  cuenta?: string | null
  existente?: boolean
}
export const integrations = collection<StoredIntegration>('integraciones')
export const driveFolders = collection<{ id: number; nombre: string; padre_id: number | null }>(
  'drive_carpetas',
)

/**
 * `branch_filter` and both default ids may be null, so whoever uses them has to handle a
 * repository without them.
 */
export type StoredRepository = {
  id: number
  repositorio: string
  tiene_token: boolean
  branch_filter: string[] | null
  hito_default_id: number | null
  usuario_default_id: number | null
  activo: boolean
}
export const repositories = collection<StoredRepository>('repositorios', { defaults: { activo: true } })

export const triggers = collection<NotificationTrigger>('notificacion_triggers', {
  defaults: { activo: true },
})

/**
 * The uploader is kept as an id, which may be null. A correction has a field of its own, so the
 * recognised text stays beside it.
 */
export type StoredDocument = Omit<DigitizedDocument, 'usuario' | 'created_at'> & {
  usuario_id: number | null
  path: string
  /** Found by the recognition, searched by the list. */
  texto: string
  /** What people corrected. */
  texto_corregido?: string | null
}
export const documents = collection<StoredDocument>('documentos_digitalizados')

/** What all companies read. */
const shared = { shared: true }
/**
 * `Required` makes the optional fields of the screen's type mandatory here. The number of articles
 * isn't stored: the wiki's home page counts it per reader.
 */
type StoredCategory = Required<Omit<WikiCategory, 'articulos' | 'articulos_count'>>
export const wikiCategories = collection<StoredCategory>('wiki_categorias', shared)
/**
 * `updated_at` isn't declared here although the wiki sorts by it: it comes with the records that
 * the collection hands out.
 */
type StoredArticle = Omit<WikiArticle, 'categoria' | 'creador' | 'updated_at'> & {
  contenido: string
  categoria_id: number
  creador_id: number | null
  activo: boolean
  orden: number
}
export const wikiArticles = collection<StoredArticle>('wiki_articulos', {
  ...shared,
  defaults: { vistas: 0, destacado: false, activo: true, orden: 0 },
})
type StoredVersion = Omit<ChangelogEntry, 'creador'> & { creador_id: number | null; activo: boolean }
export const versions = collection<StoredVersion>('wiki_changelogs', {
  ...shared,
  defaults: { activo: true },
})

type StoredSection = Omit<DocSection, 'actualizado_por' | 'updated_at'> & { usuario_id: number | null }
export const guideSections = collection<StoredSection>('guia_secciones', shared)

/**
 * Counters of one API and service on a date. `failed` is part of `requests`: 10 requests with 2
 * failed are shown as 8 successful. `milliseconds` is a total, which the summary divides by
 * `requests`. `date` is compared as text and must be YYYY-MM-DD.
 */
export type ApiUsage = {
  id: number
  date: string
  api_name: string
  service: string
  requests: number
  failed: number
  milliseconds: number
  cost: number
  tokens_input: number
  tokens_output: number
}
export const apiUsage = collection<ApiUsage>('uso_apis', shared)
