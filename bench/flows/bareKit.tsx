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

const root = createRoot(document.querySelector('main')!)
let count = 2

/** A small one at first, so that the browser knows the kit's code by then, as in the client. */
document.querySelector('button')!.addEventListener('click', () => {
  const shown = nodes.slice(0, count)
  root.render(
    <ReactFlow
      key={count}
      defaultNodes={shown}
      defaultEdges={count > 2 ? edges : []}
      minZoom={0.1}
      fitView
    />,
  )
  count = nodes.length
})
