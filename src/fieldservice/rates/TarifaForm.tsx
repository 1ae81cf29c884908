/*
 * The page that creates a rate or edits one; whether tarifa is passed decides which. Both cases
 * share the fields from RateFields and one form state, and differ in the first select, the texts
 * and the request. A new rate is tied to a ticket type, an existing one to a service, so submit
 * leaves out the key that doesn't belong to its case. The state holds both keys all the time,
 * which keeps its shape the same.
 */
import { Head } from '@inertiajs/react'
import { BadgeDollarSign } from 'lucide-react'
import type { FieldServiceRate } from '@/fieldservice/model/rates'
import { RateFields, rateFields } from '@/fieldservice/rates/RateFields'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, NativeSelect } from '@/ui/Field'

type Choice = { id: number; nombre: string }
/**
 * Everything is optional because the two cases need different lists: tiposTickets is read for a
 * new rate, servicios for an existing one, tiposEquipo for both.
 */
type TarifaFormProps = {
  tarifa?: FieldServiceRate & { servicio_id?: number | null }
  tiposTickets?: (Choice & { servicio?: { nombre: string } | null })[]
  servicios?: Choice[]
  tiposEquipo?: Choice[]
  tipoTicketIdPreseleccionado?: number | null
}

export function TarifaForm(props: TarifaFormProps) {
  // The empty lists let the selects map over a prop that wasn't passed.
  const { tarifa, tiposTickets = [], servicios = [], tiposEquipo = [], tipoTicketIdPreseleccionado } = props
  const empresa = useTenantId()
  // The order of the spreads counts: without a tarifa, rateFields sets vigencia_desde to today,
  // and the line after it blanks the date again, so the user has to enter one. With a tarifa that
  // spread is false and adds nothing. The ?? on activo keeps a stored false, so editing an
  // inactive rate doesn't switch it on.
  const form = useWriteForm(
    () => ({
      tipo_ticket_id: String(tipoTicketIdPreseleccionado ?? ''),
      servicio_id: String(tarifa?.servicio_id ?? ''),
      ...rateFields(tarifa),
      ...(!tarifa && { vigencia_desde: '' }),
      activo: tarifa?.activo ?? true,
    }),
    { of: tarifa?.id, isEdit: tarifa !== undefined },
  )
  const { fields, errors, change, send, busy } = form
  // Both the back action in the header and the cancel link of the form lead here.
  const list = route('fieldservice.tarifas.index', empresa)
  const title = tarifa ? 'Editar Tarifa' : 'Nueva Tarifa'
  // Creating sends the fields without servicio_id and updating sends them without tipo_ticket_id.
  // The promise of the write is returned to the form card.
  const submit = () => {
    const { tipo_ticket_id, servicio_id, ...shared } = fields
    return tarifa
      ? send('PUT', route('fieldservice.tarifas.update', { empresa, tarifa: tarifa.id }), {
          // Takes the fields that send passes in and drops one key by destructuring, which leaves
          // the form state itself unchanged.
          data: ({ tipo_ticket_id: _, ...now }) => now,
        })
      : send('POST', route('fieldservice.tarifas.store', empresa), { data: { tipo_ticket_id, ...shared } })
  }
  // The first select follows the same split as submit, so the user is asked just for the key that
  // will be sent. If there are no ticket types to choose from, a hint with a link to the
  // configuration takes the place of a silent empty list.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={tarifa ? `Modificando: ${tarifa.nombre}` : 'Crea una nueva tarifa para servicios'}
          icon={<BadgeDollarSign />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={title} />
      <FormCard
        waiting={form.waiting}
        title="Información de la Tarifa"
        browserChecks
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={tarifa ? 'Actualizar Tarifa' : 'Crear Tarifa'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        {tarifa ? (
          <Field label="Servicio" required error={errors.servicio_id}>
            <NativeSelect
              required
              value={fields.servicio_id}
              placeholder="Seleccionar servicio"
              options={servicios.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
              onChange={event => change({ servicio_id: event.target.value })}
            />
          </Field>
        ) : (
          <Field
            label="Tipo de Ticket"
            required
            hint={
              tiposTickets.length === 0 && (
                <NothingToChoose
                  prop="tiposTickets"
                  permission="ver configuración field service"
                  href={route('fieldservice.configuracion.index', empresa)}
                  linkText="Créalos en su servicio"
                >
                  Todavía no hay tipos de ticket.
                </NothingToChoose>
              )
            }
            error={errors.tipo_ticket_id}
          >
            <NativeSelect
              required
              value={fields.tipo_ticket_id}
              placeholder="Seleccionar tipo de ticket"
              options={tiposTickets.map(({ id, nombre, servicio }) => ({
                value: String(id),
                label: `${nombre} (${servicio?.nombre ?? 'Sin servicio'})`,
              }))}
              onChange={event => change({ tipo_ticket_id: event.target.value })}
            />
          </Field>
        )}
        <RateFields
          fields={fields}
          errors={errors}
          onChange={change}
          equipment={tiposEquipo}
          isNew={!tarifa}
        />
        <CheckboxField
          label="Tarifa activa"
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      </FormCard>
    </AppLayout>
  )
}
