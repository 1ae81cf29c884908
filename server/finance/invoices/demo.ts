/*
 * Fills the demo tenant with fiscal settings, sixty invoices and one credit note, then sets up a
 * second tenant with a single Argentine invoice. The variety comes from the loop index alone:
 * remainders of it choose customer, services, currency, approval and instalments, so apart from
 * the dates and the UF of each day a run gives the same data. The settings have to exist before
 * the first invoice, which takes its country from them, and the invoices before the note, which
 * points at one of them.
 */
import type { Invoice, InvoiceLine } from '@/finance/model/invoices'
import { billedTotals } from '@/finance/model/invoiceTotals'
import { round } from '@/lib/amounts'
import { companies as tenants } from '../../accounts/companies/records'
import { countries } from '../../accounts/geography/records'
import { prepareModules } from '../../accounts/modules/records'
import { people } from '../../accounts/users/records'
import { asTenant } from '../../core/context'
import { dayIn } from '../../core/days'
import { roles, users } from '../../core/staff'
import { companies } from '../../crm/records'
import { indicatorsOn } from '../../hr/indicators'
import { fiscalSettings, invoices, notes } from '../records'
import { offerCountries } from './firstDay'

/**
 * Prices are net and in pesos; addInvoice converts them for invoices in another currency.
 */
const SERVICES: [code: string, text: string, unit: string, price: number][] = [
  ['SRV-VIS', 'Visita técnica', 'hora', 32_000],
  ['SRV-MES', 'Mesa de ayuda mensual', 'mes', 480_000],
  ['POS-200', 'Terminal de pago con impresora', 'unidad', 189_000],
  ['ROL-057', 'Rollo térmico 57 mm', 'caja', 12_400],
  ['SRV-INS', 'Instalación en local', 'unidad', 45_000],
]

/** After the invoices of the portals' customers. */
const FIRST = 201

/**
 * The index wraps around the list, so index 7 gives the third service, POS-200. Discounts are zero
 * and the tax codes empty; fillArgentina overrides what it needs by spreading the line first.
 */
const lineOf = (index: number, cantidad: number): InvoiceLine => {
  const [codigo, descripcion, unidad_medida, precio_unitario] = SERVICES[index % SERVICES.length]!
  return {
    codigo,
    descripcion,
    unidad_medida,
    cantidad,
    precio_unitario,
    descuento_porcentaje: 0,
    descuento_monto: 0,
    alicuota_iva: '',
    codigo_operacion: '',
  }
}

/** Half a year of invoices in every state, in pesos, dollars and UF, and a company in Argentina. */
export default function demo() {
  // Has to come first: addInvoice reads pais_id from the first fiscal setting and would fail on an
  // empty list.
  offerCountries(['CL', 'AR', 'PE'])
  const customers = companies.where(({ id }) => id <= 6)
  for (let index = 0; index < 60; index++) {
    // Customers take turns. With none to choose from, the remainder would be NaN and reading
    // customer.id would throw.
    const customer = customers[index % customers.length]!
    addInvoice(index, {
      crm_empresa_id: customer.id,
      rut: customer.rut,
      giro: customer.giro,
      direccion: customer.direccion,
      comuna: customer.comuna,
      email: customer.email,
      contacto: customer.contacto_facturacion || customer.nombre_empresa,
    })
  }
  // Index 3 gives id 204, F-2004: in pesos, approved and with a folio. The note takes 32,000 plus
  // 19% (6,080) off it, 38,080 in all, and bears the date of its invoice.
  const issued = invoices.findOrFail(FIRST + 3)
  notes.create({
    id: 1,
    factura_id: issued.id,
    tipo: 'credito',
    numero_documento: 'NC-0001',
    motivo: 'Una visita se facturó dos veces',
    moneda: 'CLP',
    subtotal: 32_000,
    impuesto_monto: 6_080,
    total: 38_080,
    fecha_emision: issued.fecha_emision,
  })
  fillArgentina()
}

/**
 * Seven currencies against nine approvals: the two lists have no common factor, so a pair would
 * first repeat after 63 invoices, more than the sixty made here.
 */
const CURRENCIES = ['CLP', 'CLP', 'CLP', 'CLP', 'USD', 'CLP', 'UF']
const APPROVALS = [
  'aprobado',
  'aprobado',
  'pendiente',
  'aprobado',
  'aprobado',
  'en_aprobacion',
  'aprobado',
  'rechazado',
  'borrador',
]

function addInvoice(index: number, customer: Partial<Invoice>) {
  const moneda = CURRENCIES[index % CURRENCIES.length]!
  // Invoices lie three days apart and end today: index 0 falls 177 days back, index 59 on day 0.
  const day = -Math.round((59 - index) * 3)
  // Pesos are in neither key and get null. The UF is the one of the invoice's own day, while the
  // dollar stays at 945.
  const tipo_cambio = { USD: 945, UF: indicatorsOn(dayIn(day)).uf }[moneda] ?? null
  const scale = tipo_cambio ? 1 / tipo_cambio : 1
  // Two neighbouring services, the first 2 to 10 times and the second 1 to 3 times. In dollars a
  // price of 32,000 becomes 32,000 / 945 = 33.86; pesos have no decimals.
  const items = [lineOf(index, 2 + (index % 9)), lineOf(index + 1, 1 + (index % 3))].map(line => ({
    ...line,
    precio_unitario: round(line.precio_unitario * scale, moneda === 'CLP' ? 0 : 2),
  }))
  const impuesto_porcentaje = index === 12 ? 0 : 19
  // Worked out from the rounded prices, so that the stored totals agree with the stored lines.
  const totals = billedTotals({ moneda, items, impuesto_porcentaje })
  const estado_aprobacion = APPROVALS[index % APPROVALS.length]!
  const isApproved = estado_aprobacion === 'aprobado'
  // Reaches up to index 45, which is 42 days old. Multiples of five stay unpaid, so that some old
  // invoices are still owed.
  const isPaid = isApproved && day < -40 && index % 5 !== 0
  // Index 45 is such a case: approved, old, but a multiple of five, so it is paid in part.
  const isPartly = isApproved && !isPaid && index % 4 === 1
  // Payments are in pesos whatever the invoice's currency, hence the rate; a partial one covers
  // 40%.
  const amount = round(totals.total * (tipo_cambio ?? 1) * (isPartly ? 0.4 : 1))
  // Four weeks after the issue, but not in the future: index 57 is six days old, so its payment
  // falls on today.
  const fecha_pago = dayIn(Math.min(0, day + 28))
  invoices.create({
    id: FIRST + index,
    ...customer,
    numero_factura: `F-${2001 + index}`,
    pais_id: fiscalSettings.all()[0]!.pais_id,
    fecha_emision: dayIn(day),
    fecha_vencimiento: dayIn(day + 30),
    tipo_compra: index % 6 === 0 ? 'cuotas' : index % 2 ? 'credito' : 'contado',
    numero_cuotas: index % 6 === 0 ? 3 : null,
    moneda,
    tipo_cambio,
    descuento_global_porcentaje: 0,
    impuesto_porcentaje,
    ...totals,
    items,
    estado_aprobacion,
    estado_cobro: isPaid ? 'cobrado' : isPartly ? 'parcial' : 'pendiente',
    fecha_cobro: isPaid ? fecha_pago : null,
    ...((isPaid || isPartly) && {
      pagos: [
        {
          id: 1,
          comentario: '',
          fecha_pago,
          tipo_pago: isPartly ? ('parcial' as const) : ('total' as const),
          metodo_pago: 'transferencia',
          monto_pagado: amount,
          moneda_pago: 'CLP',
          monto_pago: null,
        },
      ],
    }),
    ...(isApproved &&
      index % 3 === 0 && { fe_folio: 1100 + index, fe_estado: index % 2 ? 'aceptada' : 'emitida' }),
    creador_id: 2,
  })
}

/** A second company, whose invoices and expenses follow the Argentine rules. */
function fillArgentina() {
  const country = countries.first({ abreviatura: 'AR' })
  // Without Argentina among the countries, the second tenant is left out altogether.
  if (!country) return
  const tenant = tenants.create({
    nombre_empresa: 'Cuyo Servicios SRL',
    razon_social: 'Cuyo Servicios S.R.L.',
    ruc_empresa: '30-71234567-8',
    id_pais: country.id,
    email_empresa: 'contacto@cuyoservicios.test',
    estado_empresa: 'Activo',
  })
  roles.of(tenant.id).create({ name: 'Admin', permissions: [], all_permissions: true })
  // Takes the stored password of user 2, looked up across tenants, and names the role created just
  // above.
  people.of(tenant.id).create({
    id_empresa_pertenece: tenant.id,
    nombre: 'Valentina',
    apellido: 'Quiroga',
    email: 'admin@cuyoservicios.test',
    email_verified_at: '2025-03-03T12:00:00.000Z',
    password: users.everywhere.findOrFail(2).password,
    estado_usuario: 'Activo',
    roles: ['Admin'],
  })
  prepareModules(tenant.id)
  // Customer and invoice are created as the new tenant; outside this call they would go to
  // whichever tenant is current.
  asTenant(tenant.id, () => {
    const customer = companies.create({
      nombre_empresa: 'Bodega Las Acequias SA',
      rut: '30-70999888-1',
      habilitado: true,
      id_pais: country.id,
    })
    // The price has to follow the spread to replace that of the list. Ten at 48,000 make the
    // subtotal of 480,000 below.
    const items = [{ ...lineOf(0, 10), precio_unitario: 48_000, alicuota_iva: '5' }]
    // The totals are written out, not computed: 480,000 plus 21% (100,800) plus a perception of 3%
    // (14,400) is 595,200. Whoever changes the line has to change them too.
    invoices.create({
      numero_factura: 'A-0001-00000042',
      pais_id: country.id,
      fecha_emision: dayIn(-9),
      fecha_vencimiento: dayIn(21),
      crm_empresa_id: customer.id,
      rut: customer.rut,
      contacto: customer.nombre_empresa,
      condicion_iva: 'Responsable Inscripto',
      tipo_comprobante: 'Factura A',
      tipo_compra: 'credito',
      moneda: 'ARS',
      descuento_global_porcentaje: 0,
      descuento_global_monto: 0,
      impuesto_porcentaje: 21,
      subtotal: 480_000,
      impuesto_monto: 100_800,
      total: 595_200,
      tributos: [
        {
          tipo: 6,
          regimen: 1,
          base_imponible: 480_000,
          alicuota: 3,
          total: 14_400,
          descripcion: 'Percepción IIBB Mendoza',
        },
      ],
      items,
      estado_aprobacion: 'aprobado',
      estado_cobro: 'pendiente',
    })
  })
}
