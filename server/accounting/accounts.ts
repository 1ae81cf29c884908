/*
 * Serves the chart of accounts: its pages, the saving and removing of accounts, and their import
 * from a spreadsheet. The resource at the end is given `checkChange` and `checkRemoval`, which
 * refuse by throwing whatever would upset closed periods, postings or the accounts the system
 * uses. An import goes another way: `columnsOf` finds the columns, `readRow` judges each row, and
 * `importRows` writes only when no row has a complaint. It doesn't pass through the resource's
 * rules, so a limit changed there, such as the 30 characters of a code, has to be changed in
 * `readRow` too.
 */
import {
  ACCOUNT_FLAGS,
  type AccountKind,
  accountClassOptions,
  type LedgerAccountRecord,
} from '@/accounting/model/accounts'
import { accountMappingKeys } from '@/accounting/model/mapping'
import { invalid, refused } from '../core/refusals'
import { resource } from '../core/resource'
import { get, post } from '../core/routes'
import { fold } from '../core/text'
import { transaction } from '../core/transaction'
import {
  file,
  fileOf,
  flag,
  idOf,
  integer,
  max,
  min,
  oneOf,
  optional,
  required,
  unique,
  validate,
} from '../core/validation'
import { readWorkbook, type SheetRow, workbook } from '../core/workbooks'
import { recentEntries } from './entryRows'
import { chartByCode, chartToday, countInClosedPeriod, hasPostings } from './ledger'
import { MAY } from './permissions'
import { accountGroups, accountMapping, accounts, journals } from './records'

/**
 * The form's rule and the import both use these. The import compares them with folded text, so
 * they have to be written in lower case and without accents.
 */
const KINDS = ['activo', 'pasivo', 'patrimonio', 'ingreso', 'gasto', 'costo'] as const
/**
 * Taken from the options themselves, so that one added there is accepted here as well.
 */
const CLASSES = accountClassOptions.map(({ value }) => value)

/**
 * The stored record has no balance; an account's page takes its account from `chartToday` instead.
 */
type Account = Omit<LedgerAccountRecord, 'saldo'>

const choiceOf = ({ id, codigo, nombre }: Account) => ({ id, codigo, nombre })

/** An account and what stands below it: nothing may lie within itself. */
function branchOf(id: number): Set<number> {
  // Goes through the chart until a pass adds nothing, since an account may be listed before the
  // one above it. With 3 under 2 under 1, listed as 3, 2, 1, the branch of 1 gains 2 in the first
  // pass and 3 in the second; the third ends it. The set can only grow up to the size of the
  // chart, so this ends even if accounts contain each other.
  const branch = new Set([id])
  let size = 0
  while (size !== branch.size) {
    size = branch.size
    for (const account of accounts.all()) {
      if (account.padre_id && branch.has(account.padre_id)) branch.add(account.id)
    }
  }
  return branch
}

/** By these the statements place what stands on an account, and add it up in those above. */
const PLACING = {
  tipo: 'Crea otra cuenta de ese tipo.',
  padre_id: 'Crea otra cuenta ahí.',
  permite_movimientos: 'Crea otra cuenta para eso.',
} as const

/**
 * The first rule broken throws, so the later ones aren't reached. A new account has no postings,
 * role or branch yet and passes as it is; otherwise the values are returned unchanged.
 */
function checkChange(values: Partial<Account>, account?: Account) {
  if (!account) return values
  const branch = branchOf(account.id)
  // The branch holds the account itself too, so this also refuses an account as its own parent.
  if (values.padre_id && branch.has(values.padre_id))
    throw invalid({ padre_id: 'Una cuenta no puede estar debajo de sí misma.' })
  // Compared with `false` on purpose: a request that doesn't send the field leaves it as it is. An
  // account that was closed to postings before isn't questioned again.
  if (values.permite_movimientos === false && account.permite_movimientos && hasPostings(account.id))
    throw invalid({ permite_movimientos: 'Tiene movimientos: sin ellos el balance dejaría de cuadrar.' })
  // An account may have several roles; the first one found is enough to refuse and gives its name
  // and kind to the messages.
  const role = accountMappingKeys.find(([key]) => accountMapping()[key] === account.id)
  if (role && values.permite_movimientos === false && account.permite_movimientos)
    throw invalid({ permite_movimientos: `El sistema la usa como "${role[1]}" y le anota movimientos.` })
  if (role && values.tipo && values.tipo !== account.tipo)
    throw invalid({ tipo: `El sistema la usa como "${role[1]}", que es de tipo ${role[3]}.` })
  // A field counts as moved only if it was sent and differs. Null and undefined are taken as the
  // same, so an account without a parent isn't moved by a form that sends `padre_id: null`.
  const moved = (Object.keys(PLACING) as (keyof typeof PLACING)[]).filter(
    name => name in values && (values[name] ?? null) !== (account[name] ?? null),
  )
  // Asks about the whole branch, not just the account: what stands on the accounts below is added
  // up in this one and would move along with it. Each moved field gets its own message.
  if (moved.length > 0 && countInClosedPeriod(branch))
    throw invalid(
      Object.fromEntries(
        moved.map(name => [
          name,
          `Tiene movimientos en períodos cerrados, cuyos reportes cambiarían. ${PLACING[name]}`,
        ]),
      ),
    )
  return values
}

function checkRemoval(account: Account) {
  // A journal may name the account in any of three places, and one is enough to keep it.
  const named = journals.first(journal =>
    [
      journal.cuenta_debito_defecto_id,
      journal.cuenta_credito_defecto_id,
      journal.cuenta_suspensa_id,
    ].includes(account.id),
  )
  // The first reason that holds is the one told. If none does, the chain ends in a falsy value and
  // the removal goes on.
  const reason =
    (account.es_cuenta_sistema && 'es una cuenta del sistema') ||
    (accounts.first({ padre_id: account.id }) && 'tiene subcuentas') ||
    (hasPostings(account.id) && 'tiene movimientos') ||
    (Object.values(accountMapping()).includes(account.id) && 'el sistema la usa: mira el mapeo de cuentas') ||
    (named && `la usa el diario ${named.codigo}`)
  if (reason) throw refused(`La cuenta ${account.codigo} no se puede eliminar: ${reason}.`)
}

/**
 * The order matters: `readRow` takes the first five by position, and the template fills its
 * columns by the same positions. The flags follow in the order of `ACCOUNT_FLAGS`.
 */
const HEADING = [
  'Código',
  'Nombre',
  'Tipo',
  'Naturaleza',
  'Cuenta padre',
  ...ACCOUNT_FLAGS.map(([, label]) => label),
]
/**
 * Each row has one cell per title, five and then one for each flag. A flag added to
 * `ACCOUNT_FLAGS` needs a cell here at the same place.
 */
const EXAMPLE = [
  ['1', 'Activos', 'activo', 'deudora', '', 'no', 'no', 'no', 'no', 'no', 'no', 'sí'],
  ['1.1', 'Activo Corriente', 'activo', 'deudora', '1', 'no', 'no', 'no', 'no', 'no', 'no', 'sí'],
  ['1.1.01', 'Caja', 'activo', 'deudora', '1.1', 'sí', 'no', 'no', 'no', 'no', 'no', 'sí'],
]
const MOST = 10_000

/**
 * Without a `complaint` the row is fine. `above` is the parent's code as written in the sheet; it
 * becomes an id only when the account is created.
 */
type Row = {
  line: number
  cells: SheetRow['cells']
  complaint?: string
  account: Omit<Account, 'id'>
  above: string
}

/**
 * The keys are folded answers, so "Sí" is looked up as "si". An answer that isn't listed gives
 * undefined, which `readRow` reports instead of taking it for a no.
 */
const ANSWERS: Record<string, boolean> = {
  si: true,
  s: true,
  x: true,
  1: true,
  true: true,
  no: false,
  n: false,
  0: false,
  false: false,
}
/** In use, and open to postings, is what isn't said otherwise. */
const USUAL = new Set<string>(['permite_movimientos', 'activo'])

/** Where each of our columns stands in the file, whose people may have written them without their accents. */
function columnsOf(rows: SheetRow[]) {
  // Only the first row's cells are asked for the titles. If two titles fold to the same text, the
  // last one counts.
  const names = new Map(Object.keys(rows[0]?.cells ?? {}).map(name => [fold(name), name]))
  const places = new Map(HEADING.map(title => [title, names.get(fold(title))]))
  return ({ cells }: SheetRow, title: string) => String(cells[places.get(title) ?? ''] ?? '').trim()
}

/** What a row of the sheet means, with what is wrong in it. */
function readRow(row: SheetRow, textOf: ReturnType<typeof columnsOf>, known: Set<string>): Row {
  const [codigo = '', nombre = '', sentKind = '', sentNature = '', above = ''] = HEADING.slice(0, 5).map(
    title => textOf(row, title),
  )
  // Not yet known to be a kind, whatever the type says: the check against `KINDS` below decides
  // that.
  const tipo = fold(sentKind) as AccountKind
  // Decides the nature where the sheet leaves it blank: "Pasivo" becomes "acreedora", "Gasto"
  // becomes "deudora". A nature that is written wins over this.
  const isCredit = ['pasivo', 'patrimonio', 'ingreso'].includes(tipo)
  const nature = fold(sentNature) || (isCredit ? 'acreedora' : 'deudora')
  // A blank cell takes the usual answer: yes for `activo`, no for `conciliable`. Only a written
  // answer can be unclear.
  const flags = ACCOUNT_FLAGS.map(([name, label]) => {
    const answer = textOf(row, label)
    return [name, answer ? ANSWERS[fold(answer)] : USUAL.has(name), label] as const
  })
  const unclear = flags.find(([, answer]) => answer === undefined)
  // Only the first complaint of a row is told. The last `undefined` turns a plain false into no
  // complaint at all.
  const complaint =
    (!codigo && 'Falta el código') ||
    (!nombre && 'Falta el nombre') ||
    (codigo.length > 30 && 'El código es demasiado largo') ||
    (nombre.length > 255 && 'El nombre es demasiado largo') ||
    (known.has(codigo) && `La cuenta ${codigo} ya existe o está dos veces en el archivo`) ||
    (!KINDS.includes(tipo) && `El tipo "${sentKind}" no existe: usa ${KINDS.join(', ')}`) ||
    (!['deudora', 'acreedora'].includes(nature) && `La naturaleza "${sentNature}" no existe`) ||
    (unclear && `"${unclear[2]}" se responde con sí o no`) ||
    undefined
  // `nivel` is replaced in `importRows`, where the parent is known. No sheet can make a system
  // account.
  return {
    line: row.line,
    cells: row.cells,
    complaint,
    above,
    account: {
      codigo,
      nombre,
      tipo,
      naturaleza: nature as Account['naturaleza'],
      nivel: 1,
      es_cuenta_sistema: false,
      ...(Object.fromEntries(flags) as Record<(typeof flags)[number][0], boolean>),
    },
  }
}

/** All rows or none: half a chart helps nobody. */
export function importRows(rows: SheetRow[]) {
  const known = new Set(accounts.all().map(({ codigo }) => codigo))
  const textOf = columnsOf(rows)
  const read = rows.map(row => {
    const result = readRow(row, textOf, known)
    // Added after the row is read, so that it isn't taken for its own duplicate, but a later row
    // with the same code is. Rows with a complaint are added too: those below them needn't
    // complain of a missing parent as well.
    known.add(result.account.codigo)
    return result
  })
  // Needs every code of the file, so it waits until all rows are read: a parent may stand further
  // down than its children.
  for (const row of read) {
    if (!row.complaint && row.above && !known.has(row.above))
      row.complaint = `No hay una cuenta padre ${row.above}`
    // The check before lets this case through, because the row's own code is among the known ones.
    if (!row.complaint && row.above === row.account.codigo)
      row.complaint = 'No puede estar debajo de sí misma'
  }
  const rejected = read.flatMap(({ line, cells, complaint }) =>
    complaint ? [{ row: line, reason: complaint, data: cells }] : [],
  )
  if (rejected.length > 0) return { creadas: 0, rechazadas: rejected }
  // If a later round throws, the accounts that earlier rounds created are undone with it.
  transaction(() => {
    const byCode = new Map(
      accounts.all().map(account => [account.codigo, { id: account.id, nivel: account.nivel }]),
    )
    // Those above come first, however the sheet is ordered.
    let waiting = read
    // Each round creates the accounts whose parent exists by now. With 7.1 under 7 written first,
    // round one creates 7 at level 1, and round two creates 7.1 at level 2.
    while (waiting.length > 0) {
      const ready = waiting.filter(({ above }) => !above || byCode.has(above))
      // Each parent named is in the chart or in the file, so if no row is ready, the rest hang
      // from a circle, such as A under B and B under A. Without this the loop would never end.
      if (ready.length === 0) throw refused('Las cuentas padre del archivo se contienen unas a otras.')
      for (const { account, above } of ready) {
        const parent = byCode.get(above)
        // Held at 10, the highest level that the form accepts too: an account below one of level
        // 10 gets 10 as well.
        const nivel = Math.min(10, (parent?.nivel ?? 0) + 1)
        const { id } = accounts.create({ ...account, nivel, padre_id: parent?.id ?? null })
        byCode.set(account.codigo, { id, nivel })
      }
      const done = new Set(ready)
      waiting = waiting.filter(row => !done.has(row))
    }
  })
  return { creadas: read.length, rechazadas: [] }
}

export default [
  get('contabilidad.plan-cuentas.plantilla', { permission: MAY.seeAccounts }, () =>
    workbook(
      'plan_de_cuentas',
      HEADING.map((title, at) => ({ title, value: (row: string[]) => row[at] })),
      EXAMPLE,
    ),
  ),
  post('contabilidad.plan-cuentas.importar', { permission: MAY.seeAccounts }, async () => {
    const { archivo } = validate({ archivo: [required, file, fileOf('xlsx', 'xls', 'csv'), max(10_000)] })
    const { rows } = await readWorkbook(archivo, { most: MOST, field: 'archivo' })
    // Rejected rows don't make the request fail: `creadas` and `rechazadas` say what came of the
    // file.
    return { success: true, ...importRows(rows) }
  }),
  ...resource('contabilidad.plan-cuentas', {
    records: accounts,
    permission: MAY.seeAccounts,
    also: ['show'],
    screens: {
      index: 'accounting/accounts/PlanCuentasIndex',
      create: 'accounting/accounts/CuentaContableCreate',
      edit: 'accounting/accounts/CuentaContableEdit',
      show: 'accounting/accounts/CuentaContableShow',
    },
    props: { list: 'cuentas', record: 'cuenta' },
    search: ['codigo', 'nombre'],
    filters: ['tipo'],
    sort: 'codigo',
    // The set finds rows by identity, so `chartByCode` has to hand out the same objects as the
    // records do; copies would leave the list empty. The order is that of the chart, not of
    // `rows`.
    shape: rows => {
      const asked = new Set(rows)
      // Thousands come at once, with no more than the list shows.
      return chartByCode()
        .filter(account => asked.has(account))
        .map(({ id, codigo, nombre, tipo, nivel, permite_movimientos, activo }) => ({
          id,
          codigo,
          nombre,
          tipo,
          nivel,
          permite_movimientos,
          activo,
        }))
    },
    rules: {
      codigo: [required, max(30), unique(accounts, 'codigo')],
      nombre: [required, max(255)],
      tipo: [required, oneOf(...KINDS)],
      naturaleza: [required, oneOf('deudora', 'acreedora')],
      clase: [optional, oneOf(...CLASSES)],
      padre_id: [optional, idOf(accounts)],
      grupo_cuenta_id: [optional, idOf(accountGroups)],
      descripcion: [optional, max(1000)],
      nivel: [required, integer, min(1), max(10)],
      permite_movimientos: [flag],
      requiere_partner: [flag],
      requiere_centro_costo: [flag],
      requiere_fecha_vencimiento: [flag],
      conciliable: [flag],
      moneda_extranjera: [flag],
      activo: [flag],
    },
    labels: {
      codigo: 'código',
      padre_id: 'cuenta padre',
      grupo_cuenta_id: 'grupo',
      descripcion: 'descripción',
    },
    texts: {
      stored: 'Cuenta creada exitosamente.',
      updated: 'Cuenta actualizada exitosamente.',
      destroyed: 'Cuenta eliminada exitosamente.',
    },
    // Leaves out the account and all below it, the same branch that `checkChange` refuses as a
    // parent. A new account can choose from the whole chart.
    formProps: (_, account) => {
      const branch = account ? branchOf(account.id) : new Set()
      return {
        cuentasPadre: chartByCode()
          .filter(({ id }) => !branch.has(id))
          .map(choiceOf),
        grupos: accountGroups.all(),
      }
    },
    // The account and its subaccounts come from one reading of the chart.
    showProps: (_, account) => {
      const chart = chartToday()
      return {
        cuenta: chart.find(({ id }) => id === account.id),
        padre: accounts.find(account.padre_id) ?? null,
        grupo: accountGroups.find(account.grupo_cuenta_id) ?? null,
        subcuentas: chart.filter(({ padre_id }) => padre_id === account.id),
        asientos: recentEntries(({ lineas }) => lineas.some(({ cuenta_id }) => cuenta_id === account.id)),
      }
    },
    saving: checkChange,
    removing: checkRemoval,
  }),
]
