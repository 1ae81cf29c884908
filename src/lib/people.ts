type Named = { nombre?: string | null; apellido?: string | null } | null | undefined

/** First and last name, as far as they are known: missing ones leave no blanks behind. */
export const fullName = (person: Named): string =>
  [person?.nombre, person?.apellido].filter(Boolean).join(' ').trim()

/** For narrow columns: "Ana Rojas" of Ana Rojas Fuentes. Chileans have two family names. */
export const shortName = (person: Named): string =>
  fullName({ nombre: person?.nombre, apellido: person?.apellido?.trim().split(/\s+/)[0] })

/** For selects and pickers. Some servers send the whole name as `name`. */
export const peopleOptions = <Id>(
  people: readonly (NonNullable<Named> & { id: Id; name?: string | null })[],
) => people.map(person => ({ value: person.id, label: person.name || fullName(person) }))

/** "Ana", "Rojas" → "AR" */
export const initialsOf = (person: Named): string =>
  [person?.nombre, person?.apellido].map(part => part?.trim().charAt(0).toUpperCase() ?? '').join('')

/** "Carla Rojas" → "CR" */
export function initials(name: string): string {
  const words = name.trim().split(/\s+/)
  const letters = words.length > 1 ? [words[0], words.at(-1)] : [words[0]]
  return letters.map(word => word?.[0]?.toUpperCase() ?? '').join('')
}
