import { fullName } from '@/lib/people'

type Names = { nombre: string; apellido: string }

/**
 * The two names of a record, from a form with one field for both. Where that still says what it said, they stay:
 * nothing tells that "María José Pérez" has two first names.
 */
export function namesIn(text: string, person?: { nombre: string; apellido?: string | null }): Names {
  if (person && text.trim() === fullName(person))
    return { nombre: person.nombre, apellido: person.apellido ?? '' }
  const [nombre = '', ...rest] = text.trim().split(/\s+/)
  return { nombre, apellido: rest.join(' ') }
}
