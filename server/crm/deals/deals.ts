/*
 * Serves deals to the list, the board, the forms and the deal's own page, and offers searches for
 * companies and contacts. A full save passes the field rules and has its gaps filled in saving,
 * while a card moved on the board changes the stage alone. Both ways end in a write to the same
 * records, whose whenSaved hook tells the open boards. Rows get the names of company, contact and
 * owner when they are sent; the deal itself holds only their ids.
 */
import { type Deal, type DealRow, dealStages } from '@/crm/model/deals'
import { fullName } from '@/lib/people'
import { broadcast } from '../../core/broadcast'
import { currentTenant, currentVisit, type Visit } from '../../core/context'
import { paginated } from '../../core/lists'
import { invalid, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, patch } from '../../core/routes'
import { permissionsOf, users } from '../../core/staff'
import { fold } from '../../core/text'
import {
  date,
  idOf,
  matches,
  max,
  min,
  number,
  oneOf,
  optional,
  required,
  validate,
} from '../../core/validation'
import { budgets } from '../../finance/records'
import { MAY as CHATS } from '../../messaging/permissions'
import { defaultCurrency, inCurrency } from '../currencies/homeCurrency'
import { usableCurrency } from '../currencies/usableCurrency'
import { atWork, peopleFor } from '../people'
import { MAY } from '../permissions'
import { companies, contacts, currencies, deals, proposals, stageMoves } from '../records'

const SEARCHING = [MAY.seeDeals, MAY.seeProposals, CHATS.readInbox]

const companyOf = (deal: Deal) => companies.find(deal.crm_empresa_id)
const contactOf = (deal: Deal) => contacts.find(deal.crm_contacto_id)
const ownerOf = (deal: Deal) => users.find(deal.asignado_a)

/**
 * The id may come from a deal or straight from the query, hence unknown and the cast. When nothing
 * is found there is no object, so the form opens without a choice.
 */
const companyChoice = (id: unknown) => {
  const company = companies.find(id as number)
  return company && { id: company.id, name: company.nombre_empresa }
}
const contactChoice = (id: unknown) => {
  const contact = contacts.find(id as number)
  return contact && { id: contact.id, name: fullName(contact) }
}

/**
 * Related records are looked up for each row, so a changed name needs no change to the deal. An id
 * that leads nowhere gives null. A blank currency is shown as the default without being written.
 */
function dealRow(deal: Deal): DealRow {
  const company = companyOf(deal)
  const contact = contactOf(deal)
  const owner = ownerOf(deal)
  return {
    ...inCurrency(deal),
    crm_empresa: company ? { id: company.id, nombre_empresa: company.nombre_empresa } : null,
    crm_contacto: contact
      ? { id: contact.id, nombre: contact.nombre, apellido: contact.apellido ?? null }
      : null,
    asignado: owner ? { id: owner.id, name: fullName(owner) } : null,
  }
}

/**
 * Shared by the full save and the stage route, so that both accept the same stages.
 */
const stage = oneOf(...dealStages.values)

function formProps({ query }: Visit, deal?: Deal) {
  // Disabled currencies are left out except the one this deal is in, just as usableCurrency lets a
  // deal keep it. A new deal has none to keep and sees only enabled ones.
  const known = currencies.where(({ habilitado, codigo }) => habilitado || codigo === deal?.moneda)
  return {
    vendedores: peopleFor(MAY.seeDeals, [deal?.asignado_a]),
    monedas: known.map(({ codigo, nombre, es_default }) => ({ codigo, nombre, es_default })),
    empresa: companyChoice(deal ? deal.crm_empresa_id : query.crm_empresa_id),
    contacto: contactChoice(deal ? deal.crm_contacto_id : query.crm_contacto_id),
  }
}

/**
 * The most choices that a search returns; anyone beyond them is reached by typing more.
 */
const MOST = 20

export default [
  ...resource<Deal>('crm.deals', {
    records: deals,
    permission: MAY.seeDeals,
    also: ['show'],
    showsEdited: true,
    showsStored: true,
    screens: {
      index: 'crm/deals/CrmDealsIndex',
      create: 'crm/deals/CrmDealCreate',
      edit: 'crm/deals/CrmDealEdit',
      show: 'crm/deals/CrmDealShow',
    },
    search: [
      'titulo',
      'descripcion',
      deal => companyOf(deal)?.nombre_empresa,
      deal => contactOf(deal)?.nombre,
      deal => contactOf(deal)?.apellido,
    ],
    filters: ['etapa', 'crm_empresa_id', 'asignado_a'],
    sort: '-updated_at',
    sortable: {
      // The deal holds ids here, so sorting by the plain fields would follow numbers and not
      // names.
      crm_empresa: deal => companyOf(deal)?.nombre_empresa,
      asignado: deal => ownerOf(deal)?.nombre,
    },
    // The board shows whatever the filters leave.
    shape: (rows, options) => (isBoard() ? { data: rows } : paginated(rows, options)),
    show: dealRow,
    // Present owners are passed along so that the filter can still name somebody who takes no new
    // deals.
    listProps: ({ query }) => ({
      vendedores: peopleFor(
        MAY.seeDeals,
        deals.all().map(({ asignado_a }) => asignado_a),
      ),
      empresa: companyChoice(query.crm_empresa_id),
    }),
    formProps,
    // The last move tells since when the deal has been in its stage; without history it is null.
    // Proposals appear only to those who may see them, with their contents taken out.
    showProps: ({ user }, { id }) => ({
      desde: stageMoves.where({ deal_id: id }).at(-1)?.created_at ?? null,
      propuestas: permissionsOf(user).includes(MAY.seeProposals)
        ? proposals
            .where({ crm_deal_id: id })
            .reverse()
            .map(({ contenido_propuesta: _, ...rest }) => rest)
        : [],
    }),
    rules: {
      titulo: [required, max(255)],
      descripcion: [optional, max(5000)],
      etapa: [optional, stage],
      valor_estimado: [optional, number, min(0), max(1e12)],
      moneda: [optional, max(10), usableCurrency],
      fecha_cierre_estimada: [optional, matches(/^\d{4}-\d\d-\d\d$/), date],
      crm_empresa_id: [optional, idOf(companies)],
      crm_contacto_id: [optional, idOf(contacts)],
      asignado_a: [optional, idOf(users), atWork],
    },
    labels: { titulo: 'título', descripcion: 'descripción', valor_estimado: 'valor estimado' },
    // A new deal with just a title gets the default currency, the stage prospecto and the current
    // user as owner. On an edit, currency and stage fall back to the stored ones. The company
    // doesn't: it comes from what was sent, else from the contact that was sent, else it is null.
    // The owner is filled in only on creation, so an edit can leave a deal without one.
    saving: (values, deal, { user }) => {
      const moneda = values.moneda ?? deal?.moneda ?? defaultCurrency()
      // Checked only when a currency was sent and differs from the deal's. A deal whose code is no
      // longer in the catalogue can thus still be saved, while XYZ on a new one is refused.
      if (values.moneda && moneda !== deal?.moneda && !currencies.first({ codigo: moneda }))
        throw invalid({ moneda: 'Esta moneda no está en el catálogo.' })
      return {
        ...values,
        // Offers would address nobody, and the company's page wouldn't know of it.
        crm_empresa_id:
          values.crm_empresa_id ?? contacts.find(values.crm_contacto_id)?.crm_empresa_id ?? null,
        moneda,
        etapa: values.etapa ?? deal?.etapa ?? 'prospecto',
        ...(!deal && { asignado_a: values.asignado_a ?? user.id }),
      }
    },
    // Proposals and budgets block the removal; throwing here stops it. Invoices don't count: they
    // go on with crm_deal_id set to null.
    removing: ({ id }) => {
      const offers = [
        [proposals.count({ crm_deal_id: id }), 'una propuesta', 'propuestas'],
        [budgets.count({ crm_deal_id: id }), 'un presupuesto', 'presupuestos'],
      ] as const
      // Zero gives an empty list, which flatMap drops. One proposal and three budgets read "una
      // propuesta y 3 presupuestos".
      const held = offers.flatMap(([count, one, many]) =>
        count === 1 ? one : count ? `${count} ${many}` : [],
      )
      if (held.length) throw refused(`No se puede eliminar: el negocio tiene ${held.join(' y ')}.`)
    },
    texts: {
      stored: 'Negocio creado exitosamente.',
      updated: 'Negocio actualizado exitosamente.',
      destroyed: 'Negocio eliminado exitosamente.',
    },
  }),

  patch(
    'crm.deals.change-estado',
    { path: '/crm/deals/{deal}/change-estado', permission: MAY.seeDeals },
    ({ params }) => {
      const deal = deals.findOrFail(params.deal)
      const { etapa } = validate({ etapa: [required, stage] }, { record: deal })
      // A card dropped on its own column writes nothing, so no hook runs and no board is told.
      if (etapa !== deal.etapa) deals.update(deal.id, { etapa })
      return back()
    },
  ),

  get('crm.deals.buscar-empresas', { permission: SEARCHING }, ({ query }) => {
    // Both sides are folded, so they are compared in the same form. An empty search is contained
    // in each name and gives the first 20 companies.
    const text = fold(query.search ?? '')
    return companies
      .where(({ nombre_empresa }) => fold(nombre_empresa).includes(text))
      .slice(0, MOST)
      .map(({ id }) => companyChoice(id))
  }),
  /** People of the chosen company, or of all. */
  get('crm.deals.buscar-contactos', { permission: SEARCHING }, ({ query }) => {
    const text = fold(query.search ?? '')
    // A missing parameter becomes NaN and an empty one 0; both end as null, which stands for all
    // companies.
    const company = Number(query.crm_empresa_id) || null
    return contacts
      .where(
        contact =>
          (company === null || contact.crm_empresa_id === company) && fold(fullName(contact)).includes(text),
      )
      .slice(0, MOST)
      .map(({ id }) => contactChoice(id))
  }),
]

/**
 * Used by shape, which takes rows and options, so the view is read from the current visit.
 */
function isBoard() {
  return currentVisit().query.vista === 'tablero'
}

/** Open boards follow every change, wherever it was made. */
deals.whenSaved(({ record, action }) => {
  // The channel bears the tenant's id, which keeps the changes of one company from the boards of
  // another. Only the id and the action are sent, not the deal.
  broadcast(`empresa.${currentTenant()}`, '.CrmDealEvent', { id: record.id, accion: action })
})
