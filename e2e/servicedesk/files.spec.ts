/*
 * Covers the files that go out of and into the service desk: a workbook of incidents, a sheet of
 * states and an import of merchants. Uploads are built in memory by csv, downloads are recorded by
 * name through a listener. The tests look beyond the message of success: at the selection after a
 * failed export, at the list behind a dialog, and at a form that is being filled while an import
 * runs.
 */
import { expect, test } from '../support/test'

/**
 * Has the shape that setInputFiles accepts in place of a path, so no file has to lie on the disk.
 */
const csv = (name: string, lines: string[]) => ({
  name,
  mimeType: 'text/csv',
  buffer: Buffer.from(lines.join('\n')),
})

test('an agent exports incidents and marks them as sent, but never saves a sign-in page as a workbook', async ({
  page,
  signIn,
}) => {
  const saved: string[] = []
  // Has to listen before the first export, or a wrongly saved file would go unnoticed. The date is
  // replaced so that the name is the same on each day: incidentes_2090-04-05.xlsx becomes
  // incidentes_hoy.xlsx.
  page.on('download', download => saved.push(download.suggestedFilename().replace(/\d{4}-\d\d-\d\d/, 'hoy')))
  await signIn('agente')
  await page.goto('/qpl/incidentes?search=QPL-2100')
  const rows = page.getByRole('table').getByRole('row')
  // Row 0 is the header, so the incidents begin at 1.
  await rows.nth(1).getByRole('checkbox').check()
  await rows.nth(2).getByRole('checkbox').check()
  const exportFully = async () => {
    await page.getByRole('button', { name: 'Exportar' }).click()
    await page.getByRole('menuitem', { name: 'Exportar incidentes' }).click()
    await page.getByRole('button', { name: 'Exportar y marcar como enviados' }).click()
  }

  const signInPage = { contentType: 'text/html', body: '<html>Iniciar sesión</html>' }
  // Without a status, fulfill answers 200: a session that has ended looks like a success here, and
  // only the content tells that it is no workbook. The second export gets through to the server.
  await page.route('**/bulk/exportar', route => route.fulfill(signInPage), { times: 1 })
  await exportFully()
  await expect(page.getByText('Sesión expirada')).toBeVisible()
  const selection = page.getByRole('region', { name: 'Selección' })
  // The choice has to outlive the failure, since the second export is started without choosing
  // again.
  await expect(selection).toContainText('2 incidentes seleccionados')

  await exportFully()
  await expect(page.getByText('2 incidentes exportados y marcados como enviados a QPL')).toBeVisible()
  await expect(selection).toHaveCount(0)
  // One name for two exports: the sign-in page wasn't saved.
  expect(saved).toEqual(['incidentes_hoy.xlsx'])
})

test('states from a spreadsheet stand in the list once their dialog is closed', async ({ page, signIn }) => {
  await signIn('agente')
  await page.goto('/qpl/incidentes?search=QPL-21000')
  const row = page.getByRole('table').getByRole('row').nth(1)
  await expect(row).toContainText('Abierto')
  await page.getByRole('button', { name: 'Importar estados' }).click()
  const dialog = page.getByRole('dialog', { name: 'Importar estados' })
  // One incident that exists and one that doesn't, so the import must carry out the first and
  // report the second.
  const lines = ['Incidente;Estado;Resultado', 'QPL-21000;Pendiente Cliente;', 'QPL-1;Abierto;']
  await dialog.getByLabel('Archivo').setInputFiles(csv('estados.csv', lines))
  await dialog.getByRole('button', { name: 'Importar', exact: true }).click()
  await expect(page.getByText('✅ 1 actualizados | ⚠️ 1 con errores')).toBeVisible()
  await expect(dialog.getByText('El incidente QPL-1 no existe')).toBeVisible()
  await dialog.getByRole('button', { name: 'Cerrar' }).click()
  // The page isn't loaded again. The locator finds the row afresh, so the list itself must have
  // fetched the new state.
  await expect(row).toContainText('Pendiente Cliente')
})

test('an import of merchants goes on while its person writes elsewhere, and takes nothing away', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('coordinador')
  await page.goto('/qpl/import')
  await page.getByRole('link', { name: 'Nueva Importación' }).click()
  // Gives N-0 to N-59, all different. The N-0 added at the end of the file repeats the first one
  // and is the single duplicate.
  const rows = Array.from({ length: 60 }, (_, row) => `N-${row};Local ${row};SN${row}`)
  await page
    .getByLabel('Archivo', { exact: true })
    .setInputFiles(csv('comercios.csv', ['Código;Nombre;Serie', ...rows, 'N-0;Local 0;SN0']))
  // Slows each chunk down by 2.5 seconds, so there is time to leave the page while the import
  // still runs. The star stands for the id, which isn't known before the import begins.
  await control.fault({ path: '/qpl/import/*/process-chunk', delay: 2500 })
  await page.getByRole('button', { name: 'Importar', exact: true }).click()
  await expect(page.getByText('Procesando comercios.csv')).toBeVisible()

  // Goes by the links of the page; a goto would load a new document and end whatever runs in the
  // old one.
  await page.getByRole('link', { name: 'Contactos', exact: true }).click()
  await page.getByRole('link', { name: 'Nuevo Contacto' }).click()
  await page.getByLabel(/^Nombre/).fill('Rosa Díaz')
  const details = page.getByRole('button', { name: 'Ver detalles' })
  await expect(details).toBeVisible({ timeout: 10_000 })
  // The import has finished in the meantime, and its notice must not have cost the name that was
  // just typed.
  await expect(page.getByLabel(/^Nombre/)).toHaveValue('Rosa Díaz')

  await details.click()
  await expect(page.getByRole('heading', { name: /^Importación #/ })).toBeVisible()
  const duplicates = page.getByRole('table', { name: 'Duplicados' })
  // The header and one duplicate.
  await expect(duplicates.getByRole('row')).toHaveCount(2)
  await expect(duplicates).toContainText('Serie aparece múltiples veces en el archivo')
})
