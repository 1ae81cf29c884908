/*
 * Serves budgets and proformas with one set of routes, built twice from a description of each
 * kind. A form passes through one validation that also renumbers the lines and works out the
 * expiry date and the totals. Two states run side by side: estado says how far the offer got with
 * the customer, estado_aprobacion whether colleagues approved it. A relevant change after approval
 * sets the second back to pending, and one after sending can set the first back to draft. Once
 * converted into an invoice, a document can no longer be edited, moved to another state or
 * deleted.
 */
import type { Budget } from '@/finance/model/budgets'
import { budgetTotals, expiryDate } from '@/finance/model/budgetTotals'
import { today } from '../../core/days'
import { requireRead } from '../../core/headers/edits'
import { filtered, sentFilters } from '../../core/lists'
import { type Collection, collection, type Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { back, backToList, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf, personName, type StaffUser } from '../../core/staff'
import { transaction } from '../../core/transaction'
import {
  date,
  idOf,
  integer,
  max,
  min,
  number,
  oneOf,
  optional,
  required,
  validate,
} from '../../core/validation'
import { usableCurrency } from '../../crm/currencies/usableCurrency'
import { offeredTo } from '../../crm/deals/offers'
import { companies, currencies, deals } from '../../crm/records'
import { amount } from '../amount'
import { changedSince, isSameSale, tellAuthor } from '../approvals/approvals'
import { nearDay } from '../days'
import { currencyChoices } from '../invoices/invoices'
import { MAY } from '../permissions'
import { homeCurrency } from '../rates'
import { budgets, decisions, products, proformas, units } from '../records'
import { offeredProducts } from '../stock/shown'

/**
 * Wide enough for both kinds: estado is a plain string because each kind has its own words for its
 * states.
 */
type Document = Omit<Budget, 'estado' | 'convertido'> & {
  estado: string
  convertido?: boolean
  factura_id?: number | null
}

type Kind = {
  modulo: 'presupuestos' | 'proformas'
  records: Collection<Document>
  screens: Record<'index' | 'create' | 'edit' | 'show', string>
  see: string
  prefix: string
  /**
   * Begins the messages to the user; the ending completes their participles, as in "Presupuesto
   * PRE-0206 creado" and "Proforma PRO-0006 creada".
   */
  param: string
  /** "El presupuesto" */
  subject: string
  ending: 'o' | 'a'
  /**
   * The states a person may choose. 'vencido' and 'convertida' are missing on purpose, as they
   * follow from the date and from an invoice.
   */
  states: string[]
}

const BUDGETS: Kind = {
  modulo: 'presupuestos',
  records: budgets as unknown as Collection<Document>,
  screens: {
    index: 'finance/budgets/BudgetsIndex',
    create: 'finance/budgets/BudgetCreate',
    edit: 'finance/budgets/BudgetEdit',
    show: 'finance/budgets/BudgetShow',
  },
  see: MAY.seeBudgets,
  prefix: 'PRE',
  param: 'presupuesto',
  subject: 'Presupuesto',
  ending: 'o',
  states: ['borrador', 'enviado', 'aceptado', 'rechazado'],
}

const PROFORMAS: Kind = {
  modulo: 'proformas',
  records: proformas as unknown as Collection<Document>,
  screens: {
    index: 'finance/proformas/QuoteLikeDocumentIndex',
    create: 'finance/proformas/QuoteLikeDocumentCreate',
    edit: 'finance/proformas/QuoteLikeDocumentEdit',
    show: 'finance/proformas/QuoteLikeDocumentShow',
  },
  see: MAY.seeProformas,
  prefix: 'PRO',
  param: 'proforma',
  subject: 'Proforma',
  ending: 'a',
  states: ['borrador', 'enviada', 'aprobada', 'rechazada'],
}

/**
 * A percentage from 0 to 100 that may be left out; on a line, a missing one is stored as 0.
 */
const share = [optional, number, min(0), max(100)] as const

const isConverted = ({ convertido, estado }: Document) => Boolean(convertido) || estado === 'convertida'

/** A budget that nobody answered in time has expired; nothing writes that down. */
const stateOf = ({ estado, fecha_vencimiento }: Document, { modulo }: Kind) =>
  modulo === 'presupuestos' &&
  ['borrador', 'enviado'].includes(estado) &&
  fecha_vencimiento &&
  fecha_vencimiento.slice(0, 10) < today()
    ? 'vencido'
    : estado

/** What a proforma can be written from. */
function acceptedBudget(id: unknown) {
  // A budget that is not found fails the same test as one in another state. The stored state is
  // enough here, since an accepted budget does not expire.
  const budget = budgets.find(id as string)
  if (budget?.estado !== 'aceptado' || budget.convertido) return null
  const company = companies.find(offeredTo(budget))
  return { ...budget, crm_empresa: company && { id: company.id, nombre_empresa: company.nombre_empresa } }
}

/** Of deleted documents: customers may have them still, and their numbers never mean another offer. */
const spentNumbers = collection<Pick<Document, 'id' | 'numero'>>('presupuestos_numeros_gastados')

/**
 * The helpers below close over one kind. The value of param names both the placeholder in the
 * address and the key under which a handler finds the id, so the two cannot drift apart.
 */
function routesOf(kind: Kind) {
  const { modulo, records, screens, see: permission, prefix, param, subject, ending, states } = kind
  const name = `finanzas.${modulo}`
  const write = { permission: MAY.writeBudgets }
  // Asks only for the right to see the documents. For approving and rejecting, requireDecision
  // checks the stricter right; duplicating overrides this permission with that of write.
  const on = (action: string) => ({ path: `/finanzas/${modulo}/{${param}}/${action}`, permission })
  const asked = (id: string | undefined) => records.findOrFail(id)

  // What the pages get: the company and the deal are looked up at each call, and estado may read
  // 'vencido' although another state is stored. A form can therefore send 'vencido' back, which
  // sent() undoes.
  const shown = (document: Saved<Document>) => {
    const deal = deals.find(document.crm_deal_id)
    const company = companies.find(offeredTo(document))
    return {
      ...document,
      estado: stateOf(document, kind),
      crm_empresa: company ? { id: company.id, nombre_empresa: company.nombre_empresa } : null,
      deal: deal ? { id: deal.id, titulo: deal.titulo } : null,
    }
  }

  // Called before anything is changed by edit, update, estado and destroy, so that a document
  // keeps matching the invoice made from it.
  const requireOpen = (document: Document) => {
    if (isConverted(document)) throw refused(`${subject} ya se convirtió en factura y se queda como está.`)
  }

  // Pass the document when editing: its company stays on the list even if it has been disabled
  // since. A company without the habilitado field counts as enabled.
  const formProps = (document?: Document) => ({
    negocios: deals.all().map(({ id, titulo, moneda, crm_empresa_id }) => ({
      id,
      titulo,
      moneda,
      empresa: companies.find(crm_empresa_id)?.nombre_empresa ?? null,
    })),
    empresas: companies
      .where(({ id, habilitado }) => habilitado !== false || id === document?.crm_empresa_id)
      .map(({ id, nombre_empresa }) => ({ id, nombre_empresa })),
    // The price of one that names no currency is in the company's own.
    productos: offeredProducts().map(one => ({ ...one, moneda: one.moneda || homeCurrency() })),
    unidades: units.where({ activo: true }),
    monedas: currencyChoices(),
    monedasInactivas: currencies.where({ habilitado: false }).map(({ codigo }) => codigo),
  })

  // Turns the request into the fields to store, for a new document or, when one is passed, for its
  // update. It writes nothing itself and throws on invalid input, so callers run it before they
  // touch a record.
  const sent = (document?: Saved<Document>) => {
    const { items, ...values } = validate(
      {
        titulo: [required, max(255)],
        crm_deal_id: [modulo === 'presupuestos' ? required : optional, idOf(deals)],
        crm_empresa_id: [modulo === 'proformas' ? required : optional, idOf(companies)],
        ...(modulo === 'proformas' && { presupuesto_id: [optional, integer] as const }),
        moneda: [required, max(10), usableCurrency],
        fecha_emision: [required, date, nearDay],
        dias_validez: [optional, integer, min(0), max(3650)],
        descuento_global_porcentaje: share,
        impuesto_porcentaje: share,
        descripcion: [optional, max(5000)],
        condiciones_comerciales: [optional, max(5000)],
        observaciones: [optional, max(5000)],
        // What follows from the date or from an invoice is shown as a state, but nobody chooses it.
        estado: [optional, oneOf(...states, 'vencido')],
        'items.*.id': [optional, integer],
        'items.*.producto_id': [optional, integer],
        'items.*.codigo': [optional, max(50)],
        'items.*.descripcion': [required, max(1000)],
        'items.*.cantidad': [required, amount],
        'items.*.unidad_medida': [optional, max(20)],
        'items.*.precio_unitario': [required, amount],
        'items.*.descuento_porcentaje': share,
        'items.*.impuesto_adicional_porcentaje': share,
        'items.*.notas': [optional, max(1000)],
      },
      {
        labels: {
          titulo: 'título',
          crm_deal_id: 'negocio',
          crm_empresa_id: 'empresa',
          dias_validez: 'validez',
          'items.*.descripcion': 'descripción',
          'items.*.precio_unitario': 'precio',
        },
        record: document,
      },
    )
    // The rules for 'items.*' speak about single lines, so a missing or empty list has to be
    // caught separately.
    if (!items?.length) throw invalid({ items: 'El documento necesita al menos un ítem.' })
    // Lines are numbered anew by position: if the second of three is removed, the remaining ones
    // become 1 and 2.
    const lines = items.map((line, index) => ({
      id: index + 1,
      // One that was deleted since leaves its line as it is written.
      producto_id: products.find(line.producto_id)?.id ?? null,
      codigo: line.codigo ?? '',
      descripcion: line.descripcion,
      cantidad: line.cantidad,
      unidad_medida: line.unidad_medida ?? '',
      precio_unitario: line.precio_unitario,
      descuento_porcentaje: line.descuento_porcentaje ?? 0,
      impuesto_adicional_porcentaje: line.impuesto_adicional_porcentaje ?? 0,
      notas: line.notas ?? '',
    }))
    // An expired budget comes back from its form as 'vencido'; it keeps the state it had, such as
    // 'enviado'. Without a document nothing is left, and the fallback below makes it a draft.
    const estado = values.estado === 'vencido' ? document?.estado : values.estado
    // A draft is for whom its deal is for by now; what was sent stays with whom it was sent to.
    const isKept =
      document &&
      ![document.estado, estado].includes('borrador') &&
      document.crm_deal_id === values.crm_deal_id
    // Order matters: the derived fields come after the values and replace them. The totals are
    // worked out from the cleaned lines, the same ones that are stored.
    return {
      ...values,
      ...(modulo === 'presupuestos' && { crm_empresa_id: isKept ? document.crm_empresa_id : null }),
      ...(modulo === 'proformas' && { presupuesto_id: budgets.find(values.presupuesto_id)?.id ?? null }),
      fecha_emision: values.fecha_emision.slice(0, 10),
      fecha_vencimiento: expiryDate(values.fecha_emision, values.dias_validez ?? ''),
      estado: estado ?? 'borrador',
      items: lines,
      ...budgetTotals({ ...values, items: lines }),
    }
  }

  // Goes on from the highest number ever given, not from the count, so gaps are never filled.
  const nextNumber = () => {
    // Both kinds leave their deleted numbers in this collection, hence the filter by prefix.
    const spent = spentNumbers.where(({ numero }) => numero.startsWith(prefix))
    const highest = [...records.all(), ...spent].reduce(
      (most, { numero }) => Math.max(most, Number(numero.slice(4)) || 0),
      0,
    )
    // After PRE-0205 comes PRE-0206. Without documents it starts at 0001, and past 9999 the number
    // simply grows a digit. Text that is no number counts as 0 above.
    return `${prefix}-${String(highest + 1).padStart(4, '0')}`
  }

  // The module is stored with the id because a budget and a proforma can share an id; the history
  // on the show page filters by both.
  const note = (
    user: StaffUser,
    id: number,
    accion: 'aprobado' | 'rechazado' | 'reabierto',
    text?: string | null,
  ) => decisions.create({ modulo, registro_id: id, accion, comentario: text, user_id: user.id })

  // Stores the decision, its entry in the history and the notice to the author in one transaction,
  // so that none of them stands without the others. Callers run requireDecision first; nothing is
  // checked here.
  const decide = (
    user: StaffUser,
    document: Saved<Document>,
    estado: 'aprobado' | 'rechazado',
    text?: string | null,
  ) =>
    transaction(() => {
      const { id, numero, titulo, creador_id } = records.update(document.id, { estado_aprobacion: estado })
      note(user, id, estado, text)
      // A rejection tells its reason, an approval the title of the document. The comment on an
      // approval is thus found in the history but not in this message.
      const mensaje = `${numero}: ${(estado === 'rechazado' && text) || titulo}`
      tellAuthor(
        user,
        [subject, ending],
        { creador_id, estado },
        { mensaje, url: `/finanzas/${modulo}/${id}` },
      )
    })

  // Only a pending document can be decided, so a second approver who comes late is refused instead
  // of overwriting the first decision.
  const requireDecision = (document: Document, user: StaffUser) => {
    if (!permissionsOf(user).includes(MAY.approveBudgets))
      throw refused('No puedes aprobar estos documentos.')
    if (document.estado_aprobacion !== 'pendiente') throw refused('Ya no está pendiente de aprobación.')
  }

  return [
    get(`${name}.index`, { permission }, () => {
      // The state filter compares what is shown, not what is stored: 'vencido' finds expired
      // budgets, and 'enviado' leaves them out.
      const rows = filtered(records.all(), {
        search: ['numero', 'titulo', document => companies.find(offeredTo(document))?.nombre_empresa],
        filters: ['estado_aprobacion', { estado: (document, state) => stateOf(document, kind) === state }],
        sort: '-fecha_emision',
      })
      return page(screens.index, {
        [modulo]: rows.map(row => {
          // The list goes out without the lines of each document.
          const { items: _, ...rest } = shown(row)
          return rest
        }),
        filters: sentFilters(),
      })
    }),

    get(`${name}.create`, write, ({ query }) =>
      page(screens.create, {
        ...formProps(),
        deal_id: deals.find(query.deal_id as string)?.id ?? null,
        ...(modulo === 'proformas' && { presupuesto: acceptedBudget(query.presupuesto) }),
      }),
    ),

    post(`${name}.store`, write, ({ user }) => {
      // The fixed fields follow the spread on purpose: whatever state the form sent, a new
      // document starts as a draft awaiting approval.
      const document = records.create({
        ...sent(),
        numero: nextNumber(),
        estado: 'borrador',
        estado_aprobacion: 'pendiente',
        creador_id: user.id,
      })
      return redirect(`${name}.show`, { [param]: document.id }).with({
        success: `${subject} ${document.numero} cread${ending}`,
      })
    }),

    get(`${name}.show`, { permission }, ({ params, user }) => {
      const document = asked(params[param])
      // The two flags below tell the page what to offer. Converting takes the right to write
      // invoices, not the one for budgets.
      const manages = permissionsOf(user)
      return page(screens.show, {
        documento: shown(document),
        historial: decisions
          .where({ modulo, registro_id: document.id })
          .reverse()
          .map(({ user_id, ...decision }) => ({ ...decision, usuario: personName(user_id) })),
        canApprove: document.estado_aprobacion === 'pendiente' && manages.includes(MAY.approveBudgets),
        canConvert:
          modulo === 'proformas' &&
          document.estado_aprobacion === 'aprobado' &&
          !isConverted(document) &&
          manages.includes(MAY.writeInvoices),
      })
    }),

    get(`${name}.edit`, write, ({ params }) => {
      const document = asked(params[param])
      requireOpen(document)
      return page(screens.edit, { documento: shown(document), ...formProps(document) })
    }),

    put(`${name}.update`, write, ({ params, user }) => {
      const document = asked(params[param])
      requireOpen(document)
      const values = sent(document)
      // Yields undefined when nothing relevant changed, otherwise a text that goes into the
      // history. The company is compared through offeredTo, so a change of deal that leads to
      // another customer counts too.
      const changed = changedSince({
        total: values.total !== document.total || values.moneda !== document.moneda,
        cliente: offeredTo({ ...document, ...values } as Document) !== offeredTo(document),
        líneas: !isSameSale(document.items, values.items),
      })
      // One that was turned down is put before its approvers by its next correction.
      const asksAgain =
        document.estado_aprobacion === 'rechazado' ||
        (changed !== undefined && document.estado_aprobacion !== 'pendiente')
      // What its customer has read or answered was another offer.
      const isSentAnew =
        changed !== undefined && document.estado !== 'borrador' && values.estado === document.estado
      // If an approved budget in state 'enviado' gets a new price, it becomes pending and a draft
      // at once. A state chosen by hand in the same form is kept, as isSentAnew needs both states
      // to be equal.
      transaction(() => {
        records.update(document.id, {
          ...(values as Partial<Document>),
          ...(asksAgain && { estado_aprobacion: 'pendiente' }),
          ...(isSentAnew && { estado: 'borrador' }),
        })
        // A rejected document can be saved without a relevant change, hence the fallback text. One
        // that is still pending gets no further entry.
        if (asksAgain) note(user, document.id, 'reabierto', changed ?? 'El documento cambió')
      })
      // Both parts together read "Presupuesto actualizado: vuelve a aprobación y hay que enviarlo
      // de nuevo al cliente."
      const next = [
        asksAgain && 'vuelve a aprobación',
        isSentAnew && `hay que enviarl${ending} de nuevo al cliente`,
      ].filter(Boolean)
      return redirect(`${name}.show`, { [param]: document.id }).with({
        success: `${subject} actualizad${ending}${next.length > 0 ? `: ${next.join(' y ')}.` : ''}`,
      })
    }),

    put(`${name}.estado`, { ...write, path: `/finanzas/${modulo}/{${param}}/estado` }, ({ params }) => {
      const document = asked(params[param])
      requireOpen(document)
      // What a customer got or answered is what stood on the page.
      requireRead(document)
      // Unlike the full form, this does not accept 'vencido', since there is no form value to
      // carry back.
      const { estado } = validate({ estado: [required, oneOf(...states)] }, { record: document })
      records.update(document.id, { estado })
      return back().with({ success: `${subject} ${document.numero} actualizad${ending}` })
    }),

    del(`${name}.destroy`, write, ({ params }) => {
      const document = asked(params[param])
      requireOpen(document)
      records.remove(document.id)
      // Without this, deleting the document with the highest number would hand that number to the
      // next one.
      spentNumbers.create({ numero: document.numero })
      return backToList(`${name}.index`).with({ success: `${subject} ${document.numero} eliminad${ending}` })
    }),

    post(`${name}.duplicar`, { ...on('duplicar'), ...write }, ({ params, user }) => {
      // The id and the creation time are dropped so that the copy gets its own. A converted
      // document may be copied as well: requireOpen is not called, and the copy starts unconverted
      // and without an invoice.
      const { id: _, created_at: __, ...document } = asked(params[param])
      const fecha_emision = today()
      // The validity in days is kept but counted from today, so a copy of an expired offer of 30
      // days is open for 30 days again.
      const copy = records.create({
        ...document,
        // A copy is offered anew; what the first one was made of is billed by that one.
        ...(modulo === 'presupuestos' ? { crm_empresa_id: null } : { presupuesto_id: null }),
        numero: nextNumber(),
        fecha_emision,
        fecha_vencimiento: expiryDate(fecha_emision, document.dias_validez ?? ''),
        estado: 'borrador',
        estado_aprobacion: 'pendiente',
        convertido: false,
        factura_id: null,
        creador_id: user.id,
      })
      return redirect(`${name}.show`, { [param]: copy.id }).with({
        success: `${subject} duplicad${ending} como ${copy.numero}`,
      })
    }),

    post(`${name}.aprobar`, on('aprobar'), ({ params, user }) => {
      const document = asked(params[param])
      requireDecision(document, user)
      // The approval is meant for the version the approver had open, so this stands before the
      // decision.
      requireRead(document)
      const { comentario } = validate({ comentario: [optional, max(1000)] })
      decide(user, document, 'aprobado', comentario)
      return redirect(`${name}.show`, { [param]: document.id }).with({
        success: `${subject} aprobad${ending}`,
      })
    }),

    post(`${name}.rechazar`, on('rechazar'), ({ params, user }) => {
      const document = asked(params[param])
      requireDecision(document, user)
      requireRead(document)
      // A reason is required here, while approving takes an optional comment: it is what the
      // author reads in the notice.
      const { motivo } = validate({ motivo: [required, max(1000)] })
      decide(user, document, 'rechazado', motivo)
      return redirect(`${name}.show`, { [param]: document.id }).with({
        success: `${subject} rechazad${ending}`,
      })
    }),
  ]
}

export default [...routesOf(BUDGETS), ...routesOf(PROFORMAS)]
