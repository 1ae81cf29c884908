/*
 * Serves the pages and actions for journal entries: list, export, forms, and the steps from draft
 * to published or annulled. Requests are checked here for their form only; whether an entry fits
 * the books is decided by the ledger, which throws before anything is stored. List and export
 * share one query, so a download holds what the filters let through, on all pages. Creating and
 * changing share one reading of the form, which hands the ledger a complete draft.
 */
import { fullName } from '@/lib/people'
import { requireRead } from '../core/headers/edits'
import { filtered, paginated, sentFilters } from '../core/lists'
import { back, backToList, page, redirect } from '../core/replies'
import { del, get, post, put } from '../core/routes'
import { users } from '../core/staff'
import { transaction } from '../core/transaction'
import { date, idOf, max, number, optional, required, validate } from '../core/validation'
import { workbook } from '../core/workbooks'
import { nearDay } from '../finance/days'
import { entryRow } from './entryRows'
import {
  annulEntry,
  changeEntry,
  chartByCode,
  createEntry,
  type EntryDraft,
  isBookable,
  publishEntry,
  removeEntry,
} from './ledger'
import { MAY } from './permissions'
import { accounts, bankMovements, type Entry, entries, journals } from './records'

/**
 * Newest day first unless the request sorts otherwise. Sorting by journal goes by its code, since
 * the entry itself holds only an id.
 */
const asked = () =>
  filtered(entries.all(), {
    search: ['numero', 'descripcion'],
    filters: ['estado', 'diario_id'],
    days: { fecha: ['fecha_desde', 'fecha_hasta'] },
    sort: '-fecha',
    sortable: { diario: ({ diario_id }) => journals.find(diario_id)?.codigo },
  })

/**
 * Journals out of use are included, because older entries may still belong to them and have to be
 * found by the filter.
 */
const journalChoices = () => journals.all().map(({ id, codigo, nombre }) => ({ id, codigo, nombre }))

/**
 * New entries are offered only journals in use. An existing one also gets its own, even if that is
 * out of use by now: changeEntry refuses to move it to another, so the form has to be able to send
 * it back.
 */
const formProps = (entry?: Entry) => ({
  cuentas: chartByCode().filter(isBookable),
  diarios: journals
    .where(({ id, activo }) => activo || id === entry?.diario_id)
    .map(({ id, codigo, nombre }) => ({ id, codigo, nombre })),
})

const LABELS = {
  diario_id: 'diario',
  'lineas.*.cuenta_id': 'cuenta',
  'lineas.*.descripcion': 'glosa',
}

/**
 * Reads the form into what createEntry and changeEntry take. Lines may be missing altogether: a
 * draft can be empty, and publishEntry is what asks for at least two.
 */
function sentDraft(entry?: Entry): EntryDraft {
  const { lineas, ...rest } = validate(
    {
      diario_id: [required, idOf(journals)],
      fecha: [required, date, nearDay],
      descripcion: [optional, max(500)],
      'lineas.*.cuenta_id': [required, idOf(accounts)],
      'lineas.*.descripcion': [optional, max(255)],
      'lineas.*.debe': [optional, number],
      'lineas.*.haber': [optional, number],
      'lineas.*.tercero': [optional, max(255)],
      'lineas.*.centro_costo': [optional, max(255)],
      'lineas.*.vencimiento': [optional, date, nearDay],
    },
    { labels: LABELS, record: entry },
  )
  // A side left empty counts as 0: a line with only a debit of 5000 goes on as debe 5000 and haber
  // 0.
  const lines = (lineas ?? []).map(line => ({ ...line, debe: line.debe ?? 0, haber: line.haber ?? 0 }))
  // The ledger compares days as text. With a time behind it, the last day of a period would sort
  // after the period's end and fall outside it, so only the ten characters of the day are kept.
  return { ...rest, fecha: rest.fecha.slice(0, 10), lineas: lines }
}

export default [
  get('contabilidad.asientos.index', { permission: MAY.seeEntries }, () =>
    page('accounting/entries/AsientosIndex', {
      asientos: (({ data, meta }) => ({ data: data.map(entryRow), meta }))(paginated(asked(), { size: 25 })),
      filters: sentFilters(),
      diarios: journalChoices(),
    }),
  ),

  get('contabilidad.asientos.exportar', { permission: MAY.seeEntries }, () =>
    workbook(
      'asientos',
      [
        { title: 'Número', value: line => line.numero },
        { title: 'Fecha', value: line => line.fecha },
        { title: 'Diario', value: line => line.diario },
        { title: 'Descripción', value: line => line.descripcion, width: 36 },
        { title: 'Estado', value: line => line.estado },
        { title: 'Cuenta', value: line => line.codigo },
        { title: 'Nombre de la cuenta', value: line => line.cuenta, width: 32 },
        { title: 'Glosa', value: line => line.glosa, width: 28 },
        { title: 'Debe', value: line => line.debe, format: '#,##0.00' },
        { title: 'Haber', value: line => line.haber, format: '#,##0.00' },
      ],
      asked().flatMap(({ lineas, diario_id, ...entry }) =>
        lineas.map(({ cuenta_id, descripcion, debe, haber }) => {
          // One row for each line, with the entry's own columns repeated; an entry without lines
          // gives no row. An account that is no longer found leaves its two columns blank.
          const account = accounts.find(cuenta_id)
          return {
            ...entry,
            diario: journals.find(diario_id)?.codigo,
            codigo: account?.codigo,
            cuenta: account?.nombre,
            glosa: descripcion,
            debe,
            haber,
          }
        }),
      ),
    ),
  ),

  get('contabilidad.asientos.create', { permission: MAY.seeEntries }, () =>
    page('accounting/entries/AsientoCreate', formProps()),
  ),

  post('contabilidad.asientos.store', { permission: MAY.seeEntries }, ({ user }) => {
    // The author is the user of the request and is set after the form's values, so nothing sent
    // can replace it.
    const entry = createEntry({ ...sentDraft(), creador_id: user.id })
    return redirect('contabilidad.asientos.show', { asiento: entry.id }).with({
      success: `Asiento ${entry.numero} creado como borrador.`,
    })
  }),

  get('contabilidad.asientos.show', { permission: MAY.seeEntries }, ({ params }) => {
    const entry = entries.findOrFail(params.asiento)
    // Entries can be without an author, and then the page gets no name.
    const author = users.find(entry.creador_id)
    return page('accounting/entries/AsientoShow', {
      asiento: {
        ...entryRow(entry),
        lineas: entry.lineas.map(line => {
          const account = accounts.find(line.cuenta_id)
          return {
            ...line,
            cuenta: account && { id: account.id, codigo: account.codigo, nombre: account.nombre },
          }
        }),
      },
      creador: author && fullName(author),
    })
  }),

  get('contabilidad.asientos.edit', { permission: MAY.seeEntries }, ({ params }) => {
    // Somebody may have published it while it was being written: the form says so and keeps what was typed.
    const asiento = entries.findOrFail(params.asiento)
    return page('accounting/entries/AsientoEdit', { asiento, ...formProps(asiento) })
  }),

  put('contabilidad.asientos.update', { permission: MAY.seeEntries }, ({ params }) => {
    const entry = entries.findOrFail(params.asiento)
    // The draft carries no author, so the one stored at creation stays. An entry that is no longer
    // a draft is refused by changeEntry.
    changeEntry(entry.id, sentDraft(entry))
    return redirect('contabilidad.asientos.show', { asiento: entry.id }).with({
      success: `Asiento ${entry.numero} actualizado.`,
    })
  }),

  del('contabilidad.asientos.destroy', { permission: MAY.seeEntries }, ({ params }) => {
    // Read before the removal, since the message still names the number afterwards.
    const { numero } = entries.findOrFail(params.asiento)
    removeEntry(params.asiento!)
    const origin = back()
    // Going back to the entry's own page would ask for a record that is gone, so from there the
    // way leads to the list. The query is cut off first: an address ending in /12?tab=1 still
    // counts as the page of entry 12.
    const isOwnPage = origin.url.split('?')[0]?.endsWith(`/${params.asiento}`)
    return (isOwnPage ? backToList('contabilidad.asientos.index') : origin).with({
      success: `Borrador ${numero} eliminado.`,
    })
  }),

  post(
    'contabilidad.asientos.publicar',
    { path: '/contabilidad/asientos/{asiento}/publicar', permission: MAY.seeEntries },
    ({ params }) => {
      // Comes before publishing, so that if it throws, the entry is still a draft.
      requireRead(entries.findOrFail(params.asiento))
      const { numero } = publishEntry(params.asiento!)
      return back().with({ success: `Asiento ${numero} publicado.` })
    },
  ),

  post(
    'contabilidad.asientos.anular',
    { path: '/contabilidad/asientos/{asiento}/anular', permission: MAY.seeEntries },
    ({ params }) => {
      const { motivo } = validate({ motivo: [required, max(500)] })
      // Looked up before the annulment, so that the message goes by the link as it stood until
      // then. The parameter is text and the stored id a number, hence the conversion.
      const movement = bankMovements.first({ asiento_id: Number(params.asiento) })
      const { numero } = transaction(() => annulEntry(params.asiento!, motivo))
      const rest = movement ? ' Su movimiento del banco vuelve a estar pendiente.' : ''
      return back().with({ success: `Asiento ${numero} anulado.${rest}` })
    },
  ),
]
