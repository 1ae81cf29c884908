import { isDeepStrictEqual } from 'node:util'
import { fullName } from '@/lib/people'
import { isSecretName } from '@/offline/queue/sensitive'
import { nowIso } from '../clock'
import { runningVisit } from '../context'
import type { Fields } from '../fields'
import { type FieldErrors, refused } from '../refusals'

/** `before`: the value that it took the place of. */
type Change = { path: readonly string[]; before: unknown; at: string; session?: string; who: string }

/** Who changed what last, by its name. It serves forms that are open now, so it needn't outlive a restart. */
const lastChanges = new WeakMap<object, ReadonlyMap<string, Change>>()

export function noteChanges(before: object, after: object): void {
  const { session, user } = runningVisit() ?? {}
  const [former, latest] = [before, after].map(record => (record as { updated_at?: string }).updated_at)
  // A form may know the record by the time that it names itself.
  const at = latest && latest !== former ? latest : nowIso()
  const change = { at, session: session?.id, who: nameOf(user) }
  const known = new Map(lastChanges.get(before))
  for (const path of changedPlaces(before as Fields, after as Fields))
    known.set(path.join('.'), { path, before: partOf(before, path), ...change })
  lastChanges.set(after, known)
}

/** The parts of a record within one stand for themselves, as in `X-Untouched-Fields`. */
function changedPlaces(before: Fields, after: Fields): string[][] {
  return Object.keys({ ...before, ...after }).flatMap(name => {
    const [former, value] = [before[name], after[name]]
    // Most fields are texts and numbers that stayed.
    if (value === former) return []
    const inner = former ?? {}
    if (isParted(inner) && isParted(value)) return changedPlaces(inner, value).map(path => [name, ...path])
    return isSame(value, former) ? [] : [[name]]
  })
}

const isParted = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const nameOf = (person: unknown) => fullName(person as { nombre?: string }) || 'otra persona'

type Demands = (name: string) => { upload?: boolean; required?: boolean }

/**
 * What an edit sends, with the record's present values in the fields that its sender left as they were: `telefono`,
 * `campos_custom.3`, `ajustes.correo.firma`. An uploaded file stays when nothing is sent.
 */
export function refreshed(sent: Fields, record: object, demandsOn: Demands): Fields {
  const names = runningVisit()?.headers.get('X-Untouched-Fields')
  if (!names) return sent
  let input = sent
  for (const name of names.split(',').map(decodeURIComponent)) {
    const path = name.split('.')
    const { upload, required } = demandsOn(name)
    const present = partOf(record, path)
    // The form began with a value of its own where the record has none.
    const isMissing = present === undefined || (required && (present === null || present === ''))
    if (upload) input = withValue(input, path, undefined)
    else if (!isMissing) input = withValue(input, path, present)
  }
  return input
}

const partOf = (record: object, path: readonly string[]) =>
  path.reduce<unknown>((holder, part) => (holder as Fields | null | undefined)?.[part], record)

/** A copy with another value at one place, or with none there. */
function withValue(fields: Fields, [name, ...rest]: string[], value: unknown): Fields {
  const { [name!]: present, ...others } = fields
  const next = rest.length ? withValue((present ?? {}) as Fields, rest, value) : value
  return next === undefined ? others : { ...others, [name!]: next }
}

/** What others have changed since the sender's page was made. */
function newsOf(record: object): Change[] {
  const visit = runningVisit()
  const made = visit?.headers.get('X-Page-Made-At')
  if (!visit || !made) return []
  const isNews = ({ at, session }: Change) => at > made && session !== visit.session.id
  return [...(lastChanges.get(record)?.values() ?? [])].filter(isNews)
}

/**
 * For whatever is applied, approved, started, paid or sent as it stands: whoever presses means what they have read. The
 * client says when its page was made, or more exactly in `visto` which version it shows.
 */
export function requireRead(record: { updated_at?: string }): void {
  const { visto } = runningVisit()?.input ?? {}
  if (visto ? visto === record.updated_at : !newsOf(record).length) return
  throw refused('Alguien lo cambió mientras lo revisabas: mira cómo quedó y vuelve a intentarlo.')
}

/**
 * Texts at the fields that somebody else changed since the sender's page was made, and to something else. `shown` makes of
 * a record what its form received.
 */
export function changedMeanwhile(
  record: object,
  values: Fields,
  shown = (record: object): object => record,
): FieldErrors {
  const news = newsOf(record)
  if (!news.length) return {}
  const former = news.reduce((held, { path, before }) => withValue(held, [...path], before), record as Fields)
  const now = shown(record)
  const complaints: FieldErrors = {}
  for (const path of changedPlaces(shown(former) as Fields, now as Fields)) {
    const field = path.join('.')
    const [sent, present] = [partOf(values, path), partOf(now, path)]
    if (sent === undefined || isSame(sent, present)) continue
    const { who } = news.find(({ path }) => path.join('.') === field) ?? news.at(-1)!
    const isTold = typeof present === 'string' && present.length <= 80 && !isSecretName(field)
    const to = isTold ? ` a «${present}»` : ''
    complaints[field] = Array.isArray(present)
      ? `Mientras editabas, ${who} cambió esta lista. Revísala y envíala de nuevo.`
      : `Mientras editabas, ${who} lo cambió${to}. Si lo envías de nuevo, queda lo tuyo.`
  }
  // Not every field has a place for its text.
  if (Object.keys(complaints).length)
    complaints.cambios_ajenos =
      'Alguien cambió este registro mientras lo editabas. Revísalo y envíalo de nuevo.'
  return complaints
}

/** Forms have '' for nothing. */
const plain = (value: unknown) => (value === '' ? null : (value ?? null))
const isSame = (one: unknown, other: unknown) => isDeepStrictEqual(plain(one), plain(other))
