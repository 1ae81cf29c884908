/*
 * Draws the inputs of a deal's form and works out the values they start with. The component keeps
 * no values itself: `fieldsOf` builds the first set, the parent holds it, and each input reports
 * its change through `onChange`. Values are kept as strings, with an empty string for what is not
 * filled in. Company and contact are tied: another company empties the contact and restarts its
 * picker.
 */
import { type Deal, stageChoices } from '@/crm/model/deals'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { AmountInput } from '@/ui/AmountInput'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { type Choice, RecordPicker } from '@/ui/pickers/RecordPicker'

export type DealChoices = {
  vendedores: Choice[]
  /**
   * The entry with `es_default` gives a new deal its currency; if several have it, the first one
   * counts.
   */
  monedas: { codigo: string; nombre: string; es_default: boolean }[]
  /** The company and the contact that the form starts with. */
  empresa?: Choice | null
  contacto?: Choice | null
}

/**
 * Null and undefined both become an empty string before `String` sees them, as it would otherwise
 * write "null" into the input: 1500 gives "1500", null gives "". The currency is the deal's own,
 * else the default one, else empty. A date such as `2025-03-07T00:00:00` is cut to `2025-03-07`,
 * the form that a date input accepts. Company and contact come from the choices and not from the
 * deal, so a caller who edits a deal must pass them too, or both start empty.
 */
export const fieldsOf = ({ monedas, empresa, contacto }: DealChoices, deal?: Deal) => ({
  titulo: deal?.titulo ?? '',
  descripcion: deal?.descripcion ?? '',
  etapa: deal?.etapa ?? 'prospecto',
  valor_estimado: String(deal?.valor_estimado ?? ''),
  moneda: deal?.moneda ?? monedas.find(({ es_default }) => es_default)?.codigo ?? '',
  fecha_cierre_estimada: deal?.fecha_cierre_estimada?.slice(0, 10) ?? '',
  crm_empresa_id: String(empresa?.id ?? ''),
  crm_contacto_id: String(contacto?.id ?? ''),
  asignado_a: String(deal?.asignado_a ?? ''),
})

/**
 * Derived from `fieldsOf`, so a field added there is at once a valid key for errors and changes.
 */
type DealFormFields = ReturnType<typeof fieldsOf>

/**
 * Fields that mean something only as a pair: an amount with its currency, a contact with its
 * company. The names are not checked against `fieldsOf` here, so rename them in both places.
 */
export const TOGETHER = [
  ['valor_estimado', 'moneda'],
  ['crm_empresa_id', 'crm_contacto_id'],
] as const

type DealFieldsProps = {
  choices: DealChoices
  fields: DealFormFields
  errors: Partial<Record<keyof DealFormFields, string>>
  /**
   * Gets only what changed, so the parent must merge it into the other fields. One call can carry
   * two fields: going from company "7" to "9" sends the new company and an empty contact at once.
   */
  onChange: (changes: Partial<DealFormFields>) => void
}

export function DealFields({ choices, fields, errors, onChange }: DealFieldsProps) {
  const contacts = route('crm.deals.buscar-contactos')
  // Picking the same company again keeps the contact, since the ids are compared first. As the
  // `key` of the contact picker, this value makes React mount a new picker for each other company,
  // without the old one's state.
  const company = fields.crm_empresa_id
  // The contact picker gets the starting contact as `known` only while the field still holds its
  // id; after another choice or a cleared field it gets null. With no starting contact,
  // `String(undefined)` gives "undefined", which does not match an empty field.
  return (
    <>
      <Field label="Título" required error={errors.titulo}>
        <Input
          required
          placeholder="Ej: Terminales para dos locales"
          value={fields.titulo}
          onChange={event => onChange({ titulo: event.target.value })}
        />
      </Field>
      <div className="grid gap-4 phone:grid-cols-2">
        <Field
          label="Empresa"
          hint={
            !company && (
              <NothingToChoose
                permission="ver crm empresas"
                href={route('crm.empresas.create')}
                linkText="Crea primero su empresa"
              >
                ¿Cliente nuevo?
              </NothingToChoose>
            )
          }
          error={errors.crm_empresa_id}
        >
          <RecordPicker
            address={route('crm.deals.buscar-empresas')}
            none="Sin empresa"
            known={choices.empresa}
            value={company}
            onChange={id => onChange({ crm_empresa_id: id, ...(id !== company && { crm_contacto_id: '' }) })}
          />
        </Field>
        <Field label="Contacto" error={errors.crm_contacto_id}>
          <RecordPicker
            // People of another company are no choice any more.
            key={company}
            address={company ? `${contacts}?crm_empresa_id=${company}` : contacts}
            none="Sin contacto"
            known={fields.crm_contacto_id === String(choices.contacto?.id) ? choices.contacto : null}
            value={fields.crm_contacto_id}
            onChange={id => onChange({ crm_contacto_id: id })}
          />
        </Field>
        <Field label="Valor estimado" error={errors.valor_estimado}>
          <AmountInput
            placeholder="0"
            value={fields.valor_estimado}
            onValueChange={valor_estimado => onChange({ valor_estimado })}
          />
        </Field>
        <Field label="Moneda" error={errors.moneda}>
          <NativeSelect
            value={fields.moneda}
            options={choices.monedas.map(({ codigo, nombre }) => ({
              value: codigo,
              label: `${codigo} · ${nombre}`,
            }))}
            onChange={event => onChange({ moneda: event.target.value })}
          />
        </Field>
        <Field label="Etapa" error={errors.etapa}>
          <NativeSelect
            value={fields.etapa}
            options={stageChoices(fields.etapa)}
            onChange={event => onChange({ etapa: event.target.value })}
          />
        </Field>
        <Field label="Cierre estimado" error={errors.fecha_cierre_estimada}>
          <Input
            type="date"
            value={fields.fecha_cierre_estimada}
            onChange={event => onChange({ fecha_cierre_estimada: event.target.value })}
          />
        </Field>
        <Field label="Responsable" error={errors.asignado_a}>
          <NativeSelect
            value={fields.asignado_a}
            placeholder="Sin responsable"
            options={choices.vendedores.map(({ id, name }) => ({ value: id, label: name }))}
            onChange={event => onChange({ asignado_a: event.target.value })}
          />
        </Field>
      </div>
      <Field label="Descripción" error={errors.descripcion}>
        <Textarea
          rows={4}
          value={fields.descripcion}
          onChange={event => onChange({ descripcion: event.target.value })}
        />
      </Field>
    </>
  )
}
