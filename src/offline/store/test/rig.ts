import { afterEach, beforeEach, vi } from 'vitest'
import { Device } from './device'
import { SyncServer } from './syncServer'

/** One device and a server, fresh for each test, with a connection that the test can cut. */
export function setUpRig() {
  const rig = {} as { device: Device; server: SyncServer; connection: { onLine: boolean } }
  beforeEach(() => {
    rig.device = new Device()
    rig.server = new SyncServer()
    rig.connection = { onLine: true }
    vi.stubGlobal('navigator', rig.connection)
    vi.stubGlobal('fetch', rig.server.fetch)
  })
  afterEach(() => vi.unstubAllGlobals())
  return rig
}
