import type { Invoice, PagoFactura, Tributo } from '@/finance/model/invoices'
import { collectionState, paymentMethods } from '@/finance/model/invoices'
import { round, sum } from '@/lib/amounts'
import { countries } from '../../accounts/geography/records'
import { today } from '../../core/days'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { invalid, notFound, refused } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { removePrivate } from '../../core/storage'
import { transaction } from '../../core/transaction'
import { privateFile } from '../../core/uploads'
import { date, integer, max, min, number, oneOf, optional, required, validate } from '../../core/validation'
import { companies, currencies, deals } from '../../crm/records'
import { MAY } from '../permissions'
import { fiscalSettings, invoices, notes } from '../records'
import { sentInvoice } from './input'
import {
  asksAgain,
  flagsOf,
  homeCurrency,
  invoiceApprovals,
  isIssued,
  isSettled,
  leftToCollect,
  localTotal,
  received,
  type StoredInvoice,
  settled,
  shownInvoice,
  subjectOf,
} from './records'
import { taxProviderOf } from './taxDocuments'

const see = { permission: MAY.seeInvoices }
const writing = { permission: MAY.writeInvoices }
const on = (name: string, permission: string = MAY.seeInvoices) => ({
  path: `/finanzas/facturaciones/{facturacion}/${name}`,
  permission,
})

export const currencyChoices = () =>
  currencies.all().map(({ codigo, nombre, simbolo }) => ({ codigo, nombre, simbolo: simbolo ?? '$' }))

const RATES = [
  { value: '3', label: '0%' },
  { value: '4', label: '10,5%' },
  { value: '5', label: '21%' },
  { value: '6', label: '27%' },
]
const OPERATIONS = [
  { value: 'X', label: 'Exportación' },
  { value: 'E', label: 'Operación exenta' },
  { value: 'N', label: 'No gravado' },
]

export const fiscalConfigs = () => fiscalSettings.all()

const formProps = () => ({
  empresasCrm: companies.where(({ habilitado }) => habilitado !== false),
  configuracionesFiscales: fiscalConfigs(),
  paisesList: countries.all().map(({ id, nombre_pais, abreviatura }) => ({ id, nombre_pais, abreviatura })),
  alicuotasIvaAfip: RATES,
  codigosOperacionAfip: OPERATIONS,
  monedas: currencyChoices(),
  negocios: deals.all().map(({ id, titulo, crm_empresa_id }) => ({ id, titulo, crm_empresa_id })),
})

const asked = (id: string | undefined) => invoices.findOrFail(id)

function requireOpen(invoice: StoredInvoice) {
  if (isIssued(invoice)) throw refused('La factura ya se emitió y no se puede cambiar.')
  if (isSettled(invoice)) throw refused('La factura ya tiene pagos: reviértelos antes de cambiarla.')
}

function requireMarking(invoice: StoredInvoice, user: StaffUser) {
  if (invoice.estado_aprobacion !== 'aprobado') throw refused('Solo se cobran facturas aprobadas.')
  if (!invoiceApprovals.mayMark(user, { pesos: localTotal(invoice) }))
    throw refused('Registrar cobros le corresponde a otra persona.')
}

/** A change after the approval, or after a rejection, puts the invoice before its approvers again. */
function change(invoice: StoredInvoice, user: StaffUser, values: Partial<Invoice>): boolean {
  const isAsked = asksAgain(invoice, { ...invoice, ...values })
  transaction(() => {
    invoices.update(invoice.id, { ...values, ...(isAsked && { estado_aprobacion: 'pendiente' }) })
    if (isAsked) invoiceApprovals.reopen(user, invoice.id)
  })
  return isAsked
}

const retentionRules = {
  'retenciones.*.nombre': [required, max(100)],
  'retenciones.*.monto': [required, number, min(0)],
  'retenciones.*.fecha_pago': [required, date],
} as const

function pay(
  invoice: StoredInvoice,
  user: StaffUser,
  sent: Omit<PagoFactura, 'monto_pago'> & { monto_pago?: number | null },
) {
  const kept = sent.retenciones
  const open = sum([leftToCollect(invoice), -sum(kept.map(({ monto }) => monto))])
  if (open < -0.005) throw invalid({ retenciones: 'Las retenciones son más que lo que falta cobrar.' })
  const amount = sent.tipo_pago === 'parcial' ? Number(sent.monto_pagado || 0) : open
  if (sent.tipo_pago === 'parcial' && !(amount > 0))
    throw invalid({ monto_pagado: 'Escribe cuánto se cobró.' })
  if (amount > open + 0.005) throw invalid({ monto_pagado: 'Es más que lo que falta cobrar.' })
  const { retenciones: _, ...payment } = sent
  const next = {
    ...invoice,
    pagos: [
      ...(invoice.pagos ?? []),
      {
        ...payment,
        monto_pago: payment.monto_pago ?? null,
        monto_pagado: round(amount, 2),
        id: Math.max(0, ...(invoice.pagos ?? []).map(({ id }) => id)) + 1,
        user_id: user.id,
      },
    ],
    retenciones: [...(invoice.retenciones ?? []), ...kept],
  }
  transaction(() => {
    invoices.update(invoice.id, { pagos: next.pagos, retenciones: next.retenciones, ...settled(next) })
    invoiceApprovals.note(user, invoice.id, 'cobrado', payment.comentario || null)
  })
}

export default [
  get('finanzas.facturaciones.index', see, ({ user }) => {
    const day = today()
    const rows = filtered(invoices.all(), {
      search: [
        'numero_factura',
        'contacto',
        'rut',
        ({ crm_empresa_id }) => companies.find(crm_empresa_id)?.nombre_empresa,
      ],
      filters: [
        'estado_aprobacion',
        'pais_id',
        {
          estado_cobro: (invoice, state) => collectionState(invoice, day) === state,
          fe_estado: ({ fe_estado }, state) => (fe_estado || 'pendiente') === state,
          fecha: ({ fecha_emision }, month) => fecha_emision.startsWith(month),
        },
      ],
      sort: '-fecha_emision',
      sortable: { estado_cobro: invoice => collectionState(invoice, day) },
    })
    const { data, meta } = paginated(rows)
    return page('finance/invoices/InvoicesIndex', {
      facturaciones: { data: data.map(invoice => shownInvoice(invoice, user)), meta },
      filters: sentFilters(),
      paises: fiscalConfigs().map(({ pais_id, pais_nombre }) => ({ id: pais_id, nombre_pais: pais_nombre })),
      monedas: currencyChoices(),
      canCreate: permissionsOf(user).includes(MAY.writeInvoices),
    })
  }),

  get('finanzas.facturaciones.create', writing, ({ query }) =>
    page('finance/invoices/InvoiceCreate', {
      ...formProps(),
      crm_deal_id: deals.find(query.deal_id as string)?.id ?? null,
    }),
  ),

  post('finanzas.facturaciones.store', writing, async ({ user }) => {
    const invoice = invoices.create({
      ...(await sentInvoice()),
      estado_aprobacion: 'pendiente',
      estado_cobro: 'pendiente',
      creador_id: user.id,
    })
    return redirect('finanzas.facturaciones.index').with({
      success: `Factura ${invoice.numero_factura} creada correctamente`,
    })
  }),

  get('finanzas.facturaciones.show', see, ({ params, user }) => {
    const invoice = asked(params.facturacion)
    const country = fiscalSettings.first({ pais_id: invoice.pais_id })
    const provider = taxProviderOf(country?.pais_codigo)
    const isApproved = invoice.estado_aprobacion === 'aprobado'
    const manages = permissionsOf(user).includes(MAY.writeInvoices)
    const own = notes.where({ factura_id: invoice.id })
    return page('finance/invoices/InvoiceShow', {
      facturacion: shownInvoice(invoice, user),
      ...flagsOf(invoice, user),
      notas: own.map(({ id, tipo, numero_documento, total, moneda }) => ({
        id,
        numero_documento,
        total,
        moneda,
        tipo_label: tipo === 'credito' ? 'Nota de Crédito' : 'Nota de Débito',
      })),
      historial: invoiceApprovals.history(invoice.id),
      archivo_url: invoice.archivo_pdf ? `/finanzas/facturaciones/${invoice.id}/archivo` : null,
      monedas: currencyChoices(),
      canCreateNotaCredito: manages && isApproved && isIssued(invoice),
      canCreateNotaDebito: manages && isApproved && isIssued(invoice),
      canEmitirFE: manages && isApproved && !isIssued(invoice),
      feSoportado: provider !== undefined,
      feProveedor: provider,
      tiposTributo: {},
      paisAbreviatura: country?.pais_codigo ?? null,
    })
  }),

  get('finanzas.facturaciones.archivo', on('archivo'), ({ params }) => {
    const { archivo_pdf, numero_factura } = asked(params.facturacion)
    if (!archivo_pdf) throw notFound()
    return privateFile(archivo_pdf, `factura_${numero_factura}.pdf`)
  }),

  get('finanzas.facturaciones.edit', writing, ({ params, user }) => {
    const invoice = asked(params.facturacion)
    if (isSettled(invoice))
      return redirect('finanzas.facturaciones.show', { facturacion: invoice.id }).with({
        error: 'La factura ya se emitió o tiene pagos: no se puede cambiar.',
      })
    return page('finance/invoices/InvoiceEdit', { facturacion: shownInvoice(invoice, user), ...formProps() })
  }),

  put('finanzas.facturaciones.update', writing, async ({ params, user }) => {
    const invoice = asked(params.facturacion)
    requireOpen(invoice)
    const values = await sentInvoice(invoice)
    if (values.archivo_pdf && invoice.archivo_pdf) removePrivate(invoice.archivo_pdf)
    const isAsked = change(invoice, user, values as Partial<Invoice>)
    return redirect('finanzas.facturaciones.show', { facturacion: invoice.id }).with({
      success: isAsked ? 'Factura actualizada: vuelve a aprobación.' : 'Factura actualizada correctamente',
    })
  }),

  del('finanzas.facturaciones.destroy', writing, ({ params }) => {
    const invoice = asked(params.facturacion)
    requireOpen(invoice)
    if (notes.first({ factura_id: invoice.id })) throw refused('La factura tiene notas y se queda.')
    if (invoice.archivo_pdf) removePrivate(invoice.archivo_pdf)
    invoices.remove(invoice.id)
    const origin = back()
    const isOwnPage = /\/facturaciones\/\d+/.test(origin.url)
    return (isOwnPage ? redirect('finanzas.facturaciones.index') : origin).with({
      success: `Factura ${invoice.numero_factura} eliminada`,
    })
  }),

  post('finanzas.facturaciones.aprobar', on('aprobar'), ({ params, user }) => {
    const invoice = asked(params.facturacion)
    const { comentario } = validate({ comentario: [optional, max(1000)] })
    transaction(() =>
      invoices.update(invoice.id, {
        estado_aprobacion: invoiceApprovals.approve(user, subjectOf(invoice), comentario),
      }),
    )
    return back().with({ success: 'Factura aprobada correctamente' })
  }),

  post('finanzas.facturaciones.rechazar', on('rechazar'), ({ params, user }) => {
    const invoice = asked(params.facturacion)
    const { motivo } = validate({ motivo: [required, max(1000)] })
    transaction(() =>
      invoices.update(invoice.id, {
        estado_aprobacion: invoiceApprovals.reject(user, subjectOf(invoice), motivo),
      }),
    )
    return back().with({ success: 'Factura rechazada' })
  }),

  post('finanzas.facturaciones.marcar-cobrado', on('marcar-cobrado'), ({ params, user }) => {
    const invoice = asked(params.facturacion)
    requireMarking(invoice, user)
    if (leftToCollect(invoice) <= 0) throw refused('La factura ya está cobrada.')
    pay(invoice, user, {
      comentario: '',
      fecha_pago: today(),
      tipo_pago: 'total',
      metodo_pago: '',
      monto_pagado: null,
      moneda_pago: invoice.moneda_local || homeCurrency(),
      retenciones: [],
    })
    return back().with({ success: 'Factura marcada como cobrada' })
  }),

  post('finanzas.facturaciones.registrar-pago', on('registrar-pago'), ({ params, user }) => {
    const invoice = asked(params.facturacion)
    requireMarking(invoice, user)
    if (leftToCollect(invoice) <= 0) throw refused('La factura ya está cobrada.')
    const sent = validate(
      {
        comentario: [optional, max(1000)],
        fecha_pago: [required, date],
        tipo_pago: [required, oneOf('total', 'parcial')],
        metodo_pago: [optional, oneOf(...paymentMethods.options.map(({ value }) => value))],
        monto_pagado: [optional, number],
        moneda_pago: [required, max(10)],
        monto_pago: [optional, number, min(0)],
        ...retentionRules,
      },
      { labels: { fecha_pago: 'fecha', moneda_pago: 'moneda' } },
    )
    pay(invoice, user, {
      ...sent,
      comentario: sent.comentario ?? '',
      metodo_pago: sent.metodo_pago ?? '',
      monto_pagado: sent.monto_pagado ?? null,
      retenciones: sent.retenciones ?? [],
    })
    return back().with({ success: 'Pago registrado correctamente' })
  }),

  post('finanzas.facturaciones.registrar-retenciones', on('registrar-retenciones'), ({ params, user }) => {
    const invoice = asked(params.facturacion)
    requireMarking(invoice, user)
    const { retenciones = [] } = validate(retentionRules)
    const kept = retenciones ?? []
    if (kept.length === 0) throw invalid({ retenciones: 'Escribe el monto de al menos una retención.' })
    const amount = sum(kept.map(({ monto }) => monto))
    if (amount > leftToCollect(invoice) + 0.005)
      throw invalid({ retenciones: 'Las retenciones son más que lo que falta cobrar.' })
    const next = { ...invoice, retenciones: [...(invoice.retenciones ?? []), ...kept] }
    transaction(() => {
      invoices.update(invoice.id, { retenciones: next.retenciones, ...settled(next) })
      invoiceApprovals.note(user, invoice.id, 'cobrado', kept.map(({ nombre }) => nombre).join(', '))
    })
    return back().with({ success: 'Retenciones registradas' })
  }),

  post('finanzas.facturaciones.revertir-pago', on('revertir-pago'), ({ params, user }) => {
    const invoice = asked(params.facturacion)
    requireMarking(invoice, user)
    const { motivo } = validate({ motivo: [required, max(1000)] })
    if (received(invoice) <= 0) throw refused('La factura no tiene pagos que revertir.')
    transaction(() => {
      invoices.update(invoice.id, {
        pagos: [],
        retenciones: [],
        ...settled({ ...invoice, pagos: [], retenciones: [] }),
      })
      invoiceApprovals.note(user, invoice.id, 'revertido', motivo)
    })
    return back().with({ success: 'Pago revertido' })
  }),

  post(
    'finanzas.facturaciones.actualizar-tributos',
    on('actualizar-tributos', MAY.writeInvoices),
    ({ params, user }) => {
      const invoice = asked(params.facturacion)
      requireOpen(invoice)
      const { tributos } = validate({
        'tributos.*.tipo': [required, integer, min(1), max(99)],
        'tributos.*.regimen': [required, integer, min(1)],
        'tributos.*.base_imponible': [required, number, min(0)],
        'tributos.*.alicuota': [required, number, min(0), max(100)],
        'tributos.*.total': [required, number, min(0)],
        'tributos.*.descripcion': [optional, max(255)],
      })
      const taxes = (tributos ?? []) as Tributo[]
      if (taxes.length > 7) throw invalid({ tributos: 'Un comprobante admite como máximo 7 percepciones.' })
      const before = sum((invoice.tributos ?? []).map(({ total }) => total))
      const total = round(sum([invoice.total, -before, ...taxes.map(({ total }) => total)]), 2)
      const isAsked = change(invoice, user, { tributos: taxes, total })
      return back().with({
        success: isAsked
          ? 'Percepciones guardadas: la factura vuelve a aprobación.'
          : 'Percepciones guardadas',
      })
    },
  ),
]
