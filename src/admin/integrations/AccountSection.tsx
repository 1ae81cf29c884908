/*
 * Shows the linking side of a service that signs in through OAuth: what is offered depends on
 * whether the account is linked and which of the two keys the fields hold. Saving and clearing
 * belong to the parent and arrive as callbacks, while linking, unlinking and the test mail are
 * carried out here. Linking leaves the page for the server's OAuth route, after an optional save.
 * Unlinking stays on the page and reloads the props from which the linked state is read again.
 */
import { router } from '@inertiajs/react'
import { useState } from 'react'
import type { Values } from '@/admin/integrations/ConfiguracionCard'
import { type TestResult, tryOut } from '@/admin/integrations/tryOut'
import { type AccountProvider, isLinked, type LinkedAccount } from '@/admin/model/integrations'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { appToast } from '@/ui/toast'

const NAMES: Record<AccountProvider, string> = { google: 'Google', microsoft: 'Microsoft' }
const TEST_MAIL = {
  destinatario: 'prueba@velora.test',
  asunto: 'Prueba desde Admin Panel',
  mensaje: 'Este es un correo de prueba desde el Admin Panel de KVR.',
}

type AccountSectionProps = {
  provider: AccountProvider
  account: LinkedAccount | undefined
  configuracion: Values
  isEdited: boolean
  /** Whoever may only look sends nothing in the company's name. */
  mayWrite: boolean
  saving: boolean
  clearing: boolean
  /**
   * Resolves to undefined once saved, otherwise to the complaint, which linking puts in its toast.
   */
  guardarConfiguracion: () => Promise<string | undefined>
  limpiarConfiguracion: () => Promise<void>
  /**
   * Called with undefined to take the previous result away before a new test.
   */
  onTested: (result: TestResult | undefined) => void
}

/** The steps from a client's keys to a linked account, and back. */
export function AccountSection(props: AccountSectionProps) {
  const { provider, account, configuracion, isEdited, saving, clearing, guardarConfiguracion, onTested } =
    props
  // Set when linking starts and taken back only when the save fails. On the way out it stays true,
  // so the button cannot be pressed twice while the browser is still loading the next page.
  const [leaving, setLeaving] = useState(false)
  const unlinking = useBusy<void>()
  const testing = useBusy<void>()
  const name = NAMES[provider]
  const linked = isLinked(account)
  const { client_id, client_secret } = configuracion
  // Looks at the form's current values, not just the saved ones. A client ID of "abc" with a null
  // secret gives false: the save button is disabled and the linking step is not drawn.
  const hasBoth = Boolean(client_id && client_secret)

  const iniciarOAuth = async () => {
    if (!hasBoth) return appToast.error('Primero debes guardar el Client ID y Client Secret')
    setLeaving(true)
    // Declining the question does not cancel the linking: nothing is sent, and the browser goes on
    // with the keys the server already holds.
    if (isEdited && window.confirm('Hay cambios sin guardar. ¿Deseas guardarlos antes de vincular?')) {
      const complaint = await guardarConfiguracion()
      if (complaint !== undefined) {
        appToast.error(`Error iniciando OAuth: ${complaint}`)
        return setLeaving(false)
      }
      // Long enough to read that it was saved.
      await new Promise(resolve => setTimeout(resolve, 500))
    }
    // A full browser navigation instead of an Inertia visit, so that the server may redirect to
    // another site; the XHR behind an Inertia visit could not take the user there.
    window.location.assign(`/oauth/${provider}`)
  }
  const desvincularCuenta = async () => {
    if (!window.confirm(`¿Está seguro que desea desvincular la cuenta de ${name}?`)) return
    await unlinking.run(async () => {
      const success = `Cuenta de ${name} desvinculada correctamente`
      const failed = 'Error al desvincular cuenta'
      await writeJson('POST', `/oauth/${provider}/disconnect`, {}, { success, failed })
      // A partial reload: just the two props that carry the link and the keys are fetched again,
      // and the rest of the page keeps its data.
      router.reload({ only: ['oauthInfo', 'configuraciones'] })
    })
  }
  const probarCorreo = () =>
    testing.run(async () => {
      // Clears the old verdict first, so it isn't read as the answer to the mail that is still
      // being sent.
      onTested(undefined)
      onTested(await tryOut('/oauth/email/test', 'Error al probar envío de correo', TEST_MAIL))
    })

  return (
    <div className="flex flex-col gap-3">
      {!linked && (
        <>
          <Alert>
            <p className="font-medium">Pasos para vincular:</p>
            <p>1. Ingresa tu Client ID y Client Secret</p>
            <p>2. Haz clic en "Guardar Configuración"</p>
            <p>3. Luego haz clic en "Vincular Cuenta {name}"</p>
          </Alert>
          <Button
            className="w-full"
            disabled={saving || !hasBoth}
            onClick={() => void guardarConfiguracion()}
          >
            {saving ? 'Guardando...' : '💾 Guardar Configuración'}
          </Button>
        </>
      )}
      {!linked && hasBoth && (
        <>
          <Alert tone="success">✅ Configuración guardada. Ya puedes vincular tu cuenta.</Alert>
          <Button variant="success" className="w-full" disabled={leaving} onClick={() => void iniciarOAuth()}>
            {leaving ? 'Vinculando...' : `🔗 Vincular Cuenta ${name}`}
          </Button>
        </>
      )}
      {linked && (
        <>
          <Alert tone="success">Cuenta vinculada: {account?.email}</Alert>
          {isEdited && (
            <Button className="w-full" disabled={saving} onClick={() => void guardarConfiguracion()}>
              {saving ? 'Guardando...' : 'Guardar Configuración'}
            </Button>
          )}
          {props.mayWrite && (
            <Button
              variant="outline"
              className="w-full"
              disabled={testing.busy}
              onClick={() => void probarCorreo()}
            >
              {testing.busy ? 'Enviando...' : 'Enviar correo de prueba'}
            </Button>
          )}
          <Button
            variant="destructive"
            className="w-full"
            disabled={unlinking.busy}
            onClick={() => void desvincularCuenta()}
          >
            {unlinking.busy ? 'Desvinculando...' : 'Desvincular Cuenta'}
          </Button>
        </>
      )}
      {Boolean(client_id || client_secret) && (
        <Button
          variant="ghost"
          className="w-full text-error-ink"
          disabled={clearing}
          onClick={() => void props.limpiarConfiguracion()}
        >
          {clearing ? 'Limpiando...' : 'Limpiar Configuración'}
        </Button>
      )}
    </div>
  )
}
