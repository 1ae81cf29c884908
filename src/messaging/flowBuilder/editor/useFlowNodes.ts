import { useRef, useState, useSyncExternalStore } from 'react'
import { HeldState } from '@/messaging/engine/heldState'
import { followed } from '@/messaging/flowBuilder/editor/workingCopy'
import { type Exit, NO_LINKS, targetAt, withoutNode, withTarget } from '@/messaging/model/flowLinks'
import type { FlowNode, NodeConfig } from '@/messaging/model/flows'
import { untouchedHeader } from '@/shell/forms/edits'
import { useInOrder } from '@/shell/forms/useInOrder'
import { writeJson } from '@/shell/forms/write'

type Reply = { nodo: FlowNode }

/** What of a configuration its sender left alone, links that it doesn't have among it: a colleague may have drawn them. */
const leftAlone = (before: NodeConfig, sent: NodeConfig) =>
  untouchedHeader({ configuracion: { ...NO_LINKS, ...before } }, { configuracion: { ...NO_LINKS, ...sent } })

/**
 * The steps of a flow, and the writes that change them. They go out one after another, each made of the step as it is by
 * then: a link that is drawn while a panel is being saved gets lost on neither side.
 */
export function useFlowNodes(flujo: number, sent: FlowNode[]) {
  const [held] = useState(() => new HeldState<FlowNode[]>(sent))
  const nodes = useSyncExternalStore(held.subscribe, held.get)
  const inOrder = useInOrder()
  /** Stays until a step stands there: a second try after a lost answer has to be the same request. */
  const freePlace = useRef<Pick<FlowNode, 'posicion_x' | 'posicion_y'>>(undefined)

  const addressOf = (nodo: number) => route('whatsapp.flujos.nodos.update', { flujo, nodo })
  const find = (id: number) => held.get().find(node => node.id === id)
  const edit = (id: number, change: (node: FlowNode) => FlowNode) =>
    held.set(all => all.map(node => (node.id === id ? change(node) : node)))
  const lead = (id: number, exit: Exit, target: number | null) =>
    edit(id, node => ({ ...node, configuracion: withTarget(node.configuracion, exit, target) }))

  return {
    nodes,

    async create(values: Pick<FlowNode, 'tipo' | 'nombre'>): Promise<FlowNode | undefined> {
      const anywhere = () => Math.floor(Math.random() * 400)
      freePlace.current ??= { posicion_x: anywhere(), posicion_y: anywhere() }
      const body = { ...values, configuracion: {}, ...freePlace.current }
      const outcome = await writeJson<Reply>('POST', route('whatsapp.flujos.nodos.store', flujo), body, {
        failed: 'No se pudo crear el nodo',
      })
      if (outcome.kind !== 'recorded') return
      freePlace.current = undefined
      const { nodo } = outcome.data
      held.set(all => [...all, nodo])
      return nodo
    },

    /** Gives whether it is stored. `base`: the configuration that was edited. */
    async save(node: FlowNode, base: NodeConfig): Promise<boolean> {
      const { id, nombre, tipo, configuracion } = node
      const body = { nombre, tipo, configuracion }
      const outcome = await inOrder(() =>
        writeJson<Reply>('PUT', addressOf(id), body, {
          failed: 'No se pudo guardar el nodo',
          // Another type has nothing in common with the old configuration.
          headers: find(id)?.tipo === tipo ? leftAlone(base, configuracion) : {},
        }),
      )
      if (outcome.kind !== 'recorded') return false
      const { nodo } = outcome.data
      edit(id, now => ({
        ...now,
        nombre: nodo.nombre,
        tipo: nodo.tipo,
        // Links that were drawn since wait for their own turn.
        configuracion: followed(nodo.configuracion, base, now.configuracion),
      }))
      return true
    },

    /** Leads an exit to another step, or nowhere. What the server doesn't take is taken back. */
    async link(id: number, exit: Exit, target: number | null): Promise<void> {
      const before = targetAt(find(id)?.configuracion ?? {}, exit)
      if (before === target) return
      lead(id, exit, target)
      const outcome = await inOrder(async () => {
        const configuracion = find(id)?.configuracion
        if (!configuracion) return
        return writeJson(
          'PUT',
          addressOf(id),
          { configuracion },
          {
            failed: 'No se pudo guardar la conexión',
            headers: leftAlone({ ...configuracion, [exit.key]: 'otro' }, configuracion),
          },
        )
      })
      if (!outcome || outcome.kind === 'recorded') return
      if (targetAt(find(id)?.configuracion ?? {}, exit) === target) lead(id, exit, before)
    },

    async remove(id: number): Promise<boolean> {
      const outcome = await inOrder(() =>
        writeJson('DELETE', route('whatsapp.flujos.nodos.destroy', { flujo, nodo: id }), undefined, {
          failed: 'No se pudo eliminar el nodo',
        }),
      )
      if (outcome.kind !== 'recorded') return false
      held.set(all =>
        all
          .filter(node => node.id !== id)
          .map(node => {
            const configuracion = withoutNode(node.configuracion, id)
            return configuracion === node.configuracion ? node : { ...node, configuracion }
          }),
      )
      return true
    },

    async move(id: number, posicion_x: number, posicion_y: number): Promise<void> {
      const place = { posicion_x, posicion_y }
      edit(id, node => ({ ...node, ...place }))
      await inOrder(() =>
        writeJson('PUT', addressOf(id), place, { failed: 'No se pudo guardar el lugar del nodo' }),
      )
    },
  }
}
