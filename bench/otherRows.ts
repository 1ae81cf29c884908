/*
 * Lets a page show altered rows by rewriting the server's answer on its way to the browser. The
 * route is set before the page opens, so the first load is changed too.
 */
import type { Page } from '@playwright/test'

export type Row = Record<string, unknown>

/** Opens a screen with other rows than the server has. */
export async function openWith(page: Page, address: string, change: (props: Record<string, Row[]>) => void) {
  await page.route(`**${address}*`, async route => {
    const response = await route.fetch()
    const changed = (text: string) => {
      const answer = JSON.parse(text)
      change(answer.props)
      return JSON.stringify(answer)
    }
    const text = await response.text()
    // Inertia visits answer in plain JSON; a full load carries the same JSON escaped in an
    // attribute.
    const body = response.headers()['x-inertia']
      ? changed(text)
      : text.replace(
          /data-page="([^"]*)"/,
          (_, page: string) => `data-page="${quoted(changed(unquoted(page)))}"`,
        )
    await route.fulfill({ response, body })
  })
  await page.goto(address)
}

/**
 * The ampersand goes first, or the one in &quot; would be escaped again.
 */
const quoted = (text: string) => text.replaceAll('&', '&amp;').replaceAll('"', '&quot;')
const unquoted = (text: string) =>
  text.replace(/&(amp|quot|lt|gt|#39|#x27);/g, (_, name: string) => SIGNS[name] ?? '')
const SIGNS: Record<string, string> = { amp: '&', quot: '"', lt: '<', gt: '>', '#39': "'", '#x27': "'" }

/**
 * Reuses the rows in turn; fields from change win, even over the new id.
 */
export const copies = (rows: Row[], count: number, change: (index: number) => Row) =>
  Array.from({ length: count }, (_, index) => ({
    ...rows[index % rows.length],
    id: index + 1,
    ...change(index),
  }))
