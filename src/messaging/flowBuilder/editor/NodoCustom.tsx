import { Handle, type Node, type NodeProps, Position } from '@xyflow/react'
import clsx from 'clsx'
import { createContext, use } from 'react'
import { isUnsaved } from '@/messaging/flowBuilder/editor/workingCopy'
import { lookOfType } from '@/messaging/model/flowCatalogue'
import { type FlowNode, START } from '@/messaging/model/flows'
import { useFromKept } from '@/offline/typed/keptInput'

export type CanvasNode = Node<FlowNode, 'nodo'>

/** Where the flow goes on from steps without a link, by their ids. */
export const NextInOrder = createContext<ReadonlyMap<number, FlowNode>>(new Map())

/** Written out, so that the style sheet holds them. */
const COLORES_NODO: Partial<Record<string, string>> = {
  blue: 'border-blue-300 bg-blue-50 dark:border-blue-800 dark:bg-blue-950',
  purple: 'border-purple-300 bg-purple-50 dark:border-purple-800 dark:bg-purple-950',
  indigo: 'border-indigo-300 bg-indigo-50 dark:border-indigo-800 dark:bg-indigo-950',
  yellow: 'border-yellow-300 bg-yellow-50 dark:border-yellow-800 dark:bg-yellow-950',
  orange: 'border-orange-300 bg-orange-50 dark:border-orange-800 dark:bg-orange-950',
  pink: 'border-pink-300 bg-pink-50 dark:border-pink-800 dark:bg-pink-950',
  green: 'border-green-300 bg-green-50 dark:border-green-800 dark:bg-green-950',
  amber: 'border-amber-300 bg-amber-50 dark:border-amber-800 dark:bg-amber-950',
  slate: 'border-slate-300 bg-slate-50 dark:border-slate-700 dark:bg-slate-900',
  lime: 'border-lime-300 bg-lime-50 dark:border-lime-800 dark:bg-lime-950',
  gray: 'border-gray-300 bg-gray-50 dark:border-gray-700 dark:bg-gray-900',
  teal: 'border-teal-300 bg-teal-50 dark:border-teal-800 dark:bg-teal-950',
  cyan: 'border-cyan-300 bg-cyan-50 dark:border-cyan-800 dark:bg-cyan-950',
  fuchsia: 'border-fuchsia-300 bg-fuchsia-50 dark:border-fuchsia-800 dark:bg-fuchsia-950',
  violet: 'border-violet-300 bg-violet-50 dark:border-violet-800 dark:bg-violet-950',
  red: 'border-red-300 bg-red-50 dark:border-red-800 dark:bg-red-950',
}

/** Fingers need more than the dot that they see. */
const DOT = 'size-2.5! border-card! pointer-coarse:after:absolute pointer-coarse:after:-inset-3'

/** One step on the canvas. Links leave it below and enter it above. Plain blocks: a flow may have hundreds of them. */
export default function NodoCustom({ id, data, selected }: NodeProps<CanvasNode>) {
  const tipo = data.tipo || 'mensaje_simple'
  const { emoji, label, color } = lookOfType(tipo)
  const next = use(NextInOrder).get(data.id)
  const isBegun = useFromKept(() => isUnsaved(data))
  return (
    <div
      className={clsx(
        'relative min-w-50 max-w-62.5 rounded-md border py-2 pr-3 pl-13 text-foreground transition-transform',
        COLORES_NODO[color] ?? COLORES_NODO.gray,
        selected ? 'scale-105 shadow-float ring-2 ring-primary' : 'shadow-sm',
      )}
    >
      {/* Nothing leads back to the start. */}
      {tipo !== START && (
        <Handle type="target" position={Position.Top} id={`${id}-target`} className={`${DOT} bg-success!`} />
      )}
      <span className="absolute left-3 text-2xl leading-9" aria-hidden>
        {emoji}
      </span>
      <div className="truncate font-medium text-sm">{data.nombre}</div>
      <div className="truncate text-muted-foreground text-xs">{label}</div>
      {isBegun && (
        <span
          title="Tiene cambios sin guardar"
          className="absolute -top-2 right-2 rounded-full bg-warning-soft px-1.5 text-2xs text-warning-ink ring-1 ring-warning/40"
        >
          Sin guardar
        </span>
      )}
      {/* Drawn, not written: a search within the page finds each step by its own name alone. */}
      {next && (
        <span
          data-next={`sigue en ${next.nombre}`}
          className="absolute top-full left-1/2 ml-3 max-w-40 truncate pt-0.5 text-2xs text-muted-foreground after:content-[attr(data-next)]"
        />
      )}
      <Handle type="source" position={Position.Bottom} id={`${id}-source`} className={`${DOT} bg-error!`} />
    </div>
  )
}
