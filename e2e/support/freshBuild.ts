import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

/** Browser tests see the last build: a text that isn't in it is waited for in vain. */
export function warnOfOldBuild(): void {
  const built = statSync('dist/manifest.json', { throwIfNoEntry: false })?.mtimeMs
  if (!built) throw new Error('There is no build of the client. Run: npm run build')
  const newer = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    file => /(?<!\.test)\.(tsx?|css)$/.test(file) && statSync(join('src', file)).mtimeMs > built,
  )
  if (newer.length > 0)
    console.warn(
      `\nThe build is older than src/${newer[0]} and ${newer.length - 1} more. Run: npm run build\n`,
    )
}
