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

/** A notice in its company's own words, if there are any for its kind and they name nothing that is unknown here. */
export function inOwnWords(tipo: string, values: NoticeValues) {
  const template = noticeTemplates.first({ tipo })
  if (!template) return undefined
  const { titulo_template, mensaje_template, categoria_id } = template
  if (extractTemplateVariables(titulo_template, mensaje_template).some(name => !values[name]))
    return undefined
  return {
    titulo: filledTemplate(titulo_template, values),
    mensaje: filledTemplate(mensaje_template, values),
    categoria_id: categoria_id ?? undefined,
  }
}
