/*
 * Collects the choices that the flow editor's panels offer: modules, variables, tags, people,
 * roles, categories and tables to query. `editorLists` is a function, so each call reads the
 * records and switched-on modules anew, while `TABLES` is fixed. Variables come from the catalogue
 * of the templates, widened by `flowVariables` with those in `OF_RECORDS`. Some lists are narrowed
 * on the way: only active users and categories are offered, a tag for which `shownTag` gives
 * nothing is left out, and expense categories are empty while the finance module is off.
 */
import { fullName } from '@/lib/people'
import { RECORD_BOUND_CATEGORIES, type VariableCatalogue } from '@/messaging/model/flows'
import { roles, users } from '../../core/staff'
import { expenseCategories } from '../../finance/records'
import { categories } from '../../support/tickets/records'
import { moduleIsOn } from '../officialInbox/assignment/assignmentRules'
import { inboxTags, shownTag } from '../officialInbox/records'
import { variableCatalogue } from '../officialInbox/templateData'
import { mayPick } from './pickableRecords'

/**
 * The name is written without braces, which are added when the catalogue is built. The example is
 * sample text for the editor and isn't read from a record.
 */
type Line = [name: string, description: string, example: string]

/** These are read from one record, which whoever draws the flow picks. */
const OF_RECORDS: Record<string, [titulo: string, lines: Line[]]> = {
  crm_empresas: [
    'Empresas CRM',
    [
      ['crm_empresa_nombre', 'Nombre de la empresa', 'Ferretería Los Aromos'],
      ['crm_empresa_rut', 'RUT de la empresa', '76.118.204-3'],
      ['crm_empresa_email', 'Correo de la empresa', 'contacto@losaromos.test'],
      ['crm_empresa_telefono', 'Teléfono de la empresa', '+56222310440'],
    ],
  ],
  crm_contactos: [
    'Contactos CRM',
    [
      ['crm_contacto_nombre', 'Nombre del contacto', 'Paula Reyes'],
      ['crm_contacto_email', 'Correo del contacto', 'paula@losaromos.test'],
      ['crm_contacto_cargo', 'Cargo del contacto', 'Jefa de tienda'],
    ],
  ],
  crm_negocios: [
    'Negocios',
    [
      ['crm_negocio_titulo', 'Título del negocio', 'Renovación de equipos'],
      ['crm_negocio_valor', 'Valor estimado', '2.400.000'],
      ['crm_negocio_etapa', 'Etapa en que está', 'propuesta'],
    ],
  ],
  crm_propuestas: [
    'Propuestas comerciales',
    [
      ['crm_propuesta_numero', 'Número de la propuesta', 'PROP-0012'],
      ['crm_propuesta_total', 'Valor total', '1.850.000'],
    ],
  ],
  finanzas_gastos: [
    'Gastos',
    [
      ['gasto_nombre', 'Nombre del gasto', 'Arriendo de oficina'],
      ['gasto_monto', 'Monto del gasto', '1.650.000'],
    ],
  ],
  finanzas_facturaciones: [
    'Facturas',
    [
      ['factura_numero', 'Número de la factura', 'F-1042'],
      ['factura_total', 'Total de la factura', '418.000'],
      ['factura_vencimiento', 'Fecha de vencimiento', '30-04-2025'],
    ],
  ],
}

/**
 * The general catalogue comes first, so a category of `OF_RECORDS` with the same key would replace
 * it. Each key there also needs an entry in `RECORD_BOUND_CATEGORIES`, which tells `mayPick` what
 * kind of record is meant; categories whose records may not be picked are left out whole. A line
 * named 'factura_total' becomes the variable '{{factura_total}}', and `requiere_seleccion` marks
 * that it has no value until a record is chosen.
 */
const flowVariables = (): VariableCatalogue => ({
  ...variableCatalogue(),
  ...Object.fromEntries(
    Object.entries(OF_RECORDS)
      .filter(([key]) => mayPick(RECORD_BOUND_CATEGORIES[key]!))
      .map(([key, [titulo, lines]]) => [
        key,
        {
          titulo,
          requiere_seleccion: true,
          variables: lines.map(([name, descripcion, ejemplo]) => ({
            variable_facebook: `{{${name}}}`,
            descripcion,
            ejemplo,
          })),
        },
      ]),
  ),
})

/** The tables that a step may read, with the fields by which it finds a row. */
export const TABLES = [
  {
    tabla: 'qpl_comercios',
    etiqueta: 'Comercios',
    campos: ['codigo_comercio', 'nombre_fantasia', 'rut', 'comuna'],
  },
  { tabla: 'qpl_incidentes', etiqueta: 'Incidentes', campos: ['incidente', 'estado', 'codigo_comercio'] },
  { tabla: 'crm_empresas', etiqueta: 'Empresas CRM', campos: ['nombre_empresa', 'rut', 'email'] },
  { tabla: 'crm_contactos', etiqueta: 'Contactos CRM', campos: ['nombre', 'email', 'telefono'] },
]

/** Everything that the panels of the editor offer for a choice. */
export const editorLists = () => ({
  modulos: ['qpl', 'crm', 'finanzas'].filter(moduleIsOn),
  variablesPorCategoria: flowVariables(),
  tags: inboxTags.all().flatMap(tag => shownTag(tag) ?? []),
  usuarios: users
    .where({ estado_usuario: 'Activo' })
    .map(user => ({ id: user.id, nombre_completo: fullName(user), email: user.email })),
  roles: roles.all().map(({ id, name }) => ({ id, name })),
  soporteCategorias: categories.where({ activo: true }).map(({ id, nombre }) => ({ id, nombre })),
  categoriasGasto: (moduleIsOn('finanzas') ? expenseCategories.where({ activa: true }) : []).map(
    ({ id, nombre, codigo, icono }) => ({
      id,
      nombre,
      codigo,
      // Some have the name of a font's sign, which a select can't show.
      icono: icono?.startsWith('fa') ? null : (icono ?? null),
    }),
  ),
  tablasConsulta: TABLES,
})
