/*
 * Fills the demo with past imports of merchants and of contacts, so that their pages have
 * something to show. `demo` grants the coordinator role both permissions and then runs the two
 * fillers, each with a local `add` that merges an import's particulars over common defaults. Dates
 * are counted back from today, so the history keeps its distance however old the demo gets. The
 * figures are written by hand and have to agree with the duplicates, logs and totals created
 * beside them.
 */
import type { ImportDuplicateRecord } from '@/servicedesk/imports/merchantImport'
import { inDays } from '../../core/clock'
import { grant } from '../../core/demo'
import { storePrivateBytes } from '../../core/storage'
import { contactImports } from './contactImports'
import { importDuplicates, importLogs, merchantImports } from './merchantImports'

/**
 * The user id under which the demo's imports are entered.
 */
const COORDINATOR = 3

/** What the past files held, so that they can be downloaded. */
const MERCHANTS_FILE =
  'Código;Nombre de fantasía;Serie;DDLL;Valorizado;Contacto;Teléfono\nC-3001;Panadería La Espiga;VX101104;;89900;;\n'

/**
 * The headings are among those the contact import knows, and the one row leaves phone, email and
 * WhatsApp empty.
 */
const CONTACTS_FILE =
  'Código de Comercio;Nombre Contacto;Teléfono;Email;Cargo;WhatsApp\nC-3001;Ana Poblete;;;Dueña;\n'

/**
 * One clash for each of five kinds, with details in different shapes on purpose of display: nested
 * objects, a flat object, an empty one and, for the transferred serial, JSON as text. Whoever
 * reads `datos_originales` has to cope with both text and objects.
 */
const CLASHES: Pick<ImportDuplicateRecord, 'codigo_comercio' | 'serie' | 'tipo' | 'datos_originales'>[] = [
  {
    codigo_comercio: 'C-3001',
    serie: 'VX101104',
    tipo: 'serie_existente_bd',
    datos_originales: {
      datos_excel: { ddll: 'DDLL-3200', valorizado: 92_000 },
      serie_existente: { ddll: 'DDLL-3132', valorizado: 89_900 },
    },
  },
  { codigo_comercio: 'C-3002', serie: 'VX102104', tipo: 'serie_duplicada_excel', datos_originales: {} },
  {
    codigo_comercio: 'C-3004',
    serie: 'VX104204',
    tipo: 'serie_transferida',
    datos_originales: JSON.stringify({
      comercio_anterior: 'C-3009',
      comercio_nuevo: 'C-3004',
      serie: 'VX104204',
      datos_actualizados: { ddll: 'DDLL-3226', valorizado: 89_900 },
    }),
  },
  {
    codigo_comercio: 'C-3005',
    serie: 'VX105104',
    tipo: 'serie_cambio_comercio',
    datos_originales: { comercio_anterior: 'C-3011', codigo_comercio: 'C-3005' },
  },
  {
    codigo_comercio: 'C-3007',
    serie: null,
    tipo: 'contacto_duplicado',
    datos_originales: {
      datos_excel: { contacto_nombre: 'Ana María Poblete', contacto_telefono: '960382097' },
      contacto_existente: { contacto_nombre: 'Ana Poblete', contacto_telefono: '+56960382097' },
    },
  },
]

export default function demo() {
  // The names must match the permissions the import routes ask for, or the coordinator would not
  // reach the pages.
  grant('Coordinador', ['importar comercios', 'importar contactos de comercios'])
  fillMerchantImports()
  fillContactImports()
}

function fillMerchantImports() {
  // `more` is spread last, so it overrides any default above it. Each import stores a copy of the
  // file of its own, so each can be downloaded by itself.
  const add = (id: number, daysAgo: number, more: object) =>
    merchantImports.create({
      id,
      usuario_id: COORDINATOR,
      nombre_archivo: `comercios_${id}.csv`,
      archivo: storePrivateBytes(MERCHANTS_FILE, 'importaciones', '.csv'),
      total_registros: 48,
      procesados: 48,
      comercios_nuevos: 0,
      comercios_actualizados: 0,
      duplicados_detectados: 0,
      estado: 'completado',
      created_at: inDays(-daysAgo),
      updated_at: inDays(-daysAgo),
      ...more,
    })
  add(1, 40, { comercios_nuevos: 48 })
  // An import that broke off midway: 150 of 312 rows done, which makes about 48 percent.
  add(2, 21, { total_registros: 312, procesados: 150, comercios_nuevos: 96, estado: 'error' })
  // The 12 new and 27 updated merchants are the 39 log entries made below, and the count of
  // duplicates is taken from CLASHES so that it follows the list.
  add(3, 9, { comercios_nuevos: 12, comercios_actualizados: 27, duplicados_detectados: CLASHES.length })
  for (const clash of CLASHES)
    importDuplicates.create({ importacion_id: 3, ...clash, created_at: inDays(-9) })
  for (let shop = 1; shop <= 39; shop++) {
    // Shops 1 to 27 count as updated and 28 to 39 as new, which gives the 27 and 12 of import 3.
    // Their codes run from C-3001 to C-3039.
    const isNew = shop > 27
    importLogs.create({
      importacion_id: 3,
      codigo_comercio: `C-${3000 + shop}`,
      accion: isNew ? 'comercio_creado' : 'comercio_actualizado',
      descripcion: isNew ? 'Comercio creado' : 'Datos actualizados: direccion, comuna',
      created_at: inDays(-9),
    })
  }
}

function fillContactImports() {
  // The defaults add up: 24 new and 3 updated make the 27 rows of the total.
  const add = (id: number, daysAgo: number, more: object) =>
    contactImports.create({
      id,
      usuario_id: COORDINATOR,
      nombre_archivo: `contactos_${id}.csv`,
      tamano_archivo: CONTACTS_FILE.length,
      archivo: storePrivateBytes(CONTACTS_FILE, 'importaciones', '.csv'),
      estado: 'completado',
      contactos_nuevos: 24,
      contactos_actualizados: 3,
      errores_detectados: 0,
      total_registros: 27,
      created_at: inDays(-daysAgo),
      ...more,
    })
  add(1, 30, {})
  // Of 31 rows, 27 were taken, 2 are the errors in the logs, and the other 2 belong to the
  // merchants that were not found.
  add(2, 4, {
    errores_detectados: 2,
    total_registros: 31,
    observaciones: 'Comercios no encontrados (2), cuyas filas no se importaron:\nC-9001, C-9002',
    logs: [
      { fila: 9, error: 'Falta el nombre del contacto', datos: { 'código de comercio': 'C-3010' } },
      {
        fila: 17,
        error: 'El email "ventas@" no es válido',
        datos: { 'código de comercio': 'C-3014', 'nombre contacto': 'Paula Cortés', email: 'ventas@' },
      },
    ],
  })
  // Failed before any row was taken, so the counts are zero and there are no logs.
  add(3, 1, { estado: 'error', contactos_nuevos: 0, contactos_actualizados: 0, total_registros: 0 })
}
