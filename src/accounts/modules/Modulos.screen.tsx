/*
 * Shows a company's modules as cards and records each switch as it is turned. A turn first changes
 * the local map, through `cascade`, so the whole family moves at once; then a request for the one
 * module goes out. Success mounts the page anew with the server's states, and any other end puts
 * the former states back. The figures at the top are counted from the same map, so they move with
 * the switches.
 */
import { Head, router } from '@inertiajs/react'
import { Blocks, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import type { TenantModule } from '@/accounts/model/modules'
import { cascade, isMainModule, isWithin } from '@/accounts/modules/cascade'
import { ModuleCard, submodulesId, switchId } from '@/accounts/modules/ModuleCard'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { MetricCard } from '@/ui/MetricCard'
import { appToast } from '@/ui/toast'

type ModulosProps = { empresa: { id: number; nombre_empresa: string }; modulos: TenantModule[] }

/** Which parts of the platform a company has. */
export default function Modulos({ empresa, modulos }: ModulosProps) {
  const user = useUser()
  // The function runs only on mounting, so new props alone don't change the map. That is why the
  // request below sets `preserveState` to false.
  const [states, setStates] = useState(() => new Map(modulos.map(({ id, activo }) => [id, activo])))
  const isOn = ({ id }: TenantModule) => states.get(id) ?? false

  const main = modulos.filter(isMainModule)
  const submodules = modulos.filter(module => !isMainModule(module))
  // Finds deeper levels too: `qpl.tickets.rendiciones` may have `qpl.tickets` as its parent, yet
  // its key still begins with `qpl.`.
  const mainOf = (module: TenantModule) => main.find(other => isWithin(other, module)) ?? module

  const turn = (module: TenantModule) => {
    const activo = !isOn(module)
    // Holds this module and those that follow it. Only this one's id and state are sent.
    const turned = cascade(modulos, module, activo)
    let isRecorded = false
    setStates(new Map([...states, ...turned]))
    router.patch(
      route('empresas.modulos.update-individual', { empresa: empresa.id, moduloId: module.id }),
      { activo },
      {
        // One switch right after another must not cut off the first one's request.
        async: true,
        preserveScroll: true,
        preserveState: false,
        onSuccess: () => {
          isRecorded = true
          // A sub-module's own switch lies in a list that is folded again after mounting, so focus
          // goes to the button that opens it.
          goOnAt(isMainModule(module) ? switchId(module) : submodulesId(mainOf(module)))
        },
        onError: errors => appToast.error('El módulo no cambió', Object.values(errors)[0]),
        onFinish: () => {
          // `onFinish` runs after a success as well, where nothing may be put back.
          if (isRecorded) return
          // Only these: other switches may have been turned meanwhile.
          const before = [...turned].map(([id]) => [id, states.get(id) ?? false] as const)
          // `before` comes from the map as it was when the switch was turned. If `qpl` was on and
          // `qpl.tickets` off, a failed turn restores just that, not "on" for both.
          setStates(current => new Map([...current, ...before]))
        },
      },
    )
  }
  // Goes into the header only for users who belong to company 1.
  const sync = {
    label: 'Sincronizar Permisos',
    icon: <RefreshCw />,
    variant: 'outline' as const,
    onClick: () => router.post(route('empresas.modulos.sync-permisos', empresa.id)),
  }
  const title = `Módulos de ${empresa.nombre_empresa}`
  return (
    <AppLayout
      user={user}
      header={
        <PageHeader
          title={title}
          subtitle="Gestiona los módulos y funcionalidades disponibles"
          icon={<Blocks />}
          actions={[...(user?.id_empresa_pertenece === 1 ? [sync] : []), backAction(route('empresas.index'))]}
        />
      }
    >
      <Head title={`Módulos - ${empresa.nombre_empresa}`} />
      <div className="grid grid-cols-2 gap-3 phone:grid-cols-3 max-phone:*:last:col-span-2">
        <MetricCard title="Módulos activos" value={`${main.filter(isOn).length}/${main.length}`} />
        <MetricCard
          title="Submódulos activos"
          value={`${submodules.filter(isOn).length}/${submodules.length}`}
        />
        <MetricCard
          title="Permisos totales"
          value={modulos.reduce((total, { permisos }) => total + permisos.length, 0)}
        />
      </div>
      <Alert>
        <p className="font-medium">Cómo funciona</p>
        <p>
          Activa o desactiva módulos para controlar qué funcionalidades ve esta empresa. Al desactivar un
          módulo principal, todos sus submódulos y permisos asociados se desactivarán automáticamente.
        </p>
      </Alert>
      <div className="grid grid-cols-1 items-start gap-3 phone:grid-cols-2 xl:grid-cols-3">
        {main.map(module => (
          <ModuleCard
            key={module.id}
            module={module}
            submodules={submodules.filter(other => isWithin(module, other))}
            isOn={isOn}
            onTurn={turn}
          />
        ))}
      </div>
    </AppLayout>
  )
}

/** The screen begins afresh with each answer; whoever works by keyboard keeps their place. */
function goOnAt(id: string): void {
  // Waits for the next frame so that the new cards are in the document.
  requestAnimationFrame(() => {
    // Focus falls back to the body when its element is removed. Anywhere else means that the user
    // has moved on, and is left there.
    if (document.activeElement === document.body) document.getElementById(id)?.focus({ preventScroll: true })
  })
}
