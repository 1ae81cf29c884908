import { type HapticKind, type ImpactStrength, phoneShell } from '@/lib/device/shell'

const IMPACT_MS: Record<ImpactStrength, number> = { light: 10, medium: 20, heavy: 50 }
const NOTIFICATION_MS: Record<HapticKind, number[]> = {
  success: [50, 50, 50],
  warning: [100, 50, 100],
  error: [200, 100, 200],
}

const canVibrate = () => 'vibrate' in navigator
const ignore = () => {}

async function impact(strength: ImpactStrength = 'medium') {
  const shell = phoneShell()
  const known = strength in IMPACT_MS ? strength : 'medium'
  if (shell) return shell.haptics.impact(known).catch(ignore)
  vibrateBrowser(IMPACT_MS[known])
}

async function notification(kind: HapticKind = 'success') {
  const shell = phoneShell()
  const known = kind in NOTIFICATION_MS ? kind : 'success'
  if (shell) return shell.haptics.notification(known).catch(ignore)
  vibrateBrowser(NOTIFICATION_MS[known])
}

async function vibrate(pattern: VibratePattern) {
  if (phoneShell()) return impact('medium')
  vibrateBrowser(pattern)
}

/** Vibrates where the browser can; some refuse before the first touch, which is no failure. */
export function vibrateBrowser(pattern: VibratePattern): void {
  if (!canVibrate()) return
  try {
    navigator.vibrate(pattern)
  } catch {
    // A missing vibration is nothing to tell anyone.
  }
}

const light = () => impact('light')

/** Short vibrations that answer a touch. Where the device has none, every call does nothing. */
export function useHaptics() {
  const inShell = phoneShell() !== null
  return {
    impact,
    notification,
    vibrate,
    cancel: () => vibrateBrowser(0),
    buttonPress: light,
    toggle: light,
    selection: light,
    destructive: () => impact('heavy'),
    success: () => notification('success'),
    warning: () => notification('warning'),
    error: () => notification('error'),
    isAvailable: inShell || canVibrate(),
    isShellAvailable: inShell,
  }
}
