/*
 * Times four screens in a real browser after their data has been blown up on the way from the
 * server: a calendar, a mail campaign's editor, its choice of recipients and a list of flow
 * answers. Routes on a page change or replace the server's replies, then the page is used as a
 * person would use it. The measurements run one after another in a single signed-in context, each
 * on a page of its own that is closed afterwards. The calendar's figure is a ratio between two
 * sizes; the others are milliseconds.
 */
import type { BrowserContext } from '@playwright/test'
import { pressAndPaint, typeAndPaint, usual } from './acts'
import { computingOf, signIn, withClient } from './browser'
import type { Figure } from './run'

/** Campaigns and the clients' calendar, as large companies have them. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    const choice = await chooseContacts(context)
    return [
      { name: 'appointments_1500_by_150', value: await months(context), unit: 'times', goal: 4 },
      { name: 'campaign_ten_mails_key', value: await typeInMail(context), unit: 'ms', goal: 16 },
      { name: 'contacts_20000_chosen_tick', value: choice.tick, unit: 'ms', goal: 50 },
      { name: 'contacts_20000_chosen_key', value: choice.key, unit: 'ms', goal: 50 },
      { name: 'flow_answer_1mb_opened', value: await openAnswer(context), unit: 'ms', goal: 200 },
    ]
  })

type Props = Record<string, unknown>

/** The real screen, reached from another one, with as many records as `change` makes. */
async function openWith(context: BrowserContext, address: string, change: (props: Props) => Props) {
  const page = await context.newPage()
  // A full page load carries no x-inertia header and passes unchanged; only the JSON of a visit
  // within the app is enlarged. That is why the callers load a page first and then click their way
  // to the records. What `change` returns is laid over the props, so it may name just the ones it
  // replaces.
  await page.route(
    url => url.pathname === address,
    async route => {
      const response = await route.fetch()
      if (!response.headers()['x-inertia']) return route.fulfill({ response })
      const answer = await response.json()
      await route.fulfill({
        response,
        json: { ...answer, props: { ...answer.props, ...change(answer.props) } },
      })
    },
  )
  return page
}

/** A month with ten times as many appointments, from the server's reply to the paint. */
async function months(context: BrowserContext): Promise<number> {
  // The route reads this at the moment it answers, so a new value holds from the next month that
  // is turned to.
  let count = 150
  const page = await openWith(context, '/whatsapp/calendario', ({ citas, filtros }) => {
    const [known] = citas as object[]
    const first = Date.parse((filtros as { desde: string }).desde)
    // Thirty-five days are five weeks of the calendar. With 1500 appointments a day gets 42 or 43,
    // with 150 it gets 4 or 5. Number 13 falls on the fourteenth day from 09:00 to 09:30.
    return {
      citas: Array.from({ length: count }, (_, index) => ({
        ...known,
        id: 10_000 + index,
        fecha: new Date(first + (index % 35) * 86_400_000).toISOString().slice(0, 10),
        hora_inicio: `${String(8 + (index % 12)).padStart(2, '0')}:00`,
        hora_fin: `${String(8 + (index % 12)).padStart(2, '0')}:30`,
      })),
    }
  })
  await page.goto('/whatsapp/calendario')
  const next = page.getByRole('button', { name: 'Mes siguiente' })
  await next.waitFor()
  const turn = async (size: number) => {
    count = size
    const times: number[] = []
    for (let round = 0; round < 4; round++) {
      times.push(
        await computingOf(page, async () => {
          await next.click()
          // Keeps the reply and the drawing that follows it inside the measured act.
          await page.waitForTimeout(1500)
        }),
      )
    }
    // Other work on the machine can only lengthen a round, so the shortest one is nearest to the
    // true cost.
    return Math.min(...times)
  }
  const few = await turn(150)
  const many = await turn(1500)
  await page.close()
  // Ten times the appointments may take up to four times as long. A ratio depends less on the
  // speed of the machine than milliseconds do.
  return many / few
}

/** Ten mails of 50 kB each, and a letter more in the subject of one. */
async function typeInMail(context: BrowserContext): Promise<number> {
  const text = `<p>${'Tenemos novedades para {{empresa}}. '.repeat(20)}</p>`
  const page = await openWith(context, '/crm/herramientas/campanas/2/edit', ({ campana }) => {
    const { pasos } = campana as { pasos: object[] }
    // The paragraph has 727 characters, so it is repeated 69 times and gives 50,163.
    const cuerpo_html = text.repeat(Math.ceil(50_000 / text.length))
    return {
      campana: {
        ...(campana as object),
        pasos: Array.from({ length: 10 }, (_, index) => ({
          ...pasos[0],
          id: index + 1,
          numero_paso: index + 1,
          cuerpo_html,
        })),
      },
    }
  })
  await page.goto('/crm/herramientas/campanas/2')
  await page.getByRole('link', { name: 'Editar' }).click()
  const subject = page.getByLabel('Asunto').nth(1)
  await subject.scrollIntoViewIfNeeded()
  // Lets the ten mails finish loading, so that their start isn't counted with the first letters.
  await page.waitForTimeout(3000)
  const field = (await subject.elementHandle())!
  const key = await usual(page, round => field.evaluate(typeAndPaint, `Novedades ${round}`))
  await page.close()
  return key
}

/** Twenty thousand chosen contacts, of which a page is on show. */
async function chooseContacts(context: BrowserContext) {
  const page = await context.newPage()
  // The ids 1 to 20,000 are made up here and the server is never asked for them.
  await page.route('**/campanas/contactos/ids*', route =>
    route.fulfill({ json: { ids: Array.from({ length: 20_000 }, (_, index) => index + 1) } }),
  )
  await page.goto('/crm/herramientas/campanas/create')
  await page.getByRole('tab', { name: 'Destinatarios' }).click()
  await page.getByRole('button', { name: /que coinciden/ }).click()
  // This text proves that all the ids have arrived; ticking earlier would measure a smaller
  // choice.
  await page.getByText('20.000 destinatarios elegidos').waitFor()
  await page.waitForTimeout(2000)
  const boxes = await page.getByRole('main').getByRole('checkbox').elementHandles()
  // The rounds go through the boxes and start over at the end: with 16 boxes, round 17 presses the
  // second one.
  const tick = await usual(page, round => boxes[round % boxes.length]!.evaluate(pressAndPaint))
  const search = (await page.getByLabel('Buscar contactos').elementHandle())!
  // The search text goes a, ab, abc and back to a, so it differs from one round to the next.
  const key = await usual(page, round => search.evaluate(typeAndPaint, 'abc'.slice(0, 1 + (round % 3))))
  await page.close()
  return { tick, key }
}

/** A client's answer of a megabyte, in its scrolling box. */
async function openAnswer(context: BrowserContext): Promise<number> {
  const line = 'Todo en orden, gracias por la visita. '
  const page = await openWith(context, '/whatsapp/flows-meta/1/respuestas', ({ respuestas }) => {
    const page = respuestas as { data: object[] }
    // 26 times 38 characters are 988 for a field, and a thousand fields make nearly a megabyte.
    // All answers on the page share this one object before it is sent as JSON.
    const response_data = Object.fromEntries(
      Array.from({ length: 1000 }, (_, index) => [`campo_${index}`, line.repeat(26)]),
    )
    return { respuestas: { ...page, data: page.data.map(answer => ({ ...answer, response_data })) } }
  })
  await page.goto('/whatsapp/flows-meta/1')
  await page.getByRole('link', { name: 'Ver respuestas' }).click()
  const button = page.getByRole('button', { name: 'Ver datos' }).first()
  await button.waitFor()
  await page.waitForTimeout(1500)
  const times: number[] = []
  for (let round = 0; round < 5; round++) {
    const handle = (await button.elementHandle())!
    times.push(await computingOf(page, () => handle.evaluate(pressAndPaint)))
    // The dialog has to be gone before the next round, or the press would not open it anew.
    await page.keyboard.press('Escape')
    await page.getByRole('dialog').waitFor({ state: 'hidden' })
  }
  await page.close()
  return Math.min(...times)
}
