import { createHash } from 'node:crypto'
import { readFileSync, realpathSync, rmSync, writeFileSync } from 'node:fs'
import { createConnection, createServer, type Server } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

export type Hold = { release(): Promise<void> }

/**
 * Keeps other servers away from the data for as long as this process lives. The system itself closes a door whose
 * process was killed, which the number of a process doesn't say: another program may have got it since.
 */
export async function holdData(dir: string): Promise<Hold> {
  const door = doorOf(dir)
  const pidFile = join(dir, 'server.pid')
  if (await answers(door)) {
    const message = `Process ${readPid(pidFile)} already serves the data in ${dir}.`
    throw Object.assign(new Error(message), { code: 'EBUSY' })
  }
  if (!isPipe) rmSync(door, { force: true })
  const server = await opened(door)
  writeFileSync(pidFile, String(process.pid))
  // A killed server leaves the database's own lock behind.
  rmSync(join(dir, 'velora.sqlite.lock'), { recursive: true, force: true })
  return {
    async release() {
      await new Promise(done => server.close(done))
      rmSync(pidFile, { force: true })
    },
  }
}

const isPipe = process.platform === 'win32'

/** The data's own folder may lie too deep for the path of a socket. */
function doorOf(dir: string): string {
  const name = `velora-${createHash('sha256').update(realpathSync(dir)).digest('hex').slice(0, 16)}`
  return isPipe ? `\\\\.\\pipe\\${name}` : join(tmpdir(), `${name}.sock`)
}

function answers(door: string): Promise<boolean> {
  return new Promise(resolve => {
    const knock = createConnection(door)
    knock.once('connect', () => resolve(true)).once('error', () => resolve(false))
    knock.once('connect', () => knock.destroy())
  })
}

function opened(door: string): Promise<Server> {
  return new Promise((resolve, reject) => {
    const server = createServer(visitor => visitor.destroy())
    server.once('error', reject)
    server.listen(door, () => resolve(server.unref()))
  })
}

function readPid(file: string): string {
  try {
    return readFileSync(file, 'utf8')
  } catch {
    return ''
  }
}
