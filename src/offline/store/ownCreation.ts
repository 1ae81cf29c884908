import { SYNC_STATUS } from './constants'
import { alike } from './sameness'
import { decodeRow, type Row, recordOnly } from './values'

/** Records made here whose creation got no answer: nobody knows whether the server has them. */
export const UNANSWERED = `"_sync_status" = '${SYNC_STATUS.PENDING}' AND "_unconfirmed" IS NOT NULL
  AND ("id" IS NULL OR "id" < 0)`

/** So wrong a device's clock may be. */
const LEEWAY_MS = 3_600_000

/**
 * The local key of the unanswered creation that a row of the server is, one that is new here and says what was sent.
 * It takes that row's id and is sent once more under its own key, which settles the matter. `isPart`: the row may lack
 * fields, as on a page. Of two creations that say the same only the server's answer can tell.
 */
export function ownCreation(row: Row, unanswered: Row[], { isPart = false } = {}): string | undefined {
  const [creation, another] = unanswered.filter(
    creation => isNoOlder(row, creation) && saysWhatWasSent(row, creation, isPart),
  )
  return another ? undefined : (creation?._offline_id as string | undefined)
}

const isNoOlder = ({ created_at }: Row, { _created_at_local }: Row) =>
  !(Date.parse(String(created_at)) < Date.parse(String(_created_at_local)) - LEEWAY_MS)

/** What was left empty the server may have filled in. */
function saysWhatWasSent(row: Row, { _unconfirmed }: Row, isPart: boolean): boolean {
  const { body } = decodeRow({ _unconfirmed })._unconfirmed as { body: Row }
  const said = Object.entries(recordOnly(body)).filter(([, value]) => !alike(value, null))
  const shown = said.filter(([name]) => name in row)
  if (shown.length === 0 || (isPart && shown.length < said.length)) return false
  return shown.every(([name, value]) => alike(row[name], value))
}
