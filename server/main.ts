/*
 * Starts the server with settings from the environment, then prints its address and the demo
 * accounts that can sign in. If the start fails, it prints the reason and ends with exit code 1.
 */
import { showMessages } from './core/outbox'
import { portals } from './core/portal'
import { createServer } from './core/server'
import { users } from './core/staff'

const {
  PORT = '8000',
  DATA_DIR,
  BUILD_DIR,
  VELORA_DEV,
  VELORA_CONTROL,
  DEMO_PASSWORD = 'velora-demo',
} = process.env

try {
  const server = await createServer({
    port: Number(PORT),
    dataDir: DATA_DIR,
    buildDir: BUILD_DIR,
    dev: VELORA_DEV === '1',
    control: VELORA_CONTROL === '1',
  })
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    // `once` leaves a second signal of the same kind to Node's default, which ends the process
    // even if closing hangs.
    process.once(signal, () => void server.close().then(() => process.exit(0)))
  }
  welcome(server.url)
  showMessages()
} catch (error) {
  console.error(explain(error as NodeJS.ErrnoException))
  process.exit(1)
}

function welcome(url: string) {
  const people = users.everywhere.all().filter(({ email }) => email.endsWith('@velora.test'))
  const rows = people.map(
    ({ email, roles }) => `  ${email.padEnd(28)} ${roles.join(', ') || 'no permissions'}`,
  )
  for (const { path, emails } of portals) {
    const customers = emails().filter(email => email.endsWith('@velora.test'))
    rows.push('', `Customers, at ${url}${path}:`, ...customers.map(email => `  ${email}`))
  }
  console.log(
    `\nVelora is at ${url}\n\nThe password of everyone here is ${DEMO_PASSWORD}:\n${rows.join('\n')}\n`,
  )
}

function explain(error: NodeJS.ErrnoException): string {
  if (error.code === 'EADDRINUSE') {
    // With the default port 8000 the advice reads `PORT=8001 npm start`.
    return `Port ${PORT} is taken. To use another one: PORT=${Number(PORT) + 1} npm start`
  }
  // For `EBUSY` the message alone is enough; other errors show their stack.
  return (error.code === 'EBUSY' ? error.message : error.stack) ?? error.message
}
