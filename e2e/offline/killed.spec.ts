/*
 * Kills a real browser in the middle of work and checks, after a restart, that the work is still
 * there and reaches the server once. Three kinds of work share the same two tests through a table
 * of steps. Before a test the work is entered and the browser killed; the test opens it again,
 * looks for the work, sends it and kills the browser a second time, either while offline or with
 * the request under way.
 */
import type { Page } from '@playwright/test'
import { photoFile, sign } from '../servicedesk/phone'
import { MortalBrowser } from '../support/mortalBrowser'
import { expect, test } from '../support/test'

// Each of them starts a whole browser twice.
test.setTimeout(180_000)

/**
 * What the tests need to know about a kind of work: enter fills it in without sending, stands
 * proves that a fresh page brought it back, send submits it. The path is compared exactly with the
 * recorded effects.
 */
type Work = {
  person: string
  page: string
  /** Where the server hears of it. */
  path: string
  enter: (page: Page) => Promise<void>
  stands: (page: Page) => Promise<void>
  send: (page: Page) => Promise<void>
}

/** A browser that has just started has much to do before it shows what it found. */
const patiently = expect.configure({ timeout: 20_000 })

const name = (page: Page) => page.getByRole('textbox', { name: 'Nombre', exact: true })
const note = (page: Page) => page.getByRole('textbox', { name: 'Nota' })
const receiver = (page: Page) => page.getByLabel('Nombre completo de quien entrega')

const WORK: Record<string, Work> = {
  'a note': {
    person: 'agente',
    page: '/qpl/incidentes/1001',
    path: '/qpl/incidentes/1001/actividades',
    enter: async page => {
      await page.getByRole('button', { name: 'Agregar nota' }).click()
      await note(page).fill('Llamar a Rosa')
    },
    stands: page => patiently(note(page)).toHaveValue('Llamar a Rosa'),
    // Looked for inside the form, as the button that opens the form has the same name.
    send: page => page.locator('form').getByRole('button', { name: 'Agregar nota' }).click(),
  },
  'a form': {
    person: 'agente',
    page: '/crm/contactos/create',
    path: '/crm/contactos',
    enter: page => name(page).fill('Rosa'),
    stands: page => patiently(name(page)).toHaveValue('Rosa'),
    // The button may carry either name; send is used both with and without a connection.
    send: page => page.getByRole('button', { name: /^(Crear Contacto|Guardar Localmente)$/ }).click(),
  },
  'a closing': {
    person: 'tecnico',
    page: '/qpl/mi-panel/mis-tareas/103/cierre',
    path: '/qpl/mi-panel/mis-tareas/103/cerrar',
    enter: async page => {
      await page.getByText('Exitoso', { exact: true }).click()
      await page.getByLabel('Serie del equipo').fill('PX1001')
      await page.getByRole('button', { name: 'Usar la del comercio' }).click()
      await receiver(page).fill('Rosa Henríquez')
      await page.getByLabel('Teléfono de contacto').fill('+56981234410')
      // Waiting starts before the click; otherwise the event could pass unnoticed.
      const chooser = page.waitForEvent('filechooser')
      await page.getByRole('button', { name: 'Foto del equipo 1' }).click()
      await (await chooser).setFiles(await photoFile(page, 'serie.jpg'))
      await expect(page.getByRole('img', { name: 'Foto del equipo 1' })).toBeVisible()
      await page.getByRole('button', { name: /Usar mi firma guardada/ }).click()
      await sign(page, 'Firma de quien entrega')
    },
    stands: async page => {
      await patiently(receiver(page)).toHaveValue('Rosa Henríquez')
      await expect(page.getByRole('img', { name: 'Foto del equipo 1' })).toBeVisible()
      await expect(page.getByRole('img', { name: 'Firma de quien entrega' })).toBeVisible()
    },
    send: page => page.getByRole('button', { name: 'Cerrar tarea' }).click(),
  },
}

const browser = new MortalBrowser()
test.afterEach(() => browser.end())

for (const [what, { person, page: address, path, enter, stands, send }] of Object.entries(WORK)) {
  test.describe(what, () => {
    let open: () => Promise<Page>
    test.beforeEach(async ({ baseURL, signIn }) => {
      open = async () => {
        const context = await browser.start()
        const page = context.pages()[0]!
        await signIn(person, page, baseURL)
        await page.goto(baseURL + address)
        return page
      }
      const page = await open()
      await enter(page)
      // Typing has paused.
      await page.waitForTimeout(1500)
      await browser.kill()
    })

    test('that waits when the browser is killed arrives once', async ({ control }) => {
      const page = await open()
      await stands(page)
      // Without a listener Playwright dismisses dialogs, which would answer a question with no.
      page.on('dialog', dialog => dialog.accept())
      await page.waitForLoadState('networkidle')
      await page.context().setOffline(true)
      await send(page)
      await page.waitForTimeout(1500)
      await browser.kill()

      // The new browser is online, and nothing is sent by hand: opening the page has to deliver
      // what was queued.
      await open()
      const arrived = async () => (await control.effects()).filter(effect => effect.path === path)
      await expect.poll(arrived, { timeout: 30_000 }).toHaveLength(1)
    })

    test('that is on its way when the browser is killed stands there still, and counts once', async ({
      control,
    }) => {
      let page = await open()
      await stands(page)
      // The kill comes 700 ms after sending, well before the 1500 ms delay is over, so the page
      // can't have had its answer.
      await control.fault({ method: 'POST', path, delay: 1500 })
      await send(page)
      await page.waitForTimeout(700)
      await browser.kill()

      // Whether the server has it by now, its writer doesn't know.
      const arrived = async () => (await control.effects()).filter(effect => effect.path === path)
      // With the 700 ms above this makes 2700 ms, so a write delayed by 1500 ms has had its time
      // before the browser returns.
      await new Promise(resolve => setTimeout(resolve, 2000))
      page = await open()
      if (await hasWorkLeft(page)) {
        await stands(page)
        await send(page)
        await page.waitForTimeout(1500)
      }
      await expect.poll(arrived).toHaveLength(1)
    })
  })
}

/** A closed visit needs no second closing: its page leads on. */
const hasWorkLeft = async (page: Page) => {
  await page.waitForTimeout(1500)
  // The form's address ends in 103/cierre and gives true; mis-tareas/103 means that the visit is
  // closed. The other kinds of work have addresses that don't match, so they are sent again.
  return !/mis-tareas\/103$/.test(page.url())
}
