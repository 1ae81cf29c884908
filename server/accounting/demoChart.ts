/*
 * Builds the chart of accounts from a text table, along with four account groups and the mapping
 * that tells which account plays which role. Each row becomes one account, and its code alone
 * decides its kind, its level and what it stands below. Rows are stored from top to bottom, so a
 * heading has to come before its accounts. The mapping is made last, because it turns codes into
 * the ids that the accounts were given.
 */
import type { AccountKind } from '@/accounting/model/accounts'
import type { AccountMapping } from '@/accounting/model/mapping'
import { accountGroups, accounts, mappings } from './records'

/** Code, name, and where it isn't the usual, class and flags. Headings are those that others stand below. */
const CHART = `
  1 | Activos
  1.1 | Activo Corriente
  1.1.01 | Efectivo y Equivalentes
  1.1.01.001 | Caja General | efectivo
  1.1.01.002 | Banco Cordillera Cuenta Corriente | banco | conciliable
  1.1.01.003 | Banco Austral Dólares | banco | conciliable moneda_extranjera
  1.1.01.004 | Fondo Fijo Terreno | efectivo
  1.1.02 | Deudores Comerciales
  1.1.02.001 | Clientes Nacionales | por_cobrar | requiere_partner
  1.1.02.002 | Documentos por Cobrar | por_cobrar
  1.1.02.003 | Anticipos a Proveedores | por_cobrar
  1.1.03 | Existencias
  1.1.03.001 | Terminales y Repuestos | inventario
  1.1.03.002 | Insumos Térmicos | inventario
  1.1.04 | Impuestos por Recuperar
  1.1.04.001 | IVA Crédito Fiscal | impuesto
  1.1.04.002 | Pagos Provisionales Mensuales | impuesto
  1.1.05 | Partidas Transitorias
  1.1.05.001 | Movimientos por Aclarar
  1.2 | Activo No Corriente
  1.2.01 | Propiedades y Equipos
  1.2.01.001 | Vehículos | activo_fijo
  1.2.01.002 | Equipos Computacionales | activo_fijo
  1.2.01.003 | Herramientas | activo_fijo
  1.2.01.009 | Depreciación Acumulada | depreciacion | acreedora
  2 | Pasivos
  2.1 | Pasivo Corriente
  2.1.01 | Cuentas por Pagar
  2.1.01.001 | Proveedores Nacionales | por_pagar
  2.1.01.002 | Honorarios por Pagar | por_pagar
  2.1.02 | Obligaciones Laborales
  2.1.02.001 | Remuneraciones por Pagar | por_pagar
  2.1.02.002 | Cotizaciones Previsionales | por_pagar
  2.1.03 | Impuestos por Pagar
  2.1.03.001 | IVA Débito Fiscal | impuesto
  2.1.03.002 | Retenciones de Honorarios | impuesto
  2.1.03.003 | Impuesto a la Renta por Pagar | impuesto
  2.2 | Pasivo No Corriente
  2.2.01 | Préstamos Bancarios
  2.2.01.001 | Préstamo Vehículos | por_pagar
  3 | Patrimonio
  3.1 | Capital y Reservas
  3.1.01 | Capital
  3.1.01.001 | Capital Pagado | capital
  3.1.02 | Resultados
  3.1.02.001 | Resultados Acumulados | capital
  3.1.02.002 | Resultado del Ejercicio | capital
  4 | Ingresos
  4.1 | Ingresos Operacionales
  4.1.01 | Ventas
  4.1.01.001 | Venta de Productos | ingreso_operacional
  4.1.01.002 | Servicios en Terreno | ingreso_operacional
  4.1.01.003 | Mesa de Ayuda | ingreso_operacional
  4.2 | Ingresos No Operacionales
  4.2.01 | Otros Ingresos
  4.2.01.001 | Intereses Ganados | ingreso_no_operacional
  5 | Costos
  5.1 | Costo de Ventas
  5.1.01 | Costos Directos
  5.1.01.001 | Costo de Productos Vendidos
  5.1.01.002 | Técnicos Externos
  6 | Gastos
  6.1 | Gastos Operacionales
  6.1.01 | Administración
  6.1.01.001 | Remuneraciones | gasto_operacional | requiere_centro_costo
  6.1.01.002 | Arriendos | gasto_operacional
  6.1.01.003 | Gastos Generales | gasto_operacional
  6.1.01.004 | Combustible y Peajes | gasto_operacional
  6.1.01.005 | Depreciación del Ejercicio | depreciacion
  6.2 | Gastos No Operacionales
  6.2.01 | Financieros e Impuestos
  6.2.01.001 | Gastos Bancarios | gasto_no_operacional
  6.2.01.002 | Impuesto a la Renta | impuesto
`

const KINDS: Record<string, AccountKind> = {
  1: 'activo',
  2: 'pasivo',
  3: 'patrimonio',
  4: 'ingreso',
  5: 'costo',
  6: 'gasto',
}
const GROUPS = ['Circulante', 'Fijo', 'Deudas', 'Resultado']

/** Depreciation has no account yet: somebody still has to assign it. */
const ROLES: Partial<Record<keyof AccountMapping, string>> = {
  caja_general: '1.1.01.001',
  banco_mn: '1.1.01.002',
  clientes_por_cobrar: '1.1.02.001',
  iva_credito: '1.1.04.001',
  proveedores_por_pagar: '2.1.01.001',
  iva_debito: '2.1.03.001',
  resultados_acumulados: '3.1.02.001',
  resultado_ejercicio: '3.1.02.002',
  ventas_productos: '4.1.01.001',
  ventas_servicios: '4.1.01.002',
  costo_ventas: '5.1.01.001',
  gastos_generales: '6.1.01.003',
  impuesto_renta: '6.2.01.002',
}

/**
 * For codes that must exist: with an unknown one there is no record to read the id from, and the
 * call throws.
 */
export const accountByCode = (code: string) => accounts.first({ codigo: code })!.id

export function fillChart() {
  for (const [index, nombre] of GROUPS.entries()) accountGroups.create({ codigo: `G${index + 1}`, nombre })
  // Without the outer trim, the line breaks around the table would give empty rows, and with them
  // accounts without code or kind.
  const rows = CHART.trim()
    .split('\n')
    .map(line => line.trim().split(' | '))
  const headings = new Set(rows.map(([code = '']) => above(code)))
  for (const [codigo = '', nombre = '', clase = '', flags = ''] of rows) {
    const tipo = KINDS[codigo.charAt(0)]!
    // Finds only what earlier rows have stored. A heading placed after its accounts would leave
    // them without a parent, and their balances would not reach it.
    const parent = accounts.first({ codigo: above(codigo) })
    const isCredit = ['pasivo', 'patrimonio', 'ingreso'].includes(tipo) !== flags.includes('acreedora')
    accounts.create({
      codigo,
      nombre,
      tipo,
      naturaleza: isCredit ? 'acreedora' : 'deudora',
      clase,
      padre_id: parent?.id ?? null,
      nivel: codigo.split('.').length,
      permite_movimientos: !headings.has(codigo),
      requiere_partner: flags.includes('requiere_partner'),
      requiere_centro_costo: flags.includes('requiere_centro_costo'),
      requiere_fecha_vencimiento: false,
      conciliable: flags.includes('conciliable'),
      es_cuenta_sistema: codigo.length === 1,
      moneda_extranjera: flags.includes('moneda_extranjera'),
      activo: true,
    })
  }
  // Roles are kept by account id, so this needs all accounts in place; a role whose code is not in
  // the chart stops the filling.
  const cuentas = Object.fromEntries(Object.entries(ROLES).map(([role, code]) => [role, accountByCode(code)]))
  mappings.create({ cuentas })
}

/**
 * The code without its last part: 1.1.01 gives 1.1, and 1 gives an empty string, which no account
 * has, so the top six get no parent.
 */
const above = (code: string) => code.split('.').slice(0, -1).join('.')
