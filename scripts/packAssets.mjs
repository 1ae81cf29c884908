import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'

/**
 * Lays the packed form of each built file beside it, so that no server has to pack while someone waits. What everybody
 * waits for is packed as small as it gets; 9 would take forty times as long as 8 and save nothing.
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
          const params = { [constants.BROTLI_PARAM_QUALITY]: first.has(name) ? 11 : 8 }
          const file = join(dir, name)
          await writeFile(`${file}.br`, await promisify(brotliCompress)(await readFile(file), { params }))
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
