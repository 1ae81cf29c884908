import clsx from 'clsx'
import { CustomFieldInput } from '@/shell/customFields/CustomFieldInput'
import type { CustomField } from '@/shell/customFields/customField'
import { Badge } from '@/ui/Badge'

export type CustomFieldsProps<Id extends CustomField['id']> = {
  fields: readonly (CustomField & { id: Id })[]
  /** By the field's id. */
  values: Record<string, string>
  onChange: (id: Id, value: string) => void
  /** The form's own: those of custom fields are called `campos_custom.7`. */
  errors?: Record<string, string | undefined>
  disabled?: boolean
  /** One below the other, whatever room there is. */
  narrow?: boolean
}

const USUAL = 'General'

/** The inputs for the fields that a company added to its records, in their groups where they have some. */
export function CustomFields<Id extends CustomField['id']>(props: CustomFieldsProps<Id>) {
  const { fields, values, onChange, errors = {}, disabled, narrow } = props
  const groupOf = ({ grupo }: CustomField) => grupo || USUAL
  const groups = [...new Set(fields.map(groupOf))]
  return groups.map(group => (
    <div key={group} className="flex flex-col gap-3">
      {groups.length > 1 && (
        <div className="flex items-center gap-2">
          <Badge icon={null}>{group}</Badge>
          <hr className="flex-1 border-border" />
        </div>
      )}
      <div className={clsx('grid gap-4', !narrow && 'phone:grid-cols-2')}>
        {fields
          .filter(field => groupOf(field) === group)
          .map(field => (
            <CustomFieldInput
              key={field.id}
              field={field}
              value={values[String(field.id)] ?? ''}
              onChange={value => onChange(field.id, value)}
              error={errors[`campos_custom.${field.id}`]}
              disabled={disabled}
            />
          ))}
      </div>
    </div>
  ))
}
