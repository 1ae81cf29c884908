
/*
 * Times the export of a database and three ways of writing to the image store, six rounds each,
 * after one sync has filled it. The timings collect as text lines in one shared list, which is
 * posted at the end.
 */
import { ImageDatabase } from '../../src/offline/store/web/imageDatabase'
import { ImageStore } from '../../src/offline/store/web/imageStore'
import { DatabaseManager } from '../../src/offline/store/databaseManager'
import { loadSqlite } from '../../src/offline/store/web/sqlite'
import { startWorkerHost } from '../../src/offline/store/web/workerHost'
import initSqlJs from 'sql.js'
const t = async (n: string, f: () => Promise<unknown>) => { const s = performance.now(); const r = await f(); out.push(n + ' ' + (performance.now() - s).toFixed(1)); return r as any }
const out: string[] = []
async function main() {
  const m = new DatabaseManager(); await m.initialize({userId:1, empresaId:1}); await m.sync({modules:['fieldservice']}); await (m.adapter as any).persist(); await m.close()
  const S = await loadSqlite(); const st = await ImageStore.open(); const { image } = await st.take(); const db = new S.Database(image)
  for (let i=0;i<6;i++) {
    let im: any
    await t('export', async () => { im = db.export() })
    await t('save', () => st.save(im))
    await t('save same', () => st.save(image!))
    await t('append', () => st.append([{sql:'x'}]))
  }
}
// The lines travel under the failure key even when all went well, so a reader such as
// measureDevice throws them as its error text.
main().catch(e => out.push(String(e))).then(() => fetch('/report', {method:'POST', body: JSON.stringify({failure: out.join(String.fromCharCode(10))})}))
