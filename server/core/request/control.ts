import type { Socket } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { emit } from '../broadcast'
import { moveClock } from '../clock'
import { resetDemo } from '../demo'
import { doDueWork, planAnew } from '../due'
import { outbox } from '../outbox'
import { forgetOrders, orderRefusal } from '../outside'
import { json } from '../replies'
import { endSessions, renewSession, saveSession, sessionCookies, sessionFor } from '../sessions'
import { users } from '../staff'
import { recordEffects, recordedEffects } from './effects'
import { behaveForeign } from './manners'

const PREFIX = '/__control/'

type Fault = {
  method?: string
  /** An address without its query; `*` stands for any rest. */
  path: string
  /** Answered instead of doing anything. */
  status?: number
  delay?: number
  /** Does what was asked and then breaks the connection. */
  drop?: boolean
  times?: number
}

export type Control = {
  /** The answer to a control request, or nothing for any other. */
  answer(request: Request): Promise<Response | undefined>
  /** Lets the faults that tests ordered happen to a request. */
  meddle(request: Request, respond: () => Promise<Response>, connection: Socket): Promise<Response>
}

/** The tests' hold on the server: broken answers, events, time, and the demo company as it was. */
export function createControl(): Control {
  let faults: Fault[] = []
  const running = new Set<Promise<Response>>()
  recordEffects()

  const actions: Record<string, (body: never) => unknown> = {
    'POST fault': (fault: Fault) => void faults.push({ times: 1, ...fault }),
    'POST emit': ({ channel, event, data }: { channel: string; event: string; data?: unknown }) =>
      emit({ channel, event, data }),
    'POST clock': ({ offset }: { offset: number }) => moveClock(offset),
    'POST manners': ({ foreign }: { foreign: boolean }) => behaveForeign(foreign),
    'POST refusal': ({ service, text }: { service: string; text: string }) => orderRefusal(service, text),
    'POST reset': async () => {
      faults = []
      // What a page of the test before has asked for ends before the next one, and what still comes of it is nobody's.
      await Promise.allSettled(running)
      endSessions()
      forgetWishes()
      recordEffects()
      await resetDemo()
      planAnew()
      doDueWork()
    },
    'POST sign-in': ({ email }: { email: string }) => signInAs(email),
    'GET effects': recordedEffects,
    'GET outbox': () => outbox.all(),
  }

  return {
    async answer(request) {
      const { pathname } = new URL(request.url)
      if (!pathname.startsWith(PREFIX)) return undefined
      const action = actions[`${request.method} ${pathname.slice(PREFIX.length)}`]
      if (!action) return json({ message: `Known: ${Object.keys(actions).join(', ')}` }, 404)
      const text = await request.text()
      const result = await action((text ? JSON.parse(text) : {}) as never)
      return result instanceof Response ? result : json(result ?? { success: true })
    },

    async meddle(request, serve, connection) {
      const respond = () => {
        const response = serve().finally(() => running.delete(response))
        running.add(response)
        return response
      }
      const fault = faults.find(fault => fits(fault, request))
      if (!fault) return respond()
      fault.times = (fault.times ?? 1) - 1
      if (fault.times <= 0) faults = faults.filter(other => other !== fault)
      if (fault.delay) await wait(fault.delay)
      if (fault.status) return json({ success: false, message: `HTTP ${fault.status}` }, fault.status)
      const response = await respond()
      return fault.drop ? brokenOff(connection) : response
    },
  }
}

/** An answer that never began would be asked for again by the browser itself. This one begins, on a busy machine too. */
function brokenOff(connection: Socket): Response {
  const before = connection.bytesWritten
  const hasBegun = () => connection.destroyed || connection.bytesWritten > before
  const body = new ReadableStream({
    start: answer => answer.enqueue(new TextEncoder().encode(' ')),
    pull: async () => {
      do await wait(20)
      while (!hasBegun())
      connection.destroy()
    },
  })
  return new Response(body, { headers: { 'Content-Length': '1000' } })
}

/** Time runs as it does, and the world outside behaves. */
export function forgetWishes() {
  forgetOrders()
  moveClock(0)
  behaveForeign(false)
}

function fits({ method, path }: Fault, request: Request): boolean {
  if (method && method.toUpperCase() !== request.method) return false
  const { pathname } = new URL(request.url)
  if (!path.includes('*')) return pathname === path
  const pattern = path.split('*').map(part => part.replace(/[.+?^${}()|[\]\\]/g, '\\$&'))
  return new RegExp(`^${pattern.join('.*')}$`).test(pathname)
}

/** A session without the sign-in page, for tests that are about something else. */
function signInAs(email: string): Response {
  const user = users.everywhere.first({ email })
  if (!user) return json({ message: `Nobody has the address ${email}.` }, 404)
  const session = sessionFor({}, '127.0.0.1', '')
  renewSession(session, user.id)
  saveSession(session)
  const response = json({ success: true, id: user.id })
  for (const cookie of sessionCookies(session)) response.headers.append('Set-Cookie', cookie)
  return response
}
