import { ReactFlow } from '@xyflow/react'
import '@xyflow/react/dist/style.css'
import { createRoot } from 'react-dom/client'
import { links, places } from './largeFlow'

/** As many plain boxes and lines as the large flow has, and nothing around them. */
const nodes = places.map((position, at) => ({ id: String(at), position, data: { label: `Paso ${at}` } }))
const edges = links.map(([source, target], at) => ({
  id: String(at),
  source: String(source),
  target: String(target),
}))

document.querySelector('button')!.addEventListener('click', () => {
  createRoot(document.querySelector('main')!).render(
    <ReactFlow defaultNodes={nodes} defaultEdges={edges} minZoom={0.1} fitView />,
  )
})
