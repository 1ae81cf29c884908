export type ContactKind = 'telefono' | 'email'

/** Who was met on site, and the signatures of both sides as JPEG data URLs. */
export type Handover = {
  nombre: string
  contacto: string
  tipo: ContactKind
  firma_entrega: string | null
  firma_tecnico: string | null
}

export const nobody = (): Handover => ({
  nombre: '',
  contacto: '',
  tipo: 'telefono',
  firma_entrega: null,
  firma_tecnico: null,
})

export const contactFields = ({ contacto, tipo }: Handover): [name: string, value: string][] => [
  ['contacto_entrega', contacto],
  ['tipo_contacto', tipo],
]

/** Those that were given. */
export const signatureFields = ({ firma_entrega, firma_tecnico }: Handover) =>
  Object.entries({ firma_entrega, firma_tecnico }).flatMap(([name, image]): [string, string][] =>
    image ? [[name, image]] : [],
  )

/** As it stands in the body of a closing. */
export const handoverIn = (text: (name: string) => string): Handover => ({
  nombre: text('nombre_entrega'),
  contacto: text('contacto_entrega'),
  tipo: text('tipo_contacto') === 'email' ? 'email' : 'telefono',
  firma_entrega: text('firma_entrega') || null,
  firma_tecnico: text('firma_tecnico') || null,
})

export const digitsOf = (text: string): string => text.replace(/\D/g, '')

/** `words` for a number that is no whole one; nothing as long as nothing is typed. */
export function phoneComplaint(
  { contacto, tipo }: Pick<Handover, 'contacto' | 'tipo'>,
  words: string,
): string | undefined {
  const { length } = digitsOf(contacto)
  return tipo === 'telefono' && length > 0 && length !== 11 ? words : undefined
}

/** A Chilean mobile number as it is typed: "56 9 1234 5678". */
export function formatearTelefono(typed: string): string {
  const digits = digitsOf(typed).slice(0, 11)
  const groups = [digits.slice(0, 2), digits.slice(2, 3), digits.slice(3, 7), digits.slice(7)]
  return groups.filter(Boolean).join(' ')
}
