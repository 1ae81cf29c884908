import { cpSync, existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const pathOf = name => fileURLToPath(new URL(`../${name}`, import.meta.url))
const DATABASE = pathOf('node_modules/sql.js/dist/sql-wasm.wasm')
const FONTS = pathOf('node_modules/@excalidraw/excalidraw/dist/prod/fonts')

/** Chinese letters, of 14 MB. */
const isLeftOut = file => /[\\/]Xiaolai/.test(file)

/**
 * Files that packages look for at an address of their own while the client runs. They come with their package: the copy of
 * an older one would end all work without a connection at the next update.
 */
export function packageFiles() {
  return {
    name: 'package-files',
    buildStart() {
      const copy = pathOf('public/sql-wasm.wasm')
      // A server may be reading it.
      if (!existsSync(copy) || !readFileSync(copy).equals(readFileSync(DATABASE))) cpSync(DATABASE, copy)
      // Their names change with what they hold.
      cpSync(FONTS, pathOf('public/excalidraw/fonts'), {
        recursive: true,
        force: false,
        filter: file => !isLeftOut(file),
      })
    },
  }
}
