/*
 * Edits a user's personal data in a dialog and sends it by PATCH. useWriteForm starts from the
 * user's values and holds edits and errors, and each input passes just its own field to change.
 * The list of countries is kept apart from the form, because the location selector can replace it
 * and the document field reads it too.
 */
import { useState } from 'react'
import { DocumentField } from '@/accounts/users/DocumentField'
import type { EditedUser } from '@/accounts/users/UserFields'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import type { Country } from '@/shell/places/geography'
import { LocationSelector } from '@/shell/places/LocationSelector'
import { Field, Input, Textarea } from '@/ui/Field'

type PersonalDataDialogProps = { user: EditedUser; countries: Country[]; onClose: () => void }

/**
 * The prop goes by known in here, because countries names the local copy that the inputs use.
 */
export function PersonalDataDialog({ user, countries: known, onClose }: PersonalDataDialogProps) {
  // Only the location selector is disabled without a connection; the other fields can still be
  // edited.
  const { isOnline } = useOnlineStatus()
  // Takes the prop as its first value only, so a later change of the prop doesn't reach an open
  // dialog. A list handed over by the location selector does, and the document field then works
  // with that same list.
  const [countries, setCountries] = useState(known)
  // Missing texts become '' so that the inputs stay controlled, while a missing country, region or
  // city becomes null, which means that none is chosen.
  const form = useWriteForm(
    {
      nombre: user.nombre,
      apellido: user.apellido ?? '',
      numero_documento: user.numero_documento ?? '',
      telefono_corporativo: user.telefono_corporativo ?? '',
      id_pais: user.id_pais ?? null,
      id_region: user.id_region ?? null,
      id_ciudad: user.id_ciudad ?? null,
      direccion: user.direccion ?? '',
    },
    { isEdit: true },
  )
  // Country, region and city each reach change through a callback of their own, so one call
  // carries one id and leaves the other two as they were.
  const { fields, errors, change } = form
  const save = async () => {
    // Closing waits for the outcome. When isDone doesn't accept it, the dialog stays open, so the
    // edits aren't lost and the errors show at their fields.
    if (isDone(await form.send('PATCH', route('profile.update-personal')))) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title="Datos personales"
      className="phone:max-w-2xl"
      layout="grid gap-4 phone:grid-cols-2"
      submitText="Guardar"
      busy={form.busy}
      onSubmit={save}
      checksItself
    >
      <Field label="Nombre" required error={errors.nombre}>
        <Input value={fields.nombre} onChange={event => change({ nombre: event.target.value })} />
      </Field>
      <Field label="Apellido" error={errors.apellido}>
        <Input value={fields.apellido} onChange={event => change({ apellido: event.target.value })} />
      </Field>
      <DocumentField
        countries={countries}
        country={fields.id_pais}
        value={fields.numero_documento}
        onChange={numero_documento => change({ numero_documento })}
        error={errors.numero_documento}
      />
      <Field label="Teléfono" error={errors.telefono_corporativo}>
        <Input
          type="tel"
          value={fields.telefono_corporativo}
          onChange={event => change({ telefono_corporativo: event.target.value })}
        />
      </Field>
      <div className="col-span-full">
        <LocationSelector
          paises={countries}
          idPais={fields.id_pais}
          idRegion={fields.id_region}
          idCiudad={fields.id_ciudad}
          onPaisChange={id_pais => change({ id_pais })}
          onRegionChange={id_region => change({ id_region })}
          onCiudadChange={id_ciudad => change({ id_ciudad })}
          onPaisesUpdate={setCountries}
          disabled={!isOnline}
          errors={errors}
        />
      </div>
      <Field label="Dirección" error={errors.direccion} className="col-span-full">
        <Textarea
          rows={2}
          value={fields.direccion}
          onChange={event => change({ direccion: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
