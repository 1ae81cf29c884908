/*
 * Serves the web routes of expenses: two lists, the form, the detail page, files, approval,
 * rejection and payment. A route on one expense loads it with askedExpense, tests its state and
 * what the user may do, validates the input, and then writes. Where a handler has to await
 * uploads, it loads and tests the expense a second time, because the first answer may be out of
 * date by then. Decisions, edits and payments write the expense together with its approval
 * history, and where needed its purchase order, inside one transaction.
 */
import type { CampoAdicional } from '@/finance/model/categories'
import { fieldLabel } from '@/finance/model/categories'
import type { Gasto } from '@/finance/model/expenses'
import { supplierName } from '@/finance/model/suppliers'
import { today } from '../../core/days'
import { requireRead } from '../../core/headers/edits'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { notFound, refused } from '../../core/refusals'
import { back, backToList, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf, personName, type StaffUser, users } from '../../core/staff'
import { removePrivate } from '../../core/storage'
import { transaction } from '../../core/transaction'
import { privateFile } from '../../core/uploads'
import { file, max, optional, required, validate } from '../../core/validation'
import { isUndecided } from '../approvals/approvals'
import { ratedCurrencies } from '../invoices/invoices'
import { changeOrder, orderFor } from '../orders/orders'
import { MAY } from '../permissions'
import {
  costCentres,
  expenseAccounts,
  expenseCategories,
  expenseKinds,
  expenseNames,
  expenses,
  purchaseOrders,
  suppliers,
} from '../records'
import { FILES, KILOBYTES, sentExpense } from './input'
import {
  askedExpense,
  cancelledOrder,
  expenseApprovals,
  expenseName,
  flagsOf,
  keepFiles,
  numbered,
  reasonToAsk,
  type StoredExpense,
  shownExpense,
  shownFiles,
  staleEntries,
  subjectOf,
  tellAuthor,
  tellNext,
} from './records'

/**
 * These permissions open the route, not a particular expense: each handler that uses them still
 * passes the user to askedExpense, and those that change something make further checks.
 */
const SEE = [MAY.seeExpenses, MAY.writeExpenses, MAY.seeOwnExpenses]
/**
 * Spells out the path where the last segment is a Spanish word or a nested file: on('aprobar')
 * gives /finanzas/gastos/{gasto}/aprobar.
 */
const on = (name: string) => ({ path: `/finanzas/gastos/{gasto}/${name}`, permission: SEE })

const VOUCHERS = ['Factura A', 'Factura B', 'Factura C', 'Factura M', 'Ticket']
const OTHERS = ['Nota de Crédito', 'Nota de Débito', 'Recibo']
/**
 * The stored value is the text people read, so rewording an entry above also changes what gets
 * saved from then on.
 */
const choices = (values: string[]) => values.map(value => ({ value, label: value }))

/**
 * MAY.seeExpenses alone decides this. Somebody who has MAY.writeExpenses without it is sent to
 * their own purchases, although the general list accepts that permission too.
 */
const listOf = (user: StaffUser) => {
  const seesAll = permissionsOf(user).includes(MAY.seeExpenses)
  return { route: seesAll ? 'finanzas.gastos.index' : 'finanzas.gastos.mis-compras', seesAll }
}
/**
 * Must stay in step with the route names in listOf: this is the path the pages link to, while
 * deletion goes back by route name.
 */
const wayBack = (user: StaffUser) =>
  listOf(user).seesAll ? '/finanzas/gastos' : '/finanzas/gastos/mis-compras'

/**
 * Inactive categories are included here, unlike in the form, so a list can still be filtered by a
 * category that older expenses use.
 */
const categoryChoices = () => expenseCategories.all().map(({ id, nombre }) => ({ id, nombre }))

/**
 * For a new expense there is no id to compare with, so inactive categories, cost centres and
 * suppliers drop out of the choices.
 */
const formProps = (user: StaffUser, expense?: Gasto) => ({
  // What an old expense has stays among its choices.
  categorias: expenseCategories.where(({ activa, id }) => activa || id === expense?.categoria_id),
  usuarios: users
    .where({ estado_usuario: 'Activo' })
    .map(({ id, nombre, apellido }) => ({ id, nombre, apellido })),
  centrosCosto: costCentres
    .where(({ activo, id }) => activo || id === expense?.centro_costo_id)
    .map(({ id, codigo, nombre }) => ({ id, codigo, nombre })),
  nombresGasto: expenseNames.all(),
  tiposGasto: expenseKinds.all(),
  cuentasGasto: expenseAccounts.all(),
  proveedores: suppliers
    .where(({ activo, id }) => activo || id === expense?.proveedor_id)
    .map(supplier => ({ id: supplier.id, nombre_display: supplierName(supplier), rut: supplier.rut })),
  monedas: ratedCurrencies(),
  tiposComprobanteAfip: choices(VOUCHERS),
  tiposDocumentoAfip: choices(OTHERS),
  volver: wayBack(user),
})

/** Values as people read them: names in place of ids. */
function dynamicFields({ categoria_id, datos_adicionales }: Gasto) {
  // A select_user field stores an id, possibly as text, hence the Number; an id without a person
  // shows as empty text. Types not named here pass through unchanged.
  const shown = ({ tipo }: CampoAdicional, value: unknown) => {
    if (tipo === 'boolean') return value ? 'Sí' : 'No'
    if (tipo === 'select_user') return personName(Number(value)) ?? ''
    return value
  }
  // Missing, null and empty text are left out, but false and 0 are kept: an unticked boolean
  // appears as "No". A category that cannot be found gives no fields at all.
  return (expenseCategories.find(categoria_id)?.campos_adicionales ?? [])
    .filter(({ nombre }) => (datos_adicionales[nombre] ?? '') !== '')
    .map(field => ({
      nombre: field.nombre,
      etiqueta: fieldLabel(field),
      valor: shown(field, datos_adicionales[field.nombre]),
      valor_raw: datos_adicionales[field.nombre],
      campos: field.campos ?? null,
    }))
}

/**
 * Shared by edit, update and both deletions. It throws instead of returning an answer, so it must
 * run before the first write.
 */
function requireOpen(expense: StoredExpense, user: StaffUser) {
  // Payment is tested first so that a paid expense gets that explanation, whatever the user's
  // permissions are.
  if (expense.estado_pago !== 'pendiente') throw refused('El gasto ya está pagado y no se puede cambiar.')
  if (!flagsOf(expense, user).canEdit)
    throw refused('El gasto ya está aprobado: pide el cambio a quien lleva los gastos.')
}

/** What a rejection leaves to do where the order of an earlier approval has gone out. */
function heldBySupplier({ id }: StoredExpense): string | undefined {
  // Call this before the order is changed: once the rejection has turned "enviada" into
  // "cancelada", neither case below matches and the warning is lost.
  const order = purchaseOrders.first({ gasto_id: id })
  // With || an empty supplier name falls back to the general wording too, which ?? would let
  // through.
  const supplier = order?.proveedor_nombre || 'su proveedor'
  if (order?.estado === 'enviada')
    return `La orden ${order.numero_oc} queda cancelada: avísale a ${supplier}, que ya la tiene.`
  if (order?.estado === 'recibida')
    return `La orden ${order.numero_oc} ya se recibió y sigue así: acuerda con ${supplier} qué pasa con ella.`
  // No order, or one in another state such as "emitida", needs no warning.
  return undefined
}

/**
 * Newest first, and on the same day the higher id first: of 7 and 9, 9 comes first. The id makes
 * the order fixed, which the previous and next links rely on.
 */
const byDay = (a: StoredExpense, b: StoredExpense) => b.fecha.localeCompare(a.fecha) || b.id - a.id

/**
 * Asks for the user's test once and returns a function for many expenses. Decided expenses are
 * turned away before a subject is built for them.
 */
function waitingFor(user: StaffUser): (expense: Gasto) => boolean {
  const isWaiting = expenseApprovals.waitingFor(user)
  return expense => isUndecided(expense.estado) && isWaiting(subjectOf(expense))
}

/**
 * Both lists search the same things: the expense's name, its payment invoice number and the
 * supplier's two names.
 */
const SEARCH = [
  expenseName,
  'numero_factura_pago' as const,
  ({ proveedor_id }: StoredExpense) => {
    // Without a supplier this yields undefined, and a missing nombre_fantasia becomes empty text
    // so that "null" never becomes searchable.
    const supplier = suppliers.find(proveedor_id)
    return supplier && `${supplier.razon_social} ${supplier.nombre_fantasia ?? ''}`
  },
]

export default [
  get('finanzas.gastos.index', { permission: [MAY.seeExpenses, MAY.writeExpenses] }, ({ user }) => {
    // One test serves both the por_aprobar filter and the counter. The counter runs over all
    // expenses, so it does not shrink when other filters are applied.
    const waits = waitingFor(user)
    const rows = filtered(expenses.all(), {
      search: SEARCH,
      filters: ['estado', 'estado_pago', 'categoria_id', { por_aprobar: waits }],
      sort: '-fecha',
      sortable: { nombre_item: expenseName },
    })
    // Paging comes before shownExpense, so that the lookups for display are made for the rows of
    // this page and not for the whole result.
    const { data, meta } = paginated(rows)
    return page('finance/expenses/ExpensesIndex', {
      gastos: { data: data.map(expense => shownExpense(expense, user)), meta },
      filters: sentFilters(),
      categorias: categoryChoices(),
      canCreate: permissionsOf(user).includes(MAY.writeExpenses),
      por_aprobar: expenses.count(waits),
    })
  }),

  get('finanzas.gastos.mis-compras', { permission: MAY.seeOwnExpenses }, ({ user }) => {
    // Narrowing to the user's own expenses happens before the filters, so no search or filter can
    // bring in somebody else's. This list is sent whole, without pages.
    const rows = filtered(expenses.where({ creador_id: user.id }), {
      search: SEARCH,
      filters: ['categoria_id'],
      sort: '-fecha',
      sortable: { nombre_item: expenseName },
    })
    return page('finance/expenses/MisCompras', {
      gastos: rows.map(expense => shownExpense(expense, user)),
      filters: sentFilters(),
      categorias: categoryChoices(),
    })
  }),

  get('finanzas.gastos.create', { permission: [MAY.writeExpenses, MAY.seeOwnExpenses] }, ({ user }) =>
    page('finance/expenses/ExpenseCreate', formProps(user)),
  ),

  post('finanzas.gastos.store', { permission: [MAY.writeExpenses, MAY.seeOwnExpenses] }, async ({ user }) => {
    // Validation comes before keepFiles, so a form that is refused leaves no stored files behind.
    const { values, files } = sentExpense()
    const media = numbered(await keepFiles(files))
    // The fixed fields follow the spread and therefore win over anything of the same name in
    // values. The author is the signed-in user, not something the form says.
    const expense = expenses.create({
      ...values,
      media,
      facturas_pago: [],
      estado: 'pendiente',
      estado_pago: 'pendiente',
      creador_id: user.id,
    })
    tellNext(user, expense)
    return redirect('finanzas.gastos.show', { gasto: expense.id }).with({
      success: 'Gasto creado exitosamente',
    })
  }),

  get('finanzas.gastos.show', { permission: SEE }, ({ params, user }) => {
    const expense = askedExpense(params.gasto, user)
    const { seesAll } = listOf(user)
    // Neighbours come from the same set of expenses the user's list draws on, without its filters.
    // As it runs newest first, gastoAnterior is the newer one and gastoSiguiente the older.
    const all = (seesAll ? expenses.all() : expenses.where({ creador_id: user.id })).toSorted(byDay)
    // The search for the next expense to decide starts after this place and then wraps round: at
    // place 2 of five it tries 3, 4, 0, 1. If this expense is not in the set, place is -1 and the
    // whole set is tried in order.
    const place = all.findIndex(({ id }) => id === expense.id)
    // The test on place matters when it is -1: place + 1 would be 0 and offer the first expense as
    // a neighbour. At either end all[at] is undefined, which gives null.
    const beside = (at: number) => (place >= 0 && all[at] ? { id: all[at].id } : null)
    // Whoever has decided goes on with what waits for them.
    const awaiting =
      expenseApprovals.hasActed(user, expense.id) &&
      [...all.slice(place + 1), ...all.slice(0, Math.max(0, place))].find(waitingFor(user))
    // The page wants plain text where shownExpense gives objects, so the cost centre and supplier
    // are overwritten after the spread below.
    const shown = shownExpense(expense, user)
    return page('finance/expenses/ExpenseShow', {
      gasto: {
        ...shown,
        nombre_gasto: expenseNames.find(expense.nombre_gasto_id)?.nombre ?? null,
        centro_costo: shown.centro_costo && `${shown.centro_costo.codigo} · ${shown.centro_costo.nombre}`,
        proveedor: shown.proveedor?.nombre_display ?? null,
        tipo_gasto: expenseKinds.find(expense.tipo_gasto_id)?.nombre ?? null,
        cuenta_gasto: expenseAccounts.find(expense.cuenta_gasto_id)?.nombre ?? null,
        creador: personName(expense.creador_id),
      },
      camposDinamicos: dynamicFields(expense),
      evidencias: shownFiles(expense.id, expense.media),
      facturasPago: shownFiles(expense.id, expense.facturas_pago),
      historial: expenseApprovals.history(expense.id),
      turno: expenseApprovals.turnOf(subjectOf(expense)),
      ...flagsOf(expense, user),
      gastoAnterior: beside(place - 1),
      gastoSiguiente: awaiting ? { id: awaiting.id } : beside(place + 1),
      volver: wayBack(user),
    })
  }),

  get('finanzas.gastos.archivo', on('archivos/{archivo}'), ({ params, user }) => {
    const { media, facturas_pago } = askedExpense(params.gasto, user)
    // The id is looked up among this expense's own files, so the id of a file elsewhere is not
    // found. A parameter that is no number becomes NaN and matches nothing.
    const found = [...media, ...facturas_pago].find(({ id }) => id === Number(params.archivo))
    if (!found?.path) throw notFound()
    return privateFile(found.path, found.name)
  }),

  get('finanzas.gastos.edit', { permission: SEE }, ({ params, user }) => {
    const expense = askedExpense(params.gasto, user)
    requireOpen(expense, user)
    return page('finance/expenses/ExpenseEdit', {
      gasto: { ...expense, media: shownFiles(expense.id, expense.media) },
      ...formProps(user, expense),
    })
  }),

  put('finanzas.gastos.update', { permission: SEE }, async ({ params, user }) => {
    // Loading and checking stay together because both are needed twice, before and after the
    // upload.
    const open = () => {
      const expense = askedExpense(params.gasto, user)
      requireOpen(expense, user)
      return expense
    }
    // Arguments are evaluated first: the expense is checked, then the form, and after that the
    // files are stored. A refusal at either step stores nothing.
    const kept = await keepFiles(sentExpense(open()).files)
    // Somebody may have decided, paid or added files meanwhile.
    const expense = open()
    // The form is read again against the fresh record, so fields it leaves alone take their
    // current value and not the one from before the upload.
    const { values } = sentExpense(expense)
    // New files are added to the list as it is now; using the earlier copy would drop files that
    // somebody else added during the wait.
    const media = [...expense.media, ...numbered(kept, expense)]
    const changed = { ...expense, ...values } as Gasto
    // Both comparisons need the old record beside the new one, so they are made before the update.
    const reason = reasonToAsk(expense, changed)
    const warning = staleEntries(expense, changed)
    transaction(() => {
      // Without a reason the state is not mentioned and an approved expense stays approved. With
      // one it returns to "pendiente" in the same transaction that reopens its approval.
      const next = expenses.update(expense.id, {
        ...(values as Partial<Gasto>),
        media,
        ...(reason && { estado: 'pendiente' }),
      })
      if (reason) {
        expenseApprovals.reopen(user, expense.id, reason)
        tellNext(user, next)
      }
      // Until it is approved again, its order stands as it was approved before.
      if (next.estado === 'aprobado') orderFor(next, user.id)
    })
    return redirect('finanzas.gastos.show', { gasto: expense.id }).with({
      success: reason ? 'Gasto actualizado: vuelve a aprobación.' : 'Gasto actualizado exitosamente',
      ...(warning && { warning }),
    })
  }),

  del('finanzas.gastos.destroy', { permission: SEE }, ({ params, user }) => {
    const expense = askedExpense(params.gasto, user)
    requireOpen(expense, user)
    // An order in any state, even cancelled, keeps the expense from being deleted, since the order
    // refers to it through gasto_id.
    const order = purchaseOrders.first({ gasto_id: expense.id })
    if (order) throw refused(`El gasto tiene la orden ${order.numero_oc} y se queda.`)
    for (const { path } of expense.media) if (path) removePrivate(path)
    expenses.remove(expense.id)
    return backToList(listOf(user).route).with({ success: 'Gasto eliminado exitosamente' })
  }),

  del('finanzas.gastos.media.destroy', on('media/{media}'), ({ params, user }) => {
    const expense = askedExpense(params.gasto, user)
    requireOpen(expense, user)
    const gone = expense.media.find(({ id }) => id === Number(params.media))
    if (!gone) throw notFound()
    // The record lets go of the file before the file itself is removed, so a failed removal cannot
    // leave the expense listing a file that is gone. Comparing by identity works because gone
    // comes from this same array.
    expenses.update(expense.id, { media: expense.media.filter(file => file !== gone) })
    if (gone.path) removePrivate(gone.path)
    return back().with({ success: 'Archivo eliminado' })
  }),

  post('finanzas.gastos.aprobar', on('aprobar'), ({ params, user }) => {
    const expense = askedExpense(params.gasto, user)
    requireRead(expense)
    const { comentario } = validate({ comentario: [optional, max(1000)] })
    const estado = transaction(() => {
      // Returns the state after this approval: "aprobado" when no level remains, otherwise one
      // that leaves the expense waiting for the next.
      const estado = expenseApprovals.approve(user, subjectOf(expense), comentario)
      const next = expenses.update(expense.id, { estado })
      if (estado === 'aprobado') {
        // An order that an earlier rejection cancelled is issued again first, and then orderFor
        // runs with the updated expense.
        changeOrder(expense.id, 'cancelada', 'emitida')
        orderFor(next, user.id)
        tellAuthor(user, next)
      } else tellNext(user, next)
      // The state is handed out of the transaction because the message below depends on it.
      return estado
    })
    return back().with({
      success: estado === 'aprobado' ? 'Gasto aprobado correctamente' : 'Aprobado: sigue el próximo nivel',
    })
  }),

  post('finanzas.gastos.rechazar', on('rechazar'), ({ params, user }) => {
    const expense = askedExpense(params.gasto, user)
    requireRead(expense)
    const { motivo } = validate({ motivo: [required, max(1000)] })
    // Read ahead of the transaction, which changes the order states this warning is based on.
    const warning = heldBySupplier(expense)
    transaction(() => {
      const estado = expenseApprovals.reject(user, subjectOf(expense), motivo)
      tellAuthor(user, expenses.update(expense.id, { estado }), motivo)
      // It was made by an approval before that, and may be with the supplier already.
      changeOrder(expense.id, 'emitida', 'cancelada')
      // Each call moves an order out of one given state, so two are needed. An order already
      // "recibida" matches neither and stays as it is.
      changeOrder(expense.id, 'enviada', 'cancelada')
    })
    return back().with({ success: 'Gasto rechazado', ...(warning && { warning }) })
  }),

  post('finanzas.gastos.marcar-pagado', on('marcar-pagado'), async ({ params, user }) => {
    // The state of the expense and of its order is tested before the user's right to pay, so the
    // refusal names the real obstacle first.
    const payableNow = () => {
      const expense = askedExpense(params.gasto, user)
      if (expense.estado_pago === 'pagado') throw refused('El gasto ya está pagado.')
      if (expense.estado !== 'aprobado') throw refused('Solo se pagan gastos aprobados.')
      const cancelled = cancelledOrder(expense)
      if (cancelled)
        throw refused(
          `La orden ${cancelled.numero_oc} está cancelada: vuelve a emitirla para pagar el gasto.`,
        )
      if (!flagsOf(expense, user).canMarkPaid) throw refused('Registrar pagos le corresponde a otra persona.')
      return expense
    }
    requireRead(payableNow())
    const { numero_factura_pago, factura } = validate(
      { numero_factura_pago: [required, max(100)], factura: [required, file, FILES, max(KILOBYTES)] },
      { labels: { numero_factura_pago: 'número de factura' } },
    )
    const kept = await keepFiles([factura])
    // Of two payments sent at once, the one that gets here second finds the expense already
    // "pagado" and is refused.
    const expense = payableNow()
    transaction(() => {
      // The number, the file, the state and the date are written in one update, so no expense is
      // marked paid here without its invoice. The date is the day of registering.
      expenses.update(expense.id, {
        numero_factura_pago,
        facturas_pago: [...expense.facturas_pago, ...numbered(kept, expense)],
        estado_pago: 'pagado',
        fecha_pago: today(),
      })
      expenseApprovals.note(user, expense.id, 'pagado', `Factura ${numero_factura_pago}`)
    })
    return back().with({ success: 'Gasto marcado como pagado' })
  }),
]
