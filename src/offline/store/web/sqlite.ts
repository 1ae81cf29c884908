import initSqlJs, { type SqlJsStatic } from 'sql.js'

let loading: Promise<SqlJsStatic> | undefined

/** The SQLite runtime, loaded once. A failed load may be tried again. */
export function loadSqlite(): Promise<SqlJsStatic> {
  loading ??= initSqlJs({ locateFile: () => '/sql-wasm.wasm' }).catch(error => {
    loading = undefined
    throw error
  })
  return loading
}
