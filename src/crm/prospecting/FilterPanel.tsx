/*
 * Describes the search filters for people and for organisations as data, and draws whichever
 * description it is given as one form of foldable sections. FilterPanel holds no filter values: it
 * reads each from the filters object by the field's key and reports a change under that same key,
 * so the caller owns the state. FilterControl picks the input from the field's kind. Changes go
 * out through onChange and a submit through onSearch, so editing a field does not by itself submit
 * the form.
 */
import { Briefcase, Building2, Cpu, Search, User, UserX } from 'lucide-react'
import type { FormEvent, ReactNode } from 'react'
import { FilterSection } from '@/crm/prospecting/FilterSection'
import { activeCount, type FilterOptions } from '@/crm/prospecting/filters'
import { PillSelector } from '@/crm/prospecting/PillSelector'
import { TagInput } from '@/crm/prospecting/TagInput'
import { Button, SubmitButton } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'

/**
 * The kind decides which other properties a field may have, and FilterControl narrows on it. Pills
 * name a list in FilterOptions instead of carrying their choices, since those arrive at run time
 * through the options prop.
 */
type Control =
  | { kind: 'text' | 'number' | 'date'; placeholder?: string }
  | { kind: 'tags'; placeholder: string }
  | { kind: 'pills'; options: keyof FilterOptions; color?: string }
  | { kind: 'tick' }
/**
 * The key is a plain string, so the compiler does not compare it with the filter types: a misspelt
 * one builds and writes its value under the misspelt name. It is also the React key, so it must be
 * unique within its section.
 */
type FilterField = { key: string; label: string } & Control
export type Section = { title: string; icon: ReactNode; fields: FilterField[] }

const text = (key: string, label: string, placeholder?: string): FilterField => ({
  key,
  label,
  kind: 'text',
  placeholder,
})
const tags = (key: string, label: string, placeholder: string): FilterField => ({
  key,
  label,
  kind: 'tags',
  placeholder,
})
const pills = (key: string, label: string, options: keyof FilterOptions, color?: string): FilterField => ({
  key,
  label,
  kind: 'pills',
  options,
  color,
})
const number = (key: string, label: string): FilterField => ({ key, label, kind: 'number' })

/**
 * Spread into the company section of both searches, so a field added here appears in each, and
 * both sets of filters need its key.
 */
const COMPANY: FilterField[] = [
  pills('employee_ranges', 'Número de empleados', 'employee_ranges', 'purple'),
  pills('not_employee_ranges', 'Excluir por número de empleados', 'employee_ranges', 'red'),
  tags('industries', 'Industrias', 'Ej: Turismo'),
  tags('not_industries', 'Excluir industrias', 'Ej: Minería'),
  number('revenue_range_min', 'Ingresos desde (USD)'),
  number('revenue_range_max', 'Ingresos hasta (USD)'),
]

const LAST: Section[] = [
  {
    title: 'Tecnologías',
    icon: <Cpu />,
    fields: [
      tags('technologies_any', 'Usa alguna de', 'Ej: Shopify'),
      tags('technologies_all', 'Usa todas', 'Ej: SAP'),
      tags('technologies_not', 'No usa ninguna', 'Ej: Excel'),
    ],
  },
  {
    title: 'Ofertas de empleo',
    icon: <Briefcase />,
    fields: [
      tags('job_titles', 'Cargos que busca', 'Ej: Vendedor'),
      tags('job_locations', 'Lugares de trabajo', 'Ej: Temuco'),
      number('num_jobs_min', 'Ofertas, mínimo'),
      number('num_jobs_max', 'Ofertas, máximo'),
      { key: 'job_posted_at_min', label: 'Publicadas desde', kind: 'date' },
      { key: 'job_posted_at_max', label: 'Publicadas hasta', kind: 'date' },
    ],
  },
]

export const PEOPLE_SECTIONS: Section[] = [
  {
    title: 'Persona',
    icon: <User />,
    fields: [
      text('keywords', 'Palabras clave', 'Nombre, cargo, empresa...'),
      tags('titles', 'Cargos', 'Ej: Gerente de Compras'),
      { key: 'include_similar_titles', label: 'Incluir cargos similares', kind: 'tick' },
      pills('seniorities', 'Nivel', 'seniorities'),
      pills('departments', 'Departamento', 'departments', 'purple'),
      tags('locations', 'Ubicación', 'Ej: Santiago'),
      pills('email_status', 'Email', 'email_status', 'green'),
    ],
  },
  {
    title: 'Excluir personas',
    icon: <UserX />,
    fields: [
      tags('not_titles', 'Sin estos cargos', 'Ej: Asistente'),
      pills('not_seniorities', 'Sin estos niveles', 'seniorities', 'red'),
      pills('not_departments', 'Sin estos departamentos', 'departments', 'red'),
      tags('not_locations', 'Fuera de', 'Ej: Arica'),
    ],
  },
  {
    title: 'Empresa',
    icon: <Building2 />,
    fields: [
      text('organization_name', 'Nombre de la empresa'),
      tags('organization_domains', 'Dominios', 'Ej: empresa.cl'),
      tags('organization_locations', 'Ubicación de la empresa', 'Ej: Valparaíso'),
      tags('not_organization_locations', 'Empresas fuera de', 'Ej: Iquique'),
      ...COMPANY,
    ],
  },
  ...LAST,
]

/**
 * Organisations have keys of their own for similar questions: name here is organization_name among
 * people, and domains here is organization_domains there. Moving a field from one list to the
 * other therefore means checking its key.
 */
export const ORGANIZATION_SECTIONS: Section[] = [
  {
    title: 'Empresa',
    icon: <Building2 />,
    fields: [
      text('name', 'Nombre'),
      text('keywords', 'Palabras clave', 'Industria, tecnología...'),
      tags('domains', 'Dominios', 'Ej: empresa.cl'),
      tags('locations', 'Ubicación', 'Ej: Concepción'),
      ...COMPANY,
      pills('funding_stages', 'Financiamiento', 'funding_stages', 'green'),
      number('founded_year_min', 'Fundada desde'),
      number('founded_year_max', 'Fundada hasta'),
    ],
  },
  ...LAST,
]

type FilterPanelProps = {
  sections: Section[]
  filters: object
  options: FilterOptions
  count: number
  loading: boolean
  onChange: (key: string, value: unknown) => void
  onSearch: () => void
  onClear: () => void
}

/**
 * The count on the clear button comes from the caller, while each section's badge is worked out
 * here from that section's keys alone. With three filters in use, two of them under Persona, the
 * button reads Limpiar (3) and that badge gets 2; at zero the button shows no number.
 */
export function FilterPanel({ sections, filters, options, count, loading, ...on }: FilterPanelProps) {
  // Callers pass different filter types, so the prop is a bare object; the cast allows a lookup by
  // key and leaves each value unknown until FilterControl checks it.
  const values = filters as Record<string, unknown>
  const search = (event: FormEvent) => {
    event.preventDefault()
    on.onSearch()
  }
  return (
    <form onSubmit={search} aria-label="Filtros" className="flex flex-col gap-3">
      {sections.map(({ title, icon, fields }, index) => (
        <FilterSection
          key={title}
          title={title}
          icon={icon}
          defaultOpen={index === 0}
          badge={activeCount(
            filters,
            fields.map(({ key }) => key),
          )}
        >
          {fields.map(field => (
            <FilterControl
              key={field.key}
              field={field}
              value={values[field.key]}
              options={options}
              onChange={value => on.onChange(field.key, value)}
            />
          ))}
        </FilterSection>
      ))}
      <div className="flex gap-2 max-phone:flex-col">
        <SubmitButton busy={loading} busyText="Buscando..." className="phone:flex-1">
          <Search /> Buscar
        </SubmitButton>
        <Button variant="outline" onClick={on.onClear}>
          Limpiar{count > 0 && ` (${count})`}
        </Button>
      </div>
    </form>
  )
}

type FilterControlProps = {
  field: FilterField
  value: unknown
  options: FilterOptions
  onChange: (value: unknown) => void
}

/**
 * Turns an unknown value into what its control needs, so a missing key is drawn as empty. Text,
 * number and date all send back the input's string: typing 2015 into a number field yields '2015',
 * and clearing it yields an empty string.
 */
function FilterControl({ field, value, options, onChange }: FilterControlProps) {
  const { label } = field
  // Handled first because the checkbox carries its own label and needs no fieldset. Only a real
  // true ticks it; the string 'true' would not.
  if (field.kind === 'tick')
    return <CheckboxField label={label} checked={value === true} onCheckedChange={onChange} />
  const list = Array.isArray(value) ? value : []
  return (
    <fieldset className="flex min-w-0 flex-col gap-1.5">
      <legend className="mb-1.5 font-medium text-muted-foreground">{label}</legend>
      {field.kind === 'tags' ? (
        <TagInput aria-label={label} placeholder={field.placeholder} value={list} onChange={onChange} />
      ) : field.kind === 'pills' ? (
        <PillSelector
          options={options[field.options]}
          selected={list}
          color={field.color}
          onChange={onChange}
        />
      ) : (
        <input
          type={field.kind}
          aria-label={label}
          placeholder={field.placeholder}
          value={String(value ?? '')}
          onChange={event => onChange(event.target.value)}
          className="control"
        />
      )}
    </fieldset>
  )
}
