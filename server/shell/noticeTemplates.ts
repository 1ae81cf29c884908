import {
  extractTemplateVariables,
  filledTemplate,
  type NotificationTemplate,
} from '@/admin/model/notifications'
import { fullName } from '@/lib/people'
import { nowIso } from '../core/clock'
import { currentTenant } from '../core/context'
import { shownMoment } from '../core/days'
import { collection } from '../core/records'
import { companies, type StaffUser } from '../core/staff'

type StoredTemplate = Omit<NotificationTemplate, 'categoria' | 'updated_at'>
export const noticeTemplates = collection<StoredTemplate>('notificacion_templates')

/** What a template can name, by its name. */
export type NoticeValues = Record<string, string | undefined>

/** Those that every text can name. */
export function usualValues(person: StaffUser | undefined): NoticeValues {
  const [fecha, hora] = shownMoment(nowIso()).split(/,?\s+/)
  return {
    usuario_nombre: person && fullName(person),
    empresa_nombre: companies.find(currentTenant())?.nombre_empresa,
    fecha,
    hora,
  }
}

/** A template's text with these values; nothing where it names something that is unknown here. */
export const said = (text: string, values: NoticeValues): string | undefined =>
  extractTemplateVariables(text).every(name => values[name]) ? filledTemplate(text, values) : undefined

/** A notice in its company's own words, if there are any for its kind. */
export function inOwnWords(tipo: string, values: NoticeValues) {
  const template = noticeTemplates.first({ tipo })
  const titulo = template && said(template.titulo_template, values)
  const mensaje = template && said(template.mensaje_template, values)
  if (titulo === undefined || mensaje === undefined) return undefined
  return { titulo, mensaje, categoria_id: template?.categoria_id ?? undefined }
}
