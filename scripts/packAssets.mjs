import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'

/**
 * Lays the packed form of each built file beside it, so that no server has to pack while someone waits. What everybody
 * waits for is packed as small as it gets, and whatever is small anyway: big kits would take their time.
 */
export function packAssets() {
  return {
    name: 'pack-assets',
    apply: 'build',
    async writeBundle({ dir }, bundle) {
      const isFirst = file => file.isEntry || file.facadeModuleId?.endsWith('/StaffFrame.tsx')
      const first = new Set()
      for (const file of Object.values(bundle).filter(isFirst)) withImports(file.fileName, bundle, first)
      const names = Object.keys(bundle).filter(name => /\.(js|css|svg|wasm)$/.test(name))
      await Promise.all(
        names.map(async name => {
          const file = join(dir, name)
          const content = await readFile(file)
          const isQuick = first.has(name) || content.length < 40_000
          const params = { [constants.BROTLI_PARAM_QUALITY]: isQuick ? 11 : 8 }
          await writeFile(`${file}.br`, await promisify(brotliCompress)(content, { params }))
        }),
      )
    },
  }
}

function withImports(name, bundle, found) {
  if (found.has(name)) return
  found.add(name)
  for (const other of bundle[name]?.imports ?? []) withImports(other, bundle, found)
}
