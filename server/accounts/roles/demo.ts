/*
 * Fills the demo company with its roles, one for each entry of a table, in the order of that
 * table. The permissions are written out as plain text, so they have to match the names used
 * elsewhere letter for letter, accents included. Nothing looks for roles that exist already: every
 * call asks for the whole set to be created.
 */
import { roles } from '../../core/staff'

/**
 * Several roles use this very array instead of a copy, so don't change it in place. A name added
 * here reaches each role that lists or spreads it.
 */
const READING = ['ver areas', 'ver cargos']

/** Servicios Andes gives nearly every position a role of its own. */
const ROLES: Record<string, string[]> = {
  'Super Admin': [
    'ver usuarios',
    'crear usuarios',
    'editar usuarios',
    'ver roles',
    'crear roles',
    ...READING,
  ],
  // Someone typed it once more; the system doesn't know this one.
  'super admin': [],
  Gerencia: ['ver usuarios', 'ver empresas', 'ver log accesos', ...READING],
  'Asistente de Gerencia': READING,
  'Jefe de Operaciones': ['ver usuarios', ...READING],
  'Supervisor de Terreno': ['ver usuarios', ...READING],
  'Supervisor de Mesa de Ayuda': ['ver usuarios', ...READING],
  'Analista de Calidad': READING,
  'Jefe de Bodega': READING,
  Bodeguero: [],
  Conductor: [],
  'Técnico Externo': [],
  Proveedor: [],
  Cliente: [],
  'Gerente Comercial': READING,
  'Ejecutivo de Cuentas': [],
  'Ejecutivo de Ventas': [],
  Cotizaciones: [],
  'Gerente de Finanzas': ['ver log accesos', ...READING],
  Facturación: [],
  Tesorería: [],
  Contador: [
    'ver plan de cuentas',
    'ver diarios contables',
    'ver asientos contables',
    'ver periodos fiscales',
    'ver reportes contables',
    'ver bancos contables',
    'conciliar bancos',
    'ver transferencias bancarias',
    'configurar contabilidad',
  ],
  'Analista Contable': [],
  'Recursos Humanos': ['ver usuarios', 'crear usuarios', 'editar usuarios', ...READING],
  Remuneraciones: ['ver usuarios'],
  'Prevención de Riesgos': [],
  Tecnología: ['ver usuarios', 'ver roles', 'ver log accesos', 'ver sesiones', ...READING],
  'Jefe de Proyectos': READING,
  'Gestor de Proyectos': [],
  Legal: [],
  Capacitación: [],
  Auditoría: ['ver log accesos', 'ver usuarios', 'ver roles'],
  Recepción: [],
  Compras: [],
  Marketing: [],
  'Soporte Nocturno': [],
  'Turno de Fin de Semana': [],
  'Coordinador Zona Norte': READING,
  'Coordinador Zona Centro': READING,
  'Coordinador Zona Sur': READING,
  'Técnico Zona Norte': [],
  'Técnico Zona Centro': [],
  'Técnico Zona Sur': [],
  'Encargado de Flota': [],
  'Administrador de Contratos': [],
  'Práctica Profesional': [],
}

/**
 * Compared by exact name, so 'Super Admin' asks for the second step and 'super admin' doesn't. An
 * entry that is renamed in the table but not here loses its second step without any error.
 */
const WITH_SECOND_STEP = ['Super Admin', 'Gerencia', 'Gerente de Finanzas', 'Tesorería']

export default function demo() {
  for (const [name, permissions] of Object.entries(ROLES)) {
    // Each role gets an explicit true or false: 'Tesorería' true, 'Contador' false.
    roles.create({ name, permissions, require_2fa: WITH_SECOND_STEP.includes(name) })
  }
}
