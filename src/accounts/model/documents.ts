/**
 * Finds which identity document to ask for once a country is chosen. The country's id leads to its
 * entry in the given list, that entry's code leads to the table, and whatever fails on the way
 * ends at `DEFAULT`, so callers get a usable label, placeholder and mask in every case.
 */
export type DocumentType = { label: string; placeholder: string; mask: string }

/** The identity document that each country asks for, by its two-letter code. */
export const DOCUMENT_TYPES_BY_COUNTRY: Record<string, DocumentType> & { DEFAULT: DocumentType } = {
  CL: { label: 'RUT', placeholder: 'Ej: 12.345.678-9', mask: 'rut' },
  AR: { label: 'DNI', placeholder: 'Ej: 12.345.678', mask: 'dni-ar' },
  PE: { label: 'DNI', placeholder: 'Ej: 12345678', mask: 'dni-pe' },
  CO: { label: 'Cédula', placeholder: 'Ej: 1.234.567.890', mask: 'cedula-co' },
  MX: { label: 'CURP', placeholder: 'Ej: XXXX000000XXXXXX00', mask: 'curp' },
  BR: { label: 'CPF', placeholder: 'Ej: 123.456.789-00', mask: 'cpf' },
  EC: { label: 'Cédula', placeholder: 'Ej: 1234567890', mask: 'cedula-ec' },
  VE: { label: 'Cédula', placeholder: 'Ej: V-12.345.678', mask: 'cedula-ve' },
  UY: { label: 'Cédula', placeholder: 'Ej: 1.234.567-8', mask: 'cedula-uy' },
  PY: { label: 'Cédula', placeholder: 'Ej: 1.234.567', mask: 'cedula-py' },
  BO: { label: 'Carnet', placeholder: 'Ej: 1234567', mask: 'carnet-bo' },
  DEFAULT: { label: 'Documento de Identidad', placeholder: 'Número de documento', mask: 'default' },
}

type CountryChoice = { id: number; abreviatura?: string | null }

/** The document of a chosen country; forms hold its id as a text or a number. */
export function documentTypeOf(
  countries: readonly CountryChoice[],
  country: number | string | null | undefined,
): DocumentType {
  // `Number` lets the text "3" from a form match the id 3. An undefined country becomes NaN, which
  // equals no id.
  const code = countries.find(({ id }) => id === Number(country))?.abreviatura ?? ''
  // The own-key check keeps inherited names such as `constructor` from passing for a code. Case
  // counts: `CL` gives the RUT, `cl` the default.
  const known = Object.hasOwn(DOCUMENT_TYPES_BY_COUNTRY, code) ? DOCUMENT_TYPES_BY_COUNTRY[code] : undefined
  return known ?? DOCUMENT_TYPES_BY_COUNTRY.DEFAULT
}
