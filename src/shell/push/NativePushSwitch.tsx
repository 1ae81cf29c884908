import type { NativePush } from '@/shell/push/useNativePush'
import { SwitchField } from '@/ui/Switch'

/** Whether this phone rings while the application is closed. Browsers have their own switch in the profile. */
export function NativePushSwitch({ push }: { push: NativePush }) {
  const { isRegistered, isLoading, permissionStatus, requestPermission, unregister } = push
  return (
    <div className="border-border border-t px-4 py-3">
      <SwitchField
        label="Avisos en este teléfono"
        description={
          permissionStatus === 'denied'
            ? 'Están bloqueados en la configuración del dispositivo.'
            : 'También con la aplicación cerrada.'
        }
        checked={isRegistered}
        disabled={isLoading}
        onCheckedChange={wanted => void (wanted ? requestPermission() : unregister())}
      />
    </div>
  )
}
