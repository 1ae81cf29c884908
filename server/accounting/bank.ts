/*
 * Plays the part of the banks. signIn opens a session under a random key, answer works through the
 * questions that the bank still has, and sessionOf hands the session out once none is left. From
 * then on accountsAt, cardsAt and linesOf make up what the bank knows from the provider's code,
 * the account number and the day, so the same call gives the same result again. The open sessions
 * are the one thing kept between calls, in a map of at most 500 keys that empties when the process
 * ends.
 */
import { createHash, randomUUID } from 'node:crypto'
import type { BankAccountEntry, BankProvider } from '@/accounting/model/bankAccounts'
import { currentTenant } from '../core/context'
import { dayIn } from '../core/days'

// The banks behind the open-banking service, as far as this server needs them. Whoever signs in is known in memory only.

export const PROVIDERS: BankProvider[] = [
  { code: 'cordillera', name: 'Banco Cordillera', country: 'Chile' },
  { code: 'austral', name: 'Banco Austral', country: 'Chile' },
  { code: 'pampa', name: 'Banco Pampa' },
]

const PASSWORD = 'banco-demo'
type Question = { field: string; context: string; answer: string }
const QUESTIONS: Record<string, Question[]> = {
  austral: [
    { field: 'otp', context: 'Escribe el código que llegó a tu teléfono', answer: '123456' },
    { field: 'pregunta', context: '¿Cómo se llama el sistema que usas?', answer: 'velora' },
  ],
}

/**
 * waiting holds the questions still to be answered, in their order, and an empty list means that
 * the login is complete. last is the question answered most recently, kept so that its answer can
 * come twice. company is the tenant at sign-in.
 */
type Session = { provider: string; company: number | null; waiting: Question[]; last?: Question }
const sessions = new Map<string, Session>()
const MOST_SESSIONS = 500

/**
 * Failures are returned as replies, not thrown, so a caller has to look at status.
 */
const fail = (error: string) => ({ status: 'error', error })

/**
 * Passes on only the field and the text of a question; its answer stays on the server.
 */
function ask(key: string, { field, context }: Question) {
  return { status: 'interaction_required', session_key: key, field, context }
}

/** Without a way to answer questions a login ends where the bank asks one. */
export function signIn(provider: string, username: string, password: string) {
  // The provider is looked up before the password is compared, so an unknown bank gets its own
  // message whatever the password.
  if (!PROVIDERS.some(({ code }) => code === provider)) return fail('El banco no existe.')
  if (!username || password !== PASSWORD) return fail('Usuario o contraseña incorrectos.')
  const key = randomUUID()
  // A copy, because answer shifts questions off this list; on the shared one the first login would
  // use them up for everybody. A bank without an entry, such as pampa, gets an empty list and
  // succeeds at once.
  const waiting = [...(QUESTIONS[provider] ?? [])]
  // Keys that nobody gave back.
  if (sessions.size >= MOST_SESSIONS) sessions.delete([...sessions.keys()][0]!)
  // A Map keeps the order of insertion, so the key dropped above is the oldest one, and the map
  // never grows past MOST_SESSIONS.
  sessions.set(key, { provider, company: currentTenant(), waiting })
  return waiting[0] ? ask(key, waiting[0]) : { status: 'success', session_key: key }
}

export function answer(key: string, field: string, value: string) {
  const session = sessions.get(key)
  if (!session) return fail('La sesión del banco terminó.')
  // Blanks around the value and capitals don't count, so "Velora" fits "velora". With no question
  // left the field has nothing to equal, and the result is false.
  const fits = (question?: Question) =>
    field === question?.field && value.trim().toLowerCase() === question.answer
  // Whoever didn't hear that an answer was right gives it again.
  if (fits(session.waiting[0])) session.last = session.waiting.shift()
  else if (!fits(session.last)) return fail('El banco no aceptó la respuesta.')
  // A repeated answer takes nothing off the list, so it gets the same reply as before: after otp
  // was accepted, sending otp again asks for pregunta once more. A wrong answer leaves the session
  // as it was, to be tried again.
  const next = session.waiting[0]
  return next ? ask(key, next) : { status: 'success', session_key: key }
}

export const signOut = (key: string) => void sessions.delete(key)

/** Whose conversation it is, once the bank has no further question. */
export function sessionOf(key: unknown): Session | undefined {
  // A missing key becomes the text "undefined", which no session has. A session of another company
  // counts as none.
  const session = sessions.get(String(key))
  return session?.waiting.length === 0 && session.company === currentTenant() ? session : undefined
}

export const SESSION_OVER = fail('La sesión del banco terminó. Vuelve a entrar.')

export const accountsAt = (provider: string): Required<BankAccountEntry>[] => {
  // The bank's place in PROVIDERS, from 1, leads its account numbers: austral is 2, so its first
  // account is 200712347890. Reordering PROVIDERS changes the numbers, and with them the movements
  // that linesOf derives.
  const branch = String(PROVIDERS.findIndex(({ code }) => code === provider) + 1)
  const entry = (number: string, type: string, currency: string, balance: number) => ({
    number: `${branch}${number}`,
    id: `${provider}-${number.slice(-4)}`,
    type,
    currency,
    balance,
  })
  return [
    entry('00712347890', 'Cuenta Corriente', 'CLP', 8_400_000),
    entry('00712341122', 'Cuenta de Ahorro', 'CLP', 0),
    entry('00712345566', 'Cuenta en Dólares', 'USD', 12_350.4),
  ]
}

export const cardsAt = (provider: string) => [
  {
    name: 'Visa Empresas',
    number: `4${provider.length}11 2233 4455 6677`,
    limit: 5_000_000,
    used: 1_245_300,
  },
  { name: 'Mastercard', number: `5${provider.length}00 1122 3344 5566`, limit: 2_000_000, used: 0 },
]

export const DESTINATIONS = [
  {
    account: '00-123-45678-9',
    name: 'Arriendos Irarrázaval Ltda.',
    institution: 'Banco Austral',
    currency: 'CLP',
  },
  { account: '88-200-11002-1', name: 'Repuestos POS SpA', institution: 'Banco Cordillera', currency: 'CLP' },
  { account: '17.334.201-5', name: 'Matías Fuentes', institution: 'Banco Pampa', currency: 'CLP' },
]

export type BankLine = {
  /**
   * A day as YYYY-MM-DD, which lets days be compared as text.
   */
  fecha: string
  descripcion: string
  referencia_externa: string | null
  /**
   * Carries the direction; monto is positive either way.
   */
  tipo: 'credito' | 'debito'
  monto: number
}

const CHARGES = [
  'COMPRA COMBUSTIBLE',
  'PAGO PROVEEDOR',
  'PEAJE AUTOPISTA',
  'SUSCRIPCION SOFTWARE',
  'CARGO AUTOMATICO',
]
const DEPOSITS = ['ABONO PAVREL', 'TRANSFERENCIA RECIBIDA', 'DEPOSITO CLIENTE']

/** What comes every month, on the same days as in the company's books. */
const MONTHLY: Record<string, Omit<BankLine, 'fecha'>> = {
  21: { descripcion: 'TRASPASO FONDO TERRENO', referencia_externa: null, tipo: 'debito', monto: 650_000 },
  23: { descripcion: 'COMISION MANTENCION', referencia_externa: 'COM-01', tipo: 'debito', monto: 18_741 },
  28: {
    descripcion: 'NOMINA REMUNERACIONES',
    referencia_externa: 'NOM-07',
    tipo: 'debito',
    monto: 5_600_000,
  },
}

/** One to three movements a day, always the same ones. */
export function linesOf(account: string, currency: string, from: string, until: string): BankLine[] {
  const lines: BankLine[] = []
  // A from later than until gives no lines at all.
  for (let fecha = from; fecha <= until; fecha = dayIn(1, fecha)) {
    // The hash of account and day decides everything random about a day, so ranges that overlap
    // agree on the days they share. bringIn relies on that to recognise what it has already
    // stored.
    const seed = createHash('sha256').update(`${account}${fecha}`).digest()
    const unit = currency === 'CLP' ? 1 : 0.01
    // Two bytes make a number from 0 to 65,535, scaled to most. With bytes 128 and 0 and most 1200
    // that is 0.5 * 1200 + 1 = 601, so 60,100 in CLP or 601.00 in another currency. The + 1 keeps
    // an amount from being zero.
    const amount = (byte: number, most: number) =>
      Math.round(((seed[byte]! * 256 + seed[byte + 1]!) / 65_536) * most + 1) * 100 * unit
    // Multiplying by 0.01 can leave a binary remainder, which would show in the amount and in the
    // key that bringIn compares.
    const money = (value: number) => Math.round(value * 100) / 100
    // Number turns "05" into 5, the form in which MONTHLY has its keys. Accounts in other
    // currencies have no monthly lines.
    const monthly = currency === 'CLP' ? MONTHLY[Number(fecha.slice(8))] : undefined
    if (monthly) lines.push({ fecha, ...monthly })
    lines.push({
      fecha,
      descripcion: CHARGES[seed[0]! % CHARGES.length]!,
      referencia_externa: seed[1]! % 2 ? `OP${fecha.replaceAll('-', '').slice(2)}${seed[1]}` : null,
      tipo: 'debito',
      monto: money(amount(2, 1200)),
    })
    // True for 86 of the 256 values of a byte, so about one day in three has a deposit.
    if (seed[4]! % 3 === 0) {
      lines.push({
        fecha,
        descripcion: DEPOSITS[seed[5]! % DEPOSITS.length]!,
        referencia_externa: `AB${seed[6]}${seed[7]}`,
        tipo: 'credito',
        monto: money(amount(8, 18_000)),
      })
    }
  }
  return lines
}
