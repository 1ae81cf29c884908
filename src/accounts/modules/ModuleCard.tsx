/*
 * Draws one main module as a card, with its sub-modules in a list that folds out. The card holds
 * no switch state: it asks `isOn` for each module and reports turns through `onTurn`, so a change
 * shows once the parent renders again. The main module's state also decides whether the rows below
 * can be turned.
 */
import { Collapsible } from '@base-ui/react/collapsible'
import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import type { TenantModule } from '@/accounts/model/modules'
import { GreenSwitch } from '@/accounts/modules/GreenSwitch'
import { moduleLook } from '@/accounts/modules/looks'
import { PermissionCount } from '@/accounts/modules/PermissionCount'
import { SubmoduleRow } from '@/accounts/modules/SubmoduleRow'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'

/**
 * Built from the record's id, so a control can be found again after the page is mounted anew.
 * Module 7 has `modulo-7` here and `submodulos-7` below.
 */
export const switchId = ({ id }: TenantModule) => `modulo-${id}`
/** Of the button that opens a module's sub-modules. */
export const submodulesId = ({ id }: TenantModule) => `submodulos-${id}`

type ModuleCardProps = {
  module: TenantModule
  /**
   * A flat list that may mix levels; the card draws them all as rows of one list.
   */
  submodules: TenantModule[]
  /**
   * Takes the whole module, so it can go straight into `filter` for the count of active
   * sub-modules.
   */
  isOn: (module: TenantModule) => boolean
  onTurn: (module: TenantModule) => void
}

export function ModuleCard({ module, submodules, isOn, onTurn }: ModuleCardProps) {
  const on = isOn(module)
  // The capital in `Icon` matters: JSX reads a lower-case tag as an HTML element.
  const { icon: Icon, accent, description } = moduleLook(module.modulo_slug)
  // At 0 both the badge with the tally and the folding list are left out. At 1 the button reads "1
  // Submódulo", at 3 "3 Submódulos".
  const count = submodules.length
  return (
    <section
      aria-label={module.modulo_nombre}
      className={clsx('card border-l-4', !on && 'bg-muted')}
      style={on ? { borderLeftColor: accent } : undefined}
    >
      <div className="flex items-start gap-3 p-4">
        <Icon
          className="mt-0.5 size-5 shrink-0 text-muted-foreground"
          style={on ? { color: accent } : undefined}
          aria-hidden
        />
        <div className="min-w-0 flex-1">
          <h3 className="font-semibold">{module.modulo_nombre}</h3>
          <p className="line-clamp-2 text-muted-foreground text-xs">{description}</p>
          <div className="mt-2.5 flex flex-wrap gap-1.5">
            <Badge tone={on ? 'success' : 'neutral'}>{on ? 'Activo' : 'Inactivo'}</Badge>
            {count > 0 && (
              <span className="inline-flex h-[1.375rem] items-center rounded-[6px] border border-border px-2 font-medium text-muted-foreground text-xs tabular-nums">
                {submodules.filter(isOn).length}/{counted(count, 'submódulo')}
              </span>
            )}
            <PermissionCount
              title="Permisos asociados:"
              permissions={module.permisos}
              side="bottom"
              outlined
            />
          </div>
        </div>
        <GreenSwitch
          id={switchId(module)}
          name={module.modulo_nombre}
          on={on}
          onTurn={() => onTurn(module)}
        />
      </div>
      {count > 0 && (
        <Collapsible.Root>
          <Collapsible.Trigger
            id={submodulesId(module)}
            className="group flex min-h-10 w-full items-center justify-between border-border border-t px-4 text-muted-foreground hover:text-foreground max-phone:min-h-11"
          >
            {count} Submódulo{count !== 1 && 's'}
            <ChevronDown
              className="size-4 transition-transform group-data-panel-open:rotate-180"
              aria-hidden
            />
          </Collapsible.Trigger>
          <Collapsible.Panel render={<ul />} className="px-4 pb-3">
            {submodules.map(submodule => (
              <SubmoduleRow
                key={submodule.id}
                module={submodule}
                on={isOn(submodule)}
                available={on}
                onTurn={() => onTurn(submodule)}
              />
            ))}
          </Collapsible.Panel>
        </Collapsible.Root>
      )}
    </section>
  )
}
