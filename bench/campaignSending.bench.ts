/*
 * Measures, on a server in this same process, how quickly a campaign for 5000 contacts starts and
 * how long its sending holds up the event loop. Contacts and campaign are written straight into
 * the records, the start goes over HTTP as a signed-in user, and the sends are then counted until
 * all have appeared. Bench and server share one event loop, so a delay the monitor sees is one
 * that other requests would have had too.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { monitorEventLoopDelay } from 'node:perf_hooks'
import { setTimeout } from 'node:timers/promises'
import { asTenant } from '../server/core/context'
import { createServer } from '../server/core/server'
import { transaction } from '../server/core/transaction'
import { addPeople } from '../server/messaging/campaigns/people'
import { campaigns, sends } from '../server/messaging/campaigns/records'
import { merchantContacts, merchants } from '../server/servicedesk/merchants/records'
import type { Figure } from './run'

const PEOPLE = 5000
const COMPANY = 2
const PATIENCE = 60_000

/** A campaign for thousands begins, and colleagues go on working while it sends. */
export default async (): Promise<Figure[]> => {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-bench-'))
  const server = await createServer({ port: 0, dataDir, control: true })
  try {
    const headers = await signedIn(server.url)
    const id = asTenant(COMPANY, () => transaction(campaignForThousands))
    const out = () => asTenant(COMPANY, () => sends.count({ campana_id: id }))
    const pressed = performance.now()
    // The redirect isn't followed, so the time covers the start alone and not the page it leads
    // to. A 3xx counts as success below.
    const response = await fetch(`${server.url}/crm/herramientas/campanas/${id}/iniciar`, {
      method: 'POST',
      headers,
      redirect: 'manual',
    })
    if (response.status >= 400) throw new Error(`The start answered ${response.status}`)
    const start = performance.now() - pressed
    // Switched on after the start has answered, so what that request held up is not in this
    // figure. The monitor counts in nanoseconds: a max of 80,000,000 is reported as 80 ms.
    const waits = monitorEventLoopDelay({ resolution: 1 })
    waits.enable()
    // Counting runs on the very loop being watched, so a shorter pause than 100 ms would add to
    // the delay it measures.
    for (const end = Date.now() + PATIENCE; out() < PEOPLE; await setTimeout(100))
      if (Date.now() > end) throw new Error(`Only ${out()} of ${PEOPLE} messages went out`)
    waits.disable()
    return [
      { name: 'campaign_5000_started', value: start, unit: 'ms', goal: 1000 },
      { name: 'campaign_5000_others_wait', value: waits.max / 1e6, unit: 'ms', goal: 100 },
    ]
  } finally {
    await server.close()
    rmSync(dataDir, { recursive: true, force: true })
  }
}

function campaignForThousands(): number {
  const { codigo_comercio } = merchants.all()[0]!
  const ids = Array.from({ length: PEOPLE }, (_, index) => {
    const email = `persona${index}@velora.test`
    return merchantContacts.create({ codigo_comercio, contacto: `Persona ${index}`, email, validacion: '' })
      .id
  })
  const step = { canal: 'email', condicion_tipo: 'siempre', dias_espera: 0, horas_espera: 0 } as const
  const campaign = campaigns.create({
    nombre: 'Para miles',
    tipo: 'email',
    estado: 'borrador',
    creador_id: 3,
    pasos: [{ ...step, id: 1, numero_paso: 1, asunto: 'Novedades', cuerpo_html: '<p>Hola {{nombre}}</p>' }],
  })
  addPeople(campaign, ids, 'qpl_contacto_id')
  return campaign.id
}

async function signedIn(url: string): Promise<Record<string, string>> {
  const body = JSON.stringify({ email: 'coordinador@velora.test' })
  const response = await fetch(`${url}/__control/sign-in`, { method: 'POST', body })
  const cookies = response.headers.getSetCookie().map(cookie => cookie.split(';')[0]!)
  const token = cookies.find(cookie => cookie.startsWith('XSRF-TOKEN='))?.slice('XSRF-TOKEN='.length)
  // The cookie carries the token URL-encoded, while the header needs it decoded.
  return {
    Accept: 'application/json',
    Cookie: cookies.join('; '),
    'X-XSRF-TOKEN': decodeURIComponent(token ?? ''),
  }
}
