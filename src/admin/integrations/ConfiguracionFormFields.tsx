/*
 * Draws the inputs of one service from its field list, with the control chosen by each field's
 * kind. Values come in through `configuracion` and changes leave through `handleInputChange` under
 * the field's name; no state is kept here. For WhatsApp the finished controls are handed to a
 * layout of its own, and for Google a set of checkboxes is added that all write to the single
 * `scopes` setting.
 */
import type { Values } from '@/admin/integrations/ConfiguracionCard'
import type { CarpetasDrive } from '@/admin/integrations/driveFolders'
import { WhatsAppOficialConfig } from '@/admin/integrations/WhatsAppOficialConfig'
import {
  type GoogleScopes,
  type IntegrationField,
  integrationOf,
  MASK,
  type SettingValue,
  scopesIn,
  scopesText,
} from '@/admin/model/integrations'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { SecretInput } from '@/ui/SecretInput'
import { SwitchField } from '@/ui/Switch'

export type HandleInputChange = (field: string, value: SettingValue) => void

type ConfiguracionFormFieldsProps = {
  categoria: string
  configuracion: Values
  /** As the server holds them, credentials behind their mask. */
  stored: Values
  errors: Partial<Record<string, string>>
  handleInputChange: HandleInputChange
  drive: CarpetasDrive
}

const SCOPES: [keyof GoogleScopes, string][] = [
  ['gmail_send', 'Enviar correos por Gmail'],
  ['gmail_read', 'Leer correos de Gmail'],
  ['drive_file', 'Guardar y abrir archivos de Drive'],
  ['documents', 'Crear documentos de Docs'],
]

/** The fields of one service; saving and testing are the card's. */
export function ConfiguracionFormFields(props: ConfiguracionFormFieldsProps) {
  const { categoria, configuracion, stored, errors, handleInputChange } = props
  // A category without a field list gets one text input per form value, labelled with its raw
  // name.
  const fields: readonly IntegrationField[] =
    integrationOf(categoria)?.fields ??
    Object.keys(configuracion).map(name => ({ name, label: name, kind: 'text' }) as const)
  // `when` is asked on each render with the current values, so changing one field can make another
  // appear or vanish. A hidden field keeps its value in the form. Fields marked `isOwn` are not
  // drawn here.
  const asked = fields.filter(({ isOwn, when }) => !isOwn && (!when || when(configuracion)))
  // Each checkbox writes the whole set back, with its own name overridden and the others copied.
  // If gmail_send is on and drive_file gets ticked, both go into the new text.
  const scopes = scopesIn(configuracion.scopes)

  const controls = asked.map(field => (
    <SettingControl
      key={field.name}
      field={field}
      value={configuracion[field.name]}
      isStored={Boolean(stored[field.name])}
      error={errors[field.name]}
      onChange={value => handleInputChange(field.name, value)}
    />
  ))
  if (categoria === 'whatsapp_oficial')
    return (
      <WhatsAppOficialConfig
        configuracion={configuracion}
        errors={errors}
        handleInputChange={handleInputChange}
        credentials={controls}
        drive={props.drive}
      />
    )
  return (
    <>
      {controls}
      {categoria === 'google_oauth' && (
        <fieldset className="flex flex-col gap-2">
          <legend className="mb-2 font-medium text-muted-foreground text-sm">Permisos de la cuenta</legend>
          {SCOPES.map(([name, label]) => (
            <CheckboxField
              key={name}
              label={label}
              checked={scopes[name]}
              onCheckedChange={isOn => handleInputChange('scopes', scopesText({ ...scopes, [name]: isOn }))}
            />
          ))}
        </fieldset>
      )}
    </>
  )
}

type SettingControlProps = {
  field: IntegrationField
  value: SettingValue
  /**
   * Says whether the server holds a value, whatever has been typed since; a secret input uses it
   * to show the mask.
   */
  isStored: boolean
  error?: string
  onChange: (value: SettingValue) => void
}

function SettingControl({ field, value, isStored, error, onChange }: SettingControlProps) {
  const { label, kind, placeholder, hint, options = [] } = field
  // Only an explicit false shows as off, so a switch that was never saved and is still null
  // appears on.
  if (kind === 'switch')
    return <SwitchField label={label} error={error} checked={value !== false} onCheckedChange={onChange} />
  // Null and undefined become an empty string, which keeps the inputs controlled; the number 0
  // stays visible as "0".
  const text = String(value ?? '')
  return (
    <Field label={label} error={error} hint={hint}>
      {kind === 'secret' ? (
        <SecretInput value={text} stored={isStored && MASK} onValueChange={onChange} />
      ) : kind === 'choice' ? (
        <NativeSelect
          value={text || options[0]?.value}
          options={[...options]}
          onChange={event => onChange(event.target.value)}
        />
      ) : (
        <Input
          type={kind === 'url' ? 'url' : 'text'}
          placeholder={placeholder}
          autoComplete="off"
          value={text}
          onChange={event => onChange(event.target.value)}
        />
      )}
    </Field>
  )
}
