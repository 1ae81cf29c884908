/*
 * Checks the shell against the real Capacitor plugin packages, with a fake native bridge beneath
 * them. The bridge records each promise call in `calls`, answers it from `answers`, and keeps
 * event callbacks in `listeners` so that a test can fire events itself. This covers the whole path
 * from the app's words to what the native side receives, and back. The browser test has to run
 * before the bridge is injected, because the bridge stays on the global object afterwards.
 */
import { beforeAll, beforeEach, describe, expect, it } from 'vitest'
import { capacitorShell } from '@/lib/device/capacitorShell'

type Answer = unknown | ((options: unknown) => unknown)

/** What the native side would answer, by plugin and method. An Error refuses. */
let answers: Record<string, Answer> = {}
/**
 * Kept in the order they were made, so calls[0] is the first native call of a test. Listener
 * registrations are not recorded here.
 */
let calls: [method: string, options: unknown][] = []
/**
 * Keyed by event name alone, so a second listener for the same event replaces the first.
 */
let listeners: Record<string, (event: unknown) => void> = {}

/** The bridge that the native application injects into the page, with nothing native behind it. */
function injectBridge() {
  // Lists the native methods each plugin may reach. A test that uses another one needs it added
  // here; PushNotifications gets by with the listener methods added to all of them below.
  const methods: Record<string, string[]> = {
    Haptics: ['impact'],
    Camera: ['getPhoto', 'checkPermissions'],
    Geolocation: ['checkPermissions', 'getCurrentPosition'],
    PushNotifications: [],
    BarcodeScanner: ['scan', 'installGoogleBarcodeScannerModule'],
    BiometricAuthNative: ['checkBiometry', 'internalAuthenticate'],
    SecureStorage: ['internalGetItem', 'internalSetItem'],
  }
  const headers = Object.entries(methods).map(([name, own]) => ({
    name,
    methods: [
      ...own.map(method => ({ name: method, rtype: 'promise' })),
      { name: 'addListener', rtype: 'callback' },
      { name: 'removeListener', rtype: 'promise' },
    ],
  }))
  // Has to be in place before a plugin package is first imported, since Capacitor's core builds on
  // a global it finds. The shell's imports on first use make that possible.
  Object.assign(globalThis, {
    androidBridge: {},
    Capacitor: {
      PluginHeaders: headers,
      isNativePlatform: () => true,
      getPlatform: () => 'android',
      nativePromise: async (plugin: string, method: string, options: unknown) => {
        const call = `${plugin}.${method}`
        calls.push([call, options])
        const answer = answers[call]
        // An Error among the answers is thrown, which rejects the plugin call as a native refusal
        // would.
        if (answer instanceof Error) throw answer
        // A method without a set answer succeeds with an empty object, so a test only prepares the
        // answers it cares about.
        return answer ?? {}
      },
      nativeCallback: async (
        _plugin: string,
        _method: string,
        options: { eventName: string },
        listener: never,
      ) => {
        listeners[options.eventName] = listener
        // The returned name serves as the callback's id.
        return options.eventName
      },
    },
  })
}

describe('capacitorShell', () => {
  it('is nothing in a browser', () => {
    expect(capacitorShell()).toBeNull()
  })

  describe('inside the phone', () => {
    // Runs only when this group starts, after the browser test above has seen a page without a
    // bridge.
    beforeAll(injectBridge)
    beforeEach(() => {
      answers = {}
      calls = []
      listeners = {}
    })
    // A function rather than a constant, because the body of describe runs before beforeAll has
    // injected the bridge.
    const shell = () => capacitorShell()!

    it('speaks the plugins’ own words', async () => {
      await shell().haptics.impact('heavy')
      expect(calls).toEqual([['Haptics.impact', { style: 'HEAVY' }]])
    })

    it('takes a photo, and nothing when the person closes the camera', async () => {
      const take = () => shell().camera.photo({ from: 'camera', quality: 85, width: 1280 })
      answers['Camera.getPhoto'] = { base64String: 'QUJD', format: 'jpeg' }
      expect(await take()).toEqual({ base64: 'QUJD', format: 'jpeg' })
      expect(calls[0]?.[1]).toMatchObject({
        source: 'CAMERA',
        resultType: 'base64',
        quality: 85,
        width: 1280,
      })

      answers['Camera.getPhoto'] = new Error('User cancelled photos app')
      expect(await take()).toBeNull()
      // Contrast to the case before: without "cancel" in its message, the refusal has to reach the
      // caller.
      answers['Camera.getPhoto'] = new Error('No camera')
      await expect(take()).rejects.toThrow('No camera')
    })

    it('knows three states of a permission', async () => {
      // The plugin has more states than the app: a prompt with rationale is still a prompt, and
      // limited access to photos counts as granted.
      answers['Camera.checkPermissions'] = { camera: 'prompt-with-rationale', photos: 'limited' }
      expect(await shell().camera.permissions()).toEqual({ camera: 'prompt', photos: 'granted' })
    })

    it.each([
      [{ barcodes: [{ rawValue: 'sn-1' }] }, { outcome: 'read', value: 'sn-1' }],
      [{ barcodes: [] }, { outcome: 'nothing' }],
      [new Error('scan canceled.'), { outcome: 'cancelled' }],
      [new Error('"BarcodeScanner" plugin is not implemented on android'), { outcome: 'unavailable' }],
    ])('tells how a scan ended: %o', async (answer, outcome) => {
      answers['BarcodeScanner.scan'] = answer
      expect(await shell().codeScanner.scan()).toEqual(outcome)
    })

    it('follows the installation of the scanner', async () => {
      const progress: string[] = []
      await shell().codeScanner.installModule(step => progress.push(step))
      const tell = listeners.googleBarcodeScannerModuleInstallProgress!
      // State 2 is not a final one, so 40 percent means still installing, while the next event
      // counts as installed through its progress of 100 alone. States 4 and 5 carry no progress
      // and are judged by the state.
      tell({ state: 2, progress: 40 })
      tell({ state: 2, progress: 100 })
      tell({ state: 4 })
      tell({ state: 5 })
      expect(progress).toEqual(['installing', 'installed', 'installed', 'failed'])
    })

    it('hands push events over without the plugin’s wrapping', async () => {
      const heard: unknown[] = []
      const hear = (event: unknown) => heard.push(event)
      await shell().push.listen({
        onToken: hear,
        onRegistrationError: hear,
        onReceived: hear,
        onTapped: hear,
      })
      listeners.registration!({ value: 'token-1' })
      // The action id is dropped, and null data becomes an empty object, so listeners can read
      // fields from it without a check.
      listeners.pushNotificationActionPerformed!({
        actionId: 'tap',
        notification: { title: 'Hola', data: null },
      })
      expect(heard).toEqual(['token-1', { title: 'Hola', body: undefined, data: {} }])
    })

    it('names the kind of biometry and tells a refusal from a cancellation', async () => {
      const prompt = {
        reason: '',
        cancelTitle: '',
        iosFallbackTitle: '',
        androidTitle: '',
        androidSubtitle: '',
      }
      // Type 4 is reported as a face; with a single entry in the list it isn't turned into
      // 'multiple'.
      answers['BiometricAuthNative.checkBiometry'] = {
        isAvailable: true,
        biometryType: 4,
        biometryTypes: [4],
      }
      expect(await shell().biometrics.check()).toEqual({ available: true, kind: 'face' })
      expect(await shell().biometrics.confirm(prompt)).toBe('confirmed')
      // The code decides, not the message: 'userCancel' resolves to 'cancelled', whereas
      // 'biometryLockout' below rejects.
      const cancelled = Object.assign(new Error('cancelled'), { code: 'userCancel' })
      answers['BiometricAuthNative.internalAuthenticate'] = cancelled
      expect(await shell().biometrics.confirm(prompt)).toBe('cancelled')
      answers['BiometricAuthNative.internalAuthenticate'] = Object.assign(new Error('locked'), {
        code: 'biometryLockout',
      })
      await expect(shell().biometrics.confirm(prompt)).rejects.toThrow('locked')
    })

    it('keeps secrets as they are', async () => {
      await shell().secrets.set('token', 'a"b')
      // What the plugin sent to be stored is handed back as the answer to the read, so the test
      // holds whatever form the plugin stores. The quote in the value would expose an escaping
      // step that isn't undone.
      const [, stored] = calls[0]!
      answers['SecureStorage.internalGetItem'] = stored
      expect(await shell().secrets.get('token')).toBe('a"b')
    })
  })
})
