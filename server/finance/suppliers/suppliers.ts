/*
 * Declares the suppliers' pages and what happens when one is saved or removed. The general work of
 * listing, validating and storing is left to resource, which calls the functions given here at the
 * right moment. Suppliers are tied to expenses throughout: the detail page sums them up, and a
 * supplier that has some can't be removed.
 */
import { sum } from '@/lib/amounts'
import { counted } from '@/lib/format'
import { cities, countries, regions } from '../../accounts/geography/records'
import { today } from '../../core/days'
import { linked } from '../../core/lists'
import { refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { personOf } from '../../core/staff'
import { email, flag, idOf, matches, max, optional, required, unique } from '../../core/validation'
import { expenseName, pesosOf, spending } from '../expenses/records'
import { MAY, WRITING } from '../permissions'
import { expenseCategories, expenses, suppliers } from '../records'

const countryList = () =>
  countries.all().map(({ id, abreviatura, nombre_pais }) => ({ id, abreviatura, nombre_pais }))

/**
 * The legal name and the RUT must each be unique among suppliers. A website may be typed with or
 * without its protocol but needs a dot after the host's first part: tienda.cl/contacto passes,
 * tienda doesn't.
 */
export default resource('finanzas.proveedores', {
  records: suppliers,
  permission: MAY.seeSuppliers,
  permissions: WRITING,
  also: ['show'],
  screens: {
    index: 'finance/suppliers/SuppliersIndex',
    create: 'finance/suppliers/SupplierCreate',
    edit: 'finance/suppliers/SupplierEdit',
    show: 'finance/suppliers/SupplierShow',
  },
  props: { list: 'proveedores', record: 'proveedor' },
  param: 'proveedor',
  search: ['razon_social', 'nombre_fantasia', 'rut', 'email', 'nombre_contacto'],
  sort: 'razon_social',
  shape: (rows, options) => linked(rows, { ...options, size: 12 }),
  // The place names are looked up from their ids and fall back to null when nothing is set or
  // found.
  show: supplier => ({
    ...supplier,
    ciudad: cities.find(supplier.id_ciudad)?.nombre_ciudad ?? null,
    region: regions.find(supplier.id_region)?.nombre ?? null,
    pais: countries.find(supplier.id_pais)?.nombre_pais ?? null,
    gastos_count: expenses.count({ proveedor_id: supplier.id }),
  }),
  rules: {
    razon_social: [required, max(255), unique(suppliers, 'razon_social')],
    nombre_fantasia: [optional, max(255)],
    rut: [optional, max(50), unique(suppliers, 'rut')],
    giro: [optional, max(255)],
    activo: [flag],
    nombre_contacto: [optional, max(255)],
    email: [optional, email, max(255)],
    telefono: [optional, max(30)],
    sitio_web: [optional, max(255), matches(/^(https?:\/\/)?[^\s/:]+\.[^\s]+$/i)],
    direccion: [optional, max(255)],
    id_pais: [optional, idOf(countries)],
    id_region: [optional, idOf(regions)],
    id_ciudad: [optional, idOf(cities)],
    notas: [optional, max(2000)],
  },
  labels: { razon_social: 'razón social', rut: 'RUT', sitio_web: 'sitio web' },
  texts: {
    stored: 'Proveedor creado exitosamente.',
    updated: 'Proveedor actualizado exitosamente.',
    destroyed: 'Proveedor eliminado exitosamente.',
  },
  formProps: () => ({ paises: countryList() }),
  showProps: (_, supplier) => {
    // Dates are text with the year first, so comparing them as text puts the newest expense on
    // top.
    const own = expenses.where({ proveedor_id: supplier.id }).sort((a, b) => b.fecha.localeCompare(a.fecha))
    // As in the finance dashboard: what was rejected or cancelled costs nothing.
    const spent = spending(own)
    // The first seven characters are year and month: 2026-01-31 gives 2026-01, which the dates of
    // this month's expenses start with.
    const month = today().slice(0, 7)
    // The list of the latest ten and total_gastos include every expense of the supplier, also
    // rejected ones, while both sums leave those out. The count can therefore be above zero with a
    // sum of zero. Amounts go through pesosOf before they are added, as expenses may be in
    // different currencies.
    return {
      ultimosGastos: own.slice(0, 10).map(expense => ({
        id: expense.id,
        nombre_item: expenseName(expense),
        fecha: expense.fecha,
        categoria: expenseCategories.find(expense.categoria_id),
        monto: pesosOf(expense),
      })),
      stats: {
        total_gastos: own.length,
        monto_total: sum(spent.map(pesosOf)),
        gastos_mes_actual: sum(spent.filter(({ fecha }) => fecha.startsWith(month)).map(pesosOf)),
      },
      proveedor: {
        ...supplier,
        ciudad: cities.find(supplier.id_ciudad)?.nombre_ciudad ?? null,
        region: regions.find(supplier.id_region)?.nombre ?? null,
        pais: countries.find(supplier.id_pais)?.nombre_pais ?? null,
        creador: personOf(supplier.creador_id),
      },
    }
  },
  // There is no supplier yet when one is being created, and only then is the user noted as its
  // creator. An update leaves the creator alone.
  saving: (values, supplier, { user }) => (supplier ? values : { ...values, creador_id: user.id }),
  // Expenses point to their supplier by id, so one with expenses in any state stays, even if all
  // were rejected. The message offers making it inactive instead.
  removing: ({ id, razon_social }) => {
    const count = expenses.count({ proveedor_id: id })
    if (count > 0)
      throw refused(`${razon_social} tiene ${counted(count, 'gasto')} y se queda: puedes dejarlo inactivo.`)
  },
})
