import { filledTemplate, type NotificationTrigger } from '@/admin/model/notifications'
import { formatMoney } from '@/lib/format'
import { fullName } from '@/lib/people'
import { isSecretName } from '@/offline/queue/sensitive'
import { bareState } from '@/servicedesk/model/visitStage'
import { afterAnyWrite, type Change } from '../../core/changes'
import { nowIso } from '../../core/clock'
import { currentTenant, runningVisit } from '../../core/context'
import { shownMoment } from '../../core/days'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import type { Saved, Stored } from '../../core/records'
import { companies, type StaffUser, staffWith, users } from '../../core/staff'
import { notify } from '../../shell/notify'
import { noticeTemplates, triggers } from '../records'

/** Which records a rule means by its model. */
const MODELS: Record<string, string> = {
  gastos: 'Modules\\Finanzas\\Models\\Gasto',
  facturaciones: 'Modules\\Finanzas\\Models\\Facturacion',
  qpl_incidentes: 'Modules\\QPL\\Models\\QplIncidente',
  qpl_tickets_proveedor: 'App\\Models\\QplTicketProveedor',
  crm_deals: 'Modules\\CRM\\Models\\CrmDeal',
  crm_empresas: 'Modules\\CRM\\Models\\CrmEmpresa',
  inbox_conversaciones: 'App\\Models\\WhatsAppOficialConversacion',
}
const EVENTS = { created: 'created', updated: 'updated', removed: 'deleted' }

type Fields = Record<string, unknown>

/** Some states carry their details in brackets: "cerrado[exitoso]". */
const bareValue = (record: object | undefined, field: string) => {
  const value = (record as Fields | undefined)?.[field]
  return typeof value === 'string' ? bareState(value) : String(value ?? '')
}

function applies(trigger: NotificationTrigger, change: Change<Saved<Stored>>): boolean {
  const { action, record } = change
  // What was removed had its last state before.
  const before = action === 'removed' ? record : change.before
  if (trigger.evento !== EVENTS[action]) return false
  const { campo_condicion: field, valor_anterior, valor_nuevo } = trigger
  if (!field) return true
  const [was, is] = [bareValue(before, field), bareValue(record, field)]
  if (action === 'updated' && was === is) return false
  if (valor_anterior && was !== valor_anterior) return false
  return !valor_nuevo || is === valor_nuevo
}

const firstOf = (record: object, names: string[]) =>
  names.map(name => Number((record as Fields)[name])).find(id => id > 0)

const MAKERS = [
  'creado_por_id',
  'creado_por',
  'creador_id',
  'usuario_id',
  'user_id',
  'solicitante_id',
  'agente_id',
]
const HOLDERS = ['agente_id', 'asignado_a', 'asignado_id', 'responsable_id', 'owner_id', 'tecnico_id']

function receivers({ tipo_destinatario, destinatario_config }: NotificationTrigger, record: object) {
  const wanted = destinatario_config ?? ''
  switch (tipo_destinatario) {
    case 'rol':
      return users.where(({ roles }) => roles.includes(wanted))
    case 'permiso':
      return staffWith(wanted)
    default: {
      const names =
        tipo_destinatario === 'campo_usuario' ? [wanted] : tipo_destinatario === 'asignado' ? HOLDERS : MAKERS
      const person = users.find(firstOf(record, names))
      return person ? [person] : []
    }
  }
}

/** What a text can name: the usual variables, and any plain field of the record but its secrets. */
function valuesFor(record: object, person: StaffUser): Record<string, string | undefined> {
  const fields = record as Fields
  const [fecha, hora] = shownMoment(nowIso()).split(/,?\s+/)
  const plain = Object.entries(fields).filter(
    ([name, value]) => ['string', 'number'].includes(typeof value) && !isSecretName(name),
  )
  const amount = fields.monto ?? fields.total ?? fields.valor
  return {
    ...Object.fromEntries(plain.map(([name, value]) => [name, String(value)])),
    usuario_nombre: fullName(person),
    empresa_nombre: companies.find(currentTenant())?.nombre_empresa,
    contacto_nombre: text(
      fields.nombre_contacto ?? fields.nombre_fantasia ?? fields.nombre_empresa ?? fields.nombre,
    ),
    ticket_numero: text(fields.numero ?? fields.numero_incidente ?? fields.numero_ticket ?? fields.id),
    ...(amount !== undefined && { monto: formatMoney(amount as number) }),
    fecha,
    hora,
  }
}
const text = (value: unknown) => (value === undefined || value === null ? undefined : String(value))

function fire(trigger: NotificationTrigger, record: object) {
  const template = noticeTemplates.find(trigger.template_id)
  const writer = runningVisit()?.user as { id?: number } | null | undefined
  for (const person of receivers(trigger, record)) {
    if (person.estado_usuario !== 'Activo') continue
    const values = valuesFor(record, person)
    const titulo = template ? filledTemplate(template.titulo_template, values) : trigger.nombre
    const mensaje = template ? filledTemplate(template.mensaje_template, values) : (trigger.descripcion ?? '')
    if (trigger.notificar_app)
      notify({
        tipo: template?.tipo ?? 'regla',
        titulo,
        mensaje,
        usuario_id: person.id,
        categoria_id: template?.categoria_id ?? undefined,
        datos: { autor_id: writer?.id ?? null },
      })
    if (trigger.notificar_email) sendMail(person.email, titulo, mensaje)
    if (trigger.notificar_whatsapp && person.telefono_corporativo)
      sendWhatsApp(person.telefono_corporativo, `${titulo}\n${mensaje}`)
  }
}

afterAnyWrite(change => {
  const modelo = MODELS[change.collection]
  if (!modelo) return
  for (const trigger of triggers.all())
    if (trigger.activo && trigger.modelo === modelo && applies(trigger, change)) fire(trigger, change.record)
})
