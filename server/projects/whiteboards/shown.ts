/*
 * Turns a stored whiteboard into what pages receive: the picture's path becomes an address, and
 * the guest list only its length.
 */
import type { Whiteboard, WhiteboardRecord } from '@/projects/model/whiteboards'
import type { Saved } from '../../core/records'
import { personOf } from '../../core/staff'
import { projects } from '../records'

export function shownWhiteboard({
  miniatura,
  miniatura_at: _,
  invitados_ids,
  ...board
}: Saved<Whiteboard>): Saved<WhiteboardRecord> {
  const project = projects.find(board.proyecto_id)
  // The file name ends the stored path, so 'pizarrones/a.png' gives the version 'a.png'.
  const version = miniatura?.split('/').at(-1)
  return {
    ...board,
    proyecto: project ? { codigo: project.codigo } : null,
    // Another picture is another address: browsers keep the old one otherwise.
    thumbnail: miniatura ? `/proyectos/pizarron/${board.id}/miniatura?v=${version}` : null,
    creador: personOf(board.creador_id),
    usuarios_invitados_count: invitados_ids.length,
  }
}
