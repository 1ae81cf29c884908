/*
 * Registers a new contact for a merchant picked on the page. One useWriteForm holds all the
 * fields, blank at first; the merchant search, the shared contact inputs and the validation choice
 * each hand back the field they changed. Submitting posts them, and the draft and waiting state
 * from the same hook go to FormCard.
 */
import { Head } from '@inertiajs/react'
import type { ReactNode } from 'react'
import { ContactFields, contactFieldsOf, PhoneFields } from '@/servicedesk/merchants/ContactFields'
import { NoMerchants } from '@/servicedesk/merchants/NoMerchants'
import { ValidationChoice } from '@/servicedesk/merchants/ValidationChoice'
import { ComercioSearchInput } from '@/servicedesk/model/ComercioSearchInput'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Field } from '@/ui/Field'

/**
 * Counts as true when the prop is absent, so the hint about missing merchants appears only when
 * the server says there are none.
 */
export default function ContactoCreate({ hay_comercios = true }: { hay_comercios?: boolean }) {
  const { fields, errors, change, send, busy, waiting, draft } = useWriteForm(contactFieldsOf())
  // Serves both as the back link and as the target of the cancel button.
  const list = route('qpl.contactos.index')
  // With browserChecks on, name and phone get the required attribute; the phone would otherwise be
  // optional in this form.
  const shared = { fields, errors, onChange: change, browserChecks: true }
  // The promise is dropped on purpose: the page follows the write through errors, busy and
  // waiting. The queue title takes the name as it stands when submit runs.
  const submit = () =>
    void send('POST', route('qpl.contactos.store'), {
      queuedAs: { title: `Crear contacto ${fields.contacto}` },
    })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Nuevo Contacto"
          subtitle="Registra un nuevo contacto de comercio"
          backHref={list}
        />
      }
    >
      <Head title="Nuevo Contacto - QPL" />
      <FormCard
        draft={draft}
        waiting={waiting}
        browserChecks
        reportsInput
        onSubmit={submit}
        footer={<SubmitBar cancelHref={list} submitText="Guardar Contacto" busy={busy} />}
      >
        <Section
          title="Comercio asociado"
          description="Selecciona el comercio al que pertenece este contacto"
        >
          <Field label="Comercio" required hint={!hay_comercios && <NoMerchants prop="hay_comercios" />}>
            <ComercioSearchInput
              required
              value={fields.codigo_comercio}
              onChange={codigo_comercio => change({ codigo_comercio })}
              error={errors.codigo_comercio}
            />
          </Field>
        </Section>
        <Section title="Datos del contacto" description="Información personal del contacto">
          <ContactFields {...shared} />
        </Section>
        <Section title="Información de contacto" description="Teléfono, WhatsApp y correo electrónico">
          <PhoneFields {...shared} />
        </Section>
        <Section title="Estado de validación" description="Indica el estado de verificación de este contacto">
          <ValidationChoice
            value={fields.validacion}
            onChange={validacion => change({ validacion })}
            error={errors.validacion}
          />
        </Section>
      </FormCard>
    </AppLayout>
  )
}

type SectionProps = { title: string; description: string; children: ReactNode }

/**
 * Puts the description above the fields, which share the card's column and gap.
 */
function Section({ title, description, children }: SectionProps) {
  return (
    <Card title={title} className="flex flex-col gap-4">
      <p className="-mb-1 text-muted-foreground">{description}</p>
      {children}
    </Card>
  )
}
