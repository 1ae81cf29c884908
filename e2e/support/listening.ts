import type { BrowserContext, Page } from '@playwright/test'
import { expect } from '@playwright/test'

type Channels = { asked: Set<string>; joined: Set<string> }
const channelsOf = new WeakMap<Page, Channels>()

/** Notes what the pages of a browser ask to hear of, and what they hear of by now. `signIn` calls it. */
export function followChannels(context: BrowserContext): void {
  context.pages().forEach(follow)
  context.on('page', follow)
}

function follow(page: Page): void {
  if (channelsOf.has(page)) return
  const begin = () => void channelsOf.set(page, { asked: new Set(), joined: new Set() })
  begin()
  page.on('domcontentloaded', begin)
  const nameIn = (body: string | null) => /"channel_name":"([^"]+)"/.exec(body ?? '')?.[1]
  page.on('request', request => {
    const name = nameIn(request.postData())
    if (name) channelsOf.get(page)!.asked.add(name)
  })
  page.on('response', response => {
    const name = response.ok() ? undefined : nameIn(response.request().postData())
    if (name) channelsOf.get(page)!.asked.delete(name)
  })
  page.on('websocket', socket =>
    socket.on('framereceived', ({ payload }) => {
      // A telephone's connection speaks otherwise.
      const text = String(payload)
      if (text.includes('subscription_succeeded')) channelsOf.get(page)!.joined.add(JSON.parse(text).channel)
    }),
  )
}

/**
 * Until a page hears what others do: it joins its channels a moment after it stands, and what happens before reaches it
 * with its next visit only. Name a channel that everybody may hear, such as `empresa.2`.
 */
export const listens = (page: Page, channel?: string) =>
  expect
    .poll(
      () => {
        const { asked, joined } = channelsOf.get(page)!
        const missing = [...asked, ...(channel ? [channel] : [])].filter(name => !joined.has(name))
        return joined.size > 0 ? missing : 'nothing yet'
      },
      { timeout: 20_000 },
    )
    .toEqual([])
