/*
 * Creates, changes, removes and switches the rules that decide who is told about which change.
 * `sent` first checks each field by itself and then how they fit together: the model must be in
 * the catalogue, the field must belong to the model, and the receiver must be named where the kind
 * calls for one. A listener on `roles`, registered on loading, keeps rules in step when a role is
 * renamed. `firing.ts` reads what is stored here.
 */
import {
  type NotificationTrigger,
  TRIGGER_RECIPIENT_KINDS,
  TriggerModelCatalogue,
  triggerEvents,
} from '@/admin/model/notifications'
import { invalid } from '../../core/refusals'
import { del, post, put } from '../../core/routes'
import { roles } from '../../core/staff'
import { flag, idOf, max, oneOf, optional, required, validate, wantedState } from '../../core/validation'
import { noticeTemplates } from '../../shell/noticeTemplates'
import { MAY } from '../permissions'
import { triggers } from '../records'

const may = (path: string) => ({
  path: `/admin/notificaciones/triggers${path}`,
  permission: MAY.configureNotices,
})

const KINDS = TRIGGER_RECIPIENT_KINDS.map(({ value }) => value)
/**
 * For these kinds `destinatario_config` says who is meant: the name of a role, a permission, or
 * the field that holds the person.
 */
const NEEDS_MORE = ['rol', 'permiso', 'campo_usuario']

function sent(record?: NotificationTrigger) {
  const fields = validate(
    {
      nombre: [required, max(150)],
      descripcion: [optional, max(500)],
      modelo: [required, max(200)],
      evento: [required, oneOf(...triggerEvents.values)],
      campo_condicion: [optional, max(100)],
      valor_anterior: [optional, max(100)],
      valor_nuevo: [optional, max(100)],
      template_id: [optional, idOf(noticeTemplates)],
      tipo_destinatario: [required, oneOf(...KINDS)],
      destinatario_config: [optional, max(150)],
      activo: [flag],
      notificar_app: [flag],
      notificar_email: [flag],
      notificar_whatsapp: [flag],
    },
    { labels: { destinatario_config: 'destinatario' }, record },
  )
  // `Object.hasOwn` keeps inherited names such as `constructor` from passing as models. For an
  // unknown model the result is false, and the checks that need the catalogue are skipped.
  const model = Object.hasOwn(TriggerModelCatalogue, fields.modelo) && TriggerModelCatalogue[fields.modelo]
  // One that is watched already may be known to another version.
  if (!model && fields.modelo !== record?.modelo) throw invalid({ modelo: 'Elige qué se observa.' })
  // A rule on a field that the model lacks is refused here, as it would hardly ever find a value
  // to react to.
  if (model && fields.campo_condicion && !Object.hasOwn(model.fields, fields.campo_condicion))
    throw invalid({ campo_condicion: 'Estos registros no tienen ese campo.' })
  if (NEEDS_MORE.includes(fields.tipo_destinatario) && !fields.destinatario_config)
    throw invalid({ destinatario_config: 'Di a quién se avisa.' })
  const isPersons = model && fields.tipo_destinatario === 'campo_usuario'
  // The `!` holds because 'campo_usuario' is in `NEEDS_MORE`, so an empty receiver was refused
  // just above. Keep the two checks in this order.
  if (isPersons && !Object.hasOwn(model.people, fields.destinatario_config!))
    throw invalid({ destinatario_config: 'Estos registros no tienen a nadie en ese campo.' })
  const { descripcion, campo_condicion, valor_anterior, valor_nuevo, template_id, destinatario_config } =
    fields
  // Old and new value mean something only together with a field, so without `campo_condicion` both
  // are dropped: 'cerrado' sent as `valor_nuevo` on its own is stored as null. Left-out fields
  // become null as well, so an update clears what the form no longer has. The four switches are on
  // only if they are exactly true.
  return {
    ...fields,
    descripcion: descripcion ?? null,
    campo_condicion: campo_condicion ?? null,
    valor_anterior: (campo_condicion && valor_anterior) || null,
    valor_nuevo: (campo_condicion && valor_nuevo) || null,
    template_id: template_id ?? null,
    destinatario_config: destinatario_config ?? null,
    activo: fields.activo === true,
    notificar_app: fields.notificar_app === true,
    notificar_email: fields.notificar_email === true,
    notificar_whatsapp: fields.notificar_whatsapp === true,
  }
}

// They know a role by its name, and would tell nobody once it has another.
roles.whenSaved(({ action, record, before }) => {
  // Saves that leave the name alone need nothing, and `before` is required because the rules are
  // found by the old name.
  if (action !== 'updated' || !before || before.name === record.name) return
  for (const { id } of triggers.where({ tipo_destinatario: 'rol', destinatario_config: before.name }))
    triggers.update(id, { destinatario_config: record.name })
})

export default [
  post('admin.notificaciones.triggers.store', may(''), () => {
    triggers.create(sent())
    return { success: true, message: 'Trigger creado' }
  }),
  put('admin.notificaciones.triggers.update', may('/{trigger}'), ({ params }) => {
    const trigger = triggers.findOrFail(params.trigger)
    triggers.update(trigger.id, sent(trigger))
    return { success: true, message: 'Trigger actualizado' }
  }),
  del('admin.notificaciones.triggers.delete', may('/{trigger}'), ({ params }) => {
    triggers.remove(params.trigger!)
    return { success: true, message: 'Trigger eliminado' }
  }),
  post('admin.notificaciones.triggers.toggle', may('/{trigger}/toggle'), ({ params }) => {
    const trigger = triggers.findOrFail(params.trigger)
    const activo = wantedState('activo', trigger.activo)
    // Writes the switch alone and skips `sent`, so a rule can be turned off even if its other
    // fields would no longer pass the checks.
    triggers.update(trigger.id, { activo })
    return { success: true, activo }
  }),
]
