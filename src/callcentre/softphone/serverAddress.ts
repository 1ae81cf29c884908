/** The WebSocket address of a call centre, which is often written down without its scheme. */
export const serverAddress = (server: string) => (/^wss?:\/\//i.test(server) ? server : `wss://${server}`)

/** The host alone, which is also the SIP domain where none was set. */
export function serverHost(server: string): string {
  try {
    return new URL(serverAddress(server)).hostname
  } catch {
    return ''
  }
}
