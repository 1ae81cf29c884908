/** The call centre's own terms, as its people would say them: each stands beside its term. */
const WORDS: Record<string, string> = {
  online: 'Disponible',
  busy: 'Ocupado',
  paused: 'En pausa',
  ringing: 'Le está sonando',
  ANSWERED: 'Contestada',
  'NO ANSWER': 'Sin respuesta',
  BUSY: 'Ocupado',
  FAILED: 'Fallida',
  ringall: 'Suena en todos a la vez',
  rrmemory: 'Por turnos, después del último que atendió',
  leastrecent: 'A quien lleva más tiempo sin llamadas',
  fewestcalls: 'A quien ha atendido menos llamadas',
  random: 'Al azar',
}

/**
 * Case matters, as `busy` and `BUSY` are separate entries; a term that isn't in the table gives
 * undefined.
 */
export const inWords = (term: string | null | undefined) => WORDS[term ?? '']

const DAYS: Record<string, string> = {
  mon: 'lunes',
  tue: 'martes',
  wed: 'miércoles',
  thu: 'jueves',
  fri: 'viernes',
  sat: 'sábado',
  sun: 'domingo',
}
const MONTHS: Record<string, string> = {
  jan: 'enero',
  feb: 'febrero',
  mar: 'marzo',
  apr: 'abril',
  may: 'mayo',
  jun: 'junio',
  jul: 'julio',
  aug: 'agosto',
  sep: 'septiembre',
  oct: 'octubre',
  nov: 'noviembre',
  dec: 'diciembre',
}

/**
 * Serves ranges and single values alike: 'mon-fri' with `DAYS` gives "lunes a viernes", and 'sat'
 * just "sábado". An end without a name stays as written, which is how times and day numbers pass
 * through.
 */
const span = (text: string, names: Record<string, string> = {}) =>
  text
    .split('-')
    .map(end => names[end] ?? end)
    .join(' a ')

/** "09:00-18:30,mon-fri,*,*" is "lunes a viernes, 09:00 a 18:30": its times, weekdays, days and months. */
export function intervalInWords(interval: string | null | undefined): string | undefined {
  const parts = interval?.split(',').map(part => part.trim())
  // Null and free text such as 'Horario propio' both end here, as neither has four parts.
  if (parts?.length !== 4) return undefined
  const [times, weekdays, days, months] = parts as [string, string, string, string]
  const isSet = (part: string) => part !== '*'
  // '18-19' and 'sep' join as "18 a 19 de septiembre"; with one of them unset the other stands
  // without "de".
  const date = [isSet(days) && span(days), isSet(months) && span(months, MONTHS)].filter(Boolean).join(' de ')
  // Weekdays are said before times, though the definition has them the other way round. Unset
  // parts drop out below, and if nothing is left the interval has no limits.
  const said = [isSet(weekdays) && span(weekdays, DAYS), date, isSet(times) && span(times)]
  return said.filter(Boolean).join(', ') || 'Siempre'
}
