import { type FlowNode, type NodeConfig, START } from '@/messaging/model/flows'

/**
 * How the steps of a flow lead to each other. A link is no record of its own: it stands in the configuration of the step
 * that it leaves, under keys that only this file knows.
 */

export type ConnectionKind = 'siguiente' | 'accion' | 'timeout'

type PlainKey =
  `${ConnectionKind}_nodo_id` | 'nodo_si_verdadero' | 'nodo_si_falso' | 'nodo_default' | 'nodo_destino_id'

/** One way out of a step. */
export type Exit =
  | { key: PlainKey }
  | { key: 'rutas'; valor: string; tipo: ConnectionKind }
  | { key: 'ramas' | 'cases'; at: number }

export type FlowLink = { exit: Exit; target: number }

type Row = Record<string, unknown>

const PLAIN: readonly PlainKey[] = [
  'siguiente_nodo_id',
  'accion_nodo_id',
  'timeout_nodo_id',
  'nodo_si_verdadero',
  'nodo_si_falso',
  'nodo_default',
  'nodo_destino_id',
]
const LISTS = ['ramas', 'cases'] as const

/** A step without links, key by key: for writes that name what they leave alone. */
export const NO_LINKS: NodeConfig = Object.fromEntries([...PLAIN, 'rutas'].map(key => [key, null]))

export const isRoutingKey = (name: string): boolean =>
  name === 'rutas' || (PLAIN as readonly string[]).includes(name)

/** Whoever writes JSON by hand may leave an empty row. */
export const rowsOf = (value: unknown): Row[] =>
  Array.isArray(value) ? (value as (Row | null | undefined)[]).filter(row => row != null) : []
const idOf = (value: unknown): number | null => Number(value) || null

export function linksOf(config: NodeConfig): FlowLink[] {
  const found: [Exit, number | null][] = [
    ...PLAIN.map((key): [Exit, number | null] => [{ key }, idOf(config[key])]),
    ...rowsOf(config.rutas).map((route): [Exit, number | null] => [
      {
        key: 'rutas',
        valor: String(route.valor),
        tipo: (route.tipo_conexion as ConnectionKind) ?? 'siguiente',
      },
      idOf(route.siguiente_nodo_id),
    ]),
    ...LISTS.flatMap(key =>
      rowsOf(config[key]).map((row, at): [Exit, number | null] => [{ key, at }, idOf(row.nodo_destino_id)]),
    ),
  ]
  return found.flatMap(([exit, target]) => (target === null ? [] : { exit, target }))
}

export const targetAt = (config: NodeConfig, exit: Exit): number | null =>
  linksOf(config).find(link => isSameExit(link.exit, exit))?.target ?? null

function isSameExit(one: Exit, other: Exit): boolean {
  if (one.key === 'rutas') return other.key === 'rutas' && one.valor === other.valor
  return one.key === other.key && (!('at' in one) || !('at' in other) || one.at === other.at)
}

/** The configuration with another step behind this exit, or with none. */
export function withTarget(config: NodeConfig, exit: Exit, target: number | null): NodeConfig {
  if (exit.key === 'rutas') {
    const { valor, tipo } = exit
    const others = rowsOf(config.rutas).filter(route => String(route.valor) !== valor)
    const route = { valor, siguiente_nodo_id: target, tipo_conexion: tipo }
    return { ...config, rutas: target === null ? others : [...others, route] }
  }
  if ('at' in exit) {
    const rows = rowsOf(config[exit.key])
    return {
      ...config,
      [exit.key]: rows.map((row, at) => (at === exit.at ? { ...row, nodo_destino_id: target } : row)),
    }
  }
  return { ...config, [exit.key]: target }
}

/** Leads each link to where `next` says: to a copied step, or nowhere once its step is gone. */
export const redirected = (config: NodeConfig, next: (target: number) => number | null): NodeConfig =>
  linksOf(config).reduce((changed, { exit, target }) => {
    const now = next(target)
    return now === target ? changed : withTarget(changed, exit, now)
  }, config)

export const withoutNode = (config: NodeConfig, gone: number): NodeConfig =>
  redirected(config, target => (target === gone ? null : target))

/** Where the flow goes on from steps without a link: not to its end, but to the next one in order. */
export function nextInOrder(nodes: readonly FlowNode[]): Map<number, FlowNode> {
  const steps = nodes.filter(({ tipo }) => tipo !== START).toSorted((a, b) => a.id - b.id)
  return new Map(
    nodes.flatMap(({ id, tipo, configuracion }) => {
      const next = steps.find(step => tipo === START || step.id > id)
      return next && tipo !== 'fin' && !linksOf(configuracion).length ? [[id, next]] : []
    }),
  )
}

type ReplyButton = { valor: string; texto: string }

/** The buttons of a message. Old ones have no id and are known by their caption. */
export const buttonsOf = ({ botones }: NodeConfig): ReplyButton[] =>
  rowsOf(botones).map(({ id, texto }) => ({ valor: String(id || texto || ''), texto: String(texto ?? '') }))

/** The exit that a drawn connection takes: `label` is a button, or `verdadero` and `falso` of a condition. */
export function exitFor({ tipo }: Pick<FlowNode, 'tipo'>, kind: ConnectionKind, label: string | null): Exit {
  if (tipo === 'mensaje_interactivo_botones' && label !== null)
    return { key: 'rutas', valor: label, tipo: kind }
  if (tipo === 'condicion' && label === 'verdadero') return { key: 'nodo_si_verdadero' }
  if (tipo === 'condicion' && label === 'falso') return { key: 'nodo_si_falso' }
  return { key: `${kind}_nodo_id` }
}
