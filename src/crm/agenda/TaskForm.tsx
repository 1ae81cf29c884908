/*
 * Draws the page on which a commercial task is written, sent as a POST for a new one or a PUT for
 * a change. `useWriteForm` holds the values: each control reads its part of `fields` and reports
 * through `change`. Start date, company and place touch other fields too, so they change those in
 * the same call. A press on the submit bar leads to `submit`, which hands the write to `send` and
 * looks at the outcome to decide whether the form starts over.
 */
import { Head } from '@inertiajs/react'
import { useId } from 'react'
import { TaskBasics } from '@/crm/activities/TaskBasics'
import {
  type CompanyChoice,
  type ContactChoice,
  type DealChoice,
  ofCompany,
  withCompany,
} from '@/crm/agenda/about'
import { placeTyped, type TaskFields, TOGETHER } from '@/crm/agenda/taskFields'
import { TASK_KINDS, type TaskKind } from '@/crm/model/tasks'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { AddressField } from '@/shell/places/AddressField'
import { Card } from '@/ui/Card'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/**
 * Contacts and deals should come for all the companies on offer, since the form narrows them
 * itself with `ofCompany`. A row that isn't in these lists can't be shown as chosen, and
 * `withCompany` drops its id when the company changes.
 */
export type TaskFormChoices = {
  empresas: CompanyChoice[]
  contactos: ContactChoice[]
  deals: DealChoice[]
  /**
   * The ids are numbers here, while `asignado_a` holds the text that the select's change event
   * reports.
   */
  usuarios: { id: number; nombre: string }[]
}

type TaskFormProps = TaskFormChoices & {
  /**
   * Stands in the header and the browser's title, and also begins the name of a queued write.
   */
  title: string
  submitText: string
  /**
   * Handed on uncalled: `useWriteForm` takes the function, not the fields it makes.
   */
  start: () => TaskFields
  /**
   * Decides more than the request: PUT marks the form as an edit, and POST makes it start over
   * once the write is queued.
   */
  method: 'POST' | 'PUT'
  url: string
  /**
   * Used twice, by the back action of the header and by the submit bar, so both lead to the same
   * page.
   */
  cancelHref: string
}

/**
 * Built once, when the module loads, in the order of `TASK_KINDS`. `Object.entries` gives its keys
 * as plain strings, hence the cast back to `TaskKind`.
 */
const KINDS = Object.entries(TASK_KINDS).map(([value, { label, emoji }]) => ({
  value: value as TaskKind,
  label: `${emoji} ${label}`,
}))

/**
 * The rest, `choices`, is what `TaskFormChoices` lists. A further prop of the form has to be named
 * here, or it ends up among them.
 */
export function TaskForm({ title, submitText, start, method, url, cancelHref, ...choices }: TaskFormProps) {
  // The groups in `TOGETHER` mirror the joint changes made below: a start date can move the end
  // date, a company can clear contact and deal, and a place brings its id and coordinates. A
  // control that begins to change a field of another group would break that match.
  const { fields, errors, change, send, reset, busy, draft } = useWriteForm<TaskFields>(start, {
    together: TOGETHER,
    isEdit: method === 'PUT',
  })
  // Serves to turn on the browser's own checks while offline. `submit` doesn't ask for it: whether
  // a write was queued is known from the outcome of `send`.
  const { isOnline } = useOnlineStatus()
  // Ties the label "Lugar" to the address input. The `placeId` inside `onPlaceSelected` is another
  // one, the id of the chosen place, and hides this one there.
  const placeId = useId()
  const submit = async () => {
    // The name joins the page's title and the task's: "Nueva tarea" and "Llamar" give "Nueva
    // tarea: Llamar". It is put together before the wait, so a later `reset` can't empty it.
    const outcome = await send(method, url, { queuedAs: { title: `${title}: ${fields.titulo}` } })
    // A second press would make a second task.
    if (outcome.kind === 'queued' && method === 'POST') reset()
  }
  // One select for company, contact and deal, whose value and error are found under the same
  // `name`. The fields hold ids as text, so 7 becomes "7" to match, and the empty text stands for
  // none. By default a choice changes its own field alone; the company passes its own `onChoose`,
  // because contact and deal have to follow it.
  const select = (
    name: 'crm_contacto_id' | 'crm_deal_id' | 'crm_empresa_id',
    label: string,
    none: string,
    options: { id: number; text: string }[],
    onChoose = (value: string) => change({ [name]: value }),
  ) => (
    <Field label={label} error={errors[name]}>
      <SearchableSelect
        aria-label={label}
        placeholder={none}
        options={[
          { value: '', label: none },
          ...options.map(({ id, text }) => ({ value: String(id), label: text })),
        ]}
        value={fields[name]}
        onValueChange={onChoose}
      />
    </Field>
  )
  return (
    <AppLayout
      header={<PageHeader title={title} subtitle="Agenda comercial" actions={[backAction(cancelHref)]} />}
    >
      <Head title={`${title} - Agenda`} />
      <FormCard
        draft={draft}
        onSubmit={submit}
        // Nobody else says what is missing before it waits in the queue.
        browserChecks={!isOnline}
        reportsInput
        footer={<SubmitBar cancelHref={cancelHref} submitText={submitText} busy={busy} />}
      >
        <Card title="Qué y cuándo" className="grid gap-4 phone:grid-cols-2">
          <TaskBasics
            fields={fields}
            errors={errors}
            onChange={change}
            kinds={KINDS}
            example="Ej: Visita para medir el local"
          />
          <Field label="Fecha de inicio" required error={errors.fecha_inicio}>
            <Input
              type="date"
              required
              value={fields.fecha_inicio}
              onChange={({ target: { value } }) =>
                change(now => ({
                  fecha_inicio: value,
                  // A meeting that is moved keeps to one day.
                  fecha_fin:
                    now.fecha_fin === now.fecha_inicio || now.fecha_fin < value ? value : now.fecha_fin,
                }))
              }
            />
          </Field>
          <Field label="Fecha de término" error={errors.fecha_fin}>
            <Input
              type="date"
              value={fields.fecha_fin}
              onChange={event => change({ fecha_fin: event.target.value })}
            />
          </Field>
          <CheckboxField
            label="Todo el día"
            className="phone:col-span-2"
            checked={fields.todo_el_dia}
            onCheckedChange={todo_el_dia => change({ todo_el_dia })}
          />
          {!fields.todo_el_dia && (
            <>
              <Field label="Hora de inicio" error={errors.hora_inicio}>
                <Input
                  type="time"
                  value={fields.hora_inicio}
                  onChange={event => change({ hora_inicio: event.target.value })}
                />
              </Field>
              <Field label="Hora de término" error={errors.hora_fin}>
                <Input
                  type="time"
                  value={fields.hora_fin}
                  onChange={event => change({ hora_fin: event.target.value })}
                />
              </Field>
            </>
          )}
          <Field label="Descripción" error={errors.descripcion} className="phone:col-span-2">
            <Textarea
              value={fields.descripcion}
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
        </Card>
        <Card title="Con quién y dónde" className="grid gap-4 phone:grid-cols-2">
          {select(
            'crm_empresa_id',
            'Empresa',
            'Sin empresa',
            choices.empresas.map(({ id, nombre_empresa }) => ({ id, text: nombre_empresa })),
            company => change(now => withCompany(now, company, choices.contactos, choices.deals)),
          )}
          {select(
            'crm_contacto_id',
            'Contacto',
            'Sin contacto',
            ofCompany(choices.contactos, fields.crm_empresa_id, fields.crm_contacto_id).map(
              ({ id, nombre }) => ({
                id,
                text: nombre,
              }),
            ),
          )}
          {select(
            'crm_deal_id',
            'Negocio',
            'Sin negocio',
            ofCompany(choices.deals, fields.crm_empresa_id, fields.crm_deal_id).map(({ id, titulo }) => ({
              id,
              text: titulo,
            })),
          )}
          <Field label="Asignada a" error={errors.asignado_a}>
            <NativeSelect
              placeholder="Sin asignar"
              options={choices.usuarios.map(({ id, nombre }) => ({ value: id, label: nombre }))}
              value={fields.asignado_a}
              onChange={event => change({ asignado_a: event.target.value })}
            />
          </Field>
          <div className="flex flex-col gap-1.5 phone:col-span-2">
            <label htmlFor={placeId} className="font-medium text-muted-foreground">
              Lugar
            </label>
            <AddressField
              id={placeId}
              name="ubicacion"
              placeholder="Dirección de la reunión o visita"
              value={fields.ubicacion}
              error={errors.ubicacion}
              onChange={(_, text) => change(placeTyped(text))}
              onPlaceSelected={({ address, placeId, location }) =>
                change({
                  ubicacion: address,
                  ubicacion_place_id: placeId ?? '',
                  ubicacion_lat: location.lat,
                  ubicacion_lng: location.lng,
                })
              }
            />
          </div>
        </Card>
      </FormCard>
    </AppLayout>
  )
}
