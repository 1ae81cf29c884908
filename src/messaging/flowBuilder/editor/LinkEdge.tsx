import { BaseEdge, type EdgeProps } from '@xyflow/react'
import type { Arrow } from '@/messaging/flowBuilder/editor/arrows'

/** A link between two steps; several between the same two run side by side, each with its label. */
export function LinkEdge(props: EdgeProps<Arrow>) {
  const { id, label, markerEnd, style, selected, data } = props
  const isUp = props.targetY < props.sourceY
  const beside = data?.beside ?? (isUp ? Math.max(props.sourceX, props.targetX) + 150 : undefined)
  const { path, x, y } = beside === undefined ? straightWay(props) : wayAround(props, beside)
  return (
    <>
      <BaseEdge
        id={id}
        path={path}
        markerEnd={markerEnd}
        style={selected ? { ...style, strokeWidth: 4 } : style}
      />
      {/* The kit measures each label to put a box behind it: with hundreds of them that takes longer than all else. */}
      <text
        x={x}
        y={y}
        textAnchor="middle"
        dominantBaseline="central"
        className="pointer-events-none fill-foreground stroke-[5px] stroke-background text-2xs [paint-order:stroke]"
      >
        {label}
      </text>
    </>
  )
}

type Way = { path: string; x: number; y: number }

function straightWay({ sourceX, sourceY, targetX, targetY, data }: EdgeProps<Arrow>): Way {
  const shift = data?.shift ?? 0
  const reach = Math.max(50, (targetY - sourceY) / 2)
  const bend = `${sourceX + shift} ${sourceY + reach} ${targetX + shift} ${targetY - reach}`
  return {
    path: `M ${sourceX} ${sourceY} C ${bend} ${targetX} ${targetY}`,
    x: (sourceX + targetX) / 2 + shift * 0.75,
    y: (sourceY + targetY) / 2,
  }
}

/** How far it leaves and enters a step straight. */
const STUB = 26
const CORNER = 12

/** Out of the step, to the side, along the others, and back. */
function wayAround({ sourceX, sourceY, targetX, targetY, data }: EdgeProps<Arrow>, beside: number): Way {
  const x = beside + (data?.shift ?? 0) / 5
  const corners = [
    [sourceX, sourceY + STUB],
    [x, sourceY + STUB],
    [x, targetY - STUB],
    [targetX, targetY - STUB],
  ] as const
  const ends = [[sourceX, sourceY], ...corners, [targetX, targetY]] as const
  const towards = ([fromX, fromY]: readonly [number, number], [toX, toY]: readonly [number, number]) => {
    const length = Math.hypot(toX - fromX, toY - fromY) || 1
    const part = Math.min(CORNER, length / 2) / length
    return `${fromX + (toX - fromX) * part} ${fromY + (toY - fromY) * part}`
  }
  const bends = corners.map(
    (corner, at) => `L ${towards(corner, ends[at]!)} Q ${corner.join(' ')} ${towards(corner, ends[at + 2]!)}`,
  )
  return {
    path: `M ${sourceX} ${sourceY} ${bends.join(' ')} L ${targetX} ${targetY}`,
    x,
    y: (sourceY + targetY) / 2,
  }
}
