/*
 * One form both registers a terminal at a merchant and edits an existing one. Whether `serie` is
 * given decides the titles, the button text, the method and the route. The entries live in
 * `useWriteForm`, which also supplies the errors shown under each field, the draft and the busy
 * state.
 */
import { Head } from '@inertiajs/react'
import { ScanBarcode } from 'lucide-react'
import { NoMerchants } from '@/servicedesk/merchants/NoMerchants'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { capitals } from '@/ui/capitals'
import { Field, Input } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type SerieFormProps = {
  serie?: { id: number; serie: string; ddll?: string | null; codigo_comercio: string }
  /**
   * A missing list counts as empty, and an empty one puts the `NoMerchants` hint at the merchant
   * field.
   */
  comercios?: { codigo_comercio: string; nombre_fantasia: string }[]
}

/** A terminal that stands at a merchant. */
export function SerieForm({ serie, comercios = [] }: SerieFormProps) {
  // A missing or null value starts as an empty string, so the inputs are controlled from the first
  // render. `of` ties the entries to one record by its id; a new terminal has none.
  const form = useWriteForm(
    () => ({
      codigo_comercio: serie?.codigo_comercio ?? '',
      serie: serie?.serie ?? '',
      ddll: serie?.ddll ?? '',
    }),
    { of: serie?.id, isEdit: serie !== undefined },
  )
  const { fields, errors, change, send, busy } = form
  const list = route('qpl.series.index')
  const title = serie ? 'Editar Serie' : 'Nueva Serie'
  // Built anew on each render, so the queued title carries the serial as it stands when
  // submitting, for example "Nueva Serie KVR12345".
  const about = { queuedAs: { title: `${title} ${fields.serie}` } }
  // The update is addressed by the record's id and not by its serial, so the serial itself can be
  // edited. Neither call passes the entries; they come from the form hook that supplies `send`.
  const submit = () =>
    serie
      ? send('PUT', route('qpl.series.update', serie.id), about)
      : send('POST', route('qpl.series.store'), about)
  // The headings use `serie.serie` and not the field, so they keep naming the stored terminal
  // while its serial is being retyped. `capitals` is applied as the user types, so the field
  // already shows the serial in the form in which it is held.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={
            serie
              ? `Modifica la información de la serie ${serie.serie}`
              : 'Registra una nueva serie para un comercio'
          }
          icon={<ScanBarcode />}
          backHref={list}
          backLabel="Volver a Series"
        />
      }
    >
      <Head title={serie ? `Editar Serie ${serie.serie} - QPL` : 'Nueva Serie - QPL'} />
      <FormCard
        waiting={form.waiting}
        title="Información de la Serie"
        draft={form.draft}
        onSubmit={submit}
        browserChecks
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={serie ? 'Actualizar Serie' : 'Guardar Serie'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <Field
          label="Comercio"
          required
          hint={comercios.length === 0 && <NoMerchants prop="comercios" />}
          error={errors.codigo_comercio}
        >
          <SearchableSelect
            value={fields.codigo_comercio}
            onValueChange={codigo_comercio => change({ codigo_comercio })}
            placeholder="Seleccione un comercio"
            options={comercios.map(({ codigo_comercio, nombre_fantasia }) => ({
              value: codigo_comercio,
              label: `${nombre_fantasia} (${codigo_comercio})`,
            }))}
          />
        </Field>
        <Field label="Serie" required error={errors.serie}>
          <Input
            required
            placeholder="Ej: KVR12345"
            value={fields.serie}
            onChange={event => change({ serie: capitals(event) })}
          />
        </Field>
        <Field label="DDLL" error={errors.ddll}>
          <Input
            placeholder="Información DDLL (opcional)"
            value={fields.ddll}
            onChange={event => change({ ddll: event.target.value })}
          />
        </Field>
      </FormCard>
    </AppLayout>
  )
}
