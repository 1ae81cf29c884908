/*
 * Translates the app's own shell interface into calls to Capacitor plugins, and their answers back
 * into the app's types. Each method imports its plugin when called, so a plugin's code is loaded
 * only once something needs it. Permission states all pass through toPermission, and where a
 * plugin reports a cancellation as an error, the text or code of that error is turned into an
 * ordinary result. Other failures are thrown on to the caller.
 */
import { toDataUrl } from '@/lib/device/image'
import { toPermission } from '@/lib/device/permission'
import type {
  BiometryKind,
  CameraPermissions,
  ModuleProgress,
  ShellParts,
  ShellPosition,
  ShellScan,
} from '@/lib/device/shell'

/**
 * Plugins may reject with something other than an Error, so the cancellation checks below always
 * get a string to search.
 */
const failureText = (failure: unknown) => (failure instanceof Error ? failure.message : String(failure))

const toPermissions = (status: { camera: string; photos: string }): CameraPermissions => ({
  camera: toPermission(status.camera),
  photos: toPermission(status.photos),
})

/** What a phone shell does through its plugins, each loaded with its first use. */
export const capacitorParts: ShellParts = {
  app: {
    onActiveChange: async listener => {
      const { App } = await import('@capacitor/app')
      const handle = await App.addListener('appStateChange', ({ isActive }) => listener(isActive))
      // Removal is asynchronous, but the caller gets a plain function; void drops the promise on
      // purpose.
      return () => void handle.remove()
    },
  },

  position: {
    permission: async () => {
      const { Geolocation } = await import('@capacitor/geolocation')
      return toPermission((await Geolocation.checkPermissions()).location)
    },
    requestPermission: async () => {
      const { Geolocation } = await import('@capacitor/geolocation')
      return toPermission((await Geolocation.requestPermissions()).location)
    },
    current: async options => {
      const { Geolocation } = await import('@capacitor/geolocation')
      return Geolocation.getCurrentPosition(options)
    },
    watch: async (options, onPosition, onFailure) => {
      const { Geolocation } = await import('@capacitor/geolocation')
      // Resolves to the plugin's watch id, which clearWatch needs later. The plugin uses one
      // callback for both cases, so a null position is what marks a failure.
      return Geolocation.watchPosition(options, (position: ShellPosition | null, failure) =>
        position ? onPosition(position) : onFailure(failure),
      )
    },
    clearWatch: async id => {
      const { Geolocation } = await import('@capacitor/geolocation')
      await Geolocation.clearWatch({ id })
    },
  },

  push: {
    permission: async () => {
      const { PushNotifications } = await import('@capacitor/push-notifications')
      return toPermission((await PushNotifications.checkPermissions()).receive)
    },
    requestPermission: async () => {
      const { PushNotifications } = await import('@capacitor/push-notifications')
      return toPermission((await PushNotifications.requestPermissions()).receive)
    },
    register: async () => {
      const { PushNotifications } = await import('@capacitor/push-notifications')
      await PushNotifications.register()
    },
    listen: async ({ onToken, onRegistrationError, onReceived, onTapped }) => {
      const { PushNotifications } = await import('@capacitor/push-notifications')
      // Resolves only when all four listeners are attached, so a caller that awaits it before
      // registering can't miss the token.
      const handles = await Promise.all([
        PushNotifications.addListener('registration', ({ value }) => onToken(value)),
        PushNotifications.addListener('registrationError', ({ error }) => onRegistrationError(error)),
        PushNotifications.addListener('pushNotificationReceived', ({ title, body, data }) =>
          onReceived({ title, body, data: data ?? {} }),
        ),
        PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => {
          const { title, body, data } = notification
          onTapped({ title, body, data: data ?? {} })
        }),
      ])
      // One function removes all four listeners together, so none of them can be left behind.
      return () => {
        for (const handle of handles) void handle.remove()
      }
    },
  },

  share: async content => {
    const { Share } = await import('@capacitor/share')
    await Share.share(content)
  },

  shareFile: async file => {
    // The two plugins load while the file is being encoded, since none of the three waits for
    // another.
    const [{ Directory, Filesystem }, { Share }, dataUrl] = await Promise.all([
      import('@capacitor/filesystem'),
      import('@capacitor/share'),
      toDataUrl(file),
    ])
    // Without an encoding, the plugin expects bare base64, so everything up to the first comma
    // goes: 'data:text/plain;base64,QUJD' becomes 'QUJD'.
    const data = dataUrl.slice(dataUrl.indexOf(',') + 1)
    // The share sheet takes the address of a stored file rather than a File object, so a copy goes
    // to the cache directory first. A file of the same name there is overwritten.
    const { uri } = await Filesystem.writeFile({ path: file.name, data, directory: Directory.Cache })
    try {
      await Share.share({ files: [uri], dialogTitle: file.name })
    } catch (failure) {
      // Closing the share sheet rejects as well; that is the person's choice and ends quietly,
      // while other failures go on.
      if (!/cancel/i.test(failureText(failure))) throw failure
    }
  },

  haptics: {
    impact: async strength => {
      const { Haptics, ImpactStyle } = await import('@capacitor/haptics')
      // The style table is built inside the call because ImpactStyle exists only once the plugin
      // has been imported.
      const style = { light: ImpactStyle.Light, medium: ImpactStyle.Medium, heavy: ImpactStyle.Heavy }[
        strength
      ]
      await Haptics.impact({ style })
    },
    notification: async kind => {
      const { Haptics, NotificationType } = await import('@capacitor/haptics')
      // Renames the plugin's capitalised members to the app's own words, so `kind` can pick one
      // directly.
      const { Success: success, Warning: warning, Error: error } = NotificationType
      await Haptics.notification({ type: { success, warning, error }[kind] })
    },
  },

  camera: {
    photo: async ({ from, quality, width }) => {
      const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
      try {
        const { base64String, format } = await Camera.getPhoto({
          quality,
          width,
          source: from === 'camera' ? CameraSource.Camera : CameraSource.Photos,
          resultType: CameraResultType.Base64,
          allowEditing: false,
          saveToGallery: false,
          correctOrientation: true,
        })
        // An absent or empty picture gives null, just as a cancelled one does, so callers have one
        // case to handle.
        return base64String ? { base64: base64String, format } : null
      } catch (failure) {
        // The plugin reports a closed camera or gallery only as an error whose message contains
        // "cancel"; 'User cancelled photos app' gives null, 'No camera' is thrown.
        if (/cancel/i.test(failureText(failure))) return null
        throw failure
      }
    },
    permissions: async () => {
      const { Camera } = await import('@capacitor/camera')
      return toPermissions(await Camera.checkPermissions())
    },
    requestPermissions: async () => {
      const { Camera } = await import('@capacitor/camera')
      return toPermissions(await Camera.requestPermissions({ permissions: ['camera', 'photos'] }))
    },
  },

  codeScanner: {
    isSupported: async () => {
      const { BarcodeScanner } = await import('@capacitor-mlkit/barcode-scanning')
      return (await BarcodeScanner.isSupported()).supported
    },
    hasModule: async () => {
      const { BarcodeScanner } = await import('@capacitor-mlkit/barcode-scanning')
      return (await BarcodeScanner.isGoogleBarcodeScannerModuleAvailable()).available
    },
    installModule: async onProgress => {
      const { BarcodeScanner, GoogleBarcodeScannerModuleInstallState: State } = await import(
        '@capacitor-mlkit/barcode-scanning'
      )
      // Only the final states are listed. A state missing here falls back to 'installing' below,
      // and a cancelled installation counts as failed.
      const ends: Partial<Record<number, ModuleProgress>> = {
        [State.COMPLETED]: 'installed',
        [State.FAILED]: 'failed',
        [State.CANCELED]: 'failed',
      }
      // The listener goes on before the installation starts, so early progress isn't lost. A
      // progress of 100 counts as installed whatever the state says, so 'installed' can be
      // reported twice, once for the 100 and once for the completed state.
      const handle = await BarcodeScanner.addListener(
        'googleBarcodeScannerModuleInstallProgress',
        ({ state, progress }) => onProgress(progress === 100 ? 'installed' : (ends[state] ?? 'installing')),
      )
      const stop = () => void handle.remove()
      // If the installation can't even start, the caller never receives `stop`, so the listener
      // has to be removed here before the failure goes on.
      try {
        await BarcodeScanner.installGoogleBarcodeScannerModule()
      } catch (failure) {
        stop()
        throw failure
      }
      return stop
    },
    requestPermission: async () => {
      const { BarcodeScanner } = await import('@capacitor-mlkit/barcode-scanning')
      return toPermission((await BarcodeScanner.requestPermissions()).camera)
    },
    scan: async (): Promise<ShellScan> => {
      const { BarcodeScanner, BarcodeFormat } = await import('@capacitor-mlkit/barcode-scanning')
      const { Code128, QrCode, Code39, Ean13, Ean8, DataMatrix, Pdf417 } = BarcodeFormat
      try {
        const { barcodes } = await BarcodeScanner.scan({
          formats: [Code128, QrCode, Code39, Ean13, Ean8, DataMatrix, Pdf417],
          autoZoom: true,
        })
        // Only the first code found is used; an empty list or an empty value both end as
        // 'nothing'.
        const value = barcodes[0]?.rawValue
        return value ? { outcome: 'read', value } : { outcome: 'nothing' }
      } catch (failure) {
        const message = failureText(failure)
        // Both spellings are covered, since 'canceled' and 'cancelled' share "cancel".
        if (/cancel|dismissed/i.test(message)) return { outcome: 'cancelled' }
        // A missing plugin shows itself only through this message, and becomes an outcome so that
        // callers can turn to another way of reading.
        if (/not (implemented|available)/i.test(message)) return { outcome: 'unavailable' }
        throw failure
      }
    },
  },

  biometrics: {
    check: async () => {
      const { BiometricAuth, BiometryType } = await import('@aparajita/capacitor-biometric-auth')
      const { isAvailable, biometryType, biometryTypes } = await BiometricAuth.checkBiometry()
      // The iOS and Android names for the same kind are merged, so callers need not know the
      // platform.
      const kinds: Partial<Record<number, BiometryKind>> = {
        [BiometryType.none]: 'none',
        [BiometryType.touchId]: 'fingerprint',
        [BiometryType.fingerprintAuthentication]: 'fingerprint',
        [BiometryType.faceId]: 'face',
        [BiometryType.faceAuthentication]: 'face',
        [BiometryType.irisAuthentication]: 'iris',
      }
      // The list is looked at first: two or more kinds give 'multiple' whichever one is primary. A
      // type outside the table becomes 'unknown'.
      const kind = biometryTypes.length > 1 ? 'multiple' : (kinds[biometryType] ?? 'unknown')
      return { available: isAvailable, kind }
    },
    confirm: async prompt => {
      const { BiometricAuth } = await import('@aparajita/capacitor-biometric-auth')
      try {
        await BiometricAuth.authenticate({
          ...prompt,
          allowDeviceCredential: true,
          androidConfirmationRequired: false,
        })
        return 'confirmed'
      } catch (failure) {
        const { code } = failure as { code?: string }
        // Dismissal by the person, the system or the app is an answer, not an error. Any other
        // code, such as a lockout, is thrown.
        if (code === 'userCancel' || code === 'systemCancel' || code === 'appCancel') return 'cancelled'
        throw failure
      }
    },
  },

  secrets: {
    get: async key => {
      const { SecureStorage } = await import('@aparajita/capacitor-secure-storage')
      return SecureStorage.getItem(key)
    },
    set: async (key, value) => {
      const { SecureStorage } = await import('@aparajita/capacitor-secure-storage')
      await SecureStorage.setItem(key, value)
    },
    remove: async key => {
      const { SecureStorage } = await import('@aparajita/capacitor-secure-storage')
      await SecureStorage.removeItem(key)
    },
  },
}
