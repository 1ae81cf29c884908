import { readFile } from 'node:fs/promises'

const FROM_KIT = /(import|export) \{([^}]*)\} from 'lucide-react'/g

/** They name an icon for every page there is. */
const MENU = /\/(menu|subgroups)\.ts$/

/**
 * Takes each icon from its own file: through the kit's index the build would think that every file needs them all.
 * The menu gets copies: it travels as one file, and a screen that shows one of its icons needn't wait for the others.
 */
export function singleIcons() {
  let files
  return {
    name: 'single-icons',
    apply: 'build',
    enforce: 'pre',
    transform: {
      filter: { id: /\/src\/.*\.tsx?$/, code: /from 'lucide-react'/ },
      async handler(code, id) {
        files ??= await iconFiles()
        const single = (_, word, names) =>
          names
            .split(',')
            .map(name => lineFor(word, name.trim(), MENU.test(id) ? '?menu' : ''))
            .join('')
        return { code: code.replace(FROM_KIT, single), map: null }
      },
    },
  }

  function lineFor(word, entry, copy) {
    const [name, local = name] = entry.split(' as ')
    if (!name) return ''
    if (name.startsWith('type ')) return `${word} type { ${entry.slice(5)} } from 'lucide-react';`
    const file = files.get(name)
    if (!file) throw new Error(`lucide-react has no icon "${name}" any more.`)
    return `${word} { default as ${local} } from 'lucide-react/icons/${file}${copy}';`
  }
}

/** An icon has several names: those that it had before stay. */
async function iconFiles() {
  const index = await readFile(
    new URL('../esm/lucide-react.mjs', import.meta.resolve('lucide-react')),
    'utf8',
  )
  const files = new Map()
  for (const [, names, file] of index.matchAll(/export \{([^}]*)\} from '\.\/icons\/([^']+)\.mjs'/g)) {
    for (const [, name] of names.matchAll(/default as (\w+)/g)) files.set(name, file)
  }
  return files
}
