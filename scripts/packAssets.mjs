import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'

const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }

/** Lays the packed form of each built file beside it, so that no server has to pack while someone waits. */
export function packAssets() {
  return {
    name: 'pack-assets',
    apply: 'build',
    async writeBundle({ dir }, bundle) {
      const names = Object.keys(bundle).filter(name => /\.(js|css|svg|wasm)$/.test(name))
      await Promise.all(
        names.map(async name => {
          const file = join(dir, name)
          await writeFile(`${file}.br`, await promisify(brotliCompress)(await readFile(file), quality))
        }),
      )
    },
  }
}
