/*
 * Shows all rates of one ticket type as cards, each with its prices by region and its surcharges,
 * and lets those with the permission create, edit and delete them. The rates come as props and are
 * never changed in place: a deletion is sent to the server, and the page draws whatever props it
 * has. State kept here covers the ticked rates, a shared busy flag and which dialog is open.
 * Prices and surcharges are handled by their own components, which receive the rate and the
 * permission.
 */
import { Head } from '@inertiajs/react'
import { BadgeDollarSign, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { FieldServiceRate, Zone } from '@/fieldservice/model/rates'
import { isBasePrice, rateMoney } from '@/fieldservice/model/rates'
import { OneEditedCell } from '@/fieldservice/rates/editedCell'
import { RateFields, rateFields } from '@/fieldservice/rates/RateFields'
import { RegionDialog } from '@/fieldservice/rates/RegionDialog'
import { RegionPrices } from '@/fieldservice/rates/RegionPrices'
import { Surcharges } from '@/fieldservice/rates/Surcharges'
import { counted, formatDay } from '@/lib/format'
import { can } from '@/lib/user'
import { useSelection } from '@/lib/useSelection'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { EditAndDeleteIcons } from '@/shell/lists/EditAndDeleteIcons'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { ask } from '@/ui/ask'
import { Badge, type Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Checkbox, CheckboxField } from '@/ui/Checkbox'
import { EmptyState } from '@/ui/EmptyState'

/**
 * The least that a select or a heading needs; the page uses it for the service, the ticket type
 * and the equipment types alike.
 */
type Choice = { id: number; nombre: string }
/**
 * The country is optional here, so users of this type have to cope with a region that has none.
 */
export type Region = Choice & { id_pais?: number }
export type ZoneOption = { value: Zone; label: string; color: Tone }

type FieldServiceTarifasProps = {
  /**
   * May be null, in which case the header has no subtitle.
   */
  servicio?: Choice | null
  /**
   * Always needed: it gives the page its title, and its id is sent with each new rate.
   */
  tipoTicket: Choice
  tarifas: FieldServiceRate[]
  tiposEquipo: Choice[]
  paises: (Choice & { codigo?: string | null })[]
  /**
   * The order here is the order of the region blocks in every card, whatever the order of a rate's
   * prices.
   */
  regiones: Region[]
  zonas: ZoneOption[]
}

/** Every rate of one ticket type, with its prices by region and zone and its surcharges. */
export default function FieldServiceTarifas(props: FieldServiceTarifasProps) {
  const { servicio, tipoTicket, tarifas, tiposEquipo, paises, regiones, zonas } = props
  const empresa = useTenantId()
  // Decides in one place whether the page offers changes; without it there are no checkboxes, no
  // buttons for adding or deleting, and no edit icons.
  const mayWrite = can(useUser(), 'configurar tarifas field service')
  // Shared by single and bulk deletion, so while one runs the buttons of the other are disabled
  // too.
  const { busy, run } = useBusy()
  const selection = useSelection()
  const [isCreating, setCreating] = useState(false)
  // The rate that is getting a new region, or null while that dialog is closed.
  const [growing, setGrowing] = useState<FieldServiceRate | null>(null)
  const rates = tarifas.map(({ id }) => id)
  // Keeps only ticked ids that are still on the page. With rates 4, 7 and 9 and a selection of 7
  // and 12, this gives just 7. A rate deleted on its own may leave its id in the selection, and
  // this keeps it out of the count and out of the next bulk deletion.
  const chosen = rates.filter(id => selection.has(id))

  // The browser's own confirm blocks until it is answered, so the deletion starts only after a
  // yes. The scroll position is kept, as the list may be long.
  const remove = async (rate: FieldServiceRate) => {
    if (!confirm('¿Estás seguro de que deseas eliminar esta tarifa?')) return
    const address = route('fieldservice.tarifas.destroy', { empresa, tarifa: rate.id })
    await run(() => write('DELETE', address, {}, { preserveScroll: true }))
  }
  // Deletes the ticked rates in one request, where the icon on a card deletes one.
  const removeChosen = async () => {
    // Fixed before the question is put, so that the number people agree to is the number of ids
    // sent, even if a tick changes meanwhile.
    const ids = [...chosen]
    const title = `¿Eliminar ${counted(ids.length, 'tarifa')}?`
    // The empty case is tested first, so no question about zero rates comes up.
    if (ids.length === 0 || !(await ask({ title, variant: 'destructive' }))) return
    const address = route('fieldservice.tarifas.bulk-destroy', empresa)
    await run(() => write('POST', address, { ids }, { preserveScroll: true }))
    selection.clear()
  }

  // The upper checkbox has three looks: with 3 rates, 0 ticked is off, 1 or 2 is mixed and 3 is
  // on. It is drawn only when there are rates, since with none 0 would equal 0 and it would show
  // as ticked. A single wrapper for edited cells encloses the cards of all rates and must stay
  // outside the loop to be common to them.
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Tarifas: ${tipoTicket.nombre}`}
          subtitle={servicio?.nombre}
          icon={<BadgeDollarSign />}
          actions={[
            backAction(route('fieldservice.tarifas.index', empresa)),
            ...(mayWrite
              ? [{ label: 'Nueva Tarifa', icon: <Plus />, onClick: () => setCreating(true) }]
              : []),
          ]}
        />
      }
    >
      <Head title={`Tarifas: ${tipoTicket.nombre}`} />
      {mayWrite && tarifas.length > 0 && (
        <div className="flex min-h-9 items-center gap-4">
          <CheckboxField
            label="Seleccionar todas"
            checked={chosen.length === rates.length}
            mixed={chosen.length > 0 && chosen.length < rates.length}
            onCheckedChange={isAll => selection.setAll(rates, isAll)}
          />
          {chosen.length > 0 && (
            <Button variant="destructive" size="small" disabled={busy} onClick={() => void removeChosen()}>
              <Trash2 /> Eliminar {counted(chosen.length, 'tarifa')}
            </Button>
          )}
        </div>
      )}
      {tarifas.length === 0 && (
        <div className="card">
          <EmptyState icon={BadgeDollarSign} title="Este tipo de ticket no tiene tarifas" />
        </div>
      )}
      <OneEditedCell>
        {tarifas.map(rate => {
          // Ids of the regions with a base price in this rate; only these get a block. Base prices
          // for regions 3, 3 and 8 give the set of 3 and 8, so two blocks. Number is needed
          // because Set.has compares strictly: a "3" that came as text would not match the
          // region's id 3. A region with other prices but no base price is not listed.
          const own = new Set(rate.precios.filter(isBasePrice).map(({ region_id }) => Number(region_id)))
          return (
            // Those below the window cost nothing while somebody types.
            <div key={rate.id} className="[contain-intrinsic-size:auto_30rem] [content-visibility:auto]">
              <Card
                title={
                  <span className="flex flex-wrap items-center gap-2">
                    {mayWrite && (
                      <Checkbox
                        aria-label={`Seleccionar ${rate.nombre}`}
                        checked={selection.has(rate.id)}
                        onCheckedChange={() => selection.toggle(rate.id)}
                      />
                    )}
                    {rate.nombre}
                    <Badge icon={null}>{rate.tipo === 'por_hora' ? 'Por Hora' : 'Tarifa Fija'}</Badge>
                    {!rate.activo && <Badge tone="warning">Inactiva</Badge>}
                  </span>
                }
                action={
                  mayWrite && (
                    <span className="flex">
                      <EditAndDeleteIcons
                        of={rate.nombre}
                        edit={route('fieldservice.tarifas.edit', { empresa, tarifa: rate.id })}
                        onDelete={() => void remove(rate)}
                        disabled={busy}
                      />
                    </span>
                  )
                }
                className="flex flex-col gap-4"
              >
                <p className="text-muted-foreground">
                  {rateMoney(rate.monto, rate.moneda)} · desde {formatDay(rate.vigencia_desde)}
                  {rate.vigencia_hasta && ` hasta ${formatDay(rate.vigencia_hasta)}`}
                  {rate.tipo_equipo_id &&
                    ` · ${tiposEquipo.find(({ id }) => id === rate.tipo_equipo_id)?.nombre ?? ''}`}
                </p>
                <section aria-label={`Precios por región: ${rate.nombre}`} className="flex flex-col gap-2">
                  {regiones
                    .filter(({ id }) => own.has(id))
                    .map(region => (
                      <RegionPrices
                        key={region.id}
                        rate={rate}
                        region={region}
                        zones={zonas}
                        mayWrite={mayWrite}
                      />
                    ))}
                  {mayWrite && (
                    <Button variant="outline" className="self-start" onClick={() => setGrowing(rate)}>
                      <Plus /> Agregar Región
                    </Button>
                  )}
                </section>
                <Surcharges rate={rate} mayWrite={mayWrite} />
              </Card>
            </div>
          )
        })}
      </OneEditedCell>
      {isCreating && (
        <RateDialog type={tipoTicket.id} equipment={tiposEquipo} onClose={() => setCreating(false)} />
      )}
      {growing && (
        <RegionDialog
          key={growing.id}
          rate={growing}
          countries={paises}
          regions={regiones}
          onClose={() => setGrowing(null)}
        />
      )}
    </AppLayout>
  )
}

/**
 * Takes the id of the ticket type, not the whole object, as that is all a new rate needs.
 */
type RateDialogProps = { type: number; equipment: Choice[]; onClose: () => void }

/**
 * Creates a rate. The page mounts it only while it is wanted, so "open" is constant and closing
 * removes it together with its state.
 */
function RateDialog({ type, equipment, onClose }: RateDialogProps) {
  const empresa = useTenantId()
  // The starting values come from a function called without a rate, which gives the fields of a
  // blank one. The form is named after its ticket type, such as "tipo 4", so forms of two types
  // have different names.
  const form = useWriteForm(() => rateFields(), { of: `tipo ${type}`, isEdit: true })
  const { fields, errors, change, send, busy } = form
  // The ticket type is not a field that people fill in; it is added on sending, after the fields,
  // so it would win over one of the same name.
  const submit = async () => {
    const outcome = await send('POST', route('fieldservice.tarifas.store', empresa), {
      data: { ...fields, tipo_ticket_id: type },
      preserveScroll: true,
    })
    // Closes only when the outcome counts as done. Otherwise the dialog stays with what was typed,
    // and the errors show at the fields.
    if (isDone(outcome)) onClose()
  }
  // The dialog gets the whole form besides its busy flag, while the fields get just their values,
  // errors and the change function.
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title="Nueva Tarifa"
      submitText="Crear Tarifa"
      busyText="Guardando..."
      busy={busy}
      onSubmit={() => void submit()}
    >
      <RateFields fields={fields} errors={errors} onChange={change} equipment={equipment} isNew />
    </FormDialog>
  )
}
