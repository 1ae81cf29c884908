import { Field, Input, Textarea } from '@/ui/Field'

type EntryFieldProps<Name extends string> = {
  label?: string
  fields: Record<Name, string>
  errors: Partial<Record<Name, string>>
  change: (changes: Record<Name, string>) => void
}

/** What every entry of the call centre is called: `<NameField {...form} />` within a `CentralEntryDialog`. */
export const NameField = ({ label = 'Nombre', fields, errors, change }: EntryFieldProps<'name'>) => (
  <Field label={label} required error={errors.name}>
    <Input
      required
      maxLength={120}
      value={fields.name}
      onChange={event => change({ name: event.target.value })}
    />
  </Field>
)

/** And what most of them say about themselves. */
export const DescriptionField = ({
  label = 'Descripción (opcional)',
  fields,
  errors,
  change,
}: EntryFieldProps<'description'>) => (
  <Field label={label} error={errors.description}>
    <Textarea
      maxLength={500}
      value={fields.description}
      onChange={event => change({ description: event.target.value })}
    />
  </Field>
)
