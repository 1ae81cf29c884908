/*
 * Fills the store with two example whiteboards and a simple drawing for each. The boards are
 * created first, because a drawing is stored under the id of its board. The drawings are built
 * from lists of names, each giving a rectangle and a text element 120 units below the one before:
 * the third box starts at y 240 and its text at 266.
 */
import type { DrawnElement } from '@/projects/model/whiteboards'
import { drawings, whiteboards } from '../records'

const COORDINATOR = 3
const PILAR = 84

/**
 * The fields that rectangles and texts have in common. It is spread first in each element, so the
 * element's own values win.
 */
const LOOK = {
  angle: 0,
  strokeColor: '#1e1e1e',
  fillStyle: 'solid',
  strokeWidth: 2,
  strokeStyle: 'solid',
  roughness: 1,
  opacity: 100,
  groupIds: [],
  isDeleted: false,
  seed: 7,
  version: 1,
  versionNonce: 1,
}

/** Boxes with their names, one below the other. */
const boxes = (names: string[]): DrawnElement[] =>
  names.flatMap((text, place) => [
    {
      ...LOOK,
      id: `caja-${place}`,
      type: 'rectangle',
      x: 0,
      y: place * 120,
      width: 260,
      height: 80,
      backgroundColor: ['#a5d8ff', '#b2f2bb', '#ffec99'][place % 3],
    },
    {
      ...LOOK,
      id: `texto-${place}`,
      type: 'text',
      x: 20,
      y: place * 120 + 26,
      width: 220,
      height: 25,
      backgroundColor: 'transparent',
      text,
      originalText: text,
      fontSize: 20,
      fontFamily: 5,
      textAlign: 'left',
      verticalAlign: 'top',
      lineHeight: 1.25,
    },
  ])

export default function demo() {
  // The order matters: the boards are taken apart by position below, and the whiteboard tests
  // expect the signal board to have id 1.
  const [network, ideas] = [
    {
      nombre: 'Recorrido de la señal',
      descripcion: 'Del subterráneo a las habitaciones',
      color: '#3B82F6',
      proyecto_id: 1,
      creador_id: COORDINATOR,
      invitados_ids: [4],
    },
    { nombre: 'Ideas para 2026', color: '#F59E0B', proyecto_id: null, creador_id: PILAR, invitados_ids: [] },
  ].map(board => whiteboards.create({ ...board, estado: 'activo', es_plantilla: false }))
  drawings.create({
    id: network!.id,
    elementos: boxes(['Enlace de fibra', 'Gabinete piso 4', 'Pasillos']),
    archivos: {},
  })
  drawings.create({
    id: ideas!.id,
    elementos: boxes(['Más visitas de noche', 'Un solo número']),
    archivos: {},
  })
}
