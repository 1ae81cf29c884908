import { createHash } from 'node:crypto'
import { LOST_FILES_SCRIPT } from '@/lib/lostFiles'
import { FIRST_THEME_SCRIPT } from '@/shell/theme/firstTheme'

export type Reach = { kind: 'reach'; servers: () => string[]; scripts: () => string[] }

/**
 * Other servers to which pages open connections: `reach(() => ['wss://central.example.cl:8089'])`, and those whose scripts
 * they run. They stand in the policy of every page: whoever signs in keeps the document, and with it the policy, of the
 * entrance.
 */
export const reach = (servers: () => string[], scripts: () => string[] = () => []): Reach => ({
  kind: 'reach',
  servers,
  scripts,
})

let reaches: Reach[] = []

export function knowReaches(added: Reach[]) {
  reaches = added
}

const hashOf = (script: string) => ` 'sha256-${createHash('sha256').update(script).digest('base64')}'`
const INLINE = hashOf(FIRST_THEME_SCRIPT) + hashOf(LOST_FILES_SCRIPT)

/** Where the scripts of maps and of the question for robots come from, for servers that have keys for them. */
const { GOOGLE_MAPS_API_KEY, RECAPTCHA_SITE_KEY } = process.env
const GOOGLE =
  GOOGLE_MAPS_API_KEY || RECAPTCHA_SITE_KEY
    ? ' https://*.googleapis.com https://*.gstatic.com https://www.google.com'
    : ''

const reached = (part: 'servers' | 'scripts') =>
  [...new Set(reaches.flatMap(reach => reach[part]()))].map(address => ` ${address}`).join('')

/**
 * The Content-Security-Policy of every page. Of the client's scripts only those for the theme and for lost files stand in the
 * document itself, and the import map; some of its kits write style elements.
 */
export const pagePolicy = (importMap = '') =>
  [
    "default-src 'self'",
    `script-src 'self'${INLINE}${importMap && hashOf(importMap)} 'wasm-unsafe-eval'${GOOGLE}${reached('scripts')}`,
    `style-src 'self' 'unsafe-inline'${GOOGLE}`,
    `font-src 'self' data:${GOOGLE}`,
    `connect-src 'self' data: blob:${reached('servers')}${GOOGLE}`,
    // What customers send, maps and films come from anywhere.
    'img-src * data: blob:',
    'media-src * data: blob:',
    "frame-src 'self' blob: https:",
    "object-src 'none'",
    "base-uri 'self'",
    "form-action 'self'",
    "frame-ancestors 'self'",
  ].join('; ')
