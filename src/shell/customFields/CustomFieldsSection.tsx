import type { ReactNode } from 'react'
import { CustomFields, type CustomFieldsProps } from '@/shell/customFields/CustomFields'
import type { CustomField } from '@/shell/customFields/customField'

type CustomFieldsSectionProps<Id extends CustomField['id']> = CustomFieldsProps<Id> & {
  /** The gear of those who may change the fields themselves: a `CatalogueButton` of `customFieldCatalogue`. */
  editor?: ReactNode
  empty?: string
}

/** Custom fields under their heading, as a part of a form. */
export function CustomFieldsSection<Id extends CustomField['id']>(props: CustomFieldsSectionProps<Id>) {
  const { editor, empty = 'No hay campos personalizados.', ...fields } = props
  const hasFields = fields.fields.length > 0
  if (!hasFields && !editor) return null
  return (
    <section className="flex flex-col gap-3">
      <header className="flex items-center gap-1">
        <h4 className="font-semibold">Campos Personalizados</h4>
        {editor}
      </header>
      {hasFields ? (
        <CustomFields {...fields} />
      ) : (
        <p className="text-muted-foreground">
          {empty}
          {editor && ' Usa el icono de configuración para crear uno.'}
        </p>
      )}
    </section>
  )
}
