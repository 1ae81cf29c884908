/*
 * Lists a project's whiteboards in the form its page shows, latest change first.
 */
import { whiteboards } from '../records'
import { shownWhiteboard } from '../whiteboards/shown'

export const whiteboardsShare = ({ id }: { id: number }) =>
  whiteboards
    .where({ proyecto_id: id })
    .toSorted((one, other) => other.updated_at.localeCompare(one.updated_at))
    .map(shownWhiteboard)
