import { type DocumentType, documentTypeOf } from '@/accounts/model/documents'
import { rutCheckDigit } from '@/accounts/model/rut'
import { formatDocument } from '@/accounts/users/documentMask'
import type { Country } from '@/shell/places/geography'
import { Field, Input } from '@/ui/Field'

type DocumentFieldProps = {
  countries: Pick<Country, 'id' | 'abreviatura'>[]
  country: number | string | null
  value: string
  onChange: (value: string) => void
  error?: string
}

/** The identity document of the person's country, written as it is written there. */
export function DocumentField({ countries, country, value, onChange, error }: DocumentFieldProps) {
  const type = documentTypeOf(countries, country)
  return (
    <Field label={type.label} error={error} hint={doubtAbout(type, value)}>
      <Input
        value={value}
        placeholder={type.placeholder}
        autoComplete="off"
        onChange={({ target }) => {
          // Formatting in the middle of the text would throw the cursor to its end.
          const isAtEnd = target.selectionStart === target.value.length
          onChange(isAtEnd ? formatDocument(type.mask, target.value) : target.value)
        }}
        onBlur={() => onChange(formatDocument(type.mask, value))}
      />
    </Field>
  )
}

/** A mistyped RUT shows in its last character. It may still be saved: some papers carry old errors. */
function doubtAbout({ mask }: DocumentType, value: string): string | undefined {
  const [, body, digit] = /^([\d.]{10})-([\dK])$/.exec(value) ?? []
  if (mask !== 'rut' || !body || rutCheckDigit(body.replaceAll('.', '')) === digit) return undefined
  return 'Revisa el número: el dígito verificador no corresponde.'
}
