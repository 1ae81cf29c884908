/*
 * Turns the rows of a merchant sheet into stored merchants, terminals and contacts, and records
 * what was done and what was doubtful. `remember` goes through the whole file once, and its result
 * must be passed to `takeRows` for each batch of that import, because it carries what earlier rows
 * have shown. Within a batch each row brings its merchant first, then its terminal, then its
 * contact. The lookup maps are built per batch and updated with each write, so a row sees what the
 * rows before it did.
 */
import { readNumber } from '@/lib/amounts'
import { samePhone } from '@/lib/phones'
import type { MerchantContactRecord, MerchantRecord } from '@/servicedesk/model/merchant'
import type { ImportRow } from '../../core/readRows'
import type { Saved } from '../../core/records'
import { fold } from '../../core/text'
import { byKey } from '../exports/columns'
import { merchantContacts, merchants } from '../merchants/records'
import { isSerial, type TerminalSerial, terminalSerials } from '../serials/serials'
import { importDuplicates, importLogs, type MerchantImport } from './merchantImports'

/**
 * The keys also define `Field`, so a key added here becomes a field of each row.
 */
export const MERCHANT_TITLES = {
  codigo: ['Código', 'Código de comercio', 'Código comercio'],
  nombre: ['Nombre de fantasía', 'Nombre fantasía', 'Comercio', 'Nombre'],
  razon_social: ['Razón social'],
  rut: ['RUT'],
  direccion: ['Dirección'],
  comuna: ['Comuna'],
  region: ['Región'],
  serie: ['Serie', 'N° de serie'],
  ddll: ['DDLL'],
  valorizado: ['Valorizado', 'Valor'],
  contacto: ['Contacto', 'Nombre contacto'],
  telefono: ['Teléfono', 'Teléfono contacto'],
} as const

type Field = keyof typeof MERCHANT_TITLES
type Fields = Record<Field, string>
export type MerchantRow = ImportRow<Field>

type Merchant = Saved<Omit<MerchantRecord, 'contactos'>>
type Contact = Saved<Omit<MerchantContactRecord, 'comercio'>>

/** What an import remembers from batch to batch. */
export type ImportMemory = {
  /**
   * The whole file, not one batch. `start` and `end` of `takeRows` are positions in it, and
   * `earlier` has the same positions.
   */
  rows: MerchantRow[]
  /** For each row, the merchant that an earlier one gave the same terminal to. */
  earlier: (string | undefined)[]
  /** Merchants and contacts that were counted already. */
  counted: Set<string>
}

/** "N/A" at two merchants isn't one terminal that moved. */
const serialOf = ({ serie }: Pick<Fields, 'serie'>) => (isSerial(serie) ? serie.toUpperCase() : '')

/**
 * Has to see all rows at once, so that a terminal is known again when its two rows fall into
 * different batches.
 */
export function remember(rows: MerchantRow[]): ImportMemory {
  const last = new Map<string, string>()
  const earlier = rows.map(({ fields }) => {
    const serial = serialOf(fields)
    const known = last.get(serial)
    // Keeps the latest merchant, not the first: for a serial at A, B and C, the third row gets B.
    // Rows without a serial stay out, or they would all look like one terminal.
    if (serial) last.set(serial, fields.codigo)
    return known
  })
  return { rows, earlier, counted: new Set() }
}

type Counts = Pick<MerchantImport, 'comercios_nuevos' | 'comercios_actualizados' | 'duplicados_detectados'>

/** Takes over a batch of rows: merchants are created or brought up to date, their terminals and people follow. */
export function takeRows(
  record: Saved<MerchantImport>,
  memory: ImportMemory,
  start: number,
  end: number,
): Counts {
  const { comercios_nuevos, comercios_actualizados, duplicados_detectados } = record
  // Starts from the totals of the record, so the result is the sum up to this batch and replaces
  // the old totals instead of being added to them.
  const counts = { comercios_nuevos, comercios_actualizados, duplicados_detectados }
  const known = new Map(merchants.all().map(merchant => [merchant.codigo_comercio, merchant]))
  const terminals = new Map(terminalSerials.all().map(terminal => [terminal.serie, terminal]))
  const people = byKey(merchantContacts.all(), ({ codigo_comercio }) => codigo_comercio)

  const log = (codigo_comercio: string, accion: string, descripcion: string) =>
    importLogs.create({ importacion_id: record.id, codigo_comercio, accion, descripcion })
  // Count and record are made together, so the total agrees with the stored list.
  const clash = (codigo_comercio: string, tipo: string, serie: string | null, datos_originales: object) => {
    counts.duplicados_detectados++
    importDuplicates.create({ importacion_id: record.id, codigo_comercio, serie, tipo, datos_originales })
  }
  /** A merchant stands in as many rows as it has terminals, and counts once. */
  const isFirst = (key: string) => {
    const { size } = memory.counted
    // `add` leaves the size as it was for a known key. Asking therefore also marks the key, and a
    // second call with it gives false.
    return memory.counted.add(key).size > size
  }

  const takeMerchant = (code: string, fields: Fields) => {
    const merchant = known.get(code)
    const changes = changesFor(merchant, fields)
    if (!merchant) {
      // The code serves as the trade name until `changes`, spread after it, brings a better one.
      known.set(code, merchants.create({ codigo_comercio: code, nombre_fantasia: code, ...changes }))
      if (isFirst(code)) counts.comercios_nuevos++
      log(code, 'comercio_creado', `Comercio creado: ${changes.nombre_fantasia ?? code}`)
    } else if (Object.keys(changes).length) {
      known.set(code, merchants.update(merchant.id, changes))
      // The key is the same as for a creation, so a merchant that this import created and a later
      // row changed counts as new alone.
      if (isFirst(code)) counts.comercios_actualizados++
      log(code, 'comercio_actualizado', `Datos actualizados: ${Object.keys(changes).join(', ')}`)
    }
  }

  const takeTerminal = (code: string, fields: Fields, earlier: string | undefined) => {
    const serie = serialOf(fields)
    if (!serie) {
      if (fields.serie) log(code, 'valor_ilegible', `"${fields.serie}" no es una serie`)
      return
    }
    const worth = readNumber(fields.valorizado)
    if (worth === null && fields.valorizado)
      log(code, 'valor_ilegible', `Serie ${serie}: el valorizado "${fields.valorizado}" no es un número`)
    // A missing or unreadable value becomes 0, which `movedTo` takes as nothing said.
    const sent = { ddll: fields.ddll || null, valorizado: Math.round(worth ?? 0) }
    // Must come before the lookup: the earlier row has stored the terminal, and this one would
    // pass for a terminal known before the import.
    if (earlier === code) return clash(code, 'serie_duplicada_excel', serie, {})
    const stored = terminals.get(serie)
    if (!stored) {
      terminals.set(serie, terminalSerials.create({ serie, codigo_comercio: code, retirada: false, ...sent }))
      log(code, 'serie_agregada', `Serie ${serie} agregada`)
      return
    }
    const { ddll, valorizado, codigo_comercio } = stored
    // The stored values stay as they are. Both versions go into the record for someone to compare.
    if (codigo_comercio === code) {
      return clash(code, 'serie_existente_bd', serie, {
        datos_excel: sent,
        serie_existente: { ddll, valorizado },
      })
    }
    terminals.set(serie, movedTo(code, stored, sent))
    log(code, 'serie_transferida', `Serie ${serie} transferida desde ${codigo_comercio}`)
    // `earlier` is another merchant here, since the same one returned above. The terminal thus
    // moved within the file, as TA1 from A-1 to A-2; without `earlier` it moved away from where it
    // was stored.
    if (earlier)
      return clash(code, 'serie_cambio_comercio', serie, {
        comercio_anterior: earlier,
        codigo_comercio: code,
      })
    clash(code, 'serie_transferida', serie, {
      ...{ comercio_anterior: codigo_comercio, comercio_nuevo: code, serie },
      datos_actualizados: sent,
    })
  }

  const takePerson = (code: string, { contacto, telefono }: Fields) => {
    if (!contacto && !telefono) return
    const there = people.get(code) ?? []
    const same = there.find(person => isSame(person, contacto, telefono))
    // Asked before the branch, so that a person created by this row is marked too. Three equal
    // rows then give one contact and no duplicate, while a contact stored before the import is
    // reported once.
    const isNews = isFirst(`${code} ${fold(contacto)} ${telefono}`)
    if (same) {
      if (!isNews) return
      clash(code, 'contacto_duplicado', null, {
        datos_excel: { contacto_nombre: contacto || null, contacto_telefono: telefono || null },
        contacto_existente: { contacto_nombre: same.contacto, contacto_telefono: same.telefono },
      })
      return
    }
    const person = merchantContacts.create({
      codigo_comercio: code,
      contacto: contacto || telefono,
      telefono: telefono || null,
      validacion: '',
    })
    people.set(code, [...there, person])
    log(code, 'contacto_agregado', `Contacto agregado: ${person.contacto}`)
  }

  // `end` is exclusive and may not go beyond the number of rows, as the row is read without a
  // check.
  for (let index = start; index < end; index++) {
    const { line, fields } = memory.rows[index]!
    const { codigo } = fields
    if (!codigo) {
      log('', 'fila_omitida', `Fila ${line}: falta el código de comercio`)
      continue
    }
    takeMerchant(codigo, fields)
    takeTerminal(codigo, fields, memory.earlier[index])
    takePerson(codigo, fields)
  }
  return counts
}

/** What the row says of the merchant and isn't stored so. Empty cells take nothing away. */
function changesFor(merchant: Merchant | undefined, fields: Fields): Partial<Merchant> {
  const { nombre, razon_social, rut, direccion, comuna, region } = fields
  // A row with "Calle 1" and no comuna takes the stored one, say "Ñuñoa", and gives "Calle 1,
  // Ñuñoa".
  const address = [direccion, comuna || merchant?.comuna].filter(Boolean).join(', ')
  // The legal name stands in for a missing trade name only at a new merchant. A known one gets an
  // empty text, which the filter drops, and keeps its name.
  const said = {
    ...{ nombre_fantasia: nombre || (merchant ? '' : razon_social), razon_social, rut, comuna, region },
    ...(direccion && { direccion, dir_concat: address }),
  }
  // A row that repeats what is stored gives an empty object, and `takeMerchant` then neither
  // writes nor logs.
  const changed = Object.entries(said).filter(
    ([field, value]) => value && value !== merchant?.[field as keyof Merchant],
  )
  return Object.fromEntries(changed)
}

/**
 * Two telephones decide alone: one number under two names is one person, and one name with two
 * numbers is two. If either lacks a telephone, the names decide.
 */
const isSame = (person: Contact, name: string, phone: string) =>
  phone && person.telefono ? samePhone(person.telefono, phone) : fold(person.contacto) === fold(name)

function movedTo(
  codigo_comercio: string,
  { id, ddll, valorizado }: Saved<TerminalSerial>,
  sent: Pick<TerminalSerial, 'ddll' | 'valorizado'>,
) {
  // Null and 0 give way to the stored values: TA1, sent without either, keeps D1 and 89900 at its
  // new merchant. A terminal that was withdrawn is in use again.
  return terminalSerials.update(id, {
    codigo_comercio,
    ddll: sent.ddll || ddll,
    valorizado: sent.valorizado || valorizado,
    retirada: false,
    retirada_at: null,
  })
}
