/*
 * Edits one approval level, new or existing, in a single form. fieldsOf turns the record, or
 * defaults, into input values; useWriteForm holds them, and the controls report edits through
 * change. On submit, sent shapes those values into the request body, and the presence of flujo
 * picks between PUT and POST. The choice between role and person lives only in the form: quien
 * decides which picker shows and which id is kept in the body.
 */
import { Head } from '@inertiajs/react'
import { type FlujoAprobacion, stageKinds } from '@/finance/model/approvals'
import { sentAmount } from '@/finance/sentAmount'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { AmountInput } from '@/ui/AmountInput'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

export type ApprovalFlowFormProps = {
  /**
   * Its absence means creation: title, button text, request method and isEdit all follow from it.
   */
  flujo?: FlujoAprobacion
  /**
   * Ids become strings for the picker's options and are turned back with Number when one is
   * chosen.
   */
  roles: { id: number; name: string }[]
  usuarios: { id: number; nombre: string }[]
}

/**
 * Amounts use || so that a stored 0 opens as an empty input, which the hint explains as no limit;
 * orden uses ?? and would keep a 0. quien is derived: a level with user_id 8 opens as 'persona',
 * while one without a user_id, a new level included, opens as 'rol'. Missing ids become '' so that
 * String() gives the pickers an empty value instead of "null" or "undefined".
 */
const fieldsOf = (flow?: FlujoAprobacion) => ({
  nombre: flow?.nombre ?? '',
  orden: String(flow?.orden ?? 1),
  modulo: flow?.modulo ?? 'gastos',
  tipo_etapa: flow?.tipo_etapa ?? 'aprobacion',
  quien: flow?.user_id ? 'persona' : 'rol',
  rol_id: flow?.rol_id ?? ('' as number | ''),
  user_id: flow?.user_id ?? ('' as number | ''),
  monto_minimo: String(flow?.monto_minimo || ''),
  monto_maximo: String(flow?.monto_maximo || ''),
  activo: flow?.activo ?? true,
})

/** One level acts by a role or by one person; the other one is emptied. */
const sent = ({
  quien,
  rol_id,
  user_id,
  monto_minimo,
  monto_maximo,
  ...fields
}: ReturnType<typeof fieldsOf>) => ({
  ...fields,
  rol_id: quien === 'rol' ? rol_id : null,
  user_id: quien === 'persona' ? user_id : null,
  monto_minimo: sentAmount(monto_minimo),
  monto_maximo: sentAmount(monto_maximo),
})

/**
 * Switching quien swaps the visible picker but leaves the other id in fields, so switching back
 * finds the earlier choice. The person picker also shows an error on rol_id, because the role
 * picker that would carry it is hidden at that moment.
 */
export function ApprovalFlowForm({ flujo, roles, usuarios }: ApprovalFlowFormProps) {
  // The second argument tests flujo against undefined, in step with the optional prop, so an edit
  // is recognised even if its fields equal the defaults.
  const form = useWriteForm(() => fieldsOf(flujo), { isEdit: flujo !== undefined })
  const { fields, errors, change, send, busy, waiting } = form
  const list = route('finanzas.flujos.index')
  const title = flujo ? 'Editar Flujo de Aprobación' : 'Nuevo Flujo de Aprobación'
  // PUT hands over the function sent itself, whereas POST hands over its result for the current
  // fields. sent drops quien and empties the id that was not chosen: with quien 'persona', rol_id
  // 3 and user_id 8, it gives rol_id null and user_id 8. Without that step an id left over from an
  // earlier choice would travel too. Both amounts pass through sentAmount, while orden stays the
  // string that was typed.
  const submit = () =>
    flujo
      ? send('PUT', route('finanzas.flujos.update', flujo.id), { data: sent })
      : send('POST', route('finanzas.flujos.store'), { data: sent(fields) })
  return (
    <AppLayout header={<PageHeader title={title} subtitle={flujo?.nombre} actions={[backAction(list)]} />}>
      <Head title={title} />
      <FormCard
        draft={form.draft}
        waiting={waiting}
        title="Nivel"
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={flujo ? 'Actualizar Flujo' : 'Crear Flujo'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <div className="grid gap-4 phone:grid-cols-[minmax(0,1fr)_7rem]">
          <Field label="Nombre" required error={errors.nombre}>
            <Input
              value={fields.nombre}
              onChange={event => change({ nombre: event.target.value })}
              placeholder="Supervisor de área"
            />
          </Field>
          <Field label="Nivel" required error={errors.orden}>
            <Input
              inputMode="numeric"
              value={fields.orden}
              onChange={event => change({ orden: event.target.value })}
            />
          </Field>
        </div>
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Se aplica a" required error={errors.modulo}>
            <NativeSelect
              value={fields.modulo}
              onChange={event => change({ modulo: event.target.value as FlujoAprobacion['modulo'] })}
              options={[
                { value: 'gastos', label: 'Gastos' },
                { value: 'facturaciones', label: 'Facturaciones' },
              ]}
            />
          </Field>
          <Field label="Etapa" required error={errors.tipo_etapa}>
            <NativeSelect
              value={fields.tipo_etapa}
              onChange={event => change({ tipo_etapa: event.target.value })}
              options={stageKinds.options}
            />
          </Field>
          <Field label="Quién actúa" required>
            <NativeSelect
              value={fields.quien}
              onChange={event => change({ quien: event.target.value })}
              options={[
                { value: 'rol', label: 'Todos los que tienen un rol' },
                { value: 'persona', label: 'Una persona' },
              ]}
            />
          </Field>
          {fields.quien === 'rol' ? (
            <Field label="Rol" required error={errors.rol_id}>
              <SearchableSelect
                value={String(fields.rol_id)}
                onValueChange={id => change({ rol_id: Number(id) })}
                placeholder="Elegir rol"
                options={roles.map(({ id, name }) => ({ value: String(id), label: name }))}
              />
            </Field>
          ) : (
            <Field label="Persona" required error={errors.user_id ?? errors.rol_id}>
              <SearchableSelect
                value={String(fields.user_id)}
                onValueChange={id => change({ user_id: Number(id) })}
                placeholder="Elegir persona"
                options={usuarios.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
              />
            </Field>
          )}
          <Field label="Monto mínimo" hint="En pesos; vacío, sin límite" error={errors.monto_minimo}>
            <AmountInput
              value={fields.monto_minimo}
              onValueChange={amount => change({ monto_minimo: amount })}
            />
          </Field>
          <Field label="Monto máximo" hint="En pesos; vacío, sin límite" error={errors.monto_maximo}>
            <AmountInput
              value={fields.monto_maximo}
              onValueChange={amount => change({ monto_maximo: amount })}
            />
          </Field>
        </div>
        <CheckboxField
          label="Activo"
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      </FormCard>
    </AppLayout>
  )
}
