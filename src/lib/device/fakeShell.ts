/*
 * Builds an object in the shape of the phone shell: its permissions are granted, its actions
 * resolve at once and the listeners given to it are never called. `phoneShell` gives back the very
 * object that was handed over, so a test can still replace members afterwards. Only the secrets
 * keep state, in a map that belongs to one shell and starts empty.
 */
import type { PhoneShell } from '@/lib/device/shell'

/**
 * A phone shell for tests: a willing device on which nothing happens by itself.
 * Replace the members a test is about, then hand it to `pretendShell`.
 */
export function fakeShell(): PhoneShell {
  const done = async () => {}
  const granted = async () => 'granted' as const
  const listening = async () => () => {}
  const secrets = new Map<string, string>()
  return {
    platform: 'android',
    app: { onActiveChange: listening },
    position: {
      permission: granted,
      requestPermission: granted,
      current: async () => ({
        timestamp: Date.now(),
        coords: {
          latitude: -33.44,
          longitude: -70.65,
          accuracy: 12,
          altitude: null,
          heading: null,
          speed: null,
        },
      }),
      watch: async () => 'watch-1',
      clearWatch: done,
    },
    push: { permission: granted, requestPermission: granted, register: done, listen: listening },
    share: done,
    shareFile: done,
    haptics: { impact: done, notification: done },
    camera: {
      photo: async () => null,
      permissions: async () => ({ camera: 'granted', photos: 'granted' }),
      requestPermissions: async () => ({ camera: 'granted', photos: 'granted' }),
    },
    codeScanner: {
      isSupported: async () => true,
      hasModule: async () => true,
      installModule: listening,
      requestPermission: granted,
      // The outcome of a person closing the scanner: a test that wants a code has to replace this.
      scan: async () => ({ outcome: 'cancelled' }),
    },
    biometrics: {
      check: async () => ({ available: true, kind: 'fingerprint' }),
      confirm: async () => 'confirmed',
    },
    secrets: {
      // A Map answers undefined for an unknown key, where the shell's type promises null.
      get: async key => secrets.get(key) ?? null,
      set: async (key, value) => void secrets.set(key, value),
      remove: async key => void secrets.delete(key),
    },
  }
}
