/*
 * Posts a new company to the CRM and hands the record that comes back to the caller, so that the
 * invoice can use it. The typed values and the server's errors live in useWriteForm; the dialog
 * itself keeps just the chosen region and whether the last attempt lacked a RUT. Saving runs in a
 * fixed order: local check, request, hand-over, reset, close.
 */
import { useState } from 'react'
import type { CrmCompany } from '@/crm/model/companies'
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import type { Country } from '@/shell/places/geography'
import { LocationSelector } from '@/shell/places/LocationSelector'
import { Field, Input } from '@/ui/Field'

type QuickCompanyDialogProps = {
  open: boolean
  onClose: () => void
  countries: Country[]
  onCreated: (company: CrmCompany) => void
}

/**
 * No input edits tamaño or estado, so they keep these values for each company made here. The same
 * object fills the form at first and blanks it after a save.
 */
const NEW = {
  tamaño: 'pequeña',
  estado: 'prospecto',
  nombre_empresa: '',
  rut: '',
  industria: '',
  id_pais: '',
  id_ciudad: '',
  sitio_web: '',
  telefono: '',
  email: '',
  direccion: '',
}

/**
 * The order here is the order on screen. "as const" keeps each name a literal type, which lets
 * fields[name] and errors[name] compile.
 */
const TEXTS = [
  ['nombre_empresa', 'Nombre'],
  ['rut', 'RUT/NIT/CUIL'],
  ['industria', 'Industria'],
  ['telefono', 'Teléfono'],
  ['email', 'Correo'],
  ['sitio_web', 'Sitio web'],
  ['direccion', 'Dirección'],
] as const

/** A customer that the CRM lacks, made without leaving the invoice. */
export function QuickCompanyDialog({ open, onClose, countries, onCreated }: QuickCompanyDialogProps) {
  const { fields, errors, change, sendJson, reset, busy } = useWriteForm(NEW, { isShown: open })
  const [lacksRut, setLacksRut] = useState(false)
  /** It only narrows the cities. */
  const [region, setRegion] = useState<number | null>(null)
  // The flag alone isn't enough: the text is tested again, so the message goes as soon as
  // something is typed and any server error for rut can show instead. A RUT of "  " trims to
  // nothing and counts as missing.
  const rutError = lacksRut && !fields.rut.trim() ? 'El RUT/NIT/CUIL es obligatorio' : errors.rut
  const save = async () => {
    setLacksRut(!fields.rut.trim())
    if (!fields.rut.trim()) return
    const outcome = await sendJson<{ data: CrmCompany }>('POST', route('crm.empresas.api.store'), {
      failed: 'Error al crear la empresa. Inténtalo de nuevo.',
    })
    // Any other outcome leaves the dialog open with its values, so the user can try again.
    if (outcome.kind !== 'recorded') return
    onCreated(outcome.data.data)
    reset(NEW)
    onClose()
    alert('Empresa creada exitosamente')
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Nueva Empresa"
      submitText="Crear Empresa"
      busyText="Creando..."
      busy={busy}
      checksItself
      onSubmit={() => void save()}
    >
      <div className="grid gap-4 phone:grid-cols-2">
        {TEXTS.map(([name, label]) => (
          <Field
            key={name}
            label={label}
            required={name === 'nombre_empresa' || name === 'rut'}
            error={name === 'rut' ? rutError : errors[name]}
          >
            <Input value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
          </Field>
        ))}
      </div>
      <LocationSelector
        paises={countries}
        idPais={fields.id_pais}
        idRegion={region}
        idCiudad={fields.id_ciudad}
        onPaisChange={id => change({ id_pais: String(id ?? '') })}
        onRegionChange={setRegion}
        onCiudadChange={id => change({ id_ciudad: String(id ?? '') })}
        errors={errors}
      />
    </FormDialog>
  )
}
