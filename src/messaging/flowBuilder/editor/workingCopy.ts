import { isRoutingKey, redirected, rowsOf } from '@/messaging/model/flowLinks'
import { type FlowNode, headersOf, type NodeConfig } from '@/messaging/model/flows'
import { keptInput } from '@/offline/typed/keptInput'
import { isRecord, isSame } from '@/shell/forms/edits'

export type NodeFields = Pick<FlowNode, 'nombre' | 'tipo' | 'configuracion'>

/** What somebody changed in a step and hasn't saved. */
export type WorkingCopy = NodeFields & {
  /** What they changed. */
  base: NodeFields
  /** The configuration as they write it, for types that have no panel: it may be half an object. */
  json?: string
  /** Somebody else has changed the same since. */
  isDisputed?: boolean
}

/** Keys of other systems don't outlive the page. */
const lasting = (copy: WorkingCopy | null) =>
  copy && {
    ...copy,
    configuracion: copy.configuracion.cabeceras
      ? {
          ...copy.configuracion,
          cabeceras: headersOf(copy.configuracion).map(header => ({ ...header, valor: '' })),
        }
      : copy.configuracion,
  }

/** By the id of their step. */
export const workingCopies = keptInput<WorkingCopy | null>('nodo del flujo', null, { lasting })

/** The object that a text stands for. */
export function readConfig(text: string): NodeConfig | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return isRecord(value) ? value : undefined
  } catch {
    return undefined
  }
}

export const isHalfWritten = ({ json }: WorkingCopy): boolean => json !== undefined && !readConfig(json)

type Followed = { config: NodeConfig; isDisputed: boolean }

/**
 * A configuration somebody is editing, after the stored one has changed from `base` to `present`: links that were drawn
 * or removed on the canvas meanwhile stand in it, and what they left alone follows.
 */
export function followed(mine: NodeConfig, base: NodeConfig, present: NodeConfig): Followed {
  if (base === present) return { config: mine, isDisputed: false }
  const config = { ...mine }
  let isDisputed = false
  for (const name of Object.keys({ ...base, ...present })) {
    const [was, is] = [base[name], present[name]]
    if (isSame(was, is)) continue
    if (isSame(mine[name], was) || isRoutingKey(name)) config[name] = is
    else if (name === 'ramas' || name === 'cases') {
      config[name] = withTargetsOf(mine[name], was, is)
      isDisputed ||= !isSame(wordsOf(was), wordsOf(is))
    } else isDisputed ||= !isSame(mine[name], is)
  }
  return { config, isDisputed }
}

/** The rows as they were edited, with the targets that changed elsewhere. */
function withTargetsOf(mine: unknown, was: unknown, is: unknown) {
  const [before, now] = [rowsOf(was), rowsOf(is)]
  return rowsOf(mine).map((row, at) => {
    const [from, to] = [before[at]?.nodo_destino_id, now[at]?.nodo_destino_id]
    return from !== to && row.nodo_destino_id === from ? { ...row, nodo_destino_id: to ?? null } : row
  })
}

const wordsOf = (rows: unknown) => rowsOf(rows).map(row => ({ ...row, nodo_destino_id: null }))

const linksIn = (config: NodeConfig): NodeConfig =>
  Object.fromEntries(Object.entries(config).filter(([name]) => isRoutingKey(name)))

/** The step as its panel shows it. Exits to steps that are gone lead nowhere. */
export function presentCopy(
  node: FlowNode,
  copy: WorkingCopy | null,
  others: readonly { id: number }[],
): WorkingCopy {
  const { nombre = '', tipo, configuracion } = node
  const base = { nombre, tipo: tipo || 'mensaje_simple', configuracion: configuracion ?? {} }
  if (!copy) return { ...base, base }
  const ids = new Set(others.map(({ id }) => id))
  // Settings of another type have nothing in common with these but the links.
  const isRetyped = copy.base.tipo !== base.tipo
  const [was, is] = [copy.base.configuracion, base.configuracion]
  // By both, to something else.
  const isRenamed = new Set([copy.base.nombre, base.nombre, copy.nombre]).size === 3
  const { config, isDisputed } =
    isRetyped || copy.tipo !== base.tipo
      ? followed(copy.configuracion, linksIn(was), linksIn(is))
      : followed(copy.configuracion, was, is)
  return {
    ...copy,
    nombre: copy.nombre === copy.base.nombre ? base.nombre : copy.nombre,
    configuracion: redirected(config, target => (ids.has(target) ? target : null)),
    isDisputed: copy.isDisputed || isDisputed || isRetyped || isRenamed,
    base,
  }
}

export function isUnsaved(node: FlowNode, copy = workingCopies.read(String(node.id))): boolean {
  if (!copy) return false
  const { base } = copy
  return (
    isHalfWritten(copy) ||
    copy.nombre !== base.nombre ||
    copy.tipo !== base.tipo ||
    !isSame(copy.configuracion, base.configuracion)
  )
}

export const discardCopy = (id: number): void => workingCopies.change(String(id), null)
