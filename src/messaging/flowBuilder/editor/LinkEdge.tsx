import { BaseEdge, type EdgeProps } from '@xyflow/react'
import type { Arrow } from '@/messaging/flowBuilder/editor/arrows'

const BESIDE = 260

/** A link between two steps; several between the same two run side by side, each with its label. */
export function LinkEdge(props: EdgeProps<Arrow>) {
  const { id, sourceX, sourceY, targetX, targetY, data, label, markerEnd, style, selected } = props
  // A way back up runs beside the steps that lie between.
  const shift = (data?.shift ?? 0) + (targetY < sourceY ? BESIDE : 0)
  const reach = Math.max(50, Math.abs(targetY - sourceY) / 2)
  const bend = `${sourceX + shift} ${sourceY + reach} ${targetX + shift} ${targetY - reach}`
  return (
    <>
      <BaseEdge
        id={id}
        path={`M ${sourceX} ${sourceY} C ${bend} ${targetX} ${targetY}`}
        markerEnd={markerEnd}
        style={selected ? { ...style, strokeWidth: 4 } : style}
      />
      {/* The kit measures each label to put a box behind it: with hundreds of them that takes longer than all else. */}
      <text
        x={(sourceX + targetX) / 2 + shift * 0.75}
        y={(sourceY + targetY) / 2}
        textAnchor="middle"
        dominantBaseline="central"
        className="pointer-events-none fill-foreground stroke-[5px] stroke-background text-2xs [paint-order:stroke]"
      >
        {label}
      </text>
    </>
  )
}
