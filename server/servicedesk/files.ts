/*
 * Decides who opens the files in five private folders, and removes an incident's files when the
 * incident goes. A request brings an address, which is compared with the storage URL of the paths
 * that records hold: first for staff through `readableBy`, then for a customer's portal session
 * through `isOfCustomers`. Access follows from reading the record, so a new kind of record with
 * files needs its own check here before others can open them. An object means yes and may carry a
 * download name; undefined means no. Loading the module also registers the clean-up on incidents.
 */
import type { FieldServiceVisitRecord } from '@/fieldservice/model/visits'
import { storageUrl } from '@/lib/storageUrl'
import { pickupData, registerEntries, taskPhotos } from '@/servicedesk/model/fieldTask'
import { providerPickup } from '@/servicedesk/model/providerTicket'
import type { Visit } from '../core/context'
import { guardedFiles } from '../core/guardedFiles'
import { permissionsOf, type StaffUser } from '../core/staff'
import { removePrivate } from '../core/storage'
import type { FieldReceipt } from '../fieldservice/closing/receipts'
import { mayRead as mayReadTicket } from '../fieldservice/ownWork'
import { MAY as FIELD } from '../fieldservice/permissions'
import { fieldPortal, ticketsOf } from '../fieldservice/portal/customers'
import { type FieldTicket, fieldTickets } from '../fieldservice/records'
import { expenseReports } from './expenses/reports'
import { attachments } from './incidents/page/attachments'
import { type Incident, incidents } from './incidents/records'
import { followsAll, mayRead, mayReadTask } from './ownWork'
import { MAY } from './permissions'
import { inventorySerials } from './serials/inventory'
import { type FieldTask, fieldTasks } from './tasks/fieldTasks'
import { isProvidersOwn, type ProviderTicket, providerTickets } from './tickets/records'
import { isOwnUpload } from './visit/photos'

/**
 * Empty entries are allowed, so the collectors below can pass optional fields on as they are; the
 * comparisons skip them.
 */
type Paths = readonly (string | null | undefined)[]

const ofIncident = ({ historial_visitas, cues, multimedia }: Incident): Paths => [
  ...historial_visitas.visitas.flatMap(({ fotos }) => fotos ?? []),
  ...cues.map(({ pdf_path }) => pdf_path),
  ...multimedia.map(({ url }) => url),
]

/**
 * Three places of a task can hold a picture: the pickup's own photos, the task's photos, and the
 * one beside each serial or register entry.
 */
const ofTask = (task: FieldTask): Paths => [
  ...pickupData(task).fotos,
  ...taskPhotos(task).map(({ path }) => path),
  ...[...pickupData(task).series, ...registerEntries(task)].map(({ foto_path }) => foto_path),
]

const ofProvider = (ticket: ProviderTicket): Paths => providerPickup(ticket)?.fotos ?? []

const ofVisit = ({ fotos, firmas, cue }: FieldServiceVisitRecord): Paths => [
  ...(fotos ?? []),
  firmas?.firma_entrega,
  firmas?.firma_tecnico,
  (cue as FieldReceipt | null | undefined)?.pdf_path,
]
const ofTicket = ({ historial_visitas }: FieldTicket): Paths => historial_visitas.flatMap(ofVisit)

/** Whoever reads a record reads the photos, signatures, receipts and attachments that stand in it. */
function readableBy(user: StaffUser, address: string) {
  const held = permissionsOf(user)
  const may = (...names: string[]) => names.some(name => held.includes(name))
  const isIn = (paths: Paths) => paths.some(path => path && storageUrl(path) === address)

  // An attachment settles the matter by itself: the right to read its incident decides, and none
  // of the checks further down runs. Its `nombre` goes along as the name of the download.
  const attachment = attachments.first(({ path }) => isIn([path]))
  const incident = incidents.find(attachment?.qpl_incidente_id)
  if (attachment) return incident && mayRead(user, incident) ? { name: attachment.nombre } : undefined

  // Each search asks for a record that both holds the file and may be read by this user, so a file
  // standing in several records opens through any one of them. A pickup photo, for instance, can
  // open to the warehouse through the inventory although the incident itself is closed to it. The
  // first hit ends the chain.
  const isReadable =
    isOwnUpload(user, address.replace('/storage/', '')) ||
    incidents.first(one => isIn(ofIncident(one)) && mayRead(user, one)) ||
    fieldTasks.first(task => isIn(ofTask(task)) && mayReadTask(user, task)) ||
    providerTickets.first(
      ticket =>
        isIn(ofProvider(ticket)) &&
        (ticket.tecnico_id === user.id || isProvidersOwn(ticket, user) || followsAll(user)),
    ) ||
    inventorySerials.first(
      ({ fotos, tecnico_id }) => isIn(fotos ?? []) && (tecnico_id === user.id || may(MAY.seeInventory)),
    ) ||
    expenseReports.first(
      ({ evidencias, user_id }) =>
        isIn(evidencias ?? []) &&
        (user_id === user.id ||
          followsAll(user) ||
          may(MAY.seeReports, MAY.approveReports, FIELD.seeReports)),
    ) ||
    fieldTickets.first(ticket => isIn(ofTicket(ticket)) && mayReadTicket(user, ticket))
  // Readable, but with no name of its own to give the download.
  return isReadable ? {} : undefined
}

/** Customers of field service see the visits to their own place. */
function isOfCustomers({ session }: Visit<unknown>, address: string): boolean {
  // Worked out anew on each request, so a change in the person's rights or tickets counts at once.
  const person = fieldPortal.guard.who(session)
  if (!person || !fieldPortal.guard.may(person, 'tickets')) return false
  return ticketsOf(person).some(ticket => ofTicket(ticket).some(path => path && storageUrl(path) === address))
}

/** With an incident go its attachments, its receipts, and the photos that no terminal on its way back shows. */
incidents.whenSaved(({ action, record }) => {
  // The hook hears of other saves too; files go just when the incident itself does.
  if (action !== 'removed') return
  for (const { id, path } of attachments.where({ qpl_incidente_id: record.id })) {
    attachments.remove(id)
    removePrivate(path)
  }
  for (const { pdf_path } of record.cues) if (pdf_path) removePrivate(pdf_path)
  for (const path of record.historial_visitas.visitas.flatMap(({ fotos }) => fotos ?? [])) {
    // A photo stays while an inventory record still lists it. If a visit has photos A and B and
    // the inventory lists A, only B is deleted.
    if (!inventorySerials.first(({ fotos }) => fotos?.includes(path) === true)) removePrivate(path)
  }
})

/**
 * Without a staff user, or when staff access comes to undefined, `??` goes on to the customer
 * check. `readableBy` must therefore answer undefined for a refusal: a `false` would end the
 * matter there.
 */
export default ['visitas', 'tareas', 'cues', 'incidentes', 'rendiciones'].map(folder =>
  guardedFiles(
    folder,
    (visit, address) =>
      (visit.user && readableBy(visit.user, address)) ?? (isOfCustomers(visit, address) ? {} : undefined),
    { isKept: true },
  ),
)
