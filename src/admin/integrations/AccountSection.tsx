import { router } from '@inertiajs/react'
import { useState } from 'react'
import type { TestResult, Values } from '@/admin/integrations/ConfiguracionCard'
import { type AccountProvider, isLinked, type LinkedAccount } from '@/admin/model/integrations'
import { useBusy } from '@/shell/forms/useBusy'
import { complaintOf, writeJson } from '@/shell/forms/write'
import { Alert } from '@/ui/Alert'
import { ask } from '@/ui/ask'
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
  saving: boolean
  clearing: boolean
  guardarConfiguracion: () => Promise<boolean>
  limpiarConfiguracion: () => Promise<void>
  onTested: (result: TestResult | undefined) => void
}

/** The steps from a client's keys to a linked account, and back. */
export function AccountSection(props: AccountSectionProps) {
  const { provider, account, configuracion, isEdited, saving, clearing, guardarConfiguracion, onTested } =
    props
  const [leaving, setLeaving] = useState(false)
  const unlinking = useBusy<void>()
  const testing = useBusy<void>()
  const name = NAMES[provider]
  const linked = isLinked(account)
  const { client_id, client_secret } = configuracion
  const hasBoth = Boolean(client_id && client_secret)

  const iniciarOAuth = async () => {
    if (!hasBoth) return appToast.error('Primero debes guardar el Client ID y Client Secret')
    setLeaving(true)
    const isToSave =
      isEdited &&
      (await ask({
        title: 'Hay cambios sin guardar. ¿Deseas guardarlos antes de vincular?',
        description: 'Sin guardarlos se usa la configuración anterior.',
        confirmText: 'Guardar y vincular',
        cancelText: 'Vincular sin guardar',
      }))
    if (isToSave && !(await guardarConfiguracion())) return setLeaving(false)
    window.location.assign(`/oauth/${provider}`)
  }
  const desvincularCuenta = async () => {
    const isSure = await ask({
      title: `¿Está seguro que desea desvincular la cuenta de ${name}?`,
      description: 'Los correos y archivos que la usan dejan de funcionar.',
      confirmText: 'Desvincular',
      variant: 'destructive',
    })
    if (!isSure) return
    await unlinking.run(async () => {
      const success = `Cuenta de ${name} desvinculada correctamente`
      const failed = 'Error al desvincular cuenta'
      await writeJson('POST', `/oauth/${provider}/disconnect`, {}, { success, failed })
      router.reload({ only: ['oauthInfo', 'configuraciones'] })
    })
  }
  const probarCorreo = () =>
    testing.run(async () => {
      onTested(undefined)
      const outcome = await writeJson<TestResult>('POST', '/oauth/email/test', TEST_MAIL)
      onTested(
        outcome.kind === 'recorded'
          ? { success: true, message: outcome.data.message }
          : { success: false, message: complaintOf(outcome) || 'Error al probar envío de correo' },
      )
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
          <Button
            variant="outline"
            className="w-full"
            disabled={testing.busy}
            onClick={() => void probarCorreo()}
          >
            {testing.busy ? 'Enviando...' : 'Enviar correo de prueba'}
          </Button>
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
