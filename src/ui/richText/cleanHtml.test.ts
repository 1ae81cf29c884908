/*
 * Checks what the cleaners keep and drop, by comparing whole strings of HTML. `cleanHtml` is tried
 * on stored text, with and without videos, `hasOwnColours` on its output, and `cleanLayout` on a
 * complete e-mail.
 */
import { expect, test } from 'vitest'
import { cleanHtml, cleanLayout, hasOwnColours } from '@/ui/richText/cleanHtml'

/**
 * Links within the site come out absolute, so the expected address depends on where the tests run.
 */
const own = location.origin

// Each row is a name, the HTML given and the exact result. The order of attributes counts too.
test.each([
  [
    'scripts and handlers',
    '<p onclick="x()">Hola<script>x()</script><img src="/a.png" onerror="x()"></p>',
    '<p>Hola<img src="/a.png"></p>',
  ],
  ['frames and forms', '<iframe src="https://a.cl"></iframe><form><input name="clave"></form>Texto', 'Texto'],
  ['what buttons said', '<p>Hola <button>Suscribirse</button></p>', '<p>Hola </p>'],
  ['styles for the whole page', '<style>body{display:none}</style><b>Texto</b>', '<b>Texto</b>'],
  [
    'links that run code',
    '<a href="javascript:x()">a</a><a href="data:text/html,x">b</a>',
    '<a>a</a><a>b</a>',
  ],
  [
    'a foreign link',
    '<a href="https://a.cl/x">a</a>',
    '<a href="https://a.cl/x" target="_blank" rel="noopener noreferrer">a</a>',
  ],
  [
    'a bare domain',
    '<a href="www.a.cl">a</a>',
    '<a href="https://www.a.cl/" target="_blank" rel="noopener noreferrer">a</a>',
  ],
  ['a link of our own', '<a href="/noticias/3" target="_top">a</a>', `<a href="${own}/noticias/3">a</a>`],
  [
    'mail and telephone',
    '<a href="mailto:a@a.cl">a</a><a href="tel:+562">b</a>',
    '<a href="mailto:a@a.cl">a</a><a href="tel:+562">b</a>',
  ],
  [
    'links that a server fills in',
    '<a href="{{link_desuscripcion}}">a</a><a href="https://a.cl/?c={{email}}">b</a><a href="javascript:{{x}}">c</a>',
    '<a href="{{link_desuscripcion}}">a</a><a href="https://a.cl/?c={{email}}">b</a><a>c</a>',
  ],
  [
    'places within the text',
    '<a id="root"></a><a href="#root">a</a>',
    '<a id="texto-root"></a><a href="#texto-root">a</a>',
  ],
  [
    'tables and headings',
    '<h2>T</h2><table><tbody><tr><td colspan="2">1</td></tr></tbody></table>',
    '<h2>T</h2><table><tbody><tr><td colspan="2">1</td></tr></tbody></table>',
  ],
])('stored HTML: %s', (_case, html, clean) => {
  expect(cleanHtml(html)).toBe(clean)
})

// The last row has the word "color" in its text and a style without one, and neither may count.
test.each([
  ['<p style="font-size: 12px; color: #222">a</p>', true],
  ['<font color="#000">a</font>', true],
  ['<p style="text-align: center">color: rojo</p>', false],
])('colours of its own: %s', (html, expected) => {
  // The text is cleaned first because `hasOwnColours` reads the form that the cleaner writes.
  expect(hasOwnColours(cleanHtml(html))).toBe(expected)
})

test('players of known hosts stand where they are asked for', () => {
  // The paragraph shows that dropping a frame leaves its surroundings alone.
  const player = (src: string) =>
    cleanHtml(`<p>a</p><iframe src="${src}" onload="x()"></iframe>`, { videos: true })
  // Only the start of the address and the presence of `sandbox` are fixed here, not the other
  // attributes.
  expect(player('https://www.youtube.com/embed/abcdef')).toMatch(
    /<iframe src="https:\/\/www\.youtube\.com.* sandbox="/,
  )
  expect(player('https://www.youtube.com/embed/abcdef')).not.toContain('onload')
  // The host merely begins with a known name; its domain is another one, so the frame goes.
  expect(player('https://youtube.com.evil.cl/embed/abcdef')).toBe('<p>a</p>')
  // A known player is still dropped when its address is plain http.
  expect(player('http://player.vimeo.com/video/1')).toBe('<p>a</p>')
})

test('the head of a whole e-mail keeps what mail programs read, and leads nowhere', () => {
  // These two have to come back letter for letter, while the refresh and the script beside them
  // disappear.
  const kept =
    '<meta http-equiv="Content-Type" content="text/html"><link href="https://a.cl/f.css" rel="stylesheet">'
  const clean = cleanLayout(
    `<html xmlns:v="urn:schemas-microsoft-com:vml"><head>${kept}<meta http-equiv="refresh" content="0;url=https://b.cl"><script>x()</script></head><body>Hola</body></html>`,
  )
  expect(clean).toBe(
    `<html xmlns:v="urn:schemas-microsoft-com:vml"><head>${kept}</head><body>Hola</body></html>`,
  )
})
