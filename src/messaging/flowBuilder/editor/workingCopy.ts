import { isRoutingKey, redirected, rowsOf } from '@/messaging/model/flowLinks'
import { type FlowNode, headersOf, type NodeConfig } from '@/messaging/model/flows'
import { keptInput } from '@/offline/typed/keptInput'
import { isSame } from '@/shell/forms/edits'

/** What somebody changed in a step and hasn't saved. `base`: the configuration that they changed. */
export type WorkingCopy = Pick<FlowNode, 'nombre' | 'tipo' | 'configuracion'> & { base: NodeConfig }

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
export const workingCopies = keptInput<WorkingCopy | null>('nodo de flujo', null, { lasting })

/**
 * A configuration somebody is editing, after the stored one has changed from `base` to `present`: links that were drawn
 * or removed on the canvas meanwhile stand in it, and what they left alone follows.
 */
export function followed(mine: NodeConfig, base: NodeConfig, present: NodeConfig): NodeConfig {
  if (base === present) return mine
  const next = { ...mine }
  for (const name of Object.keys({ ...base, ...present })) {
    const [was, is] = [base[name], present[name]]
    if (isSame(was, is)) continue
    if (isSame(mine[name], was) || isRoutingKey(name)) next[name] = is
    else if (name === 'ramas' || name === 'cases') next[name] = withTargetsOf(mine[name], was, is)
  }
  return next
}

/** The rows as they were edited, with the targets that changed elsewhere. */
function withTargetsOf(mine: unknown, was: unknown, is: unknown) {
  const [before, now] = [rowsOf(was), rowsOf(is)]
  return rowsOf(mine).map((row, at) => {
    const [from, to] = [before[at]?.nodo_destino_id, now[at]?.nodo_destino_id]
    return from !== to && row.nodo_destino_id === from ? { ...row, nodo_destino_id: to ?? null } : row
  })
}

/** The step as its panel shows it. Exits to steps that are gone lead nowhere. */
export function presentCopy(
  node: FlowNode,
  copy: WorkingCopy | null,
  others: readonly { id: number }[],
): WorkingCopy {
  const { nombre = '', tipo, configuracion } = node
  const base = configuracion ?? {}
  if (!copy) return { nombre, tipo: tipo || 'mensaje_simple', configuracion: base, base }
  const ids = new Set(others.map(({ id }) => id))
  const config = followed(copy.configuracion, copy.base, base)
  return {
    ...copy,
    configuracion: redirected(config, target => (ids.has(target) ? target : null)),
    base,
  }
}

export function isUnsaved(node: FlowNode, copy = workingCopies.read(String(node.id))): boolean {
  if (!copy) return false
  const { nombre, tipo, configuracion, base } = copy
  return nombre !== node.nombre || tipo !== node.tipo || !isSame(configuracion, base)
}

export const discardCopy = (id: number): void => workingCopies.change(String(id), null)
