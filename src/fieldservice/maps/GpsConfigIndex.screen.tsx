/*
 * Lets a company turn its GPS tracking on or off as a whole and manage one configuration per row
 * beneath that switch. The page holds which configuration is being edited and the last answer
 * about the company switch; the rows and dialogs build their addresses with its address helper.
 * The company switch posts its own call and reports the result upwards, whereas a row's toggle and
 * deletion go through gpsWrite. Turning the company off shows a warning but leaves the rows in
 * place and usable.
 */
import { Head } from '@inertiajs/react'
import { Plus, Power, PowerOff } from 'lucide-react'
import { useState } from 'react'
import { fieldsOf, type GpsTrackingConfig, NEW_CONFIG, summaryOf } from '@/fieldservice/maps/tracking/config'
import { GpsConfigDialog } from '@/fieldservice/maps/tracking/GpsConfigDialog'
import { gpsWrite } from '@/fieldservice/maps/tracking/gpsWrite'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { editHeaders, pageMadeAt } from '@/shell/forms/edits'
import { judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { complaintOf } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { Switch } from '@/ui/Switch'
import { appToast } from '@/ui/toast'

type GpsConfigIndexProps = {
  empresa?: { nombre_empresa?: string | null } | null
  gpsEmpresa: boolean
  configuraciones: GpsTrackingConfig[]
  roles: { id: number; name: string }[]
}

/** Whom the company follows, and when. */
export default function GpsConfigIndex(props: GpsConfigIndexProps) {
  const { empresa, gpsEmpresa, configuraciones, roles } = props
  const tenant = useTenantId()
  // One value drives both dialogs: 'new' opens the empty one, a configuration opens the one filled
  // from it, and null closes either. They can therefore not be open together.
  const [edited, setEdited] = useState<GpsTrackingConfig | 'new' | null>(null)
  // sent remembers which server value the local answer was given against.
  const [company, setCompany] = useState({ sent: gpsEmpresa, isOn: gpsEmpresa })
  // The local answer holds only while the server's prop is unchanged. Say the prop is false and
  // the switch is turned on: sent is false and isOn true, so the page shows on. Once a reload
  // brings true, sent no longer matches and the prop decides again.
  const isOn = company.sent === gpsEmpresa ? company.isOn : gpsEmpresa
  // Spreading undefined adds nothing, so address('store') carries just the tenant, while
  // address('update', 5) also carries config 5.
  const address = (action: string, config?: number) =>
    route(`fieldservice.gps.config.${action}`, { empresa: tenant, ...(config && { config }) })

  return (
    <AppLayout
      header={
        <PageHeader
          title="Configuración GPS"
          actions={[{ label: 'Nueva configuración', icon: <Plus />, onClick: () => setEdited('new') }]}
        />
      }
    >
      <Head title="Configuración GPS" />
      <CompanySwitch
        name={empresa?.nombre_empresa}
        isOn={isOn}
        onChange={isOn => setCompany({ sent: gpsEmpresa, isOn })}
      />
      {!isOn && (
        <Alert tone="warning">
          El seguimiento de la empresa está apagado: nadie envía su posición, diga lo que diga su rol.
        </Alert>
      )}
      <Card title="Por rol" className="p-0!">
        {configuraciones.length === 0 && (
          <EmptyState
            title="Sin configuraciones"
            description="Crea una para cada rol que la empresa quiera seguir."
          />
        )}
        <ul className="divide-y divide-border">
          {configuraciones.map(config => (
            <ConfigRow key={config.id} config={config} address={address} onEdit={() => setEdited(config)} />
          ))}
        </ul>
      </Card>
      {edited === 'new' && (
        <GpsConfigDialog
          title="Nueva configuración GPS"
          submitText="Crear"
          start={NEW_CONFIG}
          roles={roles}
          onClose={() => setEdited(null)}
          sends={{
            method: 'POST',
            url: address('store'),
            loading: 'Creando configuración GPS...',
            failed: 'Error al crear configuración',
          }}
        />
      )}
      {edited && edited !== 'new' && (
        <GpsConfigDialog
          title="Editar configuración GPS"
          submitText="Guardar"
          start={fieldsOf(edited)}
          roles={roles}
          onClose={() => setEdited(null)}
          of={edited.id}
          sends={{
            method: 'PUT',
            url: address('update', edited.id),
            loading: 'Actualizando configuración GPS...',
            success: 'Configuración GPS actualizada correctamente',
            failed: 'Error al actualizar configuración',
          }}
        />
      )}
    </AppLayout>
  )
}

/**
 * isOn is controlled by the page: the switch moves only after onChange has been called with the
 * server's answer.
 */
type CompanySwitchProps = { name?: string | null; isOn: boolean; onChange: (isOn: boolean) => void }

const SWITCH_FAILED = 'Error al cambiar estado GPS'

function CompanySwitch({ name, isOn, onChange }: CompanySwitchProps) {
  const empresa = useTenantId()
  const { busy, run } = useBusy<void>()
  // A single toast follows the whole call: it opens as loading and each way out below turns it
  // into an error or a success, so a new early return must update it too.
  const toggle = async () => {
    const doing = isOn ? 'Deshabilitando' : 'Habilitando'
    const toast = appToast.loading(`${doing} GPS tracking para ${name || 'empresa'}...`)
    // Sends the wanted state, not a bare request to flip, so repeating the same call asks for the
    // same result.
    const outcome = await judgedCall<{ success?: boolean; enabled?: boolean; message?: string }>(
      'POST',
      route('fieldservice.gps.toggle-empresa', { empresa }),
      { body: { enabled: !isOn } },
    )
    // Anything but 'recorded' ends here, with the complaint drawn from the outcome or, when that
    // is empty, the general text. The switch keeps its position because onChange is not reached.
    if (outcome.kind !== 'recorded')
      return appToast.update(toast, 'error', SWITCH_FAILED, complaintOf(outcome) || SWITCH_FAILED)
    // The answer may have no body; the empty object then leaves success undefined and the next
    // line treats it as a failure.
    const { success, enabled, message } = outcome.data ?? {}
    // A recorded call can still be refused by the server in its body, so success is checked apart
    // from the outcome's kind.
    if (!success) return appToast.update(toast, 'error', SWITCH_FAILED, message || SWITCH_FAILED)
    // Follows the state the server reports, not the one asked for; a missing enabled counts as
    // off.
    onChange(enabled === true)
    appToast.update(toast, 'success', message ?? '')
  }
  return (
    <Card className="flex items-center justify-between gap-4">
      <div>
        <h3 className="font-semibold">GPS de la empresa</h3>
        <p className="text-muted-foreground">Enciende o apaga el seguimiento de todos los roles.</p>
      </div>
      <Switch
        aria-label="GPS de la empresa"
        checked={isOn}
        disabled={busy}
        onCheckedChange={() => void run(toggle)}
      />
    </Card>
  )
}

type ConfigRowProps = {
  config: GpsTrackingConfig
  /**
   * Narrower than the page's helper: a row must name its configuration.
   */
  address: (action: string, config: number) => string
  onEdit: () => void
}

function ConfigRow({ config, address, onEdit }: ConfigRowProps) {
  // Toggle and deletion share this one busy state, so while either runs all the row's buttons are
  // disabled. Other rows have their own.
  const { busy, run } = useBusy<unknown>()
  const { id, enabled } = config
  const name = config.role?.name ?? 'Sin rol asignado'
  const toggle = () => {
    // Takes id and role out of the body: the id already stands in the address and role is the
    // joined record used for the name. The other fields are sent whole, not just the changed one.
    const { id: _id, role: _role, ...whole } = config
    // whole and switched differ in enabled alone, and editHeaders is given both, before and after.
    // A field dropped from one must be dropped from the other, or it would look like a change.
    const switched = { ...whole, enabled: !enabled }
    return gpsWrite(
      'PUT',
      address('update', id),
      switched,
      {
        loading: `${enabled ? 'Desactivando' : 'Activando'} configuración GPS...`,
        success: `Configuración GPS ${enabled ? 'desactivada' : 'activada'}`,
        failed: 'Error al actualizar estado',
        reason: 'Error al cambiar estado de la configuración',
      },
      editHeaders(whole, switched, pageMadeAt()),
    )
  }
  const remove = () => {
    // The question comes before run, so saying no leaves the row untouched and never busy.
    if (!confirm('¿Estás seguro de que deseas eliminar esta configuración?')) return
    void run(() =>
      gpsWrite(
        'DELETE',
        address('destroy', id),
        {},
        {
          loading: 'Eliminando configuración GPS...',
          success: 'Configuración GPS eliminada correctamente',
          failed: 'Error al eliminar configuración',
          reason: 'Error al eliminar la configuración',
        },
      ),
    )
  }
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-1 px-4 py-3">
      <div className="min-w-0 flex-1 basis-60">
        <h4 className="font-medium">{name}</h4>
        <p className="text-muted-foreground">{summaryOf(config)}</p>
      </div>
      <Badge tone={enabled ? 'success' : 'neutral'}>{enabled ? 'Activo' : 'Inactivo'}</Badge>
      <div className="flex">
        <Button
          variant="ghost"
          size="icon"
          aria-label={`${enabled ? 'Desactivar' : 'Activar'} ${name}`}
          disabled={busy}
          onClick={() => void run(toggle)}
        >
          {enabled ? <Power className="text-success-ink" /> : <PowerOff />}
        </Button>
        <EditAndDeleteIcons of={name} edit={onEdit} onDelete={remove} disabled={busy} />
      </div>
    </li>
  )
}
