import { openDB } from 'idb'
import initSqlJs from 'sql.js'

/** SQLite and the stored bytes, and nothing around them. */
async function open(): Promise<void> {
  const [sqlite, image] = await Promise.all([
    initSqlJs({ locateFile: () => '/sql-wasm.wasm' }),
    openDB('velora-offline-db').then(db => db.get('sqlite_database', 'database')),
  ])
  new sqlite.Database(image).exec('SELECT COUNT(*) FROM sqlite_master')
  self.postMessage('open')
}

void open()
