// Para la consola del navegador, en una página de Velora:
//   await import('/test-offline.js')
// Informa sobre el trabajo sin conexión. Solo escribe en una base de datos de prueba.

const MEGABYTE = 1024 * 1024

function checkRouter() {
  const { router } = window
  if (!router) return console.log('❌ Router no disponible en esta página')
  // The source text of the function is the evidence: the word "offline" in it, or more than 200
  // characters, counts as replaced.
  const text = String(router.post)
  const replaced = text.includes('offline') || text.length > 200
  console.log(replaced ? '✅ router.post guarda sin conexión' : '❌ router.post es el original')
}

function checkNetwork() {
  console.log(navigator.onLine ? '✅ En línea' : '⚠️ Sin conexión')
  const { connection } = navigator
  // Not every browser has `navigator.connection`; without it this line is left out.
  if (connection) console.log(`Tipo: ${connection.effectiveType}, bajada: ${connection.downlink} Mbps`)
}

async function checkServiceWorker() {
  // Where the browser offers no service workers, the optional call gives undefined, which ends in
  // the same message as a missing registration.
  const registration = await navigator.serviceWorker?.getRegistration()
  if (!registration) return console.log('❌ Service worker no registrado')
  console.log(
    `✅ Service worker: ${registration.active ? 'Activo' : 'Inactivo'}, alcance ${registration.scope}`,
  )
}

async function checkDatabase() {
  const { idb } = window
  if (!idb) return console.log('❌ Biblioteca de base de datos no disponible en esta página')
  // `upgrade` runs only while the database is new, so later runs find the store already there. The
  // store has no key path, which is why `put` must name its key.
  const database = await idb.openDB('test-velora', 1, { upgrade: db => db.createObjectStore('test') })
  await database.put('test', { message: 'Sistema offline funcionando' }, 'test-key')
  console.log('✅ Escrito')
  console.log('✅ Leído:', await database.get('test', 'test-key'))
  await database.delete('test', 'test-key')
  console.log('✅ Eliminado')
  database.close()
}

async function checkStorage() {
  const { usage, quota } = await navigator.storage.estimate()
  // 5,242,880 bytes become "5.00 MB".
  const megabytes = bytes => `${(bytes / MEGABYTE).toFixed(2)} MB`
  console.log(`Usado: ${megabytes(usage)}`)
  console.log(`Disponible: ${megabytes(quota)}`)
  console.log(`Porcentaje: ${((usage / quota) * 100).toFixed(2)} %`)
}

function explain() {
  console.log(`Para probar una escritura sin conexión:
  1. Corta la conexión (herramientas del navegador, pestaña de red, "Offline").
  2. Guarda un formulario: aparece el aviso "Sin conexión".
  3. Mira la cola, restablece la conexión y mírala otra vez.`)
  // These commands are only printed, because running them would process or empty the page's real
  // queue.
  console.log(`await offlineStorage.getRequestQueue()
await offlineStorage.processRequestQueue()
await offlineStorage.clearRequestQueue().then(() => console.log('✅ Cola limpiada'))
await offlineStorage.getStorageUsage()`)
}

/**
 * Each key is the heading of a console group, and the checks run in the order they stand here.
 */
const checks = {
  'Router de páginas': checkRouter,
  Red: checkNetwork,
  'Service worker': checkServiceWorker,
  'Base de datos': checkDatabase,
  Almacenamiento: checkStorage,
  Instrucciones: explain,
}

// Awaiting each check before the next keeps its output inside its own group. A check that throws
// is reported there, and the group still closes and the rest still run.
for (const [title, check] of Object.entries(checks)) {
  console.group(title)
  try {
    await check()
  } catch (error) {
    console.error('❌', error)
  }
  console.groupEnd()
}
