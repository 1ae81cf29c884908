/*
 * Holds the biometric state for components and runs the operations on it. On mount it finds the
 * device's authenticator and then the enabled flag, from the server or from this device's memory;
 * registering and signing in go through the `Way` for the platform. The remembered flag and the
 * component state are changed together, and only once the operation has succeeded. Until the first
 * read ends, `isAvailable` and `isEnabled` are false, so registering and signing in stop with a
 * toast.
 */
import { router } from '@inertiajs/react'
import { useEffect, useState } from 'react'
import { type Authenticator, findAuthenticator } from '@/accounts/biometric/authenticator'
import {
  endSnooze,
  forgetEnabled,
  isOfferDue,
  rememberEnabled,
  sessionToken,
  snoozeOffer,
  wasEnabled,
} from '@/accounts/biometric/deviceMemory'
import type { Way } from '@/accounts/biometric/way'
import { messageOf } from '@/lib/device/failure'
import { phoneShell } from '@/lib/device/shell'
import { request } from '@/lib/http'
import { toast } from '@/ui/toast'

const SNOOZE_DAYS = 7

type State = Authenticator & {
  isEnabled: boolean
  /** The device and the server have been asked. */
  isReady: boolean
  /** The offer to switch the feature on is due; whether the device can do it is another question. */
  shouldShowPrompt: boolean
}

const UNKNOWN: State = {
  isAvailable: false,
  biometryType: null,
  isEnabled: false,
  isReady: false,
  shouldShowPrompt: false,
}

/** Signing in with the device's own fingerprint, face or PIN. Every operation tells the person about its failure. */
export function useBiometricAuth() {
  const [state, setState] = useState(UNKNOWN)
  const { isAvailable, isEnabled, biometryType } = state
  // Merges into the latest state, as the operations finish after an `await` and their captured
  // `state` may be old by then.
  const change = (part: Partial<State>) => setState(known => ({ ...known, ...part }))

  useEffect(() => {
    let gone = false
    // Once the component has unmounted, a late answer is dropped.
    void readState().then(known => gone || setState(known))
    return () => {
      gone = true
    }
  }, [])

  const register = async (): Promise<boolean> => {
    if (!isAvailable) {
      toast.error('Tu dispositivo no soporta autenticación biométrica')
      return false
    }
    try {
      const way = await loadWay()
      const outcome = await way.register(biometryType)
      // Goes to the password page, then falls through to the `false` below without a toast.
      if (outcome === 'needsPassword') router.visit(route('password.confirm'))
      if (outcome !== 'done') return false
    } catch (failure) {
      toast.error(
        `${phoneShell() ? 'Biometría' : 'Error biométrico'}: ${messageOf(failure, 'Error desconocido')}`,
      )
      return false
    }
    rememberEnabled(true)
    endSnooze()
    change({ isEnabled: true, shouldShowPrompt: false })
    toast.success('¡Autenticación biométrica activada!')
    return true
  }

  const authenticate = async (): Promise<boolean> => {
    if (!isEnabled || !isAvailable) {
      toast.error('Autenticación biométrica no disponible')
      return false
    }
    const result = await signIn()
    if (result.outcome === 'expired') toast.error('Sesión expirada. Inicia sesión con tu contraseña.')
    if (result.outcome === 'failed') toast.error('No se pudo autenticar. Intenta con tu contraseña.')
    if (result.outcome !== 'signedIn') return false
    rememberEnabled(true)
    change({ isEnabled: true })
    router.visit(result.redirect)
    return true
  }

  const disable = async (): Promise<boolean> => {
    if (!(await switchOff())) {
      toast.error('Error al desactivar autenticación biométrica')
      return false
    }
    forgetEnabled()
    change({ isEnabled: false })
    toast.success('Autenticación biométrica desactivada')
    return true
  }

  const dismissPrompt = () => {
    snoozeOffer(SNOOZE_DAYS)
    change({ shouldShowPrompt: false })
  }

  return { ...state, register, authenticate, disable, dismissPrompt }
}

async function readState(): Promise<State> {
  const authenticator = await findAuthenticator()
  // Must finish before `isOfferDue` runs: it may rewrite the remembered flag that the offer
  // depends on. If the server answers `true` while the flag was `false`, the offer is no longer
  // due.
  const isEnabled = await askEnabled()
  return { ...authenticator, isEnabled, shouldShowPrompt: isOfferDue(), isReady: true }
}

/** Before signing in there is nobody whom the server could answer for. */
async function askEnabled(): Promise<boolean> {
  if (['/login', '/register'].includes(location.pathname)) return wasEnabled()
  try {
    const { ok, data } = await request<{ has_biometric?: boolean }>('GET', '/biometric/status')
    // A refused request or a reply without the field leaves the remembered flag as it was.
    if (!ok || data.has_biometric === undefined) return wasEnabled()
    rememberEnabled(data.has_biometric)
    return data.has_biometric
  } catch {
    return wasEnabled()
  }
}

const loadWay = async (): Promise<Way> =>
  phoneShell()
    ? (await import('@/accounts/biometric/shellWay')).shellWay
    : (await import('@/accounts/biometric/browserWay')).browserWay

async function signIn() {
  try {
    // The inner `await` loads the module, the outer one keeps a rejected sign-in inside the `try`.
    return await (await loadWay()).signIn()
  } catch {
    return { outcome: 'failed' } as const
  }
}

async function switchOff(): Promise<boolean> {
  try {
    const { ok } = await request('DELETE', '/biometric/disable')
    // The token goes only after the server has agreed, so a refused switch-off leaves it in the
    // keychain. In a browser this does nothing.
    if (ok) await sessionToken.forget()
    return ok
  } catch {
    return false
  }
}
