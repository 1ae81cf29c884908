/*
 * Draws one sub-module inside its main module's card: switch, name, permissions and, where there
 * is one, a line of explanation. `on` and `available` are separate matters: under a main module
 * that is off, the row keeps showing its own state but is dimmed, locked and marked as not
 * available.
 */
import clsx from 'clsx'
import { Ban } from 'lucide-react'
import type { TenantModule } from '@/accounts/model/modules'
import { GreenSwitch } from '@/accounts/modules/GreenSwitch'
import { PermissionCount } from '@/accounts/modules/PermissionCount'
import { permissionsText } from '@/accounts/modules/settings'

type SubmoduleRowProps = {
  module: TenantModule
  on: boolean
  /** Its main module is on. */
  available: boolean
  onTurn: () => void
}

export function SubmoduleRow({ module, on, available, onTurn }: SubmoduleRowProps) {
  // Undefined when the settings hold no usable text, for instance because their JSON is broken;
  // the second line is then left out.
  const text = permissionsText(module)
  return (
    <li className={clsx('flex items-center gap-3 py-1.5 max-phone:min-h-11', !available && 'opacity-40')}>
      <GreenSwitch name={module.modulo_nombre} on={on} disabled={!available} onTurn={onTurn} />
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-2">
          <span className={clsx('truncate', on ? 'font-medium' : 'text-muted-foreground')}>
            {module.modulo_nombre}
          </span>
          <PermissionCount title="Permisos:" permissions={module.permisos} side="right" />
        </p>
        {text && <p className="truncate text-muted-foreground text-xs">{text}</p>}
      </div>
      {!available && <Ban className="size-3.5 shrink-0" role="img" aria-label="No disponible" />}
    </li>
  )
}
