/**
 * `npm run pieces -- firma`: which shared piece there is for something, by its name, its folder or the sentence it begins
 * with. Without a word it lists them all; `npm run pieces -- src/crm firma` looks in one area. Where the shared folders have
 * nothing, it goes on to the areas.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const SHARED = ['src/ui', 'src/lib', 'src/offline', 'src/shell', 'server/core', 'server/shell']
const EXPORT =
  /(?:\/\*\*((?:(?!\*\/)[\s\S])*)\*\/\n)?export (?:default )?(?:async )?(?:function|const|class) (\w+)/g

/** Words alone, a space before each: so "date" is found where one begins, and not in "update". */
const plain = text =>
  ` ${text.normalize('NFD').replace(/\p{M}/gu, '')}`.replace(/[^\p{L}\d]+/gu, ' ').toLowerCase()
/** `useServerList` is three words, and one. */
const parted = name => `${name} ${name.replace(/([a-z\d])([A-Z])/g, '$1 $2')}`
const sentence = (comment = '') =>
  comment
    .replace(/```[\s\S]*/, '')
    .replace(/^\s*\* ?/gm, ' ')
    .replace(/\s+/g, ' ')
    .trim()

function piecesOf(folder) {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' })
  return files
    .filter(file => /\.tsx?$/.test(file) && !/\.(test|screen)\./.test(file))
    .sort()
    .flatMap(file =>
      [...readFileSync(join(folder, file), 'utf8').matchAll(EXPORT)].map(([, comment, name]) => ({
        name,
        place: join(folder, file),
        says: sentence(comment),
      })),
    )
}

const words = process.argv.slice(2)
const folders = words.filter(word => /^(src|server)\b/.test(word))
const wanted = words.filter(word => !folders.includes(word)).map(plain)

const found = places =>
  places.flatMap(piecesOf).filter(({ name, place, says }) => {
    const text = plain(`${parted(name)} ${parted(place)} ${says}`)
    return says && wanted.every(word => text.includes(word))
  })

let pieces = found(folders.length ? folders : SHARED)
if (pieces.length === 0 && folders.length === 0) {
  pieces = found(['src', 'server'])
  if (pieces.length) console.log('Nothing shared, but in the areas:')
}
for (const { name, place, says } of pieces) console.log(`${name}  ${place}\n    ${says}`)
if (pieces.length === 0) console.log(`No piece speaks of "${words.join(' ')}".`)
