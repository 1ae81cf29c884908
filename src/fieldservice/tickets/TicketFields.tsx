/*
 * Draws the inputs of a ticket form in titled cards and reports edits upward as partial TicketForm
 * objects; the values themselves stay with the caller. Choices hang on one another: the service
 * narrows the ticket types, the type narrows the equipment, and the client decides which service
 * points are looked up. A new service empties the type, a new client empties the service point,
 * and a new type empties the equipment if it does not fit, each within a single onChange call. The
 * extra questions arrive already picked by the caller.
 */
import { type ReactNode, useState } from 'react'
import { CampoDinamicoInput } from '@/fieldservice/CampoDinamicoInput'
import type { DynamicFieldRecord } from '@/fieldservice/model/dynamicFields'
import type { TicketForm } from '@/fieldservice/tickets/ticketForm'
import { priorities, priorityTone } from '@/lib/priorities'
import { useLookup } from '@/lib/useLookup'
import { useTenantId } from '@/lib/useTenantId'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { ChoiceBar } from '@/shell/visits/ChoiceBar'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { Looked } from '@/ui/Looked'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/**
 * Ids are numbers here but strings in TicketForm, so comparing the two means converting one side
 * first.
 */
type Choice = { id: number; nombre: string }

export type TicketChoices = {
  clientes: Choice[]
  servicios: Choice[]
  /**
   * The service id ties a type to one service. An empty equipment list means no restriction, not
   * that nothing fits.
   */
  tiposTicket: (Choice & { servicio_id: number; tipos_equipo_ids: number[] })[]
  tiposEquipo: Choice[]
  /**
   * Technicians carry name instead of nombre, which is why their options are mapped separately and
   * not through optionsOf.
   */
  tecnicos: { id: number; name: string }[]
  /** What each ticket type asks on this page. */
  camposDinamicos: DynamicFieldRecord[]
}

type TicketFieldsProps = {
  choices: TicketChoices
  /**
   * Expected to be the questions of the chosen type, in display order: they are drawn as they
   * come, without filtering or sorting here.
   */
  questions: DynamicFieldRecord[]
  fields: TicketForm
  /**
   * Keyed by form field; a dynamic question's error is found under its id, as in
   * campos_dinamicos.12 for question 12.
   */
  errors: { [field: string]: string | undefined }
  /**
   * Receives just the fields that changed, so the caller has to merge them into the rest of the
   * form.
   */
  onChange: (changes: Partial<TicketForm>) => void
}

/**
 * Built once when the module loads, since the badges depend on nothing that a render could change.
 */
const PRIORITIES = priorities.options.map(({ value, label }) => ({
  value,
  label: <Badge tone={priorityTone(value)}>{label}</Badge>,
}))

/**
 * Turns the numeric id into the text the form holds, so that id 12 matches a field value of '12'
 * and the select can show it as chosen.
 */
const optionsOf = (choices: Choice[]) =>
  choices.map(({ id, nombre }) => ({ value: String(id), label: nombre }))

export function TicketFields({ choices, questions, fields, errors, onChange }: TicketFieldsProps) {
  const empresa = useTenantId()
  // Undefined until a type is chosen, or when the stored id is not among the choices; the
  // equipment list below copes with both.
  const type = choices.tiposTicket.find(({ id }) => String(id) === fields.tipo_ticket_id)
  // Empty while no service is chosen. The hint about missing types therefore also checks that
  // there is a service, or it would show before anyone had picked one.
  const types = choices.tiposTicket.filter(({ servicio_id }) => String(servicio_id) === fields.servicio_id)
  // A type that lists equipment 3 and 5 offers just those two. With an empty list, or with no type
  // chosen yet, the length is 0 or undefined and all equipment is offered.
  const equipment = type?.tipos_equipo_ids.length
    ? choices.tiposEquipo.filter(({ id }) => type.tipos_equipo_ids.includes(id))
    : choices.tiposEquipo

  // Looks the new type up by the id passed in, because the type found during this render is still
  // the previous one.
  const chooseType = (tipo_ticket_id: string) => {
    const fitting =
      choices.tiposTicket.find(({ id }) => String(id) === tipo_ticket_id)?.tipos_equipo_ids ?? []
    // With fitting types 3 and 5, equipment '5' stays and '7' is dropped. A type without a list
    // accepts whatever was chosen, and so does clearing the type, since the lookup then falls back
    // to an empty list.
    const keepsEquipment = fitting.length === 0 || fitting.includes(Number(fields.tipo_equipo_id))
    // Both fields go out in one call, so the new type is not first reported with equipment it does
    // not allow. When the equipment stays, spreading false adds no key and the field is left
    // untouched.
    onChange({ tipo_ticket_id, ...(!keepsEquipment && { tipo_equipo_id: '' }) })
  }

  // Gives an input its value and its change handler from the field's name alone. The dynamic
  // answers are excluded because they are a record, not text; their inputs merge each new value
  // into a copy of that record.
  const typed = (name: Exclude<keyof TicketForm, 'campos_dinamicos'>) => ({
    value: fields[name],
    // The brackets make the name a computed key: typing in the series input reports an object with
    // equipo_serie as its one key.
    onChange: ({ target }: { target: { value: string } }) => onChange({ [name]: target.value }),
  })

  return (
    <>
      <Section title="Solicitud">
        <Field label="Título" required error={errors.titulo} className="phone:col-span-2">
          <Input required maxLength={255} {...typed('titulo')} />
        </Field>
        <Field label="Descripción" error={errors.descripcion} className="phone:col-span-2">
          <Textarea {...typed('descripcion')} />
        </Field>
        <Field label="Prioridad" required error={errors.prioridad} className="phone:col-span-2">
          <ChoiceBar
            label="Prioridad"
            value={fields.prioridad}
            options={PRIORITIES}
            className="max-phone:[&_label]:px-0"
            onChange={prioridad => onChange({ prioridad })}
          />
        </Field>
      </Section>
      <Section title="Servicio">
        <Field
          label="Servicio"
          required
          hint={
            choices.servicios.length === 0 && (
              <NothingToChoose
                prop="servicios"
                permission="ver servicios field service"
                href={route('fieldservice.servicios.create', empresa)}
              >
                Todavía no hay servicios.
              </NothingToChoose>
            )
          }
          error={errors.servicio_id}
        >
          <NativeSelect
            required
            placeholder="Seleccionar..."
            options={optionsOf(choices.servicios)}
            value={fields.servicio_id}
            onChange={({ target }) => onChange({ servicio_id: target.value, tipo_ticket_id: '' })}
          />
        </Field>
        <Field
          label="Tipo de ticket"
          required
          hint={
            fields.servicio_id !== '' &&
            types.length === 0 && (
              <NothingToChoose
                prop="tiposTicket"
                permission="editar configuración field service"
                href={route('fieldservice.servicios.tipos-tickets.create', {
                  empresa,
                  servicio: fields.servicio_id,
                })}
              >
                Este servicio todavía no tiene tipos de ticket.
              </NothingToChoose>
            )
          }
          error={errors.tipo_ticket_id}
        >
          <NativeSelect
            required
            disabled={!fields.servicio_id}
            placeholder={fields.servicio_id ? 'Seleccionar...' : 'Elige primero el servicio'}
            options={optionsOf(types)}
            value={fields.tipo_ticket_id}
            onChange={({ target }) => chooseType(target.value)}
          />
        </Field>
        {questions.map(campo => (
          <CampoDinamicoInput
            key={campo.id}
            campo={campo}
            value={fields.campos_dinamicos[campo.id]}
            error={errors[`campos_dinamicos.${campo.id}`]}
            onChange={value =>
              onChange({ campos_dinamicos: { ...fields.campos_dinamicos, [campo.id]: value } })
            }
          />
        ))}
      </Section>
      <Section title="Equipo">
        <Field label="Tipo de equipo" error={errors.tipo_equipo_id}>
          <NativeSelect
            placeholder="Sin indicar"
            options={optionsOf(equipment)}
            {...typed('tipo_equipo_id')}
          />
        </Field>
        <Field label="Marca y modelo" error={errors.equipo_marca_modelo}>
          <Input maxLength={255} {...typed('equipo_marca_modelo')} />
        </Field>
        <Field label="Serie" error={errors.equipo_serie}>
          <Input maxLength={255} autoComplete="off" {...typed('equipo_serie')} />
        </Field>
      </Section>
      <Section title="Cliente y lugar">
        <Field
          label="Cliente"
          required
          hint={
            choices.clientes.length === 0 && (
              <NothingToChoose
                prop="clientes"
                permission="ver clientes field service"
                href={route('fieldservice.clientes.create', empresa)}
              >
                Todavía no hay clientes.
              </NothingToChoose>
            )
          }
          error={errors.cliente_id}
        >
          <SearchableSelect
            aria-label="Cliente"
            options={optionsOf(choices.clientes)}
            value={fields.cliente_id}
            onValueChange={cliente_id =>
              cliente_id !== fields.cliente_id && onChange({ cliente_id, punto_servicio_id: '' })
            }
          />
        </Field>
        <ServicePointField
          client={fields.cliente_id}
          value={fields.punto_servicio_id}
          error={errors.punto_servicio_id}
          onChange={punto_servicio_id => onChange({ punto_servicio_id })}
        />
        <Field
          label="Ubicación en el lugar"
          error={errors.ubicacion_descripcion}
          className="phone:col-span-2"
        >
          <Input maxLength={255} placeholder="Segundo piso, caja 4" {...typed('ubicacion_descripcion')} />
        </Field>
      </Section>
      <Section title="Visita">
        <Field label="Técnico" error={errors.tecnico_id}>
          <NativeSelect
            placeholder="Sin asignar"
            options={choices.tecnicos.map(({ id, name }) => ({ value: id, label: name }))}
            {...typed('tecnico_id')}
          />
        </Field>
        <Field label="Fecha agendada" error={errors.fecha_agendada}>
          <Input type="datetime-local" {...typed('fecha_agendada')} />
        </Field>
        <Field label="Observaciones" error={errors.observaciones} className="phone:col-span-2">
          <Textarea {...typed('observaciones')} />
        </Field>
      </Section>
    </>
  )
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <Card title={title} className="grid gap-4 phone:grid-cols-2">
    {children}
  </Card>
)

type ServicePointFieldProps = {
  client: string
  value: string
  error?: string
  onChange: (point: string) => void
}

/** Clients may have hundreds of sites: only those of the chosen one are asked for. */
function ServicePointField({ client, value, error, onChange }: ServicePointFieldProps) {
  // These hooks have to run before the early return for a missing client; React needs the same
  // hooks in the same order on every render.
  const empresa = useTenantId()
  // A ticket keeps its site though new ones are no longer offered it.
  const [actual] = useState(value)
  // The address contains the client, so choosing another one asks for another list. Without a
  // client there is no address to ask, hence null. The site held at first render is sent along as
  // actual only if there was one.
  const points = useLookup<Choice[]>(
    client
      ? route('fieldservice.coordinador.puntos-servicio', {
          empresa,
          cliente: client,
          ...(actual && { actual }),
        })
      : null,
  )
  // Hides the field, yet the component stays mounted, so the site remembered at first render
  // outlasts a change of client.
  if (!client) return null
  // The options exist only once the list has been looked up. An entry with an empty value is put
  // in front of them, which lets someone take a chosen site away again.
  return (
    <Looked of={points}>
      {list => (
        <Field label="Punto de servicio" error={error}>
          <SearchableSelect
            aria-label="Punto de servicio"
            options={[{ value: '', label: 'Sin punto de servicio' }, ...optionsOf(list)]}
            value={value}
            onValueChange={onChange}
          />
        </Field>
      )}
    </Looked>
  )
}
