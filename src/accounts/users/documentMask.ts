type Mask = (typed: string) => string

const digitsOf = (text: string, most: number) => text.replace(/\D/g, '').slice(0, most)
const inThousands = (digits: string) => digits.replace(/\B(?=(\d{3})+$)/g, '.')

const plain =
  (most: number): Mask =>
  typed =>
    digitsOf(typed, most)
const grouped =
  (most: number): Mask =>
  typed =>
    inThousands(digitsOf(typed, most))

/** The last character proves the others and stands apart: 12.345.678-5. */
const withCheckDigit =
  (most: number, allowed = /\d/g): Mask =>
  typed => {
    const kept = (typed.toUpperCase().match(allowed) ?? []).join('').slice(0, most)
    if (kept.length < 2) return kept
    return `${inThousands(kept.slice(0, -1).replace(/\D/g, ''))}-${kept.at(-1)}`
  }

const MASKS: Record<string, Mask> = {
  rut: withCheckDigit(9, /[\dK]/g),
  'dni-ar': grouped(8),
  'dni-pe': plain(8),
  'cedula-co': grouped(10),
  curp: typed =>
    typed
      .toUpperCase()
      .replace(/[^A-Z\d]/g, '')
      .slice(0, 18),
  cpf: typed =>
    digitsOf(typed, 11)
      .replace(/^(\d{3})(\d)/, '$1.$2')
      .replace(/^(\d{3}\.\d{3})(\d)/, '$1.$2')
      .replace(/^(\d{3}\.\d{3}\.\d{3})(\d)/, '$1-$2'),
  'cedula-ec': plain(10),
  // Foreigners' cards begin with an E.
  'cedula-ve': typed => {
    const digits = inThousands(digitsOf(typed, 9))
    const letter = /^\s*e/i.test(typed) ? 'E' : 'V'
    return digits ? `${letter}-${digits}` : (typed.toUpperCase().match(/^\s*([VE])/)?.[1] ?? '')
  },
  'cedula-uy': withCheckDigit(8),
  'cedula-py': grouped(8),
  'carnet-bo': plain(10),
}

/** A document's number as its country writes it, while it is being typed. Unknown documents stay as they come. */
export const formatDocument = (mask: string, typed: string): string => MASKS[mask]?.(typed) ?? typed
