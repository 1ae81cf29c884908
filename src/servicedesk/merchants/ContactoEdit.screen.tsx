/*
 * Edits an existing contact, its merchant included. The form starts out from the record, and the
 * inputs then read and change the fields held by useWriteForm, each passing on only its own key.
 * Submitting sends the fields in a PUT to the route of that contact. The document title keeps the
 * name from the record, while the title of a queued write uses the name as edited. An error for a
 * field is shown at that field.
 */
import { Head } from '@inertiajs/react'
import { contactFieldsOf } from '@/servicedesk/merchants/ContactFields'
import type { MerchantContactRecord, MerchantRecord } from '@/servicedesk/model/merchant'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type ContactoEditProps = {
  contacto: MerchantContactRecord
  /**
   * Only these two fields are needed: the code becomes the value of the option, and the label puts
   * the name before it, as in 'Panadería Sol (C100)'.
   */
  comercios?: Pick<MerchantRecord, 'codigo_comercio' | 'nombre_fantasia'>[]
}

/**
 * The empty default lets map run when no merchants are sent; the select then has none to offer.
 */
export default function ContactoEdit({ contacto, comercios = [] }: ContactoEditProps) {
  // Missing values in the record become '', so each input starts with a string. The record's
  // codigo_comercio must be among comercios for the select to show the current merchant.
  const form = useWriteForm(contactFieldsOf(contacto), { isEdit: true })
  const { fields, errors, change, send, busy, waiting } = form
  // The action in the header and the cancel button both lead back here.
  const list = route('qpl.contactos.index')
  // The id comes from the record and not from the form, so a changed name or merchant still
  // updates the same contact. The promise isn't awaited; errors, busy and waiting carry the state
  // of the write into the page.
  const submit = () =>
    void send('PUT', route('qpl.contactos.update', contacto.id), {
      queuedAs: { title: `Actualizar contacto ${fields.contacto}` },
    })
  return (
    <AppLayout
      header={<PageHeader title="Editar Contacto" actions={[backAction(list, 'Volver a Contactos')]} />}
    >
      <Head title={`Editar Contacto ${contacto.contacto} - QPL`} />
      <FormCard
        draft={form.draft}
        waiting={waiting}
        title="Contacto"
        browserChecks
        reportsInput
        onSubmit={submit}
        footer={<SubmitBar cancelHref={list} submitText="Actualizar Contacto" busy={busy} />}
      >
        <Field label="Comercio" required error={errors.codigo_comercio}>
          <NativeSelect
            required
            placeholder="Seleccione un comercio"
            options={comercios.map(({ codigo_comercio, nombre_fantasia }) => ({
              value: codigo_comercio,
              label: `${nombre_fantasia} (${codigo_comercio})`,
            }))}
            value={fields.codigo_comercio}
            onChange={event => change({ codigo_comercio: event.target.value })}
          />
        </Field>
        <Field label="Nombre" required error={errors.contacto}>
          <Input
            required
            value={fields.contacto}
            onChange={event => change({ contacto: event.target.value })}
          />
        </Field>
        <Field label="Cargo" error={errors.cargo}>
          <Input value={fields.cargo} onChange={event => change({ cargo: event.target.value })} />
        </Field>
        <Field label="Teléfono" required error={errors.telefono}>
          <Input
            type="tel"
            required
            value={fields.telefono}
            onChange={event => change({ telefono: event.target.value })}
          />
        </Field>
        <Field label="WhatsApp" error={errors.whatsapp}>
          <Input
            type="tel"
            value={fields.whatsapp}
            onChange={event => change({ whatsapp: event.target.value })}
          />
        </Field>
        <Field label="Email" error={errors.email}>
          <Input
            type="email"
            value={fields.email}
            onChange={event => change({ email: event.target.value })}
          />
        </Field>
        <Field label="Validación" error={errors.validacion}>
          <Textarea
            rows={3}
            value={fields.validacion}
            onChange={event => change({ validacion: event.target.value })}
          />
        </Field>
      </FormCard>
    </AppLayout>
  )
}
