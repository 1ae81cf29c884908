/*
 * Reads the links stored in the configurations of a flow's steps and turns them into edges for the
 * React Flow canvas. A first pass over the steps drops links that can't be drawn, gives the others
 * their colour, text and id, and gathers them by the pair of steps they join. A second pass
 * spreads the arrows of each pair, which has to wait until the number in the pair is known.
 * Nothing is kept between calls: the result follows from the list of steps alone.
 */
import { type Edge, MarkerType } from '@xyflow/react'
import { wayBeside } from '@/messaging/flowBuilder/editor/wayBeside'
import {
  buttonsOf,
  type ConnectionKind,
  type Exit,
  type FlowLink,
  linksOf,
  rowsOf,
} from '@/messaging/model/flowLinks'
import type { FlowNode, NodeConfig } from '@/messaging/model/flows'

type ArrowData = {
  tipo: ConnectionKind
  /** A button, or an answer of a condition. */
  etiqueta: string | null
  /**
   * The id of the step the link leaves, as a number; the edge's own `source` is the same id as a
   * string.
   */
  node: number
  link: FlowLink
  /** How far beside the straight way it runs, where two steps have several links. */
  shift: number
  /** Where it runs up or down, if other steps are in its way. */
  beside?: number
}
export type Arrow = Edge<ArrowData, 'link'>

/**
 * Looked up by label first and by kind second, so an answer `falso` is red although its kind is
 * `siguiente`.
 */
const COLORS: Partial<Record<string, string>> = {
  verdadero: '#22c55e',
  falso: '#ef4444',
  siguiente: '#10b981',
  accion: '#f59e0b',
  timeout: '#ef4444',
}
const LABELS: Partial<Record<string, string>> = {
  verdadero: '✅ Verdadero',
  falso: '❌ Falso',
  siguiente: '→',
  accion: '⚡',
  timeout: '⏱️',
}
const GAP = 110

/**
 * `label` picks colour and text and is stored as `etiqueta`; `place` only goes into the id, and
 * `text` is only shown.
 */
type Look = { kind: ConnectionKind; label?: string; place?: string; text?: string }

function lookOf(exit: Exit, config: NodeConfig): Look {
  if (exit.key === 'rutas') return { kind: exit.tipo, label: exit.valor }
  if ('at' in exit) {
    // A row that can't be found counts as an empty one. Without words of its own it is named by
    // its position from one: `at` 0 shows "1".
    const { etiqueta, valor } = rowsOf(config[exit.key])[exit.at] ?? {}
    return {
      kind: 'siguiente',
      place: `${exit.key}-${exit.at}`,
      text: String(etiqueta || valor || exit.at + 1),
    }
  }
  switch (exit.key) {
    case 'nodo_si_verdadero':
      return { kind: 'siguiente', label: 'verdadero' }
    case 'nodo_si_falso':
      return { kind: 'siguiente', label: 'falso' }
    case 'nodo_default':
      return { kind: 'siguiente', place: 'default', text: 'Default' }
    case 'nodo_destino_id':
      return { kind: 'siguiente', place: 'destino', text: '↪️' }
    default:
      // The kind is what remains of the key: `siguiente_nodo_id` gives `siguiente`.
      return { kind: exit.key.replace('_nodo_id', '') as ConnectionKind }
  }
}

/** A button that is gone leads nowhere. */
const canBeTaken = ({ exit }: FlowLink, config: NodeConfig) =>
  exit.key !== 'rutas' ||
  buttonsOf(config).some(({ valor, texto }) => exit.valor === valor || exit.valor === texto)

/** The arrows of a flow. They stand nowhere else than in the configurations that they are read from. */
export function arrowsOf(nodes: readonly FlowNode[]): Arrow[] {
  const names = new Map(nodes.map(({ id, nombre }) => [id, nombre]))
  const between = new Map<string, Arrow[]>()
  for (const { id, configuracion } of nodes)
    for (const link of linksOf(configuracion)) {
      // The second pass looks up both ends without a check, so a link to a step outside the list
      // must be dropped here.
      if (!names.has(link.target) || !canBeTaken(link, configuracion)) continue
      // The direction counts: links from 3 to 8 and from 8 to 3 are two groups.
      const way = `${id}-${link.target}`
      const plain = arrowOf(id, link, lookOf(link.exit, configuracion))
      const arrow = {
        ...plain,
        ariaLabel: `Conexión ${plain.label} de ${names.get(id)} a ${names.get(link.target)}`,
      }
      const others = between.get(way)
      if (others) others.push(arrow)
      else between.set(way, [arrow])
    }
  const places = new Map(nodes.map(node => [String(node.id), node]))
  return [...between.values()].flatMap(twins => {
    const [from, to] = [places.get(twins[0]!.source)!, places.get(twins[0]!.target)!]
    // The limit counts joined pairs, not arrows: 150 pairs are still measured, 151 aren't. Twins
    // share one detour, since it depends on their two steps alone.
    const beside = between.size > MOST_LED ? undefined : wayBeside(from, to, nodes)
    // Centred on the straight way: one arrow gets 0, two get -55 and 55, three get -110, 0 and
    // 110.
    return twins.map((arrow, at) => ({
      ...arrow,
      data: { ...arrow.data!, beside, shift: (at - (twins.length - 1) / 2) * GAP },
    }))
  })
}

/** In larger flows nobody follows single lines, and each would be measured against all steps. */
const MOST_LED = 150

function arrowOf(node: number, link: FlowLink, { kind, label, place, text }: Look): Arrow {
  const color = COLORS[label ?? ''] ?? COLORS[kind] ?? '#10b981'
  // Label or place keeps the ids of twins apart: rows 0 and 1 of `ramas`, both leading from 3 to
  // 8, end in `ramas-0` and `ramas-1`. Parts that are undefined are left out.
  return {
    id: ['edge', node, link.target, kind, label ?? place].filter(part => part !== undefined).join('-'),
    type: 'link',
    source: String(node),
    target: String(link.target),
    sourceHandle: `${node}-source`,
    targetHandle: `${link.target}-target`,
    label: text ?? LABELS[label ?? ''] ?? LABELS[kind],
    animated: true,
    style: { stroke: color, strokeWidth: 2 },
    markerEnd: { type: MarkerType.ArrowClosed, color },
    data: { tipo: kind, etiqueta: label ?? null, node, link, shift: 0 },
  }
}
