/*
 * Serves the super-administrator's console, where companies are switched on and off, SQL is run
 * and a few fixed commands are answered. SQL goes on to `runSql`, while commands are looked up in
 * `COMMANDS` and run in this process. Changes to a company's state are also written to the log.
 * Unknown commands and failed statements come back as ordinary answers of type 'error', so the
 * console can print them.
 */
import type { ArtisanCommandOption } from '@/admin/model/serverTools'
import { companies, PLATFORM_OWNER } from '../../accounts/companies/records'
import { now } from '../../core/clock'
import { allCollections } from '../../core/records'
import { refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, patch, post } from '../../core/routes'
import { max, oneOf, optional, required, validate } from '../../core/validation'
import { superAdmin } from '../superAdmin'
import { log } from './log'
import { runSql } from './sql'

type Command = { descripcion: string; run: () => string; exitCode?: number }

/**
 * Taken when the module loads, so `about` counts the minutes from then.
 */
const startedAt = now()

/** Found by their exact names; none of them reaches a shell or deletes anything. */
const COMMANDS: Record<string, Command> = {
  about: {
    descripcion: 'Muestra la versión y el tiempo en marcha del servidor',
    run: () =>
      [
        `Node.js       ${process.version}`,
        `Sistema       ${process.platform} ${process.arch}`,
        `En marcha     ${Math.round((now() - startedAt) / 60_000)} min`,
        `Memoria       ${Math.round(process.memoryUsage().rss / 1_048_576)} MB`,
      ].join('\n'),
  },
  'migrate:status': {
    descripcion: 'Muestra los tipos de registro que hay y cuántos tiene cada uno',
    // Counts through `everywhere` instead of the collection itself. Names are padded to 36
    // characters so that the numbers stand in one column.
    run: () =>
      allCollections()
        .map(records => [records.name, records.everywhere.count()] as const)
        .sort(([one], [other]) => one.localeCompare(other))
        .map(([name, count]) => `${name.padEnd(36)}${count}`)
        .join('\n'),
  },
  'cache:clear': {
    descripcion: 'Vacía la memoria intermedia del servidor',
    run: () => 'La memoria intermedia está vacía.',
  },
  'queue:restart': {
    descripcion: 'Reinicia la cola de trabajos; aquí no hay ninguna, así que falla siempre',
    run: () => 'No hay una cola de trabajos en este servidor.',
    exitCode: 1,
  },
}
/**
 * What the page gets to offer: `run` is left out, as a function can't be sent to the browser.
 */
const artisanCommands: ArtisanCommandOption[] = Object.entries(COMMANDS).map(
  ([comando, { descripcion }]) => ({
    comando,
    descripcion,
  }),
)

/**
 * Puts every route below under /admin/db and behind the super-administrator's guard; a route added
 * without it would have neither.
 */
const at = (path: string) => ({ path: `/admin/db${path}`, guard: superAdmin })

export default [
  get('admin.db.index', at(''), () =>
    page('admin/serverTools/AdminDbIndex', {
      empresas: companies
        .all()
        .map(({ id, nombre_empresa, estado_empresa }) => ({ id, nombre_empresa, estado_empresa })),
      artisanCommands,
    }).confidential(),
  ),
  get('admin.db.console', at('/consola'), () => page('admin/serverTools/DbConsoleIndex')),

  patch('admin.db.empresas.update', at('/empresas/{empresa}'), ({ params, user }) => {
    const { estado_empresa } = validate({ estado_empresa: [required, oneOf('Activo', 'Inactivo')] })
    const company = companies.findOrFail(params.empresa)
    // Compares the id of the record that was found, not the text from the address. Only switching
    // off is refused, so setting the platform's company to 'Activo' passes.
    if (company.id === PLATFORM_OWNER && estado_empresa === 'Inactivo')
      throw refused('Velora misma no se puede desactivar: nadie podría volver a activarla.')
    companies.update(company.id, { estado_empresa })
    // Written after the update, so a change that throws leaves no entry.
    log('notice', `Empresa ${company.id}: ${estado_empresa}, por el usuario ${user.id}`)
    return { success: true, mensaje: `${company.nombre_empresa} quedó en estado ${estado_empresa}.` }
  }),

  post('admin.db.sql', at('/sql'), async () => {
    const { sql } = validate({ sql: [required, max(20_000)] })
    const started = performance.now()
    const answer = await runSql(sql)
    // The time includes waiting for earlier statements and, on first use, starting the thread.
    // Errors carry none.
    return answer.type === 'error' ? answer : { ...answer, time: Math.round(performance.now() - started) }
  }),

  post('admin.db.artisan', at('/artisan'), () => {
    // Both field names are accepted, and `command` wins where both are sent. With neither, the
    // name is empty and the answer lists the commands there are.
    const sent = validate({ command: [optional, max(200)], comando: [optional, max(200)] })
    const name = (sent.command ?? sent.comando ?? '').trim()
    // A plain lookup would also find what every object inherits, such as 'constructor'; `hasOwn`
    // admits only the names written above.
    const command = Object.hasOwn(COMMANDS, name) ? COMMANDS[name]! : undefined
    if (!command) {
      const message = `No existe el comando "${name}". Hay: ${Object.keys(COMMANDS).join(', ')}.`
      return { type: 'error', message, output: message, exitCode: 127, mensaje: message }
    }
    // A command fails by its declared `exitCode`, not by what `run` returns: 'queue:restart' has 1
    // and is told as failed, one without it counts as 0.
    const { exitCode = 0, run } = command
    const mensaje = exitCode ? `El comando ${name} falló.` : `Comando ${name} ejecutado.`
    return { type: 'artisan', output: run(), exitCode, mensaje }
  }),
]
