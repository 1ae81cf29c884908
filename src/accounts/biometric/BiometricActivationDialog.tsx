/*
 * Offers to turn on signing in with the device and words the offer after the kind of biometry.
 * Whether it is open is the parent's decision: the dialog reports through `onEnable` and
 * `onDismiss` and does not close itself. Its one piece of state blocks the main button while
 * enabling runs.
 */
import { Dialog } from '@base-ui/react/dialog'
import { ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import type { BiometryType } from '@/accounts/biometric/authenticator'
import { Button } from '@/ui/Button'

type Props = {
  isOpen: boolean
  /**
   * May return a promise, which is awaited; its result is not read here.
   */
  onEnable: () => unknown
  /** Closing the dialog in any way but its first button puts the offer off. */
  onDismiss: () => void
  /**
   * `string & {}` accepts other strings while editors still suggest the known kinds; a plain
   * `string` would swallow them.
   */
  biometryType: BiometryType | (string & {}) | null
}

/** Offers to sign in with the device from now on. */
export default function BiometricActivationDialog({ isOpen, onEnable, onDismiss, biometryType }: Props) {
  // Lowercased first, since `describe` compares in lower case. Null becomes '' and ends in the
  // general wording.
  const { symbol, name } = describe(biometryType?.toLowerCase() ?? '')
  const isPasskey = biometryType?.toLowerCase() === 'passkey'
  const [isEnabling, setIsEnabling] = useState(false)

  // Keeps the button disabled until `onEnable` settles, so a second press cannot start another
  // registration meanwhile.
  const enable = async () => {
    setIsEnabling(true)
    await onEnable()
    setIsEnabling(false)
  }

  // A change to open does nothing; a change to closed, such as by Escape, calls `onDismiss`. The
  // dialog stays visible until the parent passes `isOpen` as false.
  return (
    <Dialog.Root open={isOpen} onOpenChange={open => open || onDismiss()}>
      <Dialog.Portal>
        <Dialog.Backdrop className="backdrop z-40" />
        <Dialog.Popup className="floating dialog items-center overflow-y-auto px-6 pt-7 pb-5 text-center phone:max-w-sm">
          <span
            className="flex size-16 shrink-0 items-center justify-center rounded-full bg-primary-soft text-3xl"
            aria-hidden
          >
            {symbol}
          </span>
          <Dialog.Title className="mt-4 text-balance font-semibold text-lg">
            Activa el inicio rápido con {name}
          </Dialog.Title>
          <Dialog.Description className="mt-2 text-muted-foreground" render={<div />}>
            {isPasskey ? <AboutPasskeys /> : <AboutBiometrics name={name} />}
          </Dialog.Description>
          <p className="mt-4 rounded-md bg-warning-soft px-3 py-2 text-left text-warning-ink text-xs">
            <strong>Nota:</strong> Después de activar, cierra sesión y vuelve a iniciar sesión para usar esta
            función.
          </p>
          <p className="mt-3 flex items-center gap-1.5 text-left text-success-ink text-xs">
            <ShieldCheck className="size-4 shrink-0" aria-hidden />
            Tus credenciales estarán encriptadas de forma segura
          </p>
          <Button className="mt-5 h-11 w-full max-phone:h-12" disabled={isEnabling} onClick={enable}>
            <span aria-hidden>{symbol}</span> Activar ahora
          </Button>
          <Button variant="ghost" className="mt-1 w-full" onClick={onDismiss}>
            Recordarme en 1 semana
          </Button>
        </Dialog.Popup>
      </Dialog.Portal>
    </Dialog.Root>
  )
}

/**
 * Expects lower case. A passkey has to match exactly, the others by a part of the name: 'faceid'
 * contains 'face' and gives Face ID. The order counts, for a kind that held both 'face' and
 * 'fingerprint' would be called Face ID. Anything else, '' included, gets the general name.
 */
function describe(kind: string): { symbol: string; name: string } {
  if (kind === 'passkey') return { symbol: '🔑', name: 'Passkey (huella o Face ID)' }
  if (kind.includes('face')) return { symbol: '🤳', name: 'Face ID' }
  if (kind.includes('fingerprint')) return { symbol: '👆', name: 'huella digital' }
  return { symbol: '👆', name: 'autenticación biométrica' }
}

/**
 * These two paragraphs are the reason why the description is rendered as a div: HTML does not
 * allow a p inside a p.
 */
function AboutPasskeys() {
  return (
    <>
      <p>
        Inicia sesión usando tu <strong>Passkey de Google/Apple</strong> que utiliza tu huella digital o Face
        ID del dispositivo.
      </p>
      <p className="mt-2 text-xs">
        Tu Passkey se sincroniza con tu cuenta de Google/Apple y funciona en todos tus dispositivos.
      </p>
    </>
  )
}

const AboutBiometrics = ({ name }: { name: string }) => (
  <p>Inicia sesión en segundos usando tu {name} sin necesidad de escribir tu contraseña cada vez.</p>
)
