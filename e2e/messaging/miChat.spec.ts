/*
 * Two tests of the chat at /chat/mi-chat: a long thread has to open at its end, and a group
 * created slowly must not push aside what was opened meanwhile.
 */
import { expect, test } from '../support/test'

test('a long conversation opens at its newest message on a phone', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn('agente')
  await page.goto('/chat/mi-chat')
  await page.getByRole('button', { name: /^Mesa de Ayuda/ }).click()
  // `ratio: 1` asks for the whole message on screen; one cut off at the edge fails.
  await expect(page.getByRole('article').filter({ hasText: '130.' })).toBeInViewport({ ratio: 1 })
})

test('a group that is ready late waits in the list', async ({ page, signIn, control }) => {
  await signIn('agente')
  await page.goto('/chat/mi-chat')
  await control.fault({ method: 'POST', path: '/chat/api/crear-grupo', delay: 1500 })
  await page.getByRole('button', { name: 'Nuevo chat' }).click()
  await page.getByRole('menuitem', { name: 'Nuevo grupo' }).click()
  await page.getByRole('button', { name: /Camila Muñoz/ }).click()
  await page.getByRole('button', { name: 'Siguiente (1)' }).click()
  await page.getByLabel('Nombre del grupo').fill('Turno noche')
  await page.getByRole('button', { name: 'Crear grupo' }).click()
  const back = page.getByRole('button', { name: 'Volver', exact: true })
  // Two steps back leave the group's form while its request is still held for 1500 ms.
  await back.click()
  await back.click()
  await page.getByRole('button', { name: /^Mudanza bodega/ }).click()
  const list = page.getByRole('complementary', { name: 'Conversaciones' })
  await expect(list.getByRole('button', { name: /^Turno noche/ })).toBeVisible()
  // Checked after the group has appeared in the list, so its late arrival has left the other
  // conversation open.
  await expect(page.getByText('Esta conversación está cerrada')).toBeVisible()
})
