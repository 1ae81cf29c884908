import type { PhoneShell, ShellParts } from '@/lib/device/shell'

type InjectedBridge = { isNativePlatform?: () => boolean; getPlatform?: () => string }

let shell: PhoneShell | undefined

/** The native side injects its bridge before the page runs, so a browser finds out without loading any of it. */
export function capacitorShell(): PhoneShell | null {
  const bridge = (globalThis as { Capacitor?: InjectedBridge }).Capacitor
  if (!bridge?.isNativePlatform?.()) return null
  shell ??= buildShell(bridge.getPlatform?.() === 'ios' ? 'ios' : 'android')
  return shell
}

const load = () => import('@/lib/device/capacitorParts').then(file => file.capacitorParts)

const buildShell = (platform: PhoneShell['platform']): PhoneShell => ({
  platform,
  app: later('app'),
  position: later('position'),
  push: later('push'),
  haptics: later('haptics'),
  camera: later('camera'),
  codeScanner: later('codeScanner'),
  biometrics: later('biometrics'),
  secrets: later('secrets'),
  share: async content => (await load()).share(content),
  shareFile: async file => (await load()).shareFile(file),
})

type Call = (...args: unknown[]) => Promise<unknown>

/** All of them answer with a promise: the first call brings their code. */
function later<Name extends Exclude<keyof ShellParts, 'share' | 'shareFile'>>(name: Name): ShellParts[Name] {
  const calls = new Proxy({} as Record<string, Call>, {
    get:
      (_, call: string) =>
      async (...args: unknown[]) =>
        ((await load())[name] as Record<string, Call>)[call]!(...args),
  })
  return calls as unknown as ShellParts[Name]
}
