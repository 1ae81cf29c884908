/*
 * Manages the templates whose texts fill the notices, and previews texts before they are saved.
 * `sent` checks a form for both create and update and works out which variables its texts use. The
 * preview shares the rules in `TEXTS` but stores nothing. Deleting a template also touches
 * `triggers`, as rules may point to it.
 */
import { EXAMPLES, extractTemplateVariables, filledTemplate } from '@/admin/model/notifications'
import { del, get, post, put } from '../../core/routes'
import { transaction } from '../../core/transaction'
import { idOf, matches, max, optional, required, unique, validate } from '../../core/validation'
import { noticeTemplates } from '../../shell/noticeTemplates'
import { notificationCategories } from '../../shell/notificationCategories'
import { MAY } from '../permissions'
import { triggers } from '../records'

const may = (path: string) => ({
  path: `/admin/notificaciones/templates${path}`,
  permission: MAY.configureNotices,
})

export const shownTemplates = () =>
  noticeTemplates.all().map(template => {
    // Pages get just the id and colour of the category, or null where the template has none or it
    // can't be found.
    const category = notificationCategories.find(template.categoria_id)
    return { ...template, categoria: category ? { id: category.id, color: category.color } : null }
  })

/**
 * Used for saving and for the preview, so a text that can be previewed is also within the limits
 * for saving: 200 characters for the title, 2000 for the message.
 */
const TEXTS = { titulo_template: [required, max(200)], mensaje_template: [required, max(2000)] } as const

function sent(record?: { id: number }) {
  const fields = validate(
    {
      tipo: [required, max(100), matches(/^[\w.-]+$/), unique(noticeTemplates, 'tipo')],
      ...TEXTS,
      categoria_id: [optional, idOf(notificationCategories)],
    },
    { labels: { titulo_template: 'título', mensaje_template: 'mensaje', categoria_id: 'categoría' }, record },
  )
  // `variables` is worked out from the two texts on each save and is not taken from the form, so
  // it can't drift away from what the texts say. A title with `{monto}` puts `monto` on the list.
  return {
    ...fields,
    categoria_id: fields.categoria_id ?? null,
    variables: extractTemplateVariables(fields.titulo_template, fields.mensaje_template),
  }
}

export default [
  get('admin.notificaciones.templates.index', may(''), shownTemplates),
  post('admin.notificaciones.templates.store', may(''), () => {
    noticeTemplates.create(sent())
    return { success: true, message: 'Template creado' }
  }),
  post('admin.notificaciones.templates.preview', may('/preview'), () => {
    const { titulo_template, mensaje_template } = validate(TEXTS, {
      labels: { titulo_template: 'título', mensaje_template: 'mensaje' },
    })
    // The names come without braces. Below, each is put back into them and filled like a text of
    // its own: `monto` becomes `{monto}`, and the example listed is the one seen in the preview.
    const names = extractTemplateVariables(titulo_template, mensaje_template)
    return {
      titulo_preview: filledTemplate(titulo_template, EXAMPLES),
      mensaje_preview: filledTemplate(mensaje_template, EXAMPLES),
      variables_ejemplo: Object.fromEntries(names.map(name => [name, filledTemplate(`{${name}}`, EXAMPLES)])),
    }
  }),
  put('admin.notificaciones.templates.update', may('/{template}'), ({ params }) => {
    const template = noticeTemplates.findOrFail(params.template)
    noticeTemplates.update(template.id, sent(template))
    return { success: true, message: 'Template actualizado' }
  }),
  del('admin.notificaciones.templates.delete', may('/{template}'), ({ params }) => {
    const template = noticeTemplates.findOrFail(params.template)
    // Rules are released before the template goes, and in one transaction, so a failure halfway
    // leaves neither a rule pointing at nothing nor rules stripped of a template that still
    // exists.
    transaction(() => {
      // Theirs go on with the words of the rule itself.
      for (const { id } of triggers.where({ template_id: template.id }))
        triggers.update(id, { template_id: null })
      noticeTemplates.remove(template.id)
    })
    return { success: true, message: 'Template eliminado' }
  }),
]
