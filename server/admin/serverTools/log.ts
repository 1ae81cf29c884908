import type { LOG_LEVELS, LogEntry } from '@/admin/model/serverTools'
import { now } from '../../core/clock'
import { localTime } from '../../core/days'
import { page } from '../../core/replies'
import { type Answered, whenAnswered } from '../../core/request/answered'
import { get } from '../../core/routes'
import { superAdmin } from '../superAdmin'

const KEPT = 2000
type Level = (typeof LOG_LEVELS)[number]

const entries: (LogEntry & { number: number })[] = []
let last = 0

/** A line break would let a text begin an entry of its own. */
const oneLine = (text: string) => text.replace(/\s*[\r\n]+\s*/g, ' ')

export function log(level: Level, message: string, extra?: string) {
  entries.push({
    number: ++last,
    timestamp: localTime(now()).replace('T', ' '),
    level,
    message: oneLine(message),
    ...(extra && { extra }),
  })
  if (entries.length > KEPT) entries.splice(0, entries.length - KEPT)
}

/** Failures quote what they stumbled over, such as a piece of what somebody sent. */
const withoutQuotes = (stack: string) => stack.replace(/(["'`]).+?\1/g, '$1…$1')

const levelOf = ({ status, method }: Answered): Level =>
  status >= 500 ? 'error' : status >= 400 ? 'warning' : method === 'GET' ? 'debug' : 'info'

whenAnswered(answered => {
  const { method, route = 'sin ruta', status, milliseconds, user, failure } = answered
  // The page that shows the log would feed itself.
  if (route === 'admin.logs.poll') return
  const who = user === null ? 'visitante' : `usuario ${user}`
  const stack = failure instanceof Error ? withoutQuotes(failure.stack ?? failure.message) : undefined
  log(levelOf(answered), `${method} ${route}: ${status} en ${Math.round(milliseconds)} ms, ${who}`, stack)
})

/** So that whoever opens the page for the first time sees what each kind looks like. */
const STACK = 'Error: connect ETIMEDOUT\n    at Socket.connect (red.ts:12)\n    at enviar (correo.ts:48)'
const SAMPLES: [Level, string, string?][] = [
  ['emergency', 'Muestra: la base de datos no responde', STACK],
  ['alert', 'Muestra: queda menos del 5 % del disco'],
  ['critical', 'Muestra: el servicio de correo no responde', STACK],
  ['error', 'Muestra: no se pudo leer un documento', STACK],
  ['warning', 'Muestra: una consulta tardó 3,2 s'],
  ['notice', 'Muestra: cambió la configuración del correo'],
  ['info', 'Servidor iniciado'],
  ['debug', 'Muestra: 14 registros en la memoria'],
]
for (const sample of SAMPLES) log(...sample)

const since = (cursor: number) =>
  entries.filter(({ number }) => number > cursor).map(({ number: _, ...entry }) => entry)

export default [
  get('admin.logs.index', { path: '/admin/logs', guard: superAdmin }, () =>
    page('admin/serverTools/LogViewerIndex', {
      initialEntries: since(last - 500),
      cursor: last,
    }).confidential(),
  ),
  get('admin.logs.poll', { path: '/admin/logs/poll', guard: superAdmin }, ({ query }) => {
    const asked = Number(query.cursor)
    // After a restart the numbers begin anew: whoever waits for a higher one would hear nothing more.
    return { entries: since(Number.isFinite(asked) && asked <= last ? asked : 0), cursor: last }
  }),
]
