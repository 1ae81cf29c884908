/*
 * Holds the form for creating and editing a service, with the wording supplied by the caller. A
 * given `service` leads to a PUT on that record, and its absence to a POST. The connection matters
 * twice: the status from the hook drives the badge, the warning and the submit button, and `send`
 * checks the browser again before it writes. Field values, errors and the draft come from
 * `useWriteForm`.
 */
import { Head } from '@inertiajs/react'
import { Wrench } from 'lucide-react'
import type { ServiceRecord } from '@/fieldservice/model/catalogue'
import { useTenantId } from '@/lib/useTenantId'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Card } from '@/ui/Card'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/**
 * One option of the category select. When there are none, the field shows a hint that leads to
 * creating the first.
 */
export type CategoryChoice = { id: number; nombre: string }

type ServiceFormProps = {
  /**
   * Left out when creating. It decides the initial values, the edit flag and the request, but not
   * the wording, which comes from `words`.
   */
  service?: ServiceRecord
  categories: CategoryChoice[]
  /**
   * The texts that depend on the caller. `headTitle` goes to the document head and `title` to the
   * visible header, so the two may differ.
   */
  words: {
    headTitle: string
    title: string
    subtitle: string
    submit: string
    /**
     * Shown as a warning above the form for as long as the hook reports no connection.
     */
    offline: string
    namePlaceholder: string
    descriptionPlaceholder: string
  }
}

/** A service of the catalogue. It is written with a connection only. */
export function ServiceForm({ service, categories, words }: ServiceFormProps) {
  const empresa = useTenantId()
  // Re-renders the page when the connection changes, so the submit button is disabled or enabled
  // without a reload.
  const { isOnline } = useOnlineStatus()
  const list = route('fieldservice.servicios.index', empresa)
  // The category id is turned into text because option values are text: 4 becomes "4" and selects
  // its option. A new service starts with an empty string, which matches no category, so the
  // required select makes the user choose one. An `orden` of 0 or null opens as 1, while a stored
  // `activo` of false is kept.
  const form = useWriteForm<{ [field: string]: string | number | boolean }>(
    {
      categoria_id: service ? String(service.categoria_id) : '',
      nombre: service?.nombre || '',
      descripcion: service?.descripcion || '',
      orden: service?.orden || 1,
      activo: service?.activo ?? true,
    },
    { isEdit: service !== undefined },
  )
  const { fields, errors, change } = form
  // Turns a field into the string that an input needs, so the initial `orden` of 1 is shown as
  // "1". The name must be one of the initial fields.
  const text = (name: string) => String(fields[name])
  const send = () => {
    // Reads the browser's state at the moment of submitting, which may be newer than the
    // `isOnline` of the last render. Returning here leaves `form.send` uncalled and the typed
    // values in place, so the user can submit again later.
    if (!navigator.onLine)
      return alert('No hay conexión a internet. Tus cambios quedan aquí para guardarlos después.')
    // No `queuedAs` title is passed here, unlike in the forms for categories and equipment types,
    // since a service is written only with a connection. `void` marks the result as deliberately
    // not awaited.
    void (service
      ? form.send('PUT', route('fieldservice.servicios.update', { empresa, servicio: service.id }))
      : form.send('POST', route('fieldservice.servicios.store', empresa)))
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title={words.title}
          subtitle={words.subtitle}
          icon={<Wrench />}
          badge={<ConnectionBadge isOnline={isOnline} />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={words.headTitle} />
      {!isOnline && <Alert tone="warning">{words.offline}</Alert>}
      <FormCard
        draft={form.draft}
        waiting={form.waiting}
        browserChecks
        reportsInput
        onSubmit={send}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={words.submit}
            busyText="Guardando..."
            busy={form.busy}
            disabled={!isOnline}
          />
        }
      >
        <Card title="Información del Servicio" className="flex flex-col gap-4">
          <Field
            label="Categoría *"
            hint={
              categories.length === 0 && (
                <NothingToChoose
                  prop="categorias"
                  permission="ver categorías field service"
                  href={route('fieldservice.categorias.create', empresa)}
                  linkText="Crea la primera"
                >
                  Todavía no hay categorías.
                </NothingToChoose>
              )
            }
            error={errors.categoria_id}
          >
            <NativeSelect
              required
              placeholder="Seleccionar categoría"
              value={text('categoria_id')}
              options={categories.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
              onChange={event => change({ categoria_id: event.target.value })}
            />
          </Field>
          <Field label="Nombre del Servicio *" error={errors.nombre}>
            <Input
              required
              placeholder={words.namePlaceholder}
              value={text('nombre')}
              onChange={event => change({ nombre: event.target.value })}
            />
          </Field>
          <Field label="Descripción" error={errors.descripcion}>
            <Textarea
              rows={3}
              placeholder={words.descriptionPlaceholder}
              value={text('descripcion')}
              onChange={event => change({ descripcion: event.target.value })}
            />
          </Field>
          <Field label="Orden de Visualización *" error={errors.orden}>
            <Input
              type="number"
              required
              min={1}
              value={text('orden')}
              onChange={event => change({ orden: event.target.value })}
            />
          </Field>
          <SwitchField
            label="Servicio Activo"
            checked={Boolean(fields.activo)}
            onCheckedChange={activo => change({ activo })}
          />
        </Card>
        <Card title="Numeración de Tickets">
          <p className="text-muted-foreground">
            <strong className="text-foreground">Secuencia global KVR-N:</strong> Todos los tickets usan la
            misma secuencia numérica global (KVR-1, KVR-2, KVR-3...). El número se asigna automáticamente al
            crear cada ticket.
          </p>
        </Card>
      </FormCard>
    </AppLayout>
  )
}
