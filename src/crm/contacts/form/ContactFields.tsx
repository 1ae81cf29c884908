/*
 * Draws the inputs that the pages for a new and a changed contact share. It keeps no contact
 * values of its own: they come in as `fields`, and each input reports a partial change through
 * `onChange`, so the page's form stays the single holder. Only the company's lists and labels have
 * local state, because the dialogs here can change them while the form is open. The stage choice
 * also decides which sub-stages can be picked.
 */
import {
  EtapasContactoManager,
  RolesDecisionManager,
  SubEtapasContactoManager,
  TiposContactoManager,
} from '@/crm/catalogues/contactManagers'
import type { Assignee, CompanyChoice, ContactCatalogues } from '@/crm/contacts/contactRow'
import { CamposCustomSection } from '@/crm/contacts/form/CamposCustomSection'
import { CatalogueChoice } from '@/crm/contacts/form/CatalogueChoice'
import type { ContactFormFields } from '@/crm/contacts/form/contactForm'
import { usePageList } from '@/crm/contacts/form/usePageList'
import { type CampoKey, type CrmCampoCustom, type CrmRolDecision, campoLabel } from '@/crm/model/catalogues'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { SwitchField } from '@/ui/Switch'

/** What comes with the pages of the form. */
export type ContactFormProps = Required<Omit<ContactCatalogues, 'usaEmpresasCrm'>> & {
  /**
   * Left out counts as true, so only an explicit false hides the company choice and the switch for
   * the main contact.
   */
  usaEmpresasCrm?: boolean
  rolesDecision: CrmRolDecision[]
  camposCustom: CrmCampoCustom[]
  empresas: CompanyChoice[]
  usuarios: Assignee[]
}

type ContactFieldsProps = {
  page: ContactFormProps
  fields: ContactFormFields
  errors: Record<string, string | undefined>
  /**
   * The function form gets the fields as they are now. `campos_custom` needs it, since that record
   * is replaced as a whole: a copy spread from an older render would drop what was just typed in
   * another own field.
   */
  onChange: (
    changes: Partial<ContactFormFields> | ((now: ContactFormFields) => Partial<ContactFormFields>),
  ) => void
}

const GRID = 'grid gap-4 phone:grid-cols-2'

/**
 * The two pickers for ids share one conversion: '7' becomes 7, while the empty choice gives
 * Number('') = 0 and so null. An id of 0 therefore can't be held here.
 */
export function ContactFields({ page, fields, errors, onChange }: ContactFieldsProps) {
  const { usaEmpresasCrm = true, empresas, usuarios } = page
  // Ties a plain text input to the field of the same name. The union leaves out the four catalogue
  // fields, which go through `choice` further down, because they need more than a value and a
  // handler.
  const text = (
    name: 'nombre' | 'apellido' | 'cargo' | 'rut' | 'email' | 'telefono' | 'whatsapp' | 'linkedin',
  ) => ({
    value: fields[name],
    // The name is used as a computed key, so typing in the RUT input sends only { rut: '...' } and
    // leaves the other fields to the holder of the form.
    onChange: (event: { target: { value: string } }) => onChange({ [name]: event.target.value }),
  })
  return (
    <>
      <div className={GRID}>
        <Field label="Nombre" required error={errors.nombre}>
          <Input {...text('nombre')} />
        </Field>
        <Field label="Apellido" error={errors.apellido}>
          <Input {...text('apellido')} />
        </Field>
        <Field label="Cargo" error={errors.cargo}>
          <Input {...text('cargo')} />
        </Field>
        <Field label="RUT" error={errors.rut}>
          <Input {...text('rut')} placeholder="12.345.678-9" />
        </Field>
        <Field label="Email" error={errors.email}>
          <Input type="email" {...text('email')} />
        </Field>
        <Field label="Teléfono" error={errors.telefono}>
          <Input type="tel" {...text('telefono')} placeholder="+56 9 1234 5678" />
        </Field>
        <Field label="WhatsApp" error={errors.whatsapp}>
          <Input type="tel" {...text('whatsapp')} placeholder="+56 9 1234 5678" />
        </Field>
        <Field label="LinkedIn" error={errors.linkedin}>
          <Input type="url" {...text('linkedin')} />
        </Field>
        {usaEmpresasCrm && (
          <Field label="Empresa" error={errors.crm_empresa_id}>
            <SearchableSelect
              aria-label="Empresa"
              placeholder="Sin empresa"
              searchPlaceholder="Buscar empresa..."
              options={[
                { value: '', label: 'Sin empresa' },
                ...empresas.map(({ id, nombre_empresa }) => ({ value: String(id), label: nombre_empresa })),
              ]}
              value={String(fields.crm_empresa_id ?? '')}
              onValueChange={id => onChange({ crm_empresa_id: Number(id) || null })}
            />
          </Field>
        )}
        <Field label="Asignado a" error={errors.usuario_asignado_id}>
          <NativeSelect
            placeholder="Sin asignar"
            options={usuarios.map(({ id, name }) => ({ value: id, label: name }))}
            value={fields.usuario_asignado_id ?? ''}
            onChange={event => onChange({ usuario_asignado_id: Number(event.target.value) || null })}
          />
        </Field>
      </div>
      {usaEmpresasCrm && (
        <SwitchField
          label="Contacto principal"
          description="Reemplaza al contacto principal que tenga la empresa."
          checked={fields.es_principal}
          onCheckedChange={es_principal => onChange({ es_principal })}
          error={errors.es_principal}
        />
      )}
      <OwnFields page={page} fields={fields} errors={errors} onChange={onChange} />
    </>
  )
}

/** What each company words and lists in its own way. Who may, changes both on the spot. */
function OwnFields({ page, fields, errors, onChange }: ContactFieldsProps) {
  // This one right opens three things: renaming the labels, the dialogs behind the four lists, and
  // the editor of the own fields, which gets no handler without it.
  const canConfigure = can(useUser(), 'configurar crm')
  const isMobile = useMediaQuery('(width < 48rem)')
  // Each of the six values is compared by identity with what the page sent. The edit page builds a
  // new `page` object at every render, but its members stay the same ones, so a change made in a
  // dialog survives until new props arrive.
  const [labels, setLabels] = usePageList(page.campoLabels)
  const [etapas, setEtapas] = usePageList(page.etapas)
  const [subEtapas, setSubEtapas] = usePageList(page.subEtapas)
  const [tipos, setTipos] = usePageList(page.tipos)
  const [roles, setRoles] = usePageList(page.rolesDecision)
  const [campos, setCampos] = usePageList(page.camposCustom)

  // Serves two readers: the sub-stage choice, and the count per stage that the stage dialog gets.
  // Both read the local list, so a sub-stage added in its dialog counts at once.
  const subStagesIn = ({ id }: { id: number }) => subEtapas.filter(({ etapa_id }) => etapa_id === id)
  // The contact stores the stage's slug, while sub-stages point to the stage's id, so the stage
  // has to be looked up first.
  const stage = etapas.find(({ slug }) => slug === fields.etapa)
  // Empty without a stage, and also when the held slug is no longer in the list. The sub-stage
  // choice is then disabled, unless the contact still holds a sub-stage, which must stay possible
  // to clear.
  const ofStage = stage ? subStagesIn(stage) : []
  // Keeps stage and sub-stage in step. Choosing no stage leaves `next` undefined, which no
  // sub-stage matches, so the sub-stage is emptied too.
  const chooseStage = (etapa: string) => {
    const next = etapas.find(({ slug }) => slug === etapa)?.id
    // Slug and stage id must match together. If the held slug 'nuevo' exists under stage 3 and
    // also under stage 5, going from 3 to 5 keeps it; going to stage 6, which has no such slug,
    // empties it.
    const stays = subEtapas.some(({ slug, etapa_id }) => slug === fields.sub_etapa && etapa_id === next)
    // Both fields go out in one change, so the form never holds the new stage with a sub-stage of
    // the old one.
    onChange({ etapa, ...(!stays && { sub_etapa: '' }) })
  }
  // The key does triple duty: it picks the label, the value in `fields` and the message in
  // `errors`. The three must go on using the same names.
  const choice = (campoKey: CampoKey) => ({
    campoKey,
    label: campoLabel(labels, campoKey),
    // The setter replaces the whole record, so the other labels are copied along with the renamed
    // one.
    onLabelChange: (key: CampoKey, label: string) => setLabels({ ...labels, [key]: label }),
    canConfigure,
    value: fields[campoKey],
    error: errors[campoKey],
  })
  return (
    <>
      <div className={GRID}>
        <CatalogueChoice
          {...choice('etapa')}
          none="Sin etapa"
          options={etapas}
          onChange={chooseStage}
          manager={
            <EtapasContactoManager
              etapas={etapas.map(etapa => ({ ...etapa, sub_etapas_count: subStagesIn(etapa).length }))}
              onEtapasChange={setEtapas}
            />
          }
        />
        <CatalogueChoice
          {...choice('sub_etapa')}
          none={
            ofStage.length ? 'Sin selección' : fields.etapa ? 'La etapa no tiene' : 'Elige primero la etapa'
          }
          disabled={!ofStage.length && !fields.sub_etapa}
          options={ofStage}
          onChange={sub_etapa => onChange({ sub_etapa })}
          manager={
            <SubEtapasContactoManager
              etapas={etapas}
              subEtapas={subEtapas}
              onSubEtapasChange={setSubEtapas}
            />
          }
        />
        <CatalogueChoice
          {...choice('tipo_contacto')}
          none="Sin selección"
          options={tipos}
          onChange={tipo_contacto => onChange({ tipo_contacto })}
          manager={<TiposContactoManager tipos={tipos} onTiposChange={setTipos} />}
        />
        <CatalogueChoice
          {...choice('rol_decision')}
          none="Sin selección"
          options={roles}
          onChange={rol_decision => onChange({ rol_decision })}
          manager={<RolesDecisionManager roles={roles} onRolesChange={setRoles} />}
        />
      </div>
      <CamposCustomSection
        camposCustom={campos}
        valores={fields.campos_custom}
        onChange={(id, value) => onChange(now => ({ campos_custom: { ...now.campos_custom, [id]: value } }))}
        errors={errors}
        isMobile={isMobile}
        onCamposChange={canConfigure ? setCampos : undefined}
      />
    </>
  )
}
