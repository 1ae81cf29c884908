/*
 * Serves the proposals of the CRM: a resource with lists, forms and saving, a route that changes
 * the state, and one that hands out values for the template. On a save the server settles number,
 * currency and content itself, and an existing proposal can be edited only while it is a draft.
 * Sending goes through the state route, which stamps the date that a save of the form sets back to
 * null. Numbers of removed proposals move to a collection of their own, which the numbering reads
 * beside those in use.
 */
import { type Proposal, type ProposalRow, proposalStates } from '@/crm/model/proposals'
import { fullName } from '@/lib/people'
import { today } from '../../core/days'
import { requireRead } from '../../core/headers/edits'
import { collection } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { resource } from '../../core/resource'
import { patch, post } from '../../core/routes'
import { personName } from '../../core/staff'
import { idOf, max, min, number, oneOf, optional, required, validate } from '../../core/validation'
import { offeredTo } from '../deals/offers'
import { MAY } from '../permissions'
import { companies, contacts, deals, proposals } from '../records'
import { proposalDocuments } from './documents'
import { escapeHtml } from './escapeHtml'
import { templateValues, totalOf } from './templateValues'

const dealOf = (proposal: Proposal) => deals.find(proposal.crm_deal_id)
const companyOf = (proposal: Proposal) => companies.find(offeredTo(proposal))
const contactOf = (proposal: Proposal) => contacts.find(dealOf(proposal)?.crm_contacto_id)

/**
 * The contact comes by way of the deal, the company by way of `offeredTo`. The company id found so
 * replaces the stored one, which is null in a draft saved by the form.
 */
const row = (proposal: Proposal): ProposalRow => ({
  ...proposal,
  negocio: dealOf(proposal)?.titulo ?? null,
  cliente: companyOf(proposal)?.nombre_empresa ?? null,
  crm_empresa_id: companyOf(proposal)?.id ?? null,
  contacto: fullName(contactOf(proposal)) || null,
  crm_contacto_id: contactOf(proposal)?.id ?? null,
  creador: personName(proposal.creador_id),
})

/** Of deleted proposals: customers may have them still, and their numbers never mean another offer. */
const spentNumbers = collection<Pick<Proposal, 'id' | 'numero_propuesta'>>('crm_propuestas_numeros_gastados')

// Keeps `nextNumber` counting past removed proposals: when P-000007 was the highest and goes, the
// next is still P-000008.
proposals.whenSaved(({ action, record: { numero_propuesta } }) => {
  if (action === 'removed') spentNumbers.create({ numero_propuesta })
})

/**
 * Takes the highest number plus one and leaves gaps alone. A number of another shape counts as 0,
 * so P-000009 beside X-50 gives P-000010. The 0 within `Math.max` makes the very first one
 * P-000001.
 */
const nextNumber = () => {
  const used = [...proposals.all(), ...spentNumbers.all()].map(
    ({ numero_propuesta }) => Number(/^P-(\d+)$/.exec(numero_propuesta)?.[1]) || 0,
  )
  return `P-${String(Math.max(0, ...used) + 1).padStart(6, '0')}`
}

/** Deals that may still get an offer, and the one that the form is about. */
const offeredDeals = (own: unknown) => ({
  deals: deals
    .where(({ id, etapa }) => !['ganado', 'perdido'].includes(etapa) || id === Number(own))
    .map(deal => ({ id: deal.id, titulo: deal.titulo, ...totalOf(deal) })),
})

export default [
  ...resource<Proposal>('crm.propuestas', {
    records: proposals,
    permission: MAY.seeProposals,
    also: ['show'],
    showsEdited: true,
    showsStored: true,
    screens: {
      index: 'crm/proposals/ProposalsIndex',
      create: 'crm/proposals/ProposalCreate',
      edit: 'crm/proposals/ProposalEdit',
      show: 'crm/proposals/ProposalShow',
    },
    search: ['numero_propuesta', 'titulo', offer => dealOf(offer)?.titulo],
    filters: [
      'estado',
      {
        // The ids come from the query as text, hence `Number`. Customer and contact are looked up
        // as `row` does, so a filter finds what the list shows.
        deal_id: (offer, id) => offer.crm_deal_id === Number(id),
        cliente: (offer, id) => companyOf(offer)?.id === Number(id),
        contacto: (offer, id) => contactOf(offer)?.id === Number(id),
      },
    ],
    days: { created_at: ['fecha_desde', 'fecha_hasta'] },
    sort: '-created_at',
    show: row,
    listProps: ({ query }) => {
      const company = companies.find(query.cliente as string)
      const contact = contacts.find(query.contacto as string)
      return {
        negocio: deals.find(query.deal_id as string)?.titulo ?? null,
        cliente: company ? { id: company.id, name: company.nombre_empresa } : null,
        contacto: contact ? { id: contact.id, name: fullName(contact) } : null,
      }
    },
    formProps: ({ query }, proposal) => {
      // Refuses the form already. `saving` checks again, because the state may change while the
      // form is open.
      if (proposal && proposal.estado !== 'borrador') throw refused('Solo se editan los borradores.')
      return {
        ...offeredDeals(proposal?.crm_deal_id ?? query.deal_id),
        documento: proposalDocuments.find(proposal?.documento_id) ?? null,
      }
    },
    showProps: (_, proposal) => ({ documento: proposalDocuments.find(proposal.documento_id) ?? null }),
    rules: {
      crm_deal_id: [required, idOf(deals)],
      titulo: [required, max(255)],
      contenido_propuesta: [optional, max(2_000_000)],
      valor_total: [optional, number, min(0), max(1e12)],
      numero_propuesta: [optional, max(20)],
      documento_id: [optional, idOf(proposalDocuments)],
    },
    labels: { titulo: 'título', contenido_propuesta: 'contenido', crm_deal_id: 'negocio' },
    // The number from the form is set apart as `written`: it only tells what to replace in the
    // texts. The stored number is the proposal's own, or a fresh one for a new proposal.
    saving: ({ numero_propuesta: written, ...values }, proposal, { user }) => {
      if (proposal && proposal.estado !== 'borrador') throw refused('Solo se editan los borradores.')
      const document = proposalDocuments.find(values.documento_id)
      // A chosen document wins over typed content: the link to it becomes the whole text.
      const text = document ? linkTo(document) : values.contenido_propuesta
      if (!text) throw invalid({ contenido_propuesta: 'La propuesta no tiene contenido.' })
      // Somebody else's may have taken the number since this one was begun.
      const numero_propuesta = proposal?.numero_propuesta ?? nextNumber()
      // Title and text may quote the number that the form was given. If it opened with P-000012
      // and a colleague saved that one first, this becomes P-000013 and each mention follows.
      const numbered = (part: string) => (written ? part.replaceAll(written, numero_propuesta) : part)
      // Currency follows the deal's last budget, or else the deal, at the time of each save.
      return {
        ...values,
        numero_propuesta,
        titulo: numbered(values.titulo ?? ''),
        contenido_propuesta: numbered(text),
        moneda: totalOf(deals.findOrFail(values.crm_deal_id)).moneda,
        // Nobody has a draft yet: it's for whom the deal is for by now.
        crm_empresa_id: null,
        // What it says now was sent to nobody, even if it was taken back.
        fecha_envio: null,
        ...(!proposal && { creador_id: user.id }),
      }
    },
    texts: {
      stored: 'Propuesta creada exitosamente.',
      updated: 'Propuesta actualizada exitosamente.',
      destroyed: 'Propuesta eliminada exitosamente.',
    },
  }),

  patch(
    'crm.propuestas.change-estado',
    { path: '/crm/propuestas/{propuesta}/change-estado', permission: MAY.seeProposals },
    ({ params }) => {
      const proposal = proposals.findOrFail(params.propuesta)
      const { estado } = validate(
        { estado: [required, oneOf(...proposalStates.values)] },
        { record: proposal },
      )
      // Compares with the state before the update. Choosing 'enviada' again for a sent proposal
      // neither moves its date nor asks for `requireRead`.
      const isSent = estado === 'enviada' && proposal.estado !== estado
      // Its customer reads it from here on: a colleague may still have been writing.
      if (isSent) requireRead(proposal)
      proposals.update(proposal.id, { estado, ...(isSent && { fecha_envio: today() }) })
      return back()
    },
  ),

  post('crm.propuestas.procesar-plantilla-base', { permission: MAY.seeProposals }, ({ user }) => {
    const { deal_id } = validate({ deal_id: [optional, idOf(deals)] })
    // Reserves nothing: two open forms may show the same number until one of them is saved.
    const numero_propuesta = nextNumber()
    return { success: true, numero_propuesta, variables: templateValues(user, numero_propuesta, deal_id) }
  }),
]

/** Customers read proposals as text: there it leads to the document. */
const linkTo = ({ nombre, url }: { nombre: string; url: string }) =>
  `<p><a href="${escapeHtml(url)}">${escapeHtml(nombre)}</a></p>`
