/**
 * Works out what has to change in one clinical record so that it takes in a second one. The result
 * holds just the fields that change, and neither input is modified. One pass over the second
 * record fills gaps and joins lists and texts; facts that disagree are gathered on the way and
 * written as one sentence at the end of antecedentes_personales.
 */
type Fields = Record<string, unknown>

const TEXTS = ['antecedentes_personales', 'antecedentes_familiares']
const FACTS: Record<string, string> = {
  tipo_sangre: 'tipo de sangre',
  sexo_biologico: 'sexo biológico',
  peso_kg: 'peso en kg',
  altura_cm: 'altura en cm',
  contacto_emergencia_nombre: 'contacto de emergencia',
  contacto_emergencia_relacion: 'relación del contacto de emergencia',
  contacto_emergencia_telefono: 'teléfono de emergencia',
}

const isEmpty = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && value.length === 0)

/**
 * One patient had two clinical records. Nothing may be lost: lists and texts come together, and a fact on which both
 * disagree is told to the doctors, who decide.
 */
export function joinHistories(kept: Fields, other: Fields): Fields {
  const joined: Fields = {}
  const doubts: string[] = []
  for (const [field, value] of Object.entries(other)) {
    const own = kept[field]
    if (['id', 'crm_contacto_id', 'created_at', 'updated_at'].includes(field) || isEmpty(value)) continue
    // A gap in the kept record is filled before anything is compared, so a missing blood type is
    // taken over without raising a doubt.
    if (isEmpty(own)) joined[field] = value
    else if (Array.isArray(own) && Array.isArray(value)) joined[field] = union(own, value)
    else if (own === value) continue
    else if (TEXTS.includes(field)) joined[field] = `${own}\n${value}`
    else if (FACTS[field]) doubts.push(`${FACTS[field]}: ${value}`)
  }
  if (doubts.length) {
    // The loop may already have joined this text, so that version goes first; starting from the
    // kept one would drop what the other record added.
    const text = joined.antecedentes_personales ?? kept.antecedentes_personales
    const told = `Al unir dos historias figuraba también ${doubts.join('; ')}.`
    joined.antecedentes_personales = isEmpty(text) ? told : `${text}\n${told}`
  }
  return joined
}

/** "Penicilina" and "penicilina" are one allergy. */
function union(own: unknown[], others: unknown[]): unknown[] {
  // Compares the second list with the first alone: entries repeated within one list stay as they
  // are.
  const known = new Set(own.map(keyOf))
  return [...own, ...others.filter(one => !known.has(keyOf(one)))]
}
const keyOf = (entry: unknown) => JSON.stringify(entry).toLowerCase()
