import type { BrowserContext, Page } from '@playwright/test'
import { signIn, withClient } from './browser'
import type { Figure } from './run'

const ADDRESS = '/qpl/mi-panel/mis-series'

/** The boards of a technician who has worked for years: the server sends them everything at once. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context, 'tecnico@velora.test')
    const { page: search } = await openBoard(context, 5000)
    const keystroke = await search.evaluate(typeIntoColumn)
    await search.close()
    const { page: board, row } = await openBoard(context, 10_000)
    const file = await board.evaluate(saveFile, row)
    await board.close()
    return [
      { name: 'my_serials_5000_keystroke', value: keystroke, unit: 'ms', goal: 16 },
      { name: 'my_serials_10000_csv_over_json', value: file, unit: 'x', goal: 4 },
    ]
  })

/** The real screen with many copies of its first row. */
async function openBoard(context: BrowserContext, count: number): Promise<{ page: Page; row: object }> {
  const page = await context.newPage()
  let row = {}
  await page.goto('/qpl/mi-panel/mis-incidentes')
  await page.route(`**${ADDRESS}`, async route => {
    const response = await route.fetch()
    const answer = await response.json()
    row = answer.props.series[0]
    answer.props.series = Array.from({ length: count }, (_, index) => ({
      ...row,
      id: index + 1,
      serie: `MX${10_000 + index}`,
    }))
    await route.fulfill({ response, json: answer })
  })
  await page.getByRole('link', { name: /^Mis Series/ }).click()
  await page.getByRole('textbox', { name: 'Buscar en Atendidas' }).waitFor()
  await page.waitForTimeout(2000)
  return { page, row }
}

/** From a key to the new cards in their places, in ms: of the quicker ones, which nothing else on the machine delayed. */
async function typeIntoColumn(): Promise<number> {
  const field = document.querySelector<HTMLInputElement>('input[aria-label="Buscar en Atendidas"]')!
  const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!
  const times: number[] = []
  for (let key = 0; key < 60; key++) {
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve, 20)))
    const start = performance.now()
    setValue.call(field, `MX${10_000 + key * 7}`.slice(0, 3 + (key % 5)))
    field.dispatchEvent(new Event('input', { bubbles: true }))
    await Promise.resolve()
    document.body.getBoundingClientRect()
    times.push(performance.now() - start)
  }
  return times.sort((a, b) => a - b)[times.length >> 2]!
}

/** How much longer the file takes than the plainest text of the same rows. */
function saveFile(row: object): number {
  const rows = Array.from({ length: 10_000 }, (_, index) => ({ ...row, id: index }))
  const button = document.querySelector<HTMLButtonElement>('button[title="Exportar CSV"]')!
  const [file, text] = [() => button.click(), () => JSON.stringify(rows)].map(work => {
    const times = Array.from({ length: 15 }, () => {
      const start = performance.now()
      work()
      return performance.now() - start
    })
    return times.sort((a, b) => a - b)[7]!
  })
  return file! / text!
}
