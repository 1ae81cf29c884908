import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { type OwnServer, startServer } from './server'

/**
 * Workers come and go, after each failure and for each kind of browser. Those that follow each other in one place share
 * its server, which this process starts when the first one asks.
 */
export async function keepServers(): Promise<() => Promise<void>> {
  const servers = new Map<number, Promise<OwnServer>>()
  const serverOf = (place: number) => {
    const known = servers.get(place)
    if (known) return known
    const forget = () => {
      if (servers.get(place) === server) servers.delete(place)
    }
    const server = startServer(forget)
    servers.set(place, server)
    // The next test may have better luck.
    server.catch(forget)
    return server
  }

  const keeper = createServer((request, response) => {
    serverOf(Number(request.url?.slice(1))).then(
      ({ url }) => response.end(url),
      (error: Error) => response.writeHead(500).end(error.message),
    )
  })
  await new Promise<void>(resolve => keeper.listen(0, '127.0.0.1', resolve))
  process.env.TEST_SERVERS = `http://127.0.0.1:${(keeper.address() as AddressInfo).port}`

  return async () => {
    keeper.close()
    for (const server of await Promise.allSettled(servers.values()))
      if (server.status === 'fulfilled') server.value.stop()
  }
}

/** The address of the server in this place. */
export async function askForServer(place: number): Promise<string> {
  const response = await fetch(`${process.env.TEST_SERVERS}/${place}`)
  const answer = await response.text()
  if (!response.ok) throw new Error(answer)
  return answer
}
