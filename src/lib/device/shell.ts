import { capacitorShell } from '@/lib/device/capacitorShell'
import type { Permission } from '@/lib/device/permission'

/** What the phone application around the web view can do. Each part loads its plugin on first use. */
export type PhoneShell = ShellParts & { platform: 'android' | 'ios' }

export type ShellParts = {
  app: {
    /** Told when the application comes to the front or leaves it. */
    onActiveChange: (listener: (active: boolean) => void) => Promise<StopListening>
  }
  position: {
    permission: () => Promise<Permission>
    requestPermission: () => Promise<Permission>
    current: (options: PositionOptions) => Promise<ShellPosition>
    watch: (
      options: PositionOptions,
      onPosition: (position: ShellPosition) => void,
      onFailure: (failure: unknown) => void,
    ) => Promise<string>
    clearWatch: (id: string) => Promise<void>
  }
  push: {
    permission: () => Promise<Permission>
    requestPermission: () => Promise<Permission>
    /** The device token arrives through `onToken`. */
    register: () => Promise<void>
    listen: (listeners: PushListeners) => Promise<StopListening>
  }
  share: (content: SharedContent) => Promise<void>
  /** A web view has no downloads: from the share sheet a file goes to the phone's storage or to another application. */
  shareFile: (file: File) => Promise<void>
  haptics: {
    impact: (strength: ImpactStrength) => Promise<void>
    notification: (kind: HapticKind) => Promise<void>
  }
  camera: {
    /** Null when the person closes the camera or the gallery without a photo. */
    photo: (options: PhotoOptions) => Promise<ShellPhoto | null>
    permissions: () => Promise<CameraPermissions>
    requestPermissions: () => Promise<CameraPermissions>
  }
  codeScanner: {
    isSupported: () => Promise<boolean>
    /** Android reads codes with a module that Google Play installs once. */
    hasModule: () => Promise<boolean>
    installModule: (onProgress: (progress: ModuleProgress) => void) => Promise<StopListening>
    requestPermission: () => Promise<Permission>
    scan: () => Promise<ShellScan>
  }
  biometrics: {
    check: () => Promise<{ available: boolean; kind: BiometryKind }>
    confirm: (prompt: BiometryPrompt) => Promise<'confirmed' | 'cancelled'>
  }
  /** The device's keychain or keystore. */
  secrets: {
    get: (key: string) => Promise<string | null>
    set: (key: string, value: string) => Promise<void>
    remove: (key: string) => Promise<void>
  }
}

export type StopListening = () => void
export type CameraPermissions = { camera: Permission; photos: Permission }

export type ShellPosition = {
  timestamp: number
  coords: {
    latitude: number
    longitude: number
    accuracy: number
    altitude: number | null
    altitudeAccuracy?: number | null
    heading: number | null
    speed: number | null
  }
}

export type PushMessage = { title?: string; body?: string; data: Record<string, unknown> }
export type PushListeners = {
  onToken: (token: string) => void
  onRegistrationError: (message: string) => void
  /** Arrived while the application was in front. */
  onReceived: (message: PushMessage) => void
  onTapped: (message: PushMessage) => void
}

type SharedContent = { title?: string; text?: string; url?: string; dialogTitle?: string }
export type ImpactStrength = 'light' | 'medium' | 'heavy'
export type HapticKind = 'success' | 'warning' | 'error'

type PhotoOptions = { from: 'camera' | 'gallery'; quality: number; width?: number }
/** `format` is the second half of an image type: jpeg, png. */
type ShellPhoto = { base64: string; format: string }

export type ModuleProgress = 'installing' | 'installed' | 'failed'
export type ShellScan =
  | { outcome: 'read'; value: string }
  | { outcome: 'nothing' }
  | { outcome: 'cancelled' }
  | { outcome: 'unavailable' }

export type BiometryKind = 'none' | 'fingerprint' | 'face' | 'iris' | 'multiple' | 'unknown'
export type BiometryPrompt = {
  reason: string
  cancelTitle: string
  iosFallbackTitle: string
  androidTitle: string
  androidSubtitle: string
}

let pretended: PhoneShell | null | undefined

/** The phone shell around the page, or null in a browser. */
export function phoneShell(): PhoneShell | null {
  return pretended === undefined ? capacitorShell() : pretended
}

/** For tests: a shell to run in, null for a browser, nothing to look at the real surroundings again. */
export function pretendShell(shell?: PhoneShell | null): void {
  pretended = shell
}
