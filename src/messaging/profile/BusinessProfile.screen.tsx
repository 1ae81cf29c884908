/*
 * Edits the business profile that customers see on WhatsApp, in two independent parts: the photo
 * and the text fields. The photo is uploaded as soon as a file is chosen, and afterwards only the
 * foto prop is reloaded. The text fields are flattened by fieldsOf when the form starts and turned
 * back into the server's shape by bodyOf when it is sent. Each part has its own busy flag, so an
 * upload doesn't block the save button.
 */
import { Head, router } from '@inertiajs/react'
import { IdCard, ImageUp, Store } from 'lucide-react'
import type { ChangeEvent } from 'react'
import { verticals } from '@/messaging/model/businessProfile'
import { postedError } from '@/messaging/profile/serverError'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard } from '@/shell/forms/FormCard'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

/**
 * Any of these may be missing or null, so the form reads them through fieldsOf and not directly.
 */
type Profile = {
  about?: string | null
  description?: string | null
  address?: string | null
  email?: string | null
  websites?: string[]
  vertical?: string | null
}

/**
 * The inputs are controlled and need strings, so null and undefined become ''. The list of
 * websites is spread over two fields: one site fills sitio1 and leaves sitio2 empty, and an absent
 * list leaves both empty.
 */
const fieldsOf = (profile: Profile) => ({
  about: profile.about ?? '',
  description: profile.description ?? '',
  address: profile.address ?? '',
  email: profile.email ?? '',
  sitio1: profile.websites?.[0] ?? '',
  sitio2: profile.websites?.[1] ?? '',
  vertical: profile.vertical ?? '',
})
/**
 * The way back from fieldsOf. sitio1 and sitio2 are taken out of the body and joined into
 * websites, trimmed and without blanks: '' and ' tienda ' give ['tienda'], and two empty fields
 * give [], so a site is removed by clearing its field. The other fields go as they were typed,
 * empty strings included.
 */
const bodyOf = ({ sitio1, sitio2, ...fields }: ReturnType<typeof fieldsOf>) => ({
  ...fields,
  websites: [sitio1, sitio2].map(site => site.trim()).filter(Boolean),
})

type BusinessProfilePageProps = { perfil: Profile; foto?: string | null }

/**
 * foto is a prop of its own beside perfil, which lets an upload reload it alone.
 */
export default function BusinessProfilePage({ perfil, foto }: BusinessProfilePageProps) {
  const form = useWriteForm(() => fieldsOf(perfil), { isEdit: true })
  const { fields, change, send, busy } = form
  // The server names some errors after entries of the sent body, such as 'websites.0', which are
  // no fields of the form. The wider type allows looking those up.
  const errors: Partial<Record<string, string>> = form.errors
  const upload = useBusy<void>()
  // Runs on each choice of a file; there is no separate step to confirm the upload.
  const uploadBusinessPhoto = ({ target }: ChangeEvent<HTMLInputElement>) => {
    const photo = target.files?.[0]
    // The picker can report an empty choice, and then nothing is sent.
    if (!photo) return
    void upload.run(async () => {
      // A file can't travel as JSON, so it goes as form data under the key photo.
      const body = new FormData()
      body.append('photo', photo)
      const url = route('whatsapp.business-profile.upload-photo')
      // Gives a text for every failure and undefined after a success. It doesn't reject when the
      // request fails, so the reset of the input below is reached either way.
      const error = await postedError(url, 'Error al subir la imagen', body)
      if (error) alert(error)
      // What is being typed beside it stays.
      else router.reload({ only: ['foto'] })
      // The same file can be chosen again.
      target.value = ''
    })
  }
  // The fields keep their flat shape on screen; bodyOf is handed over as data to shape only what
  // is sent.
  const submit = () =>
    send('POST', route('whatsapp.business-profile.store'), {
      preserveScroll: true,
      data: bodyOf,
    })
  return (
    <AppLayout
      header={
        <PageHeader
          title="Perfil de Empresa"
          subtitle="Lo que los clientes ven de ti en WhatsApp"
          icon={<IdCard />}
        />
      }
    >
      <Head title="Perfil de Empresa" />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[18rem_minmax(0,1fr)]">
        <Card title="Foto" className="flex flex-col items-center gap-4">
          {foto ? (
            <img src={foto} alt="Foto del perfil" className="size-36 rounded-full object-cover" />
          ) : (
            <span className="flex size-36 items-center justify-center rounded-full bg-muted text-muted-foreground">
              <Store className="size-12" aria-hidden />
            </span>
          )}
          <label className="button button-outline has-focus-visible:outline-2 has-focus-visible:outline-primary has-disabled:opacity-50">
            <ImageUp /> {upload.busy ? 'Subiendo...' : 'Cambiar foto'}
            <input
              type="file"
              accept="image/jpeg,image/png"
              className="sr-only"
              disabled={upload.busy}
              onChange={uploadBusinessPhoto}
            />
          </label>
          <p className="text-center text-muted-foreground text-xs">
            JPG o PNG, hasta 5 MB. Se ve mejor cuadrada.
          </p>
        </Card>
        <FormCard
          draft={form.draft}
          waiting={form.waiting}
          title="Información"
          onSubmit={() => void submit()}
          footer={
            <SubmitButton busy={busy} className="self-end">
              Guardar perfil
            </SubmitButton>
          }
        >
          <Field label="Texto corto" error={errors.about} hint={`${fields.about.length}/139`}>
            <Input
              maxLength={139}
              value={fields.about}
              onChange={event => change({ about: event.target.value })}
            />
          </Field>
          <Field label="Descripción" error={errors.description} hint={`${fields.description.length}/512`}>
            <Textarea
              maxLength={512}
              value={fields.description}
              onChange={event => change({ description: event.target.value })}
            />
          </Field>
          <Field label="Dirección" error={errors.address}>
            <Input value={fields.address} onChange={event => change({ address: event.target.value })} />
          </Field>
          <div className="grid gap-4 phone:grid-cols-2">
            <Field label="Email" error={errors.email}>
              <Input
                type="email"
                value={fields.email}
                onChange={event => change({ email: event.target.value })}
              />
            </Field>
            <Field label="Sector" error={errors.vertical}>
              <NativeSelect
                placeholder="Sin indicar"
                options={[...verticals]}
                value={fields.vertical}
                onChange={event => change({ vertical: event.target.value })}
              />
            </Field>
            <Field label="Sitio web" error={errors['websites.0'] ?? errors.websites}>
              <Input
                inputMode="url"
                placeholder="https://"
                value={fields.sitio1}
                onChange={event => change({ sitio1: event.target.value })}
              />
            </Field>
            <Field label="Otro sitio web" error={errors['websites.1']}>
              <Input
                inputMode="url"
                placeholder="https://"
                value={fields.sitio2}
                onChange={event => change({ sitio2: event.target.value })}
              />
            </Field>
          </div>
        </FormCard>
      </div>
    </AppLayout>
  )
}
