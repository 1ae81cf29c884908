import '@/messaging/flowBuilder/editor/canvas.css'
import {
  Background,
  ControlButton,
  Controls,
  MiniMap,
  type OnNodesChange,
  Panel,
  ReactFlow,
  type ReactFlowInstance,
} from '@xyflow/react'
import { Map as MapIcon, Trash2 } from 'lucide-react'
import { type Ref, useDeferredValue, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { type Arrow, arrowsOf } from '@/messaging/flowBuilder/editor/arrows'
import { LinkEdge } from '@/messaging/flowBuilder/editor/LinkEdge'
import NodoCustom, { type CanvasNode, NextInOrder } from '@/messaging/flowBuilder/editor/NodoCustom'
import { workingCopies } from '@/messaging/flowBuilder/editor/workingCopy'
import { type FlowLink, nextInOrder } from '@/messaging/model/flowLinks'
import { type FlowNode, START } from '@/messaging/model/flows'
import { Button } from '@/ui/Button'

export type CanvasHandle = {
  /** Moves there, if it is out of sight. */
  show: (node: FlowNode) => void
}

type FlowCanvasProps = {
  ref?: Ref<CanvasHandle>
  nodes: readonly FlowNode[]
  chosen: number | null
  onChoose: (id: number | null) => void
  onMove: (id: number, x: number, y: number) => void
  onConnect: (source: number, target: number) => void
  onRemove: (id: number) => void
  onUnlink: (id: number, link: FlowLink) => void
  /** Elsewhere all steps at once would be too small to read: it begins at the start. */
  hasRoom: boolean
}

/** Whoever has fewer steps sees them all. A map would only lie over the last ones. */
const NEEDS_MAP = 40

/** With more links than these their dashes stand still: the browser would draw all of them anew all the time. */
const MOST_MOVING = 100

/** On a phone. */
const READABLE = 0.85
const HALF_BOX = 110

const nodeTypes = { nodo: NodoCustom }
const edgeTypes = { link: LinkEdge }
const WORDS = {
  'controls.ariaLabel': 'Controles del lienzo',
  'controls.zoomIn.ariaLabel': 'Acercar',
  'controls.zoomOut.ariaLabel': 'Alejar',
  'controls.fitView.ariaLabel': 'Ver todo el flujo',
  'minimap.ariaLabel': 'Mapa del flujo',
  'handle.ariaLabel': 'Conexión',
  'node.a11yDescription.default': 'Enter elige el nodo, las flechas lo mueven y Suprimir lo elimina.',
  'edge.a11yDescription.default': 'Enter elige la conexión y Suprimir la quita.',
}

/** The kit hides steps until it knows their sizes: the browser would work out all that they hold a second time. */
const AT_ONCE = { visibility: 'visible' } as const

/** Steps as the kit draws them. It keeps their sizes, and where they are while somebody drags them. */
function boxesOf(nodes: readonly FlowNode[], before: readonly CanvasNode[]): CanvasNode[] {
  const known = new Map(before.map(box => [box.id, box]))
  return nodes.map(node => {
    const box = known.get(String(node.id))
    if (box?.data === node) return box
    const { posicion_x: x, posicion_y: y } = node
    const isMoved = box?.data.posicion_x !== x || box.data.posicion_y !== y
    return {
      ...box,
      id: String(node.id),
      type: 'nodo',
      style: AT_ONCE,
      data: node,
      position: isMoved ? { x, y } : box.position,
    }
  })
}

/** The flow as a graph. */
export function FlowCanvas(props: FlowCanvasProps) {
  const { ref, nodes, chosen, onChoose, onMove, onConnect, onRemove, onUnlink, hasRoom } = props
  const board = useRef<HTMLDivElement>(null)
  const kit = useRef<ReactFlowInstance<CanvasNode, Arrow>>(null)
  const [hasMap, setHasMap] = useState(hasRoom && nodes.length > NEEDS_MAP)
  const [held, setHeld] = useState(() => ({ of: nodes, boxes: boxesOf(nodes, []) }))
  const [chosenArrow, setChosenArrow] = useState<string | null>(null)
  if (held.of !== nodes) setHeld({ of: nodes, boxes: boxesOf(nodes, held.boxes) })

  const boxes = held.boxes.map(box => {
    const selected = box.id === String(chosen)
    return Boolean(box.selected) === selected ? box : { ...box, selected }
  })
  const plain = arrowsOf(nodes)
  const arrows = chosenArrow
    ? plain.map(arrow => (arrow.id === chosenArrow ? { ...arrow, selected: true } : arrow))
    : plain
  const arrow = arrows.find(({ selected }) => selected)
  // The flow itself comes first.
  const hasDrawn = useDeferredValue(true, false)

  const view = () => {
    const { left, top, right, bottom } = board.current!.getBoundingClientRect()
    const from = kit.current?.screenToFlowPosition({ x: left, y: top }) ?? { x: 0, y: 0 }
    const to = kit.current?.screenToFlowPosition({ x: right, y: bottom }) ?? { x: 800, y: 600 }
    return { ...from, width: to.x - from.x, height: to.y - from.y }
  }
  // Each box says whether somebody left it half changed.
  useEffect(() => void workingCopies.restoreAll(), [])
  useImperativeHandle(ref, () => ({
    show: ({ posicion_x, posicion_y }) => {
      const { x, y, width, height } = view()
      const isWithin = (at: number, size: number, from: number, room: number) =>
        at >= from && at + size <= from + room
      const isInSight =
        isWithin(posicion_x, 2 * HALF_BOX, x, width) && isWithin(posicion_y, HALF_BOX, y, height)
      const zoom = kit.current?.getZoom()
      if (!isInSight) void kit.current?.setCenter(posicion_x + HALF_BOX, posicion_y, { zoom })
    },
  }))
  const begin = (instance: ReactFlowInstance<CanvasNode, Arrow>) => {
    kit.current = instance
    const start = nodes.find(({ tipo }) => tipo === START) ?? nodes[0]
    if (hasRoom || !start || !board.current) return
    const middle = board.current.clientWidth / 2
    void instance.setViewport({
      x: middle - (start.posicion_x + HALF_BOX) * READABLE,
      y: 24 - start.posicion_y * READABLE,
      zoom: READABLE,
    })
  }

  const change: OnNodesChange<CanvasNode> = changes => {
    const next = changes.applyTo(boxes)
    setHeld(now => ({ ...now, boxes: next }))
    const pressed = next.find(({ selected, id }) => selected && id !== String(chosen))
    if (!pressed) return
    setChosenArrow(null)
    onChoose(Number(pressed.id))
  }
  const storePlaces = (moved: readonly CanvasNode[]) => {
    for (const { id, data, position } of moved) {
      const [x, y] = [Math.round(position.x), Math.round(position.y)]
      if (x !== data.posicion_x || y !== data.posicion_y) onMove(Number(id), x, y)
    }
  }
  const unlink = ({ data }: Arrow) => {
    setChosenArrow(null)
    if (data) onUnlink(data.node, data.link)
  }
  return (
    <NextInOrder value={nextInOrder(nodes)}>
      <ReactFlow
        ref={board}
        onInit={begin}
        nodes={boxes}
        edges={arrows}
        nodeTypes={nodeTypes}
        edgeTypes={edgeTypes}
        onNodesChange={change}
        onEdgesChange={changes =>
          setChosenArrow(changes.applyTo(arrows).find(({ selected }) => selected)?.id ?? null)
        }
        onPaneClick={() => {
          setChosenArrow(null)
          onChoose(null)
        }}
        onNodeDragStop={(_, __, moved) => storePlaces(moved)}
        onKeyUp={event => event.key.startsWith('Arrow') && storePlaces(boxes)}
        onConnect={({ source, target }) => onConnect(Number(source), Number(target))}
        isValidConnection={({ source, target }) =>
          source !== target && nodes.some(({ id, tipo }) => String(id) === target && tipo !== START)
        }
        deleteKeyCode={['Backspace', 'Delete']}
        // The page asks, and takes away what the server has let go.
        onBeforeDelete={async ({ nodes: [node], edges: [edge] }) => {
          // The kit hears the keys of the whole page, of a switch beside the canvas too.
          if (!board.current?.contains(document.activeElement)) return false
          if (node) onRemove(Number(node.id))
          else if (edge) unlink(edge)
          return false
        }}
        selectionKeyCode={null}
        multiSelectionKeyCode={null}
        selectNodesOnDrag={false}
        minZoom={0.1}
        fitView={hasRoom}
        fitViewOptions={{ maxZoom: 1, padding: hasMap ? { x: '6%', top: '6%', bottom: '190px' } : '12%' }}
        // A link that lies above a step would take the presses on its connections.
        zIndexMode="manual"
        ariaLabelConfig={WORDS}
        className={arrows.length > MOST_MOVING ? 'is-large' : undefined}
      >
        <Background />
        <Controls showInteractive={false}>
          {hasRoom && (
            <ControlButton
              aria-label="Mapa del flujo"
              title="Mapa del flujo"
              aria-pressed={hasMap}
              onClick={() => setHasMap(!hasMap)}
            >
              <MapIcon className="fill-none!" />
            </ControlButton>
          )}
        </Controls>
        {hasMap && hasDrawn && <MiniMap pannable zoomable nodeColor="var(--color-input)" />}
        {arrow && (
          <Panel position="top-center">
            <Button variant="outline" onClick={() => unlink(arrow)}>
              <Trash2 /> Quitar conexión
            </Button>
          </Panel>
        )}
      </ReactFlow>
    </NextInOrder>
  )
}
