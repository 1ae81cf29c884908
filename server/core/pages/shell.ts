/*
 * Builds the HTML documents for a first load and for a refusal. The first carries the page object
 * as JSON, in an attribute or in a script element as behavesForeign() decides, together with the
 * tags for the page's files. The refusal page has its styles inline and loads no file.
 */
import { APP_NAME } from '@/lib/brand'
import { BROWSER_NOTICE } from '@/lib/browserNotice'
import { LOST_FILES_SCRIPT } from '@/lib/lostFiles'
import { FIRST_THEME_SCRIPT } from '@/shell/theme/firstTheme'
import { ownAddress } from '../address'
import { behavesForeign } from '../request/manners'
import type { Assets } from './assets'
import type { RouteScript, RouteScripts } from './routeScript'

/** The client as pages load it. */
export type Client = { assets: Assets; routes: RouteScripts }

type PageObject = { component: string; props: Record<string, unknown>; url: string; version: string }

/** The HTML that a first load gets: everything the client needs before its entry module runs. */
export function htmlShell(page: PageObject, token: string, assets: Assets, routes: RouteScript): string {
  // Asking for the component and the staff frame together lets one call name the files of both.
  const { head, body } = assets.tagsFor(page.component, frameOf(page))
  const files = `${assets.importMap ? `<script type="importmap">${assets.importMap}</script>` : ''}
<link rel="icon" href="/favicon.ico">
<script defer src="${routes.url}"></script>
${head}`
  // Both inline scripts run while the head is parsed, so they have finished before the deferred
  // routes script runs.
  return `<!doctype html>
<html lang="es">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover, interactive-widget=resizes-content">
<meta name="csrf-token" content="${escapeHtml(token)}">
<title>${APP_NAME}</title>
<script>${FIRST_THEME_SCRIPT}</script>
<script>${LOST_FILES_SCRIPT}</script>
${behavesForeign() ? withWholeAddresses(files) : files}
</head>
<body>
${BROWSER_NOTICE}
${behavesForeign() ? inScript(page) : `<div id="app" data-page="${escapeHtml(JSON.stringify(page))}"></div>`}
${body}
</body>
</html>
`
}

/**
 * Only values that begin with a slash get ownAddress() in front; one that begins with a scheme
 * stays as it is.
 */
const withWholeAddresses = (tags: string) => tags.replace(/(src|href)="\//g, `$1="${ownAddress()}/`)

const inScript = (page: PageObject) =>
  `<script data-page="app" type="application/json">${JSON.stringify(page).replaceAll('<', '\\u003c')}</script>
<div id="app"></div>`

/** What the client is about to ask for anyway. */
function frameOf({ props }: PageObject): string[] {
  // Without an auth prop the user is undefined, and no frame is added.
  const { user } = (props.auth ?? {}) as { user?: unknown }
  return user ? ['src/shell/StaffFrame.tsx'] : []
}

/** Stands alone: it also appears where the client doesn't, and within a frame where it does. */
export const refusalPage = (status: number, message: string) => `<!doctype html>
<html lang="es">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${status} - ${APP_NAME}</title>
<style>
:root { color-scheme: light dark }
body { display: grid; place-content: center; min-height: 90vh; margin: 0 1.5rem; font: 1rem/1.5 system-ui, sans-serif; text-align: center }
h1 { margin: 0; font-size: 1.125rem }
p { margin: 0.25rem 0 1.25rem; opacity: 0.7 }
a { color: #3b82f6 }
</style>
</head>
<body>
<h1>${escapeHtml(message)}</h1>
<p>Error ${status}</p>
<a href="/" target="_top">Ir al inicio</a>
</body>
</html>
`

/**
 * The ampersand goes first: done last, it would turn a fresh &lt; into &amp;lt;. Single quotes
 * stay, so attributes must use double ones.
 */
const escapeHtml = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
