/*
 * Draws the page on which a company is filled in, for whichever page hands it a `form`. Values,
 * errors, draft, saving and connection state come from that object; each control reads `fields`
 * and reports through `change`, and `form.save` runs on submit. The four classification choices
 * also carry managers that can change their lists, while the list of countries is kept here so
 * that `LocationSelector` can update it.
 */
import { Head } from '@inertiajs/react'
import { useState } from 'react'
import {
  EstadosEmpresaManager,
  IndustriasEmpresaManager,
  OrigenesEmpresaManager,
  TamanosEmpresaManager,
} from '@/crm/catalogues/OrigenesEmpresaManager'
import { CatalogueChoice } from '@/crm/companies/CatalogueChoice'
import type { CompanyFields } from '@/crm/companies/companyFields'
import type { CompanyForm as Form } from '@/crm/companies/useCompanyForm'
import type { CompanyStateEntry, EmpresaCatalogoItem } from '@/crm/model/catalogues'
import { AppLayout } from '@/shell/AppLayout'
import { LogoField } from '@/shell/files/LogoField'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { PageHeader } from '@/shell/PageHeader'
import { AddressField } from '@/shell/places/AddressField'
import type { Country } from '@/shell/places/geography'
import { LocationSelector } from '@/shell/places/LocationSelector'
import { Card } from '@/ui/Card'
import { ConnectionBadge } from '@/ui/ConnectionBadge'
import { Field, Input } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

/** What both pages of the form receive. */
export type CompanyChoices = {
  /**
   * Just the starting list; the form works on its own copy of it.
   */
  paises?: Country[]
  industrias?: EmpresaCatalogoItem[]
  tamanos?: EmpresaCatalogoItem[]
  /**
   * Typed apart from the other catalogues because a state is chosen by its `slug`, while the
   * others go by name.
   */
  estados?: CompanyStateEntry[]
  origenes?: EmpresaCatalogoItem[]
}

type CompanyFormProps = {
  /**
   * Made by the calling page, so this component keeps none of the company's values itself.
   */
  form: Form
  title: string
  subtitle?: string
  /**
   * Shown while there is a connection; without one the button says "Guardar sin conexión" instead.
   */
  submitText: string
  backHref: string
  /**
   * Passed apart from `fields.logo`, which takes what is chosen in the form.
   */
  storedLogo?: string | null
  choices: CompanyChoices
}

export function CompanyForm({
  form,
  title,
  subtitle,
  submitText,
  backHref,
  storedLogo,
  choices,
}: CompanyFormProps) {
  // `isOnline` drives the badge, the words on the button and its disabled state. Offline, saving
  // needs at least one change; online, an unchanged form can be submitted too.
  const { fields, errors, change, draft, isOnline } = form
  // Read from `choices` on the first render only. Later updates come through `onPaisesUpdate`, and
  // a new `choices.paises` from the page would not replace them.
  const [paises, setPaises] = useState(choices.paises ?? [])
  // Builds a labelled input for one text field and ties its value, change and error to the same
  // name. It is a plain function rather than a component, so calling it during render adds no
  // component type of its own, and the inputs keep their focus while someone types.
  const text = (
    name: {
      /**
       * Maps each string field to its own name and any other field to `never`, then indexing by
       * all keys joins the results into a union. `rut` is a string and so yields 'rut', whereas a
       * field that is not a string drops out and passing its name does not compile.
       */
      [Name in keyof CompanyFields]: CompanyFields[Name] extends string ? Name : never
    }[keyof CompanyFields],
    label: string,
    rest: {
      /**
       * Left out for plain text.
       */
      type?: 'email' | 'tel'
      placeholder?: string
      required?: boolean
      /**
       * Goes to `Field`, not to the input.
       */
      hint?: string
      maxLength?: number
    } = {},
  ) => {
    // `hint` is taken out so that it does not reach the input. `required` stays in `input` and is
    // used twice: by `Field` for the label and by the input itself.
    const { hint, ...input } = rest
    return (
      <Field label={label} required={input.required} hint={hint} error={errors[name]}>
        <Input {...input} value={fields[name]} onChange={event => change({ [name]: event.target.value })} />
      </Field>
    )
  }
  // The state is the one choice that cannot stay empty: when its entry is deleted from the
  // catalogue, `CatalogueChoice` reports an empty string, and the handler stores 'lead' in its
  // place. Industry, size and origin keep the empty string, which their placeholder shows as "Sin
  // definir". A company whose name is still blank gets "Logo de la empresa" as the alternative
  // text of its logo.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={subtitle}
          backHref={backHref}
          badge={<ConnectionBadge isOnline={isOnline} />}
        />
      }
    >
      <Head title={title} />
      <FormCard
        browserChecks
        reportsInput
        draft={draft}
        onSubmit={form.save}
        footer={
          <SubmitBar
            cancelHref={backHref}
            submitText={isOnline ? submitText : 'Guardar sin conexión'}
            busy={form.busy}
            disabled={!isOnline && !form.changed}
          />
        }
      >
        <Card title="Empresa" className="flex flex-col gap-4">
          <LogoField
            label="Logo"
            alt={`Logo de ${fields.nombre_empresa || 'la empresa'}`}
            maxMB={5}
            value={fields.logo}
            stored={storedLogo}
            onChange={logo => change({ logo })}
            error={errors.logo}
          />
          {text('nombre_empresa', 'Nombre', { required: true, maxLength: 255 })}
          <div className="grid gap-4 phone:grid-cols-2">
            {text('nombre_legal', 'Razón social')}
            {text('rut', 'RUT o identificación tributaria', { placeholder: '76.123.456-0' })}
            {text('giro', 'Giro')}
            {text('contacto_facturacion', 'Contacto de facturación')}
          </div>
          <SwitchField
            label="Empresa activa"
            checked={fields.habilitado}
            onCheckedChange={habilitado => change({ habilitado })}
          />
        </Card>
        <Card title="Clasificación" className="grid gap-4 phone:grid-cols-2">
          <CatalogueChoice
            label="Estado"
            value={fields.estado}
            onChange={estado => change({ estado: estado || 'lead' })}
            error={errors.estado}
            entries={choices.estados ?? []}
            keyOf={({ slug }) => slug}
            manager={(estados, onChange) => (
              <EstadosEmpresaManager
                estados={estados}
                onEstadosChange={fresh => onChange(fresh as CompanyStateEntry[])}
              />
            )}
          />
          <CatalogueChoice
            label="Industria"
            placeholder="Sin definir"
            value={fields.industria}
            onChange={industria => change({ industria })}
            error={errors.industria}
            entries={choices.industrias ?? []}
            manager={(industrias, onChange) => (
              <IndustriasEmpresaManager industrias={industrias} onIndustriasChange={onChange} />
            )}
          />
          <CatalogueChoice
            label="Tamaño"
            placeholder="Sin definir"
            value={fields.tamaño}
            onChange={tamaño => change({ tamaño })}
            error={errors.tamaño}
            entries={choices.tamanos ?? []}
            manager={(tamanos, onChange) => (
              <TamanosEmpresaManager tamanos={tamanos} onTamanosChange={onChange} />
            )}
          />
          <CatalogueChoice
            label="Origen"
            placeholder="Sin definir"
            value={fields.origen}
            onChange={origen => change({ origen })}
            error={errors.origen}
            entries={choices.origenes ?? []}
            manager={(origenes, onChange) => (
              <OrigenesEmpresaManager origenes={origenes} onOrigenesChange={onChange} />
            )}
          />
        </Card>
        <Card title="Contacto y ubicación" className="flex flex-col gap-4">
          <div className="grid gap-4 phone:grid-cols-2">
            {text('telefono', 'Teléfono', { type: 'tel', placeholder: '+56 2 2345 6789' })}
            {text('email', 'Correo', { type: 'email', placeholder: 'contacto@empresa.cl' })}
          </div>
          {text('sitio_web', 'Sitio web', { placeholder: 'www.empresa.cl' })}
          <LocationSelector
            paises={paises}
            idPais={fields.id_pais}
            idRegion={fields.id_region}
            idCiudad={fields.id_ciudad}
            onPaisChange={id_pais => change({ id_pais })}
            onRegionChange={id_region => change({ id_region })}
            onCiudadChange={id_ciudad => change({ id_ciudad })}
            onPaisesUpdate={setPaises}
            errors={errors}
          />
          <div className="grid gap-4 phone:grid-cols-2">
            {text('comuna', 'Comuna')}
            {text('ciudad_texto', 'Otra ciudad', { hint: 'Si no está en la lista.' })}
          </div>
          <Field label="Dirección">
            <AddressField
              name="direccion"
              value={fields.direccion}
              onChange={(_, direccion) => change({ direccion })}
              error={errors.direccion}
            />
          </Field>
        </Card>
      </FormCard>
    </AppLayout>
  )
}
