/*
 * Decides who may open a stored file of a proposal, and clears a document away once no proposal
 * refers to it. Staff need the permission and a file that is registered or in use; customers need
 * a proposal of their own company that shows it.
 */
import { inTheNameOf, type Visit } from '../../core/context'
import { guardedFiles } from '../../core/guardedFiles'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { removePrivate } from '../../core/storage'
import { supportPortal } from '../../support/portal/customers'
import { proposalsOf } from '../../support/portal/documents'
import { MAY } from '../permissions'
import { proposals } from '../records'
import { proposalDocuments, proposalFiles } from './documents'

type Offer = ReturnType<typeof proposalsOf>[number]

/**
 * A proposal shows a file either within its text or as its whole document.
 */
const stands = (url: string) => (offer: Offer) =>
  offer.contenido_propuesta?.includes(url) || proposalDocuments.find(offer.documento_id)?.url === url

const isOfStaff = (user: StaffUser, url: string) =>
  permissionsOf(user).includes(MAY.seeProposals) &&
  (proposalFiles.first({ url }) ?? proposals.all().find(stands(url))) !== undefined

/** Customers read what was offered to their company. */
function isOfCustomer({ session }: Visit<unknown>, url: string): boolean {
  const customer = supportPortal.guard.who(session)
  if (!customer?.crm_empresa_id || !supportPortal.guard.may(customer, 'mis-propuestas')) return false
  // Proposals are looked up in the customer's tenant.
  return inTheNameOf(supportPortal.guard.tenant(customer), () =>
    proposalsOf(customer.crm_empresa_id!).some(stands(url)),
  )
}

/** A document goes with the last proposal that shows it. */
proposals.whenSaved(({ action, record: { documento_id } }) => {
  const document = action === 'removed' && proposalDocuments.find(documento_id)
  // Another proposal with the same document keeps it.
  if (!document || proposals.first({ documento_id })) return
  // This row alone would go on admitting staff to the address.
  for (const { id } of proposalFiles.where({ url: document.url })) proposalFiles.remove(id)
  proposalDocuments.remove(document.id)
  removePrivate(document.url.replace('/storage/', ''))
})

export default guardedFiles('propuestas', (visit, url) =>
  (visit.user && isOfStaff(visit.user, url)) || isOfCustomer(visit, url) ? {} : undefined,
)
