import { dayEntries } from './dayQueue'

const MATIAS = 5

/** What he put aside for today, of which one visit is done. */
export default function demo() {
  for (const ticket_id of [2, 5, 10]) dayEntries.create({ tecnico_id: MATIAS, ticket_id })
}
