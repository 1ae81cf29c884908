/*
 * Takes a temporary password out of the flash data and shows it in a dialog until the user
 * confirms having handed it over. The order matters: rendering first copies the credentials into
 * state, then an effect empties the flash, and from there on the dialog lives on that state alone.
 */
import { router, usePage } from '@inertiajs/react'
import { Check, Copy, Mail, MessageCircle } from 'lucide-react'
import { useEffect, useState } from 'react'
import { copyText } from '@/lib/device/copyText'
import type { SharedPageProps } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { useBusy } from '@/shell/forms/useBusy'
import { useLeaveQuestion } from '@/shell/forms/useLeaveQuestion'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { LockedDialog } from '@/ui/LockedDialog'
import { appToast } from '@/ui/toast'

/**
 * Whatever the flash lacks becomes an empty string, and an empty email or phone hides its send
 * button.
 */
type Credentials = { password: string; usuario: string; email: string; telefono: string }

const COPIED_MS = 2000
/**
 * Also the prefix of the accompanying keys, such as `password_temporal_email`.
 */
const KEY = 'password_temporal'

/**
 * Shows a temporary password once. It is taken out of the page and its history at once, so that nobody finds it there
 * with the browser's way back.
 */
export function TemporaryPassword() {
  const flash = (usePage<SharedPageProps>().props.flash ?? {}) as Record<string, string | undefined>
  const empresa = useTenantId()
  const { isOnline } = useOnlineStatus()
  const { busy, run } = useBusy()
  const [shown, setShown] = useState<Credentials | null>(null)
  const [isCopied, setCopied] = useState(false)
  useLeaveQuestion(shown !== null, 'La contraseña temporal no se vuelve a mostrar.')
  const password = flash[KEY]
  // The last password taken over. Without it, the state set during rendering would set itself
  // again endlessly, and a closed dialog would reopen while the flash was still there.
  const [known, setKnown] = useState<string>()
  if (password && password !== known) {
    setKnown(password)
    setCopied(false)
    setShown({
      password,
      usuario: flash[`${KEY}_usuario`] ?? '',
      email: flash[`${KEY}_email`] ?? '',
      telefono: flash[`${KEY}_telefono`] ?? '',
    })
  }
  useEffect(() => {
    if (!password) return
    // What came with it has been read by then, and would be told once more.
    const forget = () =>
      router.replace({
        preserveState: true,
        preserveScroll: true,
        // Emptying the flash makes `password` undefined, so the effect's next run returns early.
        // `preserveState` keeps this component's state, and with it the open dialog.
        props: props => ({ ...props, flash: {} }),
      })
    // Not in the same breath: the router is still writing the page that brought it, and would leave this one out.
    setTimeout(forget)
  }, [password])

  // Stays below the hooks, which have to run whether or not there is something to show.
  if (!shown) return null
  const copy = async () => {
    try {
      await copyText(shown.password)
    } catch {
      // The text is marked `select-all`, so one click selects the whole password for copying by
      // hand.
      appToast.error('No se pudo copiar: márcala y cópiala a mano.')
      return
    }
    setCopied(true)
    setTimeout(() => setCopied(false), COPIED_MS)
  }
  // Both buttons share `busy`, so a second message can't be started while one is being sent. The
  // dialog stays open afterwards, which allows sending by the other way too.
  const sendBy = (via: 'email' | 'whatsapp') =>
    run(() =>
      write(
        'POST',
        route('fieldservice.usuarios-portal.enviar-credenciales', empresa),
        {
          email: shown.email,
          password: shown.password,
          usuario_nombre: shown.usuario,
          telefono: shown.telefono,
          via,
        },
        { preserveScroll: true, neverWaits: true },
      ),
    )
  return (
    <LockedDialog
      open
      title={`Contraseña temporal de ${shown.usuario}`}
      footer={<Button onClick={() => setShown(null)}>Listo, la entregué</Button>}
    >
      <div className="flex flex-col gap-4">
        <p className="text-muted-foreground">No se vuelve a mostrar: cópiala o envíala antes de cerrar.</p>
        <p className="flex items-center justify-between gap-2 rounded-md bg-muted p-3 font-mono text-lg">
          <span className="wrap-anywhere select-all">{shown.password}</span>
          <Button variant="ghost" size="icon" aria-label="Copiar la contraseña" onClick={() => void copy()}>
            {isCopied ? <Check className="text-success-ink" /> : <Copy />}
          </Button>
        </p>
        <span className="flex flex-wrap gap-2">
          {shown.email && (
            <Button variant="outline" disabled={busy || !isOnline} onClick={() => void sendBy('email')}>
              <Mail /> Enviar por correo
            </Button>
          )}
          {shown.telefono && (
            <Button variant="outline" disabled={busy || !isOnline} onClick={() => void sendBy('whatsapp')}>
              <MessageCircle /> Enviar por WhatsApp
            </Button>
          )}
        </span>
      </div>
    </LockedDialog>
  )
}
