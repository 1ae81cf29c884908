/*
 * Checks that the built client runs in old browsers and copes with files that arrive broken or not
 * at all. The first test only reads the built scripts from disk. The others open /login and use
 * routes to spoil or hold back single files, then look at what the page shows in their place and,
 * once a route is lifted, whether the page recovers.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from '../support/test'

/** What the oldest browsers of README.md lack, as far as the compiler doesn't know. Whoever asks first may use it. */
const LACKING =
  /\b(AbortSignal\.any|URL\.(canParse|parse)|(Map|Object)\.groupBy|Promise\.(withResolvers|try)|Array\.fromAsync|RegExp\.escape|Uint8Array\.from(Base64|Hex)|Iterator\.from)\(/g

test('the build, packages included, calls nothing that the oldest of our browsers lack', () => {
  const folder = join(process.env.BUILD_DIR ?? 'dist', 'assets')
  const scripts = readdirSync(folder).filter(name => name.endsWith('.js'))
  // An empty or wrong folder would hold no forbidden calls either, and the test would pass without
  // having looked at anything.
  expect(scripts.length).toBeGreaterThan(100)
  // Each hit keeps its file, so that a failure tells where to look: URL.parse( in a.js becomes
  // "a.js: URL.parse(".
  const calls = scripts.flatMap(name =>
    Array.from(readFileSync(join(folder, name), 'utf8').matchAll(LACKING), ([call]) => `${name}: ${call}`),
  )
  expect(calls).toEqual([])
})

test('where the client never starts, its page says to update the browser', async ({ page }) => {
  const notice = page.getByText('actualiza tu navegador')
  await page.goto('/login')
  await expect(page.getByRole('textbox', { name: 'Contraseña' })).toBeVisible()
  // Without this, finding the notice after the reload could simply mean that it is there all the
  // time.
  await expect(notice).toHaveCount(0)

  // One of those browsers stumbles over the script; it doesn't miss it.
  await page.route('**/build/assets/main-*.js', route =>
    route.fulfill({ contentType: 'text/javascript', body: '?' }),
  )
  await page.reload()
  // Jumps to the end of what is animated, so that the notice is measured where it comes to rest.
  await page.evaluate(() => {
    for (const animation of document.getAnimations()) animation.finish()
  })
  await expect(notice).toBeInViewport({ ratio: 1 })
})

test('a page whose first files got lost says so, and appears once they can be had', async ({ page }) => {
  const password = page.getByRole('textbox', { name: 'Contraseña' })
  await page.route('**/build/assets/client-*.js', route => route.abort())
  await page.goto('/login')
  await expect(page.getByText('Se cortó la conexión')).toBeAttached()
  await page.unroute('**/build/assets/client-*.js')
  // There is no reload in between, so the page has to fetch the lost file again by itself.
  await expect(password).toBeVisible()

  await page.route('**/build/assets/client-*.css', route => route.abort())
  await page.reload()
  await password.fill('typed before the styles came')
  await page.unroute('**/build/assets/client-*.css')
  // Browsers give the body a margin of their own, so 0px shows that the styles have come. The text
  // typed before must outlast their arrival.
  await expect(page.locator('body')).toHaveCSS('margin', '0px')
  await expect(password).toHaveValue('typed before the styles came')
})
