/*
 * Measures four screens of human resources in one signed-in browser context and returns a figure
 * with a goal for each. Two figures are times in ms; the other two divide one measurement by
 * another from the same run, so they depend less on how fast the machine is. The visits to the
 * list, the billing and the year pass through `visitWith`, which puts larger props into the
 * server's answer, and through `least`, which repeats the visit and keeps the lowest figure.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { typeAndPaint, usual } from './acts'
import { computingOf, signIn, withClient } from './browser'
import type { Figure } from './run'
import { longestTask } from './tasks'

/** Of several, the quickest: the rest of the machine delays the others. */
const ROUNDS = 3

/** Human resources at the size of a large company. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context)
    return [
      { name: 'registration_long_keystroke', value: await typeInRegistration(context), unit: 'ms', goal: 16 },
      { name: 'billing_60_to_list_50', value: await openBilling(context), unit: 'times', goal: 1.5 },
      { name: 'attendance_year_longest_task', value: await openYear(context), unit: 'ms', goal: 50 },
      { name: 'cards_100_to_drawing', value: await makeCards(context), unit: 'times', goal: 1.3 },
    ]
  })

type Props = Record<string, unknown>

/** A link of the page `from`, pressed with as many records behind it as `change` makes. */
async function visitWith(
  context: BrowserContext,
  { from, link, change }: { from: string; link: string; change: (props: Props) => Props },
  measure: (page: Page, act: () => Promise<void>) => Promise<number>,
): Promise<number> {
  const page = await context.newPage()
  await page.goto(from)
  const target = page.locator(`a[href$="${link}"]`).first()
  // Being in the document is enough: the press below calls the element's own `click`, which needs
  // neither visibility nor a place on screen.
  await target.waitFor({ state: 'attached' })
  await page.route(
    url => url.pathname === link,
    async route => {
      // The real answer is fetched and only its props are exchanged. It has to be JSON, as a visit
      // within the client gets it; a whole HTML page would make `json` throw.
      const response = await route.fetch()
      const answer = await response.json()
      await route.fulfill({ response, json: { ...answer, props: change(answer.props) } })
    },
  )
  const handle = (await target.elementHandle())!
  await page.waitForTimeout(1500)
  const figure = await measure(page, async () => {
    await handle.evaluate(node => (node as HTMLElement).click())
    await page.waitForURL(url => url.pathname === link)
    // This wait lies inside what is measured, to take in work that goes on after the address has
    // changed. `measure` must therefore count work: a plain elapsed time would hold these 1.5 s as
    // well.
    await page.waitForTimeout(1500)
  })
  await page.close()
  return figure
}

async function least(measure: () => Promise<number>): Promise<number> {
  const figures: number[] = []
  for (let round = 0; round < ROUNDS; round++) figures.push(await measure())
  return Math.min(...figures)
}

/** All sections open, with ten studies and twenty documents. */
async function typeInRegistration(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await page.goto('/rrhh/colaboradores/create')
  await page.getByRole('button', { name: 'Mostrar todas' }).click()
  for (let row = 0; row < 10; row++) await page.getByRole('button', { name: 'Agregar estudio' }).click()
  for (let row = 0; row < 20; row++) await page.getByRole('button', { name: 'Agregar documento' }).click()
  await page.getByText('Documento 20', { exact: true }).waitFor()
  await page.waitForTimeout(2000)
  const field = (await page.locator('input[name=sucursal]').elementHandle())!
  // The text grows from 'C' in round 0 to 'Casa matr' in round 8 and starts again in round 9, so
  // neighbouring rounds never hand over the same value.
  const keystroke = await usual(page, round =>
    field.evaluate(typeAndPaint, 'Casa matriz'.slice(0, 1 + (round % 9))),
  )
  await page.close()
  return keystroke
}

/** Sixty technicians, whose eighty visits each come with their block, against fifty rows of a plain list. */
async function openBilling(context: BrowserContext): Promise<number> {
  const from = '/rrhh'
  const list = await least(() =>
    visitWith(
      context,
      {
        from,
        link: '/rrhh/colaboradores',
        // The records repeat until there are fifty, each with its own id: of 15, the first comes
        // back at place 15 with id 15. At least one is needed, or the rows hold nothing but an id.
        change: props => {
          const list = props.colaboradores as { data: object[] }
          const data = Array.from({ length: 50 }, (_, id) => ({ ...list.data[id % list.data.length], id }))
          return { ...props, colaboradores: { ...list, data } }
        },
      },
      computingOf,
    ),
  )
  const billing = await least(() =>
    visitWith(
      context,
      {
        from,
        link: '/rrhh/facturacion-tecnicos',
        change: props => {
          const [one] = props.tecnicos as object[]
          const tecnicos = Array.from({ length: 60 }, (_, index) => ({
            ...one,
            tecnico_id: index + 1,
            exitosas: 64,
            sin_exito: 16,
            monto_visitas: 480_000,
          }))
          return { ...props, tecnicos }
        },
      },
      computingOf,
    ),
  )
  return billing / list
}

const openYear = (context: BrowserContext): Promise<number> =>
  least(() =>
    visitWith(
      context,
      {
        from: '/mi-panel/mi-asistencia',
        link: '/mi-panel/mi-asistencia/historial',
        change: props => {
          const historial = Array.from({ length: 365 }, (_, index) => {
            // `Date.UTC` carries surplus days over: index 31 is 32 January, thus 1 February, and
            // index 364 is 31 December.
            const fecha = new Date(Date.UTC(2025, 0, 1 + index)).toISOString().slice(0, 10)
            const at = (time: string) => `${fecha}T${time}:00Z`
            return {
              id: index + 1,
              fecha,
              horario: 'Oficina',
              estado: index % 9 ? 'presente' : 'atraso',
              hora_entrada: at('12:05'),
              hora_salida_colacion: at('16:00'),
              hora_entrada_colacion: at('17:00'),
              hora_salida: at('21:30'),
              horas_trabajadas: '8.4',
              horas_extra: 0.4,
              minutos_atraso: index % 9 ? 0 : 5,
            }
          })
          return { ...props, historial }
        },
      },
      longestTask,
    ),
  )

const CARDS = 100

/** The whole batch, against drawing as many cards as pictures and nothing else. */
async function makeCards(context: BrowserContext): Promise<number> {
  const page = await context.newPage()
  await page.goto('/rrhh/generador-credenciales')
  const type = (name: string, text: string) => page.getByRole('textbox', { name, exact: true }).fill(text)
  await type('Nombre', 'Ana Pérez')
  await type('RUT', '11.111.111-1')
  await type('Cargo', 'Bodeguera')
  await page.getByRole('button', { name: 'Guardar', exact: true }).click()
  await page.getByRole('img', { name: 'Código QR' }).waitFor()
  const drawings: number[] = []
  const draw = async () => {
    await page.getByRole('tab', { name: 'Generador' }).click()
    for (let round = 0; round < 8; round++) {
      await page.getByRole('button', { name: 'PNG' }).click()
      const both = (await page.getByRole('menuitem', { name: 'Ambos lados' }).elementHandle())!
      drawings.push(await both.evaluate(pressUntil, 'Credenciales exportadas a PNG'))
      // The message has to go before the next round: with its words still there, `pressUntil`
      // would stop at once and give next to nothing.
      await page.getByText('Credenciales exportadas a PNG').first().waitFor({ state: 'hidden' })
    }
  }
  await draw()
  await page.getByRole('tab', { name: 'Lote' }).click()
  const rows = Array.from({ length: CARDS }, (_, index) => `Ana Pérez ${index};${index}.111.111-1;Bodeguera`)
  await page.locator('input[accept*=csv]').setInputFiles({
    name: 'lote.csv',
    mimeType: 'text/csv',
    buffer: Buffer.from(['nombre;rut;cargo', ...rows].join('\n')),
  })
  await page.getByText(`${CARDS} filas cargadas`).waitFor()
  const start = (await page.getByRole('button', { name: 'Generar lote' }).elementHandle())!
  const batch = await start.evaluate(pressUntil, `Generado lote de ${CARDS} credenciales`)
  // The machine may have become busier or idler meanwhile.
  await draw()
  await page.close()
  // Eight drawings before the batch and eight after make 16. This takes the ninth in ascending
  // order, the upper of the two middle ones, so single slow drawings hardly count.
  const usualDrawing = drawings.sort((one, other) => one - other)[drawings.length >> 1]!
  // A batch of 30 s is 300 ms a card; against a usual drawing of 250 ms that makes 1.2.
  return batch / CARDS / usualDrawing
}

/** From a press to the words that tell its end, in ms. */
async function pressUntil(button: Element, words: string): Promise<number> {
  // Runs inside the page, so it can use nothing of this module but its two arguments.
  const start = performance.now()
  ;(button as HTMLElement).click()
  // Looks about every 5 ms while the page is idle, so the end is noticed a little late. There is
  // no limit here: if the words never come, it goes on as long as the page lives.
  while (!document.body.textContent!.includes(words)) await new Promise(resolve => setTimeout(resolve, 5))
  return performance.now() - start
}
