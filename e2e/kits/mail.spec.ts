/*
 * Drives the mail bench in a real browser and reads the resulting HTML from the page's `output`
 * element, where the bench prints its current value as text. Text gets in by typing inside the
 * framed e-mail, by a paste event, through the source box and through the bench's own buttons. The
 * tests share nothing but the two locators below and open the bench afresh. Assertions that retry
 * come before values that are read once, because the editor reports its changes with a delay of
 * its own.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './workbench'

const html = (page: Page) => page.locator('output')
const mail = (page: Page) => page.frameLocator('iframe[title="Correo"]')

test('a whole e-mail is written in as it looks, and keeps all that nobody touched', async ({
  page,
  openBench,
}) => {
  await openBench('mail')
  const words = mail(page).getByText('Hola {{nombre}}, este mes')
  // The 20px come from the cell's inline style in the sample. Waiting for them also makes sure
  // that the frame is drawn before `before` is read, which happens once and without retries.
  await expect(words).toHaveCSS('padding-top', '20px')
  const before = (await html(page).textContent())!

  await words.click()
  await page.keyboard.press('End')
  await page.keyboard.type(' Hasta el viernes,')
  // This button lies outside the frame, so the click takes the focus away. The variable must still
  // land at the caret, right after the comma.
  await page.getByRole('button', { name: 'Nombre' }).click()
  await expect(html(page)).toContainText('Hasta el viernes,{{nombre}}')
  const after = (await html(page).textContent())!
  // Runs of white space become one space, so a different line break in the markup doesn't count as
  // a change.
  const plain = (text: string) => text.replaceAll(/\s+/g, ' ')
  expect(plain(after.replace(' Hasta el viernes,{{nombre}}', ''))).toBe(plain(before))

  // With 20px of padding, this point is 10px into the text and 8px down, on the first word. The
  // double click selects it.
  await words.dblclick({ position: { x: 30, y: 28 } })
  await page.getByRole('button', { name: 'Negrita' }).click()
  await expect(html(page)).toContainText(/font-weight: (bold|700)|<b>/)
  await page.getByRole('button', { name: 'Deshacer' }).click()
  await expect(html(page)).not.toContainText(/font-weight: (bold|700)|<b>/)

  await page.getByRole('button', { name: 'Otro' }).click()
  // A page locator doesn't look into frames, so this also shows that a plain paragraph is edited
  // in the page itself.
  await expect(page.getByRole('textbox', { name: 'Correo' })).toHaveText('Otro correo')
})

test('what is pasted as source opens as it looks, and nothing in it runs', async ({ page, openBench }) => {
  await openBench('mail&empty')
  await page.getByRole('textbox', { name: 'Correo' }).click()
  await page.keyboard.type('Estimados')
  // Nothing is selected here, so the size applies to what is typed next and "Estimados" stays
  // outside the span.
  await page.getByRole('combobox', { name: 'Tamaño' }).selectOption('18px')
  await page.keyboard.type(' todos')
  await expect(html(page)).toContainText('<span style="font-size: 18px;"> todos</span>')

  await page.getByRole('button', { name: 'Código HTML' }).click()
  // Either script would set the title of the bench page: 1 from the picture's handler, 2 from the
  // script element.
  const attack =
    '<table width="600"><tr><td>Oferta<img src="data:," onerror="parent.document.title=1"></td></tr></table><script>parent.document.title=2</script>'
  await page.getByRole('textbox', { name: 'Correo, código HTML' }).fill(attack)
  await page.getByRole('button', { name: 'Código HTML' }).click()
  await mail(page).getByText('Oferta').click()
  await page.keyboard.press('Home')
  await page.keyboard.type('Gran ')
  // The parser adds the `tbody`. The picture stays without its handler, and the earlier paragraph
  // is gone because the source replaced everything.
  await expect(html(page)).toHaveText(
    '<table width="600"><tbody><tr><td>Gran Oferta<img src="data:,"></td></tr></tbody></table>',
  )
  expect(await page.title()).not.toMatch(/^[12]$/)

  await page.getByRole('button', { name: 'Vista previa' }).click()
  const preview = page.getByRole('dialog').frameLocator('iframe')
  await expect(preview.getByText('Gran Oferta')).toBeVisible()
})

test('the last letters in a long e-mail are there when its source is opened at once', async ({
  page,
  openBench,
}) => {
  await openBench('mail&empty')
  const toggle = page.getByRole('button', { name: 'Código HTML' })
  const source = page.getByRole('textbox', { name: 'Correo, código HTML' })
  await toggle.click()
  const rows = '<tr><td width="300">Producto con su texto y su precio</td></tr>'.repeat(1000)
  await source.fill(`<table width="600"><tbody>${rows}</tbody></table>`)
  await toggle.click()
  await mail(page).locator('td').first().click()
  await page.keyboard.press('Home')
  await page.keyboard.type('Nuevo: ')
  // There is deliberately no wait after the typing: a pause would give a pending change time to
  // arrive and hide its loss.
  await toggle.click()
  await expect(source).toHaveValue(/^<table width="600"><tbody><tr><td width="300">Nuevo: Producto/)
})

test('a pasted e-mail keeps its look and is written in before its pictures are there', async ({
  page,
  openBench,
}) => {
  await openBench('mail&empty')
  // The handler neither answers nor aborts, so the picture stays pending for the whole test.
  await page.route('**/slow.png', () => undefined)
  const text = page.getByRole('textbox', { name: 'Correo' })
  await text.click()
  await page.keyboard.type('Estimados')
  await text.evaluate(box => {
    const clipboardData = new DataTransfer()
    const mail =
      '<table bgcolor="#102030"><tr><td style="color:#fff">Oferta<img src="/slow.png"></td></tr></table>'
    clipboardData.setData('text/html', mail)
    // A paste event made by a script inserts nothing by itself, so what appears comes from the
    // editor's own handler. It has to bubble and be cancelable like a real one.
    box.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  await mail(page).getByText('Oferta').click()
  await page.keyboard.press('Home')
  await page.keyboard.type('Gran ')
  await expect(html(page)).toContainText('<p>Estimados</p><table bgcolor="#102030">')
  await expect(html(page)).toContainText('<td style="color:#fff">Gran Oferta')

  const full = page.getByRole('button', { name: 'Pantalla completa' })
  await full.click()
  await mail(page).getByText('Gran Oferta').click()
  // The focus is inside the frame after the click, and key events there don't bubble to the outer
  // page. Escape must leave the full screen all the same.
  await page.keyboard.press('Escape')
  await expect(full).toHaveAttribute('aria-pressed', 'false')

  await page.getByRole('button', { name: 'Código HTML' }).click()
  const source = page.getByRole('textbox', { name: 'Correo, código HTML' })
  await source.press('Control+Home')
  await page.getByRole('button', { name: 'Nombre' }).click()
  await expect(source).toHaveValue(/^\{\{nombre\}\}<p>Estimados/)
})
