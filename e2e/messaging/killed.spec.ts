/*
 * Tests that kill a browser in the middle of work and start another on the same profile directory,
 * to see what was kept on disk. The first browser leaves messages unsent and a text half written;
 * the second has to deliver the messages once and put the text back. The same course runs through
 * three chats, and a shorter one through the note beside a conversation.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { openKillable, untilKept } from '../support/killableBrowser'
import { expect, test } from '../support/test'

// Each of them starts a whole browser twice.
test.setTimeout(180_000)

const messages = (page: Page, text: string) =>
  page.getByRole('log', { name: 'Mensajes' }).getByRole('article').filter({ hasText: text })
const field = (page: Page) => page.getByRole('textbox', { name: 'Mensaje', exact: true })

/**
 * The last entry serves both to delay the sending and to find it among the recorded effects by
 * strict equality, so it must be the full path without the host.
 */
const CHATS = [
  ['the official inbox', '/whatsapp/chat-oficial?chat=1', '/whatsapp/chat-oficial/enviar-mensaje'],
  ['the gateway’s inbox', '/textmebot/chat?telefono=56930127744', '/textmebot/conversaciones/1/enviar'],
  ['the staff chat', '/chat?conversacion=3', '/chat/api/conversaciones/3/enviar-mensaje'],
] as const

for (const [place, address, path] of CHATS) {
  test(`in ${place} a killed browser loses no message and sends none twice`, async ({
    baseURL,
    signIn,
    control,
  }) => {
    const profile = mkdtempSync(join(tmpdir(), 'velora-killed-'))
    // Used for both starts. Only the profile directory links them, so whatever the second browser
    // knows of the first comes from there or from the server.
    const open = async () => {
      const browser = await openKillable(profile)
      await signIn('agente', browser.page, baseURL)
      await browser.page.goto(baseURL + address)
      await expect(field(browser.page)).toBeVisible({ timeout: 20_000 })
      return browser
    }
    const first = await open()
    // The first one is on its way, the second waits for it, the third is being written.
    await control.fault({ method: 'POST', path, delay: 2000, times: 1 })
    for (const text of ['Va uno', 'Van dos']) {
      await field(first.page).fill(text)
      await field(first.page).press('Enter')
    }
    await field(first.page).fill('A medio escri')
    // The kill leaves the page no time to save, so the test waits until the draft is kept.
    await untilKept(first.page, 'A medio escri')
    await first.kill()

    const second = await open()
    for (const text of ['Va uno', 'Van dos']) await expect(messages(second.page, text)).toHaveCount(1)
    await expect(field(second.page)).toHaveValue('A medio escri')
    await expect(second.page.getByRole('article', { name: 'Por enviar' })).toHaveCount(0)
    const sent = (await control.effects()).filter(effect => effect.path === path)
    // Two sends for three texts: each message went out once, and the draft not at all.
    expect(sent).toHaveLength(2)
    await second.kill()
    // Done after the second kill, since a running browser would still be using the directory;
    // removal is tried again if files are briefly held.
    rmSync(profile, { recursive: true, force: true, maxRetries: 5 })
  })
}

test('a half-written note outlives a killed browser', async ({ baseURL, signIn }) => {
  const profile = mkdtempSync(join(tmpdir(), 'velora-killed-'))
  const note = (page: Page) => page.getByRole('textbox', { name: 'Nota' })
  const open = async () => {
    const browser = await openKillable(profile)
    await signIn('agente', browser.page, baseURL)
    await browser.page.goto(`${baseURL}/whatsapp/chat-oficial?chat=1`)
    await expect(note(browser.page)).toBeVisible({ timeout: 20_000 })
    return browser
  }
  const first = await open()
  await note(first.page).fill('Prefiere que lo llamen')
  // As with the drafts, killing before the note is kept would test nothing but the timing.
  await untilKept(first.page, 'Prefiere que lo llamen')
  await first.kill()
  const second = await open()
  await expect(note(second.page)).toHaveValue('Prefiere que lo llamen')
  await second.kill()
  rmSync(profile, { recursive: true, force: true, maxRetries: 5 })
})
