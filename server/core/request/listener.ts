import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Socket } from 'node:net'
import { getRequestListener, type HttpBindings } from '@hono/node-server'
import type { Client } from '../pages/shell'
import type { Control } from './control'
import type { FindRoute } from './findRoute'
import { handle } from './handle'
import { packedOnTheWay } from './packed'
import { staticResponse } from './staticFiles'

type Listener = (request: IncomingMessage, response: ServerResponse) => void

/** Sends each request to who answers it: the tests' control, files, the client's sources, or a named route. */
export function listener(find: FindRoute, client: Client, buildDir: string, control?: Control): Listener {
  const respond = async (request: Request, socket: Socket) => {
    const serve = async () =>
      (await staticResponse(request, buildDir, client.routes)) ??
      handle(request, socket.remoteAddress ?? '', find, client)
    if (!control) return serve()
    return (await control.answer(request)) ?? control.meddle(request, serve, socket)
  }
  const respondOrComplain = async (request: Request, socket: Socket) => {
    try {
      return packedOnTheWay(await respond(request, socket), request)
    } catch (error) {
      // An address or a body that can't be read at all.
      const isCallersFault = error instanceof URIError || error instanceof SyntaxError
      if (!isCallersFault) console.error(error)
      return new Response(null, { status: isCallersFault ? 400 : 500 })
    }
  }
  const pages = getRequestListener(
    (request, env) => respondOrComplain(request, (env as HttpBindings).incoming.socket),
    // Handlers return the platform's own responses, which must stay recognisable.
    { overrideGlobalObjects: false },
  )
  const { sources } = client.assets
  return (request, response) => {
    const isSource = request.url?.startsWith('/build/') && !client.routes.at(request.url)
    if (sources && isSource) sources(request, response, () => void pages(request, response))
    else void pages(request, response)
  }
}
