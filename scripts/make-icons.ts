import { mkdirSync, writeFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { createElement } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { ApplicationLogo } from '@/ui/ApplicationLogo'

/**
 * Draws the application's icons from its logo: `npx tsx scripts/make-icons.ts`, with CHROMIUM naming the browser
 * where it isn't /usr/bin/chromium. The results are committed; run it again only when the logo changes.
 */
const SIZES = [96, 128, 144, 152, 192, 384, 512]
const BADGE_SIZE = 72
const TAB_SIZES = [16, 32, 48]
const BLUE = '#2f74ea'

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' })
const page = await browser.newPage()

/** `share` is how much of the tile the sail takes. */
async function draw(size: number, tile: string, sail: string, share: number): Promise<Buffer> {
  const logo = renderToStaticMarkup(
    createElement(ApplicationLogo, { width: size * share, height: size * share }),
  )
  await page.setViewportSize({ width: size, height: size })
  await page.setContent(
    `<body style="margin:0"><div style="display:grid;place-items:center;width:${size}px;height:${size}px;color:${sail};${tile}">${logo}</div>`,
  )
  return page.screenshot({ omitBackground: true })
}

mkdirSync('public/images/icons', { recursive: true })
const save = (size: number, image: Buffer) =>
  writeFileSync(`public/images/icons/icon-${size}x${size}.png`, image)

// Phones cut a circle or a rounded square out of these: the colour fills the tile, the sail keeps to its middle.
for (const size of SIZES) save(size, await draw(size, `background:${BLUE}`, 'white', 0.62))
// The status bar shows only the outline of its small icon, so this one has no tile.
save(BADGE_SIZE, await draw(BADGE_SIZE, '', BLUE, 1))

const tabIcons: Buffer[] = []
for (const size of TAB_SIZES) {
  tabIcons.push(await draw(size, `background:${BLUE};border-radius:22%`, 'white', 0.82))
}
writeFileSync('public/favicon.ico', icoOf(tabIcons))
await browser.close()

/** An ICO file is a list of places followed by whole PNGs. */
function icoOf(images: Buffer[]): Buffer {
  const head = Buffer.alloc(6)
  head.writeUInt16LE(1, 2)
  head.writeUInt16LE(images.length, 4)
  let offset = head.length + images.length * 16
  const places = images.map((image, index) => {
    const place = Buffer.alloc(16)
    place.writeUInt8(TAB_SIZES[index]!, 0)
    place.writeUInt8(TAB_SIZES[index]!, 1)
    place.writeUInt16LE(1, 4)
    place.writeUInt16LE(32, 6)
    place.writeUInt32LE(image.length, 8)
    place.writeUInt32LE(offset, 12)
    offset += image.length
    return place
  })
  return Buffer.concat([head, ...places, ...images])
}
