import clsx from 'clsx'
import { CamposCustomManager } from '@/crm/catalogues/contactManagers'
import { isYes } from '@/crm/contacts/customValues'
import type { CrmCampoCustom } from '@/crm/model/catalogues'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, Textarea } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type CamposCustomSectionProps = {
  camposCustom?: CrmCampoCustom[]
  /** By the field's id. */
  valores: Record<string, string>
  onChange: (id: number, value: string) => void
  errors?: Record<string, string | undefined>
  disabled?: boolean
  isMobile?: boolean
  /** Whoever may change the fields themselves gives this. */
  onCamposChange?: (campos: CrmCampoCustom[]) => void
}

/** The fields that the company added to its contacts. */
export function CamposCustomSection(props: CamposCustomSectionProps) {
  const { camposCustom = [], valores, onChange, errors = {}, disabled, isMobile, onCamposChange } = props
  if (!camposCustom.length && !onCamposChange) return null
  return (
    <section className="flex flex-col gap-3">
      <header className="flex items-center gap-1">
        <h4 className="font-semibold">Campos Personalizados</h4>
        {onCamposChange && (
          <CamposCustomManager campos={camposCustom} onCamposChange={onCamposChange} disabled={disabled} />
        )}
      </header>
      {camposCustom.length === 0 && (
        <p className="text-muted-foreground">
          No hay campos personalizados.
          {onCamposChange && ' Usa el icono de configuración para crear uno.'}
        </p>
      )}
      <div className={clsx('grid gap-4', !isMobile && 'phone:grid-cols-2')}>
        {camposCustom.map(campo => (
          <CustomField
            key={campo.id}
            campo={campo}
            value={valores[campo.id] ?? ''}
            onChange={value => onChange(campo.id, value)}
            error={errors[`campos_custom.${campo.id}`]}
            disabled={disabled}
          />
        ))}
      </div>
    </section>
  )
}

type CustomFieldProps = {
  campo: CrmCampoCustom
  value: string
  onChange: (value: string) => void
  error?: string
  disabled?: boolean
}

const INPUTS: Partial<Record<CrmCampoCustom['tipo'], { type: string; example?: string }>> = {
  date: { type: 'date' },
  number: { type: 'number' },
  url: { type: 'url', example: 'https://...' },
  email: { type: 'email', example: 'nombre@correo.cl' },
}

function CustomField({ campo, value, onChange, error, disabled }: CustomFieldProps) {
  const { nombre, tipo, opciones, es_requerido, placeholder } = campo
  const id = `campo_custom_${campo.id}`
  if (tipo === 'boolean')
    return (
      <div className="flex flex-col gap-1.5 self-end pb-1.5">
        <label htmlFor={id} className="flex items-center gap-2.5 font-medium">
          <Checkbox
            id={id}
            checked={isYes(value)}
            disabled={disabled}
            aria-invalid={error ? true : undefined}
            aria-describedby={error ? `${id}_error` : undefined}
            onCheckedChange={checked => onChange(checked ? '1' : '0')}
          />
          {nombre}
          {es_requerido && ' *'}
        </label>
        {error && (
          <p id={`${id}_error`} role="alert" className="text-error-ink text-xs">
            {error}
          </p>
        )}
      </div>
    )

  const shared = { id, value, disabled, placeholder: placeholder || INPUTS[tipo]?.example }
  return (
    <Field label={nombre} required={es_requerido} error={error}>
      {tipo === 'select' ? (
        <SearchableSelect
          id={id}
          aria-label={nombre}
          disabled={disabled}
          placeholder={placeholder || `Seleccione ${nombre.toLowerCase()}...`}
          // What the contact holds stays a choice, even if it was taken out of the field's options.
          options={[
            { value: '', label: 'Sin selección' },
            ...[...new Set([...opciones, value])].filter(Boolean).map(text => ({ value: text, label: text })),
          ]}
          value={value || null}
          onValueChange={onChange}
        />
      ) : tipo === 'textarea' ? (
        <Textarea {...shared} rows={3} onChange={event => onChange(event.target.value)} />
      ) : (
        <Input {...shared} type={INPUTS[tipo]?.type} onChange={event => onChange(event.target.value)} />
      )}
    </Field>
  )
}
