/*
 * Turns writes to records into notices, following the rules kept in `triggers`. On loading, it
 * registers one listener for writes to any collection; those not in `WATCHED` are left at once.
 * For the others, each active rule of the same model is tested by `applies`, and `fire` then finds
 * the receivers, fills the template's texts and sends them by the channels the rule has switched
 * on. The readings of old and new field values are shared by the rules tested for one change.
 */
import type { NotificationTrigger } from '@/admin/model/notifications'
import { isSecretName } from '@/offline/queue/sensitive'
import { bareState } from '@/servicedesk/model/visitStage'
import { runningVisit } from '../../core/context'
import { afterAnyWrite, type Change } from '../../core/data/changes'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import type { Saved, Stored } from '../../core/records'
import { staffWith, users } from '../../core/staff'
import { type NoticeValues, noticeTemplates, said, usualValues } from '../../shell/noticeTemplates'
import { notify } from '../../shell/notify'
import { triggers } from '../records'
import { type Fields, pageFor, variablesOf, WATCHED } from './watched'

/**
 * Rules call a removal 'deleted' where changes say 'removed'; the other two names agree.
 */
const EVENTS = { created: 'created', updated: 'updated', removed: 'deleted' }

/** As the record has it, and as the rules' catalogue calls it. States may carry their details in brackets: "cerrado[exitoso]". */
function valuesOf(collection: string, record: object | undefined, field: string): string[] {
  // A new record has no earlier state. It reads as one empty text, so the comparisons below need
  // no special case.
  if (!record) return ['']
  const own = (record as Fields)[field]
  const plain = typeof own === 'string' ? bareState(own) : String(own ?? '')
  const read = WATCHED[collection]!.read?.[field]
  // Both names are given, so a rule may use either. An expense whose `estado_aprobacion` is
  // 'en_aprobacion' reads as ['revision', 'en_aprobacion'].
  return read ? [read(record as Fields), plain] : [plain]
}

type Reading = { was: string[]; is: string[]; isNews: boolean }

/** What a field was and is. Most rules ask for the same few, and a bulk change has thousands of records. */
function readingsOf({ action, record, before, collection }: Change<Saved<Stored>>) {
  // Lives as long as one change; kept any longer, it would give the values of another record.
  const known = new Map<string, Reading>()
  return (field: string): Reading => {
    const earlier = known.get(field)
    if (earlier) return earlier
    // What was removed had its last state before.
    const was = valuesOf(collection, action === 'removed' ? record : before, field)
    const is = valuesOf(collection, record, field)
    // Creating and removing are news in themselves. An update is news only if the readings differ,
    // so a change in the bracketed details alone is none.
    const reading = { was, is, isNews: action !== 'updated' || was.join() !== is.join() }
    known.set(field, reading)
    return reading
  }
}

function applies(
  { evento, campo_condicion: field, valor_anterior, valor_nuevo }: NotificationTrigger,
  action: Change<Saved<Stored>>['action'],
  read: (field: string) => Reading,
): boolean {
  if (evento !== EVENTS[action]) return false
  // A rule without a field fires on every event of its kind.
  if (!field) return true
  const { was, is, isNews } = read(field)
  if (!isNews) return false
  if (valor_anterior && !was.includes(valor_anterior)) return false
  if (!valor_nuevo) return true
  // An update must bring the value in, not merely keep it. A provider's ticket going from
  // 'confirmado' to 'agendado' reads as 'asignado' both times, so a rule for 'asignado' stays
  // quiet. The test is for updates only, because a removed record has the same readings before and
  // after.
  return is.includes(valor_nuevo) && !(action === 'updated' && was.includes(valor_nuevo))
}

/**
 * A missing field gives NaN and null gives 0; neither is above 0, so the search goes on to the
 * next name.
 */
const firstOf = (record: object, names: string[]) =>
  names.map(name => Number((record as Fields)[name])).find(id => id > 0)

/**
 * The order is the priority: the first of these fields that holds an id decides who made the
 * record. The same goes for `HOLDERS`.
 */
const MAKERS = [
  'creado_por_id',
  'creado_por',
  'creador_id',
  'usuario_id',
  'user_id',
  'solicitante_id',
  'agente_id',
]
const HOLDERS = [
  'agente_id',
  'asignado_a',
  'asignado_id',
  'responsable_id',
  'owner_id',
  'tecnico_id',
  'tecnico_qpl_id',
]

function receivers({ tipo_destinatario, destinatario_config }: NotificationTrigger, record: object) {
  const wanted = destinatario_config ?? ''
  switch (tipo_destinatario) {
    case 'rol':
      return users.where(({ roles }) => roles.includes(wanted))
    case 'permiso':
      return staffWith(wanted)
    default: {
      // Three kinds end here and differ only in the fields they look at: the one the rule names,
      // those of the holder, or those of the maker. If none leads to a person, nobody is told.
      const names =
        tipo_destinatario === 'campo_usuario' ? [wanted] : tipo_destinatario === 'asignado' ? HOLDERS : MAKERS
      const person = users.find(firstOf(record, names))
      return person ? [person] : []
    }
  }
}

/** What a text can name: the usual variables, and any plain field of the record but its secrets. */
function valuesFor(collection: string, record: Fields): Record<string, string | undefined> {
  const plain = Object.entries(record).filter(
    ([name, value]) => ['string', 'number'].includes(typeof value) && !isSecretName(name),
  )
  // The variables come last and win over record fields of the same name.
  return {
    ...Object.fromEntries(plain.map(([name, value]) => [name, String(value)])),
    ...variablesOf(collection, record),
  }
}

/** What a rule says of a record for which its template has no words. */
const plainWords = ({ descripcion }: NotificationTrigger, values: NoticeValues) =>
  descripcion || [values.ticket_numero, values.contacto_nombre].filter(Boolean).join(' · ')

function fire(trigger: NotificationTrigger, { collection, record, action }: Change<Saved<Stored>>) {
  const template = noticeTemplates.find(trigger.template_id)
  // A write can happen outside a visit, and then the notice has no author.
  const writer = runningVisit()?.user as { id?: number } | null | undefined
  const values = valuesFor(collection, record as Fields)
  for (const person of receivers(trigger, record)) {
    if (person.estado_usuario !== 'Activo') continue
    // The values of the person are laid over those of the record, which is why the texts are
    // filled anew for each receiver.
    const known = { ...values, ...usualValues(person) }
    // Without a template, or where `said` yields nothing, the rule's own name is the title; the
    // message falls back on `plainWords` in the same way.
    const titulo = (template && said(template.titulo_template, known)) ?? trigger.nombre
    const mensaje = (template && said(template.mensaje_template, known)) ?? plainWords(trigger, known)
    // A removed record has no page left to open, so its notice carries no address.
    if (trigger.notificar_app)
      notify({
        tipo: template?.tipo ?? 'regla',
        titulo,
        mensaje,
        url: action === 'removed' ? undefined : pageFor(person, collection, record as Fields),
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
  // Leaving here is also what lets the functions further on look up `WATCHED[collection]` without
  // checking.
  const modelo = WATCHED[change.collection]?.modelo
  if (!modelo) return
  const read = readingsOf(change)
  for (const trigger of triggers.all())
    if (trigger.activo && trigger.modelo === modelo && applies(trigger, change.action, read))
      fire(trigger, change)
})
