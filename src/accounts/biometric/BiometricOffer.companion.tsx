/*
 * Decides whether the offer to sign in with the device appears, and passes the answer to
 * `useBiometricAuth`, which both enables and puts off.
 */
import { usePage } from '@inertiajs/react'
import { lazy, Suspense } from 'react'
import { useBiometricAuth } from '@/accounts/biometric/useBiometricAuth'

/**
 * Loaded when first rendered, so pages without the offer do not fetch the dialog's code.
 */
const BiometricActivationDialog = lazy(() => import('@/accounts/biometric/BiometricActivationDialog'))

/** Offers staff who signed in with a password to use the device next time. */
export default function BiometricOffer() {
  const { isAvailable, isEnabled, shouldShowPrompt, biometryType, register, dismissPrompt } =
    useBiometricAuth()
  const isInSettings = usePage().component === 'accounts/biometric/TwoFactor'
  // All four conditions have to favour the offer. The settings page is left out because the switch
  // is already there.
  if (!isAvailable || isEnabled || !shouldShowPrompt || isInSettings) return null
  return (
    <Suspense fallback={null}>
      <BiometricActivationDialog
        isOpen
        biometryType={biometryType}
        onEnable={register}
        onDismiss={dismissPrompt}
      />
    </Suspense>
  )
}
