import 'fake-indexeddb/auto'
import { Blob, File } from 'node:buffer'
import { HttpNetworkError, type HttpRequestConfig, HttpResponseError, type Page } from '@inertiajs/core'
import { http, router } from '@inertiajs/react'
import { vi } from 'vitest'
import { sendThrough } from '@/lib/requestSteps'
import { inWritersName } from '@/offline/queue/nameWriters'

/** What the server does with one request: a page, a status, or no answer at all. */
export type Answer =
  | { component?: string; props?: Record<string, unknown>; url?: string }
  | { status: number; headers?: Record<string, string>; data?: object }
  | 'lost'

type Handler = (request: HttpRequestConfig) => Answer | Promise<Answer>

// The test browser's own files can't be stored in its database; the ones of Node can.
const { constructor: NodeFormData } = await new Response(new URLSearchParams('a=1')).formData()
Object.assign(globalThis, { Blob, File, FormData: NodeFormData })

export const technician = { id: 7, name: 'Tomás', email: 'tecnico@velora.test', id_empresa_pertenece: 2 }

/** The real page router, talking to a server that answers as the test says. Keeps every request. */
export class FakeServer {
  readonly requests: HttpRequestConfig[] = []
  handle: Handler = () => ({})
  /** Whom the session belongs to, as the check before a replay learns it. */
  user: object | null = technician

  constructor() {
    http.setClient({
      request: async config => {
        this.requests.push(config)
        // No network answers within the same turn, and the router counts on that.
        await new Promise(resolve => setTimeout(resolve))
        return reply(config, await this.handle(config))
      },
    })
    sendThrough(inWritersName)
    vi.stubGlobal('fetch', async (url: string) => {
      if (url.includes('csrf')) return Response.json({ token: 'fresh' })
      return Response.json(page({ props: { auth: { user: this.user } } }), {
        headers: { 'X-Inertia': 'true' },
      })
    })
  }

  get writes() {
    return this.requests.filter(({ method }) => method !== 'get')
  }
}

/** A first page of the technician, in the shell that the server puts around it. */
export function openPage(): void {
  const initialPage = page({})
  document.body.innerHTML = '<div id="app"></div>'
  document.getElementById('app')!.dataset.page = JSON.stringify(initialPage)
  router.init({
    initialPage,
    resolveComponent: name => name,
    swapComponent: async () => undefined,
  })
}

export function setOnline(online: boolean): void {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online)
}

function page({
  component = 'areas/List',
  props,
  url = '/areas',
}: Exclude<Answer, 'lost' | { status: number }>): Page {
  return {
    component,
    url,
    version: '1',
    props: { auth: { user: technician }, errors: {}, knowsRepeatedWrites: true, ...props },
    flash: {},
    rescuedProps: [],
    rememberedState: {},
  }
}

function reply({ url }: HttpRequestConfig, answer: Answer) {
  if (answer === 'lost') throw new HttpNetworkError('Network error', url)
  if ('status' in answer) {
    const response = {
      status: answer.status,
      data: JSON.stringify(answer.data ?? ''),
      headers: answer.headers ?? {},
    }
    throw new HttpResponseError(`Status ${answer.status}`, response, url)
  }
  return { status: 200, data: JSON.stringify(page(answer)), headers: { 'x-inertia': 'true' } }
}
