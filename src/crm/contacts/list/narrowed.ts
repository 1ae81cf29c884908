/*
 * Filters and sorts contact rows in the browser, using the same filter values and sort order that
 * the server list holds. A row has to pass the search and each filter that is set; what is left is
 * then ordered by one key.
 */
import type { ContactRow } from '@/crm/contacts/contactRow'
import { NO_STAGE } from '@/crm/contacts/list/stageColumns'
import { plainText } from '@/lib/plainText'
import type { ServerList } from '@/shell/lists/useServerList'

/**
 * Case and accents don't count, so "Ávila" ties with "avila", and digits compare as numbers:
 * "Local 2" comes before "Local 10".
 */
const COMPARE = new Intl.Collator('es', { sensitivity: 'base', numeric: true })

/** Without a connection the filters and the order count for the rows that are there. */
export function narrowed(
  rows: ContactRow[],
  { value, sort }: Pick<ServerList, 'value' | 'sort'>,
): ContactRow[] {
  // Each word may match in a different field: "ana norte" finds Ana at a company called Norte. An
  // empty text splits into one empty word, which every row contains.
  const words = plainText(value('search')).split(/\s+/)
  // An empty value switches its filter off. The last one is compared as "1" or "0", hence the
  // detour through Number below.
  const [company, stage, main] = [value('crm_empresa_id'), value('etapa'), value('es_principal')]
  const left = rows.filter(
    row =>
      words.every(word => textOf(row).includes(word)) &&
      (!company || company === String(row.crm_empresa_id)) &&
      (!stage || stage === (row.etapa || NO_STAGE)) &&
      (!main || main === String(Number(row.es_principal))),
  )
  const key = sort.key
  if (!key) return left
  const direction = sort.direction === 'desc' ? -1 : 1
  // Sorts in place, which leaves the caller's rows alone because filter has already made a new
  // array. Ties keep the order they came in.
  return left.sort((a, b) => direction * COMPARE.compare(orderOf(a, key), orderOf(b, key)))
}

/**
 * Absent fields join as empty text, so they never put the word "null" into the search.
 */
const textOf = ({ nombre, apellido, email, telefono, whatsapp, cargo, rut, crm_empresa }: ContactRow) =>
  plainText([nombre, apellido, email, telefono, whatsapp, cargo, rut, crm_empresa?.nombre_empresa].join(' '))

/**
 * The company is an object and has to be compared by its name. Absent values become empty text and
 * come first when ascending.
 */
const orderOf = (row: ContactRow, key: string) =>
  key === 'crm_empresa' ? (row.crm_empresa?.nombre_empresa ?? '') : String(row[key as keyof ContactRow] ?? '')
