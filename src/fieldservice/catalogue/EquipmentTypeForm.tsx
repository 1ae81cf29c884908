/*
 * Holds the form for creating and editing an equipment type. A given `type` fills the fields and
 * leads to a PUT on that record; without one the form starts from defaults and leads to a POST.
 * Text inputs are wired through one helper that ties a control to a field by name, and the values,
 * errors and draft live in `useWriteForm`.
 */
import { Head } from '@inertiajs/react'
import { Radar } from 'lucide-react'
import type { EquipmentTypeRecord } from '@/fieldservice/model/catalogue'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, Textarea } from '@/ui/Field'

type EquipmentTypeFormProps = {
  /**
   * Left out when creating; the texts below are independent of it, so the caller must pass wording
   * that fits.
   */
  type?: EquipmentTypeRecord
  title: string
  subtitle: string
  submitText: string
}

export function EquipmentTypeForm({ type, title, subtitle, submitText }: EquipmentTypeFormProps) {
  const empresa = useTenantId()
  const list = route('fieldservice.tipos-equipo.index', empresa)
  // Null texts become empty strings so that the inputs have a value from the start. A missing or
  // zero `orden` becomes 1, the lowest number its input accepts, while `activo` falls back to true
  // only when it is null or undefined, so an inactive type stays inactive.
  const form = useWriteForm<{ [field: string]: string | number | boolean }>(
    {
      nombre: type?.nombre || '',
      descripcion: type?.descripcion || '',
      fabricante: type?.fabricante || '',
      modelo: type?.modelo || '',
      orden: type?.orden || 1,
      activo: type?.activo ?? true,
    },
    { isEdit: type !== undefined },
  )
  const { fields, errors, change } = form
  // Gives the `value` and `onChange` pair that is spread onto an input. Typing in the input made
  // with `value('modelo')` calls `change({ modelo: ... })`. The name has to be a key of the
  // initial values, or the box would show "undefined". Edited values are strings, which is why the
  // checkbox is wired by hand to keep a boolean.
  const value = (name: string) => ({
    value: String(fields[name]),
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })
  // The parameter is spelled `tiposEquipo` although the route name says `tipos-equipo`; it is the
  // key under which the record's id reaches the address.
  const send = () =>
    type
      ? form.send('PUT', route('fieldservice.tipos-equipo.update', { empresa, tiposEquipo: type.id }), {
          queuedAs: { title: `Tipo de equipo ${fields.nombre}` },
        })
      : form.send('POST', route('fieldservice.tipos-equipo.store', empresa), {
          queuedAs: { title: `Nuevo tipo de equipo ${fields.nombre}` },
        })
  return (
    <AppLayout
      header={<PageHeader title={title} subtitle={subtitle} icon={<Radar />} actions={[backAction(list)]} />}
    >
      <Head title={title} />
      <FormCard
        draft={form.draft}
        waiting={form.waiting}
        title="Información del Tipo de Equipo"
        browserChecks
        reportsInput
        onSubmit={() => void send()}
        footer={
          <SubmitBar cancelHref={list} submitText={submitText} busyText="Guardando..." busy={form.busy} />
        }
      >
        <Field label="Nombre *" error={errors.nombre}>
          <Input required placeholder="Ej: Computadores, Impresoras, etc." {...value('nombre')} />
        </Field>
        <Field label="Descripción" error={errors.descripcion}>
          <Textarea rows={3} placeholder="Describe el tipo de equipo..." {...value('descripcion')} />
        </Field>
        <Field label="Fabricante" error={errors.fabricante}>
          <Input placeholder="Ej: HP, Dell, Lenovo..." {...value('fabricante')} />
        </Field>
        <Field label="Modelo" error={errors.modelo}>
          <Input placeholder="Ej: LaserJet Pro M404n" {...value('modelo')} />
        </Field>
        <Field label="Orden de visualización *" error={errors.orden}>
          <Input type="number" required min={1} {...value('orden')} />
        </Field>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside */}
        <label className="flex items-center gap-2 self-start max-phone:min-h-11">
          <Checkbox checked={Boolean(fields.activo)} onCheckedChange={activo => change({ activo })} />
          Tipo de equipo activo
        </label>
      </FormCard>
    </AppLayout>
  )
}
