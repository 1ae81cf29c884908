import { router } from '@inertiajs/react'
import { useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react'
import { HeldState } from '@/messaging/engine/heldState'
import { followed, type NodeFields } from '@/messaging/flowBuilder/editor/workingCopy'
import { type Exit, NO_LINKS, targetAt, withoutNode, withTarget } from '@/messaging/model/flowLinks'
import { type FlowNode, type NodeConfig, sentConfig } from '@/messaging/model/flows'
import { digestOf } from '@/offline/connection/writeKeys'
import { PAGE_MADE_AT } from '@/offline/queue/queuedRequest'
import { isRecord, isSame, untouchedHeader } from '@/shell/forms/edits'
import { useInOrder } from '@/shell/forms/useInOrder'
import { writeJson } from '@/shell/forms/write'
import { appToast } from '@/ui/toast'

type Reply = { nodo: FlowNode }
type Sent = { nombre?: string; configuracion: NodeConfig }

/** What of a step its sender left alone, links that it doesn't have among it: a colleague may have drawn them. */
const leftAlone = ({ configuracion: before, ...rest }: Sent, { configuracion: sent, nombre }: Sent) =>
  untouchedHeader(
    { ...rest, configuracion: { ...NO_LINKS, ...before } },
    { nombre, configuracion: { ...NO_LINKS, ...sent } },
  )

/**
 * The steps of a flow, and the writes that change them. They go out one after another, each made of the step as it is by
 * then: a link that is drawn while a panel is being saved gets lost on neither side. What colleagues change comes with
 * the page's props.
 */
export function useFlowNodes(flujo: number, sent: FlowNode[]) {
  const [held] = useState(() => new HeldState<FlowNode[]>(sent.map(sound)))
  const nodes = useSyncExternalStore(held.subscribe, held.get)
  const { inOrder, refresh } = useWritesBeside(sent, () => held.set(all => renewed(all, sent)))
  const addressOf = (nodo: number) => route('whatsapp.flujos.nodos.update', { flujo, nodo })
  const find = (id: number) => held.get().find(node => node.id === id)
  const edit = (id: number, change: (node: FlowNode) => FlowNode) =>
    held.set(all => all.map(node => (node.id === id ? change(node) : node)))
  const lead = (id: number, exit: Exit, target: number | null) =>
    edit(id, node => ({ ...node, configuracion: withTarget(node.configuracion, exit, target) }))
  const place = (id: number, x: number, y: number) =>
    edit(id, node => ({ ...node, posicion_x: x, posicion_y: y }))

  const add = async (body: Omit<FlowNode, 'id'>, filling?: string): Promise<FlowNode | undefined> => {
    // By its words alone: where an unanswered try has left its step, the next one finds another free place.
    const key = filling && `${filling}_${digestOf(`${body.tipo} ${body.nombre}`)}`
    const outcome = await inOrder(() =>
      writeJson<Reply>('POST', route('whatsapp.flujos.nodos.store', flujo), body, {
        failed: 'No se pudo crear el nodo',
        headers: key ? { 'Idempotency-Key': key } : {},
        filling,
      }),
    )
    if (outcome.kind !== 'recorded') return
    const nodo = sound(outcome.data.nodo)
    held.set(all => [...all.filter(({ id }) => id !== nodo.id), nodo])
    return nodo
  }

  return {
    nodes,

    /** `filling`: of the dialog, by which a second try is known as one. */
    create: (values: Omit<FlowNode, 'id' | 'configuracion'>, filling: string) =>
      add({ ...values, configuracion: {} }, filling),

    /** A step that a colleague deleted while somebody was editing it. */
    createAgain: ({ nombre, tipo, configuracion, posicion_x, posicion_y }: FlowNode) =>
      add({ nombre, tipo, configuracion: sentConfig(configuracion), posicion_x, posicion_y }),

    /**
     * Gives whether it is stored. `base`: what was edited. Where a colleague has changed the same since, unseen by this
     * page, the server refuses the first try, and the panel says so.
     */
    async save(
      { id, nombre, tipo, configuracion }: FlowNode,
      base: NodeFields & Pick<FlowNode, 'updated_at'>,
    ): Promise<boolean> {
      const outcome = await inOrder(() =>
        writeJson<Reply>(
          'PUT',
          addressOf(id),
          { nombre, tipo, configuracion: sentConfig(configuracion) },
          {
            failed: 'No se pudo guardar el nodo',
            // Another type has nothing in common with the old configuration.
            headers: {
              ...(find(id)?.tipo === tipo && leftAlone(base, { nombre, configuracion })),
              ...(base.updated_at && { [PAGE_MADE_AT]: base.updated_at }),
            },
          },
        ),
      )
      if (outcome.kind === 'refused' && navigator.onLine) refresh()
      if (outcome.kind !== 'recorded') return false
      const nodo = sound(outcome.data.nodo)
      edit(id, now => ({
        ...now,
        updated_at: nodo.updated_at,
        nombre: nodo.nombre,
        tipo: nodo.tipo,
        // Links that were drawn since wait for their own turn.
        configuracion: followed(nodo.configuracion, base.configuracion, now.configuracion).config,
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
          { configuracion: sentConfig(configuracion) },
          {
            failed: 'No se pudo guardar la conexión',
            headers: leftAlone(
              { configuracion: { ...configuracion, [exit.key]: 'otro' } },
              { configuracion },
            ),
          },
        )
      })
      if (!outcome || outcome.kind === 'recorded') return
      if (targetAt(find(id)?.configuracion ?? {}, exit) === target) lead(id, exit, before)
    },

    async remove(id: number): Promise<boolean> {
      const outcome = await inOrder(() =>
        writeJson<{ detenido?: boolean }>(
          'DELETE',
          route('whatsapp.flujos.nodos.destroy', { flujo, nodo: id }),
          undefined,
          { failed: 'No se pudo eliminar el nodo' },
        ),
      )
      if (outcome.kind !== 'recorded') return false
      if (outcome.data?.detenido)
        appToast.warning('El flujo se desactivó', 'Sin ese nodo ya no puede responder.')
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
      const before = find(id)
      place(id, posicion_x, posicion_y)
      const outcome = await inOrder(() =>
        writeJson(
          'PUT',
          addressOf(id),
          { posicion_x, posicion_y },
          { failed: 'No se pudo guardar el lugar del nodo' },
        ),
      )
      const now = find(id)
      const isThere = now?.posicion_x === posicion_x && now.posicion_y === posicion_y
      if (outcome.kind !== 'recorded' && before && isThere) place(id, before.posicion_x, before.posicion_y)
    },
  }
}

/** Some servers send an empty list where a step has no settings yet, or nothing. */
const sound = (node: FlowNode): FlowNode =>
  isRecord(node.configuracion) ? node : { ...node, configuracion: {} }

/** The steps as the server has them now. Those that are the same stay the same object: nothing draws them again. */
function renewed(held: FlowNode[], sent: FlowNode[]): FlowNode[] {
  const known = new Map(held.map(node => [node.id, node]))
  const next = sent.map(sound).map(node => {
    const before = known.get(node.id)
    return before && isSame(before, node) ? before : node
  })
  return next.length === held.length && next.every((node, at) => node === held[at]) ? held : next
}

/**
 * Runs writes in order, and follows newer props of the page. Those that were asked for before a write had ended may not
 * know of it: they are asked for again.
 */
function useWritesBeside(sent: FlowNode[], follow: () => void) {
  const inOrder = useInOrder()
  const writes = useRef({ running: 0, begun: 0, knownToProps: 0, isBehind: false })
  const ask = () => {
    writes.current.isBehind = false
    router.reload({ only: ['nodos'], preserveErrors: true })
  }
  useEffect(
    () =>
      router.on('start', () => {
        const { running, begun } = writes.current
        writes.current.knownToProps = running > 0 ? -1 : begun
      }),
    [],
  )
  const take = useEffectEvent(() => {
    const { running, begun, knownToProps } = writes.current
    if (running === 0 && knownToProps === begun) follow()
    else if (running > 0) writes.current.isBehind = true
    else ask()
  })
  useEffect(() => take(), [sent])

  return {
    inOrder: async <Result>(work: () => Promise<Result>): Promise<Result> => {
      writes.current.running++
      writes.current.begun++
      try {
        return await inOrder(work)
      } finally {
        writes.current.running--
        if (writes.current.running === 0 && writes.current.isBehind) ask()
      }
    },
    refresh: ask,
  }
}
