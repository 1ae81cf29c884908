import type { HttpRequestConfig, HttpResponse } from '@inertiajs/core'
import { http } from '@inertiajs/react'

type Send = (config: HttpRequestConfig) => Promise<HttpResponse>
/** Stands between the page router and the network: it may change what is sent, and what comes back. */
export type RequestStep = (config: HttpRequestConfig, next: Send) => Promise<HttpResponse>

/** Called once: every request of the page router goes through these, the first one first. */
export function sendThrough(...steps: RequestStep[]): void {
  const own = http.getClient()
  const request = steps.reduceRight<Send>(
    (next, step) => config => step(config, next),
    config => own.request(config),
  )
  http.setClient({ request })
}
