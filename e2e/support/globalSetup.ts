/*
 * Stops a run that has no build, else readies servers.
 */
import { warnOfOldBuild } from './freshBuild'
import { keepServers } from './sharedServers'

export default function prepare() {
  warnOfOldBuild()
  // Playwright calls the returned function as teardown.
  return keepServers()
}
