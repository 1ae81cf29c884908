/*
 * Lets staff create and change the portal accounts of a customer company's people, and keeps those
 * accounts in step with the CRM. The link that matters is `crm_empresa_id`: write hooks on
 * contacts, companies and accounts clear it when a person moves or a company is removed. The
 * account itself remains, and creating one with the same address at another company takes it over
 * with its tickets.
 */
import type { CrmContact } from '@/crm/model/contacts'
import { fullName } from '@/lib/people'
import { hashPassword } from '../../core/passwords'
import { invalid, notFound } from '../../core/refusals'
import { back } from '../../core/replies'
import { post, put, urlOf } from '../../core/routes'
import { staffWith } from '../../core/staff'
import { email, flag, idOf, max, min, optional, required, type Valid, validate } from '../../core/validation'
import { companies, contacts } from '../../crm/records'
import { notify } from '../../shell/notify'
import { MAY } from '../permissions'
import { customers, newPassword, type PortalCustomer, portalRoles, supportPortal } from '../portal/customers'

/**
 * `empresaId` is the CRM company; both routes hold the account against it.
 */
const PATH = '/soporte/api/empresa/{empresaId}/usuarios'

/**
 * The form says `soporte_rol_portal_id` where the record says `soporte_portal_rol_id`. `stored`
 * translates on the way in, and `shown` in the update route translates back.
 */
const PERSON = {
  nombre: [required, max(100)],
  apellido: [optional, max(100)],
  email: [required, email, max(255)],
  telefono: [optional, max(30)],
  cargo: [optional, max(100)],
  id_contacto_crm: [optional, idOf(contacts)],
  soporte_rol_portal_id: [optional, idOf(portalRoles)],
} as const
const labels = { soporte_rol_portal_id: 'rol', id_contacto_crm: 'contacto' }

/**
 * Turns validated input into the fields of a record and refuses an address that another account
 * has, whatever its case. `id` exempts the account being changed, which would otherwise collide
 * with itself. Lower case serves the comparison only: the address is kept as typed.
 */
function stored({ soporte_rol_portal_id, ...person }: Valid<typeof PERSON>, id?: number) {
  const address = person.email.toLowerCase()
  if (customers.everywhere.first(known => known.email.toLowerCase() === address && known.id !== id))
    throw invalid({ email: 'Ya hay un usuario con este correo.' })
  return { ...person, apellido: person.apellido ?? '', soporte_portal_rol_id: soporte_rol_portal_id ?? null }
}

/**
 * Two missing addresses are not the same address; otherwise accounts and contacts without one
 * would match each other.
 */
const isSame = (one?: string | null, other?: string | null) =>
  !!one && !!other && one.toLowerCase() === other.toLowerCase()

/** Whoever leaves a customer's company reads no more of its documents, until staff make an account at the next one. */
function leave(former: number, person: CrmContact, accounts: readonly PortalCustomer[]) {
  // No account was cut off, so there is nothing to tell the staff.
  if (!accounts.length) return
  for (const { id } of accounts) customers.update(id, { crm_empresa_id: null })
  // The person may have no next company. Then the notice leaves out its second sentence and links
  // to the former one.
  const next = companies.find(person.crm_empresa_id)
  for (const { id } of staffWith(MAY.writePortalRoles))
    notify({
      tipo: 'alerta',
      titulo: `${fullName(person)} cambió de empresa`,
      mensaje: `Ya no ve en el portal lo de ${companies.find(former)?.nombre_empresa}.${
        next ? ` Para lo de ${next.nombre_empresa}, crea ahí su usuario con el mismo correo.` : ''
      }`,
      url: urlOf('crm.empresas.show', { empresa: next?.id ?? former }),
      usuario_id: id,
    })
}

contacts.afterWrite(
  ({ action, record, before }: { action: string; record: CrmContact; before?: CrmContact }) => {
    const former = before?.crm_empresa_id
    // Goes on only if the contact had a company and the update changed it. Other edits and
    // deletions leave the accounts as they are.
    if (action !== 'updated' || !former || former === record.crm_empresa_id) return
    // An account tied to a contact is matched by that id alone. One without is matched by the
    // address from before the write, since the same edit may have changed the address too.
    const own = customers.where(
      ({ crm_empresa_id, id_contacto_crm, email }) =>
        crm_empresa_id === former &&
        (id_contacto_crm ? id_contacto_crm === record.id : isSame(email, before.email)),
    )
    leave(former, record, own)
  },
)

/** Whoever could enter once keeps the account with its tickets, and belongs to no company. */
companies.whenSaved(({ action, record }) => {
  // The accounts are detached without a notice, unlike when a person moves.
  if (action !== 'removed') return
  for (const { id } of customers.where({ crm_empresa_id: record.id }))
    customers.update(id, { crm_empresa_id: null })
})

/** Two contacts were one person, who works elsewhere by now: the account came from the older one. */
customers.afterWrite(
  ({ action, record, before }: { action: string; record: PortalCustomer; before?: PortalCustomer }) => {
    const former = record.crm_empresa_id
    // Reacts only to a changed contact. The update inside `leave` fires this hook again, but it
    // clears the company and keeps the contact, so it ends here instead of looping.
    if (action !== 'updated' || !former || before?.id_contacto_crm === record.id_contacto_crm) return
    const person = contacts.find(record.id_contacto_crm)
    // An account at company 3 whose new contact works at 4 is cut off from 3. A contact without a
    // company, or at the same one, changes nothing.
    if (person?.crm_empresa_id && person.crm_empresa_id !== former) leave(former, person, [record])
  },
)

/** The accounts that staff keep for a customer's people, from the company's page. */
export default [
  post(
    'soporte.api.empresa.usuarios.store',
    { permission: MAY.writePortalRoles, path: PATH },
    ({ user, params }) => {
      const company = companies.findOrFail(params.empresaId)
      // The password is split off, so that the plain text never gets into the values that are
      // stored.
      const { password, ...person } = validate(
        { ...PERSON, password: [optional, min(8), max(100)] },
        { labels: { ...labels, password: 'contraseña' } },
      )
      const chosen = password ?? newPassword()
      // Who came from another company, or belonged to none, keeps the account with its tickets.
      const known = customers.first(one => !one.crm_empresa_id && isSame(one.email, person.email))
      // `known` is only ever an account without a company. If the address belongs to one that has
      // a company, `stored` gets no id to exempt and refuses it. `activo` also revives an account
      // that had been switched off.
      const values = { ...stored(person, known?.id), crm_empresa_id: company.id, activo: true }
      // An account that is taken over gets the new password too, so the one from the former
      // company no longer counts.
      if (known) supportPortal.changePassword(customers.update(known.id, values), chosen)
      else
        customers.create({
          ...values,
          id_empresa_pertenece: user.id_empresa_pertenece,
          password: hashPassword(chosen),
        })
      // A generated password goes back in this reply, since only its hash is stored. One that
      // staff chose isn't repeated.
      return back().with({
        success: 'Usuario del portal creado.',
        ...(password ? {} : { password_generada: chosen }),
      })
    },
  ),

  put(
    'soporte.api.empresa.usuarios.update',
    { permission: MAY.writePortalRoles, path: `${PATH}/{id}` },
    ({ params }) => {
      const known = customers.find(params.id)
      // An account is reachable only through the company it belongs to now. The parameter is made
      // a number because the comparison is strict.
      if (!known || known.crm_empresa_id !== Number(params.empresaId)) throw notFound()
      // Gives the validation the stored role under the name that the form uses.
      const shown = { ...known, soporte_rol_portal_id: known.soporte_portal_rol_id }
      const sent = validate({ ...PERSON, activo: [flag] }, { labels, record: known, shown })
      // Passing its own id lets the account keep its address.
      customers.update(known.id, stored(sent, known.id))
      return back().with({ success: 'Usuario del portal actualizado.' })
    },
  ),
]
