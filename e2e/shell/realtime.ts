import type { Page } from '@playwright/test'

/** Events are heard once the server has let the page join their channel. Ask before the page opens. */
export function joined(page: Page, channel: string): Promise<void> {
  return new Promise(resolve => {
    page.on('websocket', socket =>
      socket.on('framereceived', ({ payload }) => {
        const text = String(payload)
        if (text.includes('subscription_succeeded') && text.includes(`"${channel}"`)) resolve()
      }),
    )
  })
}
