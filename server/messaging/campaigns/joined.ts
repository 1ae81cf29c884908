import { events, type StoredRecipient, sends } from './records'

/** Of one person's two states, the one that says more. */
const STATES = ['desuscrito', 'completado', 'en_progreso', 'pendiente', 'excluido']

/**
 * Two records of one person were in the same campaign and are one now. What either of them got isn't sent again, whoever
 * asked for no more messages gets none, and the links in both their mails go on working.
 */
export function joinRecipients(stays: StoredRecipient, goes: StoredRecipient): Partial<StoredRecipient> {
  for (const rows of [sends, events])
    for (const { id } of rows.where({ destinatario_id: goes.id } as never))
      rows.update(id, { destinatario_id: stays.id })
  const said = [stays, goes].toSorted((a, b) => STATES.indexOf(a.estado) - STATES.indexOf(b.estado))
  const times = [stays, goes].flatMap(({ ultimo_envio_at }) => ultimo_envio_at ?? [])
  return {
    estado: said[0]!.estado,
    motivo: said[0]!.motivo ?? null,
    pasos_hechos: [...new Set([...stays.pasos_hechos, ...goes.pasos_hechos])],
    ultimo_envio_at: times.sort().at(-1) ?? null,
    bajas_previas: [...(stays.bajas_previas ?? []), goes.baja, ...(goes.bajas_previas ?? [])],
  }
}
